import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from './Player';

const WAYS = [
  ...[
    'btn_evocation',
    'btn_treasue',
    'btn_arena',
    'btn_copy',
    'btn_temple',
    'btn_crossBattle',
    'btn_forge',
    'btn_shop',
  ],
  ...['btn_mail', 'btn_friend', 'btn_rank', 'btn_achieve', 'btn_video'],
  ...['btn_shenjie', 'btn_magicBoss', 'btn_elementPalace', 'btn_tianjie', 'btn_crossTeam'],
  ...['btn_stele', 'btn_palace', 'btn_heroTemple'],
];
/** Behind these gates lie further ones. */
const GATES: Record<string, string> = { btn_shenjie: 'btn_copy', btn_stele: 'btn_temple' };
const REASON = /开启|开放/;

interface Shown {
  showed: number[];
}
interface Thing {
  name: string;
  text?: string;
  children?: Thing[];
}

/** Each way from a grown player's home screen leads into its feature, or says why it doesn't. */
export default async function home(browser: Browser, address: string): Promise<void> {
  await fetch(`${address}sandbox/conditions`, { method: 'POST', body: '{"level":45}' });
  const player = await Player.visit(browser, `${address}?account=hanna`);
  await player.settleIn();
  const { page } = player;
  let gate = '';
  for (const way of WAYS) {
    gate = GATES[way] ?? gate;
    await page.evaluate((module) => {
      ViewManager.closeAll();
      ViewManager.showView(module);
    }, ModuleType.Home);
    if (gate) await player.press(gate);
    await player.reaches(way);
    const before = await page.evaluate(() => String((ViewManager as unknown as Shown).showed));
    await player.press(way);
    await page
      .waitForFunction(
        ([known, reason]) => {
          if (String((ViewManager as unknown as Shown).showed) !== known) return true;
          // toasts
          const says = ({ name, text = '', children = [] }: Thing): boolean =>
            name === 'txt_tips' ? new RegExp(reason!).test(text) : children.some(says);
          return says((globalThis as unknown as { root: Thing }).root);
        },
        [before, REASON.source] as const,
        { timeout: 30_000 },
      )
      .catch(() => {
        throw new Error(`${way} leads nowhere and says nothing`);
      });
  }
}
