import type { Player } from './Player';

/**
 * Files of a kind for which the game had to ask by itself: on a slow line each keeps the player waiting. The lists in
 * `preloadContent` name those with which he begins.
 */
export const notFetchedBefore = ({ page }: Player, ending: 'bin' | 'data'): Promise<string[]> =>
  page.evaluate((ending) => {
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const asked = files.filter(({ name }) => /\/assets\/(data|fui)\//.test(name) && name.includes(`.${ending}?`));
    const before = new Set(asked.filter(({ initiatorType }) => initiatorType === 'link').map(({ name }) => name));
    return asked.map(({ name }) => name).filter((name) => !before.has(name));
  }, ending);
