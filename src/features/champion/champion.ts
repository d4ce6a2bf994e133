/*
 * Registers the three cups with the rest of the client and merges their caches, proxies and window
 * data into the shared interfaces. Caches, proxies and controllers are imported at once, the
 * screens through import() when they are asked for. A cup finds its cache and proxy by its key, so
 * the names used here must equal the keys in cups.ts.
 */
import { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import type { Contestant, Guess } from './CupProxy';
import { ChampionCache, PeakChampionCache, WeekChampionCache } from './caches';
import { ChampionController, PeakChampionController, WeekChampionController } from './controllers';
import { ChampionProxy, PeakChampionProxy, WeekChampionProxy } from './proxies';
import type { Comparison } from './views/peakTeams';

declare module '#core/cache/Cache' {
  interface Caches {
    champion: ChampionCache;
    weekChampion: WeekChampionCache;
    peakChampion: PeakChampionCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    champion: ChampionProxy;
    peak: ChampionProxy;
    weekChampion: WeekChampionProxy;
    peakChampion: PeakChampionProxy;
  }
}
/**
 * What a window for bets needs: the match, and the one of its players to back.
 */
interface Bet {
  sGuess: Guess;
  playerInfo: Contestant;
}
declare module '#ui/ViewManager' {
  // The type under each panel is the data that must be passed when it is opened.
  interface Opens {
    [PanelType.ChampionGuessWindow]: Bet;
    [PanelType.WeekChampionGuessWindow]: Bet;
    [PanelType.PeakChampionGuessWindow]: Bet;
    /** The division. */
    [PanelType.PeakChampionRankWindow]: number;
    /** The tab; without one the first. */
    [PanelType.PeakChampionRaceWindow]: number | null;
    [PanelType.PeakChampionVSDetailWindow]: { pairs: Comparison[] };
  }
}

// The server's cup also brings the arena tab, and its proxy class is registered under two names.
contribute({
  caches: { champion: ChampionCache },
  proxies: { champion: ChampionProxy, peak: ChampionProxy },
  controllers: { Champion: ChampionController },
  screens: { Champion: () => import('./screens'), Arena: () => import('./arenaTab') },
  tabs: { ArenaEntence2Panel: 'Arena' },
});
contribute({
  caches: { weekChampion: WeekChampionCache },
  proxies: { weekChampion: WeekChampionProxy },
  controllers: { WeekChampion: WeekChampionController },
  screens: { WeekChampion: () => import('./weekScreens') },
});
contribute({
  caches: { peakChampion: PeakChampionCache },
  proxies: { peakChampion: PeakChampionProxy },
  controllers: { PeakChampion: PeakChampionController },
  screens: { PeakChampion: () => import('./peakScreens') },
});
