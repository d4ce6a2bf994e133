/*
 * Plays one week of the guild war against a sandbox server, with the real windows and the client's
 * cache in between. The clock is moved from Tuesday to Friday morning and then to Friday evening,
 * and the single test follows the war through these phases. Its steps build on each other: the
 * fights fill the log, and the final score decides the boxes, so they cannot be reordered freely.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { UIPackage } from '#engine/interface/UIPackage';
import { CMD_COMPLETE_GUILDBATTLE } from '#protocol/copyresult';
import { RPC_Guild_Proxy } from '#protocol/guild';
import { RPC_GuildBattle_Proxy, type SGuildBattleNodeInfo } from '#protocol/guildbattle';
import { RUIN } from '#rules/guild/guildWar';
import { guildRecord, leaveGuild } from '../../../sandbox/game/people/guilds';
import { identityOf } from '../../../sandbox/game/people/player';
import { guildwar } from '../../../sandbox/game/rules/guildwar/guildwar';
import { DAY, HOUR, weekOf } from '../../../sandbox/game/time/calendar';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { answerBy, openWidgets, press } from '../../../test/openWidgets';
import '../guild/guild';
import './guildwar';
import './screens';
import type { Challenge } from './guildwar';
import { type GuildWarBoxItem, GuildWarBoxWindow } from './views/GuildWarBoxWindow';
import { type GuildWarChallengeItem, GuildWarChallengeWindow } from './views/GuildWarChallengeWindow';
import { type GuildWarLogItem, GuildWarLogWindow } from './views/GuildWarLogWindow';
import { GuildWarModule } from './views/GuildWarModule';
import { GuildWarRankPlayerWindow } from './views/GuildWarRankPlayerWindow';
import { GuildWarEnemyWindow, GuildWarVsWindow } from './views/sideWindows';

const COPY = 1401;
let place: TestWorld;
let player: Caller;
/**
 * Times are offsets from this Monday, so 4 * DAY + 11 * HOUR is Friday 11:00, one hour after the
 * opponents are announced.
 */
const monday = weekOf(Date.now()) + 7 * DAY;
/**
 * Shifts the sandbox clock so that it shows the wanted time, then lets the world live on briefly
 * so that it acts on the new hour.
 */
const at = (time: number): void => {
  place.conditions.clockAhead = monday + time - Date.now();
  place.world.act(() => place.world.live(1));
};

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/GuildWar.bin', 'utf8'));
  place = await testWorld();
  at(DAY);
  player = place.grown('captain', 60);
  // The client reads the sandbox's time; with the machine's own clock its countdowns would not fit
  // the phase that the server is in.
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockImplementation(() => place.world.now);
  answerBy(player, [RPC_Guild_Proxy, RPC_GuildBattle_Proxy]);
  // The name matters later: isOwnBox recognises the player's box by comparing it with
  // playerInfo.name.
  Object.assign(Cache.role, { entityId: identityOf(player.session), playerInfo: { name: 'captain' } });
  Cache.guild.setMyGuildInfo(guildRecord(player.session));
  // The client's count stays at 0 whatever is fought, so the limit of two attacks is tested on the
  // server, by the refusal below.
  Cache.copy = { getPlayerCopyDataByGroup: () => ({ enterNum: 0 }) } as never;
});
afterAll(() => place.close());

test('before Friday there is nothing to see; then strongholds, stars, and a box in the evening', () => {
  const hall = new GuildWarModule();
  hall.show();
  expect(hall.view.c_status.selectedPage).toBe('waiting');
  const pairs = new GuildWarVsWindow();
  pairs.show();
  pairs.updateAll();
  expect(pairs.view.txt_miss.text).toBe('周五10:00公布对手');
  pairs.close();

  at(4 * DAY + 11 * HOUR);
  // for who has waited with the page open
  Dispatcher.event(LocalEventName.HourUpdate);
  expect([hall.view.c_status.selectedPage, hall.view.txt_num.text]).toEqual(['fighting', '2/2']);
  const nodes = hall.view.list_stronghold.data as SGuildBattleNodeInfo[];
  const weakest = nodes.at(-1)!;
  expect(hall.view.txt_otherName.text).not.toBe('');

  const window = new GuildWarChallengeWindow();
  window.show(weakest as never);
  expect(window.view.c_ruin.selectedPage).toBe('stronghold');
  const asked: Challenge[] = [];
  // Records what the windows ask for. The fights themselves are started by player.call, with the
  // same index and stars.
  Dispatcher.on(LocalEventName.GuildWarChallenge, asked, (challenge: Challenge) => asked.push(challenge));
  press((window.view.list_challengeItem.getChildAt(0) as GuildWarChallengeItem).view.btn_ok);
  expect(asked).toEqual([{ index: weakest.index, star: 1 }]);
  // who has no attacks left reads why, and is still where he was
  expect(window.isShow).toBe(true);
  // The fight may be won or lost, so the expectation below follows `failed` instead of assuming a
  // victory.
  player.call('RPC_GuildBattle_Proxy.async_challenge', weakest.index, 1);
  const { failed } = player.finish(COPY, CMD_COMPLETE_GUILDBATTLE);

  hall.updateAll();
  const now = (hall.view.list_stronghold.data as SGuildBattleNodeInfo[]).at(-1)!;
  expect(now.star > weakest.star).toBe(!failed);
  // three stars destroy a stronghold, and a victory over a destroyed one strengthens the whole guild
  const { rival } = player.session.shared(guildwar).wars[Cache.guild.guildId]!;
  // Destroys the stronghold directly in the server's state, since the two attacks of one player
  // may not be enough for it.
  rival.nodes.at(-1)!.lost = RUIN;
  hall.updateAll();
  window.show((hall.view.list_stronghold.data as SGuildBattleNodeInfo[]).at(-1) as never);
  expect([window.view.c_ruin.selectedPage, window.view.txt_beChallengeNum.text]).toEqual(['ruin', '5/5']);
  press(window.view.btn_ok);
  expect(asked.at(-1)).toEqual({ index: weakest.index, star: 0 });
  // This is the player's second attack, so the next one has to be refused. Only a won raid lifts
  // the buff from 0 to 1.
  player.call('RPC_GuildBattle_Proxy.async_challenge', weakest.index, 0);
  const raid = player.finish(COPY, CMD_COMPLETE_GUILDBATTLE);
  hall.updateAll();
  expect(hall.view.txt_skillLevel.text).toBe(raid.failed ? '0/15' : '1/15');
  expect(player.refusal('RPC_GuildBattle_Proxy.async_challenge', weakest.index, 0), 'two a day').toBeGreaterThan(0);

  const { own, log: deeds } = player.session.shared(guildwar).wars[Cache.guild.guildId]!;
  // A member who fought and then left the guild. He is missing from the member list, so the log
  // can count him as ours only by guild name and server.
  const mate = place.world.session(own.nodes.find(({ who }) => who !== player.session.player.id)!.who);
  place.world.act(() => {
    deeds.push({ ...deeds[0]!, by: mate.player.id, failed: false, star: 1 });
    leaveGuild(mate);
  });
  const log = new GuildWarLogWindow();
  log.show();
  // in this test answers arrive at once, before the window has finished opening
  log.updateAll();
  const [deed] = log.view.list_log.children as GuildWarLogItem[];
  expect(deed!.view.txt_whatHappened.text).toMatch(new RegExp(`^己方联盟成员.*${mate.player.name}`));
  // The second tab holds the player's two fights, won or lost, and leaves out the entry of the
  // mate.
  log.view.list_tab.selectedIndex = 1;
  expect(log.view.list_log.data).toHaveLength(2);
  // There are no expectations here; it is enough that the windows open without throwing.
  for (const View of [GuildWarVsWindow, GuildWarEnemyWindow, GuildWarRankPlayerWindow]) new View().show();

  at(4 * DAY + 21 * HOUR);
  hall.updateAll();
  expect(hall.view.c_status.selectedPage).toBe('reward');
  const sides = player.session.shared(guildwar).wars[Cache.guild.guildId]!;
  // the points decide between guilds with as many stars
  for (const { nodes } of [sides.own, sides.rival]) for (const node of nodes) node.lost = RUIN;
  // Sets the score of one own stronghold and returns the verdict that the hall then shows.
  const result = (score: number): string => {
    sides.own.nodes[0]!.score = score;
    hall.updateAll();
    return hall.view.txt_result.text;
  };
  // The order counts: the loss from -1e6 stays in force, and the bronze boxes and the last verdict
  // below depend on it.
  expect([result(1e6), result(-1e6)]).toEqual(['本场获胜，打开宝箱领奖', '本场惜败，打开宝箱领奖']);
  const boxes = new GuildWarBoxWindow();
  boxes.show();
  const other = place.world.session(sides.own.nodes.find(({ who }) => who !== player.session.player.id)!.who).player;
  // Boxes are numbered from 1, so box 2 is the row with index 1.
  sides.boxes[2] = { by: other.id, itemId: 501411 };
  boxes.updateAll();
  // nobody may think that he has had his own
  const told = vi.spyOn(notices, 'roll');
  boxes.view.list_item.selectedIndex = 1;
  expect(told).toHaveBeenLastCalledWith(expect.stringContaining(other.name));
  // Box 1 is still closed, so this click really opens it, and the row then carries the player's
  // name.
  boxes.view.list_item.selectedIndex = 0;
  const { txt_name, c_kind } = (boxes.view.list_item.getChildAt(0) as GuildWarBoxItem).view;
  expect([txt_name.text, c_kind.selectedPage]).toEqual(['captain', 'bronze']);
  // The hall is not updated by hand here: the event sent by the box window makes it drop the call
  // to open a box.
  expect(hall.view.txt_result.text).toBe('本场惜败');
});
