/*
 * Wires the feature into the game: its cache, proxy, controller and lazily loaded screens, plus
 * the rule for entering a GradeMatch copy. The module declarations extend the shared types, so
 * that Cache, GameProxy and the opening data of two windows are typed elsewhere.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { MatchType, TranscendencyGameCache } from './TranscendencyGameCache';
import { TranscendencyGameController } from './TranscendencyGameController';
import { TranscendencyGameProxy } from './TranscendencyGameProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    transcendencyGame: TranscendencyGameCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    transcendencyGame: TranscendencyGameProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** Sent by a link in the chat: the player, and the season; 0 for all. */
    [PanelType.PersonalFightWindow]: { entityId: Identity; type: number } | null;
    [PanelType.EmotionWIndow]: { my: number; his: number };
  }
}

// Both kinds of match share one copy type, so matchType picks the request. A king match reports
// ready for the next round, after isKingDone is reset; another match enters against matchAI, and
// without a rival nothing is sent.
enterBy(CopyType.GradeMatch, ({ code }) => {
  const { transcendencyGame } = Cache;
  if (transcendencyGame.matchType === MatchType.King) {
    transcendencyGame.isKingDone = false;
    GameProxy.transcendencyGame.readyNextRound();
  } else if (transcendencyGame.matchAI) GameProxy.transcendencyGame.enterCopy(code, transcendencyGame.matchAI);
});
contribute({
  caches: { transcendencyGame: TranscendencyGameCache },
  proxies: { transcendencyGame: TranscendencyGameProxy },
  controllers: { TranscendencyGame: TranscendencyGameController },
  screens: { TranscendencyGame: () => import('./screens') },
});
