/*
 * Sells goods for money and sends a few related requests that need none. A buy method looks up the
 * price row, recharge asks the player, payRecharge checks the age limits and places the order, and
 * openTill opens the payment once the order has been accepted. A row with no price passes without
 * a question and without a payment. The flag isOrdering is shared by everything that goes through
 * payRecharge, so a second order is turned away while one is pending. The requests at the end go
 * straight to the server and leave that flag alone.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Paramas } from '#core/run/Paramas';
import { settings } from '#core/run/settings';
import type { RechargeRewardRow } from '#core/tables/t_recharge_reward';
import { type Refused, whenAnswered } from '#net/calls';
import { requestFail } from '#net/requestFail';
import { NetProxy } from '#protocol/NetProxy';
import { RPC_Recharge_Proxy, RPC_RechargePrivilegeShop_Proxy } from '#protocol/recharge';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemConfig } from '#rules/items/ItemConfig';
import { VA_VUD } from '#rules/player/VA_VUD';
import { PayType } from '#rules/recharge/PayType';
import {
  MapRmbRechargeConfig,
  RechargeConfig,
  RechargeRewardType,
  WeekCardConfig,
} from '#rules/recharge/RechargeConfig';
import { ask } from '#ui/views/ask';
import { forbidsPayment } from './paymentLimits';

/** Details of a purchase beside the product. */
export interface Purchase {
  payType: PayType;
  /** If missing, the product's own number is sent. */
  payParams?: { activeId?: number; productId?: number };
  /** Told how the payment of a test run ends, on `caller`. Real ones are told by pushes. */
  caller?: unknown;
  /**
   * Called without arguments, and only in a test run. A caller that needs the result of a real
   * payment has to listen for the server's push instead.
   */
  fuc?: () => void;
  fail?: (code: number) => void;
}
/**
 * The part of a purchase that tellTestService needs. It never reaches the order itself.
 */
type Told = Pick<Purchase, 'caller' | 'fuc' | 'fail'>;

const PAYMENT = 4;

/** Test runs move no money. On a page for players no link can begin one. */
const isTestRun = (): boolean => !!settings.test && (Framework.isDebug || !!Paramas.getParam('gameIsTest'));
/** The server decides which accounts may do so. */
const tellTestService = (key: string, values: object, { caller, fuc, fail }: Told = {}): void =>
  NetProxy.test.async_test(caller ?? null, fuc ?? null, fail ?? null, key, JSON.stringify(values));

/**
 * Every purchase for money goes through here. The server delivers the goods as a push, even if the page was closed
 * meanwhile.
 */
export class RechargeProxy {
  /**
   * True from just before the order is sent until the payment call has settled. All offers share
   * it because they all end in payRecharge.
   */
  private isOrdering = false;

  /**
   * Asks the player, places the order and opens the payment. The first purchase of a diamond package gives twice as
   * many.
   */
  recharge(row: RechargeRewardRow | undefined, purchase?: Purchase, isFirstRecharge = false): void {
    // Lookups by type, number or id may find nothing, so the buy methods pass their result on
    // unchecked and a missing row ends here without a message.
    if (!row) return;
    const price = MapRmbRechargeConfig.getMapRmbRecharge(row.price);
    const reward = RechargeConfig.getRewards(row);
    const usual = reward?.num ?? 0;
    // With nothing to pay there is nothing to confirm, so the order is placed at once and the
    // first-purchase doubling is not applied.
    if (!price) {
      this.payRecharge(row, usual, purchase);
      return;
    }
    // A row that gives 60 shows 120 on the first purchase. The doubled number is used for the
    // question and the notice only; the order carries no amount of goods.
    const num = isFirstRecharge ? usual * 2 : usual;
    const question = reward
      ? Lang.get('是否支付{0}元获得{1}{2}', price / 10, num, ItemConfig.getCfg(reward.itemId)?.name ?? '')
      : Lang.get('是否支付{0}元', price / 10);
    ask(question, () => this.payRecharge(row, num, purchase), { titleName: Lang.get('充值提示') });
  }

  /** `gold` is how many diamonds the row brings, where it is no `purchase` of something else. */
  payRecharge(row: RechargeRewardRow, gold: number, purchase?: Purchase): void {
    // The age check comes before the flag is set, so a refused player can try a cheaper row
    // straight away.
    const refusal = forbidsPayment(MapRmbRechargeConfig.getMapRmbRecharge(row.price));
    if (refusal) {
      // Over the limit a passing notice is enough, while a missing real name or an age under 8 is
      // shown as a question whose confirmation does nothing.
      if (refusal.isOverLimit) notices.tell(refusal.text);
      else ask(refusal.text, () => {});
      return;
    }
    if (this.isOrdering) {
      notices.roll(Lang.get('请耐心等待服务器响应'));
      return;
    }
    // Set before anything is sent, so that a second press during the wait already meets the check
    // above.
    this.isOrdering = true;
    const { payType = PayType.Diamonds, payParams } = purchase ?? {};
    // The row's own id is used only when payParams is missing as a whole. With { activeId: 7 }
    // alone, productId becomes 0, not the row's id; the black week card orders this way.
    const { activeId = 0, productId = 0 } = payParams ?? { productId: row.id };
    if (row.price && isTestRun()) {
      notices.roll(
        purchase
          ? Lang.get('充值{0}元,请耐心等待服务器响应', row.price / 10)
          : Lang.get('充值{0}钻石,请耐心等待服务器响应', gold),
      );
      tellTestService('recharege', { recharege: row.price });
    }
    // Filled by the order's callback. For a free row it stays undefined, and awaiting it below
    // then ends at once.
    let opening: Promise<void> | undefined;
    whenAnswered(
      () =>
        this.prepareRecharge(payType, row.price, activeId, productId, () => {
          // free products are already delivered with the order
          if (row.price) opening = this.openTill(row, purchase);
        }),
      // the payment belongs to the order placed last, so no other order may come in between
      async () => {
        // Waiting for the payment call as well as for the order keeps the flag up while the
        // payment is being opened.
        await opening;
        this.isOrdering = false;
      },
    );
  }
  /**
   * Runs only after the server has accepted the order, and only for rows with a price. A test run
   * reports the payment to the test service and never reaches h5_pay.
   */
  private async openTill(row: RechargeRewardRow, purchase?: Purchase): Promise<void> {
    if (isTestRun()) {
      tellTestService('invented_pay', { value: row.price }, purchase);
      return;
    }
    // A row without rewards, or with a number of 0, is paid for as one piece.
    const count = RechargeConfig.getRewards(row)?.num || 1;
    // Row prices are in tenths of a yuan and are multiplied by ten here: a row of 60, which is 6
    // yuan, is passed as 600.
    await VA_VUD.instance.h5_pay(row.price * 10, row.name || Lang.get('钻石'), PAYMENT, count);
  }
  /**
   * Only acceptance is handled here, through `ordered`; no handler of its own is given for a
   * refusal.
   */
  prepareRecharge(payType: number, value: number, activeId: number, productId: number, ordered: () => void): void {
    RPC_Recharge_Proxy.async_prepareRecharge(this, ordered, null, payType, value, activeId, productId);
  }

  // ---- offers of the recharge screens

  buyPrivilegeShopGift(id: number): void {
    const row = RechargeConfig.getCfgByTypeAndIndex(RechargeRewardType.privilegeShop, id);
    // A missing row is logged, because recharge would drop it silently.
    if (!row) Framework.logError(Lang.get('特权商店找不到t_recharge_reward表中对应充值信息，id：') + id);
    this.recharge(row, { payType: PayType.PrivilegeShop, payParams: { productId: id } });
  }
  buyBeginnerGift(id: number): void {
    const activeId = Cache.recharge.sRechargeNewbieGiftInfo?.activeId;
    this.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.beginnerGift, id), {
      payType: PayType.BeginnerGift,
      payParams: { activeId, productId: id },
    });
  }
  buySuperDiscountGift(id: number, activeId: number): void {
    this.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.dailyWeekMonthGift, id), {
      payType: PayType.TimedGift,
      payParams: { activeId, productId: id },
    });
  }
  /**
   * Two ids are at work: rechargeId finds the row with the price, while id names the gift and is
   * what the server receives as productId. buyGrowUpGift does the same and shares this pay type.
   */
  buyCustomGift(
    { id, rechargeId }: { id: number; rechargeId: number },
    activeId: number,
    caller?: unknown,
    fuc?: () => void,
    fail?: Purchase['fail'],
  ): void {
    this.recharge(RechargeConfig.getCfgByTypeAndId(RechargeRewardType.customGift, rechargeId), {
      payType: PayType.GrowUpGift,
      payParams: { activeId, productId: id },
      caller,
      fuc,
      fail,
    });
  }
  buyGrowUpGift(
    id: number,
    activeId: number,
    rechargeId: number,
    caller?: unknown,
    fuc?: () => void,
    fail?: Purchase['fail'],
  ): void {
    this.recharge(RechargeConfig.getCfgByTypeAndId(RechargeRewardType.growUpGift, rechargeId), {
      payType: PayType.GrowUpGift,
      payParams: { activeId, productId: id },
      caller,
      fuc,
      fail,
    });
  }
  buyBlackWeekCard(activeId: number, caller?: unknown, fuc?: () => void, fail?: Purchase['fail']): void {
    this.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.blackWeekCard, 1), {
      payType: PayType.BlackWeekCard,
      payParams: { activeId },
      caller,
      fuc,
      fail,
    });
  }
  buyWeekCard(): void {
    // Without payParams the order carries activeId 0 and the id of the recharge row as its
    // product.
    this.recharge(RechargeConfig.getCfgById(WeekCardConfig.getCfgBy()?.rechargeId ?? 0), { payType: PayType.WeekCard });
  }
  buyOneRMBSnapped(): void {
    // Only the first configured offer is sold. If there is none, row is undefined too and recharge
    // does nothing.
    const offer = ActiveTemplateConfig.getCfgByType(ActivityType.Snapped)[0];
    const row = offer && RechargeConfig.getCfgById(offer.rechargeId);
    this.recharge(row, {
      payType: PayType.OneRMBSnapped,
      payParams: { activeId: offer?.activeId, productId: row?.id },
    });
  }

  // ---- without money

  buyVipGift(vipLevel: number): void {
    // Replaces the usual handling of a refusal in order to log it, so it has to call requestFail
    // itself for the player to be told.
    const failed: Refused = (code, text) => {
      LogUtil.info('RechargeProxy async_buyVipGift error');
      requestFail(code, text);
    };
    NetProxy.vip.async_buyVipGift(this, null, failed, vipLevel);
  }
  buyPrivilegeShopGiftByDiamond(id: number): void {
    RPC_RechargePrivilegeShop_Proxy.async_buyPrivilegeByDiamond(this, null, null, id);
  }
  getGrowUpGiftReward(activeId: number, id: number, caller?: unknown, suc?: () => void, fail?: Purchase['fail']): void {
    // The protocol call takes null for what is absent, so missing callbacks are turned from
    // undefined into null.
    NetProxy.active.async_getGrowUpGiftReward(caller ?? null, suc ?? null, fail ?? null, activeId, id);
  }
  chooseCustomGiftReward(activeId: number, id: number, reward1: number, reward2: number): void {
    NetProxy.active.async_chooseCustomGift(this, null, null, activeId, id, reward1, reward2);
  }
}
