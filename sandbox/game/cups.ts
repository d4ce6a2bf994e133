import { Identity } from '#net/Identity';
import { type Command, record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { CMD_BROADCAST_CONTENT, SBroadcastContent } from '#protocol/notice';
import {
  SFight,
  SGuess,
  SGuessNotify,
  SGuessRecord,
  SGuessResult,
  SMyRace,
  SOddUpdate,
  SParticipant,
  SPlayerRankInfo,
  SPrepare,
  SRanks,
  SRoomInfo,
  SRoomInfos,
  STextInfo,
} from '#protocol/pvp';
import { gainOf, ratesOf } from '#rules/cups/odds';
import { MoneyId } from '#rules/player/Money';
import { give, owned, pay } from './bag';
import { fightOf, foeOf } from './battle';
import { dayOf } from './calendar';
import { type Family, Refusal } from './family';
import { isNeighbour, lineOf, neighboursOf } from './neighbours';
import { find, miniOf, type Person, rivalOf } from './people';
import { identityOf } from './player';
import { tellCareer } from './rules/playercareer';
import type { Session } from './Session';
import { payRanks, rankRows, rowOfCard } from './toplists';
import { keepVideo, videosNamed } from './videos';
import type { World } from './World';

/** What tells one cup from another. */
export interface Plan {
  name: string;
  title: string;
  copyType: number;
  coin: number;
  /** Up to how many betting coins each betting stage fills the balance. */
  grant: number;
  toplist: number;
  letter: string;
  likes: number;
  /** The beginning of the latest cup, and of the next. */
  startOf(now: number): number;
  every: number;
  /** How long a round prepares, takes bets, fights. */
  stages: readonly [number, number, number];
  /** Players of the bracket. */
  size: number;
  entrants(world: World, server: number, start: number): Identity[];
  push: {
    start: Command<null>;
    prepare: Command<SPrepare>;
    notify: Command<SGuessNotify>;
    guess: Command<SGuess>;
    fight: Command<SFight>;
    rooms: Command<SRoomInfos>;
    final: Command<SRoomInfo>;
    over: Command<SRanks>;
    result: Command<SGuessResult>;
    race: Command<SMyRace>;
    odds: Command<SOddUpdate>;
    text: Command<STextInfo>;
  };
  /** Broadcasts: the bracket begins; who is the champion. */
  news: { bracket: number; champion: number };
  tellCoins(session: Session, coin: number): void;
}
interface Race {
  round: number;
  sides: [string, string];
  /** The side that has won, from the moment the fights begin. */
  winner: number;
  videoId: number;
}
interface Entrant {
  who: string;
  power: number;
  /** The round he has reached, and fights won. */
  round: number;
  wins: number;
}
interface Shared {
  start: number;
  /** Stages that have begun, counted through all rounds. */
  step: number;
  field: Entrant[];
  races: Race[];
  /** The race to bet on, and what lies on its sides. */
  focus: number;
  stakes: [number, number];
  /** The share of the first side, to which all others' bets tend. */
  favour: number;
  bracket: Record<number, string[]>;
  films: Record<number, number[]>;
  /** The last race of each player. */
  past: Record<number, Race>;
  /** The best of the cup before. */
  best: Entrant[];
  likes: Record<string, number>;
  texts: { who: string; text: string }[];
}
interface Own {
  bet?: { race: string; on: string; stake: number };
  /** The betting stage that last filled the balance. */
  filled: string;
  records: { videoId: number; value: number; round: number; on: string }[];
  best: number;
  liked: string[];
  day: number;
}

const SELECTION = 6;
const ROOM = 8;
const [PREPARE, GUESS] = [0, 1];
const WIN = 10;
const SHOWN = 100;
const BEST = 3;
const RECORDS = 30;
const TEXTS = 20;
const TEXT_COST = 500;
const LONGEST = 50;
/** What all others stake at first; the favourite has no more than three times the coins of the other side. */
const POOL = 120_000;
const MOST = 0.74;
const UNEVEN = 0.04;
/** Neighbours repeat a comment once so many others have been made. */
const FRESH = 8;
/** One beat of so many moves them. */
const CALM = 4;

const seconds = (time: number): number => Math.floor(time / 1000);
const personOf = (world: World, sign: string): Person => find(world, Identity.parse(sign));
const cardOf = ({ card }: Person): SMiniPlayer => {
  const { entityId, name, sex, career, level, vipLevel, combat, online, dressShows, equipMedals } = card;
  const worn = { dressShows, equipMedals };
  return record(SMiniPlayer, { entityId, name, sex, career, level, vipLevel, combat, online, ...worn });
};
const byPlace = (one: Entrant, other: Entrant): number => other.round - one.round || other.power - one.power;

/** A knockout cup: six rounds choose the players of a bracket, each round prepares, takes bets, and fights. */
export class Cup {
  readonly family: Family<Own, Shared>;
  readonly rounds: number;

  constructor(private readonly plan: Plan) {
    this.rounds = SELECTION + Math.log2(plan.size);
    this.family = {
      name: plan.name,
      start: () => ({ filled: '', records: [], best: 0, liked: [], day: 0 }),
      share: () => ({
        ...{ start: 0, step: -1, field: [], races: [], focus: 0, stakes: [0, 0], favour: 0.5 },
        ...{ bracket: {}, films: {}, past: {}, best: [], likes: {}, texts: [] },
      }),
      next: ({ now }) => this.nextStage(now),
      due: (world, server) => void this.stateOf(world, server),
      now: (world, server) => this.cheer(world, server),
    };
    rankRows(plan.toplist, (world, server) =>
      this.standing(this.stateOf(world, server)).map(({ who, power }, i) => ({
        ...rowOfCard(personOf(world, who).card),
        ...{ rank: i + 1, value: SHOWN * SHOWN - i, value2: power },
      })),
    );
    videosNamed.push((world) => {
      const { everyone } = world.players;
      const brackets = [...new Set(everyone.map(({ server }) => server))].flatMap((server) => {
        const { films, past, races } = world.shared(this.family, server);
        return [...Object.values(films).flat(), ...[...Object.values(past), ...races].map(({ videoId }) => videoId)];
      });
      const bets = everyone.flatMap(({ id }) => world.session(id).of(this.family).records);
      return [...brackets, ...bets.map(({ videoId }) => videoId)];
    });
  }

  // ---- the timetable

  private get last(): number {
    return this.rounds * 3;
  }
  private beginOf(start: number, step: number): number {
    const [prepare, guess, fight] = this.plan.stages;
    const into = [0, prepare, prepare + guess][step % 3]!;
    return start + Math.floor(step / 3) * (prepare + guess + fight) + into;
  }
  private nextStage(now: number): number {
    const start = this.plan.startOf(now);
    for (let step = 0; step <= this.last; step++) {
      const time = this.beginOf(start, step);
      if (time > now) return time;
    }
    return start + this.plan.every;
  }
  /** The cup as it stands now. Whoever asks first finds the stages before lived through. */
  private stateOf(world: World, server: number): Shared {
    const state = world.shared(this.family, server);
    const start = this.plan.startOf(world.now);
    if (state.start !== start) this.open(world, server, state, start);
    while (state.step < this.last && this.beginOf(start, state.step + 1) <= world.now) {
      state.step++;
      this.enter(world, server, state);
    }
    return state;
  }
  private players(world: World, server: number): Session[] {
    return world.everyone(server).filter((session) => !isNeighbour(session));
  }
  private tell<R>(world: World, server: number, command: Command<R>, told: R): void {
    for (const session of this.players(world, server)) session.push(command, told);
  }
  private roll(world: World, limit: number): number {
    const { conditions } = world;
    conditions.seed = (conditions.seed * 16807) % 2147483647;
    return Math.floor((conditions.seed / 2147483647) * limit);
  }
  private shuffle<T>(world: World, list: readonly T[]): T[] {
    const mixed = [...list];
    for (let i = mixed.length - 1; i > 0; i--) {
      const other = this.roll(world, i + 1);
      [mixed[i], mixed[other]] = [mixed[other]!, mixed[i]!];
    }
    return mixed;
  }

  // ---- the rounds

  private open(world: World, server: number, state: Shared, start: number): void {
    const field = this.plan.entrants(world, server, start).map((who) => ({
      ...{ who: who.sign, power: find(world, who).card.combat },
      ...{ round: 0, wins: 0 },
    }));
    Object.assign(state, { start, step: -1, field, races: [], bracket: {}, films: {}, past: {} });
  }
  private enter(world: World, server: number, state: Shared): void {
    const round = Math.floor(state.step / 3);
    const stage = state.step % 3;
    const { push } = this.plan;
    const end = seconds(this.beginOf(state.start, state.step + 1));
    if (stage === PREPARE) {
      if (round) this.settle(world, server, state, round - 1);
      if (round === this.rounds) {
        this.close(world, server, state);
        return;
      }
      this.draw(world, state, round);
      if (round === SELECTION) this.announce(world, server, state, this.plan.news.bracket);
      if (!round) for (const session of this.players(world, server)) session.push(push.start, null);
      this.tell(world, server, push.prepare, record(SPrepare, { round, endTime: end }));
    } else if (stage === GUESS) {
      for (const session of this.players(world, server)) if (session.isOnline) this.fill(session, state);
      this.tell(world, server, push.notify, record(SGuessNotify, { endTime: end }));
      this.tell(world, server, push.guess, this.guessOf(world, state));
    } else {
      this.fight(world, state, round);
      this.tell(world, server, push.fight, record(SFight, { endTime: end }));
    }
  }
  /** Who meets whom. In the selection the lot spares some, but never a player. */
  private draw(world: World, state: Shared, round: number): void {
    const alive = state.field.filter((each) => each.round === round).map(({ who }) => who);
    let rivals = alive;
    if (round < SELECTION) {
      const share = (this.plan.size / state.field.length) ** ((round + 1) / SELECTION);
      const left = round === SELECTION - 1 ? this.plan.size : Math.round(state.field.length * share);
      const isPlayed = (who: string): boolean => this.isPlayed(world, who);
      const others = this.shuffle(
        world,
        alive.filter((who) => !isPlayed(who)),
      );
      const fighting = [...alive.filter(isPlayed), ...others].slice(0, 2 * (alive.length - left));
      rivals = this.shuffle(world, fighting);
    } else if (round === SELECTION) state.bracket[round] = rivals = this.shuffle(world, alive);
    else rivals = state.bracket[round]!;
    state.races = [];
    for (let i = 0; i + 1 < rivals.length; i += 2)
      state.races.push({ round, sides: [rivals[i]!, rivals[i + 1]!], winner: 0, videoId: 0 });
    this.choose(world, state);
  }
  private isPlayed(world: World, sign: string): boolean {
    const { id } = Identity.parse(sign);
    return !!world.players.get(id) && !isNeighbour(world.session(id));
  }
  /** All bet on the closest race of the round. */
  private choose(world: World, state: Shared): void {
    const powers = new Map(state.field.map(({ who, power }) => [who, power]));
    const shareOf = ({ sides }: Race): number => {
      const [one, other] = sides.map((who) => (powers.get(who) ?? 0) ** 2 + 1) as [number, number];
      return one / (one + other);
    };
    const gaps = state.races.map((race) => Math.abs(shareOf(race) - 0.5));
    state.focus = gaps.indexOf(Math.min(...gaps));
    const luck = (this.roll(world, 21) - 10) / 100;
    const share = Math.min(MOST, Math.max(1 - MOST, shareOf(state.races[state.focus]!) + luck));
    // equal stakes would pay nothing
    state.favour = Math.abs(share - 0.5) < UNEVEN ? 0.5 + (luck < 0 ? -UNEVEN : UNEVEN) : share;
    const left = Math.round(POOL * state.favour);
    state.stakes = [left, POOL - left];
  }
  /** Whatever somebody may watch is fought out; power and lot decide the rest. */
  private fight(world: World, state: Shared, round: number): void {
    const { copyType } = this.plan;
    const powers = new Map(state.field.map(({ who, power }) => [who, power ** 2 + 1]));
    state.races.forEach((race, i) => {
      const isSeen = round >= SELECTION || i === state.focus || race.sides.some((who) => this.isPlayed(world, who));
      if (isSeen) {
        const [own, rival] = race.sides.map((who) => foeOf(personOf(world, who), copyType));
        const seed = this.roll(world, 2 ** 31);
        const battle = fightOf(world, copyType, [own!, rival!], { byLife: true, isUnseen: true, seed });
        race.winner = battle.won ? 1 : 2;
        race.videoId = keepVideo(world, battle, { value: { 1: round, 2: round } });
      } else {
        const [one, other] = race.sides.map((who) => powers.get(who)!) as [number, number];
        race.winner = this.roll(world, 1000) < (1000 * one) / (one + other) ? 1 : 2;
      }
    });
    if (round >= SELECTION) state.films[round] = state.races.map(({ videoId }) => videoId);
  }
  private settle(world: World, server: number, state: Shared, round: number): void {
    const winners = state.races.map(({ sides, winner }) => sides[winner - 1]!);
    const losers = new Set(state.races.map(({ sides, winner }) => sides[2 - winner]!));
    const won = new Set(winners);
    for (const each of state.field) {
      if (each.round !== round || losers.has(each.who)) continue;
      each.round++;
      if (won.has(each.who)) each.wins++;
    }
    if (round >= SELECTION) state.bracket[round + 1] = winners;
    const focus = state.races[state.focus]!;
    for (const session of this.players(world, server)) {
      const own = session.of(this.family);
      const sign = identityOf(session).sign;
      const race = state.races.find(({ sides }) => sides.includes(sign));
      if (race) {
        state.past[session.player.id] = race;
        session.push(this.plan.push.race, this.raceRecord(world, race, sign));
        if (losers.has(sign)) session.push(this.plan.push.race, record(SMyRace, { round }));
      }
      if (own.bet) this.payBet(session, own, state, focus);
    }
    if (round < SELECTION - 1) return;
    this.tell(world, server, this.plan.push.rooms, this.rooms(world, state));
    this.tell(world, server, this.plan.push.final, this.final(world, state));
  }
  private close(world: World, server: number, state: Shared): void {
    const { toplist, letter, title, push, news } = this.plan;
    const standing = this.standing(state);
    state.races = [];
    state.best = standing.slice(0, BEST);
    for (const session of this.players(world, server)) {
      const rank = standing.findIndex(({ who }) => who === identityOf(session).sign) + 1;
      const own = session.of(this.family);
      if (!rank || (own.best && own.best <= rank)) continue;
      own.best = rank;
      tellCareer(session, 'Cup', title, rank);
    }
    payRanks(world, server, toplist, letter);
    this.tell(world, server, push.over, this.ranksOf(world, state));
    const { name, entityId } = personOf(world, standing[0]!.who).card;
    this.announce(world, server, state, news.champion, `${name},${entityId.sign}`);
  }
  /** No news of stages that are only lived through later. */
  private announce(world: World, server: number, { start, step }: Shared, broadcastId: number, champion = ''): void {
    if (world.now !== this.beginOf(start, step)) return;
    const told = record(SBroadcastContent, { broadcastId, params: [champion], proxyId: 1 });
    this.tell(world, server, CMD_BROADCAST_CONTENT, told);
  }

  // ---- races and brackets

  private standing({ field }: Shared): Entrant[] {
    return [...field].sort(byPlace);
  }
  private raceRecord(world: World, race: Race, sign: string): SMyRace {
    const force = race.sides.indexOf(sign) + 1;
    const info = rivalOf(personOf(world, race.sides[2 - force]!), this.plan.copyType);
    return record(SMyRace, { force, round: race.round, info, status: race.winner, videoId: race.videoId });
  }
  race(session: Session): SMyRace {
    const state = this.state(session);
    const { sign } = identityOf(session);
    const race = state.races.find(({ sides }) => sides.includes(sign)) ?? state.past[session.player.id];
    if (!race) return record(SMyRace, {});
    const told = this.raceRecord(session.world, race, sign);
    // the champion isn't behind when all is over
    if (state.bracket[this.rounds]?.[0] === sign) told.round = this.rounds;
    return told;
  }
  private state(session: Session): Shared {
    return this.stateOf(session.world, session.player.server);
  }
  private room(world: World, state: Shared, index: number, from: number, first: number, until: number): SRoomInfo {
    const roomInfo: Record<number, SParticipant> = {};
    const videoId: number[] = [];
    for (let round = from, size = first; round <= until && size >= 1; round++, size /= 2) {
      const at = (index - 1) * size;
      const who = state.bracket[round]?.slice(at, at + size) ?? [];
      if (who.length)
        roomInfo[round] = record(SParticipant, { participant: who.map((sign) => cardOf(personOf(world, sign))) });
      if (size > 1) videoId.push(...(state.films[round]?.slice(at / 2, (at + size) / 2) ?? []));
    }
    return record(SRoomInfo, { index, roomInfo, videoId });
  }
  private rooms(world: World, state: Shared): SRoomInfos {
    const count = this.plan.size / ROOM;
    const roomInfos = Array.from({ length: count }, (_, i) => this.room(world, state, i + 1, SELECTION, ROOM, 9));
    return record(SRoomInfos, { roomInfos });
  }
  private final(world: World, state: Shared): SRoomInfo {
    return this.room(world, state, 1, SELECTION + Math.log2(ROOM), this.plan.size / ROOM, this.rounds);
  }
  roomsOf(session: Session): SRoomInfos {
    return this.rooms(session.world, this.state(session));
  }
  finalOf(session: Session): SRoomInfo {
    return this.final(session.world, this.state(session));
  }
  private rankInfo(world: World, state: Shared, { who, wins }: Entrant, rank: number): SPlayerRankInfo {
    const miniPlayer = cardOf(personOf(world, who));
    return record(SPlayerRankInfo, { rank, extra: wins * WIN, miniPlayer, workShip: state.likes[who] ?? 0 });
  }
  private ranksOf(world: World, state: Shared): SRanks {
    const best = this.standing(state).slice(0, SHOWN);
    return record(SRanks, { ranks: best.map((each, i) => this.rankInfo(world, state, each, i + 1)) });
  }
  ranks(session: Session): SRanks {
    return this.ranksOf(session.world, this.state(session));
  }
  /** What the information of every cup holds. */
  info(session: Session) {
    const { world } = session;
    const state = this.state(session);
    const { sign } = identityOf(session);
    const isOver = state.step === this.last;
    const round = Math.floor(state.step / 3);
    const ends = [1, 2, 3].map((stage) => (isOver ? 0 : seconds(this.beginOf(state.start, round * 3 + stage))));
    const best = state.best.length ? state.best : this.standing(state).slice(0, BEST);
    return {
      beWorkShip: state.likes[sign] ?? 0,
      workShip: this.today(session).liked.map((each) => Identity.parse(each)),
      playerInfo: best.map((each, i) => this.rankInfo(world, state, each, i + 1)),
      round,
      rank: this.standing(state).findIndex(({ who }) => who === sign) + 1,
      maxRank: session.of(this.family).best,
      ...{ prepareTime: ends[0]!, guessTime: ends[1]!, fightTime: ends[2]! },
      ...{ beginTime: seconds(state.start), endTime: seconds(this.beginOf(state.start, this.last)) },
    };
  }

  // ---- bets

  private keyOf({ start, step }: Shared): string {
    return `${start}_${Math.floor(step / 3)}`;
  }
  private fill(session: Session, state: Shared): void {
    const own = session.of(this.family);
    const { coin, grant } = this.plan;
    if (state.step % 3 !== GUESS || own.filled === this.keyOf(state)) return;
    own.filled = this.keyOf(state);
    const lacks = grant - owned(session, coin);
    if (lacks > 0) give(session, [{ id: coin, count: lacks }], true);
    this.plan.tellCoins(session, owned(session, coin));
  }
  private guessOf(world: World, { races, focus, stakes }: Shared): SGuess {
    const race = races[focus];
    if (!race) return record(SGuess, {});
    const [fInfo, sInfo] = race.sides.map((who) => rivalOf(personOf(world, who), this.plan.copyType));
    const odds = { [race.sides[0]]: stakes[0], [race.sides[1]]: stakes[1] };
    return record(SGuess, { fInfo, sInfo, stauts: race.winner, odds, videoId: race.videoId });
  }
  guessInfo(session: Session): [guess: SGuess, coins: number, bets: Record<string, number>] {
    const state = this.state(session);
    this.fill(session, state);
    const { bet } = session.of(this.family);
    const bets = bet?.race === this.keyOf(state) ? { [bet.on]: bet.stake } : {};
    return [this.guessOf(session.world, state), owned(session, this.plan.coin), bets];
  }
  guess(session: Session, stake: number, { sign }: Identity): void {
    const state = this.state(session);
    const own = session.of(this.family);
    if (state.step % 3 !== GUESS) throw new Refusal('GuessClosed');
    this.fill(session, state);
    if (own.bet) throw new Refusal('GuessTwice');
    const side = state.races[state.focus]?.sides.indexOf(sign) ?? -1;
    if (side < 0 || !Number.isInteger(stake) || stake < 1) throw new Refusal('BadParameter');
    pay(session, [{ id: this.plan.coin, count: stake }]);
    own.bet = { race: this.keyOf(state), on: sign, stake };
    this.stake(session.world, session.player.server, state, side, stake);
  }
  private stake(world: World, server: number, state: Shared, side: number, coins: number): void {
    state.stakes[side]! += coins;
    const [one, other] = state.races[state.focus]!.sides;
    const odds = { [one]: state.stakes[0], [other]: state.stakes[1] };
    this.tell(world, server, this.plan.push.odds, record(SOddUpdate, { odds }));
  }
  private payBet(session: Session, own: Own, { stakes }: Shared, race: Race): void {
    const { on, stake } = own.bet!;
    const { coin, push } = this.plan;
    const isWon = race.sides[race.winner - 1] === on;
    const gain = isWon ? gainOf(stake, ratesOf(...stakes)[race.winner - 1]!) : 0;
    own.bet = undefined;
    own.records.unshift({ videoId: race.videoId, value: isWon ? gain : -stake, round: race.round, on });
    own.records.splice(RECORDS);
    if (gain) give(session, [{ id: coin, count: gain }], true);
    // the page adds the gain by itself: the balance comes last, and sets it right
    session.push(push.result, record(SGuessResult, { ret: isWon ? 0 : 1, round: race.round, coin: gain }));
    this.plan.tellCoins(session, owned(session, coin));
  }
  records(session: Session): SGuessRecord[] {
    this.state(session);
    return session
      .of(this.family)
      .records.map(({ videoId, value, round, on }) =>
        record(SGuessRecord, { videoId, value, extend: round, entityId: Identity.parse(on) }),
      );
  }

  // ---- the audience

  private today(session: Session): Own {
    const own = session.of(this.family);
    const day = dayOf(session.now);
    if (own.day !== day) Object.assign(own, { day, liked: [] });
    return own;
  }
  like(session: Session, who: Identity): void {
    const { likes } = this.state(session);
    const { liked } = this.today(session);
    if (who.sign === identityOf(session).sign) throw new Refusal('CannotSelf');
    if (liked.includes(who.sign)) throw new Refusal('LikedToday');
    if (liked.length >= this.plan.likes) throw new Refusal('TimesUsedUp');
    find(session.world, who);
    liked.push(who.sign);
    likes[who.sign] = (likes[who.sign] ?? 0) + 1;
  }
  say(session: Session, text: string): void {
    const said = text.trim();
    if (!said) throw new Refusal('TextEmpty');
    if (said.length > LONGEST) throw new Refusal('TextTooLong');
    pay(session, [{ id: MoneyId.coin, count: TEXT_COST }]);
    this.shout(session, said);
  }
  private shout(speaker: Session, text: string): void {
    const { world, player } = speaker;
    const { texts } = this.state(speaker);
    texts.push({ who: identityOf(speaker).sign, text });
    texts.splice(0, texts.length - TEXTS);
    this.tell(world, player.server, this.plan.push.text, record(STextInfo, { miniPlayer: miniOf(speaker), text }));
  }
  texts(session: Session): STextInfo[] {
    const { world } = session;
    return this.state(session).texts.map(({ who, text }) =>
      record(STextInfo, { miniPlayer: cardOf(personOf(world, who)), text }),
    );
  }
  /** Neighbours bet, comment and like as long as it runs. */
  private cheer(world: World, server: number): void {
    const around = neighboursOf(world, server);
    const state = this.stateOf(world, server);
    const speaker = around[this.roll(world, around.length || 1)];
    if (!speaker || state.step === this.last || this.roll(world, CALM)) return;
    if (state.step % 3 === GUESS) {
      const [left, right] = state.stakes;
      this.stake(world, server, state, left / (left + right) < state.favour ? 0 : 1, 100 + this.roll(world, 1500));
    }
    const said = new Set(state.texts.slice(-FRESH).map((each) => each.text));
    const text = lineOf(speaker, 'cup', said);
    if (text) this.shout(speaker, text);
    const liked = this.standing(state)[this.roll(world, BEST * 3)];
    if (liked) state.likes[liked.who] = (state.likes[liked.who] ?? 0) + 1;
  }
}
