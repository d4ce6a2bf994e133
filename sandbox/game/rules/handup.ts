import { checkpointTable } from '#core/tables/t_checkpoint';
import { checkpointPlotTable } from '#core/tables/t_checkpoint_plot';
import { constTable } from '#core/tables/t_const';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { levelTable } from '#core/tables/t_level';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import {
  CMD_PLAYER_CHECKPOINT_INFO,
  CMD_PLAYER_HANGUP_TIME,
  CMD_PLAYER_PASS_REWARD_INFO,
  CMD_PLAYER_QUICKCHALLENGECOUNT,
  SPlayerCheckpointInfo,
  SPlayerHangupTime,
  SPlayerPassRewardInfo,
  SPlayerQuickChallenge,
} from '#protocol/campaign';
import { CMD_COMPLETE_CHECKPOINT, SCompleteCheckpointCopy } from '#protocol/copyresult';
import { CMD_QUICK_HANG_UP_PROP } from '#protocol/player';
import { SIntIntMap } from '#protocol/value';
import { CHECKPOINT, getCrossAwardList, PlotKind, SUPPORTED, supportOf } from '#rules/campaign/CheckpointConfig';
import { QUICK_PRIVILEGE, QuickKind, quickBattlePrice, quickBattles } from '#rules/campaign/quickBattles';
import { CopyType } from '#rules/copies/CopyType';
import { PropKind } from '#rules/items/ItemType';
import type { Reward } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { Toplist } from '#rules/ranks/Toplist';
import { EPrivilege, VipConfig } from '#rules/recharge/VipConfig';
import { type Family, Refusal, tell } from '../family';
import { type Challenger, type Foe, foes, powerOfFoes } from '../fights/battle';
import { enter, settle } from '../fights/copies';
import { give, pay, uses } from '../goods/bag';
import { dropOf } from '../goods/draws';
import { earn } from '../goods/letters';
import { facts } from '../people/facts';
import { heroes, presentHeroes } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { daysOf, isNeighbour } from '../people/neighbours';
import { paceAt } from '../people/pace';
import { player, vipOf } from '../people/player';
import { rankPlayers } from '../ranks/toplists';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import { period } from '../time/periods';
import { hasPrivilege } from './recharge/recharge';
import { asksAboutEnergy, intoTank } from './voyage';

const PLACES = [1, 2, 3, 4, 5];
/** A won checkpoint is worth so much marching. */
const WIN_MINUTES = 60;
/** By so many percent the boss who holds a player is weaker each morning, and at most: nobody stands before one for weeks. */
const [TIRES, MOST_TIRED] = [2, 20];

interface State {
  checkpoint: number;
  failed: number;
  /** The day on which the present boss has won first. */
  lostOn?: number;
  /** Since when the party gathers. */
  since: number;
  passed: number[];
}

/** The quick battles of a day, and how many of them were bought. */
export const quick = period({
  name: 'quick',
  start: ({ now }) => dayOf(now),
  first: (): { used: number; bought?: number } => ({ used: 0 }),
});
/** How far the day's price list is used up. A free one that the privilege brings after purchases comes first. */
function quickCount(session: Session): number {
  const { used, bought = 0 } = quick(session);
  const free = quickBattles(QuickKind.Free, hasPrivilege(session, QUICK_PRIVILEGE));
  return used - bought < free ? used - bought : used;
}
const quickRecord = (session: Session): SPlayerQuickChallenge =>
  record(SPlayerQuickChallenge, { quickChallengeCount: quickCount(session) });
const tellQuick = (session: Session): void => session.push(CMD_PLAYER_QUICKCHALLENGECOUNT, quickRecord(session));
const timeRecord = (session: Session): SPlayerHangupTime =>
  record(SPlayerHangupTime, { beginTime: Math.floor(session.of(handup).since / 1000) });

function checkpointRecord(session: Session): SPlayerCheckpointInfo {
  const { checkpoint, failed } = session.of(handup);
  return record(SPlayerCheckpointInfo, { checkpointId: checkpoint, failedTimes: failed });
}
declare module '../family' {
  interface Family<Own, Shared> {
    /** What it lets the party find on a march beside the yield of the checkpoint. */
    finds?(session: Session, minutes: number): readonly Reward[];
  }
}
/** For how many minutes between two moments the party has gathered what nobody has taken yet. */
export function gathered(session: Session, from = 0, until = Number.POSITIVE_INFINITY): number {
  const hours = VipConfig.getTimesByTypeLv(EPrivilege.IdleHours, vipOf(session));
  // counted from the second that the page was told
  const since = timeRecord(session).beginTime * Milliseconds.second;
  const end = Math.min(session.now, until, since + hours * Milliseconds.hour);
  return Math.floor((end - Math.max(since, from)) / Milliseconds.minute);
}
/** What the party gathers in so many minutes where it marches. */
const findsOf = (session: Session, minutes: number): Reward[] => [
  ...dropOf(session, checkpointTable.get(session.of(handup).checkpoint)?.dropId ?? 0, minutes),
  ...session.world.families.flatMap((family) => family.finds?.(session, minutes) ?? []),
];
function gather(session: Session, finds: readonly Reward[], isSilent = true): Record<number, number> {
  const reward = intoTank(session, finds);
  earn(session, 'BagFull', reward, isSilent);
  return Object.fromEntries(reward.map(({ id, count }) => [id, count]));
}
/** The checkpoint that somebody has reached; that of neighbours follows from their pace. */
export const checkpointOf = (session: Session): number =>
  isNeighbour(session) ? paceAt(daysOf(session)).checkpoint : session.of(handup).checkpoint;

/** The foes of a checkpoint as this player meets them. */
function bossOf(session: Session, lineUp: number): Foe {
  const { checkpoint, lostOn } = session.of(handup);
  const isPresent = checkpointTable.get(checkpoint)?.copyMonsterId === lineUp;
  const nights = isPresent && lostOn ? (dayOf(session.now) - lostOn) / DAY : 0;
  return foes(lineUp, Math.min(MOST_TIRED, nights * TIRES));
}

/** The party with the hero whom the story lends for this boss. A hero who stands in the helper's place moves on. */
function withHelper(session: Session, plotId: number, wanted: number): Challenger[] {
  const plot = checkpointPlotTable.get(plotId);
  if (plot?.kind !== PlotKind.SupportHero) throw new Refusal('BadParameter');
  const { cell, ...helper } = supportOf(plot);
  const place = cell || wanted;
  const own = lineUpOf(session, CopyType.MainLine);
  const free = PLACES.filter((each) => each !== place && own.every((one) => one.place !== each));
  if (!PLACES.includes(place) || own.length >= PLACES.length) throw new Refusal('BadParameter');
  return [...own.map((one) => (one.place === place ? { ...one, place: free[0]! } : one)), { ...helper, place }];
}
/**
 * Whoever has passed a boss has the level for it. An update that makes levels quicker asks for higher ones: players of
 * the version before would wait for weeks.
 */
function catchUp(session: Session): void {
  const least = checkpointTable.get(session.of(handup).checkpoint - 1)?.level ?? 0;
  const below = levelTable.all().filter(({ level }) => level >= session.player.level && level < least);
  const missing = below.reduce((sum, { exp }) => sum + exp, 0) - session.of(player).exp;
  if (below.length) give(session, [{ id: MoneyId.playerExp, count: Math.max(1, missing) }], true);
}

/** The march through the campaign and what it brings. */
export const handup: Family<State> = {
  name: 'campaign',
  start: (session) => ({ checkpoint: 1, failed: 0, since: session.now, passed: [] }),
  // pages that stay open over midnight have new quick battles, too
  day: tellQuick,
  paid: tellQuick,
  came: catchUp,
  data: [
    tell(CMD_PLAYER_CHECKPOINT_INFO, checkpointRecord),
    tell(CMD_PLAYER_HANGUP_TIME, timeRecord),
    tell(CMD_PLAYER_QUICKCHALLENGECOUNT, quickRecord),
    tell(CMD_PLAYER_PASS_REWARD_INFO, (session) =>
      record(SPlayerPassRewardInfo, { getReward: session.of(handup).passed }),
    ),
  ],
  calls: {
    'RPC_Checkpoint_Proxy.async_getHangupAward': (session, isAgreed) => {
      const state = session.of(handup);
      const minutes = gathered(session);
      if (minutes < 1) throw new Refusal('ConditionNotMet');
      const finds = findsOf(session, minutes);
      if (asksAboutEnergy(session, finds, 'async_getHangupAward', isAgreed)) return [true, 0, {}];
      state.since = session.now;
      const reward = gather(session, finds);
      session.report(Deed.IdleGains);
      session.push(CMD_PLAYER_HANGUP_TIME, timeRecord(session));
      return [false, minutes, reward];
    },
    'RPC_Checkpoint_Proxy.async_quickFinishHangup': (session, isAgreed) => {
      const price = quickBattlePrice(quickCount(session), hasPrivilege(session, QUICK_PRIVILEGE));
      if (price === undefined) throw new Refusal('TimesUsedUp');
      const minutes = constTable.get('QuickFinishHangup')?.value ?? 120;
      const finds = findsOf(session, minutes);
      if (asksAboutEnergy(session, finds, 'async_quickFinishHangup', isAgreed)) return [true, 0, {}];
      const today = quick(session);
      if (price) {
        pay(session, `${MoneyId.diamond}#${price}`);
        today.bought = (today.bought ?? 0) + 1;
      }
      today.used++;
      for (const deed of [Deed.QuickBattle, Deed.QuickBattleToday]) session.report(deed);
      tellQuick(session);
      return [false, minutes, gather(session, finds)];
    },
    'RPC_Checkpoint_Proxy.async_challangeCheckpoint': (session, _copy, type, cell) => {
      const state = session.of(handup);
      const row = checkpointTable.get(state.checkpoint);
      if (!row) throw new Refusal('RowMissing');
      if (session.player.level < (row.level || 0)) throw new Refusal('LevelTooLow', String(row.level));
      const own = type === SUPPORTED ? withHelper(session, row.plotId, cell) : undefined;
      enter(session, CHECKPOINT, { foe: bossOf(session, row.copyMonsterId), own });
    },
    'RPC_Checkpoint_Proxy.async_getPassReward': (session, id) => {
      const { passed, checkpoint } = session.of(handup);
      const due = getCrossAwardList().find((each) => each.id === id);
      if (!due) throw new Refusal('RowMissing');
      if (passed.includes(id)) throw new Refusal('RewardTaken');
      if (id >= checkpoint) throw new Refusal('ConditionNotMet');
      earn(session, 'BagFull', due.reward);
      passed.push(id);
      session.push(CMD_PLAYER_PASS_REWARD_INFO, record(SPlayerPassRewardInfo, { getReward: passed }));
    },
    'RPC_Checkpoint_Proxy.async_getCopyMonsterInfo': (session, lineUp) => {
      if (!copyMonsterTable.get(lineUp)) throw new Refusal('RowMissing');
      return [powerOfFoes(bossOf(session, lineUp))];
    },
    'RPC_Checkpoint_Proxy.async_getRank': (session) => {
      const others = session.world.everyone(session.player.server).filter((each) => each !== session);
      const own = checkpointOf(session);
      const behind = others.filter((each) => checkpointOf(each) < own).length;
      return [Math.floor((behind * 100) / Math.max(1, others.length))];
    },
  },
};

settle(CopyType.MainLine, CMD_COMPLETE_CHECKPOINT, (session, { won }) => {
  const state = session.of(handup);
  const reward = won ? gather(session, findsOf(session, WIN_MINUTES)) : {};
  if (!won) {
    state.failed++;
    state.lostOn ??= dayOf(session.now);
  } else {
    const joins = checkpointTable.get(state.checkpoint)?.hero;
    if (joins) presentHeroes(session, 1, () => joins);
    Object.assign(state, { checkpoint: state.checkpoint + 1, failed: 0, lostOn: undefined });
  }
  session.push(CMD_PLAYER_CHECKPOINT_INFO, checkpointRecord(session));
  return record(SCompleteCheckpointCopy, { reward });
});

uses.set(PropKind.IdleCard, (session, { effectEx }, count) => {
  const maps = gather(session, findsOf(session, effectEx * count));
  session.push(CMD_QUICK_HANG_UP_PROP, record(SIntIntMap, { maps }));
});

rankPlayers(Toplist.Campaign, (session) => ({ value: checkpointOf(session), value2: heroes.power(session) }));

const passed = (session: Session): number => session.of(handup).checkpoint - 1;
for (const deed of [Deed.Checkpoint, Deed.NeedsCheckpoint]) facts.set(deed, passed);
facts.set(Deed.CheckpointLost, (session) => session.of(handup).failed);
