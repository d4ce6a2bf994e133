import { Cache } from '#core/cache/Cache';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type GuideRow, guideTable } from '#core/tables/t_guide';
import type { GObject } from '#engine/interface/GObject';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { getCompleteCondition } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { BaseController } from '#ui/controllers/BaseController';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { PackageManager } from '#ui/packages/PackageManager';
import { ViewManager } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { isCovered } from '#widgets/isCovered';
import { isNewsDue } from '#widgets/whenFree';
import { BAR, GuideManager } from './GuideManager';
import type { GuideView } from './views/GuideView';

interface Guide {
  missionId: number;
  guideId: number;
  /** The steps that are still to be shown. */
  steps: GuideRow[];
  /** The guide has been shown before, so its texts are left out. */
  isAgain: boolean;
  /** A step has been lit or wasn't needed, or the player was led to the first one a second time. */
  isMet?: boolean;
}
interface Lit {
  guide: Guide;
  step: GuideRow;
  object: GObject;
}
/** Milliseconds between two checks. The next four numbers count checks. */
const LOOK = 100;
/** For how long the screen may be blocked between two steps, and a list may scroll to its row. */
const VEIL = 15;
/** After how long a later step or another guide is shown. */
const PATIENCE = 30;
/** After how long a guide that leads nowhere begins anew. */
const LOST = 100;
/** The same for one that is over though its mission isn't done. */
const AGAIN = 60;
/** Milliseconds until a reconnect has closed all screens. */
const RECONNECT = 1000;
/** The mission for which a guide is tried out. */
const TRIED = 10012;
/** Milliseconds for closing the developer panel before the guide that is tried out begins. */
const TRIAL = 2000;
/** The kind of a step that points at nothing. */
const SILENT = 1;

const isGuide = (missionId: number): boolean => getCompleteCondition(missionId)[0]?.type === Deed.Guide;

/**
 * Runs the tutorials. It checks again and again which step's control can be pressed now, and lights that one. Since
 * only controls are lit that can be pressed, the player can never get stuck: not by another window, a lost fight or a
 * lost connection.
 */
export class GuideController extends BaseController {
  static ins?: GuideController;
  private guides: Guide[] = [];
  /** The player's own guides, while a developer tries one out. */
  private waiting?: Guide[];
  /** Guides finished since the page was loaded: if the report was lost with the connection, it is sent again. */
  private readonly done = new Set<number>();
  private lit?: Lit;
  /** A guide has been shown, and hasn't ended. */
  private isStarted = false;
  /** The last step that was lit has been pressed. */
  private isPressed = false;
  /** Views that have opened over the guide. */
  private pauseViewList: BaseGUIView[] = [];
  /** What the last check has found: a step or nothing, for how many checks already, and where its control was. */
  private sight: { step?: GuideRow; checks: number; x?: number; y?: number } = { checks: 0 };
  /** The step whose list was scrolled to show it, and how often. */
  private scrolled: { step?: GuideRow; times: number } = { times: 0 };
  /** For how many checks no step was lit. */
  private lost = 0;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Zero);
    GuideController.ins = this;
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.MissionGuideUpdate, this, this.guideUpdate);
    Dispatcher.on(LocalEventName.ViewOpenComplete, this, this.onOpenView);
    Dispatcher.on(LocalEventName.GuideClose, this, () => {
      if (this.isShow) this.giveUp();
    });
  }

  /** Whether a step is still to be shown. */
  get isWaiting(): boolean {
    return this.guides.length > 0;
  }

  static jumGuide(guideId: number): void {
    GuideController.ins?.jump(guideId);
  }
  private jump(guideId: number): void {
    const own = this.waiting ?? this.guides;
    this.waiting = guideId ? own : undefined;
    this.guides = guideId ? [] : own;
    timer.clear(this, this.begin);
    if (guideId) {
      Framework.log('开始调试指引：', guideId);
      timer.once(TRIAL, this, this.begin, [guideId]);
    } else this.watch();
  }
  private begin(guideId: number): void {
    const steps = stepsOf(guideId);
    if (steps.length) this.guides = [{ missionId: TRIED, guideId, steps, isAgain: false }];
    void PackageManager.load(PackNameEnum.Guide);
    this.watch();
  }

  private guideUpdate({ guideId, missionId }: { guideId: number; missionId: number }): void {
    if (this.waiting) return;
    const known = this.guides.find((guide) => guide.guideId === guideId);
    if (this.done.has(guideId)) GameProxy.mission.completeGuide(guideId);
    // the server sends guides again after a reconnect, which closes all screens
    else if (known) {
      known.steps = stepsOf(guideId);
      this.isStarted = false;
      this.hide();
      timer.clear(this, this.activeGuide);
      timer.once(RECONNECT, this, this.watch);
      return;
    } else {
      const steps = stepsOf(guideId);
      if (guideTable.where({ guideId })[0]?.start) this.guides.push({ missionId, guideId, steps, isAgain: false });
      // otherwise the words would stand alone for a moment
      for (const { npc } of steps)
        if (npc) void loader.load(URLManager.getImgUrl(`${npc}.png`, PackNameEnum.Npc), 'image');
      // guides of the main missions come before those for a level
      this.guides.sort((a, b) => a.missionId - b.missionId);
    }
    void PackageManager.load(PackNameEnum.Guide);
    this.watch();
  }
  private watch(): void {
    timer.loop(LOOK, this, this.activeGuide);
  }

  private onOpenView(_name: string, view?: BaseGUIView): void {
    const step = this.guides[0]?.steps[0];
    if (this.isShow && step && view && GuideManager.isPauseGuide(step, view)) this.pauseViewList.push(view);
  }
  private get isPause(): boolean {
    this.pauseViewList = this.pauseViewList.filter(({ isShow }) => isShow);
    return !!this.pauseViewList.length && Cache.story.isPlayGuide;
  }
  /** A press beside what covers the guide closes it, except for questions that need an answer. */
  closePauseViews(): void {
    if (!this.isPause) return;
    for (const view of [...this.pauseViewList]) if (view.isPopup || !view.modal) view.dismiss();
  }

  private activeGuide(): void {
    this.guides = this.guides.filter(
      ({ missionId }) => this.waiting || MissionUtil.hasTaken(Cache.mission.getMissionById(missionId)),
    );
    if (!this.guides.length) timer.clear(this, this.activeGuide);
    // a new level is told a moment after the battle that has brought it, but not during a lesson
    const isLater = !this.isShow && Cache.mission.isCompleteGuide && isNewsDue();
    // the bar could be pressed at once, before there is anything to see of the screen that a step has opened
    const isFree = Cache.story.isPlayGuide && !ControllerManager.isGoing && !isLater;
    const found = isFree ? this.find() : undefined;
    const { sight: last } = this;
    const checks = found?.step === last.step ? last.checks + 1 : 0;
    this.sight = { step: found?.step, checks, ...found?.object.localToGlobal() };
    const isStill = this.sight.x === last.x && this.sight.y === last.y;
    // a button shrinks under the finger: without its light the press wouldn't count
    if (found && (this.isLit(found) || (isStill && this.isDue(found)))) this.light(found);
    else this.wait();
  }
  /** The first step whose control can be pressed now. */
  private find(): Lit | undefined {
    for (const guide of this.guides) {
      // the bar is there on every screen: the lesson would darken one that the player has just opened
      if (!guide.isMet && guide.steps[0]?.host === BAR && isCovered()) continue;
      for (const step of [...guide.steps]) {
        if ((step !== guide.steps[0] && step.host === BAR) || !GuideManager.checkViewOpen(step)) continue;
        const object = GuideManager.getTargetPoint(step);
        const isFirst = step === guide.steps[0];
        const isShown =
          !isFirst || step.child <= 0 || (object && (this.hasScrolled(step) || GuideManager.isWhole(object)));
        if (object && isShown && GuideManager.isFree(object, this.view)) return { guide, step, object };
        if (!isFirst) continue;
        if (object === null) this.skip(guide);
        else GuideManager.reveal(step, object);
      }
    }
    return undefined;
  }
  /** Leaves out a step that isn't needed, and those on screens that it would have opened. */
  private skip(guide: Guide): void {
    guide.isMet = true;
    const isAway = (step?: GuideRow): boolean =>
      !!step && step.host !== BAR && GuideManager.getTargetPoint(step) === undefined;
    do this.delCurrGuide(guide);
    while (isAway(guide.steps[0]));
  }
  /** Whether the step's list was scrolled as far as it goes. */
  private hasScrolled(step: GuideRow): boolean {
    const times = this.scrolled.step === step ? this.scrolled.times + 1 : 1;
    this.scrolled = { step, times };
    return times > VEIL;
  }
  /** The next step in order is shown at once; others have to wait. */
  private isDue({ guide, step }: Lit): boolean {
    return (guide === this.guides[0] && step === guide.steps[0]) || this.sight.checks > PATIENCE;
  }
  private isLit({ step, object }: Lit): boolean {
    return this.isShow && this.lit?.step === step && this.lit.object === object;
  }

  private light(found: Lit): void {
    const { guide, step, object } = found;
    if (this.isLit(found)) {
      (this.view as GuideView).keepUp();
      return;
    }
    this.guides = [guide, ...this.guides.filter((each) => each !== guide)];
    guide.steps.splice(0, guide.steps.indexOf(step));
    guide.isMet = true;
    this.lit = found;
    this.lost = 0;
    this.isStarted = true;
    this.isPressed = false;
    this.pauseViewList = [];
    const pressed = (): void => this.pressed(found);
    ViewManager.showView(ModuleType.Guide, null, { step, object, pressed, isSilent: guide.isAgain });
  }
  private pressed({ guide, step }: Lit): void {
    this.lit = undefined;
    this.isPressed = true;
    if (guide.steps[0] === step) this.delCurrGuide(guide);
    if (guide.steps.length) return;
    // one whose mission ends with it comes again if the line was lost before the server knew
    if (!this.waiting && !isGuide(guide.missionId)) Cache.mission.setTaught(guide.missionId);
    this.closeView();
  }
  /**
   * Between two steps the screen is blocked for a moment; if the next step takes longer, the player can press anything.
   */
  private wait(): void {
    this.lit = undefined;
    const [guide] = this.guides;
    if (!guide?.steps.length) this.closeView();
    else if (this.isShow) {
      const view = this.view as GuideView;
      view.shut();
      if (this.isPause) {
        view.makeWay(this.pauseViewList.at(-1)!);
        return;
      }
      if (!Cache.story.isPlayGuide) this.hide();
      else if (this.sight.checks > VEIL) {
        this.hide();
        if (!ControllerManager.isGoing && this.isGone(guide)) this.lose(guide);
      }
    }
    if (guide) this.seek(guide);
  }
  /**
   * Whether the control of the next step isn't there though its view is, or has gone before it was pressed. A tab may
   * still be on its way.
   */
  private isGone({ steps: [step] }: Guide): boolean {
    const isMeant = this.isStarted && !!step && (!this.isPressed || GuideManager.isHostOpen(step));
    return isMeant && !GuideManager.getTargetPoint(step);
  }
  /** Lets a guide that has lost its player begin anew. */
  private seek(guide: Guide): void {
    if (Cache.story.isFree && !ControllerManager.isGoing) this.lost++;
    // during the opening, who hurries from battle to battle is never free for long
    else if (Cache.mission.isCompleteGuide) this.lost = 0;
    if (this.lost < (guide.steps.length ? LOST : AGAIN)) return;
    this.lost = 0;
    const all = stepsOf(guide.guideId);
    const isBegun = guide.steps.length < all.length;
    if (isBegun && isGuide(guide.missionId)) {
      this.lose(guide);
      return;
    }
    if (isBegun) Object.assign(guide, { steps: all, isAgain: true });
    // who leaves the path during the opening is led back to it; later guides don't insist, unless he went elsewhere while
    // their screen was on its way
    if (Cache.mission.isCompleteGuide && (guide.isMet || isCovered())) return;
    guide.isMet = true;
    if (!this.find()) Dispatcher.raise(LocalEventName.MissionTaken, guide.missionId);
  }

  private delCurrGuide(guide: Guide): void {
    const step = guide.steps.shift();
    Framework.log(`删除指引id:【${guide.guideId}】, 步骤:【${step?.step}】`);
    Dispatcher.raise(LocalEventName.GuideDelete, guide.steps[0]);
    if (!guide.steps.length) this.onGuideEnd(guide);
  }
  private lose({ guideId, steps: [next] }: Guide): void {
    Framework.logError(`指引异常！找不到指引的按钮！guideId=${guideId},step=${next?.step}`);
    this.giveUp();
  }
  /** Ends a guide before its last step. */
  private giveUp(): void {
    const [guide] = this.guides;
    if (!guide) return;
    guide.steps = [];
    this.onGuideEnd(guide);
    this.closeView();
  }
  private closeView(): void {
    if (this.isShow) this.hide();
    if (!this.isStarted) return;
    this.isStarted = false;
    Dispatcher.event(LocalEventName.GuideEnd);
  }
  private onGuideEnd({ guideId, missionId }: Guide): void {
    if (this.waiting) this.guides = [];
    if (this.waiting || !isGuide(missionId)) return;
    this.guides = this.guides.filter((guide) => guide.guideId !== guideId);
    this.done.add(guideId);
    GameProxy.mission.completeGuide(guideId);
  }
}

const stepsOf = (guideId: number): GuideRow[] =>
  guideTable
    .where({ guideId })
    .filter(({ kind }) => kind !== SILENT)
    .toSorted((a, b) => a.step - b.step);
