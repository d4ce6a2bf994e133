import { Lang } from '#core/config/Lang';
import { Color } from '#core/values/Color';
import type { ItemData } from '#rules/items/ItemData';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ask } from '#ui/views/ask';

/** Shows what taking an item apart brings, and does it if the player agrees. */
export function askDecompose(heading: string, yields: readonly ItemData[], agreed: () => void): void {
  const links = yields.map(({ id, name, itemAmount, color }) => {
    return `${HtmlUtil.addLink(`${name}X${itemAmount}`, `ITEM=${id}, ${itemAmount}`, Color.getItemColor(color))}，`;
  });
  ask(heading + links.join('') + Lang.get('是否继续？'), agreed);
}
