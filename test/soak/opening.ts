import { followLight, missionsOf, type Way } from '../opening';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { withGame } from '../withGame';
import type { Trial } from './trial';

/** Screens of half the design's size, low and high. */
const HEIGHTS = [640, 780];
/** The first whole chapter of the story, with its first defeat. */
const END = 10011;
const MINUTES = 30;

/** The story leads everybody on, though at each of its steps the page is lost or the line is cut. */
export const opening: Trial = async (lose) => {
  let tried = 0;
  const play = (height: number): Promise<void> =>
    withGame(async (browser, address) => {
      const sandbox = new Sandbox(`${new URL(address).origin}/`);
      await sandbox.pretend({ settled: false });
      const player = await Player.visit(browser, address);
      const { page } = player;
      await page.setViewportSize({ width: 360, height });
      page.on('pageerror', lose);
      await player.enter();
      const known = new Set<string>();
      const before = async ({ name, x, y }: Way): Promise<boolean> => {
        const step = [...(await missionsOf(player)), Math.round(x / 9), Math.round(y / 9)].join();
        if (name !== 'lit' || known.has(step)) return false;
        known.add(step);
        if (++tried % 2) {
          await page.reload();
          await player.enter();
        } else {
          const next = page.waitForEvent('websocket');
          await sandbox.pretend({ cut: 1 });
          await next;
          await sandbox.pretend({ cut: 0 });
        }
        return true;
      };
      await followLight(player, END, { minutes: MINUTES, before });
    });
  await Promise.all(HEIGHTS.map((height) => play(height).catch(lose)));
  return tried;
};
