import type { Browser } from 'playwright-core';
import { Player } from './Player';

/** A part of the 3D scene, with its place. The map's picture moves along with the party. */
interface Part {
  parent: Part | null;
  children: Part[];
  isWide?: boolean;
  scene?: { RoleTransform?: { localPositionZ: number } };
}
const ROUNDS = 3;
/** Metres that the party only covers if it really marches. */
const WAY = 3;

/**
 * The party marches whenever the campaign is open: at first, after each boss, and after each visit to the home screen.
 */
export default async function march(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=walker&stage=45&checkpoint=42`);
  const { page } = player;
  const marches = async (): Promise<void> => {
    await player.sees('fightBossBtn');
    await player.until((way) => {
      const seen = globalThis as unknown as { root: { display: Part }; begun?: number };
      let top = seen.root.display;
      while (top.parent) top = top.parent;
      const left = [top];
      for (let part = left.pop(); part; part = left.pop()) {
        left.push(...part.children);
        const z = part.isWide ? part.scene?.RoleTransform?.localPositionZ : undefined;
        if (z === undefined) continue;
        // on another map the way begins anew
        seen.begun = Math.min(seen.begun ?? z, z);
        if (z < seen.begun + way) return false;
        seen.begun = undefined;
        return true;
      }
      return false;
    }, WAY);
  };
  await player.enter();
  await player.seesHome();
  await player.press('btn_zhandou');
  for (let round = 0; round < ROUNDS; round++) {
    await marches();
    await player.press('fightBossBtn');
    await player.press('btn_ok');
    await player.skipBattle();
    await player.press('btn_get');
    await marches();
    await player.press('btn_dating');
    await player.seesHome();
    await player.press('btn_zhandou');
  }
  await marches();
  await page.close();
}
