/** What friends who came by a code must have reached, as `t_referral_reward` numbers it; else a VIP level. */
export const POWER = 1;
