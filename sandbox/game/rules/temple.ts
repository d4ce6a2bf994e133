/*
 * Lets players and neighbours fight the guardians of shared seats, whose holders get a title that
 * strengthens their heroes. A challenge is checked, opens a battle and closes the seat to others;
 * the callback given to settle then passes a win to take, which moves the holder and raises the
 * seat's count. That count selects the table row for guardian, title and required rank. Neighbours
 * skip the call: due sends them into visit, where their fights are decided on the spot. Whoever
 * changes an owner or a count must also call heroesChanged, as strength depends on both.
 */
import { copyTable } from '#core/tables/t_copy';
import { dressShowTable } from '#core/tables/t_dress_show';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_STARWARCOPY, SCompleteStarwarCopy, SStarWarCopyInfo, SStarWarPos } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { DressType } from '#rules/player/DressType';
import { EVOLUTIONS, getByCount, SEATS } from '#rules/starwar';
import { type Family, Refusal, readBonuses } from '../family';
import { fight, foes } from '../fights/battle';
import { enter, type Fought, settle } from '../fights/copies';
import { send } from '../goods/letters';
import { heroes, heroesChanged } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { isNeighbour, neighboursOf } from '../people/neighbours';
import { find } from '../people/people';
import { identityOf } from '../people/player';
import { arenaRank } from '../ranks/arenaRanks';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, MINUTE, weekOf } from '../time/calendar';
import type { World } from '../World';

interface Seat {
  /** Sign of who sits there. */
  owner?: string;
  /** How often its guardian has evolved. */
  count: number;
  /** Who is fighting its guardian, and until when it is closed to others. */
  rival?: { id: number; until: number };
}
const COPY = 601;
const copyRow = () => copyTable.get(COPY)!;
const REST = 30 * MINUTE;
/** When neighbours come to the temple. */
const VISIT = 20 * HOUR;
const VISITORS = 2;
/** Neighbours who have fought for the seats before the first player comes. */
const FIRST_VISITORS = 12;

/**
 * This is the shared record itself: what take and due write into it holds for the whole server.
 */
const seatsOf = (world: World, server: number): Record<number, Seat> => world.shared(temple, server).seats;
/**
 * Finds the first seat with the player's sign. One is enough, because take empties the old seat
 * when a new one is won.
 */
const seatOf = (session: Session): number | undefined => {
  const { sign } = identityOf(session);
  return SEATS.find((pos) => session.shared(temple).seats[pos]?.owner === sign);
};
/** The title that is the player's as long as the seat is; 0 without one. */
export function seatTitle(session: Session): number {
  const pos = seatOf(session);
  return pos ? getByCount(pos, session.shared(temple).seats[pos]!.count)!.title : 0;
}
/** The guardian of a seat, with the powers that it has gained. */
function guardian(pos: number, count: number, advance: number): ReturnType<typeof foes> {
  // The foe comes from the row that the seat would reach after a win, its extra skills from the
  // row where it stands now: with count 10 and advance 1, rows 11 and 10. The extras go to the
  // first fighter alone.
  const foe = foes(getByCount(pos, count + advance)!.id);
  const extras = getByCount(pos, count)!.skillsList;
  return { ...foe, force: foe.force.map((one, i) => (i ? one : { ...one, extras })) };
}
/** The winner leaves the old seat for the new one; the former holder loses the title. */
function take(winner: Session, pos: number, advance: number): void {
  const { world, player } = winner;
  const seats = seatsOf(world, player.server);
  const before = seats[pos]!.owner;
  // The old seat has to be looked up before the new one is written, or seatOf might find the new
  // one and the old would keep its owner.
  const old = seatOf(winner);
  if (old) seats[old]!.owner = undefined;
  // A new object replaces the seat, which also drops the rival. Whoever holds the former object
  // sees neither the new owner nor the new count.
  seats[pos] = { owner: identityOf(winner).sign, count: seats[pos]!.count + advance };
  heroesChanged(winner);
  const loser = before && world.session(Identity.parse(before).id);
  // An empty seat has no loser, and neighbours get no letter.
  if (!loser || isNeighbour(loser)) return;
  heroesChanged(loser);
  send(loser, 'SeatLost', '', player.name);
}

settle(
  CopyType.Temple,
  CMD_COMPLETE_STARWARCOPY,
  (session, { goal, won }: Fought<{ pos: number; advance: number }>) => {
    if (won) take(session, goal.pos, goal.advance);
    // Read after take, which puts a new object in place; after a win, count is therefore the
    // raised one that also decides the title.
    const seat = session.shared(temple).seats[goal.pos]!;
    const { count } = seat;
    // A lost fight opens the seat again as well, without waiting for the time limit.
    seat.rival = undefined;
    const titleId = won ? getByCount(goal.pos, count)!.title : 0;
    return record(SCompleteStarwarCopy, { advanceCount: count, titleId, pos: goal.pos });
  },
);

/** Some of the strongest neighbours fight for a seat. */
function visit(world: World, server: number, visitors: number): void {
  // Neighbours who hold a seat stay at home. Power is worked out once for each of the others
  // before sorting, not again in every comparison.
  const able = neighboursOf(world, server)
    .filter((each) => each.player.level >= copyRow().openLevel && !seatOf(each))
    .map((each) => ({ each, power: heroes.power(each) }))
    .sort((a, b) => b.power - a.power);
  for (const { each } of able.slice(0, visitors)) {
    // The seat is drawn at random, and its count is read anew for each visitor, since the one
    // before may just have raised it.
    const pos = SEATS[each.roll(SEATS.length)]!;
    const { count } = seatsOf(world, server)[pos]!;
    const { won } = fight(each, CopyType.Temple, lineUpOf(each, CopyType.Temple), guardian(pos, count, 1), {
      seconds: copyRow().timeLimit,
    });
    if (won) take(each, pos, 1);
  }
}

/** Six god seats: a player who beats the guardian has the title until another one does. */
export const temple: Family<{ rested: number }, { seats: Record<number, Seat>; wasVisited: boolean }> = {
  name: 'temple',
  start: () => ({ rested: 0 }),
  share: () => ({ wasVisited: false, seats: Object.fromEntries(SEATS.map((pos) => [pos, { count: 0 }])) }),
  // Names the moment for which due is to be called next. Until the first visit that is a minute
  // from now; later, 19:00 leads to 20:00 of the same day, and 20:00 to midnight.
  next(world, server) {
    const { now } = world;
    if (!world.shared(temple, server).wasVisited) return now + MINUTE;
    const today = dayOf(now);
    return now < today + VISIT ? today + VISIT : today + DAY;
  },
  due(world, server, time) {
    const state = world.shared(temple, server);
    // A time that is not midnight means a visit, with twelve neighbours at first and two later on.
    // At midnight nobody comes, and at the start of a week the counts are halved.
    if (time !== dayOf(time)) visit(world, server, state.wasVisited ? VISITORS : FIRST_VISITORS);
    else if (time === weekOf(time))
      for (const seat of Object.values(seatsOf(world, server))) {
        // Rounded down: 11 becomes 5, and 1 becomes 0.
        seat.count = Math.floor(seat.count / 2);
        // a weaker title strengthens its holder less
        if (seat.owner) heroesChanged(world.session(Identity.parse(seat.owner).id));
      }
    state.wasVisited = true;
  },
  // What counts is the title of the seat held, not the one that the player has chosen to wear.
  common: (session) => readBonuses(dressShowTable.get(seatTitle(session))?.attributes),
  calls: {
    'RPC_Copy_Proxy.async_getStarWarCopy': (session) => {
      const { world, player } = session;
      const posVec = Object.entries(seatsOf(world, player.server)).map(([pos, { owner, count }]) => {
        const card = owner ? find(world, Identity.parse(owner)).card : undefined;
        return record(SStarWarPos, {
          pos: Number(pos),
          advanceCount: count,
          ownerId: card?.entityId ?? new Identity(),
          ownerName: card?.name ?? '',
          ownerIcon: card?.dressShows[DressType.Avatar] ?? 0,
          ownerLevel: card?.level ?? 0,
        });
      });
      // The clock runs in milliseconds and the message carries seconds: 1,800,000 becomes 1800.
      return [record(SStarWarCopyInfo, { cd: Math.floor(session.of(temple).rested / 1000), posVec })];
    },
    'RPC_Copy_Proxy.async_challengeStarWar': (session, pos, advance) => {
      const state = session.of(temple);
      const seat = session.shared(temple).seats[pos];
      if (!seat || !EVOLUTIONS.some((each) => each === advance)) throw new Refusal('BadParameter');
      if (session.player.level < copyRow().openLevel) throw new Refusal('LevelTooLow');
      if (session.now < state.rested) throw new Refusal('TooFast');
      if (seatOf(session) === pos) throw new Refusal('CannotSelf');
      // two who beat the same guardian would both have won the seat
      const { rival } = seat;
      // The player's own entry does not stop him, and one whose time has run out stops nobody, so
      // an abandoned battle can't close the seat for good.
      if (rival && rival.id !== session.player.id && session.now < rival.until)
        throw new Refusal('OpponentBusy', session.world.session(rival.id).player.name);
      const rank = arenaRank(session);
      // A smaller rank is a better one, and having none is refused too. The limit is that of the
      // seat's present count, whatever advance was chosen.
      if (!rank || rank > getByCount(pos, seat.count)!.rank) throw new Refusal('RankTooLow');
      // The battle is opened before the rest and the rival are noted: if enter throws, the player
      // loses no time and the seat stays open. The goal comes back to the callback of settle.
      enter(session, COPY, { foe: guardian(pos, seat.count, advance), goal: { pos, advance }, isFree: true });
      state.rested = session.now + REST;
      seat.rival = { id: session.player.id, until: session.now + copyRow().timeLimit * 1000 };
    },
  },
};
