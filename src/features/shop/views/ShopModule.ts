/*
 * Frames the exchange shop as a module with a single tab. The ExchangeShop it is opened with goes
 * to the base class, and its title, if there is one, becomes the label of the tab.
 */
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ShopButton as ButtonFields, Main } from '#ui/fields/Shop';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import type { ExchangeShop } from '../ExchangeShop';
import { LimitExchangeShopWindow } from './LimitExchangeShopWindow';

export class ShopButton extends ListRenderer<PanelType, ButtonFields> {
  setIitle(name: string): void {
    this.view.txt_title.text = name;
  }
}

/** The exchange shop, with the goods of the activity that opened it. */
export class ShopModule extends BaseTabModule<Main> {
  /**
   * Maps the panel to its view name and class. A further tab needs an entry here.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.LimitExchangeShopWindow]: ['LimitExchangeShopWindow', LimitExchangeShopWindow],
  };

  constructor() {
    super(ModuleType.Shop, PackNameEnum.Shop, 'Main');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('shopBannerBg.jpg', 'bannerImg');
    this.loadBg('shopBg.jpg', 'shopBg');
  }
  /**
   * The tabs are built from this component, which is why updateAll can treat a tab's button as a
   * ShopButton.
   */
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.Shop, 'ShopButton');
  }
  override updateAll(shop?: ExchangeShop | null): void {
    super.updateAll(shop);
    // Looked up after the base class has updated the tabs. The button can be null, and then the
    // title is skipped.
    const button = this.tabs.button(PanelType.LimitExchangeShopWindow) as ShopButton | null;
    button?.setIitle(shop?.title ?? Lang.get('限时商城'));
  }
}
