/*
 * Holds the two tabs of the cross arena and the buttons around them. Opening it selects the
 * rivals' tab, and each change of tab swaps the controller page and the background. The red dots
 * on the tabs are worked out from Cache.crossArena, first on opening and again when its data
 * changes. The other screens are reached through ViewManager, most of them with the copy type of
 * this arena.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { shopTable } from '#core/tables/t_shop';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { ShopCode } from '#rules/shops/ShopConfig';
import type { Main as Fields } from '#ui/fields/CrossArena';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { CrossArenaPanel } from './CrossArenaPanel';
import { CrossHonourPanel } from './CrossHonourPanel';

/** Matches with three teams on each side: the first tab shows rivals, the second the best players. */
export class CrossArenaModule extends BaseTabModule<Fields> {
  /**
   * Lists the panels in the same order as the item URLs in getTabItemUrls; a new tab needs an
   * entry in both.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.CrossArenaPanel]: ['CrossArenaPanel', CrossArenaPanel],
    [PanelType.CrossHonourPanel]: ['CrossHonourPanel', CrossHonourPanel],
  };

  constructor() {
    super(ModuleType.CrossArena, PackNameEnum.CrossArena);
  }
  override getTabItemUrls(): string[] {
    return ['ui://CrossArena/TabCrossArenaItem', 'ui://CrossArena/TabCrossHonourItem'];
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    // Returns a handler instead of opening anything itself, so the view is shown on the press. The
    // copy type tells views shared with other kinds of match which one is meant.
    const open = (module: ModuleType, panel: PanelType) => (): void =>
      ViewManager.showView(module, panel, { copyType: CopyType.CrossArena });
    view.btn_lineup.onClick(this, open(ModuleType.Formation, PanelType.FormationTeamView));
    view.btn_fightRecords.onClick(this, open(ModuleType.FightRecord, PanelType.FightRecordView));
    view.btn_rewards.onClick(this, open(ModuleType.CrossArena, PanelType.CrossArenaRewardWindow));
    view.btn_ranking.onClick(this, open(ModuleType.CrossArena, PanelType.CrossArenaRankWindow));
    view.btn_shop.onClick(this, () => {
      // A shop without a row in the table counts as level 0 and is open to everyone. With a level
      // of 50, a role at 49 gets the notice and one at 50 gets in.
      const level = shopTable.get(ShopCode.CrossArena)?.level ?? 0;
      if (Cache.role.level < level) notices.roll(Lang.get('{0}级开启', level));
      else ViewManager.showView(ModuleType.CrossArena, PanelType.CrossArenaShopWindow);
    });
  }
  override addListenerOnShow(): void {
    // The dots depend on cached data and don't follow it by themselves, so they are drawn again on
    // each update.
    this.addAutoNetEvent(NetEventName.CrossArenaDataUpdate, this, this.showRedDots);
    // a new day brings tickets, chests and likes, for whoever asks
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, () => GameProxy.crossArena.getCrossArenaInfo());
  }
  override updateAll(): void {
    // Opening always starts on the rivals' tab, whichever was shown last.
    this.setIndex(PanelType.CrossArenaPanel, { isForceTab: true });
    // Draws what the cache already holds, without waiting for the next update event.
    this.showRedDots();
  }
  override updateSubView(): void {
    // Whatever isn't the rivals' panel is treated as the honour tab, so a third tab would need a
    // case of its own here.
    const isArena = this.curType === PanelType.CrossArenaPanel;
    this.view.c_show.selectedPage = isArena ? 'arenaTab' : 'honourTab';
    this.loadBg(isArena ? 'crossArenaBg.jpg' : 'crossHonourBg.jpg');
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CrossBattle);
  }
  private showRedDots(): void {
    const { crossArena } = Cache;
    // The checks return booleans, which become a dot count of 1 or 0. Both buttons are taken as
    // present, so the tabs must have been built before this runs.
    RedTipUtil.setCompRedTip(this.tabs.button(PanelType.CrossArenaPanel)!, Number(crossArena.isRedBox()));
    RedTipUtil.setCompRedTip(this.tabs.button(PanelType.CrossHonourPanel)!, Number(crossArena.isRedLike()));
  }
}
