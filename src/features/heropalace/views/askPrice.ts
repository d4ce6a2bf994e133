/*
 * Deals with the price of a palace action: showPrice displays it beside the player's stock, and
 * askPrice checks that stock before putting the question. The action itself is passed in as a
 * callback and handed to ask.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { GButton } from '#ui/parts/GButton';
import type { GLoader } from '#ui/parts/GLoader';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ask } from '#ui/views/ask';

/** Asks before an action of the palace, since none can be undone; names its price. */
export function askPrice(cost: ItemData, deed: string, agreed: () => void): void {
  // With too few items the question is never put: a notice appears, an event names the lacking
  // item, and agreed isn't called.
  if (!RewardUtil.isEnoughItem(cost)) {
    notices.roll(Lang.get('物品不足'));
    Dispatcher.raise(LocalEventName.CommonItemGet, cost);
    return;
  }
  const black = (text: string): string => HtmlUtil.addColor(text, Color.Black);
  // The amount runs straight into the deed: 5 gives x5 followed by the deed's text.
  const rest = black(`x${cost.itemAmount}${deed}`);
  const question = `${black(Lang.get('是否消耗'))}${HtmlUtil.addItemImg(cost.id)}${cost.getColorString(cost.name)}${rest}`;
  ask(question, agreed);
}
/** Shows the price on the button, and how much of it the player has. */
export function showPrice(cost: ItemData, icon: GLoader, owned: { text: string }, button: GButton, deed: string): void {
  icon.url = cost.getIconRes();
  // This is the stock; the button below carries the price, so an amount of 20 becomes 20 plus the
  // deed.
  owned.text = StringUtil.formatNumber3(ItemUtil.getItemCount(cost.id));
  button.icon = cost.getIconRes();
  button.title = `${cost.itemAmount}${deed}`;
}
