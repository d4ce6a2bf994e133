import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface March {
  checkpoint: number;
  passed: number[];
}

/** The last boss of a chapter is beaten, the reward is given once, and the next chapter begins on its own map. */
export default async function campaign(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=sailor&stage=12&checkpoint=10`);
  const { page } = player;
  const kept = async (): Promise<March> =>
    (await new Sandbox(address).roles('sailor'))[0]!.families.campaign as unknown as March;
  const mapId = (): Promise<number> => page.evaluate(() => theGame.Cache.handup.mapId);
  const comeBack = async (): Promise<void> => {
    await page.reload();
    await player.enter();
    await player.seesHome();
    await player.press('btn_zhandou');
  };
  await player.enter();
  await player.seesHome();

  await player.press('btn_zhandou');
  const first = await mapId();
  await player.press('fightBossBtn');
  await player.press('btn_ok');
  await player.sees('heroList');
  await comeBack();
  assert.equal((await kept()).checkpoint, 11, 'what was begun is settled without its page');

  // the connection is lost after the server has given the reward
  await player.press('3');
  await player.pressFirst('btn_getReward');
  await comeBack();
  await player.press('3');
  await player.pressFirst('btn_getReward');
  await player.until(() => theGame.Cache.handup.passRewardInfo.length === 2);
  assert.deepEqual((await kept()).passed, [3, 5]);
  await player.closeGains();
  await player.press('btn_close');

  await player.press('fightBossBtn');
  // the map shows the new chapter for two seconds first
  await player.until((info) => ViewManager.isShow(info), PanelType.WorldMapInfoView);
  await player.press('goBtn');
  await player.until((plot) => ViewManager.isShow(plot), PanelType.HeroPlotChapterView);
  await comeBack();
  assert.notEqual(await mapId(), first);
  await player.press('smallMap');
  await player.reads('玩家进度');
  await player.press('btn_zhandou');
  await player.press('fightBossBtn');
  await player.press('btn_ok');
  await player.sees('heroList');
}
