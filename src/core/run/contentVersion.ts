import { Paramas } from './Paramas';

/** Milliseconds that the answer may take: the start waits for it, and can do without. */
const PATIENCE = 10_000;

/** What the build wrote about a folder's content. */
export interface ContentVersion {
  /** Changes with every file. */
  filesVersion?: string;
  /** Changes when protocol, table columns or the parts of panels do: only scripts of the same format understand this content. */
  format?: string;
}

/**
 * The stamps of all content in a folder; empty for the page's own. They are asked for anew each time, so that everything
 * else may stay in the browser's cache for as long as its address stays the same.
 */
export async function contentVersion(folder = ''): Promise<ContentVersion> {
  try {
    const signal = AbortSignal.timeout(PATIENCE);
    const answer = await fetch(`${folder}nxupdate/version.json?v=${Date.now()}`, { cache: 'no-store', signal });
    return answer.ok ? ((await answer.json()) as ContentVersion) : {};
  } catch {
    return {};
  }
}

/** Content without a format counts as readable. */
export function isReadable({ format }: ContentVersion): boolean {
  const own = Paramas.text('format');
  return !own || !format || format === own;
}

/**
 * Whether a folder no longer holds this version; one that isn't known may be any. Nothing is known while the folder
 * doesn't answer.
 */
async function isUpdated(folder: string, version: string): Promise<boolean | undefined> {
  const now = await contentVersion(folder);
  if (!isReadable(now)) return true;
  if (!version) return false;
  return now.filesVersion ? now.filesVersion !== version : undefined;
}
/** Whether the page's own folder was updated since: scripts that load now wouldn't fit those that already run. */
export const isPageOld = (): Promise<boolean | undefined> => isUpdated('', Paramas.text('pageVersion'));
/** Whether the chosen server's content was updated since the player entered: the tables may show old prices. */
export const isContentOld = (): Promise<boolean | undefined> =>
  isUpdated(Paramas.text('assetsUrl'), Paramas.text('contentVersion'));
