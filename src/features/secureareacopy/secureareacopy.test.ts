/*
 * Plays the life of a guild realm against the sandbox server: opening, a battle, the boss's death,
 * chests, cooling and the closing screen. The page's cache is filled by hand from the server's
 * current state, so each step changes the world, copies its state and redraws the view before
 * checking it. The test is one long story on a shared world and clock, and its steps can't be
 * reordered.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ClockManager } from '#core/time/ClockManager';
import { Color } from '#core/values/Color';
import { UIPackage } from '#engine/interface/UIPackage';
import { CMD_COMPLETE_GUILDREALMCOPY } from '#protocol/copyresult';
import {
  CMD_GET_GUILD_REALM_COPY_CLOSE,
  CMD_GET_GUILD_REALM_COPY_INFO,
  CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE,
  RPC_GuildRealm_Proxy,
} from '#protocol/guildbattle';
import { RPC_Role_Proxy } from '#protocol/role';
import { JoinAgreeType } from '#rules/guild/GuildPosition';
import { Alert } from '#ui/views/Alert';
import { guildRecord } from '../../../sandbox/game/people/guilds';
import { identityOf } from '../../../sandbox/game/people/player';
import { addActivity } from '../../../sandbox/game/rules/guild/life';
import { secureareacopy } from '../../../sandbox/game/rules/secureareacopy';
import { DAY, HOUR, weekOf } from '../../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { answerBy, openWidgets, press } from '../../../test/openWidgets';
import '../guild/guild';
import '../player/player';
import './screens';
import { RealmState } from './SecureAreaCopyCache';
import './secureareacopy';
import type { BossBloodRewardCell } from './views/realmCells';
import { SecureAreaCopyCompleteView } from './views/SecureAreaCopyCompleteView';
import { SecureAreaCopyView } from './views/SecureAreaCopyView';

const COPY = 701;
let place: TestWorld;
let player: Caller;
/**
 * All times in the test count from this point in the coming week, so at(DAY + 13 * HOUR) means 37
 * hours after it.
 */
const monday = weekOf(Date.now()) + 7 * DAY;
/** Moves the time forward and gives the page the realm's new state. */
const at = (time: number): void => {
  // The offset is taken from the real clock at each call, so the time that the test itself uses up
  // doesn't add to it.
  place.conditions.clockAhead = monday + time - Date.now();
  place.world.act(() => place.world.live(1));
  // The first call comes before the player exists, when there is no session whose state could be
  // copied.
  if (player) tell();
};
/**
 * Copies guild, realm and chest state into the cache without going through the controller, so no
 * events are sent and views must be updated by hand.
 */
function tell(): void {
  Cache.guild.setMyGuildInfo(place.world.act(() => guildRecord(player.session)));
  Cache.secureArea.guildRealmCopyInfo = place.current(CMD_GET_GUILD_REALM_COPY_INFO, player.session);
  const stages = place.current(CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE, player.session);
  Cache.secureArea.guildRealmStageRewardInfo = stages;
}

beforeAll(async () => {
  await openWidgets();
  for (const name of ['ui/SecureAreaCopy', 'mc/MCGift'])
    UIPackage.addPackage(readFileSync(`build/assets/fui/${name}.bin`, 'utf8'));
  place = await testWorld();
  // The clock is set before the player and the guild are created, so their records begin at the
  // test's time.
  at(12 * HOUR);
  player = place.grown('captain', 19);
  place.world.wake(player.session);
  player.call('RPC_Guild_Proxy.async_createGuild', '望海', '', JoinAgreeType.Nobody, 10, false);
  // The page reads the world's clock instead of its own; otherwise the realm's state would be
  // judged by the real date.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockImplementation(() => place.world.now);
  // Requests from the page's buttons are answered by the sandbox for this player, with tell to
  // refresh the cache afterwards.
  answerBy(player, [RPC_GuildRealm_Proxy, RPC_Role_Proxy], tell);
  Cache.role.entityId = identityOf(player.session);
  // Two entries are always left, so the number of battles never blocks the open realm.
  Cache.copy = { getLeftEntries: () => 2 } as never;
});
afterAll(() => place.close());

test('a president opens a realm; its boss dies, chests open, and the warehouse fills', () => {
  const view = new SecureAreaCopyView();
  tell();
  view.show();
  expect([view.view.btn_ok.title, view.view.guildActiveNum.color]).toEqual(['开启挑战', Color.Color_16]);
  press(view.view.btn_ok);
  // The new guild lacks the activity needed, so the press changes nothing.
  expect(Cache.secureArea.getCopyState()).toBe(RealmState.Closed);
  place.world.act(() => addActivity(player.session, 700));
  tell();
  press(view.view.btn_ok);
  // With enough activity the press only brings up a question; the realm opens once the second
  // button of the alert is pressed.
  expect(Cache.secureArea.getCopyState()).toBe(RealmState.Closed);
  press(Alert.instance!.view.btn_2);
  view.updateAll();
  expect([view.view.btn_ok.title, view.view.bossLiftTx.text]).toEqual(['开始挑战', '100%']);

  player.call('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy');
  const { totalHurt } = player.finish(COPY, CMD_COMPLETE_GUILDREALMCOPY);
  tell();
  view.updateAll();
  // The bar holds absolute life, so it must have dropped by exactly the damage of this one battle.
  expect(view.view.bossLift.value).toBe(view.view.bossLift.max - totalHurt);

  // Twelve hours after the opening the realm is still open, but the boss has no life left, which
  // makes every chest claimable.
  at(DAY);
  view.updateAll();
  expect([view.view.btn_ok.title, view.view.bossLiftTx.text]).toEqual(['追击', '0%']);
  for (const chest of view.view.rewardBoxList.children as BossBloodRewardCell[]) {
    press(chest);
    // The chest is drawn again with its own data, because the claim changed the cache and not the
    // cell.
    chest.setData(chest.getData()!, 0, 3, 1);
    expect(chest.view.img_got.visible).toBe(true);
  }

  const stored = (): number => player.call('RPC_Guild_Proxy.async_getGuildWarehouse')[0].length;
  // Counted before the clock moves past the realm's end, so that the increase checked later can
  // come from the rewards given then.
  const before = stored();
  // Now 25 hours have passed since the opening, and the realm is cooling.
  at(DAY + 13 * HOUR);
  view.updateAll();
  expect(view.view.btn_ok.title).toBe('冷却中');
  // whoever comes after the end finds a chest that waits without turning through the other realms
  const { secureArea } = Cache;
  // All chests are claimed at first, so nothing waits and realm 1 is the default. With only 1 and
  // 2 marked as claimed, a later chest waits, and the choice falls on realm 4 although it is no
  // longer open.
  Object.assign(secureArea.guildRealmCopyInfo!, { type: 4 });
  expect(secureArea.getCanEnterCopyType()).toBe(1);
  secureArea.guildRealmStageRewardInfo!.state = [1, 2];
  expect(secureArea.getCanEnterCopyType()).toBe(4);
  expect(stored()).toBeGreaterThan(before);
  const [, log] = player.call('RPC_Guild_Proxy.async_getGuildWarehouse');
  expect(log.map(({ playerName }) => playerName)).toContain('联盟秘境');
  // players who were offline get the result at their next login
  place.world.act(() => secureareacopy.came!(player.session));
  const end = new SecureAreaCopyCompleteView();
  const result = player.last(CMD_GET_GUILD_REALM_COPY_CLOSE);
  end.show(result as never);
  expect([end.view.c_state.selectedPage, end.view.list_fixedRewards.numItems > 0]).toEqual(['won', true]);
  expect(end.view.txt_secondsUntilCloses.text).toContain('联盟奖励已发放');
  // The same result without a kill must not mention the guild's reward.
  end.show({ ...result, kill: false } as never);
  expect(end.view.txt_secondsUntilCloses.text).not.toContain('联盟奖励已发放');
});
