import { ItemData } from '#rules/items/ItemData';
import { ToolTipManager } from './ToolTipManager';

/** Texts name items in their links: "ITEM=id, amount". */
export function showLinkedItem(target: string): void {
  const [, id, amount] = /^ITEM=(\d+)(?:,\s*(\d+))?/.exec(target) ?? [];
  if (id) ToolTipManager.showByItem(new ItemData(Number(id), Number(amount) || 1));
}
