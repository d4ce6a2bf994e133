/*
 * Rolls skills and attributes for runes and lets players recast, smelt and break them down. A
 * recast goes through work, which finds the piece in the bag or on a hero; the new roll waits in
 * the piece's extra beside the valid one until a save moves it over. Smelting takes runes of one
 * colour, earns points whether or not it succeeds, and those points buy a rune one colour above
 * what can be smelted. Runes in the two rune slots lend their hero the valid skills, not the
 * waiting ones.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { compoundTable } from '#core/tables/t_compound';
import { constTable } from '#core/tables/t_const';
import type { ItemRow } from '#core/tables/t_item';
import { skillTable } from '#core/tables/t_skill';
import { RUNE_LEFT, RUNE_RIGHT } from '#rules/heroes/mayWear';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType, RED, RUNE } from '#rules/items/ItemType';
import { readRewards } from '#rules/items/rewardText';
import { SMELTING_CHANCE } from '#rules/items/smelting';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal } from '../../family';
import { dropPiece, give, pay, pieceOf, rolls, tellPiece } from '../../goods/bag';
import { heroChanged, heroOf, type Piece, tellPower } from '../../people/heroes';
import type { Session } from '../../Session';
import { tellWorn } from '../hero/equip';

/**
 * Attribute group, then attribute code, then value.
 */
type Values = Record<number, Record<number, number>>;
interface Rolled {
  sk: number[];
  atr: { attr: Values };
}
interface RuneExtra extends Partial<Rolled> {
  /** What the last recast rolled, until it is taken or rolled anew. */
  psk?: number[];
  /**
   * Attributes of the same roll as psk; both are set and cleared together.
   */
  patr?: { attr: Values };
  /** Recasts since the last lucky one. */
  rc?: number;
}

/** Skills of runes by their number, each in three levels. */
const SKILLS = 210;
const BEST = 3;
/** Of a hundred: the first and second level of a skill. */
const LEVELS = [75, 96];
/** Critical, hit and dodge rate: a red rune has one of them besides. */
const RATES = [5, 9, 10];
/** Smelting points for a try, by colour. */
const POINTS_FOR: Record<number, number> = { 2: 2, 3: 5, 4: 12, 5: 30 };

const isRune = (row: ItemRow): boolean => row.type === ItemType.Equipment && row.subtype === RUNE;
/**
 * session.roll(n) serves as an index here: a whole number from 0 to n - 1.
 */
const pick = <T>(session: Session, from: readonly T[]): T => from[session.roll(from.length)]!;

/** A lucky roll always gives one skill of the highest level. */
function roll(session: Session, row: ItemRow, isLucky = false): Rolled {
  const [group = 0, code = 1, value = 0] = row.attributes[0] ?? [];
  // The main value varies between 80 and 120 percent: a base of 50 gives 40 to 60. However small
  // the base, at least 1 remains.
  const attr: Values = { [group]: { [code]: Math.max(1, Math.round((value * (80 + session.roll(41))) / 100)) } };
  if (row.color >= RED) {
    const rates = attr[group + 1] ?? {};
    // The extra rate lies between 100 and 400 and goes into the group after the main one.
    attr[group + 1] = { ...rates, [pick(session, RATES)]: 100 + session.roll(301) };
  }
  // Several rows can share a series, so the Set keeps one of each. Series 210000 to 210999 are
  // those of runes.
  const lines = [...new Set(skillTable.all().map(({ series }) => series))].filter(
    (series) => Math.floor(series / 1000) === SKILLS,
  );
  const sk = Array.from({ length: row.color <= 3 ? 1 : 2 }, (_, i) => {
    // splice takes the drawn line out of the pool, so the second skill can't repeat the first.
    const [line = 0] = lines.splice(session.roll(lines.length), 1);
    const chance = session.roll(100);
    // Rolls 0 to 74 pass no threshold and give level 1, 75 to 95 give level 2, 96 to 99 level 3. A
    // roll of 80 thus yields line + 1.
    const level = isLucky && !i ? BEST : 1 + LEVELS.filter((least) => chance >= least).length;
    return line + level - 1;
  });
  return { sk, atr: { attr } };
}
// Registered for equipment as a whole, so pieces that aren't runes must get undefined here.
rolls.set(ItemType.Equipment, (session, row) => (isRune(row) ? { ...roll(session, row) } : undefined));

const recastsUntilLuck = (color: number): number => ConstConfig.getMapValue('RuneRecast', color);

/** Changes a rune where it is: in the bag or on its hero. */
function work(session: Session, uid: number, roleId: number, change: (extra: RuneExtra, row: ItemRow) => void): Piece {
  const hero = roleId ? heroOf(session, roleId) : undefined;
  const worn = [RUNE_LEFT.slot, RUNE_RIGHT.slot].map((slot) => hero?.worn?.[slot]);
  const rune = hero ? worn.find((each) => each?.uid === uid) : pieceOf(session, uid);
  const row = rune && ItemConfig.getCfg(rune.id);
  if (!row || !isRune(row)) throw new Refusal('BadParameter');
  // The change works on a copy: a refusal thrown inside it leaves the piece's extra as it was.
  const extra = { ...rune.extra } as RuneExtra;
  change(extra, row);
  rune.extra = { ...extra };
  if (hero) {
    tellWorn(session, hero, rune, 3);
    heroChanged(session, hero);
    tellPower(session);
  } else tellPiece(session, rune);
  return rune;
}

/** Runes: what they roll, recasts, smelting. */
export const runes: Family<object> = {
  name: 'runes',
  start: () => ({}),
  skills: (_, { worn }) =>
    [RUNE_LEFT.slot, RUNE_RIGHT.slot].flatMap((slot) => (worn?.[slot]?.extra as RuneExtra | undefined)?.sk ?? []),
  calls: {
    'RPC_Equip_Proxy.async_recastRune': (session, uid, roleId) => {
      const { extra } = work(session, uid, roleId, (rune, row) => {
        pay(session, [
          { id: MoneyId.coin, count: row.effect },
          { id: row.sellMoneyId, count: row.effectEx },
        ]);
        const needed = recastsUntilLuck(row.color);
        // If 10 are needed, ten recasts bring rc to 10, the eleventh is lucky and rc starts again
        // at 0. A need of 0 switches luck off.
        const isLucky = needed > 0 && (rune.rc ?? 0) >= needed;
        const { sk, atr } = roll(session, row, isLucky);
        // Overwrites a roll that was never taken; sk and atr stay valid meanwhile.
        Object.assign(rune, { psk: sk, patr: atr, rc: isLucky ? 0 : (rune.rc ?? 0) + 1 });
      });
      const { rc = 0, psk = [], patr } = extra as RuneExtra;
      return [rc, psk, patr?.attr ?? {}];
    },
    'RPC_Equip_Proxy.async_saveRecastRune': (session, uid, roleId) => {
      const { extra } = work(session, uid, roleId, (rune) => {
        if (!rune.psk || !rune.patr) throw new Refusal('BadParameter');
        Object.assign(rune, { sk: rune.psk, atr: rune.patr });
        // With the waiting roll gone, a second save is refused. rc stays, so saving costs no
        // progress towards luck.
        delete rune.psk;
        delete rune.patr;
      });
      const { rc = 0, sk = [], atr } = extra as RuneExtra;
      return [rc, sk, atr?.attr ?? {}];
    },
    'RPC_Equip_Proxy.async_compoundRune': (session, uids) => {
      // Without the Set, one rune sent twice would count as two.
      const put = [...new Set(uids)].map((uid) => ItemConfig.getCfg(pieceOf(session, uid).id)!);
      const [first] = put;
      // The first rune alone picks the recipe; the others need only share its colour.
      const recipe = compoundTable.all().find(({ input }) => readRewards(input)[0]?.id === first?.id);
      const most = constTable.get('RongLianRune')?.value2 ?? 0;
      const chance = SMELTING_CHANCE[put.length];
      if (!first || !chance || put.some((row) => !isRune(row) || row.color !== first.color || row.color > most))
        throw new Refusal('BadParameter');
      if (!recipe) throw new Refusal('RecipeMissing');
      // Due whatever the outcome: coins for each rune put in, points by colour alone. At 100
      // coins, three runes cost 300.
      pay(session, [{ id: MoneyId.coin, count: recipe.coins * put.length }]);
      give(session, [{ id: MoneyId.smelting, count: POINTS_FOR[first.color] ?? 0 }], true);
      session.report(Deed.RuneMelted);
      // A failed try ends here and the runes stay. With a chance of 60, rolls 0 to 59 succeed.
      if (session.roll(100) >= chance) return [false];
      for (const uid of new Set(uids)) dropPiece(session, uid);
      give(session, [{ id: recipe.output, count: 1 }]);
      return [true];
    },
    'RPC_Equip_Proxy.async_getRuneByRongLian': (session) => {
      const { value = 0, value2 = 0 } = constTable.get('RongLianRune') ?? {};
      // value2 is the highest colour smelting accepts; if it is 4, the gift has colour 5.
      const gift = ItemConfig.getItemsByParam(ItemType.Equipment, RUNE, { color: value2 + 1 })[0];
      if (!gift || !value) throw new Refusal('BadParameter');
      pay(session, [{ id: MoneyId.smelting, count: value }]);
      give(session, [{ id: gift.id, count: 1 }]);
    },
    'RPC_Equip_Proxy.async_decomposeRune': (session, uids) => {
      const gone = [...new Set(uids)].map((uid) => ItemConfig.getCfg(pieceOf(session, uid).id)!);
      if (!gone.every(isRune)) throw new Refusal('BadParameter');
      // All pieces were checked before the first is dropped, so a refused call destroys none.
      for (const uid of new Set(uids)) dropPiece(session, uid);
      give(session, gone.map(({ decomposes }) => decomposes).join('&'));
    },
  },
};
