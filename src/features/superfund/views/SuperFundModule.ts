/*
 * Shows the fund pages as tabs of one screen, each with its own button pictures and red dot. The
 * base class runs the tabs: it gets the button's resource address from here and hands over a tab's
 * component so that a dot can be attached to it. What differs between the funds is kept in two
 * tables keyed by panel type, and the button builds its file names from the first of them.
 */
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import type { SuperFundBtnItem as ButtonFields, Main } from '#ui/fields/SuperFund';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { RedTip } from '#widgets/reddots/RedTip';

/**
 * The value is the ending of two file names: '128' gives type128.png for the label and bg128.png
 * for the icon. A type shown as a tab needs an entry here, as the button has no fallback.
 */
const PICTURES: Partial<Record<PanelType, string>> = {
  [PanelType.SuperFund128View]: '128',
  [PanelType.SuperFund328View]: '328',
  [PanelType.NewServerExclusiveGrowUpView]: 'Xuni',
};
const DOTS: Partial<Record<PanelType, RedTip>> = {
  [PanelType.SuperFund128View]: RedTip.SuperFund128View,
  [PanelType.SuperFund328View]: RedTip.SuperFund328View,
  [PanelType.NewServerExclusiveGrowUpView]: RedTip.NewServerExclusiveGrowUpView,
};

export class SuperFundBtnItem extends ListRenderer<PanelType, ButtonFields> {
  override setData(type: PanelType): void {
    super.setData(type);
    this.title = PanelTypeName.getTabName(type);
    this.view.loader_type.url = URLManager.getImgUrl(`type${PICTURES[type]}.png`, PackNameEnum.SuperFund);
    this.view.itemIcon.url = URLManager.getImgUrl(`bg${PICTURES[type]}.png`, PackNameEnum.SuperFund);
  }
}

/**
 * The funds' own screen during the server's first week. Its pages are declared as tabs, since later they move to the
 * limited activities.
 */
export class SuperFundModule extends BaseTabModule<Main> {
  protected override readonly emblem = 'loader_type';

  constructor() {
    super(ModuleType.SuperFund, PackNameEnum.SuperFund, 'Main');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_close2.onClick(this, this.goBack);
  }
  protected override goBack(): void {
    // Leaving leads to the home screen, whatever was open before.
    ViewManager.showView(ModuleType.Home);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.SuperFund, 'SuperFundBtnItem');
  }
  override regComp(type: PanelType, component: GComponent): void {
    // A tab without an entry in the table is attached under its panel type itself.
    redDots.attach(DOTS[type] ?? type, component);
  }
}
