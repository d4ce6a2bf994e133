import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';

/** Plays that run only for some time. */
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

/** Which limited plays run now. */
export class HomeCache extends CacheBase {
  limitGamePlays: HomeGamePlay[] = [];
  /** Seconds that a play still runs, told by the family that owns it. */
  readonly timeLeft: Partial<Record<HomeGamePlay, () => number>> = {};

  get isNeedShowGamePlay(): boolean {
    return this.limitGamePlays.length > 0;
  }
  optLimitGamePlay(play: HomeGamePlay, runs: boolean): void {
    if (this.limitGamePlays.includes(play) === runs) return;
    this.limitGamePlays = runs ? [...this.limitGamePlays, play] : this.limitGamePlays.filter((each) => each !== play);
    Dispatcher.event(LocalEventName.HomeLimitGamePlayUpdate);
  }
  /** Plays come and go with the hour, and with what the player may enter. */
  checkPlays(isOpen: (play: HomeGamePlay) => boolean): void {
    for (const [play, secondsLeft] of Object.entries(this.timeLeft))
      this.optLimitGamePlay(Number(play), isOpen(Number(play)) && secondsLeft() > 0);
  }
}
