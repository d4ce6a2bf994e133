import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const DAY = 86_400_000;

/** Mails are read and their items claimed; old and deleted ones are gone, also after a reload. */
export default async function mail(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=reader`);
  const sandbox = new Sandbox(address);
  const box = async (): Promise<{ title: string; isFetched: boolean }[]> => {
    const [role] = await sandbox.roles('reader');
    return (role!.families.mail as { letters: { title: string; isFetched: boolean }[] }).letters;
  };
  await player.settleIn();
  await player.press('btn_mail');
  await player.reads('欢迎登舰');
  await player.pressText('欢迎登舰');
  await player.press('getBtn');
  await player.closeGains();
  await player.press('delReadBtn');
  await player.reads('删除成功');
  assert.deepEqual(
    (await box()).map(({ title }) => title),
    ['走廊的灯', '停泊费退还', '旧航标', '每日补给'],
  );
  await sandbox.pretend({ clockAhead: 8 * DAY });
  await player.page.reload();
  await player.enter();
  await player.seesHome();
  // mails with unclaimed items stay; other features send mails, too
  const titles = (await box()).map(({ title }) => title);
  assert.deepEqual(titles.slice(0, 3), ['停泊费退还', '旧航标', '每日补给']);
  assert.ok(!titles.includes('走廊的灯'));
}
