/*
 * Sends the cup's requests and writes the answers into the cache before handing them to the
 * caller, so that a callback can read either its argument or the cache. Bets and likes are booked
 * locally when the server has answered, not when they are sent. Comments, rankings and bet records
 * are passed straight to the caller and aren't cached.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type { SGuess, SGuessRecord, SMyRace, SRanks, SRoomInfo, SRoomInfos, STextInfo } from '#protocol/pvp';
import { RPC_Champion_Proxy, type SChampionInfo } from '#protocol/tournament';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Its place among the plays that the home screen lists. */
export const PLAY = 1;

export class ChampionProxy {
  getChampionInfo(done?: (info: SChampionInfo) => void): void {
    // The cache comes first, since its setter settles the stage and isOpening, which the last step
    // passes to the home screen. The caller's callback runs before the general update event.
    const told = (info: SChampionInfo): void => {
      Cache.champion.championInfo = info;
      done?.(info);
      Dispatcher.event(LocalEventName.ChampionInfoUpdate);
      if (ModuleUtil.isModuleOpen(ModuleType.Champion, null, false))
        Cache.home.optLimitGamePlay(PLAY, Cache.champion.isOpening);
    };
    RPC_Champion_Proxy.async_getChampionInfo(this, told, null);
  }
  getMyRace(done: (race: SMyRace) => void): void {
    const told = (race: SMyRace): void => {
      const { champion } = Cache;
      // Two cases are kept apart. A force of 0 means the player has no race, so isCanMatch is
      // false and isFail too. Otherwise a last race in round 3 while the cup is in round 4 means
      // the player was knocked out.
      champion.isCanMatch = race.force !== 0;
      champion.isFail = champion.isCanMatch && race.round < champion.round;
      if (champion.isFail) Dispatcher.event(NetEventName.ChampionMyRaceFail, champion.round);
      done(race);
    };
    RPC_Champion_Proxy.async_getMyRace(this, told, null);
  }
  getGuessInfo(done: (guess: SGuess) => void): void {
    const told = (guess: SGuess, coin: number, myOdd: Record<string, number>): void => {
      // Replaces both values with the server's, including stakes noted locally by guess.
      Object.assign(Cache.champion, { coin, myOdd });
      done(guess);
    };
    RPC_Champion_Proxy.async_getGuessInfo(this, told, null);
  }
  guess(entityId: Identity, money: number, done: () => void): void {
    const taken = (): void => {
      const { champion } = Cache;
      // Noting the stake also stops the invitation to bet, which requires an empty myOdd. A stake
      // of 50 out of 200 coins leaves 150, and that balance goes out with the event.
      champion.myOdd[entityId.sign] = money;
      champion.coin -= money;
      Dispatcher.event(NetEventName.ChampionCoinpdate, champion.coin);
      done();
    };
    RPC_Champion_Proxy.async_guess(this, taken, null, money, entityId);
  }
  getThirtyTwoRoomInfo(done: (rooms: SRoomInfos) => void): void {
    const told = (rooms: SRoomInfos): void => {
      // The same field is filled by the server's push, so whichever arrives last is kept.
      Cache.champion.roomInfo32 = rooms;
      done(rooms);
    };
    RPC_Champion_Proxy.async_getThirtyTwoRoomInfo(this, told, null);
  }
  getFourRoomInfo(done: (room: SRoomInfo) => void): void {
    const told = (room: SRoomInfo): void => {
      Cache.champion.roomInfo4 = room;
      done(room);
    };
    RPC_Champion_Proxy.async_getFourRoomInfo(this, told, null);
  }
  like(entityId: Identity, done: () => void): void {
    const liked = (): void => {
      Cache.champion.addLike(entityId);
      done();
    };
    RPC_Champion_Proxy.async_workShip(this, liked, null, entityId);
  }
  sendDanmu(text: string): void {
    RPC_Champion_Proxy.async_sendText(this, () => {}, null, text);
  }
  getDanmu(done: (texts: STextInfo[]) => void): void {
    RPC_Champion_Proxy.async_getText(this, done, null);
  }
  getRankInfo(done: (ranking: SRanks) => void): void {
    RPC_Champion_Proxy.async_getRankInfo(this, done, null);
  }
  getGuessRecord(done: (records: SGuessRecord[]) => void): void {
    RPC_Champion_Proxy.async_getGuessRecord(this, done, null);
  }
}
