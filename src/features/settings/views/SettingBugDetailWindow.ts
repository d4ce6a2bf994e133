/*
 * Shows one question with its messages, and lets the player ask again, mark it as solved or rate
 * it. Opening fills the window from the given question, or shows an empty one under its number
 * while the server is asked for the rest. Answers can arrive after the window has moved on to
 * another question, so the callbacks compare their number with `num` before they touch the view.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { SSingleFeedbackData, SSingleFeedbackDataVec } from '#protocol/game';
import { FeedbackStatus } from '#rules/player/FeedbackStatus';
import type { SettingBugDetailWindow as Fields, SettingBugDetailItem as ItemFields } from '#ui/fields/Setting';
import type { GButton } from '#ui/parts/GButton';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { convertStatusToIndex } from '../feedback';

export class SettingBugDetailItem extends ListRenderer<SSingleFeedbackData, ItemFields> {
  override setData(message: SSingleFeedbackData): void {
    super.setData(message);
    const time = DateUtil.format('yyyy-MM-dd HH:mm:ss', ClockManager.newDateInServer(message.time));
    // The label marks what was asked; a reply, which has no `messageFrom`, shows its time alone.
    // `fill` splits the two lists by the same field.
    this.view.txt_title.text = message.messageFrom ? Lang.get('详细描述：') + time : time;
    this.view.txt_message.text = message.content;
  }
}

/** A question; one that was just sent only has a number. */
interface Shown {
  num?: number;
  question?: SSingleFeedbackDataVec;
}

/** A question with its answers; at the end the player can rate them. */
export class SettingBugDetailWindow extends BaseWindow<Fields> {
  /**
   * The question on show, set by `fill`; late answers are measured against it.
   */
  private num = 0;

  constructor() {
    super(PackNameEnum.Setting, 'SettingBugDetailWindow');
  }
  private get stars(): GButton[] {
    const { btn_star1, btn_star2, btn_star3, btn_star4, btn_star5 } = this.view;
    return [btn_star1, btn_star2, btn_star3, btn_star4, btn_star5];
  }
  override initOptUI(): void {
    const { view } = this;
    view.btn_send.onClick(this, this.ask);
    view.btn_solve.onClick(this, () => this.setStatus(FeedbackStatus.Solved));
    this.stars.forEach((button, i) => {
      button.onClick(this, () => this.setStatus(i + 1, () => notices.roll(Lang.get('评价成功'))));
    });
  }
  override updateAll({ num = 0, question }: Shown): void {
    this.view.input_followUp.text = '';
    // The stand-by question has no messages, and its status gives page 0 until `load` brings the
    // real one.
    this.fill(question ?? { num, data: [], statusOrStar: FeedbackStatus.Sent });
    if (!question) this.load(num);
  }

  private load(num: number): void {
    GameProxy.setting.getFeedbackData(num, ({ feedback }) => {
      const [question] = Object.values(feedback);
      // Dropped if the answer is empty or if another question is on show by now.
      if (question?.num === this.num) this.fill(question);
    });
  }
  private fill({ num, data, statusOrStar }: Pick<SSingleFeedbackDataVec, 'num' | 'data' | 'statusOrStar'>): void {
    // Copied first, because `sort` works in place and would reorder the question's own messages,
    // the first of which serves as the summary in the list of questions.
    const newestFirst = [...data].sort((a, b) => b.time - a.time);
    this.num = num;
    this.showStatus(statusOrStar);
    this.view.list_ask.data = newestFirst.filter(({ messageFrom }) => messageFrom);
    this.view.list_reply.data = newestFirst.filter(({ messageFrom }) => !messageFrom);
  }
  private showStatus(status: number): void {
    this.view.c_status.selectedIndex = convertStatusToIndex(status);
    this.stars.forEach((button, i) => {
      // With 3 stars the fourth and fifth buttons turn grey; a status that isn't a rating leaves
      // all five lit.
      button.grayed = status > 0 && i >= status;
    });
  }

  private ask(): void {
    const { num } = this;
    const { text } = this.view.input_followUp;
    if (!text) {
      notices.roll(Lang.get('内容不能为空'));
      return;
    }
    GameProxy.setting.feedback(num, text, {}, () => {
      notices.roll(Lang.get('提交成功！'));
      // another question may be open by now
      if (num === this.num) this.view.input_followUp.text = '';
      // A follow-up puts the question back to sent, and the messages are loaded after the server
      // has answered that. The number is passed on, because `this.num` may have changed since the
      // press.
      this.setStatus(FeedbackStatus.Sent, () => this.load(num), num);
    });
  }
  /**
   * The default for `num` is read at the call, so a later change of question doesn't redirect the
   * request. `done` runs even if the window has moved on.
   */
  private setStatus(status: number, done?: () => void, num = this.num): void {
    GameProxy.setting.setFeedbackStatus(num, status, () => {
      if (num === this.num) this.showStatus(status);
      done?.();
    });
  }
}
