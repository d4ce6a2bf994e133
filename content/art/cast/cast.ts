/** Everybody in the game. */
import type { AnyLook } from '../figure/character';
import type { Look } from '../figure/hero';
import { designCreature, designHero } from './design';
import { CREATURES, CREW, FIRST_FRIENDS, HEROES, MECHS } from './roster';
import { skinsOf } from './skins';

/**
 * The order decides who the invented ones are. Heroes change race with each number and career
 * after five: `hero_8`, from number 7, is a ranged machine. Monsters keep a race for six, so
 * `monster_8` is psionic.
 */
const RACES = ['human', 'psionic', 'machine', 'god', 'demon'] as const;
const CAREERS = ['melee', 'ranged', 'tank', 'healer'] as const;
/**
 * Twice each pairing of five races and four careers.
 */
const INVENTED_HEROES = 40;
const INVENTED_MONSTERS = 25;

const count = (n: number): number[] => Array.from({ length: n }, (_, i) => i);

/** The hand-made ones, then those that grow out of a number. */
const plain: Record<string, Look> = {
  ...HEROES,
  ...Object.fromEntries(
    count(INVENTED_HEROES).map((i) => [`hero_${i + 1}`, designHero(i, RACES[i % 5], CAREERS[Math.floor(i / 5) % 4])]),
  ),
  ...FIRST_FRIENDS,
};
/**
 * Skins are made from the plain heroes only, so a skin gets no skins itself.
 */
export const heroes: Record<string, Look> = { ...plain, ...skinsOf(plain) };

export const monsters: Record<string, AnyLook> = {
  ...MECHS,
  ...CREATURES,
  ...Object.fromEntries(
    count(INVENTED_MONSTERS).map((i) => [`monster_${i + 1}`, designCreature(i, RACES[Math.floor(i / 6) % 5])]),
  ),
};

/** They are seen in pictures alone. */
export const crew = CREW;

/**
 * If two groups share a name, the later one wins.
 */
export const everybody: Record<string, AnyLook> = { ...heroes, ...monsters, ...crew };
