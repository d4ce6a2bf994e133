import { copyTable } from '#core/tables/t_copy';
import type { ItemRow } from '#core/tables/t_item';
import { machineAdvanceTable } from '#core/tables/t_machine_advance';
import { record } from '#net/records';
import {
  CMD_PLAYER_BAG_ITEM_OPER_LIST,
  CMD_SEND_PLAYER_BAG_ITEM_LIST,
  SPlayerBagItemList,
  SPlayerBagItemOper,
  SPlayerBagItemOperList,
  SPlayerItem,
} from '#protocol/bag';
import { CMD_MACHINE_CORE_INFO, CMD_MACHINE_INFO, SMachineCore, SMachineFactory } from '#protocol/robot';
import { CopyType } from '#rules/copies/CopyType';
import { BagKey } from '#rules/items/BagKey';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType, PropKind } from '#rules/items/ItemType';
import { Oper } from '#rules/items/Oper';
import { MoneyId } from '#rules/player/MoneyId';
import {
  eggRow,
  Growth,
  getFactoryCfg,
  getUnLockPosLv,
  isRankDue,
  NAME_LENGTH,
  nextStar,
  PLANS,
  POSITIONS,
  robotRows,
  speedUpPrice,
} from '#rules/robots/robotRules';
import { type Family, Refusal, tell } from '../family';
import { bag, give, owned, pay, putBack, stackOf, takePiece } from '../goods/bag';
import { earn } from '../goods/letters';
import { heroesChanged, type Piece } from '../people/heroes';
import { isNeighbour } from '../people/neighbours';
import { vipOf } from '../people/player';
import type { Session } from '../Session';

type Places = Record<number, number>;
interface State {
  /** Those that stand in plans, each by itself; the others lie in the bag. */
  placed: Piece[];
  plans: Record<number, Places>;
  names: Record<number, string>;
  /** Plan of each copy type and team, where it isn't the first. */
  using: Record<number, Places>;
  production: number;
  level: number;
  rank: number;
  egg: number;
  /** When the egg is hatched. */
  hatched: number;
  /** Kinds once owned, by star. */
  collected: Record<number, number[]>;
}
const TEAMS = [0, 1, 2];
/** Tolerance in milliseconds: the page's clock may be a little ahead. */
const NEARLY = 1000;
/** Neighbours have robots from this level on, and a better one every few levels. */
const OPEN = 25;
const STEP = 10;

const isKind =
  (subtype: number) =>
  ({ type, subtype: own }: ItemRow): boolean =>
    type === ItemType.Machine && own === subtype;
const isEgg = isKind(1);
const isRobot = isKind(2);
const rowOf = ({ id }: Piece): ItemRow => ItemConfig.getCfg(id)!;
const isOpen = (rank: number, position: number): boolean =>
  POSITIONS.includes(position) && rank >= getUnLockPosLv(position);

// ---- what the page knows

const itemOf = ({ uid, id }: Piece): SPlayerItem =>
  record(SPlayerItem, { itemUid: uid, itemId: id, itemNum: 1, bagType: BagKey.robots });
function tellPlaced(session: Session, piece: Piece, operType: Oper): void {
  const opers = [record(SPlayerBagItemOper, { operType, operNum: 0, item: itemOf(piece) })];
  session.push(CMD_PLAYER_BAG_ITEM_OPER_LIST, record(SPlayerBagItemOperList, { source: 1, opers }));
}
const coreOf = (session: Session): SMachineCore => {
  const { egg, hatched } = session.of(robot);
  return record(SMachineCore, { eggId: egg, dt: hatched });
};
/** Adds new robots to the collection book. */
function collect(session: Session): void {
  const { placed, collected } = session.of(robot);
  for (const { effect, itemLevel } of [...session.of(bag).stacks, ...placed].map(rowOf).filter(isRobot))
    if (!collected[itemLevel]?.includes(effect)) collected[itemLevel] = [...(collected[itemLevel] ?? []), effect];
}
/** Other battles have the campaign's plan until one is chosen for them; in some none can be chosen. */
const planOf = ({ using }: State, copyType: number, team: number): number =>
  using[copyType]?.[team] ?? using[CopyType.MainLine]?.[0] ?? PLANS[0]!;
function factoryOf(session: Session): SMachineFactory {
  const state = session.of(robot);
  collect(session);
  const types = new Set([CopyType.MainLine, ...copyTable.all().map(({ type }) => type)]);
  return record(SMachineFactory, {
    plan: state.plans,
    planName: state.names,
    usingPlan: Object.fromEntries(
      [...types].map((type) => [type, Object.fromEntries(TEAMS.map((team) => [team, planOf(state, type, team)]))]),
    ),
    produceLevel: state.production,
    core: coreOf(session),
    fightLevel: state.level,
    fightAdvance: state.rank,
    collects: state.collected,
  });
}
const tellFactory = (session: Session): void => session.push(CMD_MACHINE_INFO, factoryOf(session));
const tellCore = (session: Session): void => session.push(CMD_MACHINE_CORE_INFO, coreOf(session));

// ---- hatching

const pace = ({ production }: State): number => getFactoryCfg(Growth.Production, production)!.value * 1000;
/** Takes points off the egg in the core. */
function hurry(session: Session, points: number): void {
  const state = session.of(robot);
  state.hatched = Math.max(session.now, state.hatched - points * pace(state));
  tellCore(session);
}

// ---- plans

/** Finds the robot that a position names, in a plan or in the bag, and puts it into the plans' list. */
function stand(session: Session, uid: number): Piece {
  const { placed } = session.of(robot);
  const known = placed.find((each) => each.uid === uid);
  if (known) return known;
  const piece = takePiece(session, uid, isRobot);
  placed.push(piece);
  tellPlaced(session, piece, Oper.Add);
  return piece;
}
function savePlan(session: Session, plan: number, places: Places): void {
  const state = session.of(robot);
  const chosen = Object.entries(places).filter(([, uid]) => uid);
  if (!PLANS.includes(plan) || !chosen.every(([position]) => isOpen(state.rank, Number(position))))
    throw new Refusal('BadParameter');
  const robots = chosen.map(([position, uid]) => ({ position, piece: stand(session, uid) }));
  if (new Set(robots.map(({ piece }) => piece.uid)).size < robots.length) throw new Refusal('BadParameter');
  state.plans[plan] = Object.fromEntries(robots.map(({ position, piece }) => [position, piece.uid]));
  // robots that no plan uses any more go back into the bag
  const named = Object.values(state.plans).flatMap((each) => Object.values(each));
  const idle = state.placed.filter(({ uid }) => !named.includes(uid));
  state.placed = state.placed.filter((piece) => !idle.includes(piece));
  for (const piece of idle) {
    tellPlaced(session, piece, Oper.Remove);
    putBack(session, piece);
  }
  tellFactory(session);
}

// ---- in battle

/** What neighbours have built by their level. */
function neighbourKit({ player: { id, level } }: Session): { level: number; rank: number; skills: number[] } {
  const last = machineAdvanceTable.where({ type: Growth.Evolution }).at(-1)!.level;
  const grown = Math.min(last, Math.max(0, level - OPEN));
  const rank = Math.min(POSITIONS.length - 1, Math.floor(grown / STEP));
  const star = Math.min(5, 1 + rank);
  const all = robotRows().filter(({ itemLevel }) => itemLevel === star);
  const first = id % all.length;
  const skills = [...all.slice(first), ...all.slice(0, first)].slice(0, rank + 1).map(({ effectEx }) => effectEx);
  return { level: grown, rank, skills: grown ? skills : [] };
}

/** Robots: hatched from eggs, put into plans, they take turns in every battle. */
export const robot: Family<State> = {
  name: 'robots',
  start: () => ({
    placed: [],
    plans: {},
    names: {},
    using: {},
    production: 1,
    level: 0,
    rank: 0,
    egg: 0,
    hatched: 0,
    collected: {},
  }),
  data: [
    tell(CMD_MACHINE_INFO, (session) => {
      const items = session.of(robot).placed.map(itemOf);
      session.push(CMD_SEND_PLAYER_BAG_ITEM_LIST, record(SPlayerBagItemList, { bagType: BagKey.robots, items }));
      return factoryOf(session);
    }),
    tell(CMD_MACHINE_CORE_INFO, coreOf),
  ],
  common(session) {
    const { level } = isNeighbour(session) ? neighbourKit(session) : session.of(robot);
    return getFactoryCfg(Growth.Evolution, level)?.attributes ?? [];
  },
  arm(session, copyType, force, team) {
    if (isNeighbour(session)) {
      const { skills, level, rank: stage } = neighbourKit(session);
      if (skills.length) force.robots = { skills, level, stage };
      return;
    }
    const state = session.of(robot);
    const places = state.plans[planOf(state, copyType, team)] ?? {};
    const skills = POSITIONS.flatMap((position) => {
      const piece = state.placed.find(({ uid }) => uid === places[position]);
      return piece ? [rowOf(piece).effectEx] : [];
    });
    if (skills.length) force.robots = { skills, level: state.level, stage: state.rank };
  },
  calls: {
    'RPC_Machine_Proxy.async_setMachineEgg': (session, uid) => {
      const state = session.of(robot);
      if (state.egg) throw new Refusal('ConditionNotMet');
      const { id } = takePiece(session, uid, isEgg);
      Object.assign(state, { egg: id, hatched: session.now + eggRow(id)!.points * pace(state) });
      tellCore(session);
    },
    'RPC_Machine_Proxy.async_accelerateMachineEgg': (session, itemId, useMoney) => {
      const { egg, hatched } = session.of(robot);
      const row = ItemConfig.getCfg(itemId);
      if (!egg || hatched <= session.now || row?.type !== ItemType.Prop || row.subtype !== PropKind.Hurry)
        throw new Refusal('ConditionNotMet');
      const buys = useMoney && !owned(session, itemId);
      pay(session, [buys ? { id: MoneyId.diamond, count: speedUpPrice(row.effect) } : { id: itemId, count: 1 }]);
      hurry(session, row.effect);
    },
    // asked twice or too early, it gives nothing
    'RPC_Machine_Proxy.async_breakMachineEgg': (session) => {
      const state = session.of(robot);
      if (!state.egg) return [0];
      if (state.hatched > session.now + NEARLY) {
        tellCore(session);
        return [0];
      }
      const { robots } = eggRow(state.egg)!;
      const id = robots[session.roll(robots.length)]!;
      Object.assign(state, { egg: 0, hatched: 0 });
      earn(session, 'BagFull', [{ id, count: 1 }], true);
      tellFactory(session);
      tellCore(session);
      return [id];
    },
    'RPC_Machine_Proxy.async_upgradeMachineFactory': (session) => {
      const state = session.of(robot);
      const next = getFactoryCfg(Growth.Production, state.production + 1);
      if (!next) throw new Refusal('BadParameter');
      if (vipOf(session) < next.need) throw new Refusal('VipTooLow');
      pay(session, next.cost);
      const left = Math.max(0, state.hatched - session.now) / pace(state);
      state.production = next.level;
      if (left) state.hatched = session.now + Math.ceil(left * pace(state));
      tellFactory(session);
    },
    'RPC_Machine_Proxy.async_upgradeFightFactory': (session) => {
      const state = session.of(robot);
      const isRank = isRankDue(state.level, state.rank);
      const next = isRank
        ? getFactoryCfg(Growth.Mutation, state.rank + 1)
        : getFactoryCfg(Growth.Evolution, state.level + 1);
      if (!next) throw new Refusal('BadParameter');
      pay(session, next.cost);
      state[isRank ? 'rank' : 'level']++;
      tellFactory(session);
      if (!isRank) heroesChanged(session);
    },
    'RPC_Machine_Proxy.async_moveMachine': (session, uid, _other, position) => {
      const state = session.of(robot);
      const plan = planOf(state, CopyType.MainLine, 0);
      savePlan(session, plan, { ...state.plans[plan], [position]: uid });
    },
    'RPC_Machine_Proxy.async_resetMachinePos': (session, places) =>
      savePlan(session, planOf(session.of(robot), CopyType.MainLine, 0), places),
    'RPC_Machine_Proxy.async_saveMachinePosPlan': savePlan,
    'RPC_Machine_Proxy.async_assembleMachinePos': (session, copyType, plan, team) => {
      const { using } = session.of(robot);
      if (!PLANS.includes(plan) || !TEAMS.includes(team)) throw new Refusal('BadParameter');
      using[copyType] = { ...using[copyType], [team]: plan };
      tellFactory(session);
    },
    'RPC_Machine_Proxy.async_namedPlan': (session, plan, name) => {
      if (!PLANS.includes(plan) || !name.trim() || name.length > NAME_LENGTH) throw new Refusal('BadParameter');
      session.of(robot).names[plan] = name;
      tellFactory(session);
    },
    'RPC_Machine_Proxy.async_upgradeMachineStar': (session, uid) => {
      const piece = session.of(robot).placed.find((each) => each.uid === uid);
      const row = piece ? rowOf(piece) : stackOf(session, uid).row;
      const rise = isRobot(row) ? nextStar(row) : undefined;
      if (!rise) throw new Refusal('BadParameter');
      // a robot can't be the material of its own star
      if (!piece) takePiece(session, uid, isRobot);
      pay(session, rise.needs);
      if (piece) {
        piece.id = rise.next.id;
        tellPlaced(session, piece, Oper.Set);
      } else give(session, [{ id: rise.next.id, count: 1 }], true);
      tellFactory(session);
    },
  },
};
