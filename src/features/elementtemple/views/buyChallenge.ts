import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';

/** Asks whether a further challenge is worth its price; what it was bought for waits until it is there. */
export function buyChallenge(price: number, question: string, bought: () => void): void {
  ask(question, () => {
    if (Cache.role.enoughMoney(MoneyId.diamond, price)) GameProxy.elementTemple.buyChallenge(bought);
    else notices.roll(Lang.get('您的钻石不足'));
  });
}
