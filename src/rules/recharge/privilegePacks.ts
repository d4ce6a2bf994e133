import type { RechargePrivilegeShopRow } from '#core/tables/t_recharge_privilege_shop';

export enum PriceKind {
  Money = 1,
  Diamonds,
}
/** What a pack of the privilege shop costs: yuan or diamonds. */
export function priceOf({ priceList: [price] }: RechargePrivilegeShopRow): { kind: PriceKind; amount: number } {
  return price ?? { kind: PriceKind.Money, amount: 0 };
}
