/*
 * Two windows about the privileges that affect voyages: one shows which of them are active, the
 * other presents a single pack. Both read the player's privileges through pageOf whenever they are
 * updated. Neither sells anything itself: their shop buttons go through openShop and then close
 * the window.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { constTable } from '#core/tables/t_const';
import { rechargePrivilegeShopTable } from '#core/tables/t_recharge_privilege_shop';
import { FASTER, HALF_TIME, MORE_REWARDS } from '#rules/copies/voyages';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { VoyagePrivilegeBuyWindow as BuyFields, VoyagePrivilegeTipWindow as TipFields } from '#ui/fields/Voyage';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

const openShop = (): void =>
  ViewManager.showView(ModuleType.Recharge, PanelType.RechargePrivilegeShopView, { index: 0 });
/**
 * Every controller set from this needs pages named yes and no.
 */
const pageOf = (privilege: number): string => (Cache.recharge.getPrivilege(privilege) ? 'yes' : 'no');

/** The privileges for voyages, and which of them the player has. */
export class VoyagePrivilegeTipWindow extends BaseWindow<TipFields> {
  constructor() {
    super(PackNameEnum.Voyage, 'VoyagePrivilegeTipWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => this.close());
    this.view.btn_goPrivilegeShop.onClick(this, () => {
      openShop();
      this.close();
    });
  }
  override updateAll(): void {
    this.view.c1_active.selectedPage = pageOf(FASTER);
    this.view.c2_active.selectedPage = pageOf(MORE_REWARDS);
  }
}

/** Sells the pack that halves the time of voyages. */
export class VoyagePrivilegeBuyWindow extends BaseWindow<BuyFields> {
  constructor() {
    super(PackNameEnum.Voyage, 'VoyagePrivilegeBuyWindow');
  }
  override initOptUI(): void {
    this.loadBg('buy_bg.png');
    this.view.btn_goPrivilegeShop.onClick(this, () => {
      openShop();
      this.close();
    });
  }
  override updateAll(): void {
    this.view.c_active.selectedPage = pageOf(HALF_TIME);
    const pack = rechargePrivilegeShopTable.get(HALF_TIME);
    // A missing pack becomes item 0, and an item without a config leaves the text blank, so gaps
    // in the tables don't stop the window from opening.
    this.view.txt_brings.text = ItemConfig.getCfg(pack?.privilegeItem ?? 0)?.desc ?? '';
    // The price comes from the constants table and not from the pack's row. It is stored in
    // hundredths: 1800 would show as ￥18, and a missing row shows 0.
    this.view.txt_price.text = `￥${(constTable.get('XingHangEnergy')?.value2 ?? 0) / 100}`;
  }
}
