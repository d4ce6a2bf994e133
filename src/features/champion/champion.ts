import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { SGuess, SRivalPlayerInfo } from '#protocol/pvp';
import { contribute } from '#ui/contribute';
import { ChampionCache } from './ChampionCache';
import { ChampionController } from './ChampionController';
import { ChampionProxy } from './ChampionProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    champion: ChampionProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ChampionGuessWindow]: { sGuess: SGuess; playerInfo: SRivalPlayerInfo };
  }
}

contribute({
  caches: { champion: ChampionCache },
  proxies: { champion: ChampionProxy },
  controllers: { Champion: ChampionController },
  manners: {
    // nobody is invited away from a battle
    ChampionTipWindow: { waitsFor: [PanelType.HandupOffline, ModuleType.Copy, ModuleType.FightResult] },
  },
  screens: { Champion: () => import('./screens'), Arena: () => import('./arenaTab') },
  tabs: { ArenaEntence2Panel: 'Arena' },
});
