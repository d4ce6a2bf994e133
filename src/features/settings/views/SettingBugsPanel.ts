/*
 * Lists the player's questions with a short summary and counts those that are answered or wait for
 * a rating. `load` asks with number 0, where the detail window names a single question, and lists
 * all entries of the answer. A change of status announced by an event loads the list again.
 */
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { SSingleFeedbackDataVec } from '#protocol/game';
import { FeedbackStatus } from '#rules/player/FeedbackStatus';
import type { SettingBugsPanel as Fields, SettingBugItem as ItemFields } from '#ui/fields/Setting';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { convertStatusToIndex } from '../feedback';

const SUMMARY = 30;

export class SettingBugItem extends ListRenderer<SSingleFeedbackDataVec, ItemFields> {
  override setData(question: SSingleFeedbackDataVec): void {
    super.setData(question);
    const [first] = question.data;
    this.view.c_state.selectedIndex = convertStatusToIndex(question.statusOrStar);
    // Question 12 without messages still shows its number, as `[12] ` with nothing after it.
    this.view.txt_summary.text = `[${question.num}] ${first?.content.slice(0, SUMMARY) ?? ''}`;
    this.view.txt_firstMessageTime.text = first
      ? DateUtil.format('yyyy-MM-dd HH:mm:ss', ClockManager.newDateInServer(first.time))
      : '';
  }
}

/** The player's questions and their states. */
export class SettingBugsPanel extends BaseComponent<Fields> {
  override initOptUI(): void {
    const { list_myFeedback: list } = this.view;
    list.on('clickItem', this, () => {
      const question = list.selectedData as SSingleFeedbackDataVec;
      // The whole question goes along, so the window can show it at once without asking the
      // server.
      ViewManager.showView(ModuleType.Setting, PanelType.SettingBugDetailWindow, { question });
    });
    this.addLocalEvent(LocalEventName.SettingFeedbackStatusUpdate, this, this.load);
  }
  /**
   * Public, because the customer service window calls it when the tab of the list is chosen.
   */
  load(): void {
    GameProxy.setting.getFeedbackData(0, ({ feedback }) => this.fill(Object.values(feedback)));
  }
  private fill(questions: SSingleFeedbackDataVec[]): void {
    const { view } = this;
    // Compares the bare status, so a rated question, whose status is its number of stars, is in
    // neither of the two counts but still in the total.
    const count = (status: FeedbackStatus): number =>
      questions.filter(({ statusOrStar }) => statusOrStar === status).length;
    view.list_myFeedback.data = questions;
    // chosen, but not opened
    if (questions.length) view.list_myFeedback.setSelectedIndex(0);
    view.txt_entries.text = Lang.get('问题数：') + questions.length;
    view.txt_answered.text = Lang.get('已回复') + count(FeedbackStatus.Answered);
    view.txt_waitingRating.text = Lang.get('待评价：') + count(FeedbackStatus.Solved);
  }
}
