/*
 * Drives the guild rules through the calls a client would make and checks answers, pushed
 * messages, goods and hero power. Each test starts in a world of its own with the neighbours'
 * guilds already in it; member makes a supplied player, founder a player with a new guild, and
 * joined adds a second player by application and consent. Refusals are compared with named errors,
 * or just with being above 0. Goods are handed out and missions completed directly inside
 * world.act, without the calls that would earn them.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { ConstConfig } from '#core/config/ConstConfig';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import {
  CMD_GUILD_HAVE_APPLY_JOIN,
  CMD_GUILD_UPDATE,
  CMD_GUILD_UPDATE_SIGN_ACTIVITY,
  CMD_PLAYER_GUILD_SKILL_INFO,
} from '#protocol/guild';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { whoseRow } from '#rules/ranks/ownRow';
import { Toplist } from '#rules/ranks/Toplist';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { give, owned } from '../../goods/bag';
import { allGuilds, type Guild, guildOf, membersOf } from '../../people/guilds';
import { heroes } from '../../people/heroes';
import { isNeighbour } from '../../people/neighbours';
import { DAY } from '../../time/calendar';
import { share } from '../allianceparty';
import { complete } from '../mission';
import { storeLoot } from '../secureareapack';
import { addActivity, lifeOf } from './life';
import { settleInGuild } from './neighbourGuilds';

let place: TestWorld;
const worlds: TestWorld[] = [];
// A new world for every test keeps the guilds, applications and clock of one test out of the next;
// the worlds are collected and closed together at the end.
beforeEach(async () => {
  place = await testWorld();
  worlds.push(place);
  place.world.live(1);
});
afterAll(() => {
  for (const each of worlds) each.close();
});

const { getErrorId } = ErrorCodeConfig;
/**
 * The goods pay for what the tests do later: signing in at tier 3, for one, takes 80 of 110010001.
 */
function member(name: string, level = 30): Caller {
  const caller = place.join(name);
  caller.session.player.level = level;
  place.world.act(() => give(caller.session, '110010001#2000&110120001#500&110030001#500000', true));
  place.world.wake(caller.session);
  return caller;
}
function founder(name = 'anna', agreeType = JoinAgreeType.President): [Caller, Guild] {
  // the level from which on the guild's button opens
  const anna = member(name, 10);
  anna.call('RPC_Guild_Proxy.async_createGuild', '望海', '一起看海', agreeType, 10, false);
  return [anna, guildOf(anna.session)!];
}
/**
 * Joining takes two calls: the newcomer only applies, and the president's consent makes him a
 * member. This works for both agree types used here, President and Senators, because the president
 * may answer under either.
 */
function joined(name: string, guild: Guild, president: Caller): Caller {
  const ben = member(name);
  ben.call('RPC_Guild_Proxy.async_joinGuild', guild.id);
  president.call('RPC_Guild_Proxy.async_joinGuildAgree', [ben.session.player.id], true);
  return ben;
}

test('neighbours lead guilds: one is open, one asks, one is full, one has lost its president', () => {
  const anna = member('anna');
  const [list] = anna.call('RPC_Guild_Proxy.async_getGuildList');
  expect(
    list
      .map(({ curMemberNum }) => curMemberNum)
      .slice(0, 3)
      .toSorted((a, b) => a - b),
  ).toEqual([8, 10, 12]);
  expect(list.at(-1)).toMatchObject({ curMemberNum: list.at(-1)!.maxMemberNum });
  expect(anna.refusal('RPC_Guild_Proxy.async_joinGuild', list.at(-1)!.guildId)).toBe(getErrorId('GuildFull'));
  // The guild without a president is found by a member who is gone. Joining it needs no consent:
  // right after the call she is already a Member.
  const lost = allGuilds(place.world, 1).find((guild) =>
    membersOf(place.world, guild).some(({ player }) => player.gone),
  )!;
  anna.call('RPC_Guild_Proxy.async_joinGuild', lost.id);
  expect(anna.last(CMD_GUILD_UPDATE)).toMatchObject({ guildName: lost.name, position: GuildPosition.Member });
  anna.call('RPC_Guild_Proxy.async_impeach');
  expect(lost.members[anna.session.player.id]?.position).toBe(GuildPosition.President);
  // she is there, so she stays
  const ben = member('ben');
  ben.call('RPC_Guild_Proxy.async_joinGuild', lost.id);
  expect(ben.refusal('RPC_Guild_Proxy.async_impeach')).toBe(getErrorId('ConditionNotMet'));
});

test("each row of the guild ranking opens its leader's card", () => {
  const anna = member('anna');
  const [{ records }] = anna.call('RPC_Toplist_Proxy.async_getToplist', Toplist.Guild);
  expect(records).toHaveLength(4);
  // The row carries the guild's name in property1 and its leader's in property2; whoseRow must
  // lead from it to that leader's own card.
  for (const row of records) {
    const [{ publicPlayer }] = anna.call('RPC_Game_Proxy.async_showPlayerInfo', whoseRow(row));
    expect([publicPlayer.name, publicPlayer.guildName]).toEqual([row.property2, row.property1]);
  }
});

test('grown players find a guild, also when the first is full', () => {
  const grown = Array.from({ length: 30 }, (_, i) => place.join(`grown${i}`).session);
  place.world.act(() => {
    for (const each of grown) settleInGuild(each, 1);
  });
  // A player without a guild would add undefined to the set and could pass for a second guild, so
  // the next line checks all of them.
  expect(new Set(grown.map((each) => guildOf(each)?.id)).size).toBe(2);
  expect(grown.every(guildOf)).toBe(true);
});

test('a founder never stays alone; applicants are accepted, appointed and removed by who may', () => {
  const [anna, guild] = founder();
  expect(anna.last(CMD_GUILD_HAVE_APPLY_JOIN)?.value).toBe(3);
  const [[first]] = anna.call('RPC_Guild_Proxy.async_getGuildJoinList');
  anna.call('RPC_Guild_Proxy.async_joinGuildAgree', [first!.playerId.id], true);
  const ben = joined('ben', guild, anna);
  const id = ben.session.player.id;
  expect(ben.refusal('RPC_Guild_Proxy.async_kickGuild', first!.playerId.id)).toBe(getErrorId('GuildNoRight'));
  anna.call('RPC_Guild_Proxy.async_changePosition', id, GuildPosition.Senator);
  // a refused call takes its records back to what they were, with new objects
  expect(guildOf(anna.session)!.members[id]?.position).toBe(GuildPosition.Senator);
  anna.call('RPC_Guild_Proxy.async_kickGuild', id);
  expect(guildOf(ben.session)).toBeUndefined();
  expect(anna.refusal('RPC_Guild_Proxy.async_leaveGuild')).toBe(getErrorId('GuildLeaderLeave'));
  place.conditions.clockAhead += DAY;
  place.world.live(1);
  anna.call('RPC_Guild_Proxy.async_changeSetting', '', JoinAgreeType.Nobody, 10);
  // One applicant was let in by hand, so more than five neighbours means that at least five others
  // came in without her answering them.
  expect(membersOf(place.world, guildOf(anna.session)!).filter(isNeighbour).length).toBeGreaterThan(5);
});

test('who answers applications knows how many wait', () => {
  const [anna, guild] = founder('anna', JoinAgreeType.Senators);
  const ben = joined('ben', guild, anna);
  anna.call('RPC_Guild_Proxy.async_changePosition', ben.session.player.id, GuildPosition.Senator);
  // The count follows the open applications: three wait from the founding, ben's own went with his
  // acceptance, and cora makes four. Founding her own guild withdraws her application, so it falls
  // back to three.
  expect(ben.last(CMD_GUILD_HAVE_APPLY_JOIN)?.value).toBe(3);
  const cora = member('cora');
  cora.call('RPC_Guild_Proxy.async_joinGuild', guild.id);
  expect(ben.last(CMD_GUILD_HAVE_APPLY_JOIN)?.value).toBe(4);
  cora.call('RPC_Guild_Proxy.async_createGuild', '听潮', '', JoinAgreeType.President, 10, false);
  expect(ben.last(CMD_GUILD_HAVE_APPLY_JOIN)?.value).toBe(3);
});

test('the guild changes, the day does not: one sign-in, each chest once', () => {
  const [anna, guild] = founder();
  const ben = joined('ben', guild, anna);
  // Tier 3 costs 80 of one good and brings 300 contribution; changeBy gives the difference the
  // call made.
  const signing = ben.changeBy(() => ben.call('RPC_Guild_Proxy.async_sign', 3));
  expect(signing).toEqual({ 110010001: -80, 110070001: 300 });
  expect(anna.last(CMD_GUILD_UPDATE_SIGN_ACTIVITY)?.data1).toBe(400);
  expect(ben.refusal('RPC_Guild_Proxy.async_getGuildSignRewards', 1000)).toBe(getErrorId('ConditionNotMet'));
  // Raises the day's sign-in worth from 400 to the 1000 the chest asks for. The record belongs to
  // the guild and is found by its id, so writing it through anna's session opens the chest for
  // ben.
  lifeOf(anna.session, guild).signs = 1000;
  ben.call('RPC_Guild_Proxy.async_getGuildSignRewards', 1000);
  // Being removed brings no waiting time, so ben can apply again at once; leaving by himself does,
  // as the end of the next test shows.
  anna.call('RPC_Guild_Proxy.async_kickGuild', ben.session.player.id);
  ben.call('RPC_Guild_Proxy.async_joinGuild', guild.id);
  anna.call('RPC_Guild_Proxy.async_joinGuildAgree', [ben.session.player.id], true);
  // Both refusals come from what ben himself did today, not from the guild's record, so coming
  // back does not renew them.
  expect(ben.refusal('RPC_Guild_Proxy.async_sign', 1)).toBe(getErrorId('GuildSigned'));
  expect(ben.refusal('RPC_Guild_Proxy.async_getGuildSignRewards', 1000)).toBe(getErrorId('RewardTaken'));
});

test('skills and activity strengthen heroes as long as there is a guild; a reset gives back', () => {
  const [anna, guild] = founder();
  const ben = joined('ben', guild, anna);
  const before = heroes.power(ben.session);
  for (const career of [1, 2, 4, 8]) ben.call('RPC_Guild_Proxy.async_learnGuildSkill', career, 1);
  const learned = heroes.power(ben.session);
  place.world.act(() => addActivity(ben.session, 60));
  const active = heroes.power(ben.session);
  expect([learned > before, active > learned]).toEqual([true, true]);
  // Career 1 stands at level 1, so asking for level 3 would skip level 2.
  expect(ben.refusal('RPC_Guild_Proxy.async_learnGuildSkill', 1, 3)).toBe(getErrorId('BadParameter'));
  const money = owned(ben.session, 110120001);
  ben.call('RPC_Guild_Proxy.async_resetGuildSkill', 1);
  expect(owned(ben.session, 110120001)).toBe(money + 18);
  expect(ben.last(CMD_PLAYER_GUILD_SKILL_INFO)).toMatchObject({ skillLevel: { 2: 1 }, resetTimes: { 1: 1 } });
  ben.call('RPC_Guild_Proxy.async_leaveGuild');
  // Without a guild neither skills nor activity level add anything, so the power is exactly what
  // it was before both.
  expect(heroes.power(ben.session)).toBe(before);
  expect(ben.refusal('RPC_Guild_Proxy.async_joinGuild', guild.id)).toBe(getErrorId('GuildJoinCooling'));
});

test('a batch of the warehouse is sold once, to whoever can pay', () => {
  const [anna, guild] = founder();
  const ben = joined('ben', guild, anna);
  place.world.act(() => give(anna.session, '304201#35', true));
  const [bag] = [anna.session.player.families.bag as { stacks: { uid: number; id: number }[] }];
  const { uid } = bag.stacks.find(({ id }) => id === 304201)!;
  // Of 35 pieces a lot of 5 is refused and one of 30 taken, at two of 110130001 a piece; with 5
  // left, the later offer of 10 fails.
  expect(anna.refusal('RPC_Guild_Proxy.async_donateGuildItem', { [uid]: 5 })).toBe(getErrorId('BadParameter'));
  anna.call('RPC_Guild_Proxy.async_donateGuildItem', { [uid]: 30 });
  expect(owned(anna.session, 110130001)).toBe(60);
  expect(anna.refusal('RPC_Guild_Proxy.async_donateGuildItem', { [uid]: 10 })).toBeGreaterThan(0);
  const [batches] = ben.call('RPC_Guild_Proxy.async_getGuildWarehouse');
  const batch = batches.find(({ playerId }) => playerId === anna.session.player.id)!;
  expect(ben.refusal('RPC_Guild_Proxy.async_exchangeGuildItem', { [batch.id]: 30 }, 304201)).toBeGreaterThan(0);
  place.world.act(() => give(ben.session, '110130001#500', true));
  ben.call('RPC_Guild_Proxy.async_exchangeGuildItem', { [batch.id]: 30 }, 304201);
  // The 30 bought were the whole batch, so the money ben has left does not help.
  expect(ben.refusal('RPC_Guild_Proxy.async_exchangeGuildItem', { [batch.id]: 10 }, 304201)).toBe(
    getErrorId('SoldOut'),
  );
});

test('who brings what the warehouse is full of reads that', () => {
  const [anna, guild] = founder();
  place.world.act(() => give(anna.session, '801004#2', true));
  const { uid } = (anna.session.player.families.bag as { stacks: { uid: number; id: number }[] }).stacks.at(-1)!;
  place.world.act(() => storeLoot(anna.session, guild, [{ id: 801004, count: 50 }], '联盟秘境'));
  expect(anna.refusal('RPC_Guild_Proxy.async_donateGuildItem', { [uid]: 1 })).toBe(getErrorId('StoreFull'));
});

test('the shares of a red packet add up, and each member has one', () => {
  const [anna, guild] = founder();
  const ben = joined('ben', guild, anna);
  // Repeats the split of 100 into 10, since a single one would show little: no share may be 0 and
  // the sum must be exact.
  for (let i = 0; i < 200; i++) {
    const shares = share(ben.session, 100, 10);
    expect([shares.length, Math.min(...shares) > 0, shares.reduce((sum, each) => sum + each)]).toEqual([10, true, 100]);
  }
  place.world.act(() => complete(ben.session, [9005], 4));
  const [own] = ben.call('RPC_Guild_Proxy.async_getMyRedBag');
  const { id } = own.find(({ status }) => status === 2)!;
  ben.call('RPC_Guild_Proxy.async_giveRedBag', id);
  const statuses = () => anna.call('RPC_Guild_Proxy.async_getGuildRedBag')[0].map(({ status }) => status);
  expect(statuses()).toEqual([PacketStatus.Open]);
  // whoever has grabbed his last one of the day is offered no other
  const limit = vi.spyOn(ConstConfig, 'getValue').mockReturnValue(0);
  expect(statuses()).toEqual([PacketStatus.Closed]);
  // The mock answers 0 for every constant, not just the daily limit, so it has to go before anna
  // grabs her share.
  limit.mockRestore();
  const before = owned(anna.session, 110010001);
  const [, amount] = anna.call('RPC_Guild_Proxy.async_getRedBag', id);
  expect(owned(anna.session, 110010001)).toBe(before + amount);
  expect(anna.refusal('RPC_Guild_Proxy.async_getRedBag', id)).toBe(getErrorId('RedBagTaken'));
  const [detail] = anna.call('RPC_Guild_Proxy.async_queryRedBag', id);
  expect(detail.getter.reduce((sum, { getPropCount }) => sum + getPropCount, 0)).toBe(detail.hasGetPropCount);
});
test('achievements bring their red packet once, the work of a week each week', () => {
  const [anna] = founder();
  const TASKS = [303, 9005];
  // Gives the status of both tasks in the order of TASKS, with undefined for one that has no
  // packet in the list.
  const packets = (): (number | undefined)[] => {
    const [own] = anna.call('RPC_Guild_Proxy.async_getMyRedBag');
    return TASKS.map((task) => own.find(({ taskId }) => taskId === task)?.status);
  };
  const { Unearned, Own } = PacketStatus;
  expect(packets()).toEqual([Unearned, Unearned]);
  place.world.act(() => complete(anna.session, TASKS, MissionStatus.Committed));
  expect(packets()).toEqual([Own, Own]);
  const [own] = anna.call('RPC_Guild_Proxy.async_getMyRedBag');
  for (const { id, status } of own) if (status === Own) anna.call('RPC_Guild_Proxy.async_giveRedBag', id);
  // Two days on, the week's task 9005 stands unearned again, while the packet of achievement 303
  // is not offered any more.
  place.conditions.clockAhead += 2 * DAY;
  expect(packets()).toEqual([undefined, Unearned]);
});
