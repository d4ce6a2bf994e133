import { rechargeXuebaTable } from '#core/tables/t_recharge_xueba';
import { timedGiftTable } from '#core/tables/t_timed_gift';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { openOrder, paid, settlePayment } from '../../../sandbox/game/goods/purchases';
import type { SensiblePlayer } from './SensiblePlayer';

/** The package of diamonds that activates both month cards. */
const CARDS = 704;
const CARD_TYPES = [1, 2];
/** The highest price for a pack, in tenths of a yuan. */
const MOST = 300;

function buy(player: SensiblePlayer, payType: PayType, price: number, productId: number): void {
  const { session } = player;
  if (!player.tries('RPC_Recharge_Proxy.async_prepareRecharge', payType, price, 0, productId)) return;
  const order = openOrder(session);
  if (order) session.world.act(() => settlePayment(session, order.id));
  player.ledger.note('Recharge');
}

/** Buys both month cards on the first day. */
export function buyCards(player: SensiblePlayer): void {
  const { price } = RechargeConfig.getCfgByTypeAndId(RechargeRewardType.diamonds, CARDS)!;
  if (!paid(player.session).total) buy(player, PayType.Diamonds, price, CARDS);
  for (const type of CARD_TYPES) player.tries('RPC_MonthCard_Proxy.async_getDayReward', type);
  player.tries('RPC_MonthCard_Proxy.async_getExtraReward');
}
/** Buys the passes and all cheap packs, as often as they are sold. */
export function buyPacks(player: SensiblePlayer): void {
  buyCards(player);
  for (const { product, price } of rechargeXuebaTable.all()) buy(player, PayType.Pass, price * 10, product);
  for (const { id, price } of timedGiftTable.all().toReversed())
    if (price && price <= MOST) buy(player, PayType.TimedGift, price, id);
}
