/** All battle grounds and the home terrace. */
import type { Joined } from '../figure/figure';
import { arena } from './arena';
import { deck } from './deck';
import { forge } from './forge';
import { garden } from './garden';
import { home } from './home';
import { Scenery } from './scenery';
import { shrine } from './shrine';
import { tower } from './tower';

const BUILDERS = { deck, shrine, arena, tower, garden, forge, home };
export type Ground = keyof typeof BUILDERS;
export const GROUNDS = Object.keys(BUILDERS) as Ground[];

export function ground(kind: Ground): Joined {
  const scenery = new Scenery(kind === 'deck' ? 11 : 23);
  BUILDERS[kind](scenery);
  return scenery.finish();
}
