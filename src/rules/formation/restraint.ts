import { RACES } from '#rules/copies/temples';

/** The races restrain each other in a ring: 1 beats 2, 2 beats 3 ... 5 beats 1. */
export const restrains = (race: number, other: number): boolean => race > 0 && other === (race % 5) + 1;

/** The race that restrains this one. */
export const restrainerOf = (race: number): number => RACES.find((each) => restrains(each, race)) ?? 0;

/** How many of these races somebody's own restrains, less those that restrain it. */
export const edgeOver = (foes: readonly number[], race = 0): number =>
  foes.filter((foe) => restrains(race, foe)).length - foes.filter((foe) => restrains(foe, race)).length;

/** The race that most of these are of. */
export const commonRace = (foes: readonly number[]): number =>
  RACES.find((race) => foes.filter((foe) => foe === race).length > foes.length / 2) ?? 0;
