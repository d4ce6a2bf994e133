import type { Page } from 'playwright-core';
import type { Caches } from '#core/cache/Cache';
import type { Player } from './Player';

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
 * Milliseconds between two checks, and the number of checks after which a hint is followed although something may still
 * be lit.
 */
const LOOK = 150;
const PATIENCE = 10;

export interface Way {
  name: string;
  x: number;
  y: number;
}

/** How many steps the engine makes for each frame of the page, and the longest step in milliseconds. */
const SPEED = 6;
const LONGEST_STEP = 50;

/**
 * Lets the game's time run faster than the clock, and draws only for pictures. Files and answers take their usual time.
 */
export async function hurry(page: Page): Promise<void> {
  await page.addInitScript(
    ([speed, longest]) => {
      globalThis.drawEvery = Number.POSITIVE_INFINITY;
      const frame = requestAnimationFrame;
      let asked = new Map<number, FrameRequestCallback>();
      let id = 0;
      let now = 0;
      let last = 0;
      const run = (time: number): void => {
        frame(run);
        const step = Math.min(longest!, time - last);
        last = time;
        // while a picture is taken, each step would be drawn
        for (let left = globalThis.drawEvery ? speed! : 1; left > 0; left--) {
          now += step;
          const due = asked;
          asked = new Map();
          for (const each of due.values()) each(now);
        }
      };
      frame(run);
      globalThis.requestAnimationFrame = (each) => {
        asked.set(++id, each);
        return id;
      };
      globalThis.cancelAnimationFrame = (each) => void asked.delete(each);
    },
    [SPEED, LONGEST_STEP],
  );
}

/** Where a player would press who only follows the tutorial's light and the hints. */
function seesWay({ page }: Player): Promise<Way | null> {
  return page.evaluate((hints) => {
    const { root } = theGame;
    const found = new Map<string, { x: number; y: number }>();
    const left = root ? [root] : [];
    for (let thing = left.pop(); thing; thing = left.pop()) {
      if (!thing.visible || !thing.internalVisible) continue;
      left.push(...(thing.children ?? []));
      if (thing.name === 'mask' && thing.parent?.children?.some(({ name }) => name === 'btn_finger')) {
        const { hole } = thing;
        // while the light moves, nothing can be pressed
        if (!hole) return null;
        return { name: 'lit', ...thing.display.toGlobal({ x: hole.x + hole.width / 2, y: hole.y + hole.height / 2 }) };
      }
      if (!hints.includes(thing.name) || found.has(thing.name)) continue;
      const middle = { x: thing.width / 2, y: thing.height / 2 };
      const place = thing.localToGlobal(middle.x, middle.y);
      let hit = root!.hit(place.x, place.y);
      while (hit && hit !== thing) hit = hit.parent;
      // texts and arrows don't take presses themselves
      const isWord = /tip|hint/i.test(thing.name);
      if (!hit && !isWord) continue;
      const { x, y } = thing.display.toGlobal({ ...middle, y: middle.y + (isWord ? 60 : 0) });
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
    await player.page.waitForTimeout(LOOK);
    const way = await seesWay(player);
    const isSame = !!way && way.name === last?.name && Math.hypot(way.x - last.x, way.y - last.y) < 3;
    last = way;
    seen = isSame ? seen + 1 : 0;
    if (!way || seen < (way.name === 'lit' ? 1 : PATIENCE)) continue;
    last = null;
    if ((await before?.(way)) !== true) await player.page.mouse.click(way.x, way.y);
  }
}
