import { activities } from './activities';
import { bag } from './bag';
import { commands } from './commands';
import { copies } from './copies';
import { deeds } from './facts';
import type { Family } from './family';
import { guilds } from './guilds';
import { heroes } from './heroes';
import { neighbours } from './neighbours';
import { people } from './people';
import { periods } from './periods';
import { player } from './player';
import { purchases } from './purchases';
import { rules } from './rules';
import { server } from './server';
import { shops } from './shops';
import { toplists } from './toplists';
import { videos } from './videos';

/**
 * Every part of the rules, in the order in which a page that signs in hears of them: first what all others build on,
 * then the families, each found by its place in `rules`.
 */
// biome-ignore lint/suspicious/noExplicitAny: each keeps a state of its own kind
export const families: Family<any>[] = [
  server,
  player,
  heroes,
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
