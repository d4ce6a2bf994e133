import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';

/** A fight, a summons, a purchase, the naming: nothing may come between. */
const BUSY = [
  ModuleType.Copy,
  ModuleType.Story,
  ModuleType.Recharge,
  ModuleType.NewServerExclusive,
  ModuleType.CreateRole,
  ModuleType.ReConnect,
  PanelType.EvocationNewHeroShowView,
];

/** When the story may go on. */
export class StoryCache extends CacheBase {
  /** False while a draw is shown: plots, jumps and the tutorial wait. */
  isPlayStory = true;
  /** Plots that are still to be played, in their order. */
  readonly waiting: number[] = [];

  get isBusy(): boolean {
    return !this.isPlayStory || BUSY.some((screen) => ViewManager.isShow(screen));
  }
  /** Nothing is open that the player is about to read or press. */
  get isFree(): boolean {
    return !this.isBusy && !BaseGUIView.popups.length;
  }
}
