import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, dayOf, HOUR } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  periods: { levelgifts: { state: { got: number[] } } };
}

/** Claims a gift that is limited for the whole server; two weeks later an exchange ends while its screen is open. */
export default async function activities(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const noon = dayOf(Date.now()) + DAY + 12 * HOUR - Date.now();
  await sandbox.pretend({ level: 12, clockAhead: noon });
  const player = await Player.visit(browser, `${address}?account=guest`);
  const { page } = player;
  await player.settleIn();

  await player.press('2004');
  await player.reads('还剩30份');
  await player.pressFirst('btn_get');
  await player.reads('点击任意位置继续');
  const [role] = await sandbox.roles('guest');
  assert.deepEqual((role!.families as unknown as Kept).periods.levelgifts.state.got, [8]);

  await sandbox.pretend({ clockAhead: noon + 13 * DAY });
  await page.reload();
  await player.enter();
  await player.seesHome();
  await player.open(ModuleType.LimitActivitie, PanelType.LimitexChangeView);
  await player.reads('可兑换大奖');
  // the line rolls by while a busy machine may still be answering
  await Promise.all([player.reads('该活动已结束！'), sandbox.pretend({ clockAhead: noon + 13 * DAY + 12 * HOUR })]);
}
