import { commands } from './commands';
import type { Family } from './family';
import { copies } from './fights/copies';
import { videos } from './fights/videos';
import { activities } from './goods/activities';
import { bag } from './goods/bag';
import { purchases } from './goods/purchases';
import { shops } from './goods/shops';
import { deeds } from './people/facts';
import { guilds } from './people/guilds';
import { heroes } from './people/heroes';
import { lineUps } from './people/lineUps';
import { neighbours } from './people/neighbours';
import { people } from './people/people';
import { player } from './people/player';
import { toplists } from './ranks/toplists';
import { rules } from './rules';
import { server } from './server';
import { periods } from './time/periods';

/**
 * Every part of the rules, in the order in which a page that signs in hears of them: first what all others build on,
 * then the families, each found by its place in `rules`.
 */
export const families: Family<unknown>[] = [
  server,
  player,
  heroes,
  lineUps,
  bag,
  copies,
  commands,
  deeds,
  neighbours,
  toplists,
  guilds,
  people,
  purchases,
  shops,
  videos,
  ...rules,
  periods,
  activities,
];
