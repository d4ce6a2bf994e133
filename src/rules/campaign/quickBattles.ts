import { quickHandupTable } from '#core/tables/t_quick_handup';

export enum QuickKind {
  Free = 1,
  Bought,
}
/** The privilege of the shop that brings more of them. */
export const QUICK_PRIVILEGE = 1;
const rows = (isPrivileged: boolean) => {
  const open = quickHandupTable.all().filter(({ who }) => !who || isPrivileged);
  return [QuickKind.Free, QuickKind.Bought].flatMap((kind) => open.filter((row) => row.kind === kind));
};

/** Quick battles of a day. */
export const quickBattles = (kind: QuickKind, isPrivileged: boolean): number =>
  rows(isPrivileged).reduce((sum, row) => sum + (row.kind === kind ? row.count : 0), 0);

/** The price of the next one in diamonds, after so many of the day; undefined when none is left. */
export function quickBattlePrice(used: number, isPrivileged: boolean): number | undefined {
  let left = used;
  for (const { count, price } of rows(isPrivileged)) {
    if (left < count) return price;
    left -= count;
  }
  return undefined;
}
