/*
 * Hosts the four advice tabs and decides where leaving leads. The evocationToRecom flag in the
 * evocation cache chooses between the evocation screen and the hand-up screen, and is cleared when
 * the module hides.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { Main } from '#ui/fields/Strengthen';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { CommonProblemView, GetAssertView, RecommendSquadView } from './adviceTabs';
import { StrengthenView } from './StrengthenView';

/** Advice: the weak points of the player's heroes, where to get items, and good line-ups. */
export class StrengthenModule extends BaseTabModule<Main> {
  /**
   * Maps each tab's panel to its component name and view class. As a field, it is assigned only
   * after super() returns, so the base constructor can't read it.
   */
  protected override className = {
    [PanelType.StrengthenView]: ['StrengthenView', StrengthenView],
    [PanelType.GetAssertView]: ['GetAssertView', GetAssertView],
    [PanelType.RecommendSquadView]: ['RecommendSquadView', RecommendSquadView],
    [PanelType.CommonProblemView]: ['CommonProblemView', CommonProblemView],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.Strengthen, PackNameEnum.Strengthen);
  }
  /** Closes to the screen from which it was opened. */
  protected override goBack(): void {
    if (Cache.evocation.evocationToRecom) ViewManager.showView(ModuleType.EvocationMainView);
    else Dispatcher.event(LocalEventName.EnterHandUp);
  }
  override onHide(): void {
    // Clears the flag so that a later opening doesn't inherit the way back. goBack has to read it
    // before this runs.
    Cache.evocation.evocationToRecom = false;
    super.onHide();
  }
}
