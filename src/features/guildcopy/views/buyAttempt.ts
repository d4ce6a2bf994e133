import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { GameProxy } from '#net/GameProxy';
import { buyEntry } from '#widgets/buyEntry';

/** Offers one more attempt at a boss; what it was bought for waits until it is there. */
export function buyAttempt(soldOut: string, bought?: () => void, questionOf?: (price: number) => string): void {
  const { price: offer } = Cache.guildCopy;
  const price = offer?.diamonds ?? 0;
  let refusal = '';
  if (!offer) refusal = Lang.get(soldOut);
  else if (Cache.role.vipLevel < offer.vip) refusal = `vip${Lang.get('达到')}${offer.vip}${Lang.get('方可购买')}`;
  buyEntry({ price, refusal, question: questionOf?.(price), buy: () => GameProxy.guildCopy.buyGuildCopyNum(bought) });
}
