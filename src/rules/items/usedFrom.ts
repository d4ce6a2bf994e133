import { OpenConfig } from '#core/config/OpenConfig';
import { itemGetTable } from '#core/tables/t_item_get';
import { ItemConfig } from './ItemConfig';

/** The level from which on somebody can use an item: that of the screen to which it leads, or of a feature there. */
export function usedFrom(itemId: number): number {
  const { getId = 0, openKey = '' } = ItemConfig.getItemJumpByItemId(itemId) ?? {};
  const [link] = itemGetTable.get(getId)?.linkList ?? [];
  return Math.max(...[link?.module, link?.panel, openKey].map((key) => OpenConfig.levelOf(key ?? '')));
}
