import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';

/** Events that only run at certain times. */
export enum HomeGamePlay {
  Champion = 1,
  WeekChampion,
  PeakChampion,
  CrossLadder,
  TranscendencyGame,
  CrossArena,
  SecureAreaCopy,
  GuildWar,
  CrossTeam,
}

/** Which of the timed events run now. */
export class HomeCache extends CacheBase {
  limitGamePlays: HomeGamePlay[] = [];
  /** Seconds until an event ends; each family fills in its own event. */
  readonly timeLeft: Partial<Record<HomeGamePlay, () => number>> = {};

  get isNeedShowGamePlay(): boolean {
    return this.limitGamePlays.length > 0;
  }
  optLimitGamePlay(play: HomeGamePlay, runs: boolean): void {
    if (this.limitGamePlays.includes(play) === runs) return;
    this.limitGamePlays = runs ? [...this.limitGamePlays, play] : this.limitGamePlays.filter((each) => each !== play);
    Dispatcher.event(LocalEventName.HomeLimitGamePlayUpdate);
  }
  /** Works out which events run: that depends on the time, and on which modules the player may enter. */
  checkPlays(isOpen: (play: HomeGamePlay) => boolean): void {
    for (const [play, secondsLeft] of Object.entries(this.timeLeft))
      this.optLimitGamePlay(Number(play), isOpen(Number(play)) && secondsLeft() > 0);
  }
}
