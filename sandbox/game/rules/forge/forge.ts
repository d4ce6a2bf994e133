/*
 * Makes equipment from lesser equipment, and sells, buys back or dissolves items. Forging first
 * works out the net change over all the wanted recipes and touches the bag after every check has
 * passed, then records the result and reports the deeds. Selling and buying back share one price
 * check, and a tally of sold items limits what can be bought back. That tally and the latest
 * forges are the state kept here.
 */
import { compoundTable } from '#core/tables/t_compound';
import type { ItemRow } from '#core/tables/t_item';
import { record } from '#net/records';
import { CMD_PLAYER_COMPOUND_INFO, SPlayerCompound, SPlayerCompounds } from '#protocol/shop';
import { MONENG } from '#rules/heroes/mayWear';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType, RUNE } from '#rules/items/ItemType';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../../family';
import { dropPiece, give, isSingle, owned, pay, stackOf } from '../../goods/bag';
import type { Session } from '../../Session';

/**
 * Holds net amounts: coins appear among what was consumed, and goods made and used up within the
 * same forge appear on neither side.
 */
interface Forging {
  consumes: Record<number, number>;
  outputItems: Record<number, number>;
  updateTime: number;
}
interface State {
  /** Past forges, the newest last. */
  past: Forging[];
  /** What was sold and not bought back, by item. */
  sold: Record<number, number>;
}

const MOST_RECORDS = 50;

function priced(row: ItemRow | undefined): ItemRow {
  // for single pieces these columns hold the cost of working on them, not a price
  if (!row?.sellMoneyId || !row.sellMoneyNum || isSingle(row)) throw new Refusal('ItemCannotSell', row?.name);
  return row;
}
function sell(session: Session, id: number, count: number): void {
  const row = priced(ItemConfig.getCfg(id));
  if (count <= 0) throw new Refusal('NotEnoughItem', row.name);
  pay(session, [{ id, count }]);
  give(session, [{ id: row.sellMoneyId, count: row.sellMoneyNum * count }]);
}
const sellStacks = (session: Session, uids: readonly number[]): void => {
  // A uid sent twice counts once, so [7, 7, 9] sells two cells.
  const stacks = [...new Set(uids)].map((uid) => stackOf(session, uid).stack);
  for (const { id, num } of stacks) sell(session, id, num);
};

/** Equipment is made of lesser equipment; what isn't needed is sold or taken apart. */
export const forge: Family<State> = {
  name: 'forge',
  start: () => ({ past: [], sold: {} }),
  data: [
    tell(CMD_PLAYER_COMPOUND_INFO, (session) =>
      record(SPlayerCompounds, {
        historyList: session.of(forge).past.map((forging) => record(SPlayerCompound, forging)),
      }),
    ),
  ],
  calls: {
    'RPC_Shop_Proxy.async_compound': (session, wanted) => {
      // Net change by item id, negative for what is spent. Nothing leaves the bag while this is
      // being filled.
      const change = new Map<number, number>();
      const add = (id: number, count: number): void => void change.set(id, (change.get(id) ?? 0) + count);
      const made: [color: number, count: number][] = [];
      // Wanted recipes not dealt with yet. Whatever the loop skips, such as runes or unknown keys,
      // keeps this above zero and ends in a refusal.
      let left = Object.values(wanted).filter((count) => count > 0).length;
      // later recipes use what earlier ones have made
      for (const { key, output, input, coins } of compoundTable.all()) {
        const count = wanted[key] ?? 0;
        const row = ItemConfig.getCfg(output);
        if (count <= 0 || row?.type !== ItemType.Equipment || row.subtype >= RUNE) continue;
        const [material] = readRewards(input);
        if (!material) throw new Refusal('RecipeMissing', row.name);
        add(material.id, -material.count * count);
        // Looks at the bag together with the change so far, so goods made earlier in the loop
        // count: with none owned, +2 made and -2 needed gives 0, which is enough.
        if (owned(session, material.id) + change.get(material.id)! < 0)
          throw new Refusal('NotEnoughItem', ItemConfig.getCfg(material.id)?.name);
        add(MoneyId.coin, -coins * count);
        add(output, count);
        made.push([row.color, count]);
        left--;
      }
      if (left || !made.length) throw new Refusal('RecipeMissing');
      // Coins are checked once, after the costs of all recipes have been added up.
      if (owned(session, MoneyId.coin) + (change.get(MoneyId.coin) ?? 0) < 0)
        throw new Refusal('NotEnoughMoney', ItemConfig.getCfg(MoneyId.coin)?.name);
      // Amounts that cancel out to zero fall out of both lists, so `pay` is never asked for goods
      // that exist only in between.
      const spent = [...change].filter(([, count]) => count < 0).map(([id, count]) => ({ id, count: -count }));
      const gained = [...change].filter(([, count]) => count > 0).map(([id, count]) => ({ id, count }));
      pay(session, spent);
      give(session, gained);
      const amounts = (list: typeof spent): Record<number, number> =>
        Object.fromEntries(list.map(({ id, count }) => [id, count]));
      const state = session.of(forge);
      const forging = { consumes: amounts(spent), outputItems: amounts(gained), updateTime: session.now };
      // The newest stands last, so cutting from the end drops the oldest once there are more than
      // fifty.
      state.past = [...state.past, forging].slice(-MOST_RECORDS);
      // Uses the counts per recipe and not the net change, so pieces used up by a later recipe are
      // reported as forged too.
      for (const [color, count] of made) {
        session.report(Deed.ForgedColor, color, count);
        session.report(Deed.Forged, 0, count);
      }
    },
    'RPC_Shop_Proxy.async_recycle': (session, items) => {
      for (const [uid, count] of Object.entries(items)) {
        const { stack, row } = stackOf(session, Number(uid));
        // weapons that have grown are recast first
        const isFresh =
          row.type === ItemType.Equipment && row.subtype === MONENG.slot && Number(stack.extra?.level ?? 1) <= 1;
        if (!row.decomposes || (isSingle(row) && !isFresh)) throw new Refusal('ItemCannotSell', row.name);
        // the page counts all of a kind, which may fill several cells
        const most = isFresh ? 1 : owned(session, stack.id);
        if (count <= 0 || count > most) throw new Refusal('NotEnoughItem', row.name);
        // A single piece is removed by its uid, as others with the same id may differ from it.
        // Stackable goods are paid by item id, which can draw on several cells.
        if (isFresh) dropPiece(session, stack.uid);
        else pay(session, [{ id: stack.id, count }]);
        give(
          session,
          readRewards(row.decomposes).map((part) => ({ id: part.id, count: part.count * count })),
        );
      }
    },
    'RPC_Shop_Proxy.async_sellItem': (session, items) => {
      const { sold } = session.of(forge);
      for (const [key, count] of Object.entries(items)) {
        const id = Number(key);
        // Comes before the tally, so a refused sale doesn't raise what can be bought back.
        sell(session, id, count);
        // Sales through the other two selling calls don't enter this tally and can't be bought
        // back.
        sold[id] = (sold[id] ?? 0) + count;
      }
    },
    'RPC_Shop_Proxy.async_buyItemDirec': (session, id, count) => {
      const { sold } = session.of(forge);
      const row = priced(ItemConfig.getCfg(id));
      if (count <= 0 || count > (sold[id] ?? 0)) throw new Refusal('NotEnoughItem', row.name);
      pay(session, [{ id: row.sellMoneyId, count: row.sellMoneyNum * count }]);
      // Lowered with each purchase: after three sold and two bought back, one more is allowed.
      sold[id]! -= count;
      give(session, [{ id, count }], true);
    },
    'RPC_Equip_Proxy.async_sellEquip': (session, id, count) => sell(session, id, count),
    'RPC_Bag_Proxy.async_sell': (session, _isBuy, uids) => sellStacks(session, uids),
  },
};
