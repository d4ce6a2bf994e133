import { OpenConfig } from '#core/config/OpenConfig';
import { itemGetTable } from '#core/tables/t_item_get';
import { ItemConfig } from './ItemConfig';

/** The level from which on somebody can use an item: that of the screen to which it leads. */
export function usedFrom(itemId: number): number {
  const { getId = 0 } = ItemConfig.getItemJumpByItemId(itemId) ?? {};
  const [link] = itemGetTable.get(getId)?.linkList ?? [];
  return Math.max(OpenConfig.levelOf(link?.module ?? ''), OpenConfig.levelOf(link?.panel ?? ''));
}
