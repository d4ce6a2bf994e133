import type { Browser } from 'playwright-core';
import { DAY, HOUR, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/** Minors read why they can't play: at nine in the evening their time is up, and from ten on none of them may. */
export default async function minors(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  // newcomers march for a while before they see the home screen
  const wednesday = weekOf(Date.now()) + 9 * DAY - Date.now();
  for (const [hour, words] of [
    [21, '你今日的在线时间已满'],
    [22, '未成年人用户每天22点至次日凌晨8点'],
  ] as const) {
    await sandbox.pretend({ settled: false, realName: 4, clockAhead: wednesday + hour * HOUR });
    const minor = await Player.visit(browser, `${address}?account=minor${hour}`);
    await minor.sees('loginBtn');
    await minor.page.evaluate(() => {
      (globalThis as unknown as { params: { openIssm: number } }).params.openIssm = 3;
    });
    await minor.enter();
    await minor.reads(words);
    await minor.page.close();
  }
}
