/*
 * Stores the festival's messages from the server in the cache and then raises the events on which
 * pages and red dots look again. The order matters: listeners read the cache, so an event raised
 * first would show them the old state. The red-dot list ties each page to a method of the cache
 * and to the events that can change its answer. One message carries no state and leads to the
 * announcement instead.
 */
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher, type EventType } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_ACCUM_RECHARGE_GIFT, CMD_ACTIVE_ASSUM_LOGIN, CMD_MAGIC_SUMMON } from '#protocol/festival';
import { CMD_ACTIVE_LUCKY_PACK, CMD_ACTIVE_PARTY_GIFT } from '#protocol/giftpack';
import { CMD_MAGIC_SUMMON_DATA } from '#protocol/summon';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { whenFree } from '#widgets/whenFree';

const { ActiveTemplateListSets, AddActivity, DelActivity } = NetEventName;
/**
 * These events can open or close an activity or change what the player has unlocked. As the gate
 * in the cache depends on both, each red dot listens to them besides the events of its own data.
 */
const RUNS: EventType[] = [ActiveTemplateListSets, AddActivity, DelActivity, NetEventName.PlayerLevelUpdate];

/** Keeps the festival's hall, its icon and its red dots in step with the server, and shows the announcement. */
export class FestivalController extends BaseController {
  /**
   * The judges are passed as bare methods, so caller has to name the object they work on.
   * Cache.festival is read while the controller is being constructed: the cache must exist by
   * then, and replacing it later would leave the dots judging the old one.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.FestivalHeroWindow]: [
      { caller: Cache.festival, judge: Cache.festival.heroHasRed },
      [LocalEventName.MissionStatusUpdate, LocalEventName.HeroStarSuccess, LocalEventName.PlayerHerosUpdated, ...RUNS],
    ],
    [PanelType.FestivalSignWindow]: [
      { caller: Cache.festival, judge: Cache.festival.loginHasRed },
      [LocalEventName.FestivalLoginUp, ...RUNS],
    ],
    [PanelType.FestivalRechargeWindow]: [
      { caller: Cache.festival, judge: Cache.festival.rechargeHasRed },
      [LocalEventName.FestivalRechargeUp, NetEventName.DailyRechargeInfo, ...RUNS],
    ],
    [PanelType.FestivalEvocationWindow]: [
      { caller: Cache.festival, judge: Cache.festival.summonHasFree },
      [NetEventName.FestivalMagicSummonUpdate, ...RUNS],
    ],
    [PanelType.FestivalEvocationTargetWindow]: [
      { caller: Cache.festival, judge: Cache.festival.evocationTargetHasRed },
      [LocalEventName.MissionStatusUpdate, ...RUNS],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    // The handlers keep this one object and write into it, so it has to stay the cache that the
    // pages read.
    const { festival } = Cache;
    this.addQueryMsg(CMD_ACTIVE_ASSUM_LOGIN, (info) => {
      festival.assumLogins = info;
      Dispatcher.event(LocalEventName.FestivalLoginUp);
    });
    this.addQueryMsg(CMD_ACTIVE_ACCUM_RECHARGE_GIFT, (info) => {
      festival.rechargeGift = info;
      Dispatcher.event(LocalEventName.FestivalRechargeUp);
    });
    this.addQueryMsg(CMD_ACTIVE_LUCKY_PACK, (info) => {
      festival.luckyPack = info;
      Dispatcher.event(NetEventName.FestivalLuckDogGiftInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_PARTY_GIFT, (info) => {
      festival.partyGift = info;
      Dispatcher.event(NetEventName.FestivalPartGiftInfo);
    });
    this.addQueryMsg(CMD_MAGIC_SUMMON_DATA, (info) => {
      // The message may come empty; then the last known state stays and no event is raised.
      if (!info) return;
      festival.magicSummon = info;
      Dispatcher.event(NetEventName.FestivalMagicSummonUpdate);
    });
    // Opening goes through whenFree rather than straight from the message, which can arrive at any
    // moment.
    this.addQueryMsg(CMD_MAGIC_SUMMON, () => {
      whenFree(this, () => this.announce());
    });
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.Festival);
  }

  /** Opens the announcement, once for each time that the server asks for it. */
  private announce(): void {
    // Tested when the announcement's turn comes, not when the message arrives.
    if (OpenConfig.isOpen('FestivalPropagateWindow', false))
      ViewManager.showView(ModuleType.Festival, PanelType.FestivalPropagateWindow);
  }
}
