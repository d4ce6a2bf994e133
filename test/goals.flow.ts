import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const DAY = 86_400_000;

/** Rewards for logins, missions and time in the game can be claimed once, and again on the next day. */
export default async function goals(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=worker&stage=12`);
  const sandbox = new Sandbox(address);
  const kept = async <T>(family: string): Promise<T> => {
    const [role] = await sandbox.roles('worker');
    return role!.families[family] as T;
  };
  await player.enter();
  await player.seesHome();

  // yesterday's reward waits beside today's, a hero, and nothing comes between them; then tomorrow's is shown
  await player.press('2007');
  for (const day of ['第一天', '第二天']) {
    await player.pressText(day);
    await player.closeGains();
  }
  await player.reads('明日登录可领');
  await player.press('btn_close');
  assert.deepEqual(await kept('sevendaylogin'), { claimed: [1, 2] });

  await sandbox.pretend({ clockAhead: 8 * DAY });
  await player.awaitsNews();
  await player.page.reload();
  await player.enter();
  // a reminder of the full chest may come before the news; after them it would be in the way
  const first = await player.until(() => ['将达上限', '星海日报'].find((text) => theGame.parts({ text }).length));
  if (first === '将达上限') await player.press('btn_1');
  await player.reads('星海日报');
  await player.page.evaluate(() => {
    globalThis.isUndisturbed = true;
  });
  await player.hearsNews();

  // claims an achievement of earlier days
  await player.press('btn_achieve');
  await player.press('btn_claim');
  await player.closeGains();
  const { missions } = await kept<{ missions: { id: number; status: number }[] }>('missions');
  assert.ok(missions.some(({ id, status }) => id > 1000 && id < 3000 && status === 4));
  await player.pressText('日常');
  await player.reads('0/100');
}
