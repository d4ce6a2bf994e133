/*
 * Leads from the advice on quick battles to the shop of privileges, and closes itself once the
 * shop has been asked for. The pictures and the button's handler are set up together in
 * `initOptUI`.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { FastFightTipView as Fields } from '#ui/fields/FastFight';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Explains how to get more quick battles. */
export class FastFightTipView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.FastFight, 'FastFightTipView');
  }
  override initOptUI(): void {
    this.loadBg('tip_bg.png');
    // The second argument names the loader meant for this picture, apart from the background
    // above.
    this.loadBg('tip_icon.png', 'loader_tipIcon');
    this.view.btn_goPrivilegeShop.onClick(this, () => {
      ViewManager.showView(ModuleType.Recharge, PanelType.RechargePrivilegeShopView);
      this.close();
    });
  }
}
