import { ConstConfig } from '#core/config/ConstConfig';
import { readGroups } from '#core/config/lists';

export interface Attempt {
  vip: number;
  diamonds: number;
}

/** Attempts at the guild's boss that are sold each day, and for how much, the first one first. */
export const attemptsSold = (): Attempt[] =>
  readGroups(ConstConfig.getMap('GuildCopy')).map(([, vip = 0, diamonds = 0]) => ({ vip, diamonds }));
