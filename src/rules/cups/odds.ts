/** The rate shown while nobody has bet, in cups whose bets always pay something. */
const OPENING = 1.75;

/** What a backer of each side gets back for a coin, as it is shown and paid. */
export function ratesOf(left: number, right: number, { leastRate = 0 } = {}): [left: string, right: string] {
  if (leastRate && !left && !right) return [OPENING.toFixed(2), OPENING.toFixed(2)];
  const rate = (own: number, other: number): string => Math.max(leastRate, own ? 1 + other / own : 1).toFixed(2);
  const rates: [string, string] = [rate(left, right), rate(right, left)];
  return rates[0] === rates[1] && !leastRate ? ['1.00', '1.00'] : rates;
}
/** What a won bet brings. Hundredths are counted whole, or a fraction too small to see would be added. */
export const gainOf = (stake: number, rate: string): number => (stake * Math.round(Number(rate) * 100)) / 100;
/** Only whole coins can be paid; a part of one counts as one. */
export const payoutOf = (stake: number, rate: string): number => Math.ceil(gainOf(stake, rate));
