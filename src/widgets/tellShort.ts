import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ItemConfig } from '#rules/items/ItemConfig';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';
import { toRecharge } from './toRecharge';

/** Tells what is missing; diamonds can be bought. */
export function tellShort(itemId: number, back?: () => void): void {
  const item = ItemConfig.getCfg(itemId);
  if (itemId === MoneyId.diamond) {
    const question = Lang.get('您的{0}不足，是否前往充值?', item?.name);
    ask(question, () => toRecharge(back), { yesLabel: Lang.get('前往') });
    return;
  }
  notices.roll(Lang.get('你的{0}不足', item?.name));
}

/** Asks in the words of those who sell time or coins for diamonds. Most repeat what is missing to whoever buys none. */
export function offerDiamonds({ repeats = true } = {}): void {
  ask(Lang.get('您的钻石不足，是否前往充值？'), () => toRecharge(), {
    yesLabel: Lang.get('立即前往'),
    noLabel: Lang.get('暂不需要'),
    no: () => repeats && notices.roll(Lang.get('钻石不足')),
  });
}
