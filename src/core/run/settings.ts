declare const __SETTINGS__: Partial<Settings>;

/** What the operator sets, put into the scripts when they are built. */
export interface Settings {
  backEnd: string;
  contentServer: string;
  publisherScript: string;
  publisherHead: string;
  agentDomain: string;
  signKey: string;
  gameId: string;
  logoutChannel: string;
  shareText: string;
  platforms: Record<string, Record<string, unknown>>;
  channels: Record<string, Record<string, unknown>>;
}

export const settings: Settings = {
  backEnd: '',
  contentServer: '',
  publisherScript: '',
  publisherHead: '',
  agentDomain: '',
  signKey: '',
  gameId: '',
  logoutChannel: '',
  shareText: '',
  platforms: {},
  channels: {},
  ...(typeof __SETTINGS__ === 'undefined' ? {} : __SETTINGS__),
};
