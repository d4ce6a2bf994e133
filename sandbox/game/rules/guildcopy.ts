/*
 * Runs the guild bosses, whose life, damage records and kills are shared by a guild and kept per
 * server. Damage comes from three sources, which all end in hit: a challenge that is entered,
 * fought and then settled, a sweep that repeats the last challenge, and the hourly blows of
 * neighbours. State is reached through lifeOf, which creates a guild's record on first use and
 * starts a new week in it. In the last hour of Sunday the bosses are closed and payWeek sends the
 * rewards by letter.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { copyTable } from '#core/tables/t_copy';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { type GuildCopyRow, guildCopyTable } from '#core/tables/t_guild_copy';
import { guildCopyRankRewardTable } from '#core/tables/t_guild_copy_rank_reward';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_GUILDCOPY, SCompleteGuildCopy } from '#protocol/copyresult';
import {
  CMD_GUILD_COPY_GET_INFO,
  CMD_GUILD_COPY_UPDATE,
  SGuildCopyBoss,
  SGuildCopyInfo,
  SGuildCopyUpdate,
} from '#protocol/guild';
import { SGuildRankInfo, SPlayerRankInfo, SRanks } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { BossReward } from '#rules/guild/BossReward';
import { attemptsSold } from '#rules/guild/bossAttempts';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { isGuildBossReckoned } from '#rules/hours';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal } from '../family';
import { powerOfFoes } from '../fights/battle';
import { copyData, enter, extras, settle, tellCopyData, useEntry } from '../fights/copies';
import { pay } from '../goods/bag';
import { earn, send } from '../goods/letters';
import { announceTo } from '../people/announce';
import { allGuilds, type Guild, guildOf, membersOf, needGuild, tellGuild } from '../people/guilds';
import { isNeighbour } from '../people/neighbours';
import { miniOf } from '../people/people';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { HOUR, lastOf, momentOf, weekOf } from '../time/calendar';
import type { World } from '../World';
import { roomOf } from './guild/life';
import { leaderOf } from './guild/members';
import { hurtOf, strikeOf, wounded } from './guild/strikes';

interface Boss {
  /**
   * At 0 the boss sleeps, and it stays asleep until the others are down as well.
   */
  blood: number;
  /** Who has hurt it since it woke. */
  fighters: number[];
  /** Who is fighting it, and until when it is closed to others. */
  by: number;
  /**
   * In milliseconds. Zero or any past moment means that nobody holds the boss.
   */
  until: number;
}
interface Life {
  /**
   * Start of the week to which the damage and the kills belong.
   */
  week: number;
  bosses: Record<number, Boss>;
  /** Damage of the week by player. */
  hurt: Record<number, number>;
  /**
   * Counted by hit. Guilds marked as a crowd are ranked by the clock instead, see killsOf.
   */
  kills: number;
  /** When the members were last called. */
  called: number;
}
interface State {
  /** Damage of the last challenge of each boss: what a sweep is worth. */
  last: Record<number, number>;
  /** The guild for which the player has fought last. */
  guild?: number;
}

/**
 * Challenges, sweeps and bought entries all draw on the entries of this copy.
 */
const COPY = 501;
/**
 * A minute and a half in milliseconds. A fight that is never finished frees the boss by itself
 * after that.
 */
const TAKEN = 90_000;
const RALLY = 3002;
/** A neighbour fights twice a day; a guild of strangers kills a boss every so many hours. */
const NEIGHBOUR_HOURS = 12;
/**
 * A week has 168 hours, so such a guild reaches at most 10 kills.
 */
const CROWD_HOURS = 16;

/** In the last hour of Sunday ranks are paid, and the bosses are closed. */
const isSettling = (now: number): boolean => isGuildBossReckoned(momentOf(now));
const awake = ({ maxBlood }: GuildCopyRow): Boss => ({ blood: maxBlood, fighters: [], by: 0, until: 0 });

/**
 * Gives the guild's record for the current week. Others go through here rather than reading the
 * shared lives, because a record left from an earlier week still holds that week's damage.
 */
function lifeOf(session: Session, guild: Guild): Life {
  const week = weekOf(session.now);
  const { lives } = session.shared(guildcopy);
  const bosses = (): Life['bosses'] => Object.fromEntries(guildCopyTable.all().map((row) => [row.id, awake(row)]));
  const own = (lives[guild.id] ??= { week, bosses: bosses(), hurt: {}, kills: 0, called: 0 });
  // A new week clears damage and kills only. The bosses keep their wounds and fighters, and the
  // time of the last call stays too.
  if (own.week !== week) Object.assign(own, { week, hurt: {}, kills: 0 });
  return own;
}
/**
 * For a crowd the kills follow from the time since the week began: on Wednesday at noon 60 hours
 * have passed, and 60 / 16 gives 3. Other guilds have theirs counted.
 */
const killsOf = (session: Session, guild: Guild): number =>
  guild.crowd ? Math.floor((session.now - weekOf(session.now)) / HOUR / CROWD_HOURS) : lifeOf(session, guild).kills;

/** Who has hurt the bosses most this week. Whoever has left the guild keeps his place until he fights for another. */
const bestOf = (world: World, guild: number, { hurt }: Life): [id: string, hurt: number][] =>
  Object.entries(hurt)
    .filter(([id]) => (world.session(Number(id)).of(guildcopy).guild ?? guild) === guild)
    .sort(([, a], [, b]) => b - a);
function ranksOf(session: Session, guild: Guild): SRanks {
  return record(SRanks, {
    ranks: bestOf(session.world, guild.id, lifeOf(session, guild)).map(([id, extra], i) =>
      record(SPlayerRankInfo, { miniPlayer: miniOf(session.world.session(Number(id))), rank: i + 1, extra }),
    ),
  });
}
/**
 * Guilds below the least level or without a kill are left out. Equal kills are ordered by guild
 * level, the higher one first.
 */
function killRanking(session: Session): SGuildRankInfo[] {
  const { world, player } = session;
  const least = ConstConfig.getValue2('GuildCopy');
  return allGuilds(world, player.server)
    .filter(({ level }) => level >= least)
    .map((guild) => ({ guild, value: killsOf(session, guild) }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value || b.guild.level - a.guild.level)
    .map(({ guild, value }, i) =>
      record(SGuildRankInfo, {
        guildId: new Identity(1, 1, player.server, guild.id),
        guildName: guild.name,
        leader: leaderOf(world, player.server, guild),
        guildLevel: guild.level,
        memberCount: guild.crowd ? roomOf(guild) : Object.keys(guild.members).length,
        rank: i + 1,
        value,
      }),
    );
}

/** Takes the damage off the boss's life. When it dies, everybody who has hurt it is paid. */
function hit(session: Session, guild: Guild, row: GuildCopyRow, dealt: number): { hurt: number; isKilled: boolean } {
  const { id } = session.player;
  const own = lifeOf(session, guild);
  const boss = own.bosses[row.id]!;
  // A boss cannot lose more than it has: 250 dealt to one with 100 left counts as 100, in the
  // ranking too.
  const hurt = Math.min(dealt, boss.blood);
  boss.blood -= hurt;
  own.hurt[id] = (own.hurt[id] ?? 0) + hurt;
  // Has to be set before the ranking is built below, because bestOf passes over players who last
  // fought for another guild.
  session.of(guildcopy).guild = guild.id;
  // Listed once however often he strikes, so that a kill pays him once.
  if (!boss.fighters.includes(id)) boss.fighters.push(id);
  // Blows that arrive when the boss is already dead take nothing, and must not count as a second
  // kill.
  const isKilled = hurt > 0 && boss.blood <= 0;
  if (isKilled) {
    own.kills++;
    const name = copyMonsterTable.get(row.groupId)?.name ?? '';
    // The one who strikes the last blow gets the kill reward from the caller, so a letter here
    // would pay him twice. Neighbours get no letters.
    for (const fighter of boss.fighters.map((each) => session.world.session(each)))
      if (fighter !== session && !isNeighbour(fighter)) send(fighter, 'GuildBossDown', row.killReward, name);
    const rows = guildCopyTable.all();
    // This puts new objects in place of the old ones. The boss held in this function remains the
    // dead one, so whoever needs the current state afterwards has to look it up again.
    if (rows.every((each) => own.bosses[each.id]!.blood <= 0))
      for (const each of rows) own.bosses[each.id] = awake(each);
  }
  // while a long absence is lived through nobody looks, and thousands of rankings would take seconds
  if (membersOf(session.world, guild).some(({ isOnline }) => isOnline)) {
    const ranks = ranksOf(session, guild);
    // After the last kill this still reports a life of 0, though the boss is awake again. The
    // signal that follows makes clients fetch the new state.
    tellGuild(session, CMD_GUILD_COPY_UPDATE, record(SGuildCopyUpdate, { id: row.id, blood: boss.blood, ranks }));
    // who looks at the bosses asks what is left of them
    for (const member of membersOf(session.world, guild)) member.signal(CMD_GUILD_COPY_GET_INFO);
  }
  return { hurt, isKilled };
}

/** A boss that may be fought now. */
function open(session: Session, id: number): { guild: Guild; row: GuildCopyRow; boss: Boss } {
  // Shared by challenge and sweep. The row is checked before the boss is looked up, since bosses
  // exist only for rows of the table; a life of 0 and somebody else's fight are refused last.
  const guild = needGuild(session);
  const row = guildCopyTable.get(id);
  if (!row) throw new Refusal('RowMissing');
  if (isSettling(session.now)) throw new Refusal('Settling');
  const boss = lifeOf(session, guild).bosses[id]!;
  if (boss.blood <= 0) throw new Refusal('BossAsleep');
  if (isTaken(session, guild, boss))
    throw new Refusal('InFight', `${session.world.session(boss.by).player.name}的挑战`);
  return { guild, row, boss };
}
/** Whoever has left the guild during his fight keeps nobody from it. */
const isTaken = ({ now, player }: Session, { members }: Guild, { by, until }: Boss): boolean =>
  until > now && by !== player.id && by in members;

function payWeek(world: World, server: number): void {
  // Any player of the server will do: the ranking takes just the server, the time and the shared
  // state from the session.
  const ranking = killRanking(world.everyone(server)[0]!);
  const bandOf = (type: number, rank: number): string | undefined =>
    guildCopyRankRewardTable
      .where({ layer: 0, type })
      .find(({ firstRank, lastRank }) => firstRank <= rank && rank <= lastRank)?.rewards;
  const { lives } = world.shared(guildcopy, server);
  for (const [id, own] of Object.entries(lives)) {
    // A record from another week was not touched in this one, so its damage is old and earns
    // nothing.
    if (own.week !== weekOf(world.now)) continue;
    // Guilds that are gone are not in the ranking and get 0, while their fighters are still paid
    // by damage.
    const place = ranking.find(({ guildId }) => guildId.id === Number(id))?.rank ?? 0;
    // Neighbours hold places though they get no letters. A player behind two of them is third and
    // is paid as third.
    for (const [i, [who]] of bestOf(world, Number(id), own).entries()) {
      const fighter = world.session(Number(who));
      if (isNeighbour(fighter)) continue;
      const byHurt = bandOf(BossReward.Hurt, i + 1);
      const byKills = bandOf(BossReward.Kills, place);
      if (byHurt) send(fighter, 'GuildBossRank', byHurt, i + 1);
      if (byKills) send(fighter, 'GuildBossKillRank', byKills, place);
    }
  }
  // only payment still needed those of guilds that are gone
  const alive = new Set(allGuilds(world, server).map(({ id }) => id));
  // Has to follow the payment, which still reads the damage done for disbanded guilds.
  for (const id of Object.keys(lives).map(Number)) if (!alive.has(id)) delete lives[id];
}

/** Bosses whose life a whole guild shares. */
export const guildcopy: Family<State, { lives: Record<number, Life> }> = {
  name: 'guildcopy',
  start: () => ({ last: {} }),
  share: () => ({ lives: {} }),
  // The next full hour: at 10:20 the next step is due at 11:00.
  next: ({ now }) => lastOf(now, HOUR) + HOUR,
  due(world, server, time) {
    // No mark is kept that the week was paid. Steps come hourly and this state lasts one hour, so
    // one step a week falls into it. Neighbours rest meanwhile.
    if (isSettling(time)) {
      payWeek(world, server);
      return;
    }
    const hour = Math.floor(time / HOUR);
    for (const guild of allGuilds(world, server))
      for (const member of membersOf(world, guild)) {
        // The factor spreads neighbours over the day. For player 7 the sum 35 + hour is divisible
        // by 12 when the hour leaves a remainder of 1, which happens twice in 24 hours.
        if (!isNeighbour(member) || member.player.gone || (member.player.id * 5 + hour) % NEIGHBOUR_HOURS) continue;
        // Looked up anew for every member, because the one before may have killed the boss or
        // woken them all.
        const row = guildCopyTable.all().find(({ id }) => lifeOf(member, guild).bosses[id]!.blood > 0);
        if (row) hit(member, guild, row, strikeOf(member, COPY, row.groupId, row.maxBlood));
      }
  },
  calls: {
    'RPC_Guild_Proxy.async_getGuildCopyInfo': (session) => {
      const guild = needGuild(session);
      const { bosses } = lifeOf(session, guild);
      const bossInfo = guildCopyTable.all().map(({ id, groupId, maxBlood }) => {
        const blood = bosses[id]!.blood;
        return [id, record(SGuildCopyBoss, { blood, combat: powerOfFoes(wounded(groupId, maxBlood, blood)) })];
      });
      return [record(SGuildCopyInfo, { bossInfo: Object.fromEntries(bossInfo), ranks: ranksOf(session, guild) })];
    },
    'RPC_Guild_Proxy.async_getGuildCopyStatus': (session, id) => {
      const guild = needGuild(session);
      const boss = lifeOf(session, guild).bosses[id];
      // A number without a boss is answered with false rather than refused.
      return [!!boss && isTaken(session, guild, boss)];
    },
    'RPC_Guild_Proxy.async_challengeGuildCopy': (session, id) => {
      const { row, boss } = open(session, id);
      // The boss enters with the life it has left. The goal comes back when the fight is settled,
      // where the life at the start is needed to work out the damage.
      enter(session, COPY, { foe: wounded(row.groupId, row.maxBlood, boss.blood), goal: { id, before: boss.blood } });
      // Reserved only after entering, so that a refused entry does not close the boss to the
      // others.
      Object.assign(boss, { by: session.player.id, until: session.now + TAKEN });
    },
    'RPC_Guild_Proxy.async_sweepGuildCopy': (session, id) => {
      const { guild, row } = open(session, id);
      const worth = session.of(guildcopy).last[id];
      if (!worth) throw new Refusal('SweepNotPassed');
      // Comes before the hit, since without an entry left this refuses and the boss must stay
      // unharmed.
      useEntry(session, copyTable.get(COPY)!);
      const { isKilled } = hit(session, guild, row, worth);
      earn(session, 'BagFull', isKilled ? row.killReward : row.damageReward);
      session.report(Deed.GuildBoss);
      return [isKilled];
    },
    'RPC_Guild_Proxy.async_guildCopyCall': (session) => {
      const guild = needGuild(session);
      const own = lifeOf(session, guild);
      if (guild.members[session.player.id]!.position < GuildPosition.Senator) throw new Refusal('GuildNoRight');
      // One call an hour for the whole guild, whoever makes it. A new record starts at 0, so the
      // first call passes.
      if (own.called + HOUR > session.now) throw new Refusal('TooFast');
      own.called = session.now;
      announceTo(membersOf(session.world, guild), session, RALLY);
    },
    'RPC_Guild_Proxy.async_getGuildCopyKillRank': (session) => [killRanking(session)],
    'RPC_Guild_Proxy.async_buyGuildCopyNum': (session) => {
      needGuild(session);
      if (isSettling(session.now)) throw new Refusal('Settling');
      const { group } = copyTable.get(COPY)!;
      const data = copyData(session, group);
      // The number already bought picks the next offer: with none bought it is the first in the
      // list, and past its end nothing is sold.
      const attempt = attemptsSold()[data.payNum];
      if (!attempt) throw new Refusal('BuyLimit');
      if (vipOf(session) < attempt.vip) throw new Refusal('VipTooLow', String(attempt.vip));
      // Paid before the purchase is counted, so a refused payment leaves the number as it was.
      pay(session, [{ id: MoneyId.diamond, count: attempt.diamonds }]);
      data.payNum++;
      tellCopyData(session, group);
    },
  },
};

// Sends the worth of a sweep for each boss along with the copy's data.
extras.set(CopyType.GuildBoss, (session) => ({ extendLong: session.of(guildcopy).last }));
settle<SCompleteGuildCopy, { id: number; before: number }>(
  CopyType.GuildBoss,
  CMD_COMPLETE_GUILDCOPY,
  (session, fought) => {
    const { id, before } = fought.goal;
    const row = guildCopyTable.get(id)!;
    const dealt = hurtOf(fought, before);
    // Whoever has left every guild during the fight hurts no boss, but still keeps the damage as
    // his sweep value and gets the damage reward.
    const guild = guildOf(session);
    const { hurt: totalHurt, isKilled: kill } = guild ? hit(session, guild, row, dealt) : { hurt: 0, isKilled: false };
    // Opens the boss to others at once instead of after the 90 seconds. It is looked up again
    // because hit may have replaced it.
    if (guild) lifeOf(session, guild).bosses[id]!.until = 0;
    // any damage counts as a success
    fought.won = dealt > 0;
    // Stores what the fight dealt, not what the boss could still lose. A fight without damage
    // leaves the old value alone.
    if (dealt) session.of(guildcopy).last[id] = dealt;
    if (dealt) earn(session, 'BagFull', kill ? row.killReward : row.damageReward, true);
    session.report(Deed.GuildBoss);
    tellCopyData(session, copyTable.get(COPY)!.group);
    return record(SCompleteGuildCopy, { id, kill, totalHurt });
  },
);
