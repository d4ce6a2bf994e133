import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { closesToday, serverMoment } from '#rules/hours';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { ask } from '#ui/views/ask';
import { entryQuestion } from '#widgets/buyEntry';

/** Why the player can't buy another attempt at a boss, or an empty text. */
export function whyNotSold(soldOut: string): string {
  const { price: offer, isSettling } = Cache.guildCopy;
  if (isSettling) return Lang.get('奖励结算中，无法挑战');
  if (!offer) return Lang.get(soldOut);
  return Cache.role.vipLevel < offer.vip ? `vip${Lang.get('达到')}${offer.vip}${Lang.get('方可购买')}` : '';
}
export const usualQuestion = (price: string): string => entryQuestion(price, closesToday(serverMoment()));

/** Offers another attempt to whoever has pressed a boss; `bought` is called when the player has it. */
export function buyAttempt(questionOf = usualQuestion, bought?: () => void): void {
  const price = Cache.guildCopy.price?.diamonds ?? 0;
  const refusal = whyNotSold('进入副本次数不足！');
  if (refusal) notices.roll(refusal);
  else if (MoneyUtil.checkDiamondEnough(price))
    ask(questionOf(MoneyUtil.getPriceText(price)), () => GameProxy.guildCopy.buyGuildCopyNum(bought), {
      isPopup: true,
    });
}
