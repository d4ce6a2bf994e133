import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { PointerEvent2D } from '#engine/stage/Stage';
import type { Main } from '#ui/fields/Strengthen';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { CommonProblemView, GetAssertView, RecommendSquadView } from './adviceTabs';
import { StrengthenView } from './StrengthenView';

/** How to become stronger: what is weak, where things come from, who goes well together. */
export class StrengthenModule extends BaseTabModule<Main> {
  protected override className = {
    [PanelType.StrengthenView]: ['StrengthenView', StrengthenView],
    [PanelType.GetAssertView]: ['GetAssertView', GetAssertView],
    [PanelType.RecommendSquadView]: ['RecommendSquadView', RecommendSquadView],
    [PanelType.CommonProblemView]: ['CommonProblemView', CommonProblemView],
  } as BaseTabModule['className'];
  /** Closing leads back to where the player came from. */
  private from?: ModuleType;

  constructor() {
    super(ModuleType.Strengthen, PackNameEnum.Strengthen);
  }
  override onShow(data?: TabData & { from?: ModuleType }): void {
    this.from = data?.from;
    super.onShow(data);
  }
  override onClickCloseObj(event: PointerEvent2D): void {
    super.onClickCloseObj(event);
    if (this.from) ViewManager.showView(this.from);
    else Dispatcher.event(LocalEventName.EnterHandUp);
  }
}
