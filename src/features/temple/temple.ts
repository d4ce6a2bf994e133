/*
 * Keeps the state of the temple's seats and links it to the server and to the battle. The proxy
 * requests the seats, stores the answer in the cache and then raises an event on which the views
 * read the cache again. A challenge reaches the proxy through the entry registered for the
 * temple's copy type, and the controller shows the result once the server reports the end of the
 * fight. Caches, proxies and controllers are registered on import, while the screens are loaded
 * only when needed.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { enterBy } from '#battle/copies/entries';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import {
  CMD_COMPLETE_STARWARCOPY,
  type SCompleteStarwarCopy,
  type SStarWarCopyInfo,
  type SStarWarPos,
} from '#protocol/copyresult';
import { NetProxy } from '#protocol/NetProxy';
import { CopyConfig, USUAL_MAP } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { getByCount } from '#rules/starwar';
import { contribute } from '#ui/contribute';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/cache/Cache' {
  interface Caches {
    temple: TempleCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    temple: TempleProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.TempleInfoUpdate]: [];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.TempleOccupantWindow]: SStarWarPos | undefined;
  }
}
/** A challenger's choices. */
interface Challenge {
  /**
   * The seat's number, counted from 1, and by how many evolutions the guardian is to be raised
   * above its present count.
   */
  pos: number;
  count: number;
}

/** The holders of the six god seats, and how long the player has to wait for the next challenge. */
class TempleCache extends CacheBase {
  readonly occupants = new Map<number, SStarWarPos>();
  /** In seconds. */
  restsUntil = 0;

  /**
   * Although it is called cd, the value is a point in time and not a duration. Seats are replaced
   * one by one, so a seat that the answer leaves out keeps its earlier entry.
   */
  set copyInfo({ cd, posVec }: SStarWarCopyInfo) {
    this.restsUntil = cd;
    for (const seat of posVec) this.occupants.set(seat.pos, seat);
  }
  /**
   * Becomes negative once the rest is over. With restsUntil at 1000 and the clock at 999500 ms,
   * half a second is left.
   */
  private get secondsLeft(): number {
    return this.restsUntil - ClockManager.inst.nowMillisecond / 1000;
  }
  get isInCD(): boolean {
    return this.secondsLeft >= 0;
  }
  get cdLefttime(): string {
    return DateUtil.formatTime4(this.secondsLeft);
  }

  /**
   * An empty seat still has an entry, but its owner's id is 0. The check also narrows the type, so
   * callers can read the seat without testing it again.
   */
  isOccupy(seat?: SStarWarPos): seat is SStarWarPos {
    return !!seat && seat.ownerId.id > 0;
  }
  /** The title that is worn on a seat whose guardian has evolved so often. */
  getTitleCfg(pos: number, count: number): DressShowRow | undefined {
    // The result can be undefined, for example for an evolution count that has no row, so callers
    // have to handle a seat without a title.
    return dressShowTable.get(getByCount(pos, count)?.title ?? 0);
  }
  /** The title of the seat that the player holds. */
  get ownTitle(): DressShowRow | undefined {
    // Takes the first match, which is enough as long as a player holds one seat at a time.
    const own = [...this.occupants.values()].find(({ ownerId }) => EntityUtils.isMySelf(ownerId));
    return own && this.getTitleCfg(own.pos, own.advanceCount);
  }
  /** Where the guardian of a seat is fought. */
  getMapId(seat?: SStarWarPos): number {
    // Uses the guardian's present evolution, not the one chosen for the challenge. Without a
    // guardian or a map of its own the usual map is taken.
    const guardian = seat && getByCount(seat.pos, seat.advanceCount);
    return CopyConfig.getMapId(guardian?.id ?? 0) ?? USUAL_MAP;
  }
}
class TempleProxy {
  getCopyInfo(): void {
    const told = (info: SStarWarCopyInfo): void => {
      // The cache has to be filled before the event is raised, because the listeners take the
      // seats from it.
      Cache.temple.copyInfo = info;
      Dispatcher.raise(LocalEventName.TempleInfoUpdate);
    };
    NetProxy.copy.async_getStarWarCopy(this, told, null);
  }
  challengeStarWar({ pos, count }: Challenge): void {
    // No callback is passed: the outcome arrives later as the completion message that the
    // controller handles.
    NetProxy.copy.async_challengeStarWar(this, null, null, pos, count);
  }
}
class TempleController extends CopyControllerBase {
  override readonly copyType = CopyType.Temple;

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addCopyCompleteMsg(CMD_COMPLETE_STARWARCOPY, this.onComplete);
  }
  override onEnter(): void {
    this.hide();
  }
  /**
   * The screens are opened from the bottom up: the home screen if the fight was watched, then the
   * temple unless the player is elsewhere, and the result last, so that the others don't cover it.
   */
  private onComplete(record: SCompleteStarwarCopy): void {
    const result = new FightResultInfo().initBySCompleteCopy(record);
    // the temple is shown over another screen, which the battle has closed
    if (this.isWatched) ViewManager.showView(ModuleType.Home);
    if (!this.isElsewhere) ViewManager.showView(ModuleType.Temple);
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
}

// The challenge is the object that the occupant window passes to enterCopy as its third argument,
// so both must agree on its shape.
enterBy(CopyType.Temple, (_copy, challenge: Challenge) => GameProxy.temple.challengeStarWar(challenge));
contribute({
  caches: { temple: TempleCache },
  proxies: { temple: TempleProxy },
  controllers: { Temple: TempleController },
  screens: { Temple: () => import('./screens') },
});
