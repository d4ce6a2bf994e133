/*
 * Runs teams that span servers: founding, applying, inviting, leaving, kicking, changing captains,
 * setting the order of battle and handing in the day's missions. The handlers in teamCalls check
 * rights and limits first, then change the shared hall and the player's own state, and push the
 * outcome to members who are players. Membership is held twice, as a sign in team.members and as a
 * team id in the player's own state, so found, join and leave must keep both in step. What a
 * player did today lives in today, apart from the team's own missions.
 */
import { constTable } from '#core/tables/t_const';
import { dressShowTable } from '#core/tables/t_dress_show';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import type { SMiniPlayer } from '#protocol/cards';
import {
  CMD_PLAYER_TEAM_OTHER_INFO,
  CMD_PLAYER_TEAM_REQUEST_LIST,
  CMD_PLAYER_TEAM_UPDATE,
  CMD_TEAM_INFO_UPDATE,
  SPlayerTeamOtherInfo,
  SPlayerTeamRequest,
  SPlayerTeamRequestList,
  SPlayerTeamUpdate,
  STeamInfo,
  STeamInviteList,
  STeamMember,
} from '#protocol/team';
import { CrossTeamConfig, INVITE_CD_SEC, MAX_DAY_QUIT_TIMES, TEAM_SIZE } from '#rules/copies/CrossTeamConfig';
import { Application, TeamNews } from '#rules/copies/teamNews';
import { DressType } from '#rules/player/DressType';
import { type Handlers, Refusal } from '../../family';
import { earn, send } from '../../goods/letters';
import { guildOf } from '../../people/guilds';
import { awaySince } from '../../people/neighbours';
import { cardOf, type Person } from '../../people/people';
import type { Session } from '../../Session';
import { DAY, dayOf } from '../../time/calendar';
import { period } from '../../time/periods';
import type { World } from '../../World';
import { friend } from '../friend';
import { commit } from '../mission';
import { isFree, isOpenTo, playersOfAll, seekersOf, wants } from './crowd';
import { gather, gatherAll } from './income';
import {
  hallOf,
  membersOf,
  needTeam,
  openLevel,
  personAt,
  playerAt,
  playersOf,
  signOf,
  state,
  type Team,
  teamAt,
  teamOf,
} from './state';

/** An application is answered by the captain, an invitation by whoever was asked. */
const APPLICATION = 1;
const SHOWN = 20;
/** A captain away for so long can be replaced by a single member. */
const ABSENCE = DAY;
const ACCUSERS = 2;
/** An accusation may have been on its way so long when the captain changed. */
const JUST_NOW = 5000;

const giftOf = (): string => constTable.get('Team')?.map ?? '';
/**
 * hasGift is set when the player takes the gift, isDue when the team's missions are complete while
 * the player belongs to it. A day that ends with isDue but without hasGift sends the gift by
 * letter. isDue belongs to the player, so leaving the team afterwards does not clear it.
 */
export const today = period({
  name: 'crossteam',
  start: ({ now }) => dayOf(now),
  first: () => ({ quits: 0, missions: [] as number[], hasGift: false, isDue: false }),
  over(session, { hasGift, isDue }) {
    if (isDue && !hasGift) send(session, 'ExpeditionLeft', giftOf());
  },
});

// ---- what players hear

/** Members stand there as their companions; whoever has chosen none gets one. */
function figureOf(person: Person): SMiniPlayer {
  const card = cardOf(person);
  const companions = dressShowTable.where({ type: DressType.Companion });
  // The remainder picks the same companion for the same id as long as the table stays the same:
  // with 4 companions, id 10 gives index 2. The table needs at least one companion row, as a
  // remainder by zero finds no row to read.
  const usual = companions[card.entityId.id % companions.length]!.id;
  // The card's own dresses are spread last, so a chosen companion overrides the usual one.
  card.dressShows = { [DressType.Companion]: usual, ...card.dressShows };
  return card;
}
export function infoOf(world: World, team: Team): STeamInfo {
  const { id: teamId, captain, founded: createTime, missions: cmtMissions } = team;
  const members = Object.entries(team.members).map(([pos, sign]) =>
    record(STeamMember, { teamId, pos: Number(pos), mimiPlayer: figureOf(personAt(world, sign)) }),
  );
  return record(STeamInfo, {
    teamId,
    captain: Identity.parse(captain),
    members,
    createTime,
    cmtMissions: { ...cmtMissions },
  });
}
/**
 * Without a team the answer is an empty STeamInfo, so callers need no case for a missing one.
 */
export const ownInfo = (session: Session): STeamInfo => {
  const team = teamOf(session);
  return team ? infoOf(session.world, team) : new STeamInfo();
};
export function dayInfo(session: Session): SPlayerTeamOtherInfo {
  const { quits, missions, hasGift } = today(session);
  return record(SPlayerTeamOtherInfo, { todayQuit: quits, cmtMissions: missions, mGiftGet: Number(hasGift) });
}
export const requestsOf = (session: Session): SPlayerTeamRequestList =>
  record(SPlayerTeamRequestList, {
    requstLst: session.of(state).requests.map(({ team: teamId, isRefused, time }) =>
      record(SPlayerTeamRequest, {
        teamId,
        tag: isRefused ? Application.Refused : Application.Waits,
        requestDt: time,
      }),
    ),
  });
export const tellDay = (session: Session): void => session.push(CMD_PLAYER_TEAM_OTHER_INFO, dayInfo(session));
const tellRequests = (session: Session): void => session.push(CMD_PLAYER_TEAM_REQUEST_LIST, requestsOf(session));
/**
 * Neighbours and strangers are passed over by playersOf. A team whose last member has just left
 * has nobody to tell, so leave can call this even after deleting it.
 */
function tellTeam(world: World, team: Team): void {
  for (const member of playersOf(world, team)) member.push(CMD_TEAM_INFO_UPDATE, infoOf(world, team));
}
const tellNews = (session: Session, { id: teamId, captain }: Team, updateCode: number): void =>
  session.push(
    CMD_PLAYER_TEAM_UPDATE,
    record(SPlayerTeamUpdate, { updateCode, teamId, captain: Identity.parse(captain) }),
  );

// ---- joining and leaving

export function found(world: World, captain: string): Team {
  // Ids start at 1 in the hall, which leaves 0 free to mean "no team" in a player's own state. A
  // captain who is no player is fine here: settleIn then only clears applications and invitations.
  const hall = hallOf(world);
  const team: Team = {
    id: hall.next++,
    captain,
    members: { 1: captain },
    founded: world.now,
    day: dayOf(world.now),
    missions: {},
    cheered: 0,
    invited: {},
    applicants: [],
    accusers: [],
    gone: 0,
  };
  hall.teams[team.id] = team;
  settleIn(world, team, captain);
  return team;
}
/**
 * TEAM_SIZE must not exceed the three places that join can fill.
 */
const isFull = (team: Team): boolean => membersOf(team).length >= TEAM_SIZE;
/** Withdraws a new member's other applications and invitations. */
function settleIn(world: World, team: Team, who: string): void {
  // Runs over all teams, including the one being joined, so no open application or invitation can
  // bring the same sign into a second team later.
  for (const each of Object.values(hallOf(world).teams)) {
    each.applicants = each.applicants.filter((sign) => sign !== who);
    delete each.invited[who];
  }
  const player = playerAt(world, who);
  if (!player) return;
  // Gathers while the player's state still names the old team value. In join, gatherAll has run on
  // the team just before, but the newcomer is not among its members yet and needs this separate
  // call.
  gather(player);
  Object.assign(player.of(state), { team: team.id, requests: [] });
  // members who join later can take today's gift, too
  if (isDone(team)) today(player).isDue = true;
  tellRequests(player);
}
/**
 * Takes a sign into the lowest free place: with places 1 and 3 filled, the newcomer gets 2. The
 * full check comes first, so a refusal leaves everything untouched and a place is sure to be
 * found. It does not check whether the sign already has a team; callers do that beforehand.
 */
export function join(world: World, team: Team, who: string): void {
  if (isFull(team)) throw new Refusal('TeamFull');
  gatherAll(world, team);
  settleIn(world, team, who);
  const place = [1, 2, 3].find((each) => !team.members[each])!;
  team.members[place] = who;
  tellTeam(world, team);
}
/** When a captain leaves, the strongest remaining member leads. */
function replaceCaptain(world: World, team: Team): void {
  const powerOf = (sign: string): number => personAt(world, sign).card.combat;
  const others = membersOf(team).filter((sign) => sign !== team.captain);
  appoint(world, team, others.sort((a, b) => powerOf(b) - powerOf(a))[0]!);
}
function appoint(world: World, team: Team, captain: string): void {
  // Accusations and absence concerned the captain before, so both start afresh. The appointed time
  // lets an impeachment that arrives shortly afterwards be ignored.
  Object.assign(team, { captain, accusers: [], gone: 0, appointed: world.now });
  for (const member of playersOf(world, team)) tellNews(member, team, TeamNews.NewCaptain);
}
/**
 * Shared by quitting and kicking. Only quit counts against the daily limit, so being kicked uses
 * up none of a member's quits.
 */
export function leave(world: World, team: Team, who: string): void {
  // Must come before the player's team is set to 0 and the sign is removed, so that gathering
  // still sees the old membership.
  gatherAll(world, team);
  const player = playerAt(world, who);
  if (player) player.of(state).team = 0;
  const isLast = membersOf(team).length === 1;
  // Both branches look at members before the leaving sign is filtered out below. A length of 1
  // therefore means that the team ends, and replaceCaptain excludes the leaving captain by itself.
  if (isLast) delete hallOf(world).teams[team.id];
  else if (team.captain === who) replaceCaptain(world, team);
  team.members = Object.fromEntries(Object.entries(team.members).filter(([, sign]) => sign !== who));
  team.accusers = team.accusers.filter((sign) => sign !== who);
  tellTeam(world, team);
}
/** Leaves the team, or gives it up as its captain. */
function quit(session: Session): void {
  const team = needTeam(session);
  const day = today(session);
  if (day.quits >= MAX_DAY_QUIT_TIMES) throw new Refusal('TeamQuitLimit');
  day.quits++;
  leave(session.world, team, signOf(session));
  tellDay(session);
}

/**
 * Takes the sign off the list, and for a player marks the waiting request as refused instead of
 * deleting it, so that the answer can be shown. Neighbours and strangers keep no requests, so for
 * them the list is all that changes.
 */
function refuse(world: World, team: Team, who: string): void {
  team.applicants = team.applicants.filter((sign) => sign !== who);
  const player = playerAt(world, who);
  const request = player?.of(state).requests.find((each) => each.team === team.id && !each.isRefused);
  if (!request) return;
  request.isRefused = true;
  tellRequests(player!);
}
/** Neighbours and strangers answer at once. */
function apply(session: Session, team: Team): void {
  const { world, now } = session;
  const own = session.of(state);
  if (teamOf(session)) throw new Refusal('InTeam');
  if (session.player.level < openLevel()) throw new Refusal('LevelTooLow', String(openLevel()));
  if (isFull(team)) throw new Refusal('TeamFull');
  const sign = signOf(session);
  // An application that still waits is not filed twice. After a refusal the sign is off this list,
  // so the player may apply again, and the refused entry for this team gives way to a new one.
  if (team.applicants.includes(sign)) return;
  own.requests = own.requests.filter((each) => each.team !== team.id);
  own.requests.push({ team: team.id, isRefused: false, time: now });
  team.applicants.push(sign);
  // The application is filed before this answer because refuse looks for the waiting request. If
  // the team accepts, settleIn empties the requests again.
  if (!playerAt(world, team.captain)) {
    if (wants(team.captain, sign)) join(world, team, sign);
    else refuse(world, team, sign);
  }
  tellRequests(session);
}
function invite(session: Session, team: Team, who: string): void {
  const { world, now } = session;
  // Whoever was never invited counts from 0 and passes. The time is in milliseconds, hence the
  // factor 1000. A declined invitation keeps its entry with isOpen false, so declining does not
  // shorten the wait before the next one.
  const before = team.invited[who]?.time ?? 0;
  if (now - before < INVITE_CD_SEC * 1000) throw new Refusal('TooFast');
  if (isFull(team)) throw new Refusal('TeamFull');
  if (!isFree(world, who)) throw new Refusal('InTeam', personAt(world, who).card.name);
  team.invited[who] = { time: now, isOpen: true };
  if (!playerAt(world, who)) join(world, team, who);
}

// ---- who may do what

function needCaptain(session: Session, teamId: number): Team {
  // The id sent along must be the caller's own team. A request meant for a team that the player
  // has since left is refused and does not touch the new one.
  const team = needTeam(session);
  if (team.id !== teamId) throw new Refusal('TeamNotExist');
  if (team.captain !== signOf(session)) throw new Refusal('NotCaptain');
  return team;
}
/**
 * Refuses the captain as well as outsiders, so a captain can neither kick nor appoint himself.
 */
function needMember(team: Team, { sign }: Identity, captain: string): string {
  if (!membersOf(team).includes(sign) || sign === captain) throw new Refusal('PlayerNotExist');
  return sign;
}
/**
 * Milliseconds since the captain was last there. Players have their own record of it, simulated
 * captains use gone; a 0 from either means present and gives no absence.
 */
function awayOf(world: World, { captain, gone }: Team): number {
  const player = playerAt(world, captain);
  const since = player ? awaySince(player) : gone;
  return since ? world.now - since : 0;
}

/** Whether a player passes the filters above a list. */
function knows(session: Session, onlyFriends: boolean, onlyGuild: boolean): (sign: string) => boolean {
  // Friends are compared by id and guild members looked up by id, so the sign is parsed first.
  // With both filters off everybody passes; with both on, a person must be friend and guild member
  // at once. Without a guild the second filter lets nobody through.
  const { friends } = session.of(friend);
  const members = guildOf(session)?.members ?? {};
  return (sign) => {
    const { id } = Identity.parse(sign);
    return (!onlyFriends || friends.includes(id)) && (!onlyGuild || id in members);
  };
}
const cardsOf = (world: World, signs: readonly string[]): SMiniPlayer[] =>
  signs.map((sign) => cardOf(personAt(world, sign)));

export const teamCalls: Handlers = {
  'RPC_Team_Proxy.async_getTeamList': (session, hasFriend, sameGuild) => {
    const { world } = session;
    const fits = knows(session, hasFriend, sameGuild);
    // One member who passes the filters is enough to list the team.
    const open = Object.values(hallOf(world).teams).filter((team) => !isFull(team) && membersOf(team).some(fits));
    const others = open.filter(
      (team) => team.id !== session.of(state).team && isOpenTo(world, team, session.player.level),
    );
    // teams with real players first, then the newest
    const isPlayed = (team: Team): number => Number(playersOf(world, team).length > 0);
    // Each later criterion only decides ties. The id comes last, so teams founded in the same
    // millisecond still have a fixed order.
    others.sort((a, b) => isPlayed(b) - isPlayed(a) || b.founded - a.founded || b.id - a.id);
    return [others.slice(0, SHOWN).map((team) => infoOf(world, team))];
  },
  'RPC_Team_Proxy.async_getTeamInviteList': (session, hasFriend, sameGuild) => {
    const { world } = session;
    const fits = knows(session, hasFriend, sameGuild);
    const sign = signOf(session);
    const open = Object.values(hallOf(world).teams).filter((team) => team.invited[sign]?.isOpen && !isFull(team));
    return [open.filter((team) => membersOf(team).some(fits)).map((team) => infoOf(world, team))];
  },
  'RPC_Team_Proxy.async_getPlayerList': (session, hasFriend, sameGuild) => {
    const { world } = session;
    const fits = knows(session, hasFriend, sameGuild);
    const own = signOf(session);
    const players = playersOfAll(world).filter((sign) => sign !== own && isFree(world, sign));
    // Real players stand before seekers, so they are the last to be cut off at SHOWN.
    const free = [...players, ...seekersOf(world, session.player.level)].filter(fits);
    // Declined invitations are listed too, since their times still hold back a new one.
    const invited = Object.entries(teamOf(session)?.invited ?? {});
    return [
      cardsOf(world, free.slice(0, SHOWN)),
      invited.map(([sign, { time }]) => record(STeamInviteList, { player: Identity.parse(sign), inviteDt: time })),
    ];
  },
  'RPC_Team_Proxy.async_getPlayerApplyList': (session) => {
    const { world } = session;
    const isPlayed = (sign: string): number => Number(!!playerAt(world, sign));
    const applicants = teamOf(session)?.applicants ?? [];
    return [
      cardsOf(
        world,
        applicants.toSorted((a, b) => isPlayed(b) - isPlayed(a)),
      ),
    ];
  },
  'RPC_Team_Proxy.async_createTeam': (session) => {
    if (teamOf(session)) throw new Refusal('InTeam');
    if (session.player.level < openLevel()) throw new Refusal('LevelTooLow', String(openLevel()));
    return [infoOf(session.world, found(session.world, signOf(session)))];
  },
  'RPC_Team_Proxy.async_disbandTeam': (session, teamId) => {
    const team = needCaptain(session, teamId);
    // A captain can only give up a team when alone in it. quit then deletes the team, and this
    // counts as one of the day's quits.
    if (membersOf(team).length > 1) throw new Refusal('ConditionNotMet');
    quit(session);
  },
  'RPC_Team_Proxy.async_quitTeam': (session) => quit(session),
  'RPC_Team_Proxy.async_applyJoin': (session, teamId) => apply(session, teamAt(session.world, teamId)),
  'RPC_Team_Proxy.async_inviteTeamate': (session, teamId, who) =>
    invite(session, needCaptain(session, teamId), who.sign),
  'RPC_Team_Proxy.async_agreeJoin': (session, tag, teamId, who) => {
    const { world } = session;
    const own = signOf(session);
    const team = tag === APPLICATION ? needCaptain(session, teamId) : teamAt(world, teamId);
    const joins = tag === APPLICATION ? who.sign : own;
    const isAsked = tag === APPLICATION ? team.applicants.includes(joins) : team.invited[own]?.isOpen;
    // Asked before isAsked on purpose: joining another team withdraws the application, so the
    // other order would answer ConditionNotMet instead of naming who is already in a team.
    if (!isFree(world, joins)) throw new Refusal('InTeam', personAt(world, joins).card.name);
    if (!isAsked) throw new Refusal('ConditionNotMet');
    join(world, team, joins);
    return [infoOf(world, team)];
  },
  'RPC_Team_Proxy.async_refuseJoin': (session, tag, teamId, who) => {
    if (tag === APPLICATION) refuse(session.world, needCaptain(session, teamId), who.sign);
    else {
      const invitation = teamAt(session.world, teamId).invited[signOf(session)];
      // Closed but not deleted, because invite reads the time of the entry for its waiting time.
      if (invitation) invitation.isOpen = false;
    }
  },
  'RPC_Team_Proxy.async_kickTeamate': (session, teamId, who) => {
    const team = needCaptain(session, teamId);
    const member = needMember(team, who, team.captain);
    leave(session.world, team, member);
    const player = playerAt(session.world, member);
    // The kicked player is no longer in members when leave tells the team, so this news has to be
    // sent separately.
    if (player) tellNews(player, team, TeamNews.Removed);
    return [infoOf(session.world, team)];
  },
  'RPC_Team_Proxy.async_impeachCaptain': (session) => {
    const { world } = session;
    const team = needTeam(session);
    // Two different accusers replace the captain, or a single one once the captain has been away
    // for a day. An accusation that is not enough stays recorded until the captain changes;
    // repeating it adds nothing.
    const sign = signOf(session);
    // another member was faster: this meant the captain before
    if (world.now - (team.appointed ?? 0) < JUST_NOW) return;
    if (sign === team.captain) throw new Refusal('CannotSelf');
    if (!team.accusers.includes(sign)) team.accusers.push(sign);
    if (team.accusers.length < ACCUSERS && awayOf(world, team) < ABSENCE) return;
    replaceCaptain(world, team);
    tellTeam(world, team);
  },
  'RPC_Team_Proxy.async_transferCaptain': (session, teamId, who) => {
    const team = needCaptain(session, teamId);
    appoint(session.world, team, needMember(team, who, team.captain));
    tellTeam(session.world, team);
    return [infoOf(session.world, team)];
  },
  'RPC_Team_Proxy.async_adjustSequence': (session, teamId, sequence) => {
    const team = needCaptain(session, teamId);
    const moved = Object.entries(sequence).map(([place, { sign }]) => [place, sign] as const);
    const stay = Object.entries(team.members).filter(([, sign]) => !moved.some(([, each]) => each === sign));
    // Moved members are written last and win their places. With A, B, C on 1, 2, 3, the sequence
    // 1: B, 2: A gives B, A, C. The sequence 1: B alone would overwrite A, leaving two distinct
    // signs for three members, and is refused.
    const members = Object.fromEntries([...stay, ...moved]);
    const isRight =
      moved.every(([place, sign]) => [1, 2, 3].includes(Number(place)) && membersOf(team).includes(sign)) &&
      new Set(Object.values(members)).size === membersOf(team).length;
    if (!isRight) throw new Refusal('BadParameter');
    team.members = members;
    tellTeam(session.world, team);
    return [infoOf(session.world, team)];
  },

  'RPC_Team_Proxy.async_commitMission': (session, id) => {
    const team = needTeam(session);
    const day = today(session);
    // A player hands in one mission a day, and each mission is handed in once per team. The
    // refusal carries the name of whoever was faster.
    if (day.missions.length) throw new Refusal('TimesUsedUp');
    if (!CrossTeamConfig.getMissions().some((row) => row.id === id)) throw new Refusal('RowMissing');
    if (team.missions[id]) throw new Refusal('RewardTaken', team.missions[id]);
    // Comes before the records, so that nothing is marked as handed in if it throws.
    commit(session, id);
    day.missions.push(id);
    tellDay(session);
    handIn(session.world, team, id, session.player.name);
  },
  'RPC_Team_Proxy.async_getMissionGift': (session) => {
    const team = needTeam(session);
    const day = today(session);
    if (day.hasGift) throw new Refusal('RewardTaken');
    if (!isDone(team)) throw new Refusal('ConditionNotMet');
    // Must run before cheered changes, so that gathering still sees the earlier value.
    gatherAll(session.world, team);
    team.cheered = session.now;
    day.hasGift = true;
    earn(session, 'BagFull', giftOf());
    tellDay(session);
  },
};
const isDone = ({ missions }: Team): boolean => CrossTeamConfig.getMissions().every(({ id }) => missions[id]);
export function handIn(world: World, team: Team, id: number, name: string): void {
  // The name doubles as the mark that isDone looks for.
  team.missions[id] = name;
  if (isDone(team)) for (const member of playersOf(world, team)) today(member).isDue = true;
  tellTeam(world, team);
}
