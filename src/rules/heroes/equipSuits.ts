import type { EquipSuitRow } from '#core/tables/t_equip_suit';
import type { ItemRow } from '#core/tables/t_item';
import { ItemConfig } from '#rules/items/ItemConfig';
import { RUNE } from '#rules/items/ItemType';

/** Equipment of this colour or better counts for suits, whichever suit it belongs to. */
export const SUIT_COLOR = 5;

/** What worn equipment gives together. Of several suits the best one counts. */
export function suitBonus(worn: readonly ItemRow[]): EquipSuitRow['attributes'] {
  const good = worn.filter(({ color, subtype }) => color >= SUIT_COLOR && subtype !== RUNE);
  const best = Math.max(...good.map(({ suit }) => Number(suit) || 0));
  const steps = ItemConfig.getSuits(best).filter(({ count }) => count <= good.length);
  return steps.flatMap(({ attributes }) => attributes);
}
