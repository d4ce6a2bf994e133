import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';

const DIAMOND = "<img src='ui://Common/money_1'/>";

/** Asks for the price of one more match today. */
export function buyAttempt(usedUp: string, bought: () => void): void {
  const { nextPurchase, sGradeMatchPlayerInfo } = Cache.transcendencyGame;
  const { vip, price } = nextPurchase;
  const pay = (): void => {
    if (ItemUtil.isEnough(MoneyId.diamond, price)) GameProxy.transcendencyGame.buyChallenge(bought);
    else notices.roll(Lang.get('钻石不足'));
  };
  if (!sGradeMatchPlayerInfo || sGradeMatchPlayerInfo.challengeBuy <= 0) notices.roll(Lang.get(usedUp));
  else if (Cache.role.vipLevel < vip) notices.roll(Lang.get('VIP{0}可购买', vip));
  else ask(Lang.get('是否花费{0}{1}购买一次挑战机会?', price, DIAMOND), pay);
}
