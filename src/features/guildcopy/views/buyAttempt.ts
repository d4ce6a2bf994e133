import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { GameProxy } from '#net/GameProxy';
import { buyEntry } from '#widgets/buyEntry';

/** Why the player can't buy another attempt at a boss, or an empty text. */
export function whyNotSold(soldOut: string): string {
  const { price: offer } = Cache.guildCopy;
  if (!offer) return Lang.get(soldOut);
  return Cache.role.vipLevel < offer.vip ? `vip${Lang.get('达到')}${offer.vip}${Lang.get('方可购买')}` : '';
}
/** Offers another attempt at a boss; `bought` is called when the player has it. */
export function buyAttempt(bought?: () => void, questionOf?: (price: number) => string): void {
  const price = Cache.guildCopy.price?.diamonds ?? 0;
  const refusal = whyNotSold('进入副本次数不足！');
  buyEntry({ price, refusal, question: questionOf?.(price), buy: () => GameProxy.guildCopy.buyGuildCopyNum(bought) });
}
