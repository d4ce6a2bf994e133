import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { HomeGamePlay } from '#features/home/HomeCache';
import type { Identity } from '#net/Identity';
import type { SPublicPlayer } from '#protocol/cards';
import type { SGuessRecord, SRanks, STextInfo } from '#protocol/pvp';
import type { RPC_Champion_Proxy } from '#protocol/tournament';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { CupInfo } from './CupCache';
import type { Cup } from './cups';

/** Calls that are the same in all cups. */
type Service = Pick<
  typeof RPC_Champion_Proxy,
  'async_getGuessRecord' | 'async_workShip' | 'async_sendText' | 'async_getText'
>;
export interface Contestant {
  publicPlayer: SPublicPlayer;
}
/** A match to bet on. */
export interface Guess {
  fInfo: Contestant;
  sInfo: Contestant;
  /** The winner: 1 or 2. */
  stauts: number;
  odds: Record<string, number>;
  videoId: number;
}

/** Requests that are the same in all cups. */
export abstract class CupProxy<G extends Guess = Guess, I extends CupInfo = CupInfo> {
  abstract readonly cup: Cup;
  protected abstract readonly service: Service;
  /** The cup's number in the list of events on the home screen. */
  abstract readonly play: HomeGamePlay;
  /** Tells that the state of the cup has come. */
  protected readonly infoEvent?: LocalEventName.ChampionInfoUpdate | LocalEventName.PeakChampionInfoUpdate;
  abstract getChampionInfo(done?: (info: I) => void): void;
  abstract getGuessInfo(done?: (guess: G) => void): void;
  abstract guess(entityId: Identity, money: number, done?: () => void): void;
  abstract getRankInfo(done: (ranking: SRanks) => void, division?: number): void;

  protected takeInfo(info: I, done?: (info: I) => void): void {
    const { cache, module } = this.cup;
    cache.championInfo = info;
    done?.(info);
    if (this.infoEvent) Dispatcher.event(this.infoEvent);
    if (ModuleUtil.isModuleOpen(module, null, false)) Cache.home.optLimitGamePlay(this.play, cache.isOpening);
  }
  protected takeGuess(guess: G, coin: number, myOdd: Record<string, number>, done?: (guess: G) => void): void {
    Object.assign(this.cup.cache, { coin, myOdd });
    done?.(guess);
  }
  protected takeBet({ sign }: Identity, money: number, done?: () => void): void {
    const { cache } = this.cup;
    cache.myOdd[sign] = money;
    cache.coin -= money;
    Dispatcher.raise(this.cup.event('Coinpdate'), cache.coin);
    done?.();
  }
  /** Notes whether the player is still in the cup: their last fight must be in the present round. */
  protected takeRace(takesPart: boolean, round: number): void {
    const { cache } = this.cup;
    cache.isCanMatch = takesPart;
    if (round >= cache.round) return;
    cache.isFail = true;
    Dispatcher.raise(this.cup.event('MyRaceFail'), cache.round);
  }

  like(entityId: Identity, done?: () => void): void {
    const liked = (): void => {
      this.cup.cache.addLike(entityId);
      done?.();
    };
    this.service.async_workShip(this, liked, null, entityId);
  }
  sendDanmu(text: string, done?: () => void): void {
    this.service.async_sendText(this, () => done?.(), null, text);
  }
  getDanmu(done: (texts: STextInfo[]) => void): void {
    this.service.async_getText(this, done, null);
  }
  getGuessRecord(done: (records: SGuessRecord[]) => void): void {
    this.service.async_getGuessRecord(this, done, null);
  }
}
