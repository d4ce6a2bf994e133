/** Ids of the balances that more than one place knows. */
export const MoneyId = {
  diamond: 110010001,
  heroExp: 110020001,
  coin: 110030001,
  friendship: 110050001,
  smelting: 110080001,
  medalExp: 110100001,
  vipExp: 110110001,
  ladder: 110250001,
  playerExp: 120010001,
} as const;
