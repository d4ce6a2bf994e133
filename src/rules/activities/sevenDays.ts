/** The boxes on the way, as `t_target_reward` has them. */
export const BOXES = 1;
/** How long a new player has for the targets. */
export const DAYS = 7;
