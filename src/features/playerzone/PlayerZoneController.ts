/*
 * Writes what the server tells about dress and message boards into Cache.playerZone and registers
 * the red dot for dress. After new dress data it also raises PlayerDressShowUpdate, so that open
 * windows can read the cache again.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { CMD_MESSAGE_DATA_PACK } from '#protocol/game';
import { CMD_PLAYER_DRESS_SHOW } from '#protocol/player';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';

/** Seconds between two messages that the player leaves on boards. */
const PAUSE = 22;

/** Keeps the player's own profile in step with the server. */
export class PlayerZoneController extends BaseController {
  protected override readonly takesEmpty = false;
  /**
   * The judge is passed as a bare method, so its object stands beside it as the caller. The event
   * in the second entry goes with this check.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.PlayerDressShow]: [
      { caller: Cache.playerZone, judge: Cache.playerZone.checkRedTip },
      [LocalEventName.PlayerZoneActiveDressShowSuccess],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_DRESS_SHOW, (told) => {
      // The cache is set before the event, because listeners read from the cache.
      Cache.playerZone.playerDressShow = told;
      Dispatcher.event(NetEventName.PlayerDressShowUpdate);
    });
    this.addQueryMsg(CMD_MESSAGE_DATA_PACK, (pack) => {
      // Seconds left until the next message may be left. With `first` at 1000 and the clock at
      // 1010 seconds, 1000 + 22 - 1010 leaves 12; once the pause is over, the result is zero or
      // negative.
      Cache.playerZone.msgLefttime = Math.floor(pack.first + PAUSE - ClockManager.inst.nowMillisecond / 1000);
      Cache.playerZone.msgPermission = pack.second;
    });
  }
}
