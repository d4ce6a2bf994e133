import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GuildCache } from '#rules/guild/GuildCache';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { GuildController } from './GuildController';
import { GuildProxy } from './GuildProxy';

declare module '#ui/ViewManager' {
  interface Opens {
    /** Sent by a link in the chat: the page, and the name of a guild. */
    [PanelType.GuildBeforeEnterGuildView]: [page: number, guild: string];
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    guild: GuildProxy;
  }
}

/** Screens that belong to a guild; some only open when it has grown. */
const OF_GUILD = [
  ModuleType.GuildCopy,
  ModuleType.GuildSkill,
  ModuleType.GuildWar,
  ModuleType.AllianceParty,
  ModuleType.SecureAreaPack,
  ModuleType.SecureAreaCopy,
  PanelType.GuildSign,
];
for (const key of OF_GUILD)
  ModuleUtil.ownRules.set(key, () =>
    Cache.guild.myGuildInfo ? GuildUtil.whyClosed(key) || true : Lang.get('暂未加入联盟'),
  );

missionCounts.set(Deed.Guild, () => Number(!!Cache.guild.myGuildInfo));
contribute({
  caches: { guild: GuildCache },
  proxies: { guild: GuildProxy },
  controllers: { Guild: GuildController },
  screens: { Guild: () => import('./screens') },
});
