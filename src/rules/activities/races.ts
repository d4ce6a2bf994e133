import { ActivityType } from './ActivityType';

/** The races of a young server; the first one that runs stands for all on the home screen. */
export const RACES = [
  ActivityType.PowerRace,
  ActivityType.StarRace,
  ActivityType.BookRace,
  ActivityType.DiamondRace,
] as const;
export type Race = (typeof RACES)[number];

/** The activity that gives everybody something for the same measure. */
export const targetsOf = (race: Race): ActivityType => race + 50;
