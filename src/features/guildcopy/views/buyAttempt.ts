import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { MoneyId } from '#rules/player/MoneyId';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ask } from '#ui/views/ask';
import { hasDiamonds } from '#widgets/hasDiamonds';

export const DIAMOND = HtmlUtil.addItemImg(MoneyId.diamond);

/** What the next attempt costs, if the player may have it; else the reason is told. */
export function priceFor(soldOut: string): number | undefined {
  const { price } = Cache.guildCopy;
  if (!price) notices.roll(Lang.get(soldOut));
  else if (Cache.role.vipLevel < price.vip) notices.roll(`vip${Lang.get('达到')}${price.vip}${Lang.get('方可购买')}`);
  else if (hasDiamonds(price.diamonds)) return price.diamonds;
  return undefined;
}
export function askToBuy(soldOut: string): void {
  const price = priceFor(soldOut);
  if (price === undefined) return;
  ask(`${Lang.get('是否消耗')}${DIAMOND}${price}${Lang.get('购买一次挑战次数？')}`, () =>
    GameProxy.guildCopy.buyGuildCopyNum(),
  );
}
