/*
 * Shows the tasks of the current chapter with their progress and lets the player take the reward
 * of each task and of the chapter. updateAll reads the chapter from the cache, keeps it in a field
 * and redraws everything; claim and chapterName work with that field. A row raises an event to
 * take its own reward or leads to the place of the task, while the window requests the chapter's
 * reward itself. The click handlers redraw nothing: that happens when the warship or mission
 * events arrive.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { MissionRow } from '#core/tables/t_mission';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemConfig } from '#rules/items/ItemConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { CHAPTERS, chapterTasks } from '#rules/warships/chapterTasks';
import type { ChapterTaskWindow as Fields, ChapterTaskItem as ItemFields } from '#ui/fields/ChapterTask';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { goToWhere } from '#widgets/goToWhere';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/**
 * Keys for Lang in the order of the chapters; chapter 1 is at index 0.
 */
const NAMES = ['起航：星辰大海', '征途：璀璨星河', '迷航：星空乱流', '奇景：宇宙黑洞', '得宝：银河级战舰'];
const DONE = Color.LightGreen;
const GOING = Color.Color_16;

export class ChapterTaskItem extends ListRenderer<MissionRow, ItemFields> {
  override initOptUI(): void {
    const { btn_canGet, btn_go } = this.view;
    // The id is read at the click, so a row that now shows another task commits the right one.
    btn_canGet.onClick(this, () => Dispatcher.raise(LocalEventName.MissionCommited, this.getData()!.id));
    btn_go.onClick(this, () => goToWhere(this.getData()!.id));
  }
  override setData(row: MissionRow): void {
    super.setData(row);
    const { id, text, rewards } = row;
    const { baseItem, taskTxt, c_btn, btn_canGet } = this.view;
    const isCommitted = MissionUtil.hasCommited(id);
    // A reward already taken rules out a due one, so the page is 'claimed' even if hasCompleted
    // still holds. The red dot follows isDue and goes out with it.
    const isDue = !isCommitted && MissionUtil.hasCompleted(id);
    // The row has one cell for items, so the first reward stands for all of them.
    const [first] = RewardUtil.parseConsumeToItemDatas(rewards);
    if (first) baseItem.itemData = first;
    c_btn.selectedPage = isCommitted ? 'claimed' : isDue ? 'claimable' : 'locked';
    RedTipUtil.setCompRedTip(btn_canGet, isDue ? 1 : 0);
    const goal = MissionUtil.getTargetCompleteCount(id);
    // The count turns green as soon as the task is completed, taken or not; the goal behind the
    // slash keeps the colour of the text.
    const colour = isCommitted || isDue ? DONE : GOING;
    const shown = `<font color='${colour}'>${StringUtil.formatNumber3(MissionUtil.getShownCount(id))}</font>`;
    taskTxt.text = `${text}(${shown}/${StringUtil.formatNumber3(goal)})`;
  }
}

/** Five chapters of tasks, each with a reward, that lead to the best warship. */
export class ChapterTaskWindow extends BaseWindow<Fields> {
  /**
   * Holds the chapter drawn last; updateAll replaces the first chapter set here.
   */
  private chapter: number = CHAPTERS[0];

  constructor() {
    super(PackNameEnum.ChapterTask, 'ChapterTaskWindow');
  }
  override initOptUI(): void {
    this.loadBg('chapterTaskBg.png');
    this.view.btn_get.onClick(this, this.claim);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, this.updateAll);
    // one action may advance several missions, so the list is drawn once for all of them
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => timer.callLater(this, this.updateAll));
  }
  private get chapterName(): string {
    return Lang.get(NAMES[this.chapter - 1]!);
  }

  override updateAll(): void {
    const { view } = this;
    const { zhanjian } = Cache;
    const next = zhanjian.currentChapter;
    // Without a current chapter the last one stays on show, and c_get goes to 'everyChapter' in
    // place of the claim button.
    this.chapter = next ?? CHAPTERS.at(-1)!;
    const tasks = chapterTasks(this.chapter);
    const progress = zhanjian.getChapterTaskPro(this.chapter);
    view.taskList.data = tasks;
    // The chapter's reward is the contents of an item whose id is looked up under the chapter
    // number. If that item has no configuration, undefined is passed to the parser.
    const gift = ItemConfig.getCfg(ConstConfig.getMapValue('StarTrek', this.chapter));
    view.rewardList.data = RewardUtil.parseConsumeToItemDatas(gift?.contents);
    view.txt_name.text = this.chapterName;
    view.txt_chapter.text = Lang.get('第{0}章', this.chapter);
    view.bar.max = tasks.length;
    view.bar.value = progress;
    // Progress is counted in tasks, so with three of five done the text is 3/5 and the bar has a
    // maximum of 5.
    view.txt_value.text = `${progress}/${tasks.length}`;
    view.c_get.selectedPage = next ? 'claimButton' : 'everyChapter';
    RedTipUtil.setCompRedTip(view.btn_get, zhanjian.isRedChapterReward());
  }
  private claim(): void {
    const { zhanjian } = Cache;
    // The order matters: a reward that is ready is requested and gives no notice. Otherwise, in a
    // chapter of five tasks, a progress of 5 means that task rewards are still to be taken, and 4
    // that a task is still to be done.
    if (zhanjian.isRedChapterReward()) GameProxy.zhanjian.getChapterTaskReward(this.chapter);
    else if (zhanjian.getChapterTaskPro(this.chapter) === chapterTasks(this.chapter).length)
      notices.roll(Lang.get('请先领取每项任务的奖励'));
    else notices.roll(Lang.get('请先完成{0}任务', this.chapterName));
  }
}
