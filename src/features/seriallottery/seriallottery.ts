/*
 * Holds the state of the draw rounds and connects it to the rest of the game. The controller
 * receives the lottery's record, raises the round and passes the record to the cache with an
 * event; the gate, the red dot, the shortcut and the windows then read the cache. Requests go
 * through the proxy and return hero ids. Everything is registered by the calls at the end when the
 * module is imported, but the windows themselves are loaded later through a dynamic import.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_SERIAL_LOTTERY_INFO, type SPlayerSerialLotteryInfos } from '#protocol/lottery';
import { NetProxy } from '#protocol/NetProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { currentRound, ROUNDS, SerialTask, SlotState, serialRound, slotsOf, taskOf } from '#rules/summon/serialLottery';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { offerShortcut } from '#widgets/shortcuts';

/**
 * Declares only the type of the entry; the object behind it comes from the caches given to
 * contribute below. The same holds for the proxy further down.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    serialLottery: SerialLotteryCache;
  }
}
/**
 * Ties the panel to the data it is opened with, a list of heroes.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.LimitSerialLotteryGetItemsWindow]: readonly TPlayerRole[];
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    serialLottery: SerialLotteryProxy;
  }
}

const { LimitSerialLottery, PlayerLevelUpdate, HandupInfoUpdate } = NetEventName;
const SHORTCUT = 9;

/** Three rounds of free draws; the player keeps one draw of each. */
class SerialLotteryCache extends CacheBase {
  /**
   * Undefined until the record arrives, and the gate below keeps the lottery closed for that long.
   */
  serialLottery?: SPlayerSerialLotteryInfos;
  serialLotteryRound = 1;

  /** With the choice of the last round all its draws are closed. */
  get isOver(): boolean {
    return this.serialLotteryRound === ROUNDS && this.stateOf(slotsOf(ROUNDS)[0]!) === SlotState.Claimed;
  }
  get isOpen(): boolean {
    return ModuleUtil.isModuleOpen(null, PanelType.LimitSerialLottery, false);
  }
  stateOf(slot: number): SlotState {
    // A slot without an entry counts as not yet drawn. The same answer comes back when there is no
    // record at all, so callers for whom that matters test for the record themselves.
    return this.serialLottery?.rewardInfo[slot] ?? SlotState.Waiting;
  }
  isRedSeriesLottery(): number {
    // Only states in which the player can act count. Drawn waits for the round's condition and
    // Claimed is finished, so neither lights the dot.
    const waits = slotsOf(this.serialLotteryRound).some((slot) =>
      [SlotState.Waiting, SlotState.Claimable].includes(this.stateOf(slot)),
    );
    // Without the test for the record every slot would count as Waiting. The result is 1 or 0.
    return Number(this.isOpen && !!this.serialLottery && waits);
  }
  /** The condition that must be met before the heroes of a round can be taken. */
  getConditionSeriesLottery(): string {
    const row = serialRound(this.serialLotteryRound);
    if (!row) return '';
    const { kind, need } = taskOf(row);
    // A kind that SerialTask doesn't know gives no text.
    if (!SerialTask[kind]) return '';
    // A level counts when reached: need 30 at level 27 leaves 3. A stage counts when passed, hence
    // the 1 more: need 50 at stage 48 leaves 3, at stage 50 still 1, and only at 51 none.
    const left = kind === SerialTask.Level ? need - Cache.role.level : need - Cache.handup.id + 1;
    if (left <= 0) return Lang.get('可领取');
    return Lang.get(kind === SerialTask.Level ? '再升{0}级\n可领取' : '再通{0}关\n可领取', left);
  }
}

/**
 * Receives the ids of heroes; the window looks up their rows in heroTable.
 */
type Heroes = (heroIds: number[]) => void;
class SerialLotteryProxy {
  getLotteryInfo(slot: number, done: Heroes): void {
    NetProxy.seriesLottery.async_getLotteryInfo(this, done, null, slot);
  }
  lottery(slot: number, done: Heroes): void {
    NetProxy.seriesLottery.async_lottery(this, done, null, slot);
  }
  getSeriesLotteryRewards(slot: number, done: Heroes): void {
    NetProxy.seriesLottery.async_getRewards(this, done, null, slot);
  }
}

class SerialLotteryController extends BaseController {
  /**
   * The judge is handed over as a bare method, so its caller must go with it to serve as this.
   * Both are read when the controller is constructed, and the cache has to exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.LimitSerialLottery]: [
      { caller: Cache.serialLottery, judge: Cache.serialLottery.isRedSeriesLottery },
      [LimitSerialLottery, PlayerLevelUpdate, HandupInfoUpdate],
    ],
  };

  override initServer(): void {
    const { serialLottery } = Cache;
    this.addQueryMsg(CMD_PLAYER_SERIAL_LOTTERY_INFO, (info) => {
      // without its record the lottery is gone
      const round = currentRound(info?.rewardInfo ?? {});
      // The round only moves forward: if currentRound gives 1 while 2 is stored, 2 stays. It is
      // set before the record is passed on, because listeners to the event read the round together
      // with the slot states.
      serialLottery.serialLotteryRound = Math.max(serialLottery.serialLotteryRound, round);
      serialLottery.hear('serialLottery', info, LimitSerialLottery);
    });
  }
  override addListenerOnInit(): void {
    const { LimitActivitie } = ModuleType;
    checkShowIcon(
      LimitActivitie,
      IconResId.LimitActiveSeriesLottry,
      [LimitSerialLottery, LocalEventName.SeriesLotteryIcon],
      PanelType.LimitSerialLottery,
    );
  }
}
// The entries that depend on the cache are functions, since the cache is registered only by the
// call below and its state changes during play.
offerShortcut({
  type: SHORTCUT,
  name: '30连抽',
  isOpen: () => Cache.serialLottery.isOpen,
  press: () => ViewManager.showView(ModuleType.LimitActivitie, PanelType.LimitSerialLottery),
  tip: () => Cache.serialLottery.getConditionSeriesLottery(),
  dot: () => Cache.serialLottery.isRedSeriesLottery(),
});

contribute({
  gates: {
    // Closed before the record arrives and again after the choice of the last round.
    LimitSerialLottery: () => !!Cache.serialLottery.serialLottery && !Cache.serialLottery.isOver,
  },
  caches: { serialLottery: SerialLotteryCache },
  proxies: { serialLottery: SerialLotteryProxy },
  screenless: [SerialLotteryController],
  screens: { LimitActivitie: () => import('./screens') },
});
