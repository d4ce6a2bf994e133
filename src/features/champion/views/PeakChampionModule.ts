/*
 * Hosts the tabs of the peak cup, which are looked up in a table from panel type to class. An
 * update goes through the base class first, then hands the cup a callback that updates the open
 * tab. If the update names a second panel, that one is opened over the tab after a short delay.
 * Going back leads to the cup's entrance.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import type { Main as Fields } from '#ui/fields/PeakChampion';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { peakChampion } from '../cups';
import { PeakChampionGuessView } from './PeakChampionGuessView';
import { PeakChampionFinalView, PeakChampionPromotionView } from './peakBrackets';

/** Milliseconds that the tab needs to open before another window may open over it. */
const SETTLES = 500;

/** The screen of the running peak cup: bets and both parts of the bracket, with comments flying over them. */
export class PeakChampionModule extends BaseTabModule<Fields> {
  protected override className: BaseTabModule['className'] = {
    [PanelType.PeakChampionGuessView]: ['PeakChampionGuessView', PeakChampionGuessView],
    [PanelType.PeakChampionPromotionView]: ['PeakChampionPromotionView', PeakChampionPromotionView],
    [PanelType.PeakChampionFinalView]: ['PeakChampionFinalView', PeakChampionFinalView],
  };

  constructor() {
    super(peakChampion.module, peakChampion.pkg, 'Main');
  }
  override updateAll(data?: (TabData & { second?: PanelType }) | null): void {
    super.updateAll(data);
    // curPanel is read when the callback runs, so the tab open at that moment is updated, and
    // nothing happens if there is none.
    peakChampion.known(this.view, () => this.curPanel?.updateAll());
    const second = data?.second;
    if (second) timer.once(SETTLES, this, () => ViewManager.showView(peakChampion.module, second));
  }
  override updateSubView(): void {
    Dispatcher.raise(LocalEventName.CommonDanmuShow, true);
  }
  protected override goBack(): void {
    super.goBack();
    ViewManager.showView(peakChampion.module, PanelType.PeakChampionEntranceView);
  }
}
