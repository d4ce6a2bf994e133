import { ActivityType } from './ActivityType';

/** The rankings of a young server. The first one that runs has the icon on the home screen. */
export const RACES = [
  ActivityType.PowerRace,
  ActivityType.StarRace,
  ActivityType.BookRace,
  ActivityType.DiamondRace,
] as const;
export type Race = (typeof RACES)[number];

/** The activity with rewards for everybody who reaches a value in the same ranking. */
export const targetsOf = (race: Race): ActivityType => race + 50;
