import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Countdown } from '#core/time/Countdown';
import { Seconds } from '#core/time/units';
import type { SSkyLadderInfo } from '#protocol/ladder';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { ladderHours, serverMoment } from '#rules/hours';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** The player's place on the ladder, and whom they have worshipped. */
export class CrossLadderCache extends CacheBase {
  ladderInfo?: SSkyLadderInfo;
  rivalInfos?: readonly SRivalPlayerInfo[];
  /** Worships by the player's sign; undefined until the server has answered. */
  myWorkShip?: Readonly<Record<string, number>>;
  /** The opponent of the next fight. */
  enemyFightInfo?: SRivalPlayerInfo;
  private readonly cooling = new Countdown();

  /** Seconds until new positions may be asked for. */
  get coolTime(): number {
    return this.cooling.seconds;
  }
  set coolTime(seconds: number) {
    this.cooling.seconds = seconds;
  }

  /** Seconds until the weekend's ladder closes; 0 while it isn't open. */
  get lefttime(): number {
    return Math.ceil(ladderHours(serverMoment()) * Seconds.hour);
  }
  /** Whether the ladder runs and the player may take part. */
  get isOpen(): boolean {
    return !!this.ladderInfo?.players.length;
  }
  get challengesLeft(): number {
    const { totalBuyCount = 0, challengeCount = 0 } = this.ladderInfo ?? {};
    return ConstConfig.getValue2('SkyLadder') + totalBuyCount - challengeCount;
  }
  setInfo(info: SSkyLadderInfo): void {
    this.ladderInfo = info;
  }
  setWorships(rivalInfos: readonly SRivalPlayerInfo[], myWorkShip: Readonly<Record<string, number>>): void {
    Object.assign(this, { rivalInfos, myWorkShip });
    Dispatcher.raise(LocalEventName.RedTipRefresh, PanelType.CrossLadderTempleWindow);
  }
  isRedGiveLike(): number {
    const { rivalInfos = [], myWorkShip } = this;
    if (!ModuleUtil.isModuleOpen(ModuleType.CrossLadder, null, false)) return 0;
    return Number(
      !!myWorkShip && rivalInfos.some(({ publicPlayer }) => !(myWorkShip[publicPlayer.entityId.sign]! > 0)),
    );
  }
}
