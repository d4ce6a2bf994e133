import type { EquipSuitRow } from '#core/tables/t_equip_suit';
import type { ItemRow } from '#core/tables/t_item';
import { ItemConfig } from '#rules/items/ItemConfig';
import { RUNE } from '#rules/items/ItemType';

/** Equipment of this colour or better counts for suits, whichever suit it belongs to. */
const SUIT_COLOR = 5;
type Worn = Pick<ItemRow, 'color' | 'subtype'> & { suit: string | number };

/** The steps that worn equipment reaches. Of several suits the best one counts. */
export function suitSteps(worn: readonly Worn[]): EquipSuitRow[] {
  const good = worn.filter(({ color, subtype }) => color >= SUIT_COLOR && subtype !== RUNE);
  const best = Math.max(...good.map(({ suit }) => Number(suit) || 0));
  return ItemConfig.getSuits(best).filter(({ count }) => count <= good.length);
}
