import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';

interface Entry {
  price?: number;
  /** The currency, if it isn't diamonds. */
  money?: number;
  /** Why no entry can be bought. */
  refusal?: string;
  /** A question with the price, instead of the usual one. */
  question?: string;
  buy: () => void;
}

/** Entries that were bought and not used are gone at midnight. */
export const forToday = (question: string): string => `${question}<br>${Lang.get('（今日有效）')}`;
export const entryQuestion = (price: string): string => forToday(Lang.get('是否消耗{0}购买一次挑战次数？', price));

/**
 * Sells one more entry for today. The player always sees the price first, and is only sent to buy diamonds if an entry
 * is for sale.
 */
export function buyEntry({ price = 0, money = MoneyId.diamond, refusal, question, buy }: Entry): void {
  if (refusal) notices.roll(refusal);
  else if (MoneyUtil.canPay(money, price)) ask(question ?? entryQuestion(MoneyUtil.getPriceText(price, money)), buy);
}
