import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ask } from '#ui/views/ask';

interface Entry {
  /** In diamonds. */
  price?: number;
  /** Why no entry can be bought. */
  refusal?: string;
  /** Names the price. */
  question: string;
  buy: () => void;
}

/** Entries that were bought and not used are gone at midnight, or at the hour at which the fights of the day end. */
export function forToday(question: string, closes = 24): string {
  const until = closes < 24 ? Lang.get('（今日{0}点前有效）', closes) : Lang.get('（今日有效）');
  return `${question}<br>${until}`;
}
export const entryQuestion = (price: string, closes?: number): string =>
  forToday(Lang.get('是否消耗{0}购买一次挑战次数？', price), closes);

/**
 * Sells one more entry for today. The player always sees the price first, and is only sent to buy diamonds if an entry
 * is for sale.
 */
export function buyEntry({ price = 0, refusal, question, buy }: Entry): void {
  if (refusal) notices.roll(refusal);
  else if (MoneyUtil.canPay(MoneyId.diamond, price)) ask(question, buy);
}
