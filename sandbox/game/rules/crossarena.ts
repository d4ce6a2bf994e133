/*
 * Runs a ranking in which three teams fight three, between the players of a server and 500
 * generated people. A challenge pays a ticket and opens a series; each round comes back through
 * the `settle` handler until the series is decided, and then `conclude` moves the points, keeps
 * the outcome and lays out reward cards. A player's points live in the session, while for
 * generated people only the gains and losses are stored and added to a score worked out from their
 * strength. Rivals must be drawn before one can be challenged. The world's clock drives the rest:
 * attacks on players while the arena is open, and the end of the season once a week.
 */
import { constTable } from '#core/tables/t_const';
import { copyTable } from '#core/tables/t_copy';
import {
  type CrossArenaChallengeRewardRow,
  crossArenaChallengeRewardTable,
} from '#core/tables/t_cross_arena_challenge_reward';
import { crossArenaDailyBoxTable } from '#core/tables/t_cross_arena_daily_box';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { CMD_COMPLETE_CROSS_ARENA, SCompleteCrossArenaCopy } from '#protocol/copyresult';
import {
  CMD_CROSS_ARENA_COPY_ROUND,
  CMD_CROSS_ARENA_DATA,
  CMD_STATUS_UPDATE,
  CMD_WEEK_SETTEL,
  SArrangeData,
  SCrossArenaRivalArrangeInfo,
  SPlayerCrossArena,
  SPlayerCrossArenaInfo,
  SPlayerCrossArenaRank,
  SRivalInfo,
} from '#protocol/crossarena';
import { SRivalHeroInfo } from '#protocol/pvp';
import { SInt } from '#protocol/value';
import { CopyType } from '#rules/copies/CopyType';
import { TEAMS } from '#rules/formation/usualTeams';
import { crossArenaHours } from '#rules/hours';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { FIRST_SCORE, LOSS } from '#rules/ranks/crossArena';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal, tell } from '../family';
import { settle, showAgain } from '../fights/copies';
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
} from '../fights/series';
import { give, owned, pay } from '../goods/bag';
import { earn, send } from '../goods/letters';
import { combatOf } from '../people/heroes';
import { isNeighbour } from '../people/neighbours';
import { find, type Person, personOf, rivalHeroes } from '../people/people';
import { foreigner } from '../people/strangers';
import { payRanks, rankRows } from '../ranks/toplists';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, momentOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';

const COPY_ID = 2201;
const OPEN_LEVEL = 35;

/**
 * Generated people are numbered from 1 to this.
 */
const OTHERS = 500;
const SHOWN = 100;
/** The difference in points between the strongest and the weakest when a season begins. */
const SCORE_SPAN = 500;
const CARDS = 3;
/** How strong the three rivals are beside the player: a weaker one, an equal, a stronger one. */
const CHANCES = [0.85, 1, 1.15];
/** So many of the nearest in strength are considered; the one with the most similar points is taken. */
const CHOICE = 12;
/**
 * The day is cut into steps of this length from midnight on, and players can be attacked at each
 * step.
 */
const FOUGHT_FOR = 6 * HOUR;

/**
 * The reward cards of the latest match. They stay until the next match ends or the day is over.
 */
interface Cards {
  ids: number[];
  won: boolean;
  /** Place of the card that was free; -1 while it waits. */
  free: number;
  /**
   * Places on the table from 0 to 2, not ids, of the cards that were paid for.
   */
  bought: number[];
  /** Whether the present page has been told which card was free. */
  isTold: boolean;
}
/**
 * The result of the last match, kept so that a page that missed it can be told later.
 */
interface Outcome {
  rival: string;
  won: boolean;
  /**
   * Points of both sides after the match, each followed by its change. An even match at 1000
   * points that the player wins gives [1020, 20, 990, -10].
   */
  scores: [own: number, change: number, rival: number, rivalChange: number];
  isTold: boolean;
}
interface Own {
  score: number;
  /**
   * The best rank so far, so lower is better; 0 means that there is none yet.
   */
  best: number;
  /** Only who has fought stands in the ranking. */
  hasFought: boolean;
  /**
   * Indexes of the teams that others may not see.
   */
  hidden: number[];
  /**
   * Signs of the people who may be challenged now. An empty list makes `rivalsOf` draw new ones.
   */
  rivals: string[];
  /**
   * Present only while a match is running; this is how `challenge` tells a further round from a
   * new match.
   */
  series?: Series;
  outcome?: Outcome;
}
interface Shared {
  /** What people of other servers have won or lost against players. */
  changes: Record<number, number>;
  likes: Record<number, number>;
}

// ---- when

const closingOf = (now: number): number => weekOf(now) + 6 * DAY - HOUR;
const isOpen = (now: number): boolean => crossArenaHours(momentOf(now)) > 0;

const constants = () => constTable.get('CrossArena')!;
/**
 * The first entry of the table's text is what a match costs.
 */
const ticketOf = (): Reward => readRewards(constants().map)[0]!;

const today = period({
  name: 'crossarena',
  start: ({ now }) => dayOf(now),
  first: () => ({
    fights: 0,
    boxes: [] as number[],
    liked: [] as string[],
    hasTickets: false,
    cards: undefined as Cards | undefined,
  }),
  // At the end of the day, boxes that were earned but not fetched and a free card that was not
  // turned are sent together in one letter. If there is nothing left over, no letter goes out.
  over(session, { fights, boxes, cards }) {
    const left = crossArenaDailyBoxTable.all().filter(({ id, count }) => count <= fights && !boxes.includes(id));
    const gifts = [...left.map(({ reward }) => reward), ...(cards ? freeCard(cards) : [])];
    if (gifts.length) send(session, 'CrossArenaLeft', gifts.join('&'));
  },
});
/** The free card when the player has turned none: the second, as the page would take it. */
function freeCard(cards: Cards): string[] {
  // A free card that has been turned was paid on the spot, so nothing is owed.
  if (cards.free >= 0) return [];
  return [
    cardReward(cards, 1)
      .map(({ id, count }) => `${id}#${count}`)
      .join('&'),
  ];
}
/**
 * A loser's free card gives only the share `LOSS`, rounded up; a card that is bought gives the
 * full count, also after a defeat. Only the first reward of the row is used, and a missing row
 * gives id 0 with count 0.
 */
function cardReward({ ids, won }: Cards, place: number, isFree = true): Reward[] {
  const [{ id, count } = { id: 0, count: 0 }] = readRewards(crossArenaChallengeRewardTable.get(ids[place]!)?.reward);
  return [{ id, count: isFree && !won ? Math.ceil(count * LOSS) : count }];
}
function tellToday(session: Session): void {
  session.push(CMD_CROSS_ARENA_DATA, todayRecord(session));
}
function todayRecord(session: Session): SPlayerCrossArena {
  const { fights, boxes, liked } = today(session);
  return record(SPlayerCrossArena, { dayChall: fights, getBox: [...boxes], dayUpvote: liked.map(Identity.parse) });
}

// ---- who stands where

interface Place {
  person: Person;
  score: number;
}
/**
 * Numbers of the generated people from the strongest down. Sorted on first use and kept from then
 * on, as the scores of a whole ranking ask for it 500 times.
 */
let strongest: number[] | undefined;
function scoreOfStranger(world: World, server: number, number: number): number {
  strongest ??= Array.from({ length: OTHERS }, (_, i) => i + 1).sort(
    (a, b) => foreigner(world, b).card.combat - foreigner(world, a).card.combat,
  );
  // The strongest has a share of 1 and so starts 300 points above `FIRST_SCORE`; the weakest has
  // 0.002 and starts 199 below. What they won or lost on this server since the season began is
  // added on top.
  const share = 1 - strongest.indexOf(number) / OTHERS;
  return Math.round(FIRST_SCORE + (share - 0.4) * SCORE_SPAN) + (world.shared(crossarena, server).changes[number] ?? 0);
}
/**
 * Highest points first. Neighbours and players who haven't fought are left out. The players are
 * put in front and the sort is stable, so with equal points a player stands above a generated
 * person.
 */
function ranking(world: World, server: number): Place[] {
  const others = Array.from({ length: OTHERS }, (_, i) => ({
    person: foreigner(world, i + 1),
    score: scoreOfStranger(world, server, i + 1),
  }));
  const players = world.everyone(server).flatMap((each) => {
    if (isNeighbour(each)) return [];
    const { hasFought, score } = each.of(crossarena);
    return hasFought ? [{ person: personOf(each), score }] : [];
  });
  return [...players, ...others].sort((a, b) => b.score - a.score);
}
/**
 * Ranks count from 1. Someone who is not in the ranking gives -1 + 1 = 0, which is read as
 * unranked.
 */
const rankAt = (session: Session, { card: { entityId } }: Person): number =>
  ranking(session.world, session.player.server).findIndex(({ person }) => person.card.entityId.id === entityId.id) + 1;
const ownRank = (session: Session): number =>
  session.of(crossarena).hasFought ? rankAt(session, personOf(session)) : 0;
/**
 * Players' points come from their own session, and they have some even before they stand in the
 * ranking. Anybody else's are worked out.
 */
const scoreOf = (session: Session, { card: { entityId } }: Person): number =>
  session.world.players.get(entityId.id)
    ? session.world.session(entityId.id).of(crossarena).score
    : scoreOfStranger(session.world, session.player.server, entityId.id);
function addScore(session: Session, { card: { entityId } }: Person, change: number): void {
  if (session.world.players.get(entityId.id)) session.world.session(entityId.id).of(crossarena).score += change;
  else {
    // A generated person has no session, so just the difference is stored, apart for each server.
    // The same person can thus stand at different points on two servers.
    const { changes } = session.shared(crossarena);
    changes[entityId.id] = (changes[entityId.id] ?? 0) + change;
  }
}

/**
 * Adding up the teams of everybody for each draw would be slow, so the sums are kept for each
 * `Person` object. They are as old as that object, and are dropped along with it.
 */
const powers = new WeakMap<Person, number[]>();
function powerOf(person: Person): number[] {
  let known = powers.get(person);
  if (!known) {
    const teams = Array.from({ length: TEAMS }, (_, team) => person.team(CopyType.CrossArena, team));
    known = teams.map((team) => team.reduce((sum, hero) => sum + combatOf(hero), 0));
    powers.set(person, known);
  }
  return known;
}
/** The three rounds are compared by proportion of power. Two must be won, so the middle one counts. */
function strengthBeside(own: readonly number[], rival: Person): number {
  // The lower bound of 1 avoids a division by zero when the player's own team is empty.
  const shares = powerOf(rival).map((power, team) => power / Math.max(1, own[team]!));
  // With shares of 0.7, 1.6 and 1.1 the result is 1.1: whoever beats that team and the weaker one
  // has two rounds.
  return shares.toSorted((a, b) => a - b)[1]!;
}
function drawRivals(session: Session): void {
  const self = personOf(session);
  const own = powerOf(self);
  const { score } = session.of(crossarena);
  // The player is taken out, but other players can be drawn as well as generated people.
  const able = ranking(session.world, session.player.server)
    .filter(({ person }) => person.card.entityId.id !== session.player.id)
    .map((place) => ({ ...place, strength: strengthBeside(own, place.person) }));
  const chosen: string[] = [];
  for (const chance of CHANCES) {
    // For each of the three chances, the people nearest to it in strength are taken, leaving out
    // those already chosen, and then put in order of how close their points are.
    const near = able
      .filter(({ person }) => !chosen.includes(person.card.entityId.sign))
      .toSorted((a, b) => Math.abs(a.strength - chance) - Math.abs(b.strength - chance))
      .slice(0, CHOICE)
      .toSorted((a, b) => Math.abs(a.score - score) - Math.abs(b.score - score));
    // One of the first six is picked by chance, so that refreshing brings different rivals. With
    // fewer candidates the roll covers just those there are.
    const rival = near[session.roll(Math.min(near.length, CHOICE / 2))];
    if (rival) chosen.push(rival.person.card.entityId.sign);
  }
  session.of(crossarena).rivals = chosen;
}
function rivalsOf(session: Session): SRivalInfo[] {
  const own = session.of(crossarena);
  // Makes sure that a first visit has rivals to show; otherwise the earlier draw stands until a
  // refresh.
  if (!own.rivals.length) drawRivals(session);
  return own.rivals.map((sign) => {
    const person = find(session.world, Identity.parse(sign));
    const { entityId, name, level, combat, dressShows } = person.card;
    const look = { icon: dressShows[1] ?? 0, headBox: dressShows[2] ?? 0 };
    return record(SRivalInfo, { entityId, name, level, combat, ...look, integral: scoreOf(session, person) });
  });
}
/**
 * Players hide what they have chosen. Of the generated people, those whose id divides by three
 * hide their third team: 9 does, 10 doesn't.
 */
const hiddenOf = (world: World, { card: { entityId } }: Person): number[] =>
  world.players.get(entityId.id) ? world.session(entityId.id).of(crossarena).hidden : entityId.id % 3 ? [] : [2];

/**
 * `index` counts from 0. The likes start from 90 for the first and fall by 7 for each place, so
 * the thirteenth has 6 and from the fourteenth on there are only real ones.
 */
function rankRecord(session: Session, { person, score }: Place, index: number): SPlayerCrossArenaRank {
  const { entityId, name, sex, level, vipLevel, combat, online, dressShows, guildName } = person.card;
  return record(SPlayerCrossArenaRank, {
    rank: index + 1,
    // generated people have likes, too
    upvote: Math.max(0, 90 - 7 * index) + (session.shared(crossarena).likes[entityId.id] ?? 0),
    miniPlayer: record(SMiniPlayer, { entityId, name, sex, level, vipLevel, combat, online, dressShows }),
    integral: score,
    guildName,
  });
}
rankRows(Toplist.CrossArena, (world, server) =>
  ranking(world, server).map(({ person: { card }, score }) => ({
    ...rowOfCard(card),
    value: score,
    value2: card.combat,
  })),
);

// ---- a match

/** The points that the winner gets. The loser loses half of them. */
export function stake(winner: number, loser: number): number {
  // Equal points give 20, and every 20 points of difference move this by one. A winner who was 200
  // ahead gets 10, one who was 200 behind gets 30. The limits of 5 and 40 are reached at 300 ahead
  // and 400 behind.
  return Math.round(Math.min(40, Math.max(5, 20 + (loser - winner) / 20)));
}
function draw(session: Session): number[] {
  // Works on a copy, because each drawn row is removed to keep the cards different from one
  // another. Drawing from the table itself would empty it.
  const rows: CrossArenaChallengeRewardRow[] = [...crossArenaChallengeRewardTable.all()];
  return Array.from({ length: CARDS }, () => rows.splice(session.roll(rows.length), 1)[0]!.id);
}
/** After the last round: points change, and the reward cards can be turned. */
function conclude(session: Session, series: Series): Outcome {
  const own = session.of(crossarena);
  const rival = find(session.world, Identity.parse(series.rival));
  const won = hasWon(series);
  // Both scores are read before anything is added, since the stake depends on how the two stood
  // before the match.
  const [mine, theirs] = [own.score, scoreOf(session, rival)];
  const prize = won ? stake(mine, theirs) : stake(theirs, mine);
  const loss = Math.round(prize / 2);
  // Must be set before the rank is asked for: without it the player is not in the ranking and
  // `ownRank` returns 0.
  own.hasFought = true;
  own.score += won ? prize : -loss;
  addScore(session, rival, won ? -loss : prize);
  const rank = ownRank(session);
  // A best of 0 stands for none yet and gives way to the present rank; otherwise the smaller
  // number stays.
  own.best = Math.min(own.best || rank, rank);
  // From here on, the next challenge opens a new match instead of going on with this one.
  own.series = undefined;
  keepSeries(session, series, rank, rankAt(session, rival));
  own.outcome = {
    rival: series.rival,
    won,
    scores: [own.score, own.score - mine, scoreOf(session, rival), won ? -loss : prize],
    isTold: false,
  };
  const day = today(session);
  // New cards are about to replace the old ones. If the free card of the last match was not
  // turned, it is sent by letter first, so it isn't lost.
  const left = day.cards ? freeCard(day.cards) : [];
  if (left.length) send(session, 'CrossArenaLeft', left.join('&'));
  day.cards = { ids: draw(session), won, free: -1, bought: [], isTold: true };
  tellToday(session);
  return own.outcome;
}
function outcomeRecord(session: Session, outcome: Outcome): SCompleteCrossArenaCopy {
  const { entityId, name, level, dressShows } = find(session.world, Identity.parse(outcome.rival)).card;
  const [myIntegral, myIntegralChange, enemyIntegral, enemyIntegralChange] = outcome.scores;
  // Making the record also notes whether the player was there to get it. If not, `challenge` shows
  // the outcome again later.
  outcome.isTold = session.isOnline;
  return record(SCompleteCrossArenaCopy, {
    copyCode: COPY_ID,
    failed: !outcome.won,
    round: TEAMS,
    settle: true,
    reward: { ...today(session).cards?.ids },
    ...{ enemyEntity: entityId, enemyName: name, enemyIcon: dressShows[1] ?? 0, enemyLevel: level },
    ...{ myIntegral, myIntegralChange, enemyIntegral, enemyIntegralChange },
  });
}
settle(CopyType.CrossArena, CMD_COMPLETE_CROSS_ARENA, (session, { won, videoId }) => {
  const { series } = session.of(crossarena);
  // The match may have been concluded in the meantime, as happens when the player leaves. Then
  // there is no round left to count.
  if (!series) return record(SCompleteCrossArenaCopy, { settle: true });
  // Read before the round is counted, so that the message names the round just fought.
  const round = roundOf(series);
  countRound(series, won, videoId);
  // Nothing is paid between rounds; the page has to send its challenge again to get the next one.
  if (!isDecided(series)) return record(SCompleteCrossArenaCopy, { round, settle: false });
  return outcomeRecord(session, conclude(session, series));
});
const tellOutcome = (session: Session, outcome: Outcome): void =>
  session.push(CMD_COMPLETE_CROSS_ARENA, outcomeRecord(session, outcome));

function begin(session: Session, who: Identity): void {
  if (!isOpen(session.now)) throw new Refusal('CopyClosed');
  const own = session.of(crossarena);
  // Only people from the present draw may be challenged, so a page with an old list is turned away
  // before it pays.
  if (!own.rivals.includes(who.sign)) throw new Refusal('RankChanged');
  // Paid after the checks and before the series is made, so a refusal costs no ticket and no match
  // begins unpaid.
  pay(session, [ticketOf()]);
  own.series = newSeries(find(session.world, who), COPY_ID, [0, 1, 2]);
  today(session).fights++;
  tellToday(session);
}
/** The page asks anew for each round; only the first one costs a ticket. */
function challenge(session: Session, who: Identity, isSkipped: boolean): void {
  const own = session.of(crossarena);
  // the page had lost its connection when the last match ended
  if (own.outcome && !own.outcome.isTold && own.outcome.rival === who.sign) {
    // Sending it marks it as told, so the same request made once more begins a new match.
    tellOutcome(session, own.outcome);
    return;
  }
  // a second request shows the round that is running
  if (own.series && !isSkipped && showAgain(session, COPY_ID)) return;
  if (!own.series) begin(session, who);
  const series = own.series!;
  // Taken from the running series and not from the request, so a match is played to its end
  // against the rival it began with.
  const rival = find(session.world, Identity.parse(series.rival));
  // Skipping settles all the rounds that are left in one go, also when earlier ones were watched.
  if (isSkipped) fightOut(session, rival, series);
  else if (nextRound(session, rival, series))
    session.push(CMD_CROSS_ARENA_COPY_ROUND, record(SInt, { value: roundOf(series) }));
  if (isDecided(series)) tellOutcome(session, conclude(session, series));
}

function choose(session: Session, place: number): Record<number, number> {
  const { cards } = today(session);
  // For an array, `in` asks whether the index exists, so places outside the laid-out cards are
  // refused.
  if (!cards || !(place in cards.ids)) throw new Refusal('BadParameter');
  // after a lost connection the page may not know that its free card is used: then this one costs nothing
  if (cards.free >= 0 && !cards.isTold) place = cards.free;
  else if (cards.free < 0) {
    // The first card turned after a match is free, whichever it is; a later one has its price.
    cards.free = place;
    earn(session, 'BagFull', cardReward(cards, place), true);
  } else if (place !== cards.free && !cards.bought.includes(place)) {
    const gain = cardReward(cards, place, false);
    // The payment comes before the card is noted and given, so a player who can't pay gets nothing
    // and may try again.
    pay(session, readRewards(crossArenaChallengeRewardTable.get(cards.ids[place]!)!.price));
    cards.bought.push(place);
    give(session, gain);
  }
  cards.isTold = true;
  // The place is sent back because it may differ from the one asked for: if card 0 was the free
  // one and a page that returned asks for 2, it is told of card 0. Asking again for a card already
  // turned just shows it.
  return { [place]: cards.ids[place]! };
}

/** On a day of play everybody has tickets for five matches. */
function fillTickets(session: Session): void {
  const day = today(session);
  if (day.hasTickets || !isOpen(session.now) || session.player.level < OPEN_LEVEL) return;
  // Set even if no ticket is missing, so tickets used later in the day are not filled up again.
  day.hasTickets = true;
  const { id } = ticketOf();
  // Only what is missing is added: whoever still has 2 of 5 gets 3, and whoever has more keeps
  // them.
  const missing = copyTable.get(COPY_ID)!.freeEntries - owned(session, id);
  if (missing > 0) earn(session, 'BagFull', [{ id, count: missing }], true);
}
/** Others challenge the players, too. */
function attackPlayers(world: World, server: number): void {
  for (const session of world.everyone(server)) {
    // Passes over neighbours and players outside the ranking, and of the others about half at
    // random each time.
    if (isNeighbour(session) || !session.of(crossarena).hasFought || session.random() < 0.5) continue;
    const own = session.of(crossarena);
    // Attackers are generated people only; players are not sent against each other here.
    const all = ranking(world, server).filter(({ person }) => !world.players.get(person.card.entityId.id));
    // The attacker is one of the twenty closest in points, so that stakes stay moderate.
    const close = all.toSorted((a, b) => Math.abs(a.score - own.score) - Math.abs(b.score - own.score)).slice(0, 20);
    const { person } = close[session.roll(close.length)]!;
    // This series is not put into the player's data, so a match that the player has running goes
    // on undisturbed.
    const series = newSeries(person, COPY_ID, [0, 1, 2]);
    fightOut(session, person, series);
    const [mine, theirs] = [own.score, scoreOf(session, person)];
    const prize = hasWon(series) ? stake(mine, theirs) : stake(theirs, mine);
    // Points move as in `conclude`, seen from the attacked player's side, but there are no cards,
    // no stored outcome and no fight counted for the day.
    own.score += hasWon(series) ? prize : -Math.round(prize / 2);
    addScore(session, person, hasWon(series) ? -Math.round(prize / 2) : prize);
    keepSeries(session, series, ownRank(session), rankAt(session, person));
  }
}
function endSeason(world: World, server: number): void {
  // Has to come first: the prizes go by the final ranking, and the lines below change the points
  // it is made of.
  payRanks(world, server, Toplist.CrossArena, 'CrossArenaRank');
  world.shared(crossarena, server).changes = {};
  for (const session of world.everyone(server)) {
    if (isNeighbour(session)) continue;
    const own = session.of(crossarena);
    // Half of the lead over `FIRST_SCORE` is kept: 100 points above become 50 above. Whoever
    // stands at or below it stays there.
    if (own.score > FIRST_SCORE) own.score = Math.round((own.score + FIRST_SCORE) / 2);
    session.signal(CMD_WEEK_SETTEL);
  }
}

/** Three teams against three, across servers. */
export const crossarena: Family<Own, Shared> = {
  name: 'crossarena',
  start: () => ({ score: FIRST_SCORE, best: 0, hasFought: false, hidden: [], rivals: [] }),
  // The changes are cleared at the end of each season, while the likes go on adding up.
  share: () => ({ changes: {}, likes: {} }),
  data: [
    tell(CMD_CROSS_ARENA_DATA, todayRecord),
    tell(CMD_WEEK_SETTEL, () => null),
    tell(CMD_STATUS_UPDATE, () => null),
  ],
  came(session) {
    const { cards } = today(session);
    // A page that has just come can't be relied on to know which card was free, so `choose` will
    // first show it that one.
    if (cards) cards.isTold = false;
  },
  left(session) {
    const { series } = session.of(crossarena);
    if (!series) return;
    // A match can't be left open: the remaining rounds are fought without the player and the
    // points change. The outcome stays untold until the same rival is challenged again.
    fightOut(session, find(session.world, Identity.parse(series.rival)), series);
    conclude(session, series);
  },
  next({ now }) {
    // The season closes an hour before the last day of the week begins. At that very moment the
    // next closing is already a week away, so the result lies after `now` in every case.
    const closing = now < closingOf(now) ? closingOf(now) : closingOf(now) + 7 * DAY;
    // Whichever is first, the closing or the next six-hour step: at 14:30 the step began at 12:00,
    // so the next one is at 18:00.
    return Math.min(closing, now - ((now - dayOf(now)) % FOUGHT_FOR) + FOUGHT_FOR);
  },
  due(world, server, time) {
    // Works by exact equality, because `next` gives the closing as a time of its own.
    if (time === closingOf(time)) endSeason(world, server);
    else if (isOpen(time)) attackPlayers(world, server);
  },
  calls: {
    'RPC_CrossArena_Proxy.async_getCrossArenaInfo': (session) => {
      // Opening this page is what brings the day's tickets.
      fillTickets(session);
      const { score, best, hidden } = session.of(crossarena);
      const { dayChall, dayUpvote, getBox } = todayRecord(session);
      const standing = { rank: ownRank(session), maxRank: best, integral: score, hideTeam: [...hidden] };
      return [record(SPlayerCrossArenaInfo, { dayChall, dayUpvote, getBox, ...standing }), rivalsOf(session)];
    },
    'RPC_CrossArena_Proxy.async_refreshRival': (session) => {
      drawRivals(session);
      return [rivalsOf(session)];
    },
    'RPC_CrossArena_Proxy.async_challenge': challenge,
    'RPC_CrossArena_Proxy.async_getDailyBox': (session, id) => {
      const day = today(session);
      const row = crossArenaDailyBoxTable.all().find((each) => each.id === id);
      // A box is given once a day, and only after enough matches; boxes forgotten here go out by
      // letter when the day ends.
      if (!row || day.boxes.includes(id) || day.fights < row.count) throw new Refusal('BadParameter');
      give(session, row.reward);
      day.boxes.push(id);
      tellToday(session);
    },
    'RPC_CrossArena_Proxy.async_getTopList': (session) => {
      const rows = ranking(session.world, session.player.server).slice(0, SHOWN);
      const list = rows.map((place, i) => rankRecord(session, place, i));
      // The first three are sent a second time as a list of their own.
      return [list, list.slice(0, 3)];
    },
    'RPC_CrossArena_Proxy.async_upvote': (session, who) => {
      const day = today(session);
      const rows = ranking(session.world, session.player.server);
      // The whole ranking is searched, so people below the places shown can be liked as well.
      const index = rows.findIndex(({ person }) => person.card.entityId.sign === who.sign);
      if (index < 0 || who.id === session.player.id) throw new Refusal('BadParameter');
      if (day.liked.includes(who.sign)) throw new Refusal('LikedToday');
      if (day.liked.length >= constants().value2) throw new Refusal('TimesUsedUp');
      day.liked.push(who.sign);
      const { likes } = session.shared(crossarena);
      likes[who.id] = (likes[who.id] ?? 0) + 1;
      tellToday(session);
      // Built after the like was added, so the returned count already includes it. The rank is the
      // one found above, as likes don't affect the order.
      return [rankRecord(session, rows[index]!, index)];
    },
    'RPC_CrossArena_Proxy.async_getRivalArrange': ({ world }, who) => {
      const person = find(world, who);
      const hidden = hiddenOf(world, person);
      const teams = Array.from({ length: TEAMS }, (_, team) => rivalHeroes(person, CopyType.CrossArena, team));
      // A hidden team is sent as empty entries, one for each hero, and without its combat: the
      // page sees how many there are, but not who.
      const arranges = teams.map((heros, team) =>
        hidden.includes(team)
          ? record(SArrangeData, { heros: heros.map(() => new SRivalHeroInfo()) })
          : record(SArrangeData, { heros, combat: heros.reduce((sum, { combat }) => sum + combat, 0) }),
      );
      return [
        record(SCrossArenaRivalArrangeInfo, { entity: who, hideTeam: [...hidden], arrangeData: { ...arranges } }),
      ];
    },
    'RPC_CrossArena_Proxy.async_setHideTeam': (session, teams) => {
      const { value, value3 } = constants();
      const rank = ownRank(session);
      // The better ranks, down to the table's limit, may hide `value3` teams. Everybody else,
      // including the unranked with rank 0, may hide one.
      const most = rank > 0 && rank <= value ? value3 : 1;
      // Doubles and impossible teams are dropped before counting, so [2, 2, 5] counts as a single
      // team and passes.
      const wanted = [...new Set(teams)].filter((team) => team >= 0 && team < TEAMS);
      if (wanted.length > most) throw new Refusal('RankTooLow');
      session.of(crossarena).hidden = wanted;
      return [[...wanted]];
    },
    'RPC_CrossArena_Proxy.async_chooseChallengeReward': (session, place) => [choose(session, place)],
  },
};
