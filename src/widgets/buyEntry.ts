import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';

interface Entry {
  price?: number;
  /** What is paid with, where it isn't diamonds. */
  money?: number;
  /** Why none is for sale. */
  refusal?: string;
  /** With the price in it; in place of the usual question. */
  question?: string;
  buy: () => void;
}

/** One more entry of today: nobody pays a price that he hasn't seen, or is sent for diamonds where none is for sale. */
export function buyEntry({ price = 0, money = MoneyId.diamond, refusal, question, buy }: Entry): void {
  const usual = (): string => Lang.get('是否消耗{0}购买一次挑战次数？', MoneyUtil.getPriceText(price, money));
  if (refusal) notices.roll(refusal);
  else if (ItemUtil.isEnough(money, price, true)) ask(question ?? usual(), buy);
}
