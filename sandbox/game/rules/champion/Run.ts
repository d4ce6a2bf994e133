/*
 * Moves a cup on one server through its stages. A Run keeps nothing of its own: it works on the
 * shared state, so a new one can be made for each look. Each advance() does one limited step: it
 * opens a cup, weighs some entrants, decides some matches, or enters the next stage. Entering a
 * stage after a fight settles the old round first, then draws the next or closes the cup. Messages
 * go through hearers, who are none while old stages are caught up, though results are still
 * stored.
 */
import { Identity } from '#net/Identity';
import { type Command, record } from '#net/records';
import { CMD_BROADCAST_CONTENT, SBroadcastContent } from '#protocol/notice';
import { SFight, SMyRace, SPrepare, SRelax } from '#protocol/pvp';
import { SELECTION } from '#rules/cups/cups';
import { isNeighbour } from '../../people/neighbours';
import { identityOf } from '../../people/player';
import { payRanks } from '../../ranks/toplists';
import type { Session } from '../../Session';
import { HOUR } from '../../time/calendar';
import type { World } from '../../World';
import { tellCareer } from '../playerzone/playercareer';
import type { Cup } from './Cup';
import { contest } from './cupFights';
import { DIVISION, type Entrant, type Plan, personOf, type Race, type Shared, STAGES, Stage, seconds } from './plan';
import { finalRoom, firstRooms, ranksOf, resultOf } from './standings';

/** What all others stake at first; the favourite has no more than three times the coins of the other side. */
const POOL = 120_000;
/**
 * The largest share of the coins for one side: 0.74 against 0.26 is about 2.8 to 1.
 */
const MOST = 0.74;
/**
 * The least distance of a share from one half, so the closest match starts at 0.54 against 0.46.
 */
const UNEVEN = 0.04;
/** How many entrants are looked at, and matches fought, before others on the server have their turn. */
const WEIGHED = 100;
/**
 * Counts matches really fought in one call; those decided by a roll aren't limited.
 */
const FOUGHT = 8;

/**
 * Who got further stands higher; within a round the stronger one does.
 */
const byPlace = (one: Entrant, other: Entrant): number => other.round - one.round || other.power - one.power;

/** A cup on one of the servers: who is in it, and what happens as its stages begin. */
export class Run<Guess = unknown> {
  readonly state: Shared;
  readonly plan: Plan<Guess>;

  constructor(
    readonly cup: Cup<Guess>,
    readonly world: World,
    readonly server: number,
  ) {
    this.state = world.shared(cup.family, server);
    this.plan = cup.plan;
  }
  /** Players, without their simulated neighbours. */
  get players(): Session[] {
    return this.cup.players(this.world, this.server);
  }
  /** Whether the present stage is already over while it is caught up: then players aren't told about it. */
  private get isLate(): boolean {
    const { start, step } = this.state;
    // The last step has no next stage to end it, so it counts as present for an hour.
    return this.world.now >= (step < this.cup.last ? this.cup.beginOf(start, step + 1) : this.beginOf(step) + HOUR);
  }
  private get hearers(): Session[] {
    return this.isLate ? [] : this.players;
  }
  /**
   * Without a command nobody is told, so a cup may leave out a kind of message.
   */
  tell<R>(command: Command<R> | undefined, told: R): void {
    for (const session of command ? this.hearers : []) session.push(command!, told);
  }
  private announce(broadcastId: number, ...params: string[]): void {
    this.tell(CMD_BROADCAST_CONTENT, record(SBroadcastContent, { broadcastId, params, proxyId: 1 }));
  }
  private shuffle<T>(list: readonly T[]): T[] {
    const mixed = [...list];
    for (let i = mixed.length - 1; i > 0; i--) {
      // The partner is taken from 0 to i, itself included, so each order is equally likely if the
      // rolls are even. The given list stays as it was.
      const other = this.world.roll(i + 1);
      [mixed[i], mixed[other]] = [mixed[other]!, mixed[i]!];
    }
    return mixed;
  }

  // ---- who is in it

  divisionOf(who: string): number {
    const { divisions } = this.plan;
    // Depends on the id alone, so an entrant stays in one division for the whole cup: with 4
    // divisions, id 10 is in division 2.
    return divisions > 1 ? Identity.parse(who).id % divisions : 0;
  }
  private fieldOf(division: number): Entrant[] {
    const { field } = this.state;
    // With a single division this is the shared field itself, not a copy: don't sort or change it.
    // standing() copies it first.
    return this.plan.divisions > 1 ? field.filter(({ who }) => this.divisionOf(who) === division) : field;
  }
  standing(division: number): Entrant[] {
    return [...this.fieldOf(division)].sort(byPlace);
  }
  private racesOf(division: number): Race[] {
    // One side is enough to look at, since draw() pairs entrants within a division.
    return this.state.races.filter(({ sides }) => this.divisionOf(sides[0]) === division);
  }
  private isPlayed(sign: string): boolean {
    const { id } = Identity.parse(sign);
    return !!this.world.players.get(id) && !isNeighbour(this.world.session(id));
  }

  // ---- stages

  beginOf(step: number): number {
    return this.cup.beginOf(this.state.start, step);
  }
  private get isOpen(): boolean {
    // False for a state that has never been opened, and as soon as the time for another cup has
    // come.
    return this.state.start === this.plan.startOf(this.world.now);
  }
  private get isBehind(): boolean {
    const { state, world, cup } = this;
    // After the last step nothing is due until another cup opens.
    return state.step < cup.last && this.beginOf(state.step + 1) <= world.now;
  }
  get isPresent(): boolean {
    return this.isOpen && !this.isBehind;
  }
  /** A small part of what has happened since the last look; false when nothing is left. */
  advance(): boolean {
    // The order matters: entrants are known before they are weighed, and weighed before any match.
    // Matches of a fight stage are decided while the step before it still stands, so that winners
    // and replays are there when the stage is entered and told. While fight() has matches left,
    // the step stays.
    const { state, cup } = this;
    if (this.isPresent) return false;
    if (!this.isOpen) this.open();
    else if (state.field.some(({ power }) => !power)) this.weigh();
    else if (cup.stageOf(state.step + 1) !== Stage.Fight || !this.fight(Math.floor((state.step + 1) / STAGES))) {
      state.step++;
      this.enter();
    }
    return true;
  }
  private open(): void {
    const { world, server } = this;
    const start = this.plan.startOf(world.now);
    // Power 0 means not weighed yet; advance() goes no further while one such entrant is left.
    const field = this.plan
      .entrants(world, server, start)
      .map(({ sign: who }) => ({ who, power: 0, round: 0, wins: 0 }));
    // The step before the first, so that stage 0 is entered like the others. Likes, texts and the
    // best of the last cup are kept.
    Object.assign(this.state, { start, step: -1, field, races: [], bracket: {}, films: {}, past: {} });
  }
  private weigh(): void {
    for (const each of this.state.field.filter(({ power }) => !power).slice(0, WEIGHED))
      each.power = Math.max(1, personOf(this.world, each.who).card.combat);
  }
  private enter(): void {
    const { cup, state } = this;
    const { step } = state;
    const { pushes, news, facts, level } = this.plan;
    const round = Math.floor(step / STAGES);
    // Must come before the draw below, which replaces the matches, the focus and the stakes that
    // settling reads.
    if (step && cup.stageOf(step - 1) === Stage.Fight) this.settle(Math.floor((step - 1) / STAGES));
    if (round === cup.rounds) {
      this.close();
      return;
    }
    if (!step) for (const session of this.hearers) session.signal(pushes.start);
    // Matches are drawn once, at the first stage of a round, and stay through its other stages.
    if (step % STAGES === 0) this.draw(round);
    // a new cup has none yet
    if (!step || step === SELECTION * STAGES) this.tellBracket();
    const endTime = seconds(this.beginOf(step + 1));
    const told = round + facts.first;
    switch (cup.stageOf(step)) {
      case Stage.Prepare:
        this.tell(pushes.prepare, record(SPrepare, { round: told, endTime }));
        // open pages still show the last match and who won
        this.tell(pushes.guess as Command<Guess>, cup.bets.guessOf(this));
        // whom each player meets
        if (pushes.race)
          for (const session of this.hearers) {
            const { sign } = identityOf(session);
            const race = this.state.races.find(({ sides }) => sides.includes(sign));
            if (race) session.push(pushes.race, resultOf(this, race, sign));
          }
        break;
      case Stage.Guess:
        // it calls to the bets
        if (news.bracket && round === SELECTION) this.announce(news.bracket);
        for (const session of this.hearers)
          if (session.isOnline && session.player.level >= level) cup.bets.fill(session, state);
        this.tell(pushes.notify, this.plan.noticeRecord(endTime, told));
        this.tell(pushes.guess as Command<Guess>, cup.bets.guessOf(this));
        break;
      case Stage.Fight:
        // Stored before tellBracket() below, as the bracket is told with these replays. The key
        // joins division and round in one number.
        if (round >= SELECTION)
          for (const division of cup.divisions)
            state.films[division * DIVISION + round] = this.racesOf(division).map(({ videoId }) => videoId);
        this.tell(pushes.fight, record(SFight, { endTime }));
        // with its winner and replay
        this.tell(pushes.guess as Command<Guess>, cup.bets.guessOf(this));
        // with the replays: an open bracket would still say that nothing has begun
        if (round >= SELECTION) this.tellBracket();
        break;
      case Stage.Relax:
        this.tell(pushes.relax, record(SRelax, { endTime }));
    }
  }
  private draw(round: number): void {
    this.state.races = this.cup.divisions.flatMap((division) => {
      const rivals = this.rivalsOf(division, round);
      // Neighbours in the list meet: 0 and 1, 2 and 3. Of an odd number the last has no match, and
      // settle() lets him through.
      return Array.from({ length: Math.floor(rivals.length / 2) }, (_, i) => {
        // Winner 0 marks a match that is still to be decided.
        const sides: Race['sides'] = [rivals[2 * i]!, rivals[2 * i + 1]!];
        return { round, sides, winner: 0, videoId: 0 };
      });
    });
    this.choose();
  }
  /** The pairs of a round. In the selection some get through without a fight, but never a player. */
  private rivalsOf(division: number, round: number): string[] {
    const { bracket } = this.state;
    const { size } = this.plan.facts;
    const field = this.fieldOf(division);
    const alive = field.filter((each) => each.round === round).map(({ who }) => who);
    // settle() has stored the winners in the order of their matches, so the winners of the first
    // two meet next.
    if (round > SELECTION) return bracket[division * DIVISION + round]!;
    if (round === SELECTION) return (bracket[division * DIVISION + round] = this.shuffle(alive));
    // Shrinks the field by the same factor each round until the bracket's size is left. From 500
    // entrants to 32, round 0 should leave 316: that takes 184 matches, so 368 fight and 132 get
    // through. The last round of the selection takes the exact size.
    const left =
      round === SELECTION - 1 ? size : Math.round(field.length * (size / field.length) ** ((round + 1) / SELECTION));
    const isPlayed = (who: string): boolean => this.isPlayed(who);
    const others = this.shuffle(alive.filter((who) => !isPlayed(who)));
    // Players stand at the front, so the cut falls on the shuffled others. The second shuffle then
    // mixes both, or players would be paired with each other first.
    return this.shuffle([...alive.filter(isPlayed), ...others].slice(0, 2 * (alive.length - left)));
  }
  /** Chooses the match to bet on: the closest of the round. */
  private choose(): void {
    const { state, world } = this;
    const powers = new Map(state.field.map(({ who, power }) => [who, power]));
    const shareOf = ({ sides }: Race): number => {
      // Power counts squared: 100 against 200 gives a share of about 0.2, not 0.33. The added 1
      // keeps the sum above zero.
      const [one, other] = sides.map((who) => (powers.get(who) ?? 0) ** 2 + 1) as [number, number];
      return one / (one + other);
    };
    const gaps = state.races.map((race) => Math.abs(shareOf(race) - 0.5));
    // Of equally close matches the first is taken. The round needs at least one match.
    state.focus = gaps.indexOf(Math.min(...gaps));
    // Moves the share by up to 0.1 either way, in steps of 0.01.
    const luck = (world.roll(21) - 10) / 100;
    const share = Math.min(MOST, Math.max(1 - MOST, shareOf(state.races[state.focus]!) + luck));
    // with equal stakes both sides would win nothing
    state.favour = Math.abs(share - 0.5) < UNEVEN ? 0.5 + (luck < 0 ? -UNEVEN : UNEVEN) : share;
    // A favour of 0.54 puts 64,800 coins on the left and 55,200 on the right.
    const left = Math.round(POOL * state.favour);
    state.stakes = [left, POOL - left];
  }
  /**
   * Decides the next matches of a round; true while some are left. Those that can be watched are really fought, the others
   * are decided by power and chance.
   */
  private fight(round: number): boolean {
    const { state, world } = this;
    const { teams, facts } = this.plan;
    const powers = new Map(state.field.map(({ who, power }) => [who, power ** 2 + 1]));
    // while a long absence is lived through, whole cups pass that nobody will ever see
    const isForgotten = this.plan.startOf(world.present) > state.start;
    // Bracket matches get a replay unless a later cup is already running in the present.
    const isShown = round >= SELECTION && !isForgotten;
    const seed = (): number => world.roll(2 ** 31);
    const terms = { copyType: facts.copyType, teams, round: round + facts.first, seed };
    let fought = 0;
    // Decided matches are passed over, so the next call goes on where this one stopped.
    for (const race of state.races.filter(({ winner }) => !winner)) {
      if (fought === FOUGHT) return true;
      // The match with the bets and those of players are really fought in any round, even in a
      // forgotten cup.
      if (isShown || race === state.races[state.focus] || race.sides.some((who) => this.isPlayed(who))) {
        Object.assign(race, contest(world, race.sides, terms));
        fought++;
      } else {
        const [one, other] = race.sides.map((who) => powers.get(who)!) as [number, number];
        // The first side's chance in thousandths, from squared powers: 100 against 200 wins about
        // 200 times in 1000.
        race.winner = world.roll(1000) < (1000 * one) / (one + other) ? 1 : 2;
      }
    }
    return false;
  }
  private settle(round: number): void {
    const { cup, state } = this;
    const { pushes, facts } = this.plan;
    const winnerOf = ({ sides, winner }: Race): string => sides[winner - 1]!;
    const won = new Set(state.races.map(winnerOf));
    // The side that didn't win: winner 1 gives index 1, winner 2 gives index 0.
    const losers = new Set(state.races.map(({ sides, winner }) => sides[2 - winner]!));
    for (const each of state.field) {
      // Whoever didn't lose moves up, also without a match; only a won match raises the wins
      // below.
      if (each.round !== round || losers.has(each.who)) continue;
      each.round++;
      if (won.has(each.who)) each.wins++;
    }
    if (round >= SELECTION)
      for (const division of cup.divisions)
        state.bracket[division * DIVISION + round + 1] = this.racesOf(division).map(winnerOf);
    const focus = state.races[state.focus]!;
    const command = this.isLate ? undefined : pushes.race;
    // Goes through all players, not the hearers: a late round tells no race, but its bets must
    // still be settled.
    for (const session of this.players) {
      const own = session.of(cup.family);
      const { sign } = identityOf(session);
      const race = state.races.find(({ sides }) => sides.includes(sign));
      if (race) {
        // Replaces the player's match of the round before.
        state.past[session.player.id] = race;
        if (command) session.push(command, resultOf(this, race, sign));
        // Sent after the result, with the round alone and no rival.
        if (command && losers.has(sign)) session.push(command, record(SMyRace, { round: round + facts.first }));
      }
      if (own.bet) cup.bets.settle(session, own, state, focus);
    }
    if (round >= SELECTION) this.tellBracket();
  }
  private tellBracket(): void {
    const { pushes, divisions } = this.plan;
    // With several divisions the players only get a signal; with one, the rooms themselves are
    // sent.
    if (divisions > 1)
      for (const session of this.hearers) {
        session.signal(pushes.rooms as Command<null>);
        session.signal(pushes.final as Command<null>);
      }
    else {
      this.tell(pushes.rooms, firstRooms(this));
      this.tell(pushes.final, finalRoom(this));
    }
  }
  private close(): void {
    const { cup, state, world, server, players } = this;
    const { facts, letter, title, pushes, news, shown, divisions } = this.plan;
    // Taken per division, so the index in this list is the division.
    const standings = cup.divisions.map((division) => this.standing(division));
    // the last match to bet on is shown until the next cup
    state.races = [state.races[state.focus]!];
    // Only one match is left in the list, so the old index would miss it.
    state.focus = 0;
    state.best = standings.flatMap((standing) => standing.slice(0, shown));
    // More than an hour after the end only the state above is updated: no careers, rank payments
    // or announcements follow.
    if (this.isLate) return;
    for (const session of players) {
      const { sign } = identityOf(session);
      const rank = standings[this.divisionOf(sign)]!.findIndex(({ who }) => who === sign) + 1;
      const own = session.of(cup.family);
      // Rank 0 means that the player wasn't in the cup, and best 0 that he has no rank yet. After
      // a 5th place, a 3rd is told, but another 5th isn't.
      if (!rank || (own.best && own.best <= rank)) continue;
      own.best = rank;
      tellCareer(session, 'Cup', title, rank);
    }
    payRanks(world, server, facts.toplist, letter);
    if (divisions > 1) for (const session of players) session.signal(pushes.over as Command<null>);
    else this.tell(pushes.over, ranksOf(this));
    for (const [champion] of standings) {
      const { name, entityId } = personOf(world, champion!.who).card;
      this.announce(news.champion, `${name},${entityId.sign}`, entityId.sign);
    }
  }
}
