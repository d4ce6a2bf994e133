import type { RechargePrivilegeShopRow } from '#core/tables/t_recharge_privilege_shop';

export enum PriceKind {
  Money = 1,
  Diamonds,
}
/** What a pack of the privilege shop costs: yuan or diamonds. */
export function priceOf({ price }: RechargePrivilegeShopRow): { kind: PriceKind; amount: number } {
  const [kind = PriceKind.Money, amount = 0] = price.split('#').map(Number);
  return { kind, amount };
}
