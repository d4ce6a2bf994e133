/*
 * Draws the page of privilege packs from the shop table. The last table row backs the free button,
 * and the rows before it fill the list. Each list entry works out its price, pictures and sold-out
 * state from its row and from the shop info in `Cache.recharge`. A purchase only sends a request:
 * nothing is marked as bought here, and the entries change when the shop info event redraws the
 * list.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type RechargePrivilegeShopRow, rechargePrivilegeShopTable } from '#core/tables/t_recharge_privilege_shop';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { usedFrom } from '#rules/items/usedFrom';
import { PriceKind, priceOf } from '#rules/recharge/privilegePacks';
import type { RechargePrivilegeShopView as Fields, RechargePrivilegeShopItem as ItemFields } from '#ui/fields/Recharge';
import { redDots } from '#ui/hooks/redDots';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';
import { offerDiamonds } from '#widgets/tellShort';

/** The setting that stores that the page was opened. */
const LOOKED_AT = 5;
const SHINE = { effect: 'UI_saoguang_01', scale: 0.85 };
const PAUSE = 700;
/**
 * Indexed by `limitPeriod`, so the order is tied to the table's values: 2 picks the third entry,
 * '每周限购'.
 */
const LIMITS = ['', '每日限购', '每周限购', '每月限购', '永久限购'];

/**
 * The presence of the id counts, not its value, so an entry of 0 still means bought. Before the
 * shop info has arrived the answer is false.
 */
const isBought = (id: number): boolean => {
  const { buyState } = Cache.recharge.sRechargePrivilegeShopInfo ?? {};
  return !!buyState && id in buyState;
};

export class RechargePrivilegeShopItem extends ListRenderer<RechargePrivilegeShopRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_buyPrice.onClick(this, this.onClickBtn);
  }
  override setData(row: RechargePrivilegeShopRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const { kind, amount } = priceOf(row);
    const { title, pack } = row.picturesList[0]!;
    // The privilege item leads the reward list with an amount of 1; a row without one shows just
    // its parsed rewards.
    const privilege = row.privilegeItem ? [new ItemData(row.privilegeItem, 1)] : [];
    view.btn_buyPrice.title = amount + Lang.get(kind === PriceKind.Money ? '元' : '钻石');
    view.loader_title.url = URLManager.getImgUrl(`title${title}.png`, PackNameEnum.Recharge);
    view.loader_pack.url = URLManager.getImgUrl(`gift${pack}.png`, PackNameEnum.Recharge);
    view.txt_desc.text = row.desc;
    view.txt_limitPeriod.text = Lang.get(LIMITS[row.limitPeriod] ?? '');
    view.list_rewards.data = [...privilege, ...RewardUtil.parseConsumeToItemDatas(row.rewards)];
    view.img_soldOutMark.visible = isBought(row.id);
    view.btn_buyPrice.visible = !isBought(row.id);
    // Entries are drawn again after a purchase, so the shine has to be taken off explicitly and
    // not merely left out.
    if (isBought(row.id)) this.benloneList?.ui3dEffect.removeEffect3d(SHINE.effect, this);
    else this.benloneList?.ui3dEffect.addEffect3d2(SHINE.effect, view.btn_buyPrice, this, 0, 0, 0, SHINE.scale);
  }
  private onClickBtn(): void {
    const row = this.getData()!;
    const from = usedFrom(row.privilegeItem);
    if (Cache.role.level >= from) this.buy(row);
    // its days would run out meanwhile
    else ask(Lang.get('这项特权{0}级才用得上，期限却从现在算起，仍要购买吗？', from), () => this.buy(row));
  }
  /**
   * A money row with an amount goes to the payment request, and too few diamonds lead to the
   * offer. A money row with amount 0 fails both tests and takes the diamond request, as the free
   * pack does.
   */
  private buy(row: RechargePrivilegeShopRow): void {
    const { kind, amount } = priceOf(row);
    if (kind === PriceKind.Money && amount) GameProxy.recharge.buyPrivilegeShopGift(row.id);
    else if (kind !== PriceKind.Money && Cache.role.money.diamond < amount) offerDiamonds();
    else GameProxy.recharge.buyPrivilegeShopGiftByDiamond(row.id);
  }
}

/** Packs with lasting privileges, and a free one each day. */
export class RechargePrivilegeShopView extends BaseTabView<Fields> {
  private readonly free = rechargePrivilegeShopTable.all().at(-1)!;
  /**
   * Minus infinity makes the first tap's distance infinite. Starting at 0 would swallow a tap made
   * in the first 700 ms of the page's clock.
   */
  private lastTap = Number.NEGATIVE_INFINITY;

  override initOptUI(): void {
    const { list_packs, btn_freePack } = this.view;
    this.loadBg('privilegeBg.jpg');
    list_packs.animateType = ListAnimation.FlyUp;
    list_packs.data = rechargePrivilegeShopTable.all().slice(0, -1);
    btn_freePack.onClick(this, this.onClickFreeBtn);
    redDots.attach(RedTip.PrivilegeShopFreeGift, btn_freePack);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.RechargePrivilegeShopInfo, this, () => this.view.list_packs.redraw());
  }
  /** The voyage opens the page at its end, where its pack is in sight. */
  override updateAll(data?: { index?: number } | null): void {
    const { list_packs } = this.view;
    list_packs.redraw();
    // rows fly in at the top only
    if (data?.index === 0) list_packs.scrollToView(list_packs.numItems - 1);
    else list_packs.doAnimateShow();
    if (!Cache.setting.getRedPointDone(LOOKED_AT)) Cache.setting.setRedPointDone(LOOKED_AT, true);
  }
  private onClickFreeBtn(): void {
    const now = performance.now();
    const isTooSoon = now - this.lastTap < PAUSE;
    // Stored for refused taps too, so steady tapping stays refused: of taps at 1000, 1500 and 2000
    // only the first passes, and the next needs a gap of at least 700 ms.
    this.lastTap = now;
    if (isTooSoon) return;
    // While the shop info is absent `isBought` would answer false, so that case is tested
    // separately and sends no request.
    if (!Cache.recharge.sRechargePrivilegeShopInfo || isBought(this.free.id)) notices.roll(Lang.get('今日已领取'));
    else GameProxy.recharge.buyPrivilegeShopGiftByDiamond(this.free.id);
  }
}
