import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { GameProxy } from '#net/GameProxy';
import { MoneyId } from '#rules/player/MoneyId';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { buyEntry } from '#widgets/buyEntry';

/** Offers one more match for today. */
export function buyAttempt(usedUp: string, bought: () => void): void {
  const { nextPurchase, sGradeMatchPlayerInfo, isSettling } = Cache.transcendencyGame;
  const { vip, price } = nextPurchase;
  let refusal = '';
  // it would be gone before anybody can fight again
  if (isSettling) refusal = Lang.get('结算中...');
  else if (!sGradeMatchPlayerInfo || sGradeMatchPlayerInfo.challengeBuy <= 0) refusal = Lang.get(usedUp);
  else if (Cache.role.vipLevel < vip) refusal = Lang.get('VIP{0}可购买', vip);
  const question = Lang.get('是否花费{0}{1}购买一次挑战机会?', price, HtmlUtil.addItemImg(MoneyId.diamond));
  buyEntry({ price, refusal, question, buy: () => GameProxy.transcendencyGame.buyChallenge(bought) });
}
