import { enterBy } from '#battle/copies/entries';
import type { CopyRow } from '#core/tables/t_copy';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { PlayerPkCache } from './PlayerPkCache';
import { PlayerPkController } from './PlayerPkController';
import { type Duel, PlayerPkProxy } from './PlayerPkProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    playerPk: PlayerPkCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    playerPk: PlayerPkProxy;
  }
}

enterBy(CopyType.Duel, (_copy: CopyRow, duel: Duel) => {
  if (duel.isSingle) GameProxy.playerPk.singlePk(duel.entityId);
  else GameProxy.playerPk.doublePk(duel.room, duel.challengerType);
});
contribute({
  caches: { playerPk: PlayerPkCache },
  proxies: { playerPk: PlayerPkProxy },
  screenless: [PlayerPkController],
});
