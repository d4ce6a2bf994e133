/*
 * Shows the running activities as cards in a list of tabs and opens the page that belongs to the
 * chosen card. The base class manages the tabs; the module gives it the pages, the card and the
 * place of the red dot. Events that can open or close a tab make it leave an ended page and refill
 * the cards. The cards take their text and pictures from the panel type and, for the changing
 * target, from Cache.limitActicitie.
 */
import { Cache } from '#core/cache/Cache';
import { PanelTypeName } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import { NetEventName } from '#net/NetEventName';
import { TARGET_KINDS } from '#rules/activities/tiers';
import type { LimitActiveButton as ButtonFields, Main } from '#ui/fields/LimitActivitie';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { LimitexChangeView, LimitFireProtectView } from './exchangePages';
import { LimitBlackWeekCard } from './LimitBlackWeekCard';
import { LimitDiscountGiftView } from './LimitDiscountGiftView';
import { LimitRiseLevelGiftView } from './LimitRiseLevelGiftView';
import { LimitSpiritGodTempleView } from './LimitSpiritGodTempleView';
import { picture } from './picture';
import {
  LimitDailyRechargeView,
  LimitHeroGatherView,
  LimitMidasTouchView,
  LimitSeriesRechargeGiftView,
  LimitTargetView,
  LimitTotalRechargeView,
} from './stepPages';

/** A card with picture and name; the card of the weekly target depends on the target. */
export class LimitActiveButton extends ListRenderer<PanelType, ButtonFields> {
  override setData(type: PanelType): void {
    super.setData(type);
    // The base class gets even an empty type, but there is no name or picture to look up for one.
    if (!type) return;
    // Several names parted by # mark a card that changes with the target; a single name marks a
    // fixed card.
    const names = PanelTypeName.getTabName(type).split('#');
    // Turns the type, which counts from 1, into an index from 0 and starts over after
    // TARGET_KINDS. Before the first push the type counts as 1, so the first name is shown.
    const place = ((Cache.limitActicitie.targetActiveInfo?.activeType ?? 1) - 1) % TARGET_KINDS;
    // Relies on the enum giving back the name for a number. The suffix counts from 1 again: for
    // the target card, place 0 gives LimitTargetView-1.
    const file = PanelType[type] + (names.length > 1 ? `-${place + 1}` : '');
    this.title = names.length > 1 ? names[place]! : names[0]!;
    this.view.typeImg.url = picture(`type_${file}.png`);
    this.view.itemImg.url = picture(`item_${file}.png`);
  }
}

/** Where a card has its red dot: below its lower right corner. Further out the list would cut that of the last card. */
const DOT = [96, 115] as const;

/** All running activities of limited time, with a tab for each. */
export class LimitActivitieModule extends BaseTabModule<Main> {
  /**
   * Pairs the layout of a page with the class that runs it. The two can differ: the fire
   * protection page uses the layout of the exchange page with a class of its own.
   */
  protected override className = {
    [PanelType.LimitRiseLevelGiftView]: ['LimitRiseLevelGiftView', LimitRiseLevelGiftView],
    [PanelType.LimitexChangeView]: ['LimitexChangeView', LimitexChangeView],
    [PanelType.LimitMidasTouchView]: ['LimitMidasTouchView', LimitMidasTouchView],
    [PanelType.LimitTotalRechargeView]: ['LimitTotalRechargeView', LimitTotalRechargeView],
    [PanelType.LimitSeriesRechargeGiftView]: ['LimitSeriesRechargeGiftView', LimitSeriesRechargeGiftView],
    [PanelType.LimitDailyRechargeView]: ['LimitDailyRechargeView', LimitDailyRechargeView],
    [PanelType.LimitTargetView]: ['LimitTargetView', LimitTargetView],
    [PanelType.LimitFireProtectView]: ['LimitexChangeView', LimitFireProtectView],
    [PanelType.LimitDiscountGiftView]: ['LimitDiscountGiftView', LimitDiscountGiftView],
    [PanelType.LimitHeroGatherView]: ['LimitHeroGatherView', LimitHeroGatherView],
    [PanelType.LimitSpiritGodTempleView]: ['LimitSpiritGodTempleView', LimitSpiritGodTempleView],
    [PanelType.LimitBlackWeekCard]: ['LimitBlackWeekCard', LimitBlackWeekCard],
  } as BaseTabModule['className'];
  /**
   * The same image field that a card fills in setData, so the two names have to agree.
   */
  protected override readonly emblem = 'itemImg';

  constructor() {
    super(ModuleType.LimitActivitie, PackNameEnum.LimitActivitie);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.topImg.url = picture('top.jpg');
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.LimitActivitie, 'LimitActiveButton');
  }
  override regComp(type: PanelType, component: GComponent): void {
    redDots.attach(type, component, ...DOT);
  }
  override addListenerOnShow(): void {
    // These five events can change which tabs are open, so they also check the open page. A new
    // target type changes nothing but the look of a card, and refilling the cards is enough.
    const { AddActivity, DelActivity, BlackWeekCardInfo, SkinShopInfo, LimitSerialLottery } = NetEventName;
    for (const event of [AddActivity, DelActivity, BlackWeekCardInfo, SkinShopInfo, LimitSerialLottery])
      this.addAutoNetEvent(event, this, this.setViewVisible);
    this.addAutoNetEvent(NetEventName.TargetActiveTypeChange, this, this.refreshBtnList);
  }
  override updateAll(): void {
    this.refreshBtnList();
  }
  private setViewVisible(): void {
    // Leaves the ended page before the cards are refilled, so the refill works on the tabs that
    // remain.
    this.leaveEndedTab();
    this.refreshBtnList();
  }
  private refreshBtnList(): void {
    // Passing the same type again is deliberate: setData reads the target from the cache anew. A
    // type without a button is skipped.
    for (const type of this.tabs.types) this.tabs.button(type)?.setData(type);
  }
}
