import { type ContentVersion, contentVersion } from '#core/run/contentVersion';
import { environment } from '#core/run/environment';
import { Paramas } from '#core/run/Paramas';

/** Folder to file name to version. */
export type Versions = Record<string, Record<string, string>>;

/** Once the chosen server's list has been read. */
export const versions: { map?: Versions } = {};

/** Where that list lies. */
export const versionsAddress = (gameVersion: string): string =>
  `${Paramas.text('assetsUrl')}nxupdate/filesVersion.data?v=${gameVersion}`;

/** The full, versioned address of what a load asks for. */
export function assetAddress(url: string, files = versions.map): string {
  const backEnd = Paramas.text('phpFlag');
  if (!url || (backEnd && url.includes(backEnd)) || url.includes('?') || url.startsWith('data:')) return url;
  const version = Paramas.text('fileVersion');
  if (url.includes('http')) return environment.isNative ? url : `${url}?v=${version}`;
  const base = `${Paramas.text('assetsUrl')}${url}`;
  if (environment.isNative) return base;
  if (Paramas.isDebug) return `${base}?v=${Paramas.text('startTime')}`;
  if (url.startsWith('Preloading/')) return scriptAddress(url);
  const name = url.lastIndexOf('/') + 1;
  // some folders have one version for all that is in them
  const whole = files?.[url.slice(0, url.indexOf('/') + 1)]?.[''];
  return `${base}?v=${files?.[url.slice(0, name)]?.[url.slice(name)] ?? whole ?? version}`;
}

/**
 * Scripts are loaded from beside the page, whichever server is chosen. They share parts with running scripts, which
 * would run a second time from another folder.
 */
export function scriptAddress(url: string): string {
  return `${url}${Paramas.text('scriptVersion')}`;
}

/**
 * So are the panels of the sign-in screen, which must fit the scripts: while an update is being copied, the content server
 * has those of another release, and the browser would keep them for good.
 */
export const signInPanels = (): string => `Preloading/qn/platform/${Paramas.text('folder')}/login/`;

/** The chosen server's content lies in a folder of its own. */
export function setServerUrl(url: string): void {
  Paramas.setParam('serverUrl', url);
  const cdn = Paramas.text('cdnPath');
  Paramas.setParam('assetsUrl', Paramas.isDebug || !(cdn || url) ? '' : url ? `${cdn}${url}/` : cdn);
  if (environment.isNative && url) Paramas.setParam('preloadUrl', `${cdn}${url}/platform/${Paramas.text('folder')}/`);
}

/** That of a single server may be another one, and a shell's copy an older one. */
const liesBesidePage = (): boolean =>
  !environment.isNative && !Paramas.text('serverUrl') && !!Paramas.text('pageVersion');

/** What lies on the content server lies beside the page as well: the server may lack it, or have that of another release. */
export function copyOf(address: string): string {
  const cdn = Paramas.text('cdnPath');
  return address.startsWith(cdn) && liesBesidePage() ? address.slice(cdn.length) : address;
}

/**
 * An update reaches the content server some time before the page, which would show prices and panels of the next release
 * meanwhile. The same content lies beside the page.
 */
export function fitContent(content: ContentVersion): ContentVersion {
  const own = Paramas.text('pageVersion');
  if (!liesBesidePage() || content.filesVersion === own) return content;
  Paramas.setParam('assetsUrl', '');
  return { filesVersion: own };
}

/**
 * The content server may refuse or fall silent while somebody plays. Until that is known, nobody waits for it: all comes
 * from beside the page.
 */
export async function doubtContentServer(): Promise<void> {
  const from = Paramas.text('assetsUrl');
  if (!from || !liesBesidePage()) return;
  Paramas.setParam('assetsUrl', '');
  const fits = async (folder?: string): Promise<boolean> =>
    (await contentVersion(folder)).filesVersion === Paramas.text('pageVersion');
  // when the page's host doesn't answer either, it is the player's own line
  if (!(await fits()) || (await fits(from))) Paramas.setParam('assetsUrl', from);
}
