/*
 * Runs a quiz on one cell in two windows: the first passes its cell number on to the second, which
 * asks the questions one after another. Questions and their states come from the cache, so the
 * window keeps no score of its own. A press locks the list, sends the choice and marks the rows
 * once the outcome is told. The base info update then brings the next open question after a pause,
 * and after the last question the window closes by itself.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { CopyShenjieExploreEventContentRow } from '#core/tables/t_copy_shenjie_explore_event_content';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { QuizState } from '#rules/copies/shenjie';
import { ItemData } from '#rules/items/ItemData';
import { sumRewards } from '#rules/items/rewardText';
import type {
  ShenJieExploreAnswerWindow as AnswerFields,
  ShenJieExploreBrainsWindow as BrainsFields,
  ShenJieExploreAnswerItem as RowFields,
} from '#ui/fields/ShenJieExplore';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Milliseconds for which the right answer is shown. */
const LOOK = 1000;
/**
 * Covers four places: index 0 gives A and index 3 gives D.
 */
const LETTERS = 'ABCD';

/** Starts a quiz. */
export class ShenJieExploreBrainsWindow extends BaseWindow<BrainsFields> {
  private cell = 0;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreBrainsWindow');
  }
  override initOptUI(): void {
    this.loadBg('brainsBg.jpg');
    this.view.btn_ok.onClick(this, () => {
      this.close();
      ViewManager.showView(ModuleType.ShenJieExplore, PanelType.ShenJieExploreAnswerWindow, this.cell);
    });
  }
  override updateAll(cell: number): void {
    this.cell = cell;
  }
}

export class ShenJieExploreAnswerItem extends ListRenderer<string, RowFields> {
  override isDeed = true;

  override setData(answer: string, index = 0): void {
    super.setData(answer);
    this.view.txt_answer.text = `${LETTERS[index]}、${answer}`;
    // A row that is filled again for the next question would otherwise keep the mark of the one
    // before.
    this.verdict = 'plain';
  }
  set verdict(verdict: 'plain' | 'right' | 'wrong') {
    this.view.c_state.selectedPage = verdict;
  }
}

const sumOf = (rows: readonly CopyShenjieExploreEventContentRow[]): ItemData[] =>
  sumRewards(rows.map(({ items }) => items)).map(({ id, count }) => new ItemData(id, count));

/** The questions of a quiz; each right answer brings a reward. */
export class ShenJieExploreAnswerWindow extends BaseWindow<AnswerFields> {
  private cell = 0;
  private question?: CopyShenjieExploreEventContentRow;
  private isLast = false;
  private isWaiting = false;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreAnswerWindow');
  }
  override initOptUI(): void {
    this.loadBg('answerBg.jpg');
    this.view.list_answers.on('clickItem', this, ({ itemIndex }: ShenJieExploreAnswerItem) => this.answer(itemIndex));
  }
  /**
   * The next question waits for LOOK after the update, so that the marks on the old rows can still
   * be read.
   */
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ShenJieExploreBaseInfoUpdate, this, () =>
      timer.once(LOOK, this, this.showQuestion),
    );
  }
  override updateAll(cell: number): void {
    this.cell = cell;
    // Counts the questions whatever their state, so it is filled once here and not with each new
    // question.
    this.view.list_totalReward.data = sumOf(Cache.shenjieExplore.contentsAt(cell).map(({ row }) => row));
    this.showQuestion();
  }
  override onHide(): void {
    // A showQuestion that is still pending must not run once the window is hidden.
    timer.clearAll(this);
    super.onHide();
  }
  private showQuestion(): void {
    const all = Cache.shenjieExplore.contentsAt(this.cell);
    const open = all.find(({ state }) => state === QuizState.Open)?.row;
    // With no open question left, the last one stays on screen and isWaiting keeps its value.
    if (!open) return;
    const answered = all.filter(({ state }) => state !== QuizState.Open);
    const right = answered.filter(({ state }) => state === QuizState.Right).map(({ row }) => row);
    const { txt_title, txt_question, list_answers, list_runningReward } = this.view;
    // With 2 of 5 questions answered this reads 3/5; isLast below turns true at 4 answered, as 4 +
    // 1 equals 5.
    txt_title.text = Lang.get('第{0}/{1}题', answered.length + 1, all.length);
    txt_question.text = open.question;
    list_answers.data = open.optionsList;
    // What the player will have if this answer is right: the rewards of the questions answered
    // right plus that of the open one. Wrong answers add nothing.
    list_runningReward.data = sumOf([...right, open]).map(({ id, itemAmount }) => ({ id, text: String(itemAmount) }));
    this.question = open;
    this.isLast = answered.length + 1 === all.length;
    this.isWaiting = false;
  }
  /**
   * `place` counts from 0, while the request and the answer in the table count from 1. A press on
   * the second row has place 1 and sends 2; a right answer of 2 marks rows[1].
   */
  private answer(place: number): void {
    const { question } = this;
    if (this.isWaiting || !question) {
      notices.roll(Lang.get('请等待下一题'));
      return;
    }
    // Set before the request goes out, so that a second quick press ends in the notice above.
    this.isWaiting = true;
    const rows = this.view.list_answers.children as ShenJieExploreAnswerItem[];
    const told = (_cell: number, outcome: number): void => {
      // The outcome can arrive after the window was closed, and then the rows are left alone.
      if (!this.isShow) return;
      if (outcome === QuizState.Wrong) rows[place]!.verdict = 'wrong';
      const right = rows[question.discountOrAnswer - 1];
      if (right) right.verdict = 'right';
    };
    GameProxy.shenJieExplore.useOpenedGridEvent(this.cell, question.id, place + 1, told, () => {
      this.isWaiting = false;
    });
    // LOOK is in milliseconds, so closeIn gets 1. The right answer stays visible that long.
    if (this.isLast) this.closeIn(LOOK / 1000);
  }
}
