/** The share that some rows have of the weight of all. */
export function shareOf<T extends { readonly weight: number }>(all: readonly T[], fits: (one: T) => boolean): number {
  const sum = (some: readonly T[]): number => some.reduce((total, { weight }) => total + weight, 0);
  return sum(all.filter(fits)) / (sum(all) || 1);
}
/** A share in percent. One with more than four decimal places is rounded to `decimals`. */
export function percentOf(share: number, decimals: number): string {
  // without what binary fractions add
  const percent = Number((share * 100).toFixed(10));
  const isLong = (String(percent).split('.')[1] ?? '').length > 4;
  return `${isLong ? percent.toFixed(decimals) : percent}%`;
}
