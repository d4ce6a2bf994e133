/*
 * Assembles the benefit pages into one module with a tab for each. PanelType is the key
 * throughout: it selects the page class, the tab's name and the tab's images. The base module does
 * the switching, and this class supplies the page map, the backgrounds, the tab cell and the
 * events after which an ended tab has to be left.
 */
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { NetEventName } from '#net/NetEventName';
import type { WelfareBtn as ButtonFields, WelfareModule as Fields } from '#ui/fields/Welfare';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { DailySignView } from './DailySignView';
import { ExclusivePrivilege } from './ExclusivePrivilege';
import { GrowthFundView } from './GrowthFundView';
import { HolyFeatherShop } from './HolyFeatherShop';
import { ReferralCodeView } from './ReferralCodeView';
import { WeekLimitBuyView } from './WeekLimitBuyView';
import { WelfareMonthCardView } from './WelfareMonthCardView';

/**
 * Draws a tab from nothing but its panel type.
 */
export class WelfareBtn extends ListRenderer<PanelType, ButtonFields> {
  override setData(type: PanelType): void {
    super.setData(type);
    this.view.txt_tabName.text = PanelTypeName.getTabName(type);
    // PanelType[type] turns the number back into the member's name, so DailySignView loads
    // type_DailySignView.png. Renaming a member therefore means renaming both of its images, and
    // PanelType has to remain an ordinary numeric enum for this lookup.
    this.view.loader_type.url = URLManager.getImgUrl(`type_${PanelType[type]}.png`, PackNameEnum.Welfare);
    this.view.loader_item.url = URLManager.getImgUrl(`item_${PanelType[type]}.png`, PackNameEnum.Welfare);
  }
}

/** Daily sign-in, cards and funds with daily rewards, and other benefits. */
export class WelfareModule extends BaseTabModule<Fields> {
  /**
   * Pairs each panel type with its page's name and class. A new page needs an entry here as well
   * as its two tab images. The cast fits the literal to the base class's type, so the compiler
   * checks the entries less strictly.
   */
  protected override className = {
    [PanelType.DailySignView]: ['DailySignView', DailySignView],
    [PanelType.WelfareMonthCardView]: ['WelfareMonthCardView', WelfareMonthCardView],
    [PanelType.HolyFeatherShop]: ['HolyFeatherShop', HolyFeatherShop],
    [PanelType.GrowthFundView]: ['GrowthFundView', GrowthFundView],
    [PanelType.ExclusivePrivilege]: ['ExclusivePrivilege', ExclusivePrivilege],
    [PanelType.ReferralCodeView]: ['ReferralCodeView', ReferralCodeView],
    [PanelType.WeekLimitBuyView]: ['WeekLimitBuyView', WeekLimitBuyView],
  } as BaseTabModule['className'];
  protected override readonly emblem = 'loader_item';

  constructor() {
    super(ModuleType.Welfare, PackNameEnum.Welfare, 'WelfareModule');
  }
  override initOptUI(): void {
    // The base class sets itself up first, before the backgrounds are loaded into the view.
    super.initOptUI();
    this.loadBg('topImg.jpg', 'loader_top');
    // This background is taken from the package of the daily tasks, not from the module's own.
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.DailyTasks);
  }
  /**
   * Names the component from which the tab list makes its cells; WelfareBtn is the class
   * registered for it.
   */
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.Welfare, 'WelfareBtn');
  }
  override addListenerOnShow(): void {
    const { AddActivity, DelActivity, GrowthFundUpadtaInfo } = NetEventName;
    // the fund's tab disappears when its last reward was claimed
    for (const event of [AddActivity, DelActivity, GrowthFundUpadtaInfo])
      this.addAutoNetEvent(event, this, this.leaveEndedTab);
  }
}
