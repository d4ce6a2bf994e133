/*
 * Registers the guild boss feature: its cache, proxy and controller, and how a fight is entered.
 * The screens are given as a dynamic import, so their code is loaded only when that function is
 * called.
 */
import { enterBy } from '#battle/copies/entries';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { GuildCopyCache } from './GuildCopyCache';
import { GuildCopyController } from './GuildCopyController';
import { GuildCopyProxy } from './GuildCopyProxy';

/**
 * These declarations only add types; the objects themselves come from the contribute call below,
 * under the same names.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    guildCopy: GuildCopyCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    guildCopy: GuildCopyProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** Whether the other rankings are shown besides the damage of the guild's members. */
    [PanelType.GuildCopyRankRewardWindow]: { show: boolean };
  }
}

// The id of the chosen boss travels in the arguments for entering the copy.
enterBy(CopyType.GuildBoss, (_copy, { id }: { id: number }) => GameProxy.guildCopy.challengeGuildCopy(id));
contribute({
  caches: { guildCopy: GuildCopyCache },
  proxies: { guildCopy: GuildCopyProxy },
  controllers: { GuildCopy: GuildCopyController },
  screens: { GuildCopy: () => import('./screens') },
});
