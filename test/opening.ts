import type { Caches } from '#core/cache/Cache';
import type { Player } from './Player';
import { settle } from './waits';

/** Controls that lead on besides those that the tutorial lights, the most urgent first. */
const HINTS = [
  'btnNext',
  'goBtn',
  'jump_btn',
  'btn_get',
  'btn_back',
  'tipTxt',
  'txt_closeTip',
  'comp_closeTip',
  'btn_ok',
  'img_hint',
  'fightBossBtn',
];
/**
 * The game's milliseconds between two checks, and the number of checks after which a hint is followed although something
 * may still be lit.
 */
const LOOK = 150;
const PATIENCE = 10;

export interface Way {
  name: string;
  x: number;
  y: number;
}

/** Where a player would press who only follows the tutorial's light and the hints. */
function seesWay({ page }: Player): Promise<Way | null> {
  return page.evaluate((hints) => {
    const found = new Map<string, { x: number; y: number }>();
    for (const thing of theGame.parts()) {
      if (thing.name === 'mask' && thing.parent?.children?.some(({ name }) => name === 'btn_finger')) {
        const { hole } = thing;
        // while the light moves, nothing can be pressed
        if (!hole) return null;
        return { name: 'lit', ...thing.display.toGlobal({ x: hole.x + hole.width / 2, y: hole.y + hole.height / 2 }) };
      }
      if (!hints.includes(thing.name) || found.has(thing.name)) continue;
      // texts and arrows don't take presses themselves
      const isWord = /tip|hint/i.test(thing.name);
      if (!isWord && !theGame.takesPress(thing)) continue;
      const { x, y } = thing.display.toGlobal({ x: thing.width / 2, y: thing.height / 2 + (isWord ? 60 : 0) });
      found.set(thing.name, { x, y: Math.min(y, innerHeight - 1) });
    }
    const name = hints.find((each) => found.has(each));
    return name ? { name, ...found.get(name)! } : null;
  }, HINTS);
}

/** Missions that the player has accepted and not completed. */
export const missionsOf = ({ page }: Player): Promise<number[]> =>
  page.evaluate(() => {
    const { Cache } = theGame;
    return [...((Cache?.mission as Caches['mission'] | undefined)?.missions.values() ?? [])]
      .filter(({ status }) => status === 1)
      .map((each) => each.missionId);
  });

/**
 * Presses only what leads on, until a mission is accepted; a step for which `before` answers true isn't pressed. So many
 * minutes without a new mission are too many.
 */
export async function followLight(
  player: Player,
  mission: number,
  { minutes = 5, before }: { minutes?: number; before?: (way: Way) => Promise<unknown> } = {},
): Promise<void> {
  let end = Infinity;
  let known: string | undefined;
  let last: Way | null = null;
  let seen = 0;
  for (let now = await missionsOf(player); !now.includes(mission); now = await missionsOf(player)) {
    if (now.join() !== known) end = Date.now() + minutes * 60_000;
    known = now.join();
    if (Date.now() > end) throw new Error(`nothing leads to mission ${mission}`);
    await settle(player.page, LOOK);
    const way = await seesWay(player);
    const isSame = !!way && way.name === last?.name && Math.hypot(way.x - last.x, way.y - last.y) < 3;
    last = way;
    seen = isSame ? seen + 1 : 0;
    if (!way || seen < (way.name === 'lit' ? 1 : PATIENCE)) continue;
    last = null;
    if ((await before?.(way)) !== true) await player.page.mouse.click(way.x, way.y);
  }
}
