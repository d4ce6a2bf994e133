import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { GameProxy } from '#net/GameProxy';
import { buyEntry } from '#widgets/buyEntry';

/** Offers another attempt at a boss; `bought` is called when the player has it. */
export function buyAttempt(soldOut: string, bought?: () => void, questionOf?: (price: number) => string): void {
  const { price: offer } = Cache.guildCopy;
  const price = offer?.diamonds ?? 0;
  let refusal = '';
  if (Cache.guildCopy.isSettling) refusal = Lang.get('奖励结算中，无法挑战');
  else if (!offer) refusal = Lang.get(soldOut);
  else if (Cache.role.vipLevel < offer.vip) refusal = `vip${Lang.get('达到')}${offer.vip}${Lang.get('方可购买')}`;
  buyEntry({ price, refusal, question: questionOf?.(price), buy: () => GameProxy.guildCopy.buyGuildCopyNum(bought) });
}
