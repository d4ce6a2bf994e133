/*
 * Handles a member's daily sign-in and the rewards that hang on activity. A sign-in feeds two
 * counts: the member's own contribution, and the guild's signs, which open chests for its members.
 * What a member has taken is kept per player, so one member's chest takes nothing from another.
 * After a reward or a new halo, tellSelf sends the player the changed state.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { guildActivityTable } from '#core/tables/t_guild_activity';
import { record } from '#net/records';
import {
  CMD_GUILD_MEMBER_UPDATE_SIGN,
  CMD_GUILD_UPDATE_SIGN_ACTIVITY,
  SGuildPlayerSign,
  SGuildUpdateData,
} from '#protocol/guild';
import { haloLevel, readSignChests, readSignTiers, type SignTier, TIERS } from '#rules/guild/guildWork';
import { LogKind } from '#rules/guild/LogKind';
import { Deed } from '#rules/missions/Deed';
import { type Handlers, Refusal } from '../../family';
import { give, pay } from '../../goods/bag';
import { type Guild, needGuild, tellGuild } from '../../people/guilds';
import { isNeighbour } from '../../people/neighbours';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';
import { contribute, gainGuildExp, life, lifeOf, nameIn, tellSelf, today, writeLog } from './life';

/**
 * The type comes from the client, so one that the setting does not list is refused before anything
 * is paid.
 */
const tierOf = (type: number): SignTier => {
  const tier = readSignTiers(ConstConfig.getStr('GuildSign')).find((each) => each.type === type);
  if (!tier) throw new Refusal('BadParameter');
  return tier;
};
/** Signs in for the day. Neighbours neither pay nor get anything, but their guild does. */
export function sign(session: Session, guild: Guild, type: number): void {
  const own = session.of(life);
  const { cost, activity, gain, exp } = tierOf(type);
  // signed is a moment and dayOf the start of today: a sign-in at 23:00 yesterday lies before it
  // and allows a new one, one at 00:05 today does not.
  if (own.signed >= dayOf(session.now)) throw new Refusal('GuildSigned');
  if (!isNeighbour(session)) {
    pay(session, [cost]);
    give(session, [gain], true);
  }
  Object.assign(own, { signed: session.now, tier: type });
  // Neighbours earn contribution too, though no goods: the amount is the same count that players
  // receive as gain.
  contribute(session, gain.count);
  const shared = lifeOf(session, guild);
  // Adds the tier's activity, not 1, so a dearer tier can bring the chests nearer by more than one
  // step.
  shared.signs += activity;
  session.push(CMD_GUILD_MEMBER_UPDATE_SIGN, record(SGuildPlayerSign, { signDate: own.signed, signType: type }));
  tellGuild(session, CMD_GUILD_UPDATE_SIGN_ACTIVITY, record(SGuildUpdateData, { data1: shared.signs }));
  writeLog(session, guild, LogKind.Work, `${nameIn(session)}${TIERS[type]}签到，经验+${exp.count}`);
  gainGuildExp(session, guild, exp.count);
  session.report(Deed.GuildSign);
}

/** The daily sign-in with its chests, gifts for levels of activity, and halos. */
export const workCalls: Handlers = {
  'RPC_Guild_Proxy.async_sign': (session, type) => sign(session, needGuild(session), type),
  'RPC_Guild_Proxy.async_getGuildSignRewards': (session, need) => {
    const guild = needGuild(session);
    // A chest is known by the signs it needs, and that number is also what marks it as taken.
    const chest = readSignChests(ConstConfig.getStr('GuildSignRewards')).find((each) => each.need === need);
    const { chests } = today(session);
    if (!chest) throw new Refusal('BadParameter');
    if (chests.includes(need)) throw new Refusal('RewardTaken');
    if (lifeOf(session, guild).signs < need) throw new Refusal('ConditionNotMet');
    give(session, chest.rewards);
    chests.push(need);
    tellSelf(session);
  },
  // gifts come one after the other
  'RPC_Guild_Proxy.async_getActivityLevelRewards': (session, level) => {
    const own = session.of(life);
    needGuild(session);
    if (level <= own.gift) throw new Refusal('RewardTaken');
    // With gift at 3 and level at 5, only 4 can be taken now; 5 is refused until 4 has been.
    if (level !== own.gift + 1 || level > own.level) throw new Refusal('ConditionNotMet');
    give(session, guildActivityTable.get(level)?.gift ?? '');
    own.gift = level;
    tellSelf(session);
  },
  'RPC_Guild_Proxy.async_setActivityIcon': (session, halo) => {
    const own = session.of(life);
    const needed = haloLevel(halo);
    // Compared with undefined, so that a halo needing level 0 would not pass for an unknown one.
    if (needed === undefined) throw new Refusal('BadParameter');
    if (own.level < needed) throw new Refusal('ConditionNotMet');
    own.halo = halo;
    tellSelf(session);
  },
};
