import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, dayOf, HOUR } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';
import { settle } from './waits';

interface Kept {
  heroes: { heroes: { heroId: number }[] };
  seriallottery: { drawn: Record<number, number[]>; taken: number[] };
  mail: { letters: { title: string }[] };
}

/** Takes thirty free heroes, also over a new login; then the reward for a place in a race comes by mail, once. */
export default async function youngserver(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const noon = dayOf(Date.now()) + DAY + 12 * HOUR - Date.now();
  await sandbox.pretend({ level: 30, clockAhead: noon });
  const player = await Player.visit(browser, `${address}?account=runner`);
  const { page } = player;
  const kept = async (): Promise<Kept> => (await sandbox.roles('runner'))[0]!.families as unknown as Kept;
  const isShown = (screen: ModuleType | PanelType): Promise<boolean> =>
    page.evaluate((screen) => ViewManager.isShow(screen), screen);
  /** The button ignores presses for a moment after the last one. */
  const leaveHeroes = async (): Promise<void> => {
    do {
      await player.press('btn_back');
      await settle(page, 500);
    } while (await isShown(PanelType.EvocationRewardEndShowView));
  };
  await player.settleIn();
  const before = (await kept()).heroes.heroes.length;

  await player.press('2199');
  for (const [i, place] of [2, 1, 3].entries()) {
    await player.reads(`第${i + 1}轮`);
    for (const draw of [1, 2, 3]) {
      await player.press(`btn_cancel${draw}`);
      await player.meetHeroes();
      await leaveHeroes();
      if (i || draw !== 2) continue;
      // closing the hero's page leads back here
      await player.press('playerHeroItem1');
      await player.reads('满级战力');
      await player.press('btn_close');
      await player.reaches('btn_cancel3');
      await page.reload();
      await player.enter();
      await player.seesHome();
      await player.press('2199');
    }
    await player.press(`btn_get${place}`);
    await leaveHeroes();
  }
  const { heroes, seriallottery } = await kept();
  assert.deepEqual(seriallottery.taken, [2, 4, 9]);
  assert.deepEqual(
    heroes.heroes.slice(before).map(({ heroId }) => heroId),
    seriallottery.taken.flatMap((slot) => seriallottery.drawn[slot]),
  );

  await player.open(ModuleType.NewServerRank);
  // the screen opens where a reward waits
  await player.pressText('战力排行');
  await player.pressText('排名详情');
  // the line rolls by while a busy machine may still be answering
  await Promise.all([player.reads('该活动已结束！'), sandbox.pretend({ clockAhead: noon + 7 * DAY })]);
  const letters = (await kept()).mail.letters.filter(({ title }) => title === '战力冲榜排名奖励');
  assert.equal(letters.length, 1);
}
