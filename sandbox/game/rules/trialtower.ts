/*
 * Runs a tower that is climbed floor by floor. The next floor is free to try, while passed ones
 * use up daily challenges, of which more can be bought. A request goes through `open`, which
 * checks, `begin`, which charges, and `pass`, which rewards; after a real battle the reward waits
 * for the handler given to `settle`. Progress belongs to the player, but the records of each floor
 * are shared by a server, and neighbours may set them. `begin` has to run before `pass`, because
 * `pass` raises the very floor that `begin` compares with.
 */
import { copyTable } from '#core/tables/t_copy';
import { type CopyTowerRow, copyTowerTable } from '#core/tables/t_copy_tower';
import { record } from '#net/records';
import { CMD_COMPLETE_TOWER, SCompleteTowerCopy } from '#protocol/copyresult';
import {
  CMD_PLAYER_TOWER_INFO,
  CMD_TOWER_TARGET_REWARD,
  SPassCopyLayerInfo,
  SPlayerTowerInfo,
  SPlayerTowerPass,
  STowerTargetReward,
  STowerTopList,
} from '#protocol/tower';
import { CopyType } from '#rules/copies/CopyType';
import { entriesForSale, nextEntryPrice } from '#rules/copies/entryPrices';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { DressType } from '#rules/player/DressType';
import { MoneyId } from '#rules/player/MoneyId';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal, tell } from '../family';
import { type Battle, fight, foes } from '../fights/battle';
import { countEntry, enter, settle } from '../fights/copies';
import { keepVideo } from '../fights/videos';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { facts } from '../people/facts';
import { combatOf, heroes } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { isNeighbour, neighboursOf } from '../people/neighbours';
import { lookOf } from '../people/people';
import { ranked, rankPlayers } from '../ranks/toplists';
import type { Session } from '../Session';
import { dayOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';

/** Who passed a floor, and how. */
interface Pass {
  playerId: number;
  combat: number;
  /** Milliseconds. */
  time: number;
  videoId: number;
}
interface State {
  /**
   * The highest floor passed, 0 before the first victory. The one above it is open.
   */
  floor: number;
  /** How long the best floor took. */
  time: number;
  /** Target floors whose reward was taken. */
  claimed: number[];
  /**
   * The player's first victory on each floor, by floor. Floors that were passed without a battle
   * have no entry.
   */
  passes: Record<number, Pass>;
}
/** The best passes of each floor, of players and neighbours. */
type Records = Record<number, { fastest: Pass; weakest: Pass }>;

/**
 * The row of the copy table that holds time limit, free entries, prices and opening level for the
 * whole tower.
 */
const TOWER = 1201;
/** With so many times the power that a floor asks for, it is passed without a battle. */
const FAR_STRONGER = 3;
/** Neighbours climb as far as their power allows. */
const ENOUGH = 0.9;

/**
 * Starts anew each day. `challenges` counts attempts at passed floors alone, since a new floor
 * costs nothing.
 */
const used = period({ name: 'tower', start: ({ now }) => dayOf(now), first: () => ({ challenges: 0, bought: 0 }) });
const copyOf = () => copyTable.get(TOWER)!;
/**
 * The table counts in seconds, battles and records in milliseconds.
 */
const limit = (): number => copyOf().timeLimit * 1000;
/**
 * The number of affordable floors serves as the highest one, which holds as long as floors count
 * up from 1 and ask for more power each time. Example: a power of 1000 counts as 900, so of floors
 * asking 500, 800 and 950 two are within reach.
 */
const floorFor = (power: number): number =>
  copyTowerTable.all().filter(({ combat }) => combat <= power * ENOUGH).length;
const floorOf = (session: Session): number =>
  isNeighbour(session) ? floorFor(heroes.power(session)) : session.of(trialtower).floor;
/** How long somebody's last floor took. That of neighbours is worked out. */
const timeOf = (session: Session): number =>
  isNeighbour(session) ? 60_000 + ((session.player.id * 7919) % 90_000) : session.of(trialtower).time;

/**
 * Both numbers are worked out from the day's counters and not stored. With 2 free entries, 1
 * bought and 2 used, 1 challenge is left. `challBuy` is how many can still be bought.
 */
function infoOf(session: Session): SPlayerTowerInfo {
  const { challenges, bought } = used(session);
  const copy = copyOf();
  return record(SPlayerTowerInfo, {
    passLayer: session.of(trialtower).floor,
    challenge: copy.freeEntries + bought - challenges,
    challBuy: entriesForSale(copy) - bought,
  });
}
/**
 * Lists targets that are out of reach as well: a floor leaves the list when its reward is taken,
 * and whether it was reached is checked at that moment.
 */
function targetsOf(session: Session): STowerTargetReward {
  const { claimed } = session.of(trialtower);
  const waiting = copyTowerTable.all().filter(({ floor, targetRewards }) => targetRewards && !claimed.includes(floor));
  return record(STowerTargetReward, { target: waiting.map(({ floor }) => floor) });
}
const tellInfo = (session: Session): void => session.push(CMD_PLAYER_TOWER_INFO, infoOf(session));

/** The floor, if it may be fought now. Passed ones cost a challenge. */
function open(session: Session, floor: number): CopyTowerRow {
  const row = copyTowerTable.get(floor);
  const { passLayer, challenge } = infoOf(session);
  if (!row) throw new Refusal('RowMissing');
  // With 7 floors passed, floor 8 is open and floor 9 is refused, naming 8 as the one to pass
  // first.
  if (floor > passLayer + 1) throw new Refusal('CopyLocked', String(floor - 1));
  if (floor <= passLayer && challenge <= 0) throw new Refusal('TimesUsedUp');
  return row;
}
/** Takes what the floor costs. */
function begin(session: Session, { floor }: CopyTowerRow): void {
  // After `pass` a first victory would look like a passed floor and cost a challenge.
  if (floor <= session.of(trialtower).floor) used(session).challenges++;
}
/** Gives the reward of a floor. The first victory opens the next one. */
function pass(session: Session, row: CopyTowerRow, time: number, isSilent: boolean): Record<number, number> {
  const state = session.of(trialtower);
  // Must be read before the state changes below, or no victory would count as the first.
  const isFirst = row.floor > state.floor;
  const sums = new Map<number, number>();
  // An item can be in both lists, and the result has one entry for each id: 100 and 50 of the same
  // item become 150.
  for (const { id, count } of readRewards(`${isFirst ? row.firstRewards : ''}&${row.rewards}`))
    sums.set(id, (sums.get(id) ?? 0) + count);
  // Repeats leave the time alone, so it belongs to the highest floor, as the ranking expects.
  if (isFirst) Object.assign(state, { floor: row.floor, time });
  const rewards: Reward[] = [...sums].map(([id, count]) => ({ id, count }));
  earn(session, 'BagFull', rewards, isSilent);
  tellInfo(session);
  if (isFirst && row.targetRewards) session.push(CMD_TOWER_TARGET_REWARD, targetsOf(session));
  return Object.fromEntries(sums);
}

// ---- who passed a floor best

const lastMoment = ({ actions }: Battle): number => actions.at(-1)?.clock ?? 0;
/**
 * A floor without records takes this pass for both. On a tie the earlier holder stays. A pass of
 * 50 s at power 900 against a fastest of 60 s and a weakest of 800 replaces the fastest alone.
 */
function remember(records: Records, floor: number, own: Pass): void {
  const { fastest = own, weakest = own } = records[floor] ?? {};
  records[floor] = {
    fastest: own.time < fastest.time ? own : fastest,
    weakest: own.combat < weakest.combat ? own : weakest,
  };
}
/** The records of a floor. If nobody has set one, neighbours who are high enough fight for it now. */
function recordsOf(session: Session, row: CopyTowerRow): Records[number] | undefined {
  const { world, player } = session;
  const records = world.shared(trialtower, player.server);
  // Once there is a record, neighbours don't fight for this floor again.
  if (records[row.floor]) return records[row.floor];
  const climbers = neighboursOf(world, player.server)
    .map((each) => ({ each, combat: heroes.power(each) }))
    .filter(({ combat }) => floorFor(combat) >= row.floor)
    .sort((a, b) => a.combat - b.combat);
  // The three weakest have a chance at the lowest power, the two strongest at the shortest time.
  // With fewer than five climbers the two groups overlap, and somebody fights twice.
  const tries = [...climbers.slice(0, 3), ...climbers.slice(-2)];
  for (const { each, combat } of tries) {
    const battle = fight(each, CopyType.TrialTower, lineUpOf(each, CopyType.TrialTower), foes(row.copyMonsterId), {
      seconds: copyOf().timeLimit,
    });
    // A defeat leaves no trace. If all of them lose, the floor stays without a record and the next
    // request lets them try again.
    if (!battle.won) continue;
    remember(records, row.floor, {
      playerId: each.player.id,
      combat,
      time: lastMoment(battle),
      videoId: keepVideo(world, battle),
    });
  }
  return records[row.floor];
}
function tellPass(world: World, floor: number, own?: Pass): SPassCopyLayerInfo {
  if (!own) return record(SPassCopyLayerInfo, {});
  const who = world.session(own.playerId);
  // Name and look are those of today, while power and time stay as they were in the battle.
  const { [DressType.Avatar]: icon = 0, [DressType.Frame]: skin = 0 } = lookOf(who).worn;
  return record(SPassCopyLayerInfo, {
    layer: floor,
    playerName: who.player.name,
    icon,
    skin,
    combat: own.combat,
    passTime: own.time,
    vedioId: own.videoId,
  });
}

/** Endless floors. A new one may be tried any number of times. */
export const trialtower: Family<State, Records> = {
  name: 'trialtower',
  start: () => ({ floor: 0, time: 0, claimed: [], passes: {} }),
  share: () => ({}),
  data: [tell(CMD_PLAYER_TOWER_INFO, infoOf), tell(CMD_TOWER_TARGET_REWARD, targetsOf)],
  day: tellInfo,
  // Gathers the recordings that records and players' own passes still refer to. An id can occur
  // more than once, since one pass may be the fastest, the weakest and somebody's own.
  videos(world) {
    const { everyone } = world.players;
    const best = [...new Set(everyone.map(({ server }) => server))].flatMap((server) =>
      Object.values(world.shared(trialtower, server)).flatMap(({ fastest, weakest }) => [fastest, weakest]),
    );
    const own = everyone.flatMap(({ id }) => Object.values(world.session(id).of(trialtower).passes));
    return [...best, ...own].map(({ videoId }) => videoId);
  },
  grown(session, power) {
    if (session.player.level < copyOf().openLevel) return;
    // A grown player stands as high as a neighbour of the same power would.
    const floor = floorFor(power);
    const targets = copyTowerTable.all().filter((row) => row.targetRewards && row.floor <= floor);
    // the reward of the last target is still unclaimed
    Object.assign(session.of(trialtower), {
      floor,
      time: limit() / 2,
      claimed: targets.slice(0, -1).map((row) => row.floor),
    });
  },
  calls: {
    'RPC_CopyTower_Proxy.async_enterCopy': (session, _group, floor) => {
      const row = copyTowerTable.get(floor);
      if (!row) throw new Refusal('RowMissing');
      // Can run whole battles when the floor has no record yet.
      const best = recordsOf(session, row);
      const { passes, floor: passed } = session.of(trialtower);
      const { world } = session;
      const own = tellPass(world, floor, passes[floor]);
      // without a battle the whole time counts, as in the ranking
      if (floor <= passed) own.passTime ||= limit();
      return [tellPass(world, floor, best?.fastest), tellPass(world, floor, best?.weakest), own];
    },
    'RPC_CopyTower_Proxy.async_tryChallengeTowerCopy': (session, _code, floor) => {
      const row = open(session, floor);
      const power = lineUpOf(session, CopyType.TrialTower).reduce((sum, hero) => sum + combatOf(hero), 0);
      // For a floor that asks 1000 the team needs 3000. Below that the answer is false and nothing
      // has been charged, so the floor can still be fought.
      if (power < row.combat * FAR_STRONGER) return [false];
      begin(session, row);
      countEntry(session, copyOf());
      // The whole limit counts as the time, which leaves 0 for the second value of the ranking.
      const time = limit();
      const reward = pass(session, row, time, true);
      session.push(
        CMD_COMPLETE_TOWER,
        record(SCompleteTowerCopy, { copyCode: TOWER, skip: true, layer: floor, time, reward }),
      );
      return [true];
    },
    'RPC_CopyTower_Proxy.async_challengeTowerCopy': (session, _code, floor) => {
      const row = open(session, floor);
      // Comes before the charge, so a refused entry costs no challenge. A lost battle does,
      // because the charge isn't given back.
      enter(session, TOWER, { foe: foes(row.copyMonsterId), goal: floor, isUnlimited: true });
      begin(session, row);
      tellInfo(session);
    },
    'RPC_CopyTower_Proxy.async_sweepTowerCopy': (session, _group, floor) => {
      if (floor > session.of(trialtower).floor) throw new Refusal('SweepNotPassed');
      const row = open(session, floor);
      begin(session, row);
      countEntry(session, copyOf());
      // The time of 0 is never stored: the floor was passed before, so this can't be a first
      // victory.
      pass(session, row, 0, false);
    },
    'RPC_CopyTower_Proxy.async_buyChallenge': (session) => {
      // The price depends on how many purchases are left, and is undefined when there are none.
      const price = nextEntryPrice(copyOf(), infoOf(session).challBuy);
      if (price === undefined) throw new Refusal('BuyLimit');
      // Paid before it is counted: if payment throws, the player hasn't used up a purchase.
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      used(session).bought++;
      tellInfo(session);
      const { challenge, challBuy } = infoOf(session);
      return [challenge, challBuy];
    },
    'RPC_CopyTower_Proxy.async_getTargetReward': (session, floor) => {
      const state = session.of(trialtower);
      const rewards = copyTowerTable.get(floor)?.targetRewards;
      // Covers a floor that doesn't exist, one without a target reward and one not reached yet.
      if (!rewards || state.floor < floor) throw new Refusal('ConditionNotMet');
      if (state.claimed.includes(floor)) throw new Refusal('RewardTaken');
      state.claimed.push(floor);
      earn(session, 'BagFull', rewards);
      session.push(CMD_TOWER_TARGET_REWARD, targetsOf(session));
    },
    'RPC_CopyTower_Proxy.async_getTowerTop3': ({ world, player }) => {
      const best = ranked(world, player.server, Toplist.TrialTower).slice(0, 3);
      const topList = best.map(({ entityId: id, property1: name, value, rank }) => {
        const { level } = world.session(id).player;
        return [rank, record(SPlayerTowerPass, { id, name, level, pass: value })];
      });
      return [record(STowerTopList, { topList: Object.fromEntries(topList) })];
    },
  },
};

settle<SCompleteTowerCopy, number>(CopyType.TrialTower, CMD_COMPLETE_TOWER, (session, fought) => {
  const { goal: layer, won, videoId } = fought;
  const time = lastMoment(fought);
  // Has to be read before `pass` raises the floor.
  const isNew = layer > session.of(trialtower).floor;
  const reward = won ? pass(session, copyTowerTable.get(layer)!, time, true) : {};
  if (won && isNew) {
    const own = { playerId: session.player.id, combat: heroes.power(session), time, videoId };
    session.of(trialtower).passes[layer] = own;
    // Called for its side effect: neighbours get to set their records first. Were the player's
    // pass remembered before that, the floor would have a record and they would never try.
    recordsOf(session, copyTowerTable.get(layer)!);
    remember(session.world.shared(trialtower, session.player.server), layer, own);
  }
  return record(SCompleteTowerCopy, { layer, time, videoId, reward });
});

// Less time gives a higher second value: with a limit of 180 s, a floor passed in 60 s yields
// 120,000.
rankPlayers(Toplist.TrialTower, (session) => ({ value: floorOf(session), value2: limit() - timeOf(session) }));
for (const deed of [Deed.TowerTop, Deed.TowerFloor]) facts.set(deed, (session) => session.of(trialtower).floor);
