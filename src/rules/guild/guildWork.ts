import { readGroups } from '#core/config/lists';
import type { Reward } from '#rules/items/rewardText';

/** One of the ways to sign in to the guild, as `t_const` writes it. */
export interface SignTier {
  type: number;
  cost: Reward;
  /** For the chests that all members share. */
  activity: number;
  /** Contribution for the player. */
  gain: Reward;
  /** Experience for the guild. */
  exp: Reward;
}
/** By their type. */
export const TIERS = ['', '普通', '高级', '白金'];
export interface SignChest {
  need: number;
  rewards: Reward[];
}
const pairs = (fields: number[]): Reward[] =>
  Array.from({ length: Math.floor(fields.length / 2) }, (_, i) => ({ id: fields[2 * i]!, count: fields[2 * i + 1]! }));

export const readSignTiers = (text: string): SignTier[] =>
  readGroups(text).map(([type = 0, id = 0, count = 0, activity = 0, ...gains]) => {
    const [gain, exp] = pairs(gains) as [Reward, Reward];
    return { type, cost: { id, count }, activity, gain, exp };
  });
export const readSignChests = (text: string): SignChest[] =>
  readGroups(text).map(([need = 0, ...rewards]) => ({ need, rewards: pairs(rewards) }));

/** Levels of activity from which the six halos can be worn. */
export const HALO_LEVELS = [0, 10, 20, 30, 40, 50];
export const haloLevel = (halo: number): number | undefined => HALO_LEVELS[halo - 1];
