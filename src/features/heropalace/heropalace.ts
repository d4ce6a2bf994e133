/*
 * Registers the hero palace feature with the UI: the controller is contributed at once, while the
 * screens sit behind a dynamic import that runs only when asked for. The two declaration merges
 * type the events and the data that the panels are opened with; they exist for the compiler and
 * leave nothing at run time. The controller lists the events that concern the fusion red dot, and
 * it copies the server's auto-decompose setting into the player cache, where the decompose tab
 * reads it.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { HeroRow } from '#core/tables/t_hero';
import type { HeroStarRow } from '#core/tables/t_hero_star';
import { NetEventName } from '#net/NetEventName';
import { CMD_AUTO_SACRIFICE_STATUS } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import type { HeroSelectInfo } from '#rules/heroes/starNeeds';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';
import { HeroPalaceUtil } from './HeroPalaceUtil';

/** A place in a fusion: 0 for the hero that is raised, then one for each group that is consumed. */
export interface FusionSlot extends HeroSelectInfo {
  /**
   * Also the index into Cache.hero.starPalaceSelectRoles, so a slot and its set of chosen role ids
   * must keep the same number.
   */
  itemIndex: number;
}

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.HeroPalaceStarSelectedRole]: [slot: number, count: number];
    [LocalEventName.HeroExchangeChooseRole]: [material: readonly TPlayerRole[]];
    [LocalEventName.HeroReturnChooseRole]: [role: TPlayerRole];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.HeroPalaceStarSelectWindow]: FusionSlot;
    [PanelType.HeroDecomposShowView]: { roleIds: number[] };
    [PanelType.HeroDecomposOkWindow]: { roleIds: number[]; unseen: number };
    [PanelType.ExchangeChooseView]: { role: TPlayerRole; list: readonly TPlayerRole[] };
    [PanelType.ReturnChooseView]: { role?: TPlayerRole };
    [PanelType.HeroDescShowView]: { row: HeroStarRow; attributes: Record<number, number>; combat: number };
    /**
     * The number is a role id, not a star.
     */
    [PanelType.HeroStarUpWindow]: number;
    [PanelType.HeroStarAttrWindow]: { role: TPlayerRole };
    [PanelType.HeroFsionPanel]: { hero?: HeroRow };
  }
}

class HeroPalaceController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.HeroPalaceFusionRed]: [
      { caller: HeroPalaceUtil, judge: () => HeroPalaceUtil.isFusionRed() },
      [
        LocalEventName.HeroStarSuccess,
        LocalEventName.PlayerHerosUpdated,
        NetEventName.PackItemsUpdate,
        NetEventName.FormationUpdate,
      ],
    ],
  };
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    // Any value but 0 counts as on. HeroDecomposPanel copies the flag into its checkbox in
    // updateAll, not when this message arrives.
    this.addQueryMsg(CMD_AUTO_SACRIFICE_STATUS, ({ value }) => {
      Cache.player.isAutoDecomposeHero = value !== 0;
    });
  }
}

contribute({
  controllers: { HeroPalaceModuleView: HeroPalaceController },
  screens: { HeroPalace: () => import('./screens') },
});
