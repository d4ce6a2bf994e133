/*
 * Runs a guild's shared boss fight: a senior member or the hourly turn opens a realm, members wear
 * down one common amount of blood, and the outcome is settled once the time is over. The run lives
 * in the shared part and each member's values in the session; the opening time ties the two, and
 * own resets a member's values when another run is current. A challenge goes through enter and
 * comes back through settle, bring and hit, or skips the battle and repeats the last damage. On
 * each turn, due closes runs whose time is over before it opens new ones.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { copyTable } from '#core/tables/t_copy';
import { type CopyGuildRealmRow, copyGuildRealmTable } from '#core/tables/t_copy_guild_realm';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { guildCopyRankRewardTable } from '#core/tables/t_guild_copy_rank_reward';
import { record } from '#net/records';
import { CMD_COMPLETE_GUILDREALMCOPY, SCompleteGuildRealmCopy } from '#protocol/copyresult';
import {
  CMD_GET_GUILD_REALM_COPY_CLOSE,
  CMD_GET_GUILD_REALM_COPY_INFO,
  CMD_GET_GUILD_REALM_COPY_JUPM_FIGHT_STATE,
  CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE,
  SGuildRealmCopyClose,
  SGuildRealmCopyRankNode,
  SGuildRealmCopyStageRewardState,
  SGuildRealmCopyTypeRank,
  SGuildRealmOpenCopyInfo,
} from '#protocol/guildbattle';
import { SIntBoolMap } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import { BossReward } from '#rules/guild/BossReward';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { REALMS, stageGains, stepOf } from '#rules/guild/realmStages';
import { type Reward, readRewards, writeRewards } from '#rules/items/rewardText';
import { type Family, Refusal, tell } from '../family';
import { conclude, enter, settle, useEntry } from '../fights/copies';
import { pick } from '../goods/draws';
import { earn, send, sendLeft } from '../goods/letters';
import { allGuilds, type Guild, guildOf, membersOf, needGuild, presidentOf } from '../people/guilds';
import { isNeighbour } from '../people/neighbours';
import { miniOf } from '../people/people';
import type { Session } from '../Session';
import { HOUR, lastOf } from '../time/calendar';
import type { World } from '../World';
import { lifeOf } from './guild/life';
import { hurtOf, strikeOf, wounded } from './guild/strikes';
import { storeLoot } from './secureareapack';

/** The realm that a guild has opened last. */
interface Run {
  /**
   * Also serves as the run's identity: member states and battle goals are matched to a run by this
   * number.
   */
  opened: number;
  type: number;
  layer: number;
  /**
   * What the boss has left, from maxBlood down to 0; hit never lets it go lower.
   */
  blood: number;
  /**
   * Sum of damage by player id over the whole run. It goes on growing after the boss is dead, and
   * who leaves the guild keeps the entry.
   */
  hurt: Record<number, number>;
  /** How it ended, and which members have been told. */
  end?: { kill: boolean; fixed: Record<number, number>; random: Record<number, number>; told: number[] };
}
/**
 * Kept by guild id in the shared part. An ended run stays here until the next opening, so that
 * chests, ranking and result can still be asked for.
 */
interface Realm {
  run?: Run;
  /** Layer of each kind. */
  layers: Record<number, number>;
}
interface State {
  /** The opening to which the other values belong. */
  opened: number;
  hasFought: boolean;
  /**
   * Numbers of the chests already taken, counted from 1: a 2 stands for stageRewardsList[1].
   */
  stages: number[];
  /** Damage of the last challenge. */
  hurt: number;
  /**
   * Switch by realm type for skipping the battle. It isn't tied to an opening, so own leaves it
   * alone.
   */
  jumps: Record<number, boolean>;
}
/**
 * Carried through a battle: the run in which it began, and the blood from which its damage is
 * measured.
 */
type Goal = { opened: number; before: number };

const COPY = 701;
/**
 * This one config entry holds three values: the open hours, the cooling hours after them, and the
 * guild activity needed for opening.
 */
const NAME = 'GuildRealmCopyConstConfig';
const NEIGHBOUR_HOURS = 12;
const BEST = 3;

const hours = (): readonly [open: number, cooling: number] => [ConstConfig.getValue(NAME), ConstConfig.getValue2(NAME)];
/**
 * Gives undefined for an unknown type or layer. That is how open refuses a wrong type and how
 * close notices the last layer.
 */
const rowOf = (type: number, layer: number): CopyGuildRealmRow | undefined =>
  copyGuildRealmTable.where({ type, layer })[0];
const realmOf = (session: Session, guild: Guild): Realm =>
  (session.shared(secureareacopy).realms[guild.id] ??= { layers: {} });
/**
 * The last moment still counts as open. With 24 open hours, a run opened at 0 is open at exactly
 * 24 * HOUR and closed right after.
 */
const isOpen = (run: Run | undefined, now: number): run is Run => !!run && now <= run.opened + hours()[0] * HOUR;
/**
 * Covers the open hours and the pause after them, so a run that is still open counts as cooling
 * too and blocks a second one. With 24 and 12 hours that makes 36 from the opening.
 */
const isCooling = (run: Run | undefined, now: number): boolean =>
  !!run && now <= run.opened + (hours()[0] + hours()[1]) * HOUR;

/** What a member has done in the running realm. */
function own(session: Session, run?: Run): State {
  const state = session.of(secureareacopy);
  // The reset happens at the first access after a new opening. Chests of the old run must have
  // been sent by then, since it empties stages. Without a run the old values are returned as they
  // are.
  if (run && state.opened !== run.opened)
    Object.assign(state, { opened: run.opened, hasFought: false, stages: [], hurt: 0 });
  return state;
}
const runOf = (session: Session): Run | undefined => {
  const guild = guildOf(session);
  return guild && realmOf(session, guild).run;
};

function infoOf(session: Session): SGuildRealmOpenCopyInfo {
  const run = runOf(session);
  if (!run) return new SGuildRealmOpenCopyInfo();
  const { opened: openTimestamp, type, layer, blood } = run;
  return record(SGuildRealmOpenCopyInfo, { openTimestamp, type, layer, blood, playerHurt: own(session, run).hurt });
}
function stagesOf(session: Session): SGuildRealmCopyStageRewardState {
  const { hasFought: isChallenged, stages: state } = own(session, runOf(session));
  return record(SGuildRealmCopyStageRewardState, { isChallenged, state });
}
const jumpsOf = (session: Session): SIntBoolMap => record(SIntBoolMap, { maps: session.of(secureareacopy).jumps });
function tellRun(session: Session, guild: Guild): void {
  // Each member gets an info of their own because playerHurt is personal. Making it also moves the
  // member's state on to the current run.
  for (const member of membersOf(session.world, guild)) member.push(CMD_GET_GUILD_REALM_COPY_INFO, infoOf(member));
}
/**
 * Highest sum first. Equal sums keep the order of the keys, and integer keys run upwards, so the
 * lower player id stands first.
 */
const rankingOf = (world: World, { hurt }: Run): SGuildRealmCopyRankNode[] =>
  Object.entries(hurt)
    .sort(([, a], [, b]) => b - a)
    .map(([id, sum]) =>
      record(SGuildRealmCopyRankNode, {
        playerId: Number(id),
        hurt: sum,
        playerInfo: miniOf(world.session(Number(id))),
      }),
    );

/** Chests that were earned and not opened come by letter before the next realm takes their place, or the member goes. */
function sendChests(session: Session, run: Run): void {
  const { opened, stages } = session.of(secureareacopy);
  // Once the state belongs to another opening, it can't tell which chests of this run were taken.
  if (isNeighbour(session) || opened !== run.opened) return;
  const { maxBlood, stageRewardsList } = rowOf(run.type, run.layer)!;
  // A chest is earned when the share of blood left is at or below its mark: 400 of 1000 is 0.4,
  // which reaches a mark of 50 but not one of 30.
  const left = stageRewardsList.filter(({ at }, i) => run.blood / maxBlood <= at / 100 && !stages.includes(i + 1));
  // Marked as taken, so that a second call for the same run finds nothing left.
  stages.push(...left.map((stage) => stageRewardsList.indexOf(stage) + 1));
  sendLeft(
    session,
    'ActivityLeft',
    left.map((stage) => writeRewards(stageGains(stage))),
    copyTable.get(COPY)!.name,
  );
}
/** Whether a neighbour is there who may open a realm. Senators do so where the president has left. */
const isLed = (world: World, guild: Guild): boolean =>
  membersOf(world, guild).some(
    (each) =>
      isNeighbour(each) && !each.player.gone && guild.members[each.player.id]!.position >= GuildPosition.Senator,
  );
function open(session: Session, guild: Guild, type: number): void {
  const realm = realmOf(session, guild);
  const layer = realm.layers[type] ?? 1;
  // The refusals come before the first change. Cooling isn't checked here; both callers have to do
  // that.
  const row = rowOf(type, layer);
  if (!row) throw new Refusal('RowMissing');
  if (lifeOf(session, guild).activity < ConstConfig.getValue3(NAME)) throw new Refusal('ConditionNotMet');
  const { run } = realm;
  // Must happen before the new run is set and told, because tellRun resets the members' stages.
  // Going by hurt also reaches fighters who are no longer in the guild.
  if (run) for (const id of Object.keys(run.hurt)) sendChests(session.world.session(Number(id)), run);
  realm.run = { opened: session.now, type, layer, blood: row.maxBlood, hurt: {} };
  tellRun(session, guild);
}
/** Counts a fight against the boss. After its death damage only counts for the ranking. */
function hit(session: Session, guild: Guild, run: Run, dealt: number): void {
  // The ranking takes the full damage while the blood stops at 0: 500 dealt to a boss with 300
  // left still adds 500 here.
  run.hurt[session.player.id] = (run.hurt[session.player.id] ?? 0) + dealt;
  run.blood = Math.max(0, run.blood - dealt);
  // The damage is replaced, not summed, as this is the value that a skipped battle repeats.
  Object.assign(own(session, run), { hasFought: true, hurt: dealt });
  tellRun(session, guild);
}

const countsOf = (rewards: readonly Reward[]): Record<number, number> =>
  Object.fromEntries(rewards.map(({ id, count }) => [id, count]));
/** Who has hurt the fallen boss is paid by letter. */
function payBest(world: World, run: Run): void {
  const bands = guildCopyRankRewardTable.where({ layer: run.layer, type: BossReward.Realm });
  const row = rowOf(run.type, run.layer)!;
  const { step, number } = stepOf(row);
  const name = `${copyMonsterTable.get(row.groupId)?.name.split('·')[0]}${step}`;
  for (const [i, { playerId }] of rankingOf(world, run).entries()) {
    // Ranks count from 1, and both ends of a band belong to it. Neighbours keep their places
    // without being paid: if two of them lead, the best player gets the band of rank 3.
    const band = bands.find(({ firstRank, lastRank }) => firstRank <= i + 1 && i + 1 <= lastRank);
    const member = world.session(playerId);
    if (band && !isNeighbour(member)) send(member, 'GuildRealmRank', band.rewards, name, number, i + 1);
  }
}
/** When the time is over: loot for the guild, letters for the best, and the next layer opens. */
function close(world: World, guild: Guild, realm: Realm, run: Run): void {
  const row = rowOf(run.type, run.layer)!;
  const members = membersOf(world, guild);
  const [anybody] = members;
  if (!anybody) return;
  for (const member of members) conclude(member, COPY);
  const kill = run.blood <= 0;
  const fixed = kill ? readRewards(row.guildFixed) : [];
  const random = kill ? [pick(anybody, readRewards(row.guildRandom), () => 1)] : [];
  // Has to be set before tellEnd, which does nothing without it. It also stops settle from
  // counting battles that finish later, and due from closing the run twice.
  run.end = { kill, fixed: countsOf(fixed), random: countsOf(random), told: [] };
  if (kill) {
    // The member only lends a session to reach the guild's store; the log shows the name of the
    // copy instead.
    storeLoot(anybody, guild, [...fixed, ...random], copyTable.get(COPY)!.name);
    // Only a kill moves the guild on, and the last layer is repeated. The run keeps its own layer,
    // so its row can still be found afterwards.
    if (rowOf(run.type, run.layer + 1)) realm.layers[run.type] = run.layer + 1;
    payBest(world, run);
  }
  for (const member of members) if (member.isOnline) tellEnd(member);
}
/** Tells each member once how it ended, at the next visit at the latest. */
function tellEnd(session: Session): void {
  const guild = guildOf(session);
  const run = runOf(session);
  const { id } = session.player;
  if (!guild || !run?.end || run.end.told.includes(id)) return;
  // members who joined later had no part in it
  if (guild.members[id]!.joined > run.opened && !run.hurt[id]) return;
  run.end.told.push(id);
  const { kill, fixed: fixedReward, random: randomReward } = run.end;
  const rank3 = rankingOf(session.world, run).slice(0, BEST);
  const { type, layer } = run;
  session.push(
    CMD_GET_GUILD_REALM_COPY_CLOSE,
    record(SGuildRealmCopyClose, { type, layer, kill, fixedReward, randomReward, rank3 }),
  );
}

/** Five realms with a boss on each layer. A guild opens one for a day. */
export const secureareacopy: Family<State, { realms: Record<number, Realm> }> = {
  name: 'secureareacopy',
  start: () => ({ opened: 0, hasFought: false, stages: [], hurt: 0, jumps: {} }),
  share: () => ({ realms: {} }),
  data: [
    tell(CMD_GET_GUILD_REALM_COPY_INFO, infoOf),
    tell(CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE, stagesOf),
    tell(CMD_GET_GUILD_REALM_COPY_JUPM_FIGHT_STATE, jumpsOf),
  ],
  came: tellEnd,
  next(world, server) {
    const { realms } = world.shared(secureareacopy, server);
    // The 1 puts the wake-up just past the last open moment; at the end itself isOpen would still
    // hold and nothing would be closed.
    const ends = Object.values(realms).flatMap(({ run }) =>
      run && !run.end ? run.opened + hours()[0] * HOUR + 1 : [],
    );
    // Ends that have passed are left out, or the answer could lie in the past. The full hours are
    // needed for the neighbours' strikes.
    return Math.min(lastOf(world.now, HOUR) + HOUR, ...ends.filter((end) => end > world.now));
  },
  due(world, server, time) {
    const hour = Math.floor(time / HOUR);
    const { realms } = world.shared(secureareacopy, server);
    const guilds = allGuilds(world, server);
    // who fought is paid, though the guild may have been disbanded since
    for (const [id, { run }] of Object.entries(realms)) {
      if (!run || guilds.some((guild) => guild.id === Number(id))) continue;
      // A run that has an end was already paid by close.
      const isOwed = !run.end && run.blood <= 0;
      if (isOpen(run, time)) continue;
      if (isOwed) payBest(world, run);
      delete realms[Number(id)];
    }
    for (const guild of guilds) {
      const president = presidentOf(world, guild);
      if (!president) continue;
      const realm = realmOf(president, guild);
      const { run } = realm;
      // Closing comes first, since open replaces the run and its loot and letters would be lost.
      if (run && !run.end && !isOpen(run, time)) close(world, guild, realm, run);
      const mayOpen = isNeighbour(president) && isLed(world, guild) && !isCooling(run, time);
      // Repeats the check in open, so that a guild with too little activity is passed over instead
      // of a Refusal breaking off the loop. Types go round: after type REALMS comes 1 again.
      if (mayOpen && lifeOf(president, guild).activity >= ConstConfig.getValue3(NAME))
        open(president, guild, ((run?.type ?? guild.id) % REALMS) + 1);
      // Read again, as open may just have put a new run in place.
      const now = realm.run;
      // A wake-up for the end of a run may fall between full hours; it brings no strikes.
      if (!isOpen(now, time) || time % HOUR) continue;
      const row = rowOf(now.type, now.layer)!;
      for (const member of membersOf(world, guild)) {
        // Each neighbour has one hour in twelve, set by the id: for id 5, 35 + hour is divisible
        // by 12 when hour is 1, 13, 25 and so on. As 7 and 12 share no factor, twelve ids in a row
        // get twelve different hours.
        if (!isNeighbour(member) || member.player.gone || (member.player.id * 7 + hour) % NEIGHBOUR_HOURS) continue;
        const strike = strikeOf(member, COPY, row.groupId, row.maxBlood, row.skillsList);
        // like a player's, it can't be more than the boss has
        hit(member, guild, now, Math.min(strike, now.blood || row.maxBlood));
      }
    }
  },
  guildChanged(session) {
    // Looks through all realms for runs in which the player has fought outside the present guild.
    // It has to come before the pushes below, because they call own, which may empty stages.
    for (const { run } of Object.values(session.shared(secureareacopy).realms))
      if (run && session.player.id in run.hurt && run !== runOf(session)) sendChests(session, run);
    // the new guild may have another realm open
    session.push(CMD_GET_GUILD_REALM_COPY_INFO, infoOf(session));
    session.push(CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE, stagesOf(session));
  },
  calls: {
    'RPC_GuildRealm_Proxy.async_openGuildRealmCopy': (session, type) => {
      const guild = needGuild(session);
      if (guild.members[session.player.id]!.position < GuildPosition.Senator) throw new Refusal('GuildNoRight');
      if (isCooling(realmOf(session, guild).run, session.now)) throw new Refusal('InFight');
      open(session, guild, type);
    },
    'RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy': (session) => {
      const guild = needGuild(session);
      const { run } = realmOf(session, guild);
      if (!isOpen(run, session.now)) throw new Refusal('CopyClosed');
      const row = rowOf(run.type, run.layer)!;
      const state = own(session, run);
      const isDead = run.blood <= 0;
      // Skipping needs a dead boss, the switch for this type and damage from this same opening. As
      // own sets hurt to 0 for a new run, the first challenge is always a real battle.
      if (isDead && state.jumps[run.type] && state.hurt) {
        useEntry(session, copyTable.get(COPY)!);
        const done = bring(session, run, state.hurt);
        session.push(CMD_COMPLETE_GUILDREALMCOPY, Object.assign(done, { copyCode: COPY }));
        return;
      }
      // A fallen boss is fought again with full blood, for the ranking.
      const before = isDead ? row.maxBlood : run.blood;
      const goal: Goal = { opened: run.opened, before };
      enter(session, COPY, { foe: wounded(row.groupId, row.maxBlood, before, row.skillsList), goal });
    },
    'RPC_GuildRealm_Proxy.async_getGuildRealmStageReward': (session, stage) => {
      const run = runOf(session);
      // Without a run there is no row, and the request ends in RowMissing. The open time isn't
      // checked: chests can be taken until the next realm replaces this one.
      const row = run && rowOf(run.type, run.layer);
      const state = own(session, run);
      const reward = row?.stageRewardsList[stage - 1];
      if (!row || !reward) throw new Refusal('RowMissing');
      if (!state.hasFought || run.blood / row.maxBlood > reward.at / 100) throw new Refusal('ConditionNotMet');
      if (state.stages.includes(stage)) throw new Refusal('RewardTaken');
      state.stages.push(stage);
      earn(session, 'BagFull', stageGains(reward));
      return [stagesOf(session)];
    },
    'RPC_GuildRealm_Proxy.async_getGuildRealmCopyTypeRankInfo': (session, type) => {
      const run = runOf(session);
      return [record(SGuildRealmCopyTypeRank, { rank: run?.type === type ? rankingOf(session.world, run) : [] })];
    },
    'RPC_GuildRealm_Proxy.async_setGuildRealmJumpFightState': (session, type, isOn) => {
      session.of(secureareacopy).jumps[type] = isOn;
      session.push(CMD_GET_GUILD_REALM_COPY_JUPM_FIGHT_STATE, jumpsOf(session));
    },
  },
};

/**
 * Common end of a fought and a skipped battle. Damage of 0 brings no join reward, but hit still
 * notes that the member has fought.
 */
function bring(session: Session, run: Run, dealt: number): SCompleteGuildRealmCopy {
  const guild = needGuild(session);
  const rewards = dealt ? readRewards(rowOf(run.type, run.layer)!.rewards) : [];
  hit(session, guild, run, dealt);
  earn(session, 'BagFull', rewards, true);
  session.push(CMD_GET_GUILD_REALM_COPY_STAGE_REWARD_STATE, stagesOf(session));
  const { type, layer } = run;
  return record(SCompleteGuildRealmCopy, { type, layer, totalHurt: dealt, joinReward: countsOf(rewards) });
}
settle<SCompleteGuildRealmCopy, Goal>(CopyType.GuildRealm, CMD_COMPLETE_GUILDREALMCOPY, (session, fought) => {
  const run = runOf(session);
  // Others may have struck while the battle ran. The damage is measured from the blood at its
  // start, and hit then takes it from what is left now.
  const dealt = hurtOf(fought, fought.goal.before);
  fought.won = dealt > 0;
  // the player may have left the guild while the battle was watched
  return run?.opened === fought.goal.opened && !run.end ? bring(session, run, dealt) : new SCompleteGuildRealmCopy();
});
