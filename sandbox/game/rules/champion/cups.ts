/*
 * Plays knockout cups by a timetable, separately for each server. Nothing runs between looks:
 * stateOf compares the clock with the timetable, opens a new cup if needed and enters each stage
 * that has begun since. At the first stage of a round the matches are drawn and one is chosen for
 * bets, the fight stage decides them, and the stage after it settles results and bets before the
 * next draw. The shared state holds field, matches, bracket and films, while each player's own
 * state holds bets and best rank. The methods further down turn this state into records for the
 * client.
 */
import { Identity } from '#net/Identity';
import { type Command, record } from '#net/records';
import { CMD_BROADCAST_CONTENT, SBroadcastContent } from '#protocol/notice';
import {
  SFight,
  SMyRace,
  SParticipant,
  SPlayerRankInfo,
  SPrepare,
  SRanks,
  SRelax,
  SRoomInfo,
  SRoomInfos,
} from '#protocol/pvp';
import { FIRST_OF_FINAL, ROOM, SELECTION } from '#rules/cups/cups';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import type { Family } from '../../family';
import { type Occasion, occasions } from '../../fights/videos';
import { isNeighbour } from '../../people/neighbours';
import { cardOf, find, rivalOf } from '../../people/people';
import { identityOf } from '../../people/player';
import { payRanks, rankRows } from '../../ranks/toplists';
import type { Session } from '../../Session';
import { HOUR } from '../../time/calendar';
import type { World } from '../../World';
import { tellCareer } from '../playerzone/playercareer';
import { Audience } from './Audience';
import { Bets } from './Bets';
import { contest } from './cupFights';
import { type Entrant, type Own, type Plan, personOf, type Race, type Rooms, type Shared, STAGES, Stage } from './plan';

/**
 * Bracket and films share one kind of key, division times this plus the round: round 7 of division
 * 1 stands under 107. Rounds must stay below 100, or the keys of two divisions would meet.
 */
const DIVISION = 100;
/** Points for each round that somebody has reached. */
const ROUND = 10;
/**
 * Length of the ranking sent to players. Its square also gives the falling values of the toplist
 * rows: 10000 for the first, 9999 for the second.
 */
const SHOWN = 100;
/** What all others stake at first; the favourite has no more than three times the coins of the other side. */
const POOL = 120_000;
/**
 * Largest share of the pool for one side. Of 120000 coins that is 88800 against 31200, about 2.8
 * to 1.
 */
const MOST = 0.74;
/**
 * Smallest distance of the favourite's share from one half, so the shares nearest to even are 0.46
 * and 0.54.
 */
const UNEVEN = 0.04;
/** Of a stage that nobody has seen, only so many matches are really fought. */
const CROWD = 64;

/**
 * Records carry whole seconds while the timetable counts milliseconds; a broken second is dropped.
 */
const seconds = (time: number): number => Math.floor(time / 1000);
/**
 * Whoever got further stands higher, and power parts those who left in the same round. Full ties
 * keep the order of the field, as the sort is stable.
 */
const byPlace = (one: Entrant, other: Entrant): number => other.round - one.round || other.power - one.power;

/** A knockout cup: six rounds choose the players of a bracket, each round takes bets and fights. */
export class Cup<Guess> {
  readonly family: Family<Own, Shared>;
  /**
   * The bracket halves each round, so its size must be a power of two: a bracket of 32 takes 5
   * rounds after the selection.
   */
  readonly rounds: number;
  /**
   * Bets and Audience are built before the constructor sets family and rounds, so their
   * constructors may keep this cup but must not read those two.
   */
  readonly bets = new Bets<Guess>(this);
  readonly audience = new Audience(this);
  private readonly divisions: readonly number[];

  /**
   * Besides filling its fields, building a cup registers it for fight times under its copyType and
   * for ranking rows under its toplist.
   */
  constructor(readonly plan: Plan<Guess>) {
    this.rounds = SELECTION + Math.log2(plan.facts.size);
    this.divisions = Array.from({ length: plan.divisions }, (_, i) => i);
    this.family = {
      name: plan.name,
      // A best of 0 means that the player has had no rank yet; close relies on this to accept the
      // first one.
      start: () => ({ filled: '', records: [], best: 0, liked: [], day: 0 }),
      // The start of 0 differs from that of a present cup, so the first look opens one. Step -1
      // stands before the first stage, which lets the loop in stateOf enter step 0 like all later
      // ones.
      share: () => ({
        ...{ start: 0, step: -1, field: [], races: [], focus: 0, stakes: [0, 0], favour: 0.5 },
        ...{ bracket: {}, films: {}, past: {}, best: [], likes: {}, texts: [] },
      }),
      next: ({ now }) => this.nextStage(now),
      // Both hooks leave a server alone until somebody there has the level. This one only brings
      // the stages up to date.
      due: (world, server) => void (this.isAwaited(world, server) && this.stateOf(world, server)),
      now: (world, server) => void (this.isAwaited(world, server) && this.audience.cheer(world, server)),
      videos: (world) => this.videosIn(world),
    };
    occasions.set(plan.facts.copyType, (now, count) => this.lastFights(now, count));
    // The divisions follow one another in the rows, and ranks start again at 1 in each. Asking for
    // the rows goes through stateOf, so it may first play stages that are due.
    rankRows(plan.facts.toplist, (world, server) =>
      this.divisions.flatMap((division) =>
        this.standing(this.stateOf(world, server), division).map(({ who, power }, i) => ({
          ...rowOfCard(personOf(world, who).card),
          ...{ rank: i + 1, value: SHOWN * SHOWN - i, value2: power },
        })),
      ),
    );
  }

  /**
   * Collects the video ids that the cup still refers to: films of the bracket, last and present
   * matches, and the players' bet records. The list may hold an id twice, and 0 for matches
   * without a video.
   */
  private videosIn(world: World): number[] {
    const { everyone } = world.players;
    // The shared state is read directly, not through stateOf, so that collecting ids doesn't set
    // off fights. The set visits a server once, however many players it has.
    const brackets = [...new Set(everyone.map(({ server }) => server))].flatMap((server) => {
      const { films, past, races } = world.shared(this.family, server);
      return [...Object.values(films).flat(), ...[...Object.values(past), ...races].map(({ videoId }) => videoId)];
    });
    const bets = everyone.flatMap(({ id }) => world.session(id).of(this.family).records);
    return [...brackets, ...bets.map(({ videoId }) => videoId)];
  }

  // ---- the timetable

  get last(): number {
    // The step after the final round. It has no stage of its own: reaching it closes the cup, and
    // state.step stays there until the next one opens.
    return this.rounds * STAGES;
  }
  /**
   * Adds the length of all full rounds before the step and of the stages before it in its own
   * round. With three stages of 1, 9 and 2 hours, step 4 begins 12 + 1 = 13 hours after the start.
   */
  private beginOf(start: number, step: number): number {
    const times = this.plan.stages.map(([, time]) => time);
    const sum = (count: number): number => times.slice(0, count).reduce((all, time) => all + time, 0);
    return start + Math.floor(step / STAGES) * sum(STAGES) + sum(step % STAGES);
  }
  stageOf(step: number): Stage {
    return this.plan.stages[step % STAGES]![0];
  }
  /** The last rounds in which somebody fought. */
  private lastFights(now: number, count: number): Occasion[] {
    const fights: Occasion[] = [];
    // Goes back cup by cup, as the moment before a start belongs to the cup before, until enough
    // fights are found.
    for (let start = this.plan.startOf(now); fights.length < count; start = this.plan.startOf(start - 1))
      for (let step = this.last - 1; step >= 0 && fights.length < count; step--) {
        const time = this.beginOf(start, step);
        const round = Math.floor(step / STAGES) + this.plan.facts.first;
        // The walk runs from late to early, so putting each find in front leaves the list in order
        // of time. Fights still to come are left out.
        if (time <= now && this.stageOf(step) === Stage.Fight) fights.unshift({ time, round });
      }
    return fights;
  }
  private nextStage(now: number): number {
    const start = this.plan.startOf(now);
    // The last step is included, because the cup must also wake for its closing. Once that has
    // passed, the next event is the start of the following cup.
    for (let step = 0; step <= this.last; step++) {
      const time = this.beginOf(start, step);
      if (time > now) return time;
    }
    return start + this.plan.every;
  }
  /** Whether any player may see the cup. Without one it waits, and catches up later. */
  private isAwaited(world: World, server: number): boolean {
    return this.players(world, server).some(({ player }) => player.level >= this.plan.level);
  }
  /** The present state of the cup. Stages that have passed since the last look are caught up first. */
  stateOf(world: World, server: number): Shared {
    // A changed start opens the new cup at once. Stages left over from the old one are not played
    // any more, but its list of the best stays as it was.
    const state = world.shared(this.family, server);
    const start = this.plan.startOf(world.now);
    if (state.start !== start) this.open(world, server, state, start);
    while (state.step < this.last && this.beginOf(start, state.step + 1) <= world.now) {
      // The step is raised before entering, so a call that comes back to stateOf from inside finds
      // this stage taken and doesn't enter it twice.
      state.step++;
      this.enter(world, server, state);
    }
    return state;
  }
  players(world: World, server: number): Session[] {
    return world.everyone(server).filter((session) => !isNeighbour(session));
  }
  /** Whether this stage is already over while it is caught up: then players aren't told about it. */
  private isLate({ now }: World, { start, step }: Shared): boolean {
    // A stage is late once the next has begun. The closing step has no next one, so it counts as
    // fresh for an hour.
    return now >= (step < this.last ? this.beginOf(start, step + 1) : this.beginOf(start, step) + HOUR);
  }
  /**
   * Going through this list keeps a server that catches up many stages from sending all their
   * messages at once.
   */
  private hearers(world: World, server: number, state: Shared): Session[] {
    return this.isLate(world, state) ? [] : this.players(world, server);
  }
  /**
   * A cup whose plan lacks a command passes undefined here, and then nobody is told.
   */
  tell<R>(world: World, server: number, state: Shared, command: Command<R> | undefined, told: R): void {
    for (const session of command ? this.hearers(world, server, state) : []) session.push(command!, told);
  }
  /**
   * Mixes a copy, so the given list keeps its order. From the end, each place swaps with one at or
   * before it, which needs roll(i + 1) to give 0 to i.
   */
  private shuffle<T>(world: World, list: readonly T[]): T[] {
    const mixed = [...list];
    for (let i = mixed.length - 1; i > 0; i--) {
      const other = world.roll(i + 1);
      [mixed[i], mixed[other]] = [mixed[other]!, mixed[i]!];
    }
    return mixed;
  }

  // ---- the rounds

  private open(world: World, server: number, state: Shared, start: number): void {
    // Power is taken once, at the opening: heroes that grow during the cup change neither odds nor
    // places. The round of an entrant is the next one to play, so those who are out stay behind
    // the others.
    const field = this.plan.entrants(world, server, start).map((who) => ({
      ...{ who: who.sign, power: find(world, who).card.combat },
      ...{ round: 0, wins: 0 },
    }));
    // Only what belongs to one cup is replaced. Best, likes and texts live on, so the last winners
    // can still be shown during the new cup.
    Object.assign(state, { start, step: -1, field, races: [], bracket: {}, films: {}, past: {} });
  }
  private enter(world: World, server: number, state: Shared): void {
    const { step, start } = state;
    const { pushes, news, facts } = this.plan;
    const round = Math.floor(step / STAGES);
    // The results of a fight count only when the next step begins. This must come before the draw,
    // which replaces the races and reads the rounds raised here.
    if (step && this.stageOf(step - 1) === Stage.Fight)
      this.settle(world, server, state, Math.floor((step - 1) / STAGES));
    // After the final round there is nothing to draw and no stage to announce.
    if (round === this.rounds) {
      this.close(world, server, state);
      return;
    }
    if (!step) for (const session of this.hearers(world, server, state)) session.signal(pushes.start);
    // The races must exist before the messages below go out, since the bets and the fight both
    // refer to the match chosen here.
    if (step % STAGES === 0) this.draw(world, state, round);
    if (step === SELECTION * STAGES && news.bracket) this.announce(world, server, state, news.bracket);
    const endTime = seconds(this.beginOf(start, step + 1));
    // The state counts rounds from 0; clients and videos count from the plan's first round.
    const told = round + facts.first;
    switch (this.stageOf(step)) {
      case Stage.Prepare:
        this.tell(world, server, state, pushes.prepare, record(SPrepare, { round: told, endTime }));
        break;
      case Stage.Guess:
        for (const session of this.hearers(world, server, state))
          if (session.isOnline && session.player.level >= this.plan.level) this.bets.fill(session, state);
        this.tell(world, server, state, pushes.notify, this.plan.noticeRecord(endTime, told));
        this.tell(world, server, state, pushes.guess as Command<Guess>, this.bets.guessOf(world, state));
        break;
      case Stage.Fight:
        // All matches are decided as this stage begins, and its remaining time passes before
        // settle makes the results count.
        this.fight(world, state, round);
        this.tell(world, server, state, pushes.fight, record(SFight, { endTime }));
        break;
      case Stage.Relax:
        this.tell(world, server, state, pushes.relax, record(SRelax, { endTime }));
    }
  }
  private divisionOf(who: string): number {
    // The remainder of the id keeps a player in the same division without storing it: with two
    // divisions, id 7 falls into division 1.
    return this.plan.divisions > 1 ? Identity.parse(who).id % this.plan.divisions : 0;
  }
  private fieldOf({ field }: Shared, division: number): Entrant[] {
    return this.plan.divisions > 1 ? field.filter(({ who }) => this.divisionOf(who) === division) : field;
  }
  private draw(world: World, state: Shared, round: number): void {
    state.races = this.divisions.flatMap((division) => {
      const rivals = this.rivalsOf(world, state, division, round);
      // Names next to each other meet, the first with the second, the third with the fourth. An
      // odd last name gets no match. A winner of 0 marks a match not yet fought.
      return Array.from({ length: Math.floor(rivals.length / 2) }, (_, i) => {
        const sides: Race['sides'] = [rivals[2 * i]!, rivals[2 * i + 1]!];
        return { round, sides, winner: 0, videoId: 0 };
      });
    });
    this.choose(world, state);
  }
  /** The pairs of a round. In the selection some get through without a fight, but never a player. */
  private rivalsOf(world: World, state: Shared, division: number, round: number): string[] {
    const { size } = this.plan.facts;
    const field = this.fieldOf(state, division);
    const alive = field.filter((each) => each.round === round).map(({ who }) => who);
    // Settle has stored the winners in the order of their matches, so winners of adjacent matches
    // meet, and this order must not be mixed again.
    if (round > SELECTION) return state.bracket[division * DIVISION + round]!;
    // The first round of the bracket is mixed once and stored, because the rooms later read their
    // players from these places.
    if (round === SELECTION) return (state.bracket[division * DIVISION + round] = this.shuffle(world, alive));
    // The field shrinks by about the same factor each round. From 1000 entrants to a bracket of
    // 256 in six rounds, 797 should be left after the first: 203 matches with 406 names, while 594
    // pass without a fight. The last selection round aims at the size itself, so rounding can't
    // spoil the bracket.
    const left =
      round === SELECTION - 1 ? size : Math.round(field.length * (size / field.length) ** ((round + 1) / SELECTION));
    const isPlayed = (who: string): boolean => this.isPlayed(world, who);
    const others = this.shuffle(
      world,
      alive.filter((who) => !isPlayed(who)),
    );
    // Players stand first when the list is cut, so the others are the ones left without a fight.
    // The second shuffle then keeps players from being paired mainly with each other.
    return this.shuffle(world, [...alive.filter(isPlayed), ...others].slice(0, 2 * (alive.length - left)));
  }
  private isPlayed(world: World, sign: string): boolean {
    const { id } = Identity.parse(sign);
    // The record is looked up before a session is asked for, since an entrant need not be a player
    // of this world.
    return !!world.players.get(id) && !isNeighbour(world.session(id));
  }
  /** Chooses the match to bet on: the closest of the round. */
  private choose(world: World, state: Shared): void {
    const powers = new Map(state.field.map(({ who, power }) => [who, power]));
    const shareOf = ({ sides }: Race): number => {
      // Squares make the stronger side a clearer favourite: powers 300 and 100 give a share of
      // about 0.9. The added 1 prevents dividing zero by zero when neither side has power.
      const [one, other] = sides.map((who) => (powers.get(who) ?? 0) ** 2 + 1) as [number, number];
      return one / (one + other);
    };
    const gaps = state.races.map((race) => Math.abs(shareOf(race) - 0.5));
    // The first of equally close matches is taken. The draw must have made at least one match for
    // this.
    state.focus = gaps.indexOf(Math.min(...gaps));
    // Up to ten hundredths either way, so the stakes don't give away the exact balance of power.
    const luck = (world.roll(21) - 10) / 100;
    const share = Math.min(MOST, Math.max(1 - MOST, shareOf(state.races[state.focus]!) + luck));
    // with equal stakes both sides would win nothing
    state.favour = Math.abs(share - 0.5) < UNEVEN ? 0.5 + (luck < 0 ? -UNEVEN : UNEVEN) : share;
    // The second stake is the rest of the pool, so both always add up to it: a favour of 0.54
    // gives 64800 and 55200.
    const left = Math.round(POOL * state.favour);
    state.stakes = [left, POOL - left];
  }
  /** Matches that can be watched are really fought; the others are decided by power and chance. */
  private fight(world: World, state: Shared, round: number): void {
    const { teams, facts } = this.plan;
    const powers = new Map(state.field.map(({ who, power }) => [who, power ** 2 + 1]));
    const isOver = world.now >= this.beginOf(state.start, state.step + 1);
    // Matches of the bracket are all fought, unless the stage is already over and has more than 64
    // of them. The match to bet on and those of players are fought in any case.
    const isShown = round >= SELECTION && !(isOver && state.races.length > CROWD);
    const seed = (): number => world.roll(2 ** 31);
    const terms = { copyType: facts.copyType, teams, round: round + facts.first, seed };
    state.races.forEach((race, i) => {
      if (isShown || i === state.focus || race.sides.some((who) => this.isPlayed(world, who)))
        Object.assign(race, contest(world, race.sides, terms));
      else {
        const [one, other] = race.sides.map((who) => powers.get(who)!) as [number, number];
        // Chance follows the squared powers: 300 against 100 wins about 900 of 1000 rolls. Such a
        // match keeps the video id 0.
        race.winner = world.roll(1000) < (1000 * one) / (one + other) ? 1 : 2;
      }
    });
    if (round < SELECTION) return;
    // The films keep the order of the races, so film i belongs to places 2i and 2i + 1 of the
    // bracket. The rooms find their films by this rule.
    for (const division of this.divisions)
      state.films[division * DIVISION + round] = this.racesOf(state, division).map(({ videoId }) => videoId);
  }
  private racesOf({ races }: Shared, division: number): Race[] {
    // Both sides come from the same division, so looking at the first is enough.
    return races.filter(({ sides }) => this.divisionOf(sides[0]) === division);
  }
  private settle(world: World, server: number, state: Shared, round: number): void {
    const { pushes, facts } = this.plan;
    const winnerOf = ({ sides, winner }: Race): string => sides[winner - 1]!;
    const won = new Set(state.races.map(winnerOf));
    // The index 2 - winner is the other side: a winner of 1 gives index 1, a winner of 2 gives
    // index 0.
    const losers = new Set(state.races.map(({ sides, winner }) => sides[2 - winner]!));
    for (const each of state.field) {
      // Those who left earlier have a lower round and are skipped. Entrants without a match aren't
      // among the losers, so they move up too, but only a real victory adds to wins.
      if (each.round !== round || losers.has(each.who)) continue;
      each.round++;
      if (won.has(each.who)) each.wins++;
    }
    // Winners are stored for the next round in the order of their matches. After the final round
    // this entry holds the champion alone.
    if (round >= SELECTION)
      for (const division of this.divisions)
        state.bracket[division * DIVISION + round + 1] = this.racesOf(state, division).map(winnerOf);
    const focus = state.races[state.focus]!;
    // Late results are not sent, yet the loop below still stores each player's race and settles
    // the bets.
    const command = this.isLate(world, state) ? undefined : pushes.race;
    for (const session of this.players(world, server)) {
      const own = session.of(this.family);
      const { sign } = identityOf(session);
      const race = state.races.find(({ sides }) => sides.includes(sign));
      if (race) {
        // The next draw or the closing replaces the races, so the player's last one is kept here
        // for raceOf.
        state.past[session.player.id] = race;
        if (command) session.push(command, this.raceRecord(this.seenBy(world, race, sign)));
        if (command && losers.has(sign)) session.push(command, record(SMyRace, { round: round + facts.first }));
      }
      if (own.bet) this.bets.settle(session, own, state, focus);
    }
    if (round < SELECTION - 1) return;
    // What the rooms show depends on the division, so with several of them the players get only a
    // signal. A single division can send everybody the same content.
    if (this.plan.divisions > 1)
      for (const session of this.hearers(world, server, state)) {
        session.signal(pushes.rooms as Command<null>);
        session.signal(pushes.final as Command<null>);
      }
    else {
      this.tell(world, server, state, pushes.rooms, this.firstRooms(world, state));
      this.tell(world, server, state, pushes.final, this.finalRoom(world, state));
    }
  }
  private close(world: World, server: number, state: Shared): void {
    const { facts, letter, title, pushes, news, shown, divisions } = this.plan;
    const standings = this.divisions.map((division) => this.standing(state, division));
    // With no present races left, raceOf falls back to the last race of each player.
    state.races = [];
    // Taken even when the closing is late, since the next cup shows these entrants as the best of
    // the one before.
    state.best = standings.flatMap((standing) => standing.slice(0, shown));
    // When a cup is caught up more than an hour after its end, no best ranks, payments or news
    // follow.
    if (this.isLate(world, state)) return;
    for (const session of this.players(world, server)) {
      const { sign } = identityOf(session);
      const rank = standings[this.divisionOf(sign)]!.findIndex(({ who }) => who === sign) + 1;
      const own = session.of(this.family);
      // A rank of 0 means that the player wasn't in the field. Lower is better, so a best of 5
      // gives way to 3 but not to 5 or 8.
      if (!rank || (own.best && own.best <= rank)) continue;
      own.best = rank;
      tellCareer(session, 'Cup', title, rank);
    }
    payRanks(world, server, facts.toplist, letter);
    if (divisions > 1) for (const session of this.players(world, server)) session.signal(pushes.over as Command<null>);
    else this.tell(world, server, state, pushes.over, this.ranksOf(world, state, 0));
    for (const [champion] of standings) {
      const { name, entityId } = personOf(world, champion!.who).card;
      this.announce(world, server, state, news.champion, `${name},${entityId.sign}`, entityId.sign);
    }
  }
  private announce(world: World, server: number, state: Shared, broadcastId: number, ...params: string[]): void {
    const told = record(SBroadcastContent, { broadcastId, params, proxyId: 1 });
    this.tell(world, server, state, CMD_BROADCAST_CONTENT, told);
  }

  // ---- races and brackets

  standing(state: Shared, division: number): Entrant[] {
    // Sorting works on a copy, so the field keeps the order in which the entrants came.
    return [...this.fieldOf(state, division)].sort(byPlace);
  }
  private raceRecord({ rival, ...race }: ReturnType<Cup<Guess>['seenBy']>): SMyRace {
    return record(SMyRace, { ...race, info: rivalOf(rival, this.plan.facts.copyType) });
  }
  /**
   * Describes a race from one player's side. The sign must be one of the two, because the rival is
   * found as the other: force 1 gives index 1, force 2 gives index 0. The status is the number of
   * the winning side, not whether this player won; it is 0 before the fight.
   */
  private seenBy(world: World, race: Race, sign: string) {
    const force = race.sides.indexOf(sign) + 1;
    const { winner: status, videoId } = race;
    const rival = personOf(world, race.sides[2 - force]!);
    return { force, round: race.round + this.plan.facts.first, rival, status, videoId };
  }
  /** The player's present race, or the last one; nothing for players outside the cup. */
  raceOf(session: Session): ReturnType<Cup<Guess>['seenBy']> | undefined {
    const state = this.state(session);
    const { sign } = identityOf(session);
    const race = state.races.find(({ sides }) => sides.includes(sign)) ?? state.past[session.player.id];
    if (!race) return undefined;
    const seen = this.seenBy(session.world, race, sign);
    // after the last round the bracket holds the champion alone
    const [champion] = state.bracket[this.divisionOf(sign) * DIVISION + this.rounds] ?? [];
    // The champion has no further race to show, so the last one is given the round after the
    // final.
    return champion === sign ? { ...seen, round: this.rounds + this.plan.facts.first } : seen;
  }
  race(session: Session): SMyRace {
    const race = this.raceOf(session);
    return race ? this.raceRecord(race) : record(SMyRace, {});
  }
  state(session: Session): Shared {
    return this.stateOf(session.world, session.player.server);
  }
  private room(world: World, state: Shared, index: number, { division = 0, from, first, until }: Rooms): SRoomInfo {
    const roomInfo: Record<number, SParticipant> = {};
    const videoId: number[] = [];
    // Each round halves the room's places. With 16 at first, room 2 has places 16 to 31 of the
    // bracket, then 8 to 15, then 4 to 7, and its films lie at half those positions.
    for (let round = from, size = first; round <= until && size >= 1; round++, size /= 2) {
      const key = division * DIVISION + round;
      const at = (index - 1) * size;
      const who = state.bracket[key]?.slice(at, at + size) ?? [];
      // Rounds not reached yet are left out of the record instead of appearing empty.
      if (who.length)
        roomInfo[round + this.plan.facts.first] = record(SParticipant, {
          participant: who.map((sign) => cardOf(personOf(world, sign))),
        });
      // Once a single name is left, its next match lies outside this room, so no film is added.
      // Videos are listed round by round, the last fight at the end.
      if (size > 1) videoId.push(...(state.films[key]?.slice(at / 2, (at + size) / 2) ?? []));
    }
    return record(SRoomInfo, { index, roomInfo, videoId });
  }
  private rooms(world: World, state: Shared, count: number, rooms: Rooms): SRoomInfos {
    const roomInfos = Array.from({ length: count }, (_, i) => this.room(world, state, i + 1, rooms));
    return record(SRoomInfos, { roomInfos });
  }
  private firstRooms(world: World, state: Shared): SRoomInfos {
    return this.rooms(world, state, this.plan.facts.size / ROOM, {
      from: SELECTION,
      first: ROOM,
      until: FIRST_OF_FINAL,
    });
  }
  private finalRoom(world: World, state: Shared): SRoomInfo {
    // Begins with the round in which the first rooms end, taking one place from each of them.
    return this.room(world, state, 1, { from: FIRST_OF_FINAL, first: this.plan.facts.size / ROOM, until: this.rounds });
  }
  roomsOf(session: Session, count?: number, rooms?: Rooms): SRoomInfos {
    const state = this.state(session);
    // The count is needed whenever rooms are given; without rooms it is ignored and the first
    // rooms are built.
    return rooms ? this.rooms(session.world, state, count!, rooms) : this.firstRooms(session.world, state);
  }
  finalOf(session: Session): SRoomInfo {
    return this.finalRoom(session.world, this.state(session));
  }
  private rankInfo(world: World, state: Shared, { who, round }: Entrant, rank: number): SPlayerRankInfo {
    const miniPlayer = cardOf(personOf(world, who));
    return record(SPlayerRankInfo, { rank, extra: round * ROUND, miniPlayer, workShip: state.likes[who] ?? 0 });
  }
  private ranksOf(world: World, state: Shared, division: number): SRanks {
    const best = this.standing(state, division).slice(0, SHOWN);
    return record(SRanks, { ranks: best.map((each, i) => this.rankInfo(world, state, each, i + 1)) });
  }
  ranks(session: Session, division = 0): SRanks {
    return this.ranksOf(session.world, this.state(session), division);
  }
  /** The best of the cup before; until there has been one, the best of those who take part. */
  best(session: Session, division = 0): SPlayerRankInfo[] {
    const state = this.state(session);
    // The stored best of all divisions lie in one list, so they are filtered before their ranks
    // are counted from 1.
    const known = state.best.filter(({ who }) => this.divisionOf(who) === division);
    const best = known.length ? known : this.standing(state, division).slice(0, this.plan.shown);
    return best.map((each, i) => this.rankInfo(session.world, state, each, i + 1));
  }
  /** How the cup stands, and the player in it. */
  info(session: Session) {
    const state = this.state(session);
    const { sign } = identityOf(session);
    const isOver = state.step === this.last;
    const round = Math.floor(state.step / STAGES);
    const division = this.divisionOf(sign);
    // A rank of 0 tells that the player isn't in the field. Once the cup is over the ends are 0 as
    // well, because there is no further round whose stages could end.
    return {
      beWorkShip: state.likes[sign] ?? 0,
      workShip: this.audience.today(session).liked.map((each) => Identity.parse(each)),
      playerInfo: this.best(session, division),
      round: round + this.plan.facts.first,
      rank: this.standing(state, division).findIndex(({ who }) => who === sign) + 1,
      maxRank: session.of(this.family).best,
      division,
      isOver,
      /** When each stage of the round ends. */
      ends: [1, 2, 3].map((next) => (isOver ? 0 : seconds(this.beginOf(state.start, round * STAGES + next)))),
      beginTime: seconds(state.start),
      endTime: seconds(this.beginOf(state.start, this.last)),
    };
  }
}
