/*
 * Stores what the server sends about both lotteries and tells the rest of the client. Each message
 * replaces the cached record of its lottery and then raises an event, which also has the red dots
 * judged again. Item messages set a timer as well, so that UpdataFree is raised when the free time
 * comes without any message.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { CMD_INTERGRAL_INFOS, CMD_LOTTERY_ITEM_REFRESH, CMD_TARGET_AWARDS, type SItems } from '#protocol/lottery';
import { Seeking } from '#rules/treasures/lottery';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';

/**
 * Events after which both red dots are judged again. The level is among them because the lottery
 * row, and with it the chests, can depend on it.
 */
const CHANGES = [
  NetEventName.IntergralInfo,
  NetEventName.TargetAwards,
  NetEventName.LotterItem,
  NetEventName.UpdataFree,
  NetEventName.PlayerLevelUpdate,
];

export class TreasuresSeekingController extends BaseController {
  protected override readonly takesEmpty = false;
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.TreasureSeekLuck]: [
      { caller: Cache.treasureSeek, judge: () => Cache.treasureSeek.haveTreasureRed(Seeking.Luck) },
      CHANGES,
    ],
    [RedTip.TreasureSeekHeigh]: [
      { caller: Cache.treasureSeek, judge: () => Cache.treasureSeek.haveTreasureRed(Seeking.High) },
      CHANGES,
    ],
  };
  /** The timers for the free draw and refresh, one for each lottery. */
  private readonly clocks: Partial<Record<Seeking, () => void>> = {};

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const { treasureSeek } = Cache;
    this.addQueryMsg(CMD_LOTTERY_ITEM_REFRESH, (items) => {
      // Stored before the event goes out, since those who listen read the cache.
      treasureSeek.lotterItem[items.type as Seeking] = items;
      this.awaitFree(items);
      Dispatcher.event(NetEventName.LotterItem);
    });
    this.addQueryMsg(CMD_TARGET_AWARDS, (targets) => {
      treasureSeek.targetAwards[targets.type as Seeking] = targets;
      Dispatcher.event(NetEventName.TargetAwards);
    });
    this.addQueryMsg(CMD_INTERGRAL_INFOS, (luck) => {
      treasureSeek.intergralInfo[luck.type as Seeking] = luck;
      Dispatcher.event(NetEventName.IntergralInfo);
    });
  }
  private awaitFree({ type, freshTime }: SItems): void {
    if (!freshTime) return;
    // The function is made once for each lottery and kept, because a timer is cleared by the
    // function it was set with. A new one each time would leave the former timer running.
    this.clocks[type as Seeking] ??= () => Dispatcher.event(NetEventName.UpdataFree);
    const tell = this.clocks[type as Seeking]!;
    ClockManager.inst.clearCallLater(tell, tell);
    // A time that has already passed is told at once.
    if (ClockManager.inst.isOverTimer(freshTime)) tell();
    else ClockManager.inst.addCallLater(freshTime, tell, tell);
  }
}
