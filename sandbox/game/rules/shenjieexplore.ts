/*
 * Runs a climb through layers of guards that begins anew every two days. Beaten guards open the
 * cells around them, whose events bring buffs, items, goods or quizzes. A battle is decided as
 * soon as it is entered; its outcome is stored with the run and applied when the player has
 * watched it, or on his return if a restart cut it short. The run holds all that ends with it, and
 * the family's state holds what lasts: records, the layer from which the next start is derived,
 * and a flag.
 */
import { copyShenjieExploreTable } from '#core/tables/t_copy_shenjie_explore';
import { copyShenjieExploreAttributeTable } from '#core/tables/t_copy_shenjie_explore_attribute';
import {
  type CopyShenjieExploreEventContentRow,
  copyShenjieExploreEventContentTable,
} from '#core/tables/t_copy_shenjie_explore_event_content';
import { copyShenjieExploreTargetTable } from '#core/tables/t_copy_shenjie_explore_target';
import { serverConstTable } from '#core/tables/t_server_const';
import { record } from '#net/records';
import { CMD_COMPLETE_SHENJIEEXPLORE, SCompleteShenJieExploreCopy } from '#protocol/copyresult';
import type { SFightSide, SMapFightEntity } from '#protocol/fight';
import {
  CMD_GET_SHEN_JIE_EXPLORE_DATA,
  CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT,
  CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN,
  CMD_SHEN_JIE_EXPLORE_REWARD_STATE,
  CMD_SHEN_JIE_EXPLORE_SHOP_ITEM,
  SGridEventAndStatus,
  SShenJieExploreContinuousFightFlag,
  SShenJieExploreInfo,
  SShenJieExploreRankMsg,
  SShenJieExploreRankNodeMsg,
  SShenJieExploreShopItem,
  SShenJieExploreTargetRewardState,
} from '#protocol/shenjie';
import { SIntIntMap } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import {
  around,
  BUFFED,
  FIELDS,
  FingerOutcome,
  GATE,
  GUARDS,
  ITEMS,
  isBeaten,
  KILLS,
  killsOf,
  mostUses,
  outerGuards,
  QuizState,
  ShenJieEvent,
  ShenJieItem,
} from '#rules/copies/shenjie';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { type Bonus, type Family, Refusal, tell } from '../family';
import { type Foe, foes, stageOf } from '../fights/battle';
import { enter, isFighting, recalls, settle } from '../fights/copies';
import { pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { earn, sendLeft } from '../goods/letters';
import { facts } from '../people/facts';
import { attributesOf, partyOf, type Standing } from '../people/heroes';
import { clearLineUp } from '../people/lineUps';
import { isNeighbour } from '../people/neighbours';
import { dayOfLevel, paceAt } from '../people/pace';
import { miniOf } from '../people/people';
import type { Session } from '../Session';
import { DAY, dayNumber, lastOf, ZONE } from '../time/calendar';
import { period } from '../time/periods';

/**
 * One field of a layer and the event drawn for it. It exists from the start of the layer, but is
 * sent to the page only when a guard next to it is beaten.
 */
interface Cell {
  event: ShenJieEvent;
  /**
   * No further event can be started here. Goods of an opened merchant can still be bought.
   */
  used: boolean;
  /** Rows of what the cell offers, and their states. */
  content: Record<number, number>;
}
interface Run {
  /**
   * Where this run began. Kills and passed layers are counted from here.
   */
  currentLayerStart: number;
  currentLayer: number;
  lastFightRoleId: number;
  /** Life of wounded heroes; unhurt ones have no entry. */
  roleBloods: Record<number, number>;
  /**
   * Life left to the guards of this layer, by cell. Guards who were never touched have no entry,
   * and 0 means beaten.
   */
  monsterBloods: Record<number, number>;
  monsterMaxBloods: Record<number, number>;
  itemNums: Record<number, number>;
  /**
   * How often each item was used in the whole run; a new layer doesn't reset it.
   */
  itemUseTimes: Record<number, number>;
  /**
   * How many times each buff was received, by its id.
   */
  buffs: Record<number, number>;
  /** All cells of the layer, drawn when it is entered. */
  cells: Record<number, Cell>;
  /** Contents that have come up. They come again when all have. */
  seen: number[];
  claimed: number[];
  /**
   * Goods from summoned merchants with their number. They belong to no cell and stay through all
   * layers of the run.
   */
  unsoldItems: Record<number, number>;
  soldItems: Record<number, number>;
  /** What the layer has brought. */
  gains: Record<number, number>;
  /** The battle that is being watched. */
  fight?: Outcome;
}
interface State {
  highestLayer: number;
  /**
   * The layer of the last fight. The next run begins some layers below it, so that nobody starts where he can't win.
   */
  lastLayer: number;
  /** Guards beaten on all layers together. */
  degree: number;
  /**
   * Layers that the previous run passed, written when it ends.
   */
  lastPassLayerNum: number;
  isContinuousFight: boolean;
  /** The outcome of a battle that a restart has cut short, for a page that still asks. */
  ended?: Outcome;
}
/** How a battle ends. Kept until it is settled, since its course is lost in a restart. */
interface Outcome {
  /**
   * Start of the run the battle belongs to. Together with the layer it tells whether the outcome
   * still applies.
   */
  began: number;
  layer: number;
  cell: number;
  roleId: number;
  failed: boolean;
  /** Of the hero, with all buffs. */
  life: number;
  maxLife: number;
  monsterBlood: number;
  monsterMaxBlood: number;
  totalHurt: number;
}

const COPY = 1301;
const EVERY = 2 * DAY;
/** It runs on the days on which the thunder realm doesn't. */
const FIRST = DAY - ZONE;
/**
 * A neighbour below this level is ranked by stored progress instead of an estimate from the level.
 */
const ENTRANCE_LEVEL = 30;
/** Neighbours reach the layer that fits their checkpoint. */
const [FIRST_CHECKPOINT, CHECKPOINTS_A_LAYER] = [86, 4];
const SHOWN = 100;
/** The next run begins at most so many layers higher. */
const RISE = 3;
/**
 * The buffs of a group have consecutive ids, so a group is named by its first id.
 */
const BUFFS = 6;

const constOf = (name: string): number => serverConstTable.get(name)!.value;
const listOf = (name: string): readonly number[] => serverConstTable.get(name)!.list;
const beganAt = ({ now }: Session): number => lastOf(now, EVERY, FIRST);
/**
 * The count may be negative. An entry that sinks to 0 stays in the record.
 */
const add = (sums: Record<number, number>, id: number, count = 1): void => void (sums[id] = (sums[id] ?? 0) + count);

/** A run begins anew at every second midnight, with other heroes. */
const runOf = period<Run>({
  name: 'shenjie',
  start: beganAt,
  first(session) {
    // Starts ShenJieStart layers below the last one, but never below 1. If that constant were 5,
    // last layer 12 would give 7, and last layer 3 would give 1.
    const layer = Math.max(1, session.of(shenjieexplore).lastLayer - constOf('ShenJieStart'));
    const run: Run = {
      ...{ currentLayerStart: layer, currentLayer: layer, lastFightRoleId: 0, roleBloods: {}, monsterBloods: {} },
      ...{ monsterMaxBloods: {}, itemNums: {}, itemUseTimes: {}, buffs: {}, cells: {}, seen: [], claimed: [] },
      ...{ unsoldItems: {}, soldItems: {}, gains: {} },
    };
    drawLayer(session, run);
    return run;
  },
  // Rewards of reached but unclaimed targets go out by letter, and the line-up is emptied so that
  // the next run starts with a new choice of heroes.
  over(session, run) {
    session.of(shenjieexplore).lastPassLayerNum = run.currentLayer - run.currentLayerStart;
    const left = targetsOf(run).filter(({ id }) => !run.claimed.includes(id));
    sendLeft(
      session,
      'ShenJieLeft',
      left.map(({ rewards }) => rewards),
      String(killsOf(run)),
    );
    clearLineUp(session, CopyType.ShenJie);
  },
});
/** Targets that the run has reached. */
const targetsOf = (run: Run) =>
  copyShenjieExploreTargetTable.where({ type: KILLS }).filter((row) => killsOf(run) >= row.kills);

// ---- what lies on a layer

const contentsOf = (type: ShenJieEvent): readonly CopyShenjieExploreEventContentRow[] =>
  copyShenjieExploreEventContentTable.where({ type });
/**
 * Looks only among the contents of the given kind, so a page can't pass a merchant's row off as a
 * chest's.
 */
function contentOf(id: number, type: ShenJieEvent): CopyShenjieExploreEventContentRow {
  const row = contentsOf(type).find((each) => each.id === id);
  if (!row) throw new Refusal('BadParameter');
  return row;
}
/** Some contents of a kind, none twice before all have come up. */
function drawContents(session: Session, run: Run, type: ShenJieEvent, count: number): number[] {
  const all = contentsOf(type).map(({ id }) => id);
  return Array.from({ length: count }, () => {
    // Only ids of this kind are forgotten; other kinds keep their own place in the cycle.
    if (all.every((id) => run.seen.includes(id))) run.seen = run.seen.filter((id) => !all.includes(id));
    const fresh = all.filter((id) => !run.seen.includes(id));
    const id = pick(session, fresh, () => 1);
    run.seen.push(id);
    return id;
  });
}
function drawCell(session: Session, run: Run, event: ShenJieEvent): Cell {
  // Finger offers its whole list. Since each draw takes all of it, the record of seen ids is
  // either full or empty for this kind when a draw begins, and no stake is missing. Kinds without
  // an entry here get no content.
  const counts: Partial<Record<ShenJieEvent, number>> = {
    [ShenJieEvent.Quiz]: constOf('ShenJieQuiz'),
    [ShenJieEvent.Talk]: 1,
    [ShenJieEvent.Finger]: contentsOf(event).length,
    [ShenJieEvent.Merchant]: 3,
    [ShenJieEvent.Chest]: 1,
  };
  // For all but the quiz 1 means on offer; a merchant's goods drop to 0 when sold.
  const state = event === ShenJieEvent.Quiz ? QuizState.Open : 1;
  const ids = drawContents(session, run, event, counts[event] ?? 0);
  return { event, used: false, content: Object.fromEntries(ids.map((id) => [id, state])) };
}
/**
 * Fills every field of the current layer, so the layer number must be set before. The cells of the
 * previous layer are lost.
 */
function drawLayer(session: Session, run: Run): void {
  const { currentLayer: layer } = run;
  // Copied, because events are added below and the table's own list must stay as it is. The same
  // goes for the fields, which are used up one by one.
  const events = [...listOf('ShenJieCells')];
  if (layer % constOf('ShenJiePotion') === 0) events.push(ShenJieEvent.Potion);
  if (layer % constOf('ShenJieMerchant') === 0) events.push(ShenJieEvent.Merchant);
  const free = [...FIELDS];
  run.cells = {};
  for (const event of events) {
    const cell = pick(session, free, () => 1);
    free.splice(free.indexOf(cell), 1);
    run.cells[cell] = drawCell(session, run, event);
  }
  // Fields left over get an empty cell, so that a lookup of any field finds one.
  for (const cell of free) run.cells[cell] = { event: ShenJieEvent.Nothing, used: false, content: {} };
}
/**
 * Worked out from the beaten guards instead of being stored, so clearing the guards' life also
 * closes all cells. The set removes cells that lie next to two guards.
 */
const openCells = (run: Run): number[] => [
  ...new Set(GUARDS.filter((guard) => isBeaten(run, guard)).flatMap((guard) => around(guard))),
];
/** One of six buffs, of the weak ones or of the strong ones. */
const addBuff = (session: Session, run: Run, first: number): void => add(run.buffs, first + session.roll(BUFFS));
/** Reveals a cell. Winds and finds take effect at once. */
function uncover(session: Session, run: Run, cells: readonly number[]): void {
  for (const cell of cells.map((each) => run.cells[each]!)) {
    if (cell.event === ShenJieEvent.Buff) addBuff(session, run, listOf('ShenJieTalk')[0]!);
    if (cell.event === ShenJieEvent.Potion) {
      // Potions lie only on multiples of the interval, so this counts them from 0: with an
      // interval of 3, layer 3 gives 0 and layer 6 gives 1. The items thus take turns by layer
      // number, wherever the run began.
      const turn = run.currentLayer / constOf('ShenJiePotion') - 1;
      add(run.itemNums, ITEMS[turn % ITEMS.length]!);
    }
    // These three have nothing left to do once revealed. The other kinds stay unused until the
    // player acts on them.
    cell.used ||= [ShenJieEvent.Nothing, ShenJieEvent.Buff, ShenJieEvent.Potion].includes(cell.event);
  }
}
function gain(session: Session, run: Run, text: string): void {
  const rewards = readRewards(text);
  // Summed up for the report that is sent when the player enters the next layer.
  for (const { id, count } of rewards) add(run.gains, id, count);
  earn(session, 'BagFull', rewards, true);
}

// ---- who fights

/** Buffs of a run as attributes: from group 2 on shares of the hero's own values, else percents that add up. */
const buffsOf = ({ buffs }: Run): Bonus[] =>
  Object.entries(buffs).flatMap(([id, times]) => {
    const row = copyShenjieExploreAttributeTable.get(Number(id));
    return BUFFED.flatMap(([column, code]): Bonus[] => {
      // A buff received three times counts threefold.
      const value = (row?.[column] ?? 0) * times;
      if (!value) return [];
      // So 1001 becomes a share of attribute 1, written [2, 1, value], while 1004 is the exception
      // and becomes [0, 4, value].
      const isShare = code >= 1000 && code !== 1004;
      return [isShare ? [2, code - 1000, value] : [0, code % 1000, value]];
    });
  });
const lifeOf = (hero: Parameters<typeof attributesOf>[0]): number => Math.round(attributesOf(hero).maxLife);
/**
 * Only heroes in this line-up are found, so one outside it can neither fight nor be healed.
 */
function heroIn(session: Session, roleId: number): Standing {
  const hero = partyOf(session, CopyType.ShenJie).find((each) => each.roleId === roleId);
  if (!hero) throw new Refusal('HeroNotExist');
  return hero;
}
function guardAt({ currentLayer: layer }: Pick<Run, 'currentLayer'>, cell: number): Foe {
  const row = copyShenjieExploreTable.where({ layer, cell })[0];
  // This lookup is what refuses a cell without a guard.
  if (!row) throw new Refusal('BadParameter');
  return foes(row.copyMonsterId);
}
/** A guard who can be fought now. */
function checkGuard(session: Session, run: Run, cell: number): void {
  if (isFighting(session, COPY)) throw new Refusal('InFight');
  // The guard at the gate can be fought only after all outer ones are beaten.
  if (isBeaten(run, cell) || (cell === GATE && outerGuards(run).length)) throw new Refusal('ConditionNotMet');
}
/** Takes an item that the run has and may still use. */
function use(run: Run, item: ShenJieItem): void {
  if (!run.itemNums[item]) throw new Refusal('NotEnoughItem');
  if ((run.itemUseTimes[item] ?? 0) >= mostUses(item)) throw new Refusal('TimesUsedUp');
  add(run.itemNums, item, -1);
  add(run.itemUseTimes, item);
}

// ---- what the page hears

const infoOf = (session: Session): SShenJieExploreInfo => {
  const run = runOf(session);
  // The second and last day of the run. An odd day number is sent as 2, an even one as 1.
  const lastDay = dayNumber(beganAt(session) + EVERY - DAY);
  const { highestLayer, lastPassLayerNum } = session.of(shenjieexplore);
  // Only open cells are sent. What lies on the others is already drawn but must not reach the
  // page.
  const shown = openCells(run).map((cell) => [cell, record(SGridEventAndStatus, run.cells[cell]!)]);
  return record(SShenJieExploreInfo, {
    ...{ openInfo: lastDay % 2 ? 2 : 1, highestLayer, lastPassLayerNum },
    currentLayerStart: run.currentLayerStart,
    currentLayer: run.currentLayer,
    lastFightRoleId: run.lastFightRoleId,
    roleBloods: run.roleBloods,
    monsterBloods: run.monsterBloods,
    monsterMaxBloods: run.monsterMaxBloods,
    itemNums: run.itemNums,
    itemUseTimes: run.itemUseTimes,
    buffs: run.buffs,
    positionEvents: Object.fromEntries(shown),
  });
};
const targetState = (session: Session): SShenJieExploreTargetRewardState =>
  record(SShenJieExploreTargetRewardState, {
    state: Object.fromEntries(runOf(session).claimed.map((id) => [id, true])),
  });
const goodsOf = (session: Session): SShenJieExploreShopItem => {
  const { unsoldItems, soldItems } = runOf(session);
  return record(SShenJieExploreShopItem, { unsoldItems, soldItems });
};
const flagOf = (session: Session): SShenJieExploreContinuousFightFlag =>
  record(SShenJieExploreContinuousFightFlag, { isContinuousFight: session.of(shenjieexplore).isContinuousFight });
const tellRun = (session: Session): void => session.push(CMD_GET_SHEN_JIE_EXPLORE_DATA, infoOf(session));
const tellGoods = (session: Session): void => session.push(CMD_SHEN_JIE_EXPLORE_SHOP_ITEM, goodsOf(session));
const tellTargets = (session: Session): void => session.push(CMD_SHEN_JIE_EXPLORE_REWARD_STATE, targetState(session));

// ---- events

type Step = (session: Session, run: Run, cell: Cell, id: number, choice: number) => number;
/**
 * What happens when the player acts on an open cell. The caller has made sure that the cell is
 * unused and offers this id. Payments come before the cell is marked as used, so if one throws,
 * the cell stays as it was. The number returned goes to the page as the outcome.
 */
const STEPS: Partial<Record<ShenJieEvent, Step>> = {
  [ShenJieEvent.Quiz](session, run, cell, id, answer) {
    if (cell.content[id] !== QuizState.Open) throw new Refusal('BadParameter');
    const { discountOrAnswer, items } = contentOf(id, ShenJieEvent.Quiz);
    const state = answer === discountOrAnswer ? QuizState.Right : QuizState.Wrong;
    if (state === QuizState.Right) gain(session, run, items);
    cell.content[id] = state;
    // A wrong answer uses up its question too. The cell is done when no question is open.
    cell.used = Object.values(cell.content).every((each) => each !== QuizState.Open);
    return state;
  },
  /** Of three answers the kind one brings a weak buff, the paid one a strong buff, the third nothing. */
  [ShenJieEvent.Talk](session, run, cell, id, answer) {
    const { optionsList, cost } = contentOf(id, ShenJieEvent.Talk);
    // Answers count from 1, so 0 or a number beyond the options finds nothing here.
    if (!optionsList[answer - 1]) throw new Refusal('BadParameter');
    // Takes just the price of the chosen answer: answer 2 cuts out the second entry. Prices of 0
    // are dropped, so that a free answer pays nothing.
    pay(
      session,
      readRewards(cost)
        .slice(answer - 1, answer)
        .filter(({ count }) => count > 0),
    );
    // The list holds the first buff id for each answer. An answer without an entry brings no buff.
    const buff = listOf('ShenJieTalk')[answer - 1];
    if (buff) addBuff(session, run, buff);
    cell.used = true;
    return 1;
  },
  [ShenJieEvent.Finger](session, run, cell, id) {
    const { items: stake } = contentOf(id, ShenJieEvent.Finger);
    pay(session, stake);
    const [won = 0, drawn = 0, lost = 0] = listOf('ShenJieFinger');
    // Each of the three outcomes is equally likely.
    const outcome = 1 + session.roll(3);
    const percent = { [FingerOutcome.Won]: won, [FingerOutcome.Lost]: lost, [FingerOutcome.Drawn]: drawn }[outcome]!;
    // The stake is already paid, so the percentage covers all that comes back: for a stake of 100,
    // 200 percent returns 200 and 0 percent nothing.
    const prize = readRewards(stake).map((each) => ({ id: each.id, count: Math.round((each.count * percent) / 100) }));
    earn(session, 'BagFull', prize, true);
    // Records the net result, +100 or -100 in that example, so the sum for a layer can be
    // negative.
    for (const [i, each] of readRewards(stake).entries()) add(run.gains, each.id, prize[i]!.count - each.count);
    cell.used = true;
    return outcome;
  },
  /** Opens the goods, which are bought one by one. */
  [ShenJieEvent.Merchant](_session, _run, cell) {
    cell.used = true;
    return 1;
  },
  [ShenJieEvent.Chest](session, run, cell, id) {
    const { items, cost } = contentOf(id, ShenJieEvent.Chest);
    pay(session, cost);
    gain(session, run, items);
    cell.used = true;
    return 1;
  },
};

/** Layers of guards, fought with one hero at a time. Wounds and buffs last for the whole run. */
export const shenjieexplore: Family<State> = {
  name: 'shenjieexplore',
  start: () => ({ highestLayer: 0, lastLayer: 0, degree: 0, lastPassLayerNum: 0, isContinuousFight: false }),
  data: [
    tell(CMD_GET_SHEN_JIE_EXPLORE_DATA, infoOf),
    tell(CMD_SHEN_JIE_EXPLORE_REWARD_STATE, targetState),
    tell(CMD_SHEN_JIE_EXPLORE_SHOP_ITEM, goodsOf),
    tell(CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT, flagOf),
  ],
  came(session) {
    const { fight } = runOf(session);
    // A stored battle that is no longer running was cut off, so it is settled here from its stored
    // outcome. One still running is left to the normal end.
    if (!fight || isFighting(session, COPY)) return;
    settleFight(session, fight);
    session.of(shenjieexplore).ended = fight;
  },
  // A new run may have begun at midnight, so everything that depends on the run is sent again.
  day(session) {
    tellRun(session);
    tellTargets(session);
    tellGoods(session);
  },
  calls: {
    'RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore': (session, roleId, cell) => {
      const run = runOf(session);
      checkGuard(session, run, cell);
      const hero = heroIn(session, roleId);
      const bonuses = [...hero.bonuses, ...buffsOf(run)];
      // No entry means unhurt and 0 means fallen, so only an exact 0 is refused below. Stored life
      // is scaled up for the battle: 500 of 1000 becomes 750 if buffs raise the maximum to 1500.
      const left = run.roleBloods[roleId];
      if (left === 0) throw new Refusal('ConditionNotMet');
      // kept as a share of the life without buffs
      const life = left && (left / lifeOf(hero)) * lifeOf({ ...hero, bonuses });
      const foe = guardAt(run, cell);
      // The guard goes on with the life the last battle left; an untouched one has no value here.
      const force = foe.force.map((one) => ({ ...one, life: run.monsterBloods[cell] }));
      const fought = enter<Outcome | undefined>(session, COPY, {
        ...{ foe: { ...foe, force }, own: [{ ...hero, bonuses, life }] },
        ...{ isUnlimited: true, isBare: true },
      });
      const [own, guards] = (fought.info.sides as SFightSide[]).map(({ entities }) => entities[0] as SMapFightEntity);
      // Stored at once, since the result is already known. The guard's life is rounded up: 0.3
      // must become 1, because 0 would count as beaten.
      run.fight = {
        ...{ began: beganAt(session), layer: run.currentLayer, cell, roleId, failed: !fought.won },
        ...{ life: Math.max(0, fought.lives[0] ?? 0), maxLife: own!.maxLife, totalHurt: Math.round(fought.dealt) },
        ...{ monsterBlood: Math.max(0, Math.ceil(fought.foeLives[0]!)), monsterMaxBlood: guards!.maxLife },
      };
      // The same outcome comes back as the goal when the battle is settled.
      fought.goal = run.fight;
      run.lastFightRoleId = roleId;
      // A new battle replaces any older outcome still waiting to be asked for.
      session.of(shenjieexplore).ended = undefined;
    },
    'RPC_ShenJieExplore_Proxy.async_useLifeElixir': (session, roleId) => {
      const run = runOf(session);
      heroIn(session, roleId);
      if (isFighting(session, COPY)) throw new Refusal('InFight');
      // Refuses both the unhurt hero, who has no entry, and the fallen one with 0.
      if (!run.roleBloods[roleId]) throw new Refusal('ConditionNotMet');
      use(run, ShenJieItem.Life);
      // Having no entry means full life, so deleting it heals completely.
      delete run.roleBloods[roleId];
      tellRun(session);
    },
    'RPC_ShenJieExplore_Proxy.async_useSoulsElixir': (session, cell) => {
      const run = runOf(session);
      checkGuard(session, run, cell);
      const [guard] = guardAt(run, cell).force;
      // The maximum is known after a battle or an earlier elixir; otherwise it is computed from
      // the guard's attributes.
      const most = run.monsterMaxBloods[cell] ?? lifeOf({ ...guard!, stage: stageOf(guard!) });
      use(run, ShenJieItem.Soul);
      // The loss is a percentage of the maximum, not of what is left. If the constant were 20, a
      // guard with 500 of 1000 would drop to 300.
      const left = (run.monsterBloods[cell] ?? most) - (most * constOf('ShenJieSoul')) / 100;
      run.monsterMaxBloods[cell] = most;
      // At least 1 is left, since beating a guard also has to open cells, which only happens when
      // a battle is settled.
      run.monsterBloods[cell] = Math.max(1, Math.round(left));
      tellRun(session);
    },
    'RPC_ShenJieExplore_Proxy.async_useSummonMerchant': (session) => {
      const run = runOf(session);
      use(run, ShenJieItem.Summons);
      const [id = 0] = drawContents(session, run, ShenJieEvent.Merchant, 1);
      // The same goods can be summoned more than once, so they are counted.
      add(run.unsoldItems, id);
      tellRun(session);
      tellGoods(session);
      return [id];
    },
    'RPC_ShenJieExplore_Proxy.async_buyShopItem': (session, id, pos) => {
      const run = runOf(session);
      // Also makes sure that the id is one of the merchant's goods before a cell's content is
      // looked at.
      const { items, cost } = contentOf(id, ShenJieEvent.Merchant);
      const cell = openCells(run).includes(pos) ? run.cells[pos]! : undefined;
      // A position means goods in a cell, 0 means summoned goods. A covered cell counts as sold
      // out, like one whose goods are gone.
      if (pos ? !cell?.content[id] : !run.unsoldItems[id]) throw new Refusal('SoldOut');
      pay(session, cost);
      earn(session, 'BagFull', items);
      if (cell) cell.content[id] = 0;
      else {
        // With two of a kind one stays; the last one takes the entry with it.
        if (!--run.unsoldItems[id]!) delete run.unsoldItems[id];
        add(run.soldItems, id);
      }
      tellRun(session);
      tellGoods(session);
    },
    'RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent': (session, pos, id, choice) => {
      const run = runOf(session);
      const cell = openCells(run).includes(pos) ? run.cells[pos]! : undefined;
      const deed = cell && STEPS[cell.event];
      if (!deed || cell.used || cell.content[id] === undefined) throw new Refusal('ConditionNotMet');
      const outcome = deed(session, run, cell, id, choice);
      tellRun(session);
      return [pos, outcome];
    },
    'RPC_ShenJieExplore_Proxy.async_getTargetReward': (session, id) => {
      const run = runOf(session);
      // Only reached targets are searched, so an unknown id is refused in the same way as one not
      // yet reached.
      const row = targetsOf(run).find((each) => each.id === id);
      if (!row) throw new Refusal('ConditionNotMet');
      if (run.claimed.includes(id)) throw new Refusal('RewardTaken');
      run.claimed.push(id);
      earn(session, 'BagFull', row.rewards);
      tellTargets(session);
    },
    'RPC_ShenJieExplore_Proxy.async_setContinuousFightFlag': (session, flag) => {
      session.of(shenjieexplore).isContinuousFight = flag;
      session.push(CMD_SHEN_JIE_EXPLORE_CONTINUOUS_FIGHT, flagOf(session));
    },
    'RPC_ShenJieExplore_Proxy.async_enterNextLayer': (session) => {
      const run = runOf(session);
      // The table has no rows beyond the last layer.
      const isLast = !copyShenjieExploreTable.where({ layer: run.currentLayer + 1 }).length;
      if (isLast || !GUARDS.every((guard) => isBeaten(run, guard))) throw new Refusal('ConditionNotMet');
      // Held on to before the reset below, because the report is sent at the end.
      const { gains } = run;
      // Only what belongs to the layer is cleared. Wounds, buffs, items and summoned goods go
      // along. The new number must be in place before the cells are drawn, as potions and
      // merchants depend on it.
      Object.assign(run, { currentLayer: run.currentLayer + 1, monsterBloods: {}, monsterMaxBloods: {}, gains: {} });
      drawLayer(session, run);
      noteProgress(session, run);
      tellRun(session);
      // Lost stakes can leave sums of 0 or less, which don't belong in a list of gains.
      const maps = Object.fromEntries(Object.entries(gains).filter(([, count]) => count > 0));
      if (Object.keys(maps).length) session.push(CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN, record(SIntIntMap, { maps }));
    },
    'RPC_ShenJieExplore_Proxy.async_getShenJieExploreRank': ({ world, player }, num) => {
      const rows = world
        .everyone(player.server)
        .map((each) => record(SShenJieExploreRankNodeMsg, { playerInfo: miniOf(each), ...progressOf(each) }));
      const best = rows
        .filter(({ highestLayer }) => highestLayer)
        .sort((a, b) => b.highestLayer - a.highestLayer || b.exploratoryDegree - a.exploratoryDegree);
      return [record(SShenJieExploreRankMsg, { rank: best.slice(0, num || SHOWN) })];
    },
  },
};

function noteProgress(session: Session, run: Run): void {
  const state = session.of(shenjieexplore);
  // a lucky run mustn't let the next one, without its buffs, begin before guards that are too strong
  state.lastLayer = Math.min(run.currentLayer, run.currentLayerStart + constOf('ShenJieStart') + RISE);
  state.highestLayer = Math.max(state.highestLayer, run.currentLayer);
  // Layers below the start count as fully beaten, so that a run begun higher up isn't worse off.
  // Both records only ever rise.
  const passed = (run.currentLayerStart - 1) * GUARDS.length;
  state.degree = Math.max(state.degree, passed + killsOf(run));
}
function progressOf(session: Session): { highestLayer: number; exploratoryDegree: number } {
  const { highestLayer, degree } = session.of(shenjieexplore);
  const { level } = session.player;
  if (!isNeighbour(session) || level < ENTRANCE_LEVEL) return { highestLayer, exploratoryDegree: degree };
  // Checkpoint 98 gives (98 - 86) / 4 = 3, hence layer 3. Values under 1 are raised to 1, and the
  // table's last layer is the upper limit.
  const ways = (paceAt(dayOfLevel(level)).checkpoint - FIRST_CHECKPOINT) / CHECKPOINTS_A_LAYER;
  const most = Math.max(...copyShenjieExploreTable.all().map(({ layer }) => layer));
  const layer = Math.min(most, Math.max(1, Math.floor(ways)));
  // The remainder of the id sets neighbours on the same layer apart, and stays the same each time
  // the ranking is asked for.
  return { highestLayer: layer, exploratoryDegree: (layer - 1) * GUARDS.length + (session.player.id % GUARDS.length) };
}
facts.set(Deed.ExploredLayer, (session) => session.of(shenjieexplore).highestLayer);

/**
 * Applies a stored outcome to the run, both after a watched battle and after one that was cut off.
 */
function settleFight(session: Session, outcome: Outcome): void {
  const { began, layer, cell, roleId, life, maxLife, monsterBlood, monsterMaxBlood } = outcome;
  const run = runOf(session);
  // Cleared before the check below, so that even an outcome that no longer applies isn't settled
  // again.
  run.fight = undefined;
  // the run may have begun anew while the battle was watched
  if (began !== beganAt(session) || layer !== run.currentLayer) return;
  const hero = partyOf(session, CopyType.ShenJie).find((each) => each.roleId === roleId);
  // Turns life with buffs back into life without them: 750 of 1500 is stored as 500 of 1000.
  // Rounding up keeps a hero who barely survived from being stored as fallen. If he has left the
  // line-up, his wounds aren't noted.
  if (life >= maxLife) delete run.roleBloods[roleId];
  else if (hero) run.roleBloods[roleId] = Math.ceil((life / maxLife) * lifeOf(hero));
  // Must be read before the guard's life is written, since open cells follow from it.
  const before = openCells(run);
  run.monsterBloods[cell] = monsterBlood;
  run.monsterMaxBloods[cell] = monsterMaxBlood;
  // Only newly opened cells are revealed. One shared with a guard beaten earlier would otherwise
  // give its buff or item twice.
  if (!monsterBlood) {
    uncover(
      session,
      run,
      openCells(run).filter((each) => !before.includes(each)),
    );
  }
  noteProgress(session, run);
  tellRun(session);
}
/**
 * The hero's life is sent as it was in the battle, with buffs, unlike the value the run keeps.
 */
const recordOf = ({ cell, life, ...outcome }: Outcome): SCompleteShenJieExploreCopy => {
  const { layer, roleId, monsterBlood, monsterMaxBlood, totalHurt, failed } = outcome;
  return record(SCompleteShenJieExploreCopy, {
    ...{ layer, roleId, monsterPos: cell, roleBlood: Math.ceil(life), monsterBlood, monsterMaxBlood, totalHurt },
    ...{ copyCode: COPY, failed },
  });
};
// Called for a battle that came to its regular end, with the outcome stored when it was entered.
settle<SCompleteShenJieExploreCopy, Outcome>(CopyType.ShenJie, CMD_COMPLETE_SHENJIEEXPLORE, (session, { goal }) => {
  settleFight(session, goal);
  return recordOf(goal);
});
recalls.set(CopyType.ShenJie, (session) => {
  const own = session.of(shenjieexplore);
  const { ended } = own;
  // Handed out once: a second request finds nothing.
  own.ended = undefined;
  return ended && recordOf(ended);
});
