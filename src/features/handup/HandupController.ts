import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { Fights } from '#battle/Fights';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LogType, LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_PLAYER_CHECKPOINT_INFO,
  CMD_PLAYER_HANGUP_TIME,
  CMD_PLAYER_PASS_REWARD_INFO,
  CMD_PLAYER_QUICKCHALLENGECOUNT,
  type SPlayerHangupTime,
} from '#protocol/campaign';
import { CMD_COMPLETE_CHECKPOINT, type SCompleteCheckpointCopy } from '#protocol/copyresult';
import { CMD_QUICK_HANG_UP_PROP } from '#protocol/player';
import { CopyType } from '#rules/copies/CopyType';
import { formationManners } from '#rules/formation/manners';
import { G } from '#scene/G';
import { HandupLogic } from '#scene/HandupLogic';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { HandupPreload } from '#scene/preload/HandupPreload';
import { PreloadMode } from '#scene/preload/PreloadBase';
import type { BaseController } from '#ui/controllers/BaseController';
import { ControllerManager } from '#ui/controllers/ControllerManager';
import { guide } from '#ui/hooks/guide';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { ask } from '#ui/views/ask';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';
import { wayTo } from '#ui/way';
import { RedTip } from '#widgets/reddots/RedTip';
import { whenFree } from '#widgets/whenFree';
import { fillParty } from './fightBoss';
import { HandupModule } from './views/HandupModule';

/** From this share of the longest idle time on the player is reminded to claim. */
const NEARLY_FULL = 0.8;
/** Between looks at the chest, so that its red dot comes to those who leave the page open. */
const WATCH = 60_000;
const BOSS_WAIT = 3000;
const AFTER_RESULT = 100;
/** Checkpoints on whose way the first recharge is offered. */
const RECHARGE_OFFERS = [6, 21];
/** From this checkpoint on the icon of the serial lottery may be there. */
const LOTTERY_SEEN = 7;
/** Milliseconds to wait while the server hasn't sent the party's checkpoint yet. */
const UNKNOWN = 200;
const OVER_THE_MARCH = [PanelType.FightDetailView, PanelType.HandupTop];
/** Screens behind which the map is visible. */
const OVER_THE_MAP = [ModuleType.Handup, ModuleType.TrialTower, ModuleType.Copy];

/** The campaign: keeps its state, and lets the party march while the map is visible. */
export class HandupController extends CopyControllerBase {
  readonly copyType = CopyType.MainLine;
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.HandupReward]: [
      { caller: this, judge: () => Number(this.share >= NEARLY_FULL) },
      [NetEventName.HandupTimeUpdate],
    ],
    [RedTip.HandupQuick]: [
      { caller: this, judge: () => Cache.handup.quickHandupRed },
      [NetEventName.HandupQuickCount, NetEventName.HandupInfoUpdate, NetEventName.RechargePrivilegeShopInfo],
    ],
    [RedTip.HandupCrossReward]: [
      { caller: this, judge: () => Cache.handup.crossRewardRed },
      [NetEventName.HandupPassRewardInfo, NetEventName.HandupInfoUpdate],
    ],
  };

  /** The first recharge is offered after the next victory without a plot, and never after a defeat. */
  private isOfferDue = false;
  private hasLost = false;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.One);
  }
  override initView(): HandupModule {
    return new HandupModule();
  }

  override initServer(): void {
    const { handup } = Cache;
    this.addQueryMsg(CMD_PLAYER_HANGUP_TIME, this.onHandupTime);
    this.addQueryMsg(CMD_PLAYER_CHECKPOINT_INFO, (info) => handup.initCheckpointInfo(info));
    this.addQueryMsg(CMD_PLAYER_QUICKCHALLENGECOUNT, (told) => {
      handup.quickChallegeCout = told.quickChallengeCount;
      handup.bufferEndTime = told.buffEndTime * 1000;
      LogUtil.debug('快速挑战次数', LogType.DEFAULT, told);
      Dispatcher.event(NetEventName.HandupQuickCount);
    });
    this.addCopyCompleteMsg(CMD_COMPLETE_CHECKPOINT, this.onCompleteCheckpoint);
    this.addMsg(CMD_QUICK_HANG_UP_PROP, ({ maps: reward }) => {
      const { effectEx = 0, itemAmount = 0 } = Cache.pack.curQuickHandUp ?? {};
      const handupMinute = effectEx * itemAmount;
      ViewManager.showView(ModuleType.Handup, PanelType.HandupOffline, { nots2c: true, handupMinute, reward });
    });
    this.addQueryMsg(CMD_PLAYER_PASS_REWARD_INFO, ({ getReward }) => {
      handup.passRewardInfo = getReward;
      Dispatcher.event(NetEventName.HandupPassRewardInfo);
    });
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.EnterHandUp, this, this.onEnterHandup);
    // others hear of the party first
    Dispatcher.on(LocalEventName.PlayerLoaded, this, () => timer.callLater(this, this.laterCheck));
    Dispatcher.on(LocalEventName.ConnectNetWorkSec, this, this.onConnetSec);
    Dispatcher.on(LocalEventName.ModuleShowed, this, this.onModuleShowed);
    Dispatcher.on(LocalEventName.SceneLoaded, this, this.onSceneLoaded);
    Dispatcher.on(LocalEventName.ViewClosed, this, this.onViewClosed);
    document.addEventListener('visibilitychange', () => this.onVisibleChange());
  }

  private get share(): number {
    const { handupTime, maxHandupTime } = Cache.handup;
    return handupTime / maxHandupTime;
  }
  private onHandupTime({ beginTime }: SPlayerHangupTime): void {
    const { handup } = Cache;
    handup.startTime = beginTime * 1000;
    if (this.share >= NEARLY_FULL && !guide.isRunning())
      whenFree(this, () => {
        // the player may have emptied it in the meantime, or stand before it
        if (this.share < NEARLY_FULL || this.isShow) return;
        handup.isShowHandupAlert = true;
        ask(Lang.get('您的挂机收益将达上限，请前往战斗界面领取'), () => this.onEnterHandup());
      });
    timer.loop(WATCH, this, this.watchChest);
    this.watchChest();
  }
  private watchChest(): void {
    Dispatcher.event(NetEventName.HandupTimeUpdate);
  }

  /** Called with the result of the fight against a boss. */
  private onCompleteCheckpoint(record: SCompleteCheckpointCopy): void {
    LogUtil.debug('关卡结算：', LogType.DEFAULT, record);
    this.hasLost = record.failed;
    if (RECHARGE_OFFERS.includes(Cache.handup.id)) this.isOfferDue = true;
    if (Cache.handup.id === LOTTERY_SEEN) Dispatcher.event(LocalEventName.SeriesLotteryIcon);
    const result = new FightResultInfo().initBySCompleteCopy(record);
    result.backHandler = () => this.onEnterHandup();
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  /** The fight has been decided: who closes the page now mustn't miss the hero who had made room. */
  override onEnter(): void {
    fillParty();
  }
  override onExit(): void {
    LogUtil.debug('退出主线副本,进入挂机');
    Cache.handup.nextFightTime = ClockManager.inst.nowMillisecond + BOSS_WAIT;
    fillParty();
  }
  /** Shows the march behind the result window. */
  protected override leadBack(): void {
    this.onEnterHandup(true);
  }
  /** Opens the march. If it is open already, `showTips` tells the player so. */
  private onEnterHandup(force = false, showTips = true): void {
    const { handup } = Cache;
    LogUtil.debug('点击战斗');
    if (!handup.isInit) {
      timer.once(UNKNOWN, this, this.onEnterHandup, [force, showTips]);
      return;
    }
    // other battles go on behind the march, and one that is over only waits on its field for the outcome
    if (this.isWatched && Fights.ins.of(CopyType.MainLine) && !force) {
      if (showTips) notices.roll(Lang.get('当前正在战斗中'));
      return;
    }
    // a battle that was left before its screen had come leaves its map behind, or this one without the party
    const isOnMap = G.sceneManager.sceneId === handup.mapId;
    const isMarching = isOnMap && !HandupLogic.ins.isStop && !Cache.copy.copyId;
    if (this.isShow && !force && showTips && isMarching) {
      // windows that cover the march are closed
      if (ViewManager.isOnlyOneIndexViewShow(OVER_THE_MARCH, true)) notices.roll(Lang.get('正在战斗中'));
      return;
    }
    // a player who had left the fight against the boss comes back into it
    if (!force && Fights.ins.of(CopyType.MainLine) && Cache.copy.isInCopyByType(CopyType.MainLine, true)) return;
    LogUtil.debug('进入挂机');
    ViewManager.showView(ModuleType.Handup);
    this.enterHandupMap();
  }
  private enterHandupMap(): void {
    const { mapId } = Cache.handup;
    LogUtil.debug(`进入挂机地图 ${mapId}`);
    if (!mapId) {
      Framework.logError('服务器没有下推关卡数据');
      return;
    }
    LoadingMgr.copyType = CopyType.MainLine;
    const { ins } = HandupPreload;
    ins.finishHandler = () => Dispatcher.raise(NetEventName.FormationUpdate, CopyType.MainLine);
    const home = (): void => {
      const { ground = this.moduleType } = ViewManager;
      const isComing = this.isLoading || !!wayTo(this.moduleType);
      if (ground !== this.moduleType && !isComing) return;
      // it would show an empty field
      if (isComing) ViewManager.hideView(this.moduleType);
      ViewManager.showView(ModuleType.Home);
    };
    G.sceneManager.loadSceneById(mapId, () => ins.initRes(), true, ins.mode === PreloadMode.Off, home);
    ins.fetchParty();
  }
  /** The player may have gone on while it was loading. */
  private onSceneLoaded(): void {
    const { ground } = ViewManager;
    if (ground) this.showMapBehind(ground);
  }
  private showMapBehind(screen: ModuleType): void {
    G.sceneManager.gameScene.visible = OVER_THE_MAP.includes(screen);
  }
  private onModuleShowed(module: ModuleType, index: ViewIndex): void {
    if (index !== ViewIndex.One) return;
    this.showMapBehind(module);
    if (module === ModuleType.Handup) {
      LogUtil.debug('打开挂机面板');
      this.laterCheck();
    }
    if (module === ModuleType.Copy) ViewManager.showView(ModuleType.Handup, PanelType.HandupTop, { copy: true });
  }
  override onCopyViewHided(): void {
    if (!this.isShow) ViewManager.hideView(ModuleType.Handup, PanelType.HandupTop);
  }
  private onViewClosed(module: ModuleType | null, panel: PanelType | null): void {
    // heroes lent by the story only fight against that boss
    if (module === ModuleType.Formation) formationManners.delete(CopyType.MainLine);
    // level-up windows that waited for the result are shown first
    if (module === ModuleType.FightResult || panel === PanelType.PlayerLevelUpWindow)
      timer.once(AFTER_RESULT, this, this.showDropChangeView);
    if (panel === PanelType.HandupDropChangeView) this.offerRecharge();
    // answered, or closed with a lost line
    if (!Alert.instance?.isShow) Cache.handup.isShowHandupAlert = false;
  }
  private offerRecharge(): void {
    if (!this.isOfferDue) return;
    // a new level is told some time after the result, and would lie over the offer
    whenFree(this.offerRecharge, () => {
      if (this.hasLost || guide.isLeading()) return;
      if (!ControllerManager.getController(ModuleType.superFirstRecharge)) return;
      this.isOfferDue = false;
      ViewManager.showView(ModuleType.superFirstRecharge);
    });
  }
  private showDropChangeView(): void {
    if (ViewManager.isShow(PanelType.PlayerLevelUpWindow)) return;
    const { dropChanges: changes } = Cache.handup;
    if (!changes) {
      this.offerRecharge();
      return;
    }
    Cache.handup.dropChanges = undefined;
    ViewDelayManager.instance.showView(ModuleType.Handup, PanelType.HandupDropChangeView, { changes });
  }
  private laterCheck(): void {
    LogUtil.debug(`hanup 玩家加载完成 ${Cache.copy.isInCopyByType(CopyType.MainLine)} ${this.isShow}`);
    if (this.isShow) HandupLogic.ins.start(G.sceneManager.gameScene);
  }
  /** On a new line the party marches on as soon as the server has told it again. */
  private onConnetSec(): void {
    if (HandupLogic.ins.isStop) return;
    HandupLogic.ins.stop();
    G.sceneManager.gameScene.removePlayer();
  }
  /** Browsers slow down timers in hidden pages, so the march starts anew when the page is visible again. */
  private onVisibleChange(): void {
    LogUtil.debug('舞台变化');
    if (document.hidden || HandupLogic.ins.isStop) return;
    HandupLogic.ins.stop();
    this.laterCheck();
  }

  override onShow(): void {
    // a lost line may have kept the hero away
    fillParty();
    for (const panel of OVER_THE_MARCH) ViewManager.showView(ModuleType.Handup, panel);
  }
  override onHide(): void {
    for (const panel of OVER_THE_MARCH) ViewManager.hideView(ModuleType.Handup, panel);
  }
}
