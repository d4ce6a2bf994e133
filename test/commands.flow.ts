import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/** One of the rankings of a server's first week, which is long over here. */
const RANKING = 90001;
const TEN_DAYS = 10 * 24 * 60;

/** A developer moves the clock and starts an activity for the whole server; the open page shows both. */
export default async function commands(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const anna = await Player.visit(browser, `${address}?account=anna&stage=20`);
  await anna.enter();
  await anna.seesHome();
  await anna.open(ModuleType.Test);
  await anna.reaches('list_opt');
  const order = async (label: string, value: number): Promise<void> => {
    // the list is filled once more after the panel has opened
    await anna.pressTextUntil(label, 'input_value');
    await anna.press('input_value');
    await anna.page.keyboard.type(String(value));
    await anna.press('btn_ok');
  };
  const dayOf = async (): Promise<number> => (await sandbox.roles('anna'))[0]!.day!;

  await order('开启活动', RANKING);
  const runs = (id: number): Promise<unknown> =>
    anna.until((activity) => theGame.Cache.activeTemplate.getActivityInfo(activity), id);
  await runs(RANKING);

  const before = await dayOf();
  await order('时间快进', TEN_DAYS);
  await anna.reads('开服天数：21');
  assert.equal((await dayOf()) - before, TEN_DAYS * 60_000);
}
