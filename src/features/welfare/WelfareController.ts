/*
 * Stores what the server sends about welfare in Cache.welfare and announces every message with an
 * event of its own. The red dots hang on the same events: redRegList names, for a panel, the check
 * to run and the events after which its answer may differ. Data therefore flows one way, from
 * message to cache to whoever listens.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_UPGRADE_FUND, CMD_ACTIVE_WEEK_LIMIT_BUY } from '#protocol/fund';
import { CMD_DAILY_SIGN_DATA, CMD_EXCLUSIVE_PRIVILEGE_DATA } from '#protocol/signin';
import { CMD_MONTH_CARD_INFO } from '#protocol/vip';
import { CMD_ACTIVE_REFERRAL_CODE } from '#protocol/welfare';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';

const { DailySign, WelfareMonthCardInfo, GrowthFundUpadtaInfo, ReferralCodeRewardInfoUpdate } = NetEventName;
const { PlayerLevelUpdate, WeekLimitBuyInfo, ExclusivePrivilegeInfo } = NetEventName;

/** Keeps sign-in, cards, funds and the other benefits in step with the server. */
export class WelfareController extends BaseController {
  /**
   * The checks are passed without their object and use this, hence the caller beside them. An
   * event missing from a list would leave its dot out of date. The fund also needs SettingUpdate,
   * because its check reads the stored setting FUND_LOOKED_AT, and PlayerLevelUpdate, because its
   * rewards ask for a level.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.DailySignView]: [
      { caller: Cache.welfare, judge: Cache.welfare.haveWelfareRedPoint },
      [DailySign, PlayerLevelUpdate],
    ],
    [PanelType.ReferralCodeView]: [
      { caller: Cache.welfare, judge: Cache.welfare.isRedReferralCode },
      [ReferralCodeRewardInfoUpdate],
    ],
    [PanelType.GrowthFundView]: [
      { caller: Cache.welfare, judge: Cache.welfare.isRedGrowthFund },
      [GrowthFundUpadtaInfo, PlayerLevelUpdate, LocalEventName.SettingUpdate],
    ],
    [PanelType.WelfareMonthCardView]: [
      { caller: Cache.welfare, judge: Cache.welfare.isRedMonthCard },
      [WelfareMonthCardInfo, PlayerLevelUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const { welfare } = Cache;
    // The handlers store first and dispatch second, since listeners read the cache and would
    // otherwise draw the previous state. The new info replaces the old object whole, so nobody
    // should hold on to an earlier one.
    this.addQueryMsg(CMD_DAILY_SIGN_DATA, (info) => {
      welfare.dailySign = info;
      Dispatcher.event(DailySign);
    });
    this.addQueryMsg(CMD_MONTH_CARD_INFO, (info) => {
      welfare.monthCatdInfo = info;
      Dispatcher.event(WelfareMonthCardInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_UPGRADE_FUND, (info) => {
      welfare.sGrowthFund = info;
      Dispatcher.event(GrowthFundUpadtaInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_REFERRAL_CODE, (info) => {
      welfare.referralCodeInfo = info;
      Dispatcher.event(ReferralCodeRewardInfoUpdate);
    });
    // This message and the subscription's below have no entry in redRegList: they refresh whoever
    // listens but light no dot here.
    this.addQueryMsg(CMD_ACTIVE_WEEK_LIMIT_BUY, (info) => {
      welfare.weekLimitBuyInfo = info;
      Dispatcher.event(WeekLimitBuyInfo);
    });
    this.addQueryMsg(CMD_EXCLUSIVE_PRIVILEGE_DATA, (info) => {
      welfare.exclusivePrivilegeInfo = info;
      Dispatcher.event(ExclusivePrivilegeInfo);
    });
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.Wefare);
  }
}
