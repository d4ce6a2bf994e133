import { GuildCache } from '#rules/guild/GuildCache';
import { contribute } from '#ui/contribute';
import { GuildController } from './GuildController';

contribute({
  caches: { guild: GuildCache },
  controllers: { Guild: GuildController },
});
