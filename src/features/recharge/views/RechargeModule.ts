/*
 * Frames the recharge shop as a module with one tab for each of its four views. The base class
 * handles the tabs; this class supplies the views, the look of the tab buttons and what happens on
 * closing. A callback given on opening is kept until the module is left, and activity changes make
 * it check whether the current tab is still available.
 */
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { NetEventName } from '#net/NetEventName';
import type { Main, RechargeTabItem as TabFields } from '#ui/fields/Recharge';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { LayerManager } from '#ui/views/LayerManager';
import { RechargeGrowUpView } from './RechargeGrowUpView';
import { RechargePrivilegeShopView } from './RechargePrivilegeShopView';
import { RechargeRechargeView } from './RechargeRechargeView';
import { RechargeVipView } from './RechargeVipView';

/**
 * The Chinese texts are the keys for Lang.get, so the translation happens when a tab is drawn and
 * not when the module is loaded.
 */
const TITLES: Partial<Record<PanelType, string>> = {
  [PanelType.RechargeRechargeView]: '钻石',
  [PanelType.RechargeVipView]: 'VIP特权',
  [PanelType.RechargePrivilegeShopView]: '特权商店',
  [PanelType.RechargeGrowUpView]: '成长自选',
};

export class RechargeTabItem extends ListRenderer<PanelType, TabFields> {
  /**
   * The pictures follow the position of the tab, not its type: the tab at index 1 loads icon1.png
   * and item1.png. Changing the order of the tabs therefore calls for renaming the pictures.
   */
  override setData(type: PanelType, index = 0): void {
    super.setData(type);
    this.title = Lang.get(TITLES[type]);
    this.view.textImg.url = URLManager.getImgUrl(`icon${index}.png`, PackNameEnum.Recharge);
    this.view.itemIcon.url = URLManager.getImgUrl(`item${index}.png`, PackNameEnum.Recharge);
  }
}

/** The shop for money: diamonds, VIP, privileges and packs. */
export class RechargeModule extends BaseTabModule<Main> {
  /**
   * Connects each panel type with its name in the package and the class that runs it. A new tab
   * needs an entry here and a title above.
   */
  protected override className = {
    [PanelType.RechargeRechargeView]: ['RechargeRechargeView', RechargeRechargeView],
    [PanelType.RechargeVipView]: ['RechargeVipView', RechargeVipView],
    [PanelType.RechargePrivilegeShopView]: ['RechargePrivilegeShopView', RechargePrivilegeShopView],
    [PanelType.RechargeGrowUpView]: ['RechargeGrowUpView', RechargeGrowUpView],
  } as BaseTabModule['className'];
  /**
   * Belongs to the latest opening of the module.
   */
  private closed?: () => void;

  constructor() {
    super(ModuleType.Recharge, PackNameEnum.Recharge, 'Main', LayerManager.UI_Special2);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.Recharge, 'RechargeTabItem');
  }
  /**
   * Both events matter because the tab for growth packs is tied to an activity, which can begin or
   * end while the shop is open.
   */
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.AddActivity, this, this.leaveEndedTab);
    this.addAutoNetEvent(NetEventName.DelActivity, this, this.leaveEndedTab);
  }
  override updateAll(data?: { backCB?: () => void } | null): void {
    // Overwritten on every update, so opening the shop without data also drops the callback of an
    // earlier visit.
    this.closed = data?.backCB;
  }
  /** If the player came here from another screen for lack of diamonds, closing goes back there. */
  protected override goBack(): void {
    // The module is left first and the callback runs afterwards, so a screen it opens is not
    // affected by this one's closing.
    super.goBack();
    if (typeof this.closed === 'function') this.closed();
  }
}
