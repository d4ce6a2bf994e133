/*
 * Plugs the guild feature into the program when it is imported. The contribute call registers the
 * cache, proxy, controller and gates at once, while the windows sit behind a dynamic import and
 * load only when asked for.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GuildCache } from '#rules/guild/GuildCache';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { GuildController } from './GuildController';
import { GuildProxy } from './GuildProxy';

declare module '#ui/ViewManager' {
  interface Opens {
    /** Sent by a link in the chat: the page, and the name of a guild. */
    [PanelType.GuildBeforeEnterGuildView]: [page: number, guild: string];
  }
}
/**
 * Gives GameProxy.guild its type for all callers.
 */
declare module '#net/GameProxy' {
  interface Proxies {
    guild: GuildProxy;
  }
}

/** Screens that belong to a guild; some only open when it has grown. */
const OF_GUILD: (keyof typeof ModuleType | keyof typeof PanelType)[] = [
  'GuildCopy',
  'GuildSkill',
  'GuildWar',
  'GuildSign',
  'AllianceParty',
  'SecureAreaPack',
  'SecureAreaCopy',
];
/**
 * Yields true for an open screen, else the text telling why not. Having no guild comes first;
 * after that an empty reason from whyClosed turns into true.
 */
const whetherOpen = (name: string) => (): true | string =>
  Cache.guild.myGuildInfo ? GuildUtil.whyClosed(name) || true : Lang.get('暂未加入联盟');

// Counts 1 in a guild and 0 outside, read afresh at each call.
missionCounts.set(Deed.Guild, () => Number(!!Cache.guild.myGuildInfo));
contribute({
  gates: Object.fromEntries(OF_GUILD.map((name) => [name, whetherOpen(name)])),
  caches: { guild: GuildCache },
  proxies: { guild: GuildProxy },
  controllers: { Guild: GuildController },
  screens: { Guild: () => import('./screens') },
});
