/** Kinds of tiers in `t_first_recharge`. */
export enum FirstRecharge {
  /** Counts what was paid today. */
  Day = 1,
  /** Counts all that was ever paid, and pays on several days. */
  Super = 2,
}
