/*
 * Connects the first-payment rewards to the rest of the game: the claim request, the server's
 * record, home icons, red dots, a shortcut and the gates of both modules. The server's record goes
 * into FirstRechargeCache, and the events raised around it make icons, dots and open windows look
 * at the cache again. A claim takes the same way, since its success is announced as
 * firstRechargeReward. The windows themselves are imported when their screens are first needed.
 */
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { Refused } from '#net/calls';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_FIRST_RECHARGE_DATA } from '#protocol/recharge';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { offerShortcut } from '#widgets/shortcuts';
import { FirstRechargeCache } from './FirstRechargeCache';

/**
 * Types only: this lets other code read Cache.firstRecharge. The class behind it is handed over in
 * contribute below, and the two names must agree.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    firstRecharge: FirstRechargeCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    firstRecharge: FirstRechargeProxy;
  }
}

class FirstRechargeProxy {
  getFirstRechargeReward(id: number): void {
    // The answer's content isn't used here; the event just tells listeners that a claim went
    // through.
    const claimed = (): void => Dispatcher.event(NetEventName.firstRechargeReward);
    // The refusal is logged and then passed on to the common handling, so the player's side of it
    // is the same as for other requests.
    const failed: Refused = (code, text) => {
      LogUtil.info('FirstRechargeProxy async_getFirstRechargeReward error');
      requestFail(code, text);
    };
    NetProxy.firstRecharge.async_getFirstRechargeReward(this, claimed, failed, id);
  }
}

const SHORTCUT = 8;
const { FirstRechargeInfo, DateUpdate } = LocalEventName;
/**
 * After any of these the red dots are judged again. DateUpdate belongs here because a new day can
 * make another reward due without a message about payments.
 */
const CHANGES = [
  FirstRechargeInfo,
  DateUpdate,
  NetEventName.firstRechargeReward,
  NetEventName.RechargeInfo,
  NetEventName.PlayerLevelUpdate,
];

class DayFirstRechargeController extends BaseController {
  /**
   * The method is passed without its object, so the cache goes along as caller. It is read while
   * the controller is constructed, which means the cache must exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.DayFirstRecharge]: [{ caller: Cache.firstRecharge, judge: Cache.firstRecharge.getDayRechargeRed }, CHANGES],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_FIRST_RECHARGE_DATA, (info) => {
      // The record has to be stored first, because allGet reads it.
      Cache.firstRecharge.hear('sFirstRechargeData', info, FirstRechargeInfo);
      if (!Cache.firstRecharge.allGet()) return;
      // Heard in two places: the listener below removes the home icon, and the day's window closes
      // itself.
      Dispatcher.event(LocalEventName.DayFirstRechargeIconHide);
      // Raised although nobody has just claimed, so that the red dots, which listen to it, are
      // judged again.
      Dispatcher.event(NetEventName.firstRechargeReward);
    });
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.DayFirstRecharge, [FirstRechargeInfo]);
    Dispatcher.on(LocalEventName.DayFirstRechargeIconHide, this, () =>
      Dispatcher.raise(LocalEventName.HomeRemoveIcon, IconResId.DayFirstRecharge),
    );
  }
}

/** The amounts of the tiers, with their red dots. */
const TIERS = [
  [RedTip.SuperFirstReCharge06, 1],
  [RedTip.SuperFirstReCharge30, 30],
  [RedTip.SuperFirstReCharge100, 100],
  [RedTip.SuperFirstReCharge200, 200],
] as const;

class SuperFirstRechargeController extends BaseController {
  /**
   * One entry for each tier. The tier's amount is passed as a parameter to the judge, so the tier
   * of 30 lights up its own dot only.
   */
  protected override redRegList: BaseController['redRegList'] = Object.fromEntries(
    TIERS.map(([dot, amount]) => [
      dot,
      [{ caller: Cache.firstRecharge, judge: Cache.firstRecharge.getCanGetRewardNum, params: [amount] }, CHANGES],
    ]),
  );

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addListenerOnInit(): void {
    // for those who come to it during play the icon waits until they start anew
    Dispatcher.on(LocalEventName.HomeIconInitComplete, this, () => {
      if (ModuleUtil.isModuleOpen(this.moduleType, null, false))
        Dispatcher.raise(LocalEventName.HomeAddIcon, IconResId.SuperFirstRecharge);
    });
    // The check runs with the cache as its object and raises SuperFirstRechargeIconHide itself
    // once all is claimed. The next listener then removes the icon.
    Dispatcher.on(FirstRechargeInfo, Cache.firstRecharge, Cache.firstRecharge.isAllGetSuperRecharge);
    Dispatcher.on(LocalEventName.SuperFirstRechargeIconHide, this, () =>
      Dispatcher.raise(LocalEventName.HomeRemoveIcon, IconResId.SuperFirstRecharge),
    );
  }
}

offerShortcut({
  type: SHORTCUT,
  name: '首充',
  isOpen: () => ModuleUtil.isModuleOpen(ModuleType.superFirstRecharge, null, false),
  press: () => ViewManager.showView(ModuleType.superFirstRecharge),
  // A tier with no claimable row gives 0 and doesn't count; the dot is 1 if at least one tier has
  // something, however many rows there are.
  dot: () => Number(TIERS.some(([, amount]) => Cache.firstRecharge.getCanGetRewardNum(amount))),
});

contribute({
  gates: {
    // Before the record arrives nothing counts as claimed, so allGet alone would open the module
    // too early.
    dayFisrtRecharge: () => !!Cache.firstRecharge.sFirstRechargeData && !Cache.firstRecharge.allGet(),
    // Asking this gate has an effect: when all is claimed, the check also raises the event that
    // removes the icon.
    superFirstRecharge: () => !Cache.firstRecharge.isAllGetSuperRecharge(),
  },
  caches: { firstRecharge: FirstRechargeCache },
  proxies: { firstRecharge: FirstRechargeProxy },
  controllers: { dayFisrtRecharge: DayFirstRechargeController, superFirstRecharge: SuperFirstRechargeController },
  screens: { FirstRecharge: () => import('./screens') },
});
