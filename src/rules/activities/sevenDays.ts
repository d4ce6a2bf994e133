/** The boxes on the way, as `t_target_reward` has them. */
export const BOXES = 1;
