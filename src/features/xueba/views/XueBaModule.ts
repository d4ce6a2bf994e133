/*
 * Runs the one screen that both passes share. Cache.xueba.currType says which pass is shown;
 * onShow sets it, and the head, the tabs and their panels read it from there. Info updates redraw
 * the whole head, while mission updates refresh just the points and the dots. Drawing the head
 * also marks the pass as seen, which ends the dot for unseen passes.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { ActivityType } from '#rules/activities/ActivityType';
import { Period } from '#rules/missions/conditions';
import type { Main } from '#ui/fields/XueBa';
import { countDown } from '#ui/parts/countDown';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { helpOf, showHelp } from '#ui/views/help';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { type PassKind, passKinds } from '../passKinds';
import { XueBaRewardPanel } from './XueBaRewardPanel';
import { XueBaDayTaskPanel, XueBaWeekTaskPanel } from './XueBaTaskPanel';

/** A pass: the tabs with its rewards and with its missions. */
export class XueBaModule extends BaseTabModule<Main> {
  protected override className: BaseTabModule['className'] = {
    [PanelType.XueBaRewardPanel]: ['XueBaRewardPanel', XueBaRewardPanel],
    [PanelType.XueBaDayTaskPanel]: ['XueBaDayTaskPanel', XueBaDayTaskPanel],
    [PanelType.XueBaWeekTaskPanel]: ['XueBaWeekTaskPanel', XueBaWeekTaskPanel],
  };

  constructor() {
    super(ModuleType.XueBa, PackNameEnum.XueBa, 'Main');
  }
  /**
   * Looked up at each use, so it follows currType when the screen is opened for the other pass.
   */
  private get kind(): PassKind {
    return passKinds[Cache.xueba.currType]!;
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    view.btn_help.onClick(this, this.explain);
    view.btn_unlockAdvancedTier.onClick(this, this.unlock);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getCommonRes('TabButtonItem4');
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.XueBaInfoUpdate, this, this.updateHead);
    // Put off through callLater, so the dots are worked out after the event instead of in the
    // middle of its dispatch.
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.updateProgress));
  }
  override onShow(data?: unknown): void {
    const { passType } = (data ?? {}) as TabData & { passType?: number };
    // Has to happen before super.onShow, so that whatever is built there already reads the right
    // pass.
    if (passType) Cache.xueba.currType = passType;
    super.onShow(data);
  }
  override updateAll(): void {
    this.updateHead();
  }

  /**
   * Reads everything afresh from the cache, so it serves both the opening and each later info
   * update.
   */
  private updateHead(): void {
    const { view, kind } = this;
    const { xueba, setting } = Cache;
    const { currType } = xueba;
    // Leaving here skips the rest, so a closed pioneer pass is neither marked as seen nor given a
    // countdown.
    if (currType === ActivityType.PioneerPass && !xueba.isOpen(currType)) {
      this.goBack();
      return;
    }
    view.c_state.selectedPage = xueba.isGetPrivilege(currType) ? 'bought' : 'advancedTier';
    view.txt_unlock.text = Lang.get(`解锁${kind.name}进阶`);
    // isPassRed returns 1 until this mark is stored. The test first keeps later info updates from
    // storing it again.
    if (!setting.getRedPointDone(kind.seen)) setting.setRedPointDone(kind.seen, true);
    // The end counts as 0 without info. When no time is left the callback leaves the text as it
    // is.
    countDown(view.txt_countdown, xueba.getInfoByType(currType)?.endDt ?? 0, (left) => {
      if (left) view.txt_countdown.text = `${Lang.get('重置时间:')}${DateUtil.formatTime(left)}`;
    });
    this.updateProgress();
  }
  private updateProgress(): void {
    const { xueba } = Cache;
    const { currType } = xueba;
    this.view.txt_passPoints.text = `${Lang.get(`${this.kind.name}值：`)}${xueba.getInfoByType(currType)?.integral ?? 0}`;
    // Matched to the tabs by position, so the order must be that of tabs.types: rewards, daily
    // missions, weekly missions. A further tab would need its own entry here.
    const dots = [
      xueba.isRewardRed(currType),
      xueba.isTaskRed(currType, Period.Daily),
      xueba.isTaskRed(currType, Period.Weekly),
    ];
    for (const [i, type] of this.tabs.types.entries()) RedTipUtil.setCompRedTip(this.tabs.button(type), dots[i]!);
  }
  /**
   * The window is opened with currType as its argument, and a pass already bought gets a notice in
   * its place.
   */
  private unlock(): void {
    const { currType } = Cache.xueba;
    if (Cache.xueba.isGetPrivilege(currType)) notices.roll(Lang.get(`${this.kind.name}已解锁`));
    else ViewManager.showView(ModuleType.XueBa, PanelType.XueBaAdvanceWindow, currType);
  }
  private explain(): void {
    // Help belongs to the module of the pass, XueBa or XueShen, although the screen itself runs as
    // XueBa for both.
    const help = helpOf(this.kind.module);
    if (help) showHelp(help);
    else notices.roll(Lang.get('功能未开启'));
  }
}
