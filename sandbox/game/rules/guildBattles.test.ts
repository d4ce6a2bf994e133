/*
 * Checks guild bosses, guild realms and the Friday war by calling them as a client would and
 * reading answers, messages and letters. One world and one player serve all the tests, so the
 * clock, the guild and its wars carry over and the order of the tests matters. moveTo drives time:
 * it pushes the clock forward and lets the world live through the gap, which runs the hourly steps
 * that pay ranks, start wars and let neighbours fight. A fight takes two calls, one to enter and
 * one to finish, and several tests change something in between.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { copyGuildRealmTable } from '#core/tables/t_copy_guild_realm';
import { CMD_COMPLETE_GUILDBATTLE, CMD_COMPLETE_GUILDCOPY, CMD_COMPLETE_GUILDREALMCOPY } from '#protocol/copyresult';
import { CMD_FIGHT_INFO, type SFightSide, type SMapFightEntity } from '#protocol/fight';
import { CMD_GUILD_COPY_GET_INFO } from '#protocol/guild';
import { CopyType } from '#rules/copies/CopyType';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { Toplist } from '#rules/ranks/Toplist';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { fight } from '../fights/battle';
import { allGuilds, enterGuild, guildOf, leaveGuild, presidentOf } from '../people/guilds';
import { lineUpOf } from '../people/lineUps';
import { DAY, HOUR, weekOf } from '../time/calendar';
import { addActivity } from './guild/life';
import { hurtOf, wounded } from './guild/strikes';
import { guildcopy } from './guildcopy';
import { guildwar } from './guildwar/guildwar';
import { secureareacopy } from './secureareacopy';

let place: TestWorld;
let player: Caller;
beforeAll(async () => {
  // a Monday at noon: what the guild's president does depends on the day
  place = await testWorld(Date.UTC(2026, 10, 2, 4));
  place.world.live(1);
  player = place.grown('captain', 60);
});
afterAll(() => place.close());

/** Lives up to an hour of the next week. */
function moveTo(day: number, hour: number): void {
  const { world, conditions } = place;
  // Days count from 1 for Monday to 7 for Sunday, and hours may be fractions: 12.2 is 12:12.
  const wanted = weekOf(world.now) + (day - 1) * DAY + hour * HOUR;
  // Time never runs backwards here. On a Friday, moveTo(4, 12) means the Thursday of the following
  // week, and asking for the present hour again also skips a week.
  const to = wanted > world.now ? wanted : wanted + 7 * DAY;
  // The extra second puts the clock just past the full hour, so that the step due at that hour is
  // already behind.
  conditions.clockAhead += to - world.now + 1000;
  world.act(() => world.live(1));
}

/** Makes somebody the president of their guild. */
function lead({ session }: Caller): void {
  const { members } = guildOf(session)!;
  // Everybody is demoted first, so that the guild ends up with exactly one president. This writes
  // to the world's state directly, so callers wrap it in world.act.
  for (const member of Object.values(members)) member.position = GuildPosition.Member;
  members[session.player.id]!.position = GuildPosition.President;
}

test('who looks at the bosses hears that the last one has fallen, and all are awake again', () => {
  moveTo(2, 12);
  const { session } = player;
  const news = vi.spyOn(session, 'signal');
  const { bosses } = session.shared(guildcopy).lives[guildOf(session)!.id]!;
  // With one point of life left, any blow that lands kills, so each boss needs a single fight.
  for (const boss of Object.values(bosses)) boss.blood = 1;
  const awake = (): number => player.call('RPC_Guild_Proxy.async_getGuildCopyInfo')[0].bossInfo[1]!.blood;
  // The keys are read once, before the loop. The bosses wake together when the last of them dies,
  // so none comes back while the others are still being fought.
  for (const boss of Object.keys(bosses)) {
    player.call('RPC_Guild_Proxy.async_challengeGuildCopy', Number(boss));
    player.call('RPC_Copy_Proxy.async_finishCopy', 501);
  }
  expect(news).toHaveBeenCalledWith(CMD_GUILD_COPY_GET_INFO);
  // Boss 1 was at 1 and then at 0. More than 1 can only mean that it was replaced by a fresh one.
  expect(awake()).toBeGreaterThan(1);
});

test('a boss that a member fights is closed to others, but not once he has left the guild', () => {
  const mate = place.grown('leaver', 60);
  place.world.act(() => {
    // A grown player may already belong to some guild, and has to leave it before entering the
    // captain's.
    if (guildOf(mate.session)) leaveGuild(mate.session);
    enterGuild(mate.session, guildOf(player.session)!);
  });
  // The captain asks, not the mate: a boss never counts as taken for the one who is fighting it.
  const isTaken = () => player.call('RPC_Guild_Proxy.async_getGuildCopyStatus', 1)[0];
  mate.call('RPC_Guild_Proxy.async_challengeGuildCopy', 1);
  expect(isTaken()).toBe(true);
  // The fight is left unfinished on purpose. The time for which the boss is reserved has not run
  // out, so what opens it is that the fighter is no longer among the members.
  place.world.act(() => leaveGuild(mate.session));
  expect(isTaken()).toBe(false);
});

test('a boss loses what a challenge has dealt, a sweep repeats it, and ranks are paid on Sunday night', () => {
  moveTo(2, 12);
  // how much the neighbours have left of the boss depends on the day
  player.session.shared(guildcopy).lives = {};
  // Read after the reset above, so this is the boss's full life and the captain's damage for the
  // week starts at zero. The clock stands still until the sums are compared, which keeps the
  // neighbours' hourly blows out of them.
  const before = player.call('RPC_Guild_Proxy.async_getGuildCopyInfo')[0].bossInfo[2]!.blood;
  player.call('RPC_Guild_Proxy.async_challengeGuildCopy', 2);
  player.call('RPC_Copy_Proxy.async_finishCopy', 501);
  const { totalHurt, failed } = player.last(CMD_COMPLETE_GUILDCOPY)!;
  expect([totalHurt > 0, failed]).toEqual([true, false]);
  // A sweep deals the damage of the last challenge again without a fight. If the challenge took
  // 500, the boss has lost 1000 afterwards and the ranking shows 1000 for the captain.
  player.call('RPC_Guild_Proxy.async_sweepGuildCopy', 2);
  const { bossInfo, ranks } = player.call('RPC_Guild_Proxy.async_getGuildCopyInfo')[0];
  expect(before - bossInfo[2]!.blood).toBe(2 * totalHurt);
  expect(ranks.ranks.find(({ miniPlayer }) => miniPlayer.name === 'captain')!.extra).toBe(2 * totalHurt);
  expect(player.refusal('RPC_Guild_Proxy.async_sweepGuildCopy', 2), 'no entry left').toBeGreaterThan(0);
  player.call('RPC_Guild_Proxy.async_buyGuildCopyNum');
  // A refusal of 0 means that the call went through, so the bought entry is used up here.
  expect(player.refusal('RPC_Guild_Proxy.async_sweepGuildCopy', 2)).toBe(0);
  moveTo(7, 23);
  expect(player.refusal('RPC_Guild_Proxy.async_challengeGuildCopy', 2)).toBeGreaterThan(0);
  expect(player.letters).toContain('本周伤害排名');
  // Paying the week also drops the records of guilds that no longer exist. Those of living guilds
  // have to survive it.
  expect(Object.keys(player.session.shared(guildcopy).lives).length).toBeGreaterThan(0);
});

test('a realm opens for a day, pays its stages, and ends with a window', () => {
  const guild = guildOf(player.session)!;
  moveTo(1, 12.2);
  place.world.act(() => {
    guild.members[player.session.player.id]!.position = 2;
    addActivity(player.session, 700);
  });
  // the president may have been faster
  player.refusal('RPC_GuildRealm_Proxy.async_openGuildRealmCopy', 1);
  player.call('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy');
  const { type, layer } = player.session.shared(secureareacopy).realms[guild.id]!.run!;
  // The first side is the player's own and is skipped; the second holds the boss.
  const [, foe] = player.last(CMD_FIGHT_INFO)!.sides as SFightSide[];
  const powers = copyGuildRealmTable.where({ type, layer })[0]!.skillsList;
  // The boss may have further skills, but none of those in the table may be missing.
  expect((foe!.entities[0] as SMapFightEntity).skills, 'the powers that the page shows').toEqual(
    expect.arrayContaining([...powers]),
  );
  player.call('RPC_Copy_Proxy.async_finishCopy', 701);
  const { totalHurt, joinReward } = player.last(CMD_COMPLETE_GUILDREALMCOPY)!;
  expect([totalHurt > 0, Object.keys(joinReward).length > 0]).toEqual([true, true]);
  // one that is still being watched when the realm closes has hurt the boss, too
  moveTo(2, 12.1);
  // A realm opened on Monday at 12:12 lasts until Tuesday at 12:12. This fight is entered at
  // 12:06, and at 13:00 the realm has closed while the fight is still unfinished.
  player.call('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy');
  moveTo(2, 13);
  player.call('RPC_Copy_Proxy.async_finishCopy', 701);
  expect(player.last(CMD_COMPLETE_GUILDREALMCOPY)!.totalHurt).toBeGreaterThan(0);
  // Finishing an old fight is allowed after closing time, starting a new one is not.
  expect(player.refusal('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy')).toBeGreaterThan(0);
});

test('a senator opens the realm of a guild whose president has left', () => {
  moveTo(4, 12);
  // The test needs at least one guild whose president is gone. Without one, the next line fails
  // instead of passing unnoticed.
  const [guild] = allGuilds(place.world, 1).filter((each) => presidentOf(place.world, each)?.player.gone);
  expect(place.world.shared(secureareacopy, 1).realms[guild!.id]!.run).toBeTruthy();
});

test('every blow on the boss of a realm counts, however well it heals itself', () => {
  const { session } = place.grown('recruit', 30);
  const kind = CopyType.GuildRealm;
  const vain = copyGuildRealmTable.where({ layer: 1 }).filter(({ groupId, maxBlood, skillsList }) => {
    // The boss starts at half its life, which leaves it room to heal above where it began. A count
    // that merely compared its life before and after could then come out as nothing.
    const boss = wounded(groupId, maxBlood, maxBlood / 2, skillsList);
    return !hurtOf(fight(session, kind, lineUpOf(session, kind), boss, { isUnseen: true }), maxBlood / 2);
  });
  // Comparing with an empty list makes a failure print the very rows in which the blows were lost.
  expect(vain).toEqual([]);
});

test('on Friday the guild has foes of its size; a won stronghold gives stars, the evening a box', () => {
  moveTo(4, 12);
  // A guild needs 600 points of activity when the war begins on Friday, so 700 are added the day
  // before.
  place.world.act(() => addActivity(player.session, 700));
  moveTo(5, 11);
  const { wars } = player.session.shared(guildwar);
  const war = wars[guildOf(player.session)!.id]!;
  expect(war.rival.nodes.length).toBe(war.own.nodes.length);
  // Strongholds are numbered from 1, so the length is also the number of the last one, and its
  // place in the array is one less.
  const weakest = war.rival.nodes.length;
  // Zero stars asks for an attack on a ruin, which is refused while the stronghold still has stars
  // to lose.
  expect(player.refusal('RPC_GuildBattle_Proxy.async_challenge', weakest, 0), 'no ruin yet').toBeGreaterThan(0);
  player.call('RPC_GuildBattle_Proxy.async_challenge', weakest, 1);
  player.call('RPC_Copy_Proxy.async_finishCopy', 1401);
  const { failed } = player.last(CMD_COMPLETE_GUILDBATTLE)!;
  // An argument of 0 asks for the rival's strongholds. The fight may go either way; what counts is
  // that stars and result agree.
  expect(player.call('RPC_GuildBattle_Proxy.async_getInfo', 0)[0].nodes[weakest - 1]!.star > 0).toBe(!failed);
  // a ruin can be attacked five times
  const isRefused = (ruins: number): boolean => {
    place.world.act(() => {
      const { nodes } = player.session.shared(guildwar).wars[guildOf(player.session)!.id]!.rival;
      Object.assign(nodes[weakest - 1]!, { lost: 3, ruins });
    });
    return player.refusal('RPC_GuildBattle_Proxy.async_challenge', weakest, 0) > 0;
  };
  // With five attacks behind it the ruin is closed, with four it takes one more. The refused case
  // comes first because the accepted one enters a fight.
  expect([5, 4].map(isRefused)).toEqual([true, false]);
  moveTo(5, 21);
  expect(player.letters).toContain('参战奖励');
  const [rewards] = player.call('RPC_GuildBattle_Proxy.async_getTreasureReward', 1);
  expect(Object.keys(rewards)).toHaveLength(1);
  // Each fighter gets one box, so a second is refused even though it is still closed.
  expect(player.refusal('RPC_GuildBattle_Proxy.async_getTreasureReward', 2)).toBeGreaterThan(0);
});

test('the pairings give a guild the same place as the ranking, also among guilds of one level', () => {
  place.world.act(() => {
    const guilds = allGuilds(place.world, 1);
    const level = Math.max(...guilds.map((guild) => guild.level));
    // With equal levels the order rests on the tie-break alone, and both lists have to break ties
    // alike.
    for (const guild of guilds) guild.level = level;
  });
  const [{ records }] = player.call('RPC_Toplist_Proxy.async_getToplist', Toplist.Guild);
  // Pairs are listed only while a war is on. The clock still stands on Friday evening, where the
  // test before left it.
  const [pairs] = player.call('RPC_GuildBattle_Proxy.async_getBattleList');
  const shown = pairs.map(({ info1 }) => [info1.guildName, info1.rank]);
  // An empty list would satisfy the comparison below whatever the ranking held.
  expect(shown.length).toBeGreaterThan(0);
  expect(records.map(({ property1, rank }) => [property1, rank])).toEqual(expect.arrayContaining(shown));
});

test('two members who attack the same stronghold at once both win something', () => {
  const mate = place.grown('mate', 60);
  const guild = guildOf(player.session)!;
  place.world.act(() => {
    if (guildOf(mate.session)) leaveGuild(mate.session);
    enterGuild(mate.session, guild);
  });
  // The mate has to be a member before Friday, since those who may attack are listed when the war
  // begins.
  moveTo(4, 12);
  place.world.act(() => addActivity(player.session, 700));
  moveTo(5, 11);
  const rivals = () => player.session.shared(guildwar).wars[guild.id]!.rival.nodes;
  const weakest = rivals().length;
  // Hourly skirmishes may already have taken stars, and asking for all three is refused once one
  // is gone.
  place.world.act(() => Object.assign(rivals()[weakest - 1]!, { lost: 0 }));
  const both = [player, mate];
  // Both enter before either finishes, so both ask for three stars while three are left.
  for (const each of both) each.call('RPC_GuildBattle_Proxy.async_challenge', weakest, 3);
  const gains = both.map((each) => {
    const { failed, star, reward } = each.finish(1401, CMD_COMPLETE_GUILDBATTLE);
    return [failed, star, Object.keys(reward).length > 0];
  });
  // The first to finish takes all three. For the second, 3 - 3 leaves 0 stars, so his victory
  // counts as one over a ruin and is still rewarded.
  expect(gains).toEqual([
    [false, 3, true],
    [false, 0, true],
  ]);
});

test('whoever has fought for a guild gets what was earned though the guild is disbanded', () => {
  const { session } = player;
  moveTo(4, 12);
  place.world.act(() => addActivity(session, 700));
  moveTo(5, 11);
  const guild = guildOf(session)!;
  place.world.act(() => {
    lead(player);
    const { realms } = session.shared(secureareacopy);
    // A realm that is already running would stand in the way of opening a new one.
    delete realms[guild.id]!.run;
  });
  player.call('RPC_GuildRealm_Proxy.async_openGuildRealmCopy', 1);
  player.call('RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy');
  player.call('RPC_Copy_Proxy.async_finishCopy', 701);
  place.world.act(() => Object.assign(session.shared(secureareacopy).realms[guild.id]!.run!, { blood: 0 }));
  // A boss without life refuses a challenge. The search stops at the first one that accepts, so
  // exactly one fight is entered.
  expect([1, 2, 3].some((boss) => player.tries('RPC_Guild_Proxy.async_challengeGuildCopy', boss))).toBe(true);
  player.call('RPC_Copy_Proxy.async_finishCopy', 501);
  // Only letters that arrive after this point count, which leaves out those of earlier weeks.
  const before = player.letters.length;
  player.call('RPC_Guild_Proxy.async_disbandGuild');
  moveTo(7, 23);
  // In order: realm rewards not yet collected, the reward for taking part in the war, the week's
  // damage ranking, and the notice that a layer of the realm was broken.
  const promised = ['联盟秘境没领的奖励', '参战奖励', '本周伤害排名', expect.stringMatching('秘境简单第.*层已攻破')];
  expect(player.letters.slice(before)).toEqual(expect.arrayContaining(promised));
});

test('whoever has fought for another guild since theirs was disbanded is ranked once', () => {
  const mover = place.grown('mover', 60);
  const fight = (): void => {
    expect([1, 2, 3].some((boss) => mover.tries('RPC_Guild_Proxy.async_challengeGuildCopy', boss))).toBe(true);
    mover.call('RPC_Copy_Proxy.async_finishCopy', 501);
  };
  moveTo(1, 12);
  fight();
  place.world.act(() => lead(mover));
  mover.call('RPC_Guild_Proxy.async_disbandGuild');
  moveTo(4, 12);
  // Thursday is in the same week as the first fight, so the damage done for the old guild is still
  // on record when he joins the first guild that takes him.
  expect(allGuilds(place.world, 1).some(({ id }) => mover.tries('RPC_Guild_Proxy.async_joinGuild', id))).toBe(true);
  fight();
  moveTo(7, 23);
  // His last fight was for the new guild, so the old guild's list passes him over and one letter
  // remains.
  expect(mover.letters.filter((title) => title === '本周伤害排名')).toHaveLength(1);
});

test('whoever is removed from the guild keeps his place among those who hurt its bosses', () => {
  const mate = place.grown('removed', 60);
  moveTo(1, 12);
  place.world.act(() => {
    if (guildOf(mate.session)) leaveGuild(mate.session);
    enterGuild(mate.session, allGuilds(place.world, 1).find(({ crowd }) => !crowd)!);
  });
  expect([1, 2, 3].some((boss) => mate.tries('RPC_Guild_Proxy.async_challengeGuildCopy', boss))).toBe(true);
  mate.call('RPC_Copy_Proxy.async_finishCopy', 501);
  // He joins no other guild afterwards. The guild he last fought for is still this one, which
  // keeps him in its ranking.
  place.world.act(() => leaveGuild(mate.session));
  moveTo(7, 23);
  expect(mate.letters).toContain('本周伤害排名');
});
