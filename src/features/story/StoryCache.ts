import { approached } from '#battle/approach';
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';

/** Screens that no plot may interrupt: battles, draws, payments, the choice of a name. */
const BUSY = [
  ModuleType.Copy,
  ModuleType.Story,
  ModuleType.Recharge,
  ModuleType.NewServerExclusive,
  ModuleType.CreateRole,
  ModuleType.ReConnect,
  PanelType.EvocationNewHeroShowView,
];

/** Decides when a plot can be played. */
export class StoryCache extends CacheBase {
  /**
   * False while a draw is being shown, and in a battle until its result is there: plots, automatic screens and the
   * tutorial wait.
   */
  isPlayStory = true;
  /** Plots that are still to be played, in order. */
  readonly waiting: number[] = [];

  /** The plot that comes next; 0 for none. */
  get storyId(): number {
    return this.waiting[0] ?? 0;
  }
  /** Whether a battle fills the page, or is on its way there. */
  get isFighting(): boolean {
    return !!approached() || Cache.copy.copyId > 0;
  }
  /** False while the tutorial waits, too. */
  get isPlayGuide(): boolean {
    return this.isPlayStory && !this.isFighting && !BUSY.some((screen) => ViewManager.isShow(screen));
  }
  /** Whether no screen is open that a plot would interrupt. */
  get isFree(): boolean {
    return this.isPlayGuide && !BaseGUIView.popupList.length;
  }
}
