/** The share that some rows have of the weight of all. */
export function shareOf<T extends { readonly weight: number }>(all: readonly T[], fits: (one: T) => boolean): number {
  const sum = (some: readonly T[]): number => some.reduce((total, { weight }) => total + weight, 0);
  return sum(all.filter(fits)) / (sum(all) || 1);
}
