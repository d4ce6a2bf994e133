import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';

/** Sells one more challenge; `bought` is called when the player has it. */
export function buyChallenge(question: string, price: number, bought: () => void): void {
  ask(question, () => {
    if (Cache.role.enoughMoney(MoneyId.diamond, price)) GameProxy.elementTemple.buyChallenge(bought);
    else notices.roll(Lang.get('您的钻石不足'));
  });
}
