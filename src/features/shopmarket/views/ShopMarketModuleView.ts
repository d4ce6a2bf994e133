/*
 * Builds the main shop window from a map of panel types to page classes, and draws its tab
 * buttons. The base module works from className, while getTabListDefaultItem names the resource
 * for the buttons, which ShopMarketTabCell fills with a title and two images. Opening the window
 * also notes the lucky shop as seen.
 */
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { Main, ShopMarketTabCell as TabFields } from '#ui/fields/ShopMarket';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { SkillShopPanel, SpriteShopPanel } from './changingShops';
import { HeroShopPanel, HeroSkinShopPanel, PropertyShopPanel } from './fixedShops';
import { IntegrationShopPanel } from './IntegrationShopPanel';

export class ShopMarketTabCell extends ListRenderer<PanelType, TabFields> {
  override setData(panel: PanelType): void {
    super.setData(panel);
    this.view.tip.text = PanelTypeName.getTabName(panel);
    // The enum's key is part of the file name, as in SkillShopPanel_bg.png. Renaming a key in
    // PanelType therefore means renaming both images.
    this.view.icon_bg.url = URLManager.getImgUrl(`${PanelType[panel]}_bg.png`, PackNameEnum.ShopMarket);
    this.view.select_img.url = URLManager.getImgUrl(`${PanelType[panel]}_icon.png`, PackNameEnum.ShopMarket);
  }
}

/** The main shops, with a tab for each. */
export class ShopMarketModuleView extends BaseTabModule<Main> {
  /**
   * A further shop needs an entry here and its two tab images.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.SpriteShopPanel]: ['SpriteShopPanel', SpriteShopPanel],
    [PanelType.PropertyShopPanel]: ['PropertyShopPanel', PropertyShopPanel],
    [PanelType.HeroShopPanel]: ['HeroShopPanel', HeroShopPanel],
    [PanelType.IntegrationShopPanel]: ['IntegrationShopPanel', IntegrationShopPanel],
    [PanelType.SkillShopPanel]: ['SkillShopPanel', SkillShopPanel],
    [PanelType.HeroSkinShopPanel]: ['HeroSkinShopPanel', HeroSkinShopPanel],
  };
  /**
   * Has to match the name of the icon field that ShopMarketTabCell fills.
   */
  protected override readonly emblem = 'select_img';

  constructor() {
    super(ModuleType.ShopMarket, PackNameEnum.ShopMarket, 'Main');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.DailyTasks);
    this.loadBg('shop_top_bg.jpg', 'bg_top');
  }
  /**
   * Does not look at which tab was asked for. While the lucky shop is locked nothing is noted, so
   * its dot can still appear after it opens.
   */
  override updateAll(): void {
    // the way to each shop leads past the lucky one
    if (this.isOpenPanelType(PanelType.SpriteShopPanel)) ShopMarketUtil.noteSeen();
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.ShopMarket, 'ShopMarketTabCell');
  }
}
