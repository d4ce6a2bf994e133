import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type { SGuess, SMyRace, SRanks, SRoomInfo, SRoomInfos } from '#protocol/pvp';
import {
  RPC_Champion_Proxy,
  RPC_PeakChampion_Proxy,
  RPC_WeekChampion_Proxy,
  type SChampionInfo,
  type SPeakChampionGuess,
  type SPeakChampionInfo,
  type SPeakChampionMyRace,
  type SWeekChampionInfo,
} from '#protocol/tournament';
import type { CupInfo } from './CupCache';
import { CupProxy } from './CupProxy';
import { champion, peakChampion, weekChampion } from './cups';

/** Cups with one team for each player, whose bracket has several rooms and a final one. */
export abstract class LeagueProxy<I extends CupInfo = CupInfo> extends CupProxy<SGuess, I> {
  protected abstract override readonly service: Pick<
    typeof RPC_Champion_Proxy,
    | 'async_getMyRace'
    | 'async_getGuessInfo'
    | 'async_guess'
    | 'async_getRankInfo'
    | 'async_getGuessRecord'
    | 'async_workShip'
    | 'async_sendText'
    | 'async_getText'
  >;
  protected abstract askRooms(done: (rooms: SRoomInfos) => void): void;
  protected abstract askFinal(done: (room: SRoomInfo) => void): void;

  getMyRace(done?: (race: SMyRace) => void): void {
    const told = (race: SMyRace): void => {
      this.takeRace(race.force !== 0, race.round);
      done?.(race);
    };
    this.service.async_getMyRace(this, told, null);
  }
  getGuessInfo(done?: (guess: SGuess) => void): void {
    const told = (guess: SGuess, coin: number, bets: Record<string, number>): void =>
      this.takeGuess(guess, coin, bets, done);
    this.service.async_getGuessInfo(this, told, null);
  }
  guess(entityId: Identity, money: number, done?: () => void): void {
    this.service.async_guess(this, () => this.takeBet(entityId, money, done), null, money, entityId);
  }
  getRankInfo(done: (ranking: SRanks) => void): void {
    this.service.async_getRankInfo(this, done, null);
  }
  getRooms(done: () => void): void {
    this.askRooms((rooms) => {
      this.cup.cache.roomInfos = rooms;
      done();
    });
  }
  getFinalRoom(done: () => void): void {
    this.askFinal((room) => {
      this.cup.cache.finalRoom = room;
      done();
    });
  }
}

export class ChampionProxy extends LeagueProxy<SChampionInfo> {
  readonly cup = champion;
  readonly play = 1;
  protected override readonly infoEvent = LocalEventName.ChampionInfoUpdate;
  protected readonly service = RPC_Champion_Proxy;

  getChampionInfo(done?: (info: SChampionInfo) => void): void {
    const told = (info: SChampionInfo): void => {
      champion.cache.updateMyLikeInfo(info.workShip);
      this.takeInfo(info, done);
    };
    RPC_Champion_Proxy.async_getChampionInfo(this, told, null);
  }
  protected askRooms(done: (rooms: SRoomInfos) => void): void {
    RPC_Champion_Proxy.async_getThirtyTwoRoomInfo(this, done, null);
  }
  protected askFinal(done: (room: SRoomInfo) => void): void {
    RPC_Champion_Proxy.async_getFourRoomInfo(this, done, null);
  }
}

export class WeekChampionProxy extends LeagueProxy<SWeekChampionInfo> {
  readonly cup = weekChampion;
  readonly play = 2;
  protected readonly service = RPC_WeekChampion_Proxy;

  getChampionInfo(done?: (info: SWeekChampionInfo) => void): void {
    const told = (info: SWeekChampionInfo): void => {
      weekChampion.cache.updateMyLikeInfo(info.workShip);
      this.takeInfo(info, done);
      Dispatcher.event(NetEventName.WeekChampionGiveLike);
    };
    RPC_WeekChampion_Proxy.async_getWeekChampionInfo(this, told, null);
  }
  protected askRooms(done: (rooms: SRoomInfos) => void): void {
    RPC_WeekChampion_Proxy.async_getSixtyFourRoomInfo(this, done, null);
  }
  protected askFinal(done: (room: SRoomInfo) => void): void {
    RPC_WeekChampion_Proxy.async_getEightRoomInfo(this, done, null);
  }
  /** After a like, other buttons may have to go grey, and the entrance shows the new number of likes. */
  override like(entityId: Identity, done?: () => void): void {
    super.like(entityId, () => {
      done?.();
      this.getChampionInfo();
    });
  }
}

/** Cups with three teams for each player, played in divisions. */
export class PeakChampionProxy extends CupProxy<SPeakChampionGuess, SPeakChampionInfo> {
  readonly cup = peakChampion;
  readonly play = 3;
  protected override readonly infoEvent = LocalEventName.PeakChampionInfoUpdate;
  protected readonly service = RPC_PeakChampion_Proxy;

  getChampionInfo(done?: (info: SPeakChampionInfo) => void): void {
    const told = (info: SPeakChampionInfo, liked: Identity[]): void => {
      peakChampion.cache.updateMyLikeInfo(liked);
      this.takeInfo(info, done);
    };
    RPC_PeakChampion_Proxy.async_getPeakChampionInfo(this, told, null);
  }
  getEightRankInfo(division: number, done: (ranks: SRanks['ranks']) => void): void {
    RPC_PeakChampion_Proxy.async_getEightRankInfo(this, ({ ranks }) => done(ranks), null, division);
  }
  getMyRace(done?: (race: SPeakChampionMyRace) => void): void {
    const told = (race: SPeakChampionMyRace): void => {
      if (race.force) this.takeRace(true, race.round);
      done?.(race);
    };
    RPC_PeakChampion_Proxy.async_getMyRace(this, told, null);
  }
  getGuessInfo(done?: (guess: SPeakChampionGuess) => void): void {
    const told = (guess: SPeakChampionGuess, coin: number, bets: Record<string, number>): void =>
      this.takeGuess(guess, coin, bets, done);
    RPC_PeakChampion_Proxy.async_getGuessInfo(this, told, null);
  }
  /** The stake is fixed here, so it isn't sent. */
  guess(entityId: Identity, money: number, done?: () => void): void {
    RPC_PeakChampion_Proxy.async_guess(this, () => this.takeBet(entityId, money, done), null, entityId);
  }
  getRankInfo(done: (ranking: SRanks) => void, division = 1): void {
    RPC_PeakChampion_Proxy.async_getRankInfo(this, done, null, division);
  }
  getPromotionRoomInfo(division: number, done: (rooms: SRoomInfos) => void): void {
    RPC_PeakChampion_Proxy.async_getPromotionRoomInfo(this, done, null, division);
  }
  /** The rooms of the first three rounds, or the final one. */
  getChampionRoomInfo(division: number, type: number, done: (rooms: SRoomInfos) => void): void {
    RPC_PeakChampion_Proxy.async_getChampionRoomInfo(this, done, null, type, division);
  }
}
