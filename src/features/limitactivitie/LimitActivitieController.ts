/*
 * Takes the pushes of the server for the activities of limited time, stores them in
 * Cache.limitActicitie and tells the rest of the client by an event. The order is the same for
 * every push: write the field, then raise the event, so a listener that reads the cache finds the
 * new state. The events also drive the red dots, because the table pairs a judge of the cache with
 * the events after which its answer may change. Views and judges therefore share one state, the
 * cache, and the events merely say that it changed.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher, type EventType } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import type { Command } from '#net/records';
import { CMD_PLAYER_TARGET_ACTIVE_INFOS } from '#protocol/daily';
import {
  CMD_ACTIVE_FIRE_PROTECTION,
  CMD_ACTIVE_HEROS_GATHER_AWARD,
  CMD_ACTIVE_LIMITED_TIME_REDEMPTION,
} from '#protocol/festival';
import { CMD_ACTIVE_UPLEVEL_GIFT } from '#protocol/fund';
import { CMD_ACTIVE_LIMIT_DISCOUNT_GIFT } from '#protocol/giftpack';
import { CMD_ACTIVE_DIAN_SHI_COIN } from '#protocol/target';
import { CMD_ACTIVE_ACCUMRECHARGE, CMD_ACTIVE_CONTOPUPREBATE, CMD_ACTIVE_DAY_RECHARGE } from '#protocol/topup';
import { CMD_BLACK_GOLD_CARD } from '#protocol/vip';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import type { LimitActiveCache } from './LimitActiveCache';

/**
 * An activity that starts or ends can change a red dot although no push for its own state arrives,
 * so these three events stand in the table beside the events of the single activities. The row of
 * the week card goes without them.
 */
const { ActiveTemplateListSets, AddActivity, DelActivity } = NetEventName;
const RUNS = [ActiveTemplateListSets, AddActivity, DelActivity];

/** Keeps the tabs, the icon and the red dots of the activities in step with the server. */
export class LimitActivitieController extends BaseController {
  protected override readonly takesEmpty = false;
  /**
   * A judge is taken off its object here, so the caller beside it has to supply the this. The
   * table is built when the controller is constructed: Cache.limitActicitie must exist by then,
   * and an instance put in its place later would not be the one the judges run on.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.LimitRiseLevelGiftView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitLevelHaveRed },
      [NetEventName.UpLevelGift, NetEventName.PlayerLevelUpdate, ...RUNS],
    ],
    [PanelType.LimitMidasTouchView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitMidasTouchRed },
      [NetEventName.DianShiCoinActive, ...RUNS],
    ],
    [PanelType.LimitTotalRechargeView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitTotalRechargeRed },
      [NetEventName.AccumRechargeInfo, ...RUNS],
    ],
    [PanelType.LimitSeriesRechargeGiftView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitSeriesRechargeGiftRed },
      [NetEventName.seriesRechargeInfo, ...RUNS],
    ],
    [PanelType.LimitDailyRechargeView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitDailyRechargeRed },
      [NetEventName.DailyRechargeInfo, NetEventName.RechargeInfo, ...RUNS],
    ],
    [PanelType.LimitTargetView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitTargetRed },
      [NetEventName.TargetActiveInfo, LocalEventName.MissionStatusUpdate, ...RUNS],
    ],
    [PanelType.LimitHeroGatherView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitHeroGatherRed },
      [NetEventName.LimitHeroGatherInfo, ...RUNS],
    ],
    [PanelType.LimitSpiritGodTempleView]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isLimitSpiritGodTempleRed },
      [NetEventName.SpiritGodTempleInfo, ...RUNS],
    ],
    [PanelType.LimitBlackWeekCard]: [
      { caller: Cache.limitActicitie, judge: Cache.limitActicitie.isRedBlackWeekCard },
      [NetEventName.BlackWeekCardInfo],
    ],
  };

  /**
   * The table of red dots is a field of this subclass, so it is filled after super returns; the
   * base constructor cannot read it yet.
   */
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  /**
   * A red dot follows a push only if the event named here also stands in redRegList. For example
   * CMD_ACTIVE_DIAN_SHI_COIN fills DianShiCoinInfo and raises DianShiCoinActive, which is in the
   * row with the judge isLimitMidasTouchRed. The events for the redemption, the fire protection
   * and the discount gifts have no such row.
   */
  override initServer(): void {
    this.keep(CMD_ACTIVE_UPLEVEL_GIFT, 'levelInfo', NetEventName.UpLevelGift);
    this.keep(CMD_ACTIVE_LIMITED_TIME_REDEMPTION, 'timeRedemption', NetEventName.LimitedTimeRedemptio);
    this.keep(CMD_ACTIVE_DIAN_SHI_COIN, 'DianShiCoinInfo', NetEventName.DianShiCoinActive);
    this.keep(CMD_ACTIVE_ACCUMRECHARGE, 'accumRechargeInfo', NetEventName.AccumRechargeInfo);
    this.keep(CMD_ACTIVE_CONTOPUPREBATE, 'seriesRechargeInfo', NetEventName.seriesRechargeInfo);
    this.keep(CMD_ACTIVE_DAY_RECHARGE, 'dailyRechargeInfo', NetEventName.DailyRechargeInfo);
    this.keep(CMD_ACTIVE_FIRE_PROTECTION, 'fireProtectInfo', NetEventName.FireProtectInfo);
    this.keep(CMD_ACTIVE_LIMIT_DISCOUNT_GIFT, 'sLimitedTimeDiscountGift', NetEventName.LimitDiscountGiftInfo);
    this.keep(CMD_ACTIVE_HEROS_GATHER_AWARD, 'sHeroGatherInfo', NetEventName.LimitHeroGatherInfo);
    this.keep(CMD_BLACK_GOLD_CARD, 'blackWeekCardInfo', NetEventName.BlackWeekCardInfo);
    this.addQueryMsg(CMD_PLAYER_TARGET_ACTIVE_INFOS, (info) => {
      // The old record has to be read before hear gets the new one, or there would be nothing to
      // compare with.
      const before = Cache.limitActicitie.targetActiveInfo;
      Cache.limitActicitie.hear('targetActiveInfo', info, NetEventName.TargetActiveInfo);
      // A change of activeType from 1 to 2 raises the second event, and LimitActivitieModule then
      // fills its cards anew. The first push has no predecessor and raises none.
      if (before && before.activeType !== info.activeType) Dispatcher.event(NetEventName.TargetActiveTypeChange);
    });
  }
  /** Stores a push. It replaces the old state, so a new run begins with nothing claimed. */
  private keep<Name extends keyof LimitActiveCache>(
    command: Command<NonNullable<LimitActiveCache[Name]>>,
    name: Name,
    event: EventType,
  ): void {
    this.addQueryMsg(command, (info) => {
      // The cast narrows the cache to the one field, since TypeScript cannot match a generic key
      // with its value otherwise. The signature ties the record of the command to the type of that
      // field.
      (Cache.limitActicitie as Pick<LimitActiveCache, Name>)[name] = info;
      // The event carries no data, so listeners have to read the cache; raised before the write,
      // it would show them the old state.
      Dispatcher.event(event);
    });
  }
  override addListenerOnInit(): void {
    const { BlackWeekCardInfo, SkinShopInfo, LimitSerialLottery } = NetEventName;
    // LimitActivitieModule listens to the same three events for its tabs, so a further source of
    // tabs needs its event in both places.
    checkShowIcon(this.moduleType, IconResId.LimitActive, [BlackWeekCardInfo, SkinShopInfo, LimitSerialLottery]);
  }
}
