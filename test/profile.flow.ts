import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

interface Game {
  Cache: {
    role: { entityId: { sign: string } };
    playerZone: { playerDressShow: { equipMap: Record<number, number> } };
  };
  Dispatcher: { event(event: number, data: unknown): void };
}
const FRAME = 2;

/** Somebody puts on another frame, and who looks them up sees it; a word on a board is answered. */
export default async function profile(browser: Browser, address: string): Promise<void> {
  await fetch(`${address}sandbox/conditions`, { method: 'POST', body: '{"level":40}' });
  const anna = await Player.visit(browser, `${address}?account=anna`);
  await anna.settleIn();
  const open = ({ page }: Player, panel: PanelType | null): Promise<void> =>
    page.evaluate(([module, id]) => ViewManager.showView(module, id), [ModuleType.PlayerZone, panel] as const);

  await anna.press('loader_headBox');
  await anna.press('btn_change1');
  await anna.pressText('头像框', true);
  await anna.pressText('晨港铜环');
  await anna.press('btn_main');
  await anna.reads('更换成功');
  const worn = await anna.page.evaluate(
    (kind) => (globalThis as unknown as Game).Cache.playerZone.playerDressShow.equipMap[kind],
    FRAME,
  );
  if (worn !== 20002) throw new Error(`wears ${worn}`);

  await open(anna, PanelType.PlayerZoneMsgWindow);
  await anna.press('input_message');
  await anna.page.keyboard.type('有人在吗 #biaoqing3');
  await anna.press('btn_send');
  await anna.reads('有人在吗');
}
