import { RedTip } from '#widgets/reddots/RedTip';

/** The red dot of each tab. */
export const TAB_DOTS: Record<number, RedTip> = {
  1: RedTip.GuildSkillTypeWarrior,
  2: RedTip.GuildSkillTypeMagic,
  4: RedTip.GuildSkillTypeTank,
  8: RedTip.GuildSkillTypeMedic,
};
