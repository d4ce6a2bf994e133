import { heroTable } from '#core/tables/t_hero';
import type { ItemRow } from '#core/tables/t_item';
import { ItemType, RUNE } from '#rules/items/ItemType';

export const RUNE_LEFT = { slot: 5, level: 100 };
export const RUNE_RIGHT = { slot: 6, star: 7 };
export const MONENG = { slot: 7, star: 6 };
/** Heroes wear god equipment from this star on. */
export const GOD_STAR = 6;

interface Wearer {
  heroId: number;
  level: number;
  star: number;
}
type Piece = Pick<ItemRow, 'type' | 'subtype' | 'effect'>;

/** Whether a weapon fits a hero: some heroes have one of their own, some can also use the general one. */
export function isWeaponOf(heroId: number, { effect }: Pick<Piece, 'effect'>): boolean {
  const rule = heroTable.get(heroId)?.moNengRule;
  return !!rule && (effect === heroId || (rule === 1 && !effect));
}
/** Whether a slot of a hero takes a piece. */
export function mayWear(hero: Wearer, slot: number, piece: Piece): boolean {
  if (piece.type !== ItemType.Equipment) return false;
  if (slot === RUNE_LEFT.slot) return piece.subtype === RUNE && hero.level >= RUNE_LEFT.level;
  if (slot === RUNE_RIGHT.slot) return piece.subtype === RUNE && hero.star >= RUNE_RIGHT.star;
  if (slot === MONENG.slot)
    return piece.subtype === MONENG.slot && hero.star >= MONENG.star && isWeaponOf(hero.heroId, piece);
  return piece.subtype === slot;
}
