/*
 * Answers the calls with which players find, found, join, run and leave a guild, and tells clients
 * what has changed. As a rule a handler settles rights and conditions first, throwing a Refusal,
 * then changes the guild, and pushes and logs last. Newcomers pass through join, whether they come
 * from apply or accept. Applications wait in the guild's lifeOf record, player id to time of
 * asking, until accept, refuse or withdraw takes them out. seekMembers sends neighbours down the
 * same apply path, so a player's guild fills by the rules that hold for players.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { readNumbers } from '#core/config/lists';
import { OpenConfig } from '#core/config/OpenConfig';
import type { ConstName } from '#core/tables/t_const';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { Filter } from '#core/values/Filter';
import { record } from '#net/records';
import type { SMiniPlayer } from '#protocol/cards';
import {
  CMD_GUILD_HAVE_APPLY_JOIN,
  CMD_GUILD_UPDATE_LEADER,
  CMD_GUILD_UPDATE_MEMBER_NUM,
  CMD_GUILD_UPDATE_NAME,
  CMD_GUILD_UPDATE_POSITION,
  CMD_GUILD_UPDATE_RECRUIT,
  CMD_GUILD_UPDATE_SETTING,
  CMD_GUILD_UPDATE_VICE_LEADER_NUM,
  CMD_PLAYER_GUILD_AGREE_MARK,
  SGuildInfo,
  SGuildJoin,
  SGuildMember,
  SGuildUpdateData,
  SGuildUpdateMemberNum,
  SGuildUpdateRecruit,
  SGuildUpdateSetting,
} from '#protocol/guild';
import { SInt, SStringIntMap } from '#protocol/value';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { LONGEST_NAME, LONGEST_TEXT, SHORTEST_NAME } from '#rules/guild/guildText';
import { LogKind } from '#rules/guild/LogKind';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Handlers, Refusal } from '../../family';
import { pay } from '../../goods/bag';
import { send } from '../../goods/letters';
import { announce, announceTo } from '../../people/announce';
import {
  allGuilds,
  enterGuild,
  found,
  type Guild,
  guildOf,
  guilds,
  leaveGuild,
  membersOf,
  needGuild,
  presidentOf,
  tellGuild,
} from '../../people/guilds';
import { heroes, heroesChanged } from '../../people/heroes';
import { awaySince, isNeighbour, neighboursOf } from '../../people/neighbours';
import { cardOf, lookOf, miniOf } from '../../people/people';
import { identityOf, vipOf } from '../../people/player';
import { KEEPER, stranger } from '../../people/strangers';
import type { Session } from '../../Session';
import { DAY, dayOf, HOUR } from '../../time/calendar';
import type { World } from '../../World';
import { life, lifeOf, logOf, nameIn, roomOf, today, writeLog } from './life';

/**
 * The numbers in this group go to announce or announceTo as the message to show, with the guild's
 * name as its text.
 */
const FOUNDED = 3001;
const RECRUITS = 3006;
/** What members read who lose their guild: its screens close under their hands. */
const REMOVED = 3007;
const DISBANDED = 3008;
/** Neighbours who want to join a new guild at once. */
const FIRST_MEMBERS = 3;

/**
 * A guild with a crowd keeps no member entries, so it counts as holding exactly as many as it has
 * room for. That makes isFull true for it at any level, and join can never put anybody in.
 */
const countOf = (guild: Guild): number => (guild.crowd ? roomOf(guild) : Object.keys(guild.members).length);
/**
 * Asked by founding and by async_joinGuild, but not by apply, so neighbours sent by seekMembers
 * are not held to this level.
 */
function checkLevel({ player }: Session): void {
  const least = OpenConfig.levelOf('Guild');
  if (player.level < least) throw new Refusal('LevelTooLow', String(least));
}
/**
 * Uses >= and not ===, so a guild that holds more than its room still counts as full.
 */
export const isFull = (guild: Guild): boolean => countOf(guild) >= roomOf(guild);
/**
 * A crowd brings its own fixed combat. Otherwise the power of the members is added up anew on each
 * call, and a guild without members comes to 0.
 */
export const combatOf = (session: Session, guild: Guild): number =>
  guild.crowd?.combat ?? membersOf(session.world, guild).reduce((sum, each) => sum + heroes.power(each), 0);
/** The card of whoever leads a guild of the server. */
export function leaderOf(world: World, server: number, guild: Guild): SMiniPlayer {
  // Without a president the card of a stranger stands in, so lists have a leader to show. infoOf
  // sends leaderId 0 in that case.
  const president = presidentOf(world, guild);
  return president ? miniOf(president) : cardOf(stranger(world, server, KEEPER));
}
/**
 * One row of the guild list, made for the player who asks: isApply depends on whether that
 * player's id waits among the guild's applications.
 */
const infoOf = (session: Session, guild: Guild): SGuildInfo =>
  record(SGuildInfo, {
    guildId: guild.id,
    guildName: guild.name,
    leaderId: presidentOf(session.world, guild)?.player.id ?? 0,
    leaderName: leaderOf(session.world, session.player.server, guild).name,
    totalCombat: combatOf(session, guild),
    guildLevel: guild.level,
    curMemberNum: countOf(guild),
    maxMemberNum: roomOf(guild),
    isApply: session.player.id in lifeOf(session, guild).applies,
    createDt: guild.founded,
    joinLevel: guild.joinLevel,
  });
/** Guilds with room come first. */
const listed = (session: Session): Guild[] =>
  allGuilds(session.world, session.player.server).toSorted(
    (a, b) => Number(isFull(a)) - Number(isFull(b)) || b.level - a.level,
  );

// ---- who may what

const positionOf = (session: Session, guild: Guild): GuildPosition =>
  guild.members[session.player.id]?.position ?? GuildPosition.Member;
/**
 * Gate for what the president alone may do. Returns the guild, so a handler gets membership and
 * right checked in one step before it changes anything.
 */
function lead(session: Session): Guild {
  const guild = needGuild(session);
  if (positionOf(session, guild) !== GuildPosition.President) throw new Refusal('GuildNoRight', '议会长');
  return guild;
}
/**
 * Whether a member may decide on applications. Under Senators it is a senator or anyone ranked
 * above, which relies on the numeric order of GuildPosition; under President it is the president
 * alone. Under Nobody it is false for everybody, since apply lets people in without a decision.
 */
const answers = (session: Session, guild: Guild): boolean =>
  guild.agreeType === JoinAgreeType.Senators
    ? positionOf(session, guild) >= GuildPosition.Senator
    : guild.agreeType === JoinAgreeType.President && positionOf(session, guild) === GuildPosition.President;
/**
 * Looks the id up among the guild's members before it asks for the session, so an id sent by a
 * client reaches no player outside the guild.
 */
function memberOf(session: Session, guild: Guild, id: number): Session {
  if (!guild.members[id]) throw new Refusal('PlayerNotExist');
  return session.world.session(id);
}

// ---- coming and going

function tellApplies(session: Session, guild: Guild): void {
  // Only the number of waiting applications is pushed, and only to those who may answer them. The
  // list itself is fetched with async_getGuildJoinList.
  const value = Object.keys(lifeOf(session, guild).applies).length;
  for (const each of membersOf(session.world, guild))
    if (answers(each, guild)) each.push(CMD_GUILD_HAVE_APPLY_JOIN, record(SInt, { value }));
}
/**
 * Sends the head count and the number of senators to whoever is a member now. Call it after the
 * change: join calls it once the newcomer is in, part once the leaver is out and so no longer
 * told.
 */
function tellMembers(session: Session, guild: Guild): void {
  const totalNum = countOf(guild);
  const senators = Object.values(guild.members).filter(({ position }) => position === GuildPosition.Senator).length;
  for (const each of membersOf(session.world, guild)) {
    each.push(CMD_GUILD_UPDATE_MEMBER_NUM, record(SGuildUpdateMemberNum, { totalNum }));
    each.push(CMD_GUILD_UPDATE_VICE_LEADER_NUM, record(SInt, { value: senators }));
  }
}
/** Withdraws all applications of a player who has joined a guild. */
function withdraw(session: Session): void {
  // The guild just joined is among these too, so accept need not delete the application itself.
  // Each guild that loses one gets its new count pushed to those who answer.
  for (const other of allGuilds(session.world, session.player.server)) {
    const { applies } = lifeOf(session, other);
    if (!(session.player.id in applies)) continue;
    delete applies[session.player.id];
    tellApplies(session, other);
  }
}
/**
 * Takes a player in without asking about level, pause or agreement, which are the callers'
 * business. Room is checked before anything changes, so a full guild leaves the player's other
 * applications standing. enterGuild must come before tellMembers, or the count sent would miss the
 * newcomer.
 */
export function join(session: Session, guild: Guild): void {
  if (isFull(guild)) throw new Refusal('GuildFull');
  enterGuild(session, guild);
  withdraw(session);
  tellMembers(session, guild);
  writeLog(session, guild, LogKind.Members, `${nameIn(session)}加入了联盟`);
  heroesChanged(session);
  session.report(Deed.Guild);
}
/**
 * Common end of leaving and being removed; how is the text that follows the name in the log. It
 * does not set the time of leaving, so the pause before the next guild starts in async_leaveGuild
 * and not after a removal.
 */
function part(session: Session, guild: Guild, how: string): void {
  leaveGuild(session);
  tellMembers(session, guild);
  writeLog(session, guild, LogKind.Members, nameIn(session) + how);
  heroesChanged(session);
}
/**
 * Ends in one of three ways: the player joins at once, is accepted at once, or waits with the time
 * of asking stored. The refusals stand before all of them, so nothing is stored for somebody who
 * has a guild, has already asked, or finds the guild full.
 */
export function apply(session: Session, guild: Guild): void {
  const { applies } = lifeOf(session, guild);
  if (guildOf(session)) throw new Refusal('InGuild');
  if (session.player.id in applies) throw new Refusal('GuildApplied');
  // on a young server no neighbour is as far as a founder
  if (!isNeighbour(session) && session.player.level < guild.joinLevel)
    throw new Refusal('LevelTooLow', String(guild.joinLevel));
  if (isFull(guild)) throw new Refusal('GuildFull');
  const president = presidentOf(session.world, guild);
  // A president who is a neighbour opens no screen to answer on, so the guild says yes at once. If
  // that president is gone, the application waits like any other.
  const isAccepted = president && isNeighbour(president) && !president.player.gone;
  if (guild.agreeType === JoinAgreeType.Nobody) join(session, guild);
  else if (isAccepted) accept(session, guild);
  else {
    applies[session.player.id] = session.now;
    tellApplies(session, guild);
  }
}
/**
 * join comes first because it throws when the guild is full; the mark 1 that tells the player of
 * success is then never pushed.
 */
function accept(session: Session, guild: Guild): void {
  join(session, guild);
  session.push(CMD_PLAYER_GUILD_AGREE_MARK, record(SStringIntMap, { maps: { [guild.name]: 1 } }));
}
function refuse(session: Session, guild: Guild): void {
  delete lifeOf(session, guild).applies[session.player.id];
  // Neighbours remember the refusal, and seekMembers passes over guilds in this list. Without it
  // the same neighbour could apply again at the next search. A player may ask again.
  if (isNeighbour(session)) session.of(life).refused.push(guild.id);
  session.push(CMD_PLAYER_GUILD_AGREE_MARK, record(SStringIntMap, { maps: { [guild.name]: 0 } }));
}
/** Refuses players who have left a guild a short time ago. */
function checkPause(session: Session): void {
  const { now, world, player } = session;
  const { getValue, getValue2, getValue3 } = ConstConfig;
  // Age of the server in days, the opening day being day 1. If GuildJoinCD's first value were 7,
  // the third value would give the hours of waiting from day 8 on, and the second value up to day
  // 7.
  const age = Math.floor((dayOf(now) - dayOf(world.server(player.server).opened)) / DAY) + 1;
  const hours = age > getValue('GuildJoinCD') ? getValue3('GuildJoinCD') : getValue2('GuildJoinCD');
  const left = session.of(life).left + hours * HOUR - now;
  if (left > 0)
    throw new Refusal(
      'GuildJoinCooling',
      left > HOUR ? `${Math.ceil(left / HOUR)}小时` : `${Math.ceil(left / 60_000)}分钟`,
    );
}
/** Neighbours without a guild apply to one that a player leads. */
export function seekMembers(session: Session, guild: Guild, most: number): void {
  const wanting = neighboursOf(session.world, session.player.server).filter(
    (each) =>
      !guildOf(each) && !each.of(life).refused.includes(guild.id) && !(each.player.id in lifeOf(each, guild).applies),
  );
  // The highest levels go first, and most limits how many apply, not how many get in. Room is
  // asked again before each one, because in a guild that takes everybody the one before may have
  // filled the last place, and apply would then throw.
  const best = wanting.toSorted((a, b) => b.player.level - a.player.level);
  for (const each of best.slice(0, most)) if (!isFull(guild)) apply(each, guild);
}

// ---- texts

function checkName(session: Session, name: string): void {
  // Length is tested before content, and the name has to be unique only among guilds of the
  // player's own server. A guild's present name counts as taken as well, so renaming to the same
  // name is refused.
  if (name.length < SHORTEST_NAME) throw new Refusal('TextEmpty', '名字');
  if (name.length > LONGEST_NAME) throw new Refusal('TextTooLong', String(LONGEST_NAME));
  if (name.includes('*') || !Filter.ins.isClean(name, false)) throw new Refusal('TextForbidden');
  if (allGuilds(session.world, session.player.server).some((guild) => guild.name === name))
    throw new Refusal('GuildNameExists', name);
}
/**
 * Reads a constant's list as numbers: for GuildCreateCost the join levels that may be chosen, for
 * GuildRecruitLimit the price of each notice in turn.
 */
const numbersOf = (name: ConstName): number[] => readNumbers(ConstConfig.getList(name));
/**
 * Checks the three settings together and returns them only if all hold, so async_changeSetting
 * never assigns a part of them. The purpose is returned as written, stars included; they are taken
 * out just for the filter's test.
 */
function settingsOf(purpose: string, agreeType: JoinAgreeType, joinLevel: number): Partial<Guild> {
  if (purpose.length > LONGEST_TEXT) throw new Refusal('TextTooLong', String(LONGEST_TEXT));
  // the page's filter masks digits while somebody writes
  if (!Filter.ins.isClean(purpose.replaceAll('*', ''), false)) throw new Refusal('TextForbidden');
  if (!(agreeType in JoinAgreeType) || !numbersOf('GuildCreateCost').includes(joinLevel))
    throw new Refusal('BadParameter');
  return { purpose, agreeType, joinLevel };
}
const diamonds = (count: number): { id: number; count: number }[] => [{ id: MoneyId.diamond, count }];

/**
 * The fields that member rows and application rows have in common, read from the player's present
 * state and not from the time of joining or asking.
 */
function whoIs(session: Session) {
  const { name, sex, career, level } = session.player;
  const combat = heroes.power(session);
  return {
    playerId: identityOf(session),
    name,
    sex,
    career,
    level,
    vip: vipOf(session),
    combat,
    dressShows: lookOf(session).worn,
  };
}
function memberRecord(session: Session, guild: Guild): SGuildMember {
  const own = session.of(life);
  return record(SGuildMember, {
    ...whoIs(session),
    position: positionOf(session, guild),
    todayContribute: today(session).contribution,
    totalContribute: own.contribution,
    offlineTime: awaySince(session),
    activityLevel: own.level,
  });
}
function joinRecord(session: Session, joinDt: number): SGuildJoin {
  return record(SGuildJoin, {
    ...whoIs(session),
    joinDt,
  });
}
/**
 * Sets the position without asking about rights or limits; callers do that. The session must
 * belong to a member of this guild, or the entry read here is undefined. The new position goes to
 * that player alone, the new counts to everybody.
 */
function promote(session: Session, guild: Guild, position: GuildPosition): void {
  guild.members[session.player.id]!.position = position;
  session.push(CMD_GUILD_UPDATE_POSITION, record(SGuildUpdateData, { data1: position }));
  tellMembers(session, guild);
}

/** Finding, founding, joining and leading a guild. */
export const memberCalls: Handlers = {
  'RPC_Guild_Proxy.async_getGuildList': (session) => [listed(session).map((guild) => infoOf(session, guild))],
  'RPC_Guild_Proxy.async_findGuild': (session, word) => [
    listed(session)
      .filter(({ name }) => word && name.includes(word))
      .map((guild) => infoOf(session, guild)),
  ],
  'RPC_Guild_Proxy.async_createGuild': (session, name, purpose, agreeType, joinLevel) => {
    // One constant carries several terms of founding: its first value is the price in diamonds,
    // its third the least VIP level, and its list the join levels that settingsOf permits.
    const { getValue, getValue3 } = ConstConfig;
    checkLevel(session);
    if (vipOf(session) < getValue3('GuildCreateCost')) throw new Refusal('VipTooLow');
    if (guildOf(session)) throw new Refusal('InGuild');
    checkPause(session);
    checkName(session, name);
    pay(session, diamonds(getValue('GuildCreateCost')));
    const guild = found(session, name, settingsOf(purpose, agreeType, joinLevel));
    // A founder may still have applications elsewhere. Left standing, another guild could accept
    // somebody who already leads one.
    withdraw(session);
    writeLog(session, guild, LogKind.Members, `${nameIn(session)}创建了联盟`);
    announce(session, FOUNDED, name);
    heroesChanged(session);
    session.report(Deed.Guild);
    // Comes last, when the guild stands with its settings: they decide whether these neighbours
    // join at once or wait for the founder's answer.
    seekMembers(session, guild, FIRST_MEMBERS);
  },
  'RPC_Guild_Proxy.async_joinGuild': (session, id) => {
    const guild = session.shared(guilds).guilds[id];
    if (!guild) throw new Refusal('GuildNotExist');
    // Level and pause are checked here and not in apply, so they bind players who ask for
    // themselves but not neighbours.
    checkLevel(session);
    checkPause(session);
    apply(session, guild);
  },
  'RPC_Guild_Proxy.async_getPlayerJoinList': (session) => {
    const asked = allGuilds(session.world, session.player.server).filter(
      (guild) => session.player.id in lifeOf(session, guild).applies,
    );
    return [Object.fromEntries(asked.map(({ id, name }) => [id, name]))];
  },
  'RPC_Guild_Proxy.async_getGuildJoinList': (session) => {
    const guild = needGuild(session);
    // Members without the right to answer get an empty list and no refusal, so their page can ask
    // without an error.
    if (!answers(session, guild)) return [[]];
    const applies = Object.entries(lifeOf(session, guild).applies);
    return [applies.map(([id, time]) => joinRecord(session.world.session(Number(id)), time))];
  },
  'RPC_Guild_Proxy.async_joinGuildAgree': (session, ids, isAgreed) => {
    const guild = needGuild(session);
    if (!answers(session, guild)) throw new Refusal('GuildNoRight', '议会长');
    // another officer may have answered
    for (const id of [...new Set(ids)].filter((each) => each in lifeOf(session, guild).applies))
      (isAgreed ? accept : refuse)(session.world.session(id), guild);
    // Needed for refusals, which push no count of their own; withdraw has already told the guild
    // of those accepted.
    tellApplies(session, guild);
  },
  'RPC_Guild_Proxy.async_leaveGuild': (session) => {
    const guild = needGuild(session);
    if (positionOf(session, guild) === GuildPosition.President) throw new Refusal('GuildLeaderLeave');
    part(session, guild, '离开了联盟');
    // Starts the pause that checkPause measures before the next guild.
    session.of(life).left = session.now;
  },
  'RPC_Guild_Proxy.async_disbandGuild': (session) => {
    const guild = lead(session);
    for (const each of membersOf(session.world, guild)) {
      leaveGuild(each);
      heroesChanged(each);
      // The president who disbands and the neighbours get neither letter nor announcement. The
      // pause after the loop falls on that president alone.
      if (each === session || isNeighbour(each)) continue;
      send(each, 'GuildDisbanded', '', guild.name);
      announceTo([each], each, DISBANDED, guild.name);
    }
    delete session.shared(life).lives[guild.id];
    session.of(life).left = session.now;
  },
  'RPC_Guild_Proxy.async_kickGuild': (session, id) => {
    const guild = needGuild(session);
    const other = memberOf(session, guild, id);
    const own = positionOf(session, guild);
    const isBelow = positionOf(other, guild) === GuildPosition.Member;
    // Senators may remove somebody only where they also decide who comes in, and only plain
    // members. The president may remove anyone else, and nobody can remove themselves.
    const maySenator = own === GuildPosition.Senator && guild.agreeType === JoinAgreeType.Senators && isBelow;
    if (other === session || !(own === GuildPosition.President || maySenator))
      throw new Refusal('GuildNoRight', '议会长');
    part(other, guild, '被移出了联盟');
    if (isNeighbour(other)) other.of(life).refused.push(guild.id);
    else {
      send(other, 'GuildRemoved', '', guild.name);
      announceTo([other], other, REMOVED, guild.name);
    }
  },
  'RPC_Guild_Proxy.async_getGuildMemberList': (session) => {
    const guild = needGuild(session);
    return [membersOf(session.world, guild).map((each) => memberRecord(each, guild))];
  },
  'RPC_Guild_Proxy.async_getGuildRecords': (session) => [logOf(session, needGuild(session))],
  'RPC_Guild_Proxy.async_changeSetting': (session, purpose, agreeType, joinLevel) => {
    const guild = lead(session);
    Object.assign(guild, settingsOf(purpose, agreeType, joinLevel));
    const told = record(SGuildUpdateSetting, { purpose, joinAgreeType: agreeType, joinLevel });
    tellGuild(session, CMD_GUILD_UPDATE_SETTING, told);
    // open applications would never be answered
    if (agreeType === JoinAgreeType.Nobody)
      for (const id of Object.keys(lifeOf(session, guild).applies))
        if (!isFull(guild)) accept(session.world.session(Number(id)), guild);
    tellApplies(session, guild);
  },
  'RPC_Guild_Proxy.async_rename': (session, name) => {
    const guild = lead(session);
    // The name is checked before the payment, so a refused name costs nothing.
    checkName(session, name);
    pay(session, diamonds(ConstConfig.getValue('GuildRename')));
    guild.name = name;
    tellGuild(session, CMD_GUILD_UPDATE_NAME, record(SGuildUpdateData, { data3: name }));
    writeLog(session, guild, LogKind.Members, `联盟改名为${name}`);
  },
  'RPC_Guild_Proxy.async_changePosition': (session, id, position) => {
    const guild = lead(session);
    const other = memberOf(session, guild, id);
    // President is not on offer here: leadership changes hands through async_impeach.
    if (other === session || ![GuildPosition.Member, GuildPosition.Senator].includes(position))
      throw new Refusal('BadParameter');
    if (positionOf(other, guild) === position) return;
    const senators = Object.values(guild.members).filter((each) => each.position === GuildPosition.Senator).length;
    // The guild's level sets how many senators it may have. With 2 allowed and 2 in office, a
    // third is refused; a level without a row in the table allows none. Stepping down has no
    // limit.
    if (position === GuildPosition.Senator && senators >= (guildUpgradeTable.get(guild.level)?.senators ?? 0))
      throw new Refusal('GuildFull', '参议员');
    promote(other, guild, position);
    // a new senator needs the number of applications
    tellApplies(session, guild);
    const how = position === GuildPosition.Senator ? '成为参议员' : '卸任参议员';
    writeLog(session, guild, LogKind.Members, nameIn(other) + how);
  },
  'RPC_Guild_Proxy.async_impeach': (session) => {
    const guild = needGuild(session);
    const old = presidentOf(session.world, guild);
    const own = positionOf(session, guild);
    // How long the president must have been away depends on the position of the member who asks.
    const days = ConstConfig.getMapValue('GuildImpeachLimits', own);
    const since = old ? awaySince(old) : 0;
    // The absence must be longer than the limit: with 3 days, exactly 3 days is still refused. A
    // zero from awaySince counts as not away.
    if (!old || old === session || !since || session.now - since <= days * DAY) throw new Refusal('ConditionNotMet');
    // The old president steps down first, so the guild never has two.
    promote(old, guild, GuildPosition.Member);
    promote(session, guild, GuildPosition.President);
    const told = record(SGuildUpdateData, { data1: session.player.id, data3: session.player.name });
    tellGuild(session, CMD_GUILD_UPDATE_LEADER, told);
    tellApplies(session, guild);
    writeLog(session, guild, LogKind.Members, `${nameIn(session)}接任议会长`);
    if (!isNeighbour(old)) send(old, 'GuildImpeached', '', session.player.name);
  },
  'RPC_Guild_Proxy.async_recruit': (session) => {
    const guild = lead(session);
    const shared = lifeOf(session, guild);
    const costs = numbersOf('GuildRecruitLimit');
    // Waiting time left since the last notice; the constant is in seconds, the clock in
    // milliseconds.
    const left = shared.noticed + ConstConfig.getValue('GuildRecruitLimit') * 1000 - session.now;
    if (isFull(guild)) throw new Refusal('GuildFull');
    if (shared.notices >= costs.length) throw new Refusal('TimesUsedUp');
    if (left > 0) throw new Refusal('TooFast', String(Math.ceil(left / 1000)));
    // The number of notices so far picks the price, and the length of the list is the limit. With
    // prices 0 and 20 the first notice is free, the second costs 20 and a third is refused. So the
    // counter must go up only after paying.
    if (costs[shared.notices]) pay(session, diamonds(costs[shared.notices]!));
    shared.notices++;
    shared.noticed = session.now;
    const told = record(SGuildUpdateRecruit, { recruitCount: shared.notices, recruitTime: shared.noticed });
    tellGuild(session, CMD_GUILD_UPDATE_RECRUIT, told);
    announce(session, RECRUITS, guild.name);
    seekMembers(session, guild, 1);
  },
};
