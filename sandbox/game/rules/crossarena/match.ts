/*
 * Carries a match from its ticket to its reward cards, and moves the scores on both sides. A
 * challenge begins a series or goes on with the one that is kept, and its rounds are either fought
 * out at once or watched one by one, each reported through the settle handler. Both ways end in
 * conclude, which clears the series and leaves an outcome that stays untold until a record is made
 * of it. Tickets, attacks by others and the end of the season work on the same kept state.
 */
import { copyTable } from '#core/tables/t_copy';
import {
  type CrossArenaChallengeRewardRow,
  crossArenaChallengeRewardTable,
} from '#core/tables/t_cross_arena_challenge_reward';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_CROSS_ARENA, SCompleteCrossArenaCopy } from '#protocol/copyresult';
import { CMD_CROSS_ARENA_COPY_ROUND, CMD_WEEK_SETTEL } from '#protocol/crossarena';
import { SInt } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import { TEAMS } from '#rules/formation/usualTeams';
import { readRewards } from '#rules/items/rewardText';
import { FIRST_SCORE } from '#rules/ranks/crossArena';
import { Toplist } from '#rules/ranks/Toplist';
import { Refusal } from '../../family';
import { recalls, settle, showAgain } from '../../fights/copies';
import {
  countRound,
  fightOut,
  hasWon,
  isDecided,
  keepSeries,
  newSeries,
  nextRound,
  roundOf,
  type Series,
} from '../../fights/series';
import { give, owned, pay } from '../../goods/bag';
import { earn, send } from '../../goods/letters';
import { isNeighbour } from '../../people/neighbours';
import { find } from '../../people/people';
import { payRanks } from '../../ranks/toplists';
import type { Session } from '../../Session';
import type { World } from '../../World';
import { addScore, ownRank, ranking, scoreOf } from './standings';
import {
  CARDS,
  COPY_ID,
  cardReward,
  freeCard,
  isOpen,
  type Outcome,
  openLevel,
  state,
  tellToday,
  ticketOf,
  today,
} from './state';

/** The points that the winner gets. The loser loses half of them. */
function stake(winner: number, loser: number): number {
  // Beating a stronger rival pays more, within 5 to 40 points. A winner at 1000 against 1200 gets
  // 20 + 200 / 20 = 30; one at 1400 against 1000 would get 0 and is lifted to 5.
  return Math.round(Math.min(40, Math.max(5, 20 + (loser - winner) / 20)));
}
function draw(session: Session): number[] {
  const rows: CrossArenaChallengeRewardRow[] = [...crossArenaChallengeRewardTable.all()];
  // Each row that is drawn is taken out of the copied list, so no card comes twice. The table
  // needs at least CARDS rows.
  return Array.from({ length: CARDS }, () => rows.splice(session.roll(rows.length), 1)[0]!.id);
}
/** After the last round: points change, and the reward cards can be turned. */
export function conclude(session: Session, series: Series): Outcome {
  const own = session.of(state);
  const rival = find(session.world, Identity.parse(series.rival));
  const won = hasWon(series);
  // Both scores are read before either changes, as the stake and the reported difference rest on
  // the old ones. At 1000 against 1200 a win brings 30 and costs the rival 15.
  const [mine, theirs] = [own.score, scoreOf(session, rival)];
  const prize = won ? stake(mine, theirs) : stake(theirs, mine);
  const loss = Math.round(prize / 2);
  own.hasFought = true;
  own.score += won ? prize : -loss;
  addScore(session, rival, won ? -loss : prize);
  // The result isn't used: the call is made so that the new score can count for the best rank.
  ownRank(session);
  // From here on the match is over, and the next challenge begins a new one with a new ticket.
  own.series = undefined;
  keepSeries(session, series, own.score, scoreOf(session, rival));
  own.outcome = {
    rival: series.rival,
    won,
    scores: [own.score, own.score - mine, scoreOf(session, rival), won ? -loss : prize],
    isTold: false,
  };
  const day = today(session);
  const left = day.cards ? freeCard(day.cards) : [];
  // The new cards replace those of the last match, so a free card that wasn't turned has to be
  // sent off first.
  if (left.length) send(session, 'CrossArenaLeft', left.join('&'));
  // A free of -1 means that no card has been turned. The cards count as told because they travel
  // with the outcome.
  day.cards = { ids: draw(session), won, free: -1, bought: [], isTold: true };
  tellToday(session);
  return own.outcome;
}
function outcomeRecord(session: Session, outcome: Outcome): SCompleteCrossArenaCopy {
  const { entityId, name, level, dressShows } = find(session.world, Identity.parse(outcome.rival)).card;
  const [myIntegral, myIntegralChange, enemyIntegral, enemyIntegralChange] = outcome.scores;
  // Each way of telling an outcome passes through here, so it is marked once and isn't brought up
  // again by recalls or challenge.
  outcome.isTold = true;
  return record(SCompleteCrossArenaCopy, {
    copyCode: COPY_ID,
    failed: !outcome.won,
    round: TEAMS,
    settle: true,
    reward: { ...today(session).cards?.ids },
    enemyEntity: entityId,
    enemyName: name,
    enemyIcon: dressShows[1] ?? 0,
    enemyLevel: level,
    myIntegral,
    myIntegralChange,
    enemyIntegral,
    enemyIntegralChange,
  });
}
settle(CopyType.CrossArena, CMD_COMPLETE_CROSS_ARENA, (session, { won, videoId }) => {
  const { series } = session.of(state);
  if (!series) return record(SCompleteCrossArenaCopy, { settle: true });
  // Read before the round is counted, since counting changes the series.
  const round = roundOf(series);
  countRound(series, won, videoId);
  // whoever has left hears the outcome of the match instead
  if (!isDecided(series) || !session.isOnline) return record(SCompleteCrossArenaCopy, { round, settle: false });
  return outcomeRecord(session, conclude(session, series));
});
// Gives undefined when there is nothing left to tell, and marks the outcome as told otherwise.
recalls.set(CopyType.CrossArena, (session) => {
  const { outcome } = session.of(state);
  return outcome && !outcome.isTold ? outcomeRecord(session, outcome) : undefined;
});
const tellOutcome = (session: Session, outcome: Outcome): void =>
  session.push(CMD_COMPLETE_CROSS_ARENA, outcomeRecord(session, outcome));

/**
 * The refusals and the payment come before the first change, so a player without a ticket keeps
 * his state as it was. Only rivals from his present list can be challenged.
 */
function begin(session: Session, who: Identity): void {
  if (!isOpen(session.now)) throw new Refusal('CopyClosed');
  const own = session.of(state);
  if (!own.rivals.includes(who.sign)) throw new Refusal('RankChanged');
  pay(session, [ticketOf()]);
  // Free tickets count as used up before bought ones, and the number stops at 0.
  own.free = Math.max(0, (own.free ?? 0) - 1);
  own.series = newSeries(find(session.world, who), COPY_ID, [0, 1, 2]);
  today(session).fights++;
  tellToday(session);
}
/** The page asks anew for each round; only the first one costs a ticket. */
export function challenge(session: Session, who: Identity, isSkipped: boolean): void {
  const own = session.of(state);
  // the page had lost its connection when the last match ended
  if (own.outcome && !own.outcome.isTold && own.outcome.rival === who.sign) {
    tellOutcome(session, own.outcome);
    return;
  }
  // a second request shows the round that is running
  if (own.series && !isSkipped && showAgain(session, COPY_ID)) return;
  if (!own.series) begin(session, who);
  const series = own.series!;
  // Taken from the series and not from the request, so a match that is under way goes on against
  // its own rival whoever is named. Skipping in the middle fights out the remaining rounds without
  // another ticket.
  const rival = find(session.world, Identity.parse(series.rival));
  if (isSkipped) fightOut(session, rival, series);
  else if (nextRound(session, rival, series))
    session.push(CMD_CROSS_ARENA_COPY_ROUND, record(SInt, { value: roundOf(series) }));
  // A watched round is decided later, in the settle handler; this covers a match that is already
  // over after the step above.
  if (isDecided(series)) tellOutcome(session, conclude(session, series));
}

/**
 * The first card turned is free and each further one is paid for once. Asking again for the free
 * card or a bought one falls through the branches and just gives its id back.
 */
export function choose(session: Session, place: number): Record<number, number> {
  const { cards } = today(session);
  if (!cards || !(place in cards.ids)) throw new Refusal('BadParameter');
  // after a lost connection the page may not know that its free card is used: then this one costs nothing
  if (cards.free >= 0 && !cards.isTold) place = cards.free;
  else if (cards.free < 0) {
    cards.free = place;
    earn(session, 'BagFull', cardReward(cards, place), true);
  } else if (place !== cards.free && !cards.bought.includes(place)) {
    const gain = cardReward(cards, place, false);
    // Paying comes before the card is marked and its goods are given, so a refused payment leaves
    // the card for sale.
    pay(session, readRewards(crossArenaChallengeRewardTable.get(cards.ids[place]!)!.price));
    cards.bought.push(place);
    give(session, gain);
  }
  cards.isTold = true;
  return { [place]: cards.ids[place]! };
}

/** On a day of play everybody has free tickets for five matches, beside those that he has bought. */
export function fillTickets(session: Session): void {
  const day = today(session);
  // The day is marked only when tickets are really due, so a player who reaches the level later on
  // an open day still gets them.
  if (day.hasTickets || !isOpen(session.now) || session.player.level < openLevel()) return;
  day.hasTickets = true;
  const own = session.of(state);
  const { id } = ticketOf();
  const { freeEntries } = copyTable.get(COPY_ID)!;
  // The smaller number counts, because tickets may have gone while free still stands higher. With
  // 5 entries, 4 free and only 1 owned, 4 are missing; many bought tickets never lower the sum.
  const missing = freeEntries - Math.min(own.free ?? 0, owned(session, id));
  own.free = freeEntries;
  if (missing > 0) earn(session, 'BagFull', [{ id, count: missing }], true);
}
/** Others challenge the players, too. */
export function attackPlayers(world: World, server: number): void {
  for (const session of world.everyone(server)) {
    // Only players who have finished a match of their own are drawn in, and each of them about
    // every second time.
    if (isNeighbour(session) || !session.of(state).hasFought || session.random() < 0.5) continue;
    const own = session.of(state);
    // Attackers are people from the ranking who aren't players of this world, picked from the 20
    // whose scores lie closest.
    const all = ranking(world, server).filter(({ person }) => !world.players.get(person.who.id));
    const close = all.toSorted((a, b) => Math.abs(a.score - own.score) - Math.abs(b.score - own.score)).slice(0, 20);
    const { person } = close[session.roll(close.length)]!;
    // This series is never put into own.series, so a match that the player is watching isn't
    // disturbed. No ticket, card or outcome comes of it, only new scores and a kept record.
    const series = newSeries(person, COPY_ID, [0, 1, 2]);
    fightOut(session, person, series);
    const [mine, theirs] = [own.score, scoreOf(session, person)];
    const prize = hasWon(series) ? stake(mine, theirs) : stake(theirs, mine);
    own.score += hasWon(series) ? prize : -Math.round(prize / 2);
    addScore(session, person, hasWon(series) ? -Math.round(prize / 2) : prize);
    keepSeries(session, series, own.score, scoreOf(session, person));
  }
}
export function endSeason(world: World, server: number): void {
  // Ranks are paid first, while the scores of the season still stand; the lines below change them.
  payRanks(world, server, Toplist.CrossArena, 'CrossArenaRank');
  world.shared(state, server).changes = {};
  for (const session of world.everyone(server)) {
    if (isNeighbour(session)) continue;
    const own = session.of(state);
    // Half of the lead over the first score is kept: with a first score of 1000, 1500 becomes
    // 1250, while 900 stays as it is.
    if (own.score > FIRST_SCORE) own.score = Math.round((own.score + FIRST_SCORE) / 2);
    session.signal(CMD_WEEK_SETTEL);
  }
}
