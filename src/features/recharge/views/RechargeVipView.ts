/*
 * Shows what a chosen VIP level offers and sells that level's gift. Opening the page marks reached
 * levels, fills the level list and selects the player's own level; a click then moves the
 * highlight and redraws the details. The index in the level list serves as the level itself
 * throughout, so the list has to start at level 0 without gaps. Red dots come from marks in
 * `Cache.recharge`, which the page writes and the list entries read. The button of the supreme
 * card runs beside this, on its own status and event.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { EPrivilege, VipConfig, type VipPrivilege, vipGiftOf } from '#rules/recharge/VipConfig';
import { MonthCardStatus, SUPREME_CARD, vipRewardsOf } from '#rules/welfare/monthCards';
import type {
  RechargeVipView as Fields,
  VipLevelItem as LevelFields,
  VipPrivilegeTextItem as TextFields,
} from '#ui/fields/Recharge';
import { redDots } from '#ui/hooks/redDots';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { showVip } from './RechargeRechargeView';

const CHOSEN = { effect: 'UI_bqsg_01', scale: { wide: 1.1, high: 1.15 } };
const UNREACHED = '#9ca9c0';
/** The setting that stores that the page was opened. */
const LOOKED_AT = 8;
/**
 * A level without a mark has no entry at all. `updateVipItemRed` fills only such gaps, so a level
 * that is `Seen` doesn't become `New` again.
 */
enum Mark {
  New = 1,
  Seen,
}

export class VipLevelItem extends ListRenderer<{ up: number; down: string }, LevelFields> {
  override setData(entry: { up: number; down: string }): void {
    super.setData(entry);
    if (!entry) return;
    const { titleup, titledown } = this.view;
    titleup.text = `VIP${entry.up}`;
    titledown.text = entry.down === '0' ? '' : entry.down;
    this.showMark();
  }
  /**
   * Kept apart from `setData` so that a new selection or level can refresh colour and dot without
   * handing out data again. The entry must have received its data before.
   */
  showMark(): void {
    const { up } = this.getData()!;
    const isReached = Cache.role.vipLevel >= up;
    // Grey is left for levels that are neither reached nor selected: for a player of level 3,
    // entry 5 is grey until it is chosen.
    const color = isReached || this.selected ? Color.White : UNREACHED;
    this.view.titleup.color = color;
    this.view.titledown.color = color;
    RedTipUtil.setCompRedTip(this, isReached && Cache.recharge.vipLevelItemRed[up] === Mark.New);
  }
}
export class VipPrivilegeTextItem extends ListRenderer<VipPrivilege, TextFields> {
  override setData(entry: VipPrivilege): void {
    super.setData(entry);
    if (!entry) return;
    const { vipData, showLv } = entry;
    const { type, desc } = vipData;
    // An '&' in the description marks the place of the number. Without one `after` stays undefined
    // and the text is shown as it stands.
    const [before = '', after] = desc.split('&');
    // Shows the gain over level 0: with 2 times at level 0 and 6 at level 5, level 5 reads 4.
    // Level 0 itself shows its full 2.
    const more = VipConfig.getTimesByTypeLv(type, showLv) - (showLv ? VipConfig.getTimesByTypeLv(type, 0) : 0);
    this.view.txt_privilege.text = after === undefined ? before : before + HtmlUtil.color(more, Color.Color_12) + after;
    this.view.png_xin.visible = Cache.recharge.getIsNewPrivilegeDec(type, showLv);
  }
}

/** The benefits of each VIP level, its gift, and the daily reward of the supreme card. */
export class RechargeVipView extends BaseTabView<Fields> {
  private get level(): number {
    // With nothing selected the index is -1, which is read as level 0.
    return Math.max(0, this.view.list_vipLevel.selectedIndex);
  }
  /**
   * Asked anew at each use, so the button's look and its click both go by the current state.
   */
  private get cardStatus(): MonthCardStatus {
    return Cache.welfare.getMonthCardStatus(SUPREME_CARD, true);
  }

  override initOptUI(): void {
    this.loadBg('rechargeBg.jpg');
    this.loadBg('banner_card.jpg', 'loader_bannerCard');
    const { view } = this;
    view.list_vipLevel.animateType = ListAnimation.FadeIn;
    view.list_vipLevel.on('clickItem', this, this.onClickItem);
    view.btn_rechargeGiftBag.icon = new ItemData(MoneyId.diamond).getIconRes();
    view.btn_rechargeGiftBag.onClick(this, this.onBuyVipGift);
    view.btn_enable.onClick(this, this.onClickEnable);
    redDots.attach(RedTip.MonthCard, view.btn_enable);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateBuyVipgift);
    this.addAutoNetEvent(NetEventName.RechargeInfo, this, this.updateBuyVipgift);
    this.addAutoNetEvent(NetEventName.WelfareMonthCardInfo, this, this.updateButton);
  }
  override updateAll(): void {
    if (!Cache.setting.getRedPointDone(LOOKED_AT)) Cache.setting.setRedPointDone(LOOKED_AT, true);
    this.updateButton();
    // The marks have to exist before the list gets its data, because each entry reads its mark
    // while it is drawn.
    this.updateVipItemRed();
    this.updateVipLevelList();
  }
  private updateVipLevelList(): void {
    const { list_vipLevel } = this.view;
    const { vipLevel } = Cache.role;
    list_vipLevel.data = Cache.recharge.vipLevelList;
    list_vipLevel.doAnimateShow();
    list_vipLevel.selectedIndex = vipLevel;
    list_vipLevel.scrollToView(vipLevel);
  }
  /** Gifts of reached levels have a red dot until they were looked at. */
  private updateVipItemRed(): void {
    const { vipLevelItemRed } = Cache.recharge;
    // Runs from 0 up to and including the player's level. At level 2 with the gift of level 1
    // bought, levels 0 and 2 get a mark if they have none.
    for (let level = 0; level <= Cache.role.vipLevel; level++)
      if (!this.isBought(level)) vipLevelItemRed[level] ??= Mark.New;
  }
  private isBought(level: number): boolean {
    // As long as the VIP info is absent, no gift counts as bought.
    return !!Cache.role.vipInfo?.vipBuyGiftMap[level];
  }

  private onClickItem(): void {
    // Written before the entries refresh, so the dot of the clicked level goes out in the same
    // pass. All entries are refreshed because the one selected before may have to turn grey again.
    Cache.recharge.vipLevelItemRed[this.level] = Mark.Seen;
    for (const item of this.view.list_vipLevel.children as VipLevelItem[]) item.showMark();
    const { list_vipLevel } = this.view;
    const chosen = list_vipLevel.itemAt(this.level) as VipLevelItem;
    // The highlight belongs to one entry at a time, so it is removed from the list before it is
    // put on the chosen one.
    list_vipLevel.ui3dEffect.removeEffect3d(CHOSEN.effect);
    list_vipLevel.ui3dEffect.addEffect3d2(CHOSEN.effect, chosen, chosen, 0, 0, 0, CHOSEN.scale);
    this.updateVipInfo();
    // Another level brings other texts, so reading starts at the top. `updateBuyVipgift` leaves
    // this out and so doesn't scroll the text on an event.
    this.view.list_privilegeText.scrollToView(0);
  }
  /** Draws the page again: a payment may have raised the level. */
  private updateBuyVipgift(): void {
    // A newly reached level gets its mark here, which the loop below then displays. The selection
    // stays where the player left it.
    this.updateVipItemRed();
    for (const item of this.view.list_vipLevel.children as VipLevelItem[]) item.showMark();
    this.updateVipInfo();
  }
  private updateVipInfo(): void {
    const { view, level } = this;
    const gift = vipGiftOf(level);
    const isBought = this.isBought(level);
    showVip(view, view.bar_rechargeTotalTowards);
    // The daily reward goes by the player's own level, whereas the privileges and the gift below
    // go by the selected one.
    view.list_dayReward.data = RewardUtil.parseConsumeToItemDatas(vipRewardsOf(Cache.role.vipLevel));
    view.list_privilegeText.data = Cache.recharge.getPrivilegText(level);
    // The payment needed for a level is stored under the level before it: level 5 looks up 4.
    view.txt_RechargeCount.setVar('count', VipConfig.getVipComsumeMoneyByLevel(level - 1));
    view.txt_vipLevelprivilege.text = `VIP${level}${Lang.get('特权')}`;
    // A level without a gift gives an empty list and a price of 0.
    view.list_rechargeGiftbag.data = (gift?.items ?? []).map(({ id, count }) => new ItemData(id, count));
    view.btn_rechargeGiftBag.title = String(gift?.price ?? 0);
    view.txt_privilegeGiftPrice.setVar('price', VipConfig.getValueByTypeAndLv(EPrivilege.FormerPrice, level));
    view.btn_rechargeGiftBag.visible = !isBought;
    view.png_isSellOver.visible = isBought;
  }
  private onBuyVipGift(): void {
    const { level } = this;
    // The level is checked before the diamonds, so a player who lacks both is told about the
    // level.
    if (Cache.role.vipLevel < level) notices.roll(Lang.get('VIP等级不足'));
    else if (MoneyUtil.checkDiamondEnough(vipGiftOf(level)?.price ?? 0, false)) GameProxy.recharge.buyVipGift(level);
    else notices.roll(Lang.get('钻石不足'));
  }

  private updateButton(): void {
    const { btn_enable } = this.view;
    // The status is used as an index, so the numbers of `MonthCardStatus` have to follow the order
    // of these titles.
    btn_enable.title = Lang.get(['待激活', '领取', '已领取'][this.cardStatus]!);
    // Only a collected reward locks the button. An inactive card keeps it usable, because the
    // click then leads to the page where the card is found.
    btn_enable.enabled = this.cardStatus !== MonthCardStatus.Got;
  }
  private onClickEnable(): void {
    if (this.cardStatus === MonthCardStatus.CanGet) GameProxy.welfare.getDayExtraReward();
    // Ends the click for a reward that was just requested or already collected; what follows is
    // for an inactive card alone.
    if (this.cardStatus !== MonthCardStatus.Inactive) return;
    notices.roll(Lang.get('请先激活至尊月卡'));
    ViewManager.hideView(ModuleType.Recharge);
    ViewManager.showView(ModuleType.Welfare, PanelType.WelfareMonthCardView);
  }
}
