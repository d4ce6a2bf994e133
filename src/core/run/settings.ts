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
  launchChannel: string;
  /** Ids of game channels that the game treats in a way of their own. */
  knownChannels: Record<string, string>;
  shareText: string;
  /** Login servers that a page's address may name. */
  loginHosts: string[];
  /** Taps on switches of the settings that open the developers' tools. */
  toolTaps?: number[];
  /** Absent in builds for players. */
  test?: TestSettings;
  platforms: Record<string, Record<string, unknown>>;
  channels: Record<string, Record<string, unknown>>;
}

export interface TestSettings {
  /** Stands in for the publisher's token. */
  token: string;
  /** Run parameters that hold unless the page's address says otherwise. */
  parameters: Record<string, unknown>;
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
  launchChannel: '',
  knownChannels: {},
  shareText: '',
  loginHosts: [],
  platforms: {},
  channels: {},
  ...(typeof __SETTINGS__ === 'undefined' ? {} : __SETTINGS__),
};

/** Test installations and unit tests tell more. */
export const isForPlayers = typeof __SETTINGS__ !== 'undefined' && !settings.test;
