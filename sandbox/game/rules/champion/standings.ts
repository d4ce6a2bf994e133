/*
 * Turns the state of a running cup into what its pages show: a player's race, the rooms of the
 * bracket, ranks and general info. The state names players by their signs, and personOf makes
 * persons of them here before cards are drawn up. Both cups share these functions, and what
 * differs comes from the plan in the Run. Rounds count from 0 in the state; facts.first is added
 * to those of races, rooms and info before they go out.
 */
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMyRace, SParticipant, SPlayerRankInfo, SRanks, SRoomInfo, SRoomInfos } from '#protocol/pvp';
import { FIRST_OF_FINAL, ROOM, SELECTION } from '#rules/cups/cups';
import { cardOf, type Person, rivalOf } from '../../people/people';
import { identityOf } from '../../people/player';
import type { Session } from '../../Session';
import { DIVISION, type Entrant, personOf, type Race, type Rooms, STAGES, seconds } from './plan';
import type { Run } from './Run';

/** What the screens of a cup ask for: races, brackets and ranks. */

/** Points for each round that somebody has reached. */
const ROUND = 10;
/**
 * Ranks in a list before the asking player's own is added.
 */
export const SHOWN = 100;

/** A player's race as he sees it. */
interface OwnRace {
  /** His side. */
  force: number;
  round: number;
  rival: Person;
  /**
   * The side that has won, not whether he has: the race is his when this equals force.
   */
  status: number;
  videoId: number;
}
/**
 * The sign has to be in the race. For the second side force is 2 and the rival is sides[0]; for
 * the first it is 1 and the rival is sides[1].
 */
function seenBy({ world, plan }: Run, race: Race, sign: string): OwnRace {
  const force = race.sides.indexOf(sign) + 1;
  const { winner: status, videoId } = race;
  const rival = personOf(world, race.sides[2 - force]!);
  return { force, round: race.round + plan.facts.first, rival, status, videoId };
}
const recordOf = ({ plan }: Run, { rival, ...race }: OwnRace): SMyRace =>
  record(SMyRace, { ...race, info: rivalOf(rival, plan.facts.copyType) });
export const resultOf = (run: Run, race: Race, sign: string): SMyRace => recordOf(run, seenBy(run, race, sign));
/** The player's present race, or the last one; nothing for players outside the cup. */
export function raceOf(run: Run, session: Session): OwnRace | undefined {
  const { state, cup, plan } = run;
  const { sign } = identityOf(session);
  // A race of the present round goes first. Past races are filed by player id, while the sides
  // hold signs.
  const race = state.races.find(({ sides }) => sides.includes(sign)) ?? state.past[session.player.id];
  if (!race) return undefined;
  const seen = seenBy(run, race, sign);
  // after the last round the bracket holds the champion alone
  const [champion] = state.bracket[run.divisionOf(sign) * DIVISION + cup.rounds] ?? [];
  // The champion has no race in the round he has reached, so his last one is shown with that
  // round's number.
  return champion === sign ? { ...seen, round: cup.rounds + plan.facts.first } : seen;
}
export function myRace(run: Run, session: Session): SMyRace {
  const race = raceOf(run, session);
  return race ? recordOf(run, race) : record(SMyRace, {});
}

/**
 * Follows one room through its rounds. The index counts from 1, and half as many players of the
 * room are left in each further round.
 */
function roomOf({ world, plan, state }: Run, index: number, rooms: Rooms): SRoomInfo {
  const { division = 0, from, first, until } = rooms;
  const roomInfo: Record<number, SParticipant> = {};
  const videoId: number[] = [];
  for (let round = from, size = first; round <= until && size >= 1; round++, size /= 2) {
    const key = division * DIVISION + round;
    // Room 3 with 16 players a round holds places 32 to 47, and in the next round, with 8, places
    // 16 to 23.
    const at = (index - 1) * size;
    const who = state.bracket[key]?.slice(at, at + size) ?? [];
    // Rounds that the bracket doesn't hold yet are left out of the room.
    if (who.length)
      roomInfo[round + plan.facts.first] = record(SParticipant, {
        participant: who.map((sign) => cardOf(personOf(world, sign))),
      });
    // Two players share a fight, so places 32 to 47 belong to films 16 to 23. A single player has
    // none.
    if (size > 1) videoId.push(...(state.films[key]?.slice(at / 2, (at + size) / 2) ?? []));
  }
  return record(SRoomInfo, { index, roomInfo, videoId });
}
export function roomsOf(run: Run, count: number, rooms: Rooms): SRoomInfos {
  return record(SRoomInfos, { roomInfos: Array.from({ length: count }, (_, i) => roomOf(run, i + 1, rooms)) });
}
export const firstRooms = (run: Run): SRoomInfos =>
  roomsOf(run, run.plan.facts.size / ROOM, { from: SELECTION, first: ROOM, until: FIRST_OF_FINAL });
/**
 * One winner comes out of each first room, so the final room begins with as many players as there
 * were rooms.
 */
export const finalRoom = (run: Run): SRoomInfo =>
  roomOf(run, 1, { from: FIRST_OF_FINAL, first: run.plan.facts.size / ROOM, until: run.cup.rounds });

function rankInfo({ world, state }: Run, { who, round }: Entrant, rank: number): SPlayerRankInfo {
  const miniPlayer = cardOf(personOf(world, who));
  return record(SPlayerRankInfo, { rank, extra: round * ROUND, miniPlayer, workShip: state.likes[who] ?? 0 });
}
/** The best, and the player who asks, wherever he stands. */
export function ranksOf(run: Run, division = 0, session?: Session): SRanks {
  const standing = run.standing(division);
  const ranks = standing.slice(0, SHOWN).map((each, i) => rankInfo(run, each, i + 1));
  const sign = session && identityOf(session).sign;
  // This is -1 without a session or for a player outside the cup, and then nothing is added.
  const own = standing.findIndex(({ who }) => who === sign);
  // Somebody at index 130 is added as the last entry with his true rank, 131.
  if (own >= SHOWN) ranks.push(rankInfo(run, standing[own]!, own + 1));
  return record(SRanks, { ranks });
}
/** The best of the cup before; until there has been one, the best of those who take part. */
export function bestOf(run: Run, division = 0): SPlayerRankInfo[] {
  // The list holds the best of all divisions together, so the choice between old and present ones
  // is made for each division by itself.
  const known = run.state.best.filter(({ who }) => run.divisionOf(who) === division);
  const best = known.length ? known : run.standing(division).slice(0, run.plan.shown);
  return best.map((each, i) => rankInfo(run, each, i + 1));
}
/** How the cup stands, and the player in it. */
export function infoOf(run: Run, session: Session) {
  const { state, cup, plan } = run;
  const { sign } = identityOf(session);
  const isOver = state.step === cup.last;
  // Each round has three stages: step 7 lies in round 2, whose stages end when steps 7, 8 and 9
  // begin. Once the cup is over, the ends are sent as 0.
  const round = Math.floor(state.step / STAGES);
  const division = run.divisionOf(sign);
  return {
    beWorkShip: state.likes[sign] ?? 0,
    workShip: cup.audience.today(session).liked.map((each) => Identity.parse(each)),
    playerInfo: bestOf(run, division),
    round: round + plan.facts.first,
    rank: run.standing(division).findIndex(({ who }) => who === sign) + 1,
    maxRank: session.of(cup.family).best,
    division,
    isOver,
    /** When each stage of the round ends. */
    ends: [1, 2, 3].map((next) => (isOver ? 0 : seconds(run.beginOf(round * STAGES + next)))),
    beginTime: seconds(state.start),
    endTime: seconds(run.beginOf(cup.last)),
  };
}
