import { approached } from '#battle/approach';
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { leaveField } from '#battle/copies/leaveField';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { skillTable } from '#core/tables/t_skill';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { CMD_COMPLETE_ENDLESS, SCompleteEndlessCopy } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { G } from '#scene/G';
import { HandupLogic } from '#scene/HandupLogic';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import type { BaseController } from '#ui/controllers/BaseController';
import { keepAsking } from '#ui/controllers/whenBack';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { TrailConfig } from './TrailConfig';
import { TrailCopyView } from './views/TrailCopyView';

/** A buff is chosen before the first floor, and then after each so many won floors. */
const BUFF_EVERY = 5;
const COPY_DATA = [NetEventName.CopyDataInit, NetEventName.CopyDataUpdate];
/** The red dots wait until the new state was stored. */
const STORED = [LocalEventName.TrailCopyInfoUpdated];

/** Leads from floor to floor, even while the player is on another screen. */
export class TrailController extends CopyControllerBase {
  readonly copyType = CopyType.Trail;
  /** Floors won since the last choice of a buff. */
  private passNum = 0;
  private employRolePos = 0;
  private isOver = false;
  /** Whether the server has told if an earlier page has left a climb. */
  private isRecalled = false;
  private readonly copyView = new TrailCopyView();
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.TrailSupport]: [
      { caller: Cache.trail, judge: Cache.trail.checkSupportRedTip },
      [LocalEventName.TrailGetMySupportSuccess, LocalEventName.TrailSupportSuccess],
    ],
    [RedTip.TrailSupportTab]: [
      { caller: Cache.trail, judge: Cache.trail.checkSupportRedTip },
      [LocalEventName.TrailGetMySupportSuccess, LocalEventName.TrailSupportSuccess],
    ],
    [RedTip.TrailStart]: [{ caller: Cache.trail, judge: Cache.trail.checkStartRedTip }, STORED],
    [RedTip.TrailFirstReward]: [{ caller: Cache.trail, judge: Cache.trail.checkGetFirstRewardRedTip }, STORED],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_ENDLESS, this.onCompleteCopy);
  }
  override addListenerOnInit(): void {
    for (const event of COPY_DATA) Dispatcher.on(event, this, this.onCopyUpdate);
    Dispatcher.on(LocalEventName.TrailOpenFormation, this, this.openFormation);
    Dispatcher.on(LocalEventName.TrailExitCopy, this, this.onTrailExitCopy);
    Dispatcher.on(LocalEventName.CopyEnterSuccess, this, this.onCopyEnterSuccess);
    Dispatcher.on(LocalEventName.TrailEnterAndSelectSkill, this, () => this.chooseBuff(0, true));
    Dispatcher.on(LocalEventName.TrailEnterToSelectSkill, this, () => {
      this.enterTrailScene(0, null, null, false);
      Dispatcher.event(LocalEventName.HomeShowTip);
    });
    keepAsking(this, () => GameProxy.trail.getMySupport());
    Dispatcher.on(LocalEventName.ModuleHided, this, (key) => {
      // whoever has chosen is on his way by then
      if (key === PanelType.TrailSkillSelectWindow) timer.callLater(this, this.leaveEmptyField);
    });
  }
  private onCopyUpdate(): void {
    Cache.trail.parseCopyData();
    Dispatcher.event(LocalEventName.TrailCopyInfoUpdated);
  }
  override afterModuleShow(): void {
    GameProxy.trail.getMySupport();
    GameProxy.trail.getFriendSupport();
  }

  // ---- the way in

  private openFormation(): void {
    const { trail, copy } = Cache;
    // only one climb at a time: one that goes on or waits is shown in place of a new one
    if (trail.checkWatingAndEnter() || copy.isInCopyByType(CopyType.Trail, true) || this.recall()) return;
    ViewManager.showView(ModuleType.Formation, null, {
      copyCfg: trail.copyCfg,
      afterSaveHandler: (arrangeId: number, cells: unknown, lent?: ReadonlyMap<number, unknown>) =>
        this.enterTrailScene(arrangeId, cells, lent),
    });
  }
  private onCopyEnterSuccess(_copy: unknown, entry: unknown): void {
    // only floors of a climb say with what they were entered
    if (!entry) return;
    const { currentFloor: floor, selectedSkill } = Cache.trail;
    Cache.trail.keepClimb({ floor, won: this.passNum, skillId: selectedSkill?.id });
  }
  /** Goes on with a climb of today that an earlier page has left; returns whether there may be one. */
  private recall(): boolean {
    const { trail } = Cache;
    const { leftClimb: left } = trail;
    if (this.isRecalled || !left) return false;
    trail.currentFloor = left.floor;
    trail.selectedSkill = skillTable.get(left.skillId ?? 0);
    this.passNum = left.won;
    this.isOver = false;
    // the server tells the last floor once more; whoever was beaten there reads how far he has come
    const told = (): void => {
      this.isRecalled = true;
      if (!this.isOver) this.openFormation();
    };
    // it has ended on another device
    const gone = (): void => {
      trail.currentFloor = trail.startFloor;
      told();
    };
    GameProxy.copy.finishCopy(trail.copyCfg.id, told, gone);
    return true;
  }
  /** Goes to the floor, where a buff is chosen. A climb that has waited for that goes on with the hero it has hired. */
  private enterTrailScene(
    _arrangeId: number,
    _posMap: unknown,
    employs?: ReadonlyMap<number, unknown> | null,
    isResetEmploy = true,
  ): void {
    const { trail, copy } = Cache;
    if (isResetEmploy) {
      this.passNum = 0;
      [this.employRolePos = 0] = employs?.keys() ?? [];
      trail.currentFloor = trail.startFloor;
      trail.selectedSkill = undefined;
    }
    // who stands on a field stays there until then
    if (!copy.copyId && !this.isElsewhere) {
      LoadingMgr.copyType = this.copyType;
      G.sceneManager.loadSceneById(trail.mapOf(trail.currentFloor));
    }
    ViewManager.hideView(this.moduleType);
    this.chooseBuff(this.employRolePos);
  }
  /** Whoever has closed the choice over the march would look at an empty floor. */
  private leaveEmptyField(): void {
    if (!Cache.copy.copyId && !approached() && HandupLogic.ins.isStop) leaveField();
  }
  /** The hired hero is named when a climb begins; later on he is in the party already. */
  private chooseBuff(employRolePos = 0, isBackground = false): void {
    ViewManager.showView(ModuleType.Trail, PanelType.TrailSkillSelectWindow, { employRolePos, isBackground });
  }
  override onEnter(): void {
    this.isOver = false;
    this.copyView.show();
  }
  /** After a won floor the battle's screen stays for the next one, unless the server refused it. */
  private get stays(): boolean {
    return !this.isOver && Cache.copy.copyId > 0;
  }
  override onExit(): void {
    if (!this.stays) this.copyView.hide();
  }
  protected override leadBack(): void {
    if (!this.stays) this.backToEntrance();
  }
  private backToEntrance(): void {
    // opening a full screen closes the one before it, so both are opened again
    ViewManager.showView(ModuleType.CopyHall, null, { callBack: () => ViewManager.showView(ModuleType.Trail) });
  }

  // ---- a floor is over

  private onCompleteCopy(completed: SCompleteEndlessCopy): void {
    const { failed, layer } = completed;
    if (failed) this.end(completed, layer - 1);
    // there is no floor above the last one
    else if (!TrailConfig.getByFloor(layer + 1)) this.end(completed, layer);
    else this.goOn(layer);
    // the entrance names the next floor
    Dispatcher.event(LocalEventName.TrailCopyInfoUpdated);
  }
  private goOn(layer: number): void {
    const { trail } = Cache;
    // after a lost line the last floor is told once more
    if (trail.currentFloor <= layer) this.passNum = (this.passNum % BUFF_EVERY) + 1;
    trail.currentFloor = layer + 1;
    if (this.passNum < BUFF_EVERY) this.enterNext({ skillId: 0, employRolePos: 0 }, trail.mapOf(layer + 1));
    else {
      trail.isWaitingSelectSkill = true;
      if (this.isNextBehind) trail.tellWaiting();
      else this.chooseBuff();
    }
  }
  /** Ends the climb after a lost floor or after the last one; the result counts as a success up to the last won floor. */
  private end(completed: SCompleteEndlessCopy, won: number, isExit = false): void {
    const { trail } = Cache;
    this.isOver = true;
    this.passNum = 0;
    trail.keepClimb();
    trail.currentFloor = trail.startFloor;
    trail.isWaitingSelectSkill = false;
    trail.tellWaiting();
    const result = new FightResultInfo().initBySCompleteCopy(completed, '', false);
    result.isSuccess = true;
    result.place = trail.copyCfg.name + (won ? ` · ${Lang.get('第{0}关', won)}` : '');
    result.backHandler = () => this.backToEntrance();
    if (!isExit) result.rewards = TrailConfig.getAccFloorRewards(trail.todayRewardMaxFloor + 1, won);
    ViewManager.showView(ModuleType.FightResult, null, { result });
    if (result.rewards.length) GameProxy.trail.getCompleteReward();
  }
  private onTrailExitCopy(): void {
    const { copy, trail } = Cache;
    const layer = trail.currentFloor || trail.startFloor;
    // the player may have gone elsewhere since he was asked
    if (copy.copyType === this.copyType) copy.cancelCopy(true);
    else copy.removeCopyIdByType(this.copyType);
    GameProxy.trail.getCompleteReward(true);
    this.end(record(SCompleteEndlessCopy, { failed: true, layer, copyCode: trail.copyCfg.code }), layer - 1, true);
    this.copyView.hide();
    if (ViewManager.isShow(ModuleType.Copy) && !this.isElsewhere) this.backToEntrance();
  }
}
