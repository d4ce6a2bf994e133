import { GuildCache } from '#rules/guild/GuildCache';
import { contribute } from '#ui/contribute';
import { GuildController } from './GuildController';
import { GuildProxy } from './GuildProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    guild: GuildProxy;
  }
}

contribute({
  caches: { guild: GuildCache },
  proxies: { guild: GuildProxy },
  controllers: { Guild: GuildController },
  screens: { Guild: () => import('./screens') },
});
