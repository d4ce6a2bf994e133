/*
 * Shows the days, the tabs of the chosen day, its targets and the chests. Control runs downwards:
 * updateAll picks today, showDay fills the tabs, showTab fetches the list, and updataList redraws
 * cells, chests and red dots. The fields day and tab keep the choice, so that redraw can fetch the
 * same list again after a claim or a purchase. Changes of missions or money take the shorter way
 * and end in updataList alone.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { ItemConfig } from '#rules/items/ItemConfig';
import { readRewards } from '#rules/items/rewardText';
import type { SevenDayTpeAwardItem as DayFields, Main } from '#ui/fields/SevenDayTarget';
import { countDown } from '#ui/parts/countDown';
import type { GComponent } from '#ui/parts/GComponent';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseModule } from '#ui/views/BaseModule';
import { closesWhenOver } from '#widgets/closesWhenOver';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { GIFTS } from '../SevenDayTargetCache';

/** The pictures of the seven days. */
const DAYS = ['b3zqv', 'b3zqu', 'b3zqy', 'b3zqx', 'b3zqw', 'b3zqt', 'b3zqs'].map((id) => `ui://atdkx3s7${id}`);
/**
 * The index of a tab is looked up here for its type: 0 gives type 1, and 3 gives GIFTS.
 */
const TABS = [1, 2, 3, GIFTS];
/** Milliseconds for which nothing can be bought after the gifts have moved. */
const SETTLE = 500;

/** No day is, before the activity is known. */
const isAhead = (day: number): boolean => day > (Cache.sevenTarget.loginDays ?? day);

/**
 * The button of one day, grey and without a red dot while the day is ahead. If loginDays is 3,
 * index 2 is day 3 and open, while index 3 is day 4 and grey.
 */
export class SevenDayTpeAwardItem extends ListRenderer<string, DayFields> {
  override setData(picture: string, index = 0): void {
    super.setData(picture);
    const day = index + 1;
    const isLocked = isAhead(day);
    this.view.loader_dayIcon.url = picture;
    this.view.grayed = isLocked;
    RedTipUtil.setCompRedTip(this, !isLocked && Cache.sevenTarget.missionTypeRed(day));
  }
}

/** Seven days with three kinds of targets each, and gifts at a discount. */
export class SevenDayTargetModule extends BaseModule<Main> {
  /** None before the first day has begun. */
  private day = -1;
  /**
   * An index into TABS, not the type itself.
   */
  private tab = 0;

  constructor() {
    super(ModuleType.SevenDayTarget, PackNameEnum.SevenDayTarget);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('banner.jpg', 'loader_banner');
    view.TaskRewardList.animateType = ListAnimation.FadeIn;
    view.typeAwardList.on('clickItem', this, this.onSelectDay);
    view.list_tab.on('clickItem', this, this.onSelectTypeChange);
    // The first reward of the last chest supplies the hero on show. Without chests or rewards,
    // heroId is left unset.
    const [first] = readRewards(Cache.sevenTarget.getTasksActiveData().at(-1)?.now.reward);
    if (first) view.heroModel.heroId = ItemConfig.heroIdOf(first.id);
  }
  override addListenerOnShow(): void {
    closesWhenOver(this);
    this.addAutoLocalEvent(LocalEventName.SevenDayTargetDateUpdate, this, this.redraw);
    this.addAutoNetEvent(NetEventName.SevenTargetReward, this, this.redraw);
    // one action may advance many targets, so the list is drawn once for all of them
    const changed = (): void => timer.callLater(this, this.updataList);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, changed);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, changed);
    this.addAutoNetEvent(NetEventName.RechargeInfo, this, changed);
  }
  override updateAll(): void {
    const { view } = this;
    Cache.mission.checkCanGet();
    view.typeAwardList.data = DAYS;
    const { endDt, loginDays = 0 } = Cache.sevenTarget;
    // Counts from 0 and stops at the last day: loginDays 3 gives 2, 9 gives 6, and 0 or an unknown
    // value gives -1.
    const today = Math.min(loginDays, DAYS.length) - 1;
    // Compared before tab is reset below, so the list fades in only if the screen last stood on
    // another day or tab.
    const isNew = this.tab !== 0 || this.day !== today;
    this.tab = 0;
    // Comes before the two early returns, so the chests and the point count are filled even
    // without an end or a first day.
    this.updataList();
    if (!endDt) return;
    countDown(view.txt_lefttime, endDt, (left) => {
      view.txt_lefttime.text = `${Lang.get('剩余时间：')}<font color='#58e03d'>${DateUtil.formatTime(left)}</font>`;
    });
    if (today < 0) return;
    this.showDay(today, isNew);
  }

  private onSelectDay(): void {
    const chosen = this.view.typeAwardList.selectedIndex;
    if (isAhead(chosen + 1)) {
      notices.roll(Lang.get('未达到开放天数'));
      // The tap has already moved the selection, so it is put back to the day whose targets are
      // still shown.
      this.view.typeAwardList.setSelectedIndex(this.day);
    } else this.showDay(chosen, chosen !== this.day);
  }
  /**
   * Sets day first, because showTab and updataList read it. The tab is kept: going from day 2 to
   * day 3 while on the gifts shows the gifts of day 3.
   */
  private showDay(day: number, fadesIn: boolean): void {
    const { view } = this;
    this.day = day;
    view.typeAwardList.setSelectedIndex(day);
    // A type for which the day has no title gets no tab.
    view.list_tab.data = TABS.flatMap((type) => {
      const text = Cache.sevenTarget.getTabTitle(day + 1, type);
      return text ? [{ text }] : [];
    });
    this.showTab(this.tab, fadesIn);
  }
  private onSelectTypeChange(): void {
    const chosen = this.view.list_tab.selectedIndex;
    this.showTab(chosen, chosen !== this.tab);
  }
  /**
   * The field day counts from 0 and the cache from 1, hence day + 1. Gifts come from getMission2,
   * the other types from getMission.
   */
  private showTab(tab: number, fadesIn: boolean): void {
    const { view, day } = this;
    this.tab = tab;
    view.list_tab.setSelectedIndex(tab);
    const type = TABS[tab]!;
    const { sevenTarget } = Cache;
    view.TaskRewardList.data =
      type === GIFTS ? sevenTarget.getMission2(day + 1) : sevenTarget.getMission(type, day + 1);
    if (fadesIn) view.TaskRewardList.doAnimateShow();
    this.updataList();
  }

  /** Fills the list again: what is claimed or bought moves to the end. */
  private redraw(): void {
    const { TaskRewardList, list_tab } = this.view;
    // Until a day has been shown the tabs have no data, and day + 1 would ask for day 0. Then only
    // the cells and chests are drawn again.
    if (list_tab.data) this.showTab(this.tab, false);
    else this.updataList();
    if (TABS[this.tab] !== GIFTS) return;
    // a second tap would buy the gift that has moved up
    TaskRewardList.touchable = false;
    // The pause follows whichever event led here, so a change of date also blocks the gifts for
    // half a second.
    timer.once(SETTLE, TaskRewardList, () => {
      TaskRewardList.touchable = true;
    });
  }
  /**
   * Redraws the day and target cells from the data their lists already hold, so the targets keep
   * their order; a new order needs showTab. The chests do get fresh data.
   */
  private updataList(): void {
    const { view, day } = this;
    view.typeAwardList.redraw();
    view.TaskRewardList.redraw();
    view.taskNumList.data = Cache.sevenTarget.getTasksActiveData();
    view.txt_finishNum.text = String(Cache.sevenTarget.missionFinisheNum);
    view.list_tab.children.forEach((button, i) => {
      RedTipUtil.setCompRedTip(button as GComponent, Cache.sevenTarget.missionTypeRed(day + 1, TABS[i]));
    });
  }
}
