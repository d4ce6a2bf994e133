import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, HOUR, MINUTE, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const MISSIONS = 3;

/**
 * Two players and a simulated one form a team and win a floor. Each hands in a task, all get the reward, and by the
 * evening the floor has brought its income.
 */
export default async function expedition(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const now = Date.now();
  // the week has just begun, so no results of cups open by themselves
  const morning = weekOf(now) + 7 * DAY + MINUTE - now;
  await sandbox.pretend({ clockAhead: morning });
  const open = async (player: Player): Promise<void> => {
    await player.open(ModuleType.Home, PanelType.HomeExploreEntranceModule);
    await player.press('btn_crossTeam');
  };
  const again = async (player: Player): Promise<void> => {
    await player.page.reload();
    await player.enter();
    await player.seesHome();
  };
  const visit = async (account: string): Promise<Player> => {
    const player = await Player.visit(browser, `${address}?account=${account}&stage=60`);
    await player.enter();
    await player.seesHome();
    // packs and results of cups only open by themselves on the first visit
    await again(player);
    return player;
  };
  /** Presses a text, which also works through parts that lie above it; a button beside it couldn't be pressed. */
  const choose = async (player: Player, tab: string): Promise<void> => {
    await player.reaches('btn_refresh');
    await player.pressText(tab, true);
  };

  const anna = await visit('anna');
  await open(anna);
  await anna.press('btn_createTeam');
  const ben = await visit('ben');
  await open(ben);
  await ben.pressFirst('btn_apply');
  await choose(anna, '组队申请');
  await anna.pressFirst('btn_agreeApplication');
  await ben.until(() => theGame.Cache.crossTeam.members.length === 2);
  await choose(anna, '寻找队员');
  await anna.pressFirst('timerBtn');
  await anna.reads('队伍已满');

  await anna.open(ModuleType.CrossTeam, PanelType.CrossTeamLobbyView);
  await anna.press('btn_fight');
  await anna.press('btn_ok');
  await anna.until((copy) => ViewManager.isShow(copy), ModuleType.Copy);
  await anna.skipBattle();
  for (const player of [anna, ben]) await player.until(() => theGame.Cache.crossTeam.maxFloor === 1);

  // one player has fought for the team, the other sends out two voyages, and the simulated one does the rest
  await ben.closeGains();
  await ben.open(ModuleType.Voyage);
  for (let sent = 0; sent < 2; sent++) {
    await ben.pressFirst('btn_takeTask');
    await ben.press('btn_oneKeyFill');
    await ben.pressText('出发', true);
    await ben.sees('btn_finishEarly');
  }
  for (const player of [anna, ben]) {
    await again(player);
    await player.open(ModuleType.CrossTeam, PanelType.CrossTeamTaskView);
    await player.press('btn_submit');
  }
  await sandbox.pretend({ clockAhead: morning + 18 * HOUR });
  for (const player of [anna, ben]) {
    await again(player);
    await player.open(ModuleType.CrossTeam, PanelType.CrossTeamTaskView);
    await player.press('btn_takeGift');
    await player.closeGains();
    await player.open(ModuleType.CrossTeam, PanelType.CrossTeamLobbyView);
    await player.press('btn_idleReward');
    await player.reads('挂机时间：09:00:00');
    await player.until(() => theGame.Cache.crossTeam.handupTime < 60);
  }
  const tasks = await ben.page.evaluate(() => theGame.Cache.crossTeam.teamInfo);
  assert.equal(new Set(Object.values(tasks!.cmtMissions)).size, MISSIONS);
}
