/*
 * Lets members buy guild skills, one level at a time for each career, and reset them for a price.
 * Levels and resets are kept with the player, not the guild, and bonus turns them into attributes
 * for heroes of that career. Each change goes through changed, which informs the client and has
 * the heroes reckoned again.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { CMD_PLAYER_GUILD_SKILL_INFO, SGuildSkillInfo } from '#protocol/guild';
import { getResetItems, skillRow } from '#rules/guild/guildSkills';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { guildOf, needGuild } from '../people/guilds';
import { heroesChanged } from '../people/heroes';
import type { Session } from '../Session';

interface State {
  /** By career. */
  levels: Record<number, number>;
  /**
   * Resets so far by career; they decide the price of the next one.
   */
  resets: Record<number, number>;
}

const infoOf = (session: Session): SGuildSkillInfo => {
  const { levels, resets } = session.of(guildskill);
  return record(SGuildSkillInfo, { skillLevel: levels, resetTimes: resets });
};
/** Told before the answer: the page then shows what it has learned. */
function changed(session: Session): void {
  session.push(CMD_PLAYER_GUILD_SKILL_INFO, infoOf(session));
  heroesChanged(session);
}

/** Skills that members learn for all their heroes of a career. Without a guild they have no effect. */
export const guildskill: Family<State> = {
  name: 'guildskill',
  start: () => ({ levels: {}, resets: {} }),
  data: [tell(CMD_PLAYER_GUILD_SKILL_INFO, infoOf)],
  bonus(session, { heroId }) {
    const career = heroTable.get(heroId)?.career ?? 0;
    const level = session.of(guildskill).levels[career];
    // Levels survive leaving a guild. They give nothing meanwhile and work again after joining
    // another.
    return level && guildOf(session) ? (skillRow(career, level)?.attributes ?? []) : [];
  },
  calls: {
    'RPC_Guild_Proxy.async_learnGuildSkill': (session, career, level) => {
      const { levels } = session.of(guildskill);
      const guild = needGuild(session);
      const row = skillRow(career, level);
      // Only the next level can be learned: with level 3 known, 4 is accepted while 3 and 5 are
      // refused.
      if (!row || level !== (levels[career] ?? 0) + 1) throw new Refusal('BadParameter');
      if (guild.level < row.guildLevel) throw new Refusal('GuildLevelLow', String(row.guildLevel));
      // Payment comes before the level is written, so a refusal changes nothing.
      pay(session, row.cost);
      levels[career] = level;
      changed(session);
    },
    'RPC_Guild_Proxy.async_resetGuildSkill': (session, career) => {
      const { levels, resets } = session.of(guildskill);
      const level = levels[career] ?? 0;
      const row = skillRow(career, level);
      needGuild(session);
      if (!row) throw new Refusal('ConditionNotMet');
      // The first reset of a career costs a fixed amount, later ones what the row of the present
      // level asks.
      pay(session, [
        { id: MoneyId.diamond, count: resets[career] ? row.resetCost : ConstConfig.getValue2('GuildSkillInfo') },
      ]);
      earn(session, 'BagFull', getResetItems(level, career));
      // Removed rather than set to 0; an absent level reads as 0, so learning starts again at 1.
      delete levels[career];
      resets[career] = (resets[career] ?? 0) + 1;
      changed(session);
    },
  },
};
