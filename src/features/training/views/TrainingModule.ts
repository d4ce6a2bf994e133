/*
 * Shows the training lessons in two tabs, one for each progress group, and lets the player open a
 * lesson. What has been passed is read from Cache.training each time, so nothing about progress is
 * stored here except the order of the first tab. A training update from the server runs updateAll,
 * which sets the red dots and picks the tab, and the tab fills the list. Each TrainingMissionItem
 * then works out the state of its own row.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { type TrainRow, trainTable } from '#core/tables/t_train';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { Main as Fields, TrainingMissionItem as ItemFields } from '#ui/fields/Training';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** The hero who is shown as the teacher. */
const TEACHER = 30510;
const SHINE = 'UI_xsxl';
const ABOVE = -250;
const NEWCOMERS = 1;
const ADVANCED = 2;
/**
 * The rows are spread into a new array, so sorting the result never reorders what the table
 * returned.
 */
const lessonsOf = (progressGroup: number): TrainRow[] => [...trainTable.where({ progressGroup })];

/** A lesson: locked, open or passed. */
export class TrainingMissionItem extends ListRenderer<TrainRow, ItemFields> {
  override initOptUI(): void {
    // The row is read at the click, not here, so an item that has since been given another row
    // opens the right lesson.
    this.view.btn_ok.onClick(this, () =>
      ViewManager.showView(ModuleType.Training, PanelType.TrainSelectWindow, this.getData()!),
    );
  }
  override setData(row: TrainRow): void {
    super.setData(row);
    const { view } = this;
    const { training } = Cache;
    const isPassed = training.isPassed(row.id);
    view.list_missionRward.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    // The picture is the first selectable hero; a lesson without one asks for hero 0.
    view.load_smallBg.url = HeroUtil.getIconUrlByHeroId(row.selectableHeroesList[0]?.heroId ?? 0);
    view.btn_ok.title = Lang.get('进入训练');
    view.txt_mssionName.text = row.name;
    view.txt_missionDec.text = row.desc;
    // Passed comes before locked: a passed lesson is never shown as locked, even if isOpen says
    // no.
    const isLocked = !isPassed && !training.isOpen(row);
    view.c_state.selectedPage = isPassed ? 'passed' : isLocked ? 'locked' : 'open';
    const before = HtmlUtil.color(`${trainTable.get(row.prerequisite)?.name ?? ''}${Lang.get('教学')}`, Color.Color_16);
    view.txt_condition.text = isLocked ? Lang.get('需要完成【{0}】解锁', before) : '';
    RedTipUtil.setCompRedTip(view.btn_ok, !isPassed);
  }
}

/** The lessons, in two groups. */
export class TrainingModule extends BaseModule<Fields> {
  /** In the order in which they were passed. */
  private readonly newcomers = lessonsOf(NEWCOMERS);

  constructor() {
    super(ModuleType.Training, PackNameEnum.Training);
  }
  override initOptUI(): void {
    this.loadBg('banner.jpg', 'loader_banner');
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.view.list_mission.animateType = ListAnimation.FadeIn;
    this.view.btn_new.onClick(this, this.onNewTrain);
    this.view.btn_update.onClick(this, this.onUpdateTrain);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.TrainingInfoUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { training } = Cache;
    const { heroModel, btn_new, btn_update } = this.view;
    heroModel.heroId = TEACHER;
    this.ui3dEffect.addEffect3d(SHINE, this, 0, 0, ABOVE);
    const [first, second] = [NEWCOMERS, ADVANCED].map((group) => training.isPassedTypeMission(group));
    // The second tab stays gray until the whole first group is passed. The red dot sits on the
    // first tab until then, moves to the second, and goes out when both groups are passed.
    btn_update.grayed = !first;
    RedTipUtil.setCompRedTip(btn_new, !first);
    RedTipUtil.setCompRedTip(btn_update, !!first && !second);
    if (first) this.onUpdateTrain();
    else this.onNewTrain();
    // The delay means the module can be hidden before the message comes, so onHide clears the
    // timer and congratulate checks isShow again.
    if (training.sCompleteTrainCopy && training.isAllmissionFinish()) timer.once(200, this, this.congratulate);
  }
  private congratulate(): void {
    if (this.isShow) ViewManager.showView(ModuleType.Training, PanelType.TrainingWindow);
  }
  onNewTrain(): void {
    const isPassed = ({ id }: TrainRow): number => Number(Cache.training.isPassed(id));
    // Sorts the kept array in place. The sort is stable, so lessons passed earlier stay in front
    // of the one just passed: from A, B, C, passing C gives C, A, B, and passing B next gives C,
    // B, A. A fresh copy on each call would lose that order.
    this.newcomers.sort((a, b) => isPassed(b) - isPassed(a));
    this.list(this.newcomers, NEWCOMERS);
  }
  onUpdateTrain(): void {
    this.list(lessonsOf(ADVANCED), ADVANCED);
  }
  private list(lessons: TrainRow[], group: number): void {
    const { btn_new, btn_update, list_mission } = this.view;
    btn_new.selected = group === NEWCOMERS;
    btn_update.selected = group === ADVANCED;
    list_mission.data = lessons;
    list_mission.doAnimateShow();
  }
  override onHide(): void {
    timer.clear(this, this.congratulate);
    super.onHide();
  }
}
