import { heroTable } from '#core/tables/t_hero';
import type { ItemRow } from '#core/tables/t_item';
import { levelTable } from '#core/tables/t_level';
import { record } from '#net/records';
import {
  CMD_PLAYER_BAG_ITEM_OPER_LIST,
  CMD_PLAYER_MONEY_OPER_LIST,
  CMD_SEND_PLAYER_BAG_ITEM_LIST,
  CMD_SEND_PLAYER_BAG_LIST,
  CMD_SEND_PLAYER_MONEY_LIST,
  SPlayerBag,
  SPlayerBagItemList,
  SPlayerBagItemOper,
  SPlayerBagItemOperList,
  SPlayerBagList,
  SPlayerItem,
  SPlayerMoneyList,
  SPlayerMoneyOper,
  SPlayerMoneyOperList,
} from '#protocol/bag';
import { BagConfig } from '#rules/items/BagConfig';
import { BagKey } from '#rules/items/BagKey';
import { ItemConfig } from '#rules/items/ItemConfig';
import { GiftType, ItemType, RUNE } from '#rules/items/ItemType';
import { Oper } from '#rules/items/Oper';
import { type Reward, readRewards, sumRewards, writeRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { extendOf, heroes, type Piece, presentHeroes, wornBags } from '../people/heroes';
import { gainExp } from '../people/player';
import type { Session } from '../Session';

interface Stack extends Piece {
  num: number;
}
interface State {
  stacks: Stack[];
  next: number;
  money: Record<number, number>;
}
const CURRENCY = 1;
const NOT_ENOUGH = 1002;
const HERO_FRAGMENT = 1;

/** Props that do more than hold others, by their subtype. */
export const uses = new Map<number, (session: Session, row: ItemRow, count: number) => void>();
/** Balances that do something as soon as they change. */
export const balances = new Map<number, (session: Session) => void>();
/** Rolls the values of a new piece, by item type. */
export const rolls = new Map<number, (session: Session, row: ItemRow) => Piece['extra']>();
/** Weapons that grow, runes and god equipment don't stack. */
export const isSingle = ({ type, subtype }: ItemRow): boolean =>
  type === ItemType.GodEquipment || (type === ItemType.Equipment && subtype >= RUNE);
/** What players begin with whose story starts later; newcomers start with nothing. */
const START =
  '110010001#1680&110030001#50000&110020001#20000&301001#5&301002#3&501001#3&501002#1&410101#12&410301#8&211001#1&212001#2&213001#1&221001#2&222001#2&231001#2&232001#1&241001#2&242001#1&307001#2';

/** What the player owns: stacks and balances. */
export const bag: Family<State> = {
  name: 'bag',
  start: (session) => {
    const state: State = { stacks: [], next: 1, money: {} };
    for (const { id, count } of readRewards(session.conditions.settled ? START : '')) {
      const row = ItemConfig.getCfg(id);
      if (isMoney(id)) state.money[id] = (state.money[id] ?? 0) + count;
      else if (row && !isSingle(row)) state.stacks.push({ uid: state.next++, id, num: count });
      else if (row)
        for (let i = 0; i < count; i++)
          state.stacks.push({ uid: state.next++, id, num: 1, extra: rolls.get(row.type)?.(session, row) });
    }
    return state;
  },
  data: [
    tell(CMD_SEND_PLAYER_BAG_LIST, () =>
      record(SPlayerBagList, { bags: [record(SPlayerBag, { type: BagKey.items })] }),
    ),
    tell(CMD_SEND_PLAYER_BAG_ITEM_LIST, (session) => {
      for (const worn of wornBags(session)) session.push(CMD_SEND_PLAYER_BAG_ITEM_LIST, worn);
      return record(SPlayerBagItemList, { bagType: BagKey.items, items: session.of(bag).stacks.map(recordOf) });
    }),
    tell(CMD_SEND_PLAYER_MONEY_LIST, (session) => record(SPlayerMoneyList, { moneys: session.of(bag).money })),
  ],
  calls: {
    'RPC_Bag_Proxy.async_destroy': (session, _bagType, itemUid) => {
      const { stack, row } = stackOf(session, itemUid);
      if (isSingle(row)) dropPiece(session, itemUid);
      else change(session, [{ id: stack.id, count: -stack.num }], SILENT);
    },
    // the page puts everything in order by itself
    'RPC_Bag_Proxy.async_arrangeBag': () => {},
    'RPC_Bag_Proxy.async_use': (session, _bagType, itemUid, itemNum, value) => {
      const { stack, row } = stackOf(session, itemUid);
      const count = Math.max(1, Math.min(itemNum, stack.num));
      if (row.type === ItemType.Fragment) {
        const heroes = Math.floor(count / row.effectEx);
        if (!heroes) throw new Refusal(NOT_ENOUGH);
        change(session, [{ id: stack.id, count: -heroes * row.effectEx }], SILENT);
        presentHeroes(session, heroes, () => heroOfFragment(session, row));
        return;
      }
      const use = row.type === ItemType.Prop ? uses.get(row.subtype) : undefined;
      if (use) {
        change(session, [{ id: stack.id, count: -count }], SILENT);
        use(session, row, count);
        return;
      }
      change(session, [{ id: stack.id, count: -count }], SILENT);
      give(session, contentsOf(session, row, count, value));
    },
  },
};

/** What comes out of so many boxes; where the player may choose, `value` is the place of the chosen thing. */
function contentsOf(session: Session, { subtype, contentsList }: ItemRow, boxes: number, value: number): Reward[] {
  const gains = new Map<number, number>();
  const add = ({ id, count = 1 }: { id: number; count?: number }, times: number): void =>
    void gains.set(id, (gains.get(id) ?? 0) + count * times);
  if (!contentsList.length) throw new Refusal('BadParameter');
  if (subtype === GiftType.Lot)
    for (let box = 0; box < boxes; box++) add(contentsList[session.roll(contentsList.length)]!, 1);
  else for (const each of contentsList) if ((each.place ?? 0) === value) add(each, boxes);
  if (!gains.size) throw new Refusal('BadParameter');
  return [...gains].map(([id, count]) => ({ id, count }));
}

/** Some fragments name their hero, others only a star and perhaps a race. */
function heroOfFragment(session: Session, { subtype, suitList, color }: ItemRow): number {
  const [, second = color, phyle = 0] = suitList;
  if (subtype === HERO_FRAGMENT) return second;
  const fitting = heroTable.all().filter((hero) => hero.star === second && (!phyle || hero.phyle === phyle));
  const { best } = session.of(heroes);
  const missing = phyle ? [] : fitting.filter(({ id }) => !best[id]);
  const from = missing.length ? missing : fitting;
  if (!from.length) throw new Refusal('BadParameter');
  return from[session.roll(from.length)]!.id;
}

export function stackOf(session: Session, uid: number): { stack: Stack; row: ItemRow } {
  const stack = session.of(bag).stacks.find((each) => each.uid === uid);
  const row = stack && ItemConfig.getCfg(stack.id);
  if (!stack || !row) throw new Refusal(NOT_ENOUGH);
  return { stack, row };
}

/** Takes one piece out of the bag. */
export function takePiece(session: Session, uid: number, fits: (row: ItemRow) => boolean): Piece {
  const { stack, row } = stackOf(session, uid);
  if (!fits(row)) throw new Refusal('BadParameter');
  if (!isSingle(row)) {
    change(session, [{ id: stack.id, count: -1 }], SILENT);
    return { uid: session.of(bag).next++, id: stack.id };
  }
  const state = session.of(bag);
  state.stacks = state.stacks.filter((each) => each !== stack);
  tellPiece(session, stack, Oper.Remove);
  return { uid, id: stack.id, extra: stack.extra };
}
/** Puts a piece back as it was. */
export function putBack(session: Session, { uid, id, extra }: Piece): void {
  if (!isSingle(ItemConfig.getCfg(id)!)) {
    change(session, [{ id, count: 1 }], SILENT);
    return;
  }
  const stack = { uid, id, extra, num: 1 };
  session.of(bag).stacks.push(stack);
  tellPiece(session, stack, Oper.Add);
}
/** A piece in the bag, to be changed; tell the client by `tellPiece`. */
export const pieceOf = (session: Session, uid: number): Piece => stackOf(session, uid).stack;
export function tellPiece(session: Session, piece: Piece, operType = Oper.Set): void {
  const opers = [record(SPlayerBagItemOper, { operType, operNum: 0, item: recordOf({ ...piece, num: 1 }) })];
  session.push(CMD_PLAYER_BAG_ITEM_OPER_LIST, record(SPlayerBagItemOperList, { source: SILENT, opers }));
}
/** Takes a certain piece away for good. */
export function dropPiece(session: Session, uid: number): Piece {
  return takePiece(session, uid, isSingle);
}

const isMoney = (id: number): boolean => ItemConfig.getCfg(id)?.type === CURRENCY;
const recordOf = ({ uid, id, num, extra }: Stack): SPlayerItem =>
  record(SPlayerItem, { itemUid: uid, itemId: id, itemNum: num, bagType: BagKey.items, extend: extendOf(extra) });

export function owned(session: Session, id: number): number {
  const state = session.of(bag);
  if (isMoney(id)) return state.money[id] ?? 0;
  return state.stacks.reduce((sum, stack) => sum + (stack.id === id ? stack.num : 0), 0);
}

/** How the client tells of a gain: not at all, in lines that roll by, or else in a window. */
const [SILENT, IN_LINES] = [1, 2];
/** Gives or takes; the client hears of each change. */
function change(session: Session, rewards: readonly Reward[], source: number): void {
  const state = session.of(bag);
  const moneys: SPlayerMoneyOper[] = [];
  const items: SPlayerBagItemOper[] = [];
  let experience = 0;
  for (const { id, count } of rewards) {
    if (id === MoneyId.playerExp) experience += count;
    else if (isMoney(id)) {
      state.money[id] = (state.money[id] ?? 0) + count;
      moneys.push(
        record(SPlayerMoneyOper, {
          operType: count > 0 ? Oper.Add : Oper.Remove,
          operNum: Math.abs(count),
          moneyId: id,
          moneyNum: state.money[id],
        }),
      );
    } else
      items.push(...(isSingle(ItemConfig.getCfg(id)!) ? movePieces(session, id, count) : moveStack(state, id, count)));
  }
  if (moneys.length) session.push(CMD_PLAYER_MONEY_OPER_LIST, record(SPlayerMoneyOperList, { source, opers: moneys }));
  if (items.length)
    session.push(CMD_PLAYER_BAG_ITEM_OPER_LIST, record(SPlayerBagItemOperList, { source, opers: items }));
  for (const { moneyId } of moneys) balances.get(moneyId)?.(session);
  // levels give more experience; telling the balances first would overwrite them with older ones
  if (experience) riseBy(session, experience);
}
/** Adds experience, and gives what each level reached by it brings. */
function riseBy(session: Session, experience: number): void {
  const before = session.player.level;
  gainExp(session, experience);
  for (let level = before + 1; level <= session.player.level; level++)
    change(session, readRewards(levelTable.get(level)?.rewards), SILENT);
}
const limitOf = (id: number): number => ItemConfig.getCfg(id)?.overlay || Number.POSITIVE_INFINITY;
/** Fills stacks up to their limit and begins new ones; what goes is taken from the smallest. */
function moveStack(state: State, id: number, count: number): SPlayerBagItemOper[] {
  const opers: SPlayerBagItemOper[] = [];
  const limit = limitOf(id);
  const known = state.stacks.filter((stack) => stack.id === id).sort((a, b) => a.num - b.num);
  for (let left = count; left; ) {
    const old = left > 0 ? known.find(({ num }) => num < limit) : known.shift();
    if (!old && left < 0) throw new Refusal(NOT_ENOUGH);
    const stack = old ?? { uid: state.next++, id, num: 0 };
    const moved = left > 0 ? Math.min(left, limit - stack.num) : -Math.min(-left, stack.num);
    stack.num += moved;
    left -= moved;
    if (!old) state.stacks.push(stack);
    if (!stack.num) state.stacks = state.stacks.filter((each) => each !== stack);
    const operType = !stack.num ? Oper.Remove : old ? Oper.Set : Oper.Add;
    opers.push(record(SPlayerBagItemOper, { operType, operNum: Math.abs(moved), item: recordOf(stack) }));
  }
  return opers;
}

/** Takes pieces that were never improved first. */
function movePieces(session: Session, id: number, count: number): SPlayerBagItemOper[] {
  const state = session.of(bag);
  const row = ItemConfig.getCfg(id)!;
  const moved: Stack[] = [];
  for (let i = 0; i < count; i++)
    moved.push({ uid: state.next++, id, num: 1, extra: rolls.get(row.type)?.(session, row) });
  state.stacks.push(...moved);
  if (count < 0) {
    const worth = ({ extra }: Stack): number => Number(extra?.level ?? 0);
    const known = state.stacks.filter((stack) => stack.id === id).sort((a, b) => worth(a) - worth(b));
    moved.push(...known.slice(0, -count));
    state.stacks = state.stacks.filter((stack) => !moved.includes(stack));
  }
  const operType = count < 0 ? Oper.Remove : Oper.Add;
  return moved.map((stack) => record(SPlayerBagItemOper, { operType, operNum: 1, item: recordOf(stack) }));
}

/** Whether the bag has cells for what comes; some groups of items have cells of their own. */
export function hasRoom(session: Session, rewards: readonly Reward[]): boolean {
  const { stacks } = session.of(bag);
  const needed = new Map<number, number>();
  for (const { id, count } of rewards) {
    const row = ItemConfig.getCfg(id);
    if (!row || isMoney(id) || row.noTakeSpace) continue;
    const free = stacks.reduce((sum, stack) => sum + (stack.id === id ? Math.max(0, limitOf(id) - stack.num) : 0), 0);
    const more = isSingle(row) ? count : Math.ceil(Math.max(0, count - free) / limitOf(id)) || Number(count > free);
    if (more) needed.set(row.group, (needed.get(row.group) ?? 0) + more);
  }
  return [...needed].every(([group, more]) => {
    const used = stacks.filter(({ id }) => ItemConfig.getCfg(id)?.group === group).length;
    return used + more <= (BagConfig.getBagGroupSize(BagKey.items, group) ?? BagConfig.getBagSize(BagKey.items));
  });
}
/** What finds room by itself: each item once, but one by one the pieces that take a cell each. */
export const apart = (rewards: readonly Reward[]): Reward[] =>
  sumRewards([writeRewards(rewards)]).flatMap(({ id, count }) =>
    limitOf(id) === 1 ? Array<Reward>(count).fill({ id, count: 1 }) : { id, count },
  );
/** Gives all of it, or refuses without room; what was earned comes by `earn` instead. */
export function give(session: Session, rewards: string | readonly Reward[], isSilent = false): void {
  const list = typeof rewards === 'string' ? readRewards(rewards) : rewards;
  if (!hasRoom(session, list)) throw new Refusal('BagFull');
  change(session, list, Number(isSilent));
}
/** For what comes while the player does something else: a window would stand in the way. */
export function giveInPassing(session: Session, rewards: string): void {
  const list = readRewards(rewards);
  if (!hasRoom(session, list)) throw new Refusal('BagFull');
  change(session, list, IN_LINES);
}
/** A present: whole sets of one hero's fragments in it are the hero himself. */
export function present(session: Session, rewards: string | readonly Reward[], isSilent = false): void {
  const list = typeof rewards === 'string' ? readRewards(rewards) : rewards;
  const rest = list.map(({ id, count }) => {
    const row = ItemConfig.getCfg(id);
    if (row?.type !== ItemType.Fragment || row.subtype !== HERO_FRAGMENT) return { id, count };
    const sets = Math.floor(count / row.effectEx);
    if (sets) presentHeroes(session, sets, () => heroOfFragment(session, row));
    return { id, count: count - sets * row.effectEx };
  });
  give(
    session,
    rest.filter(({ count }) => count > 0),
    isSilent,
  );
}
export function canPay(session: Session, cost: string | readonly Reward[]): boolean {
  return (typeof cost === 'string' ? readRewards(cost) : cost).every(({ id, count }) => owned(session, id) >= count);
}
declare module '../family' {
  interface Family<Own, Shared> {
    /** After each cost that the player has paid in the game. */
    spent?(session: Session, cost: readonly Reward[]): void;
  }
}
/** Takes the whole cost, or refuses. */
export function pay(session: Session, cost: string | readonly Reward[]): void {
  const wanted = typeof cost === 'string' ? readRewards(cost) : cost;
  const short = wanted.find(({ id, count }) => owned(session, id) < count);
  if (short) throw new Refusal(NOT_ENOUGH, ItemConfig.getCfg(short.id)?.name);
  change(
    session,
    wanted.map(({ id, count }) => ({ id, count: -count })),
    SILENT,
  );
  for (const family of session.world.families) family.spent?.(session, wanted);
}
