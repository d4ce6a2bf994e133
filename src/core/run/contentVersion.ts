/**
 * The stamp of all content in a folder; empty for the page's own. It is asked for anew each time, so that everything
 * else may stay in the browser's cache for as long as its address stays the same.
 */
export async function contentVersion(folder = ''): Promise<string | undefined> {
  try {
    const answer = await fetch(`${folder}nxupdate/version.json?v=${Date.now()}`, { cache: 'no-store' });
    if (!answer.ok) return undefined;
    return ((await answer.json()) as { filesVersion?: string }).filesVersion;
  } catch {
    return undefined;
  }
}
