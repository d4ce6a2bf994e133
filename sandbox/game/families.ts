import { account } from './account';
import { activities } from './activities';
import { bag } from './bag';
import { campaign } from './campaign';
import { chat } from './chat';
import { equip } from './equip';
import type { Family } from './family';
import { growth } from './growth';
import { heroes } from './heroes';
import { mail } from './mail';
import { missions } from './missions';
import { neighbours } from './neighbours';
import { periods } from './periods';
import { player } from './player';
import { server } from './server';
import { summon } from './summon';
import { toplists } from './toplists';

/** Every part of the rules. A family brings itself in here. */
// biome-ignore lint/suspicious/noExplicitAny: each keeps a state of its own kind
export const families: Family<any>[] = [
  server,
  player,
  heroes,
  bag,
  campaign,
  growth,
  equip,
  summon,
  missions,
  account,
  neighbours,
  activities,
  mail,
  toplists,
  chat,
  periods,
];
