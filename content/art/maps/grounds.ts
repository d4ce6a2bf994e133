/** All battle grounds and the home terrace. */
import type { Joined } from '../figure/figure';
import { arena } from './arena';
import { deck } from './deck';
import { dream } from './dream';
import { forge } from './forge';
import { front } from './front';
import { garden } from './garden';
import { home } from './home';
import { market } from './market';
import { mirror } from './mirror';
import { rocks } from './rocks';
import { Scenery } from './scenery';
import { scrap } from './scrap';
import { shrine } from './shrine';
import { storm } from './storm';
import { tower } from './tower';

/**
 * The keys are also the public names: the Ground type and the GROUNDS list both derive from them,
 * so a new builder needs adding only here.
 */
const BUILDERS = {
  deck,
  shrine,
  arena,
  tower,
  garden,
  forge,
  home,
  rocks,
  scrap,
  dream,
  storm,
  mirror,
  market,
  front,
};
export type Ground = keyof typeof BUILDERS;
export const GROUNDS = Object.keys(BUILDERS) as Ground[];

export function ground(kind: Ground): Joined {
  // A new Scenery for each call keeps pieces of one ground out of the next. Finishing must come
  // last, after the builder has filled it.
  const scenery = new Scenery(kind === 'deck' ? 11 : 23);
  BUILDERS[kind](scenery);
  return scenery.finish();
}
