/*
 * Opening data for two of the trail's windows, as their show calls expect it.
 */
import type { Samples } from '#ui/samples';

export default {
  TrailSkillSelectWindow: () => ({ employRolePos: 0 }),
  TrailRankWindow: () => 0,
} satisfies Samples;
