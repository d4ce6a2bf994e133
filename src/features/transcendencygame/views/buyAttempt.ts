/*
 * Sells an extra match for diamonds. It first looks for a reason to refuse and shows only the
 * first one found; otherwise it asks the player and sends the purchase after he agrees. The caller
 * supplies the text for a used-up limit and the callback handed on with the request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { RECKONS } from '#rules/hours';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ask } from '#ui/views/ask';
import { forToday } from '#widgets/buyEntry';

/** Offers one more match for today. */
export function buyAttempt(usedUp: string, bought: () => void): void {
  const { nextPurchase, sGradeMatchPlayerInfo, isSettling } = Cache.transcendencyGame;
  const { vip, price } = nextPurchase;
  let refusal = '';
  // Missing player info is refused like a used-up limit.
  if (!sGradeMatchPlayerInfo || sGradeMatchPlayerInfo.challengeBuy <= 0) refusal = Lang.get(usedUp);
  else if (Cache.role.vipLevel < vip) refusal = Lang.get('VIP{0}可购买', vip);
  // it would be gone before anybody can fight again
  else if (isSettling) refusal = Lang.get('结算中...');
  const text = Lang.get('是否花费{0}{1}购买一次挑战机会?', price, HtmlUtil.addItemImg(MoneyId.diamond));
  if (refusal) {
    notices.roll(refusal);
    return;
  }
  ask(forToday(text, RECKONS), () => {
    // Checked on agreement, as the diamonds may have changed while the question stood open.
    if (MoneyUtil.checkDiamondEnough(price, false)) GameProxy.transcendencyGame.buyChallenge(bought);
    else notices.roll(Lang.get('钻石不足'));
  });
}
