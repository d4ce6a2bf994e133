import type { LetterName } from '#core/tables/t_letter';
import { Identity } from '#net/Identity';
import type { SGuessNotify } from '#protocol/pvp';
import type { CupFacts } from '#rules/cups/cups';
import type { CupPushes } from '#rules/cups/pushes';
import { find, type Person } from '../../people/people';
import type { World } from '../../World';

export enum Stage {
  Prepare,
  Guess,
  Fight,
  Relax,
}
/** The match that is bet on; `winner` is its side, 0 while it is open. */
export interface Match {
  players: readonly [Person, Person];
  winner: number;
  odds: Record<string, number>;
  videoId: number;
}
/** What differs between the cups, beside the facts that pages know, too. */
export interface Plan<Guess> {
  name: string;
  title: string;
  facts: CupFacts;
  pushes: CupPushes;
  letter: LetterName;
  likes: number;
  /** The level from which on players can take part. */
  level: number;
  /** Each has a bracket and a champion of its own. */
  divisions: number;
  teams: number;
  /** How many of the best the entrance shows. */
  shown: number;
  /** The beginning of the latest cup. */
  startOf(now: number): number;
  every: number;
  /** What each round goes through, and for how long. */
  stages: readonly (readonly [stage: Stage, time: number])[];
  entrants(world: World, server: number, start: number): Identity[];
  /** Broadcasts: the bracket begins; who is the champion. */
  news: { bracket?: number; champion: number };
  guessRecord(world: World, match?: Match): Guess;
  noticeRecord(endTime: number, round: number): SGuessNotify;
  coinRecord(coin: number): { coin: number };
}
export interface Race {
  round: number;
  sides: [string, string];
  /** The side that has won, from the moment the fights begin. */
  winner: number;
  videoId: number;
}
export interface Entrant {
  who: string;
  power: number;
  /** The round he has reached, and fights won. */
  round: number;
  wins: number;
}
/** A part of the bracket: its rounds, and how many players of its first round share a room. */
export interface Rooms {
  division?: number;
  from: number;
  first: number;
  until: number;
}
/** Rounds count from 0 here; pages are told their numbers. */
export interface Shared {
  start: number;
  /** Stages that have begun, counted through all rounds. */
  step: number;
  field: Entrant[];
  races: Race[];
  /** The race to bet on, and what lies on its sides. */
  focus: number;
  stakes: [number, number];
  /** The first side's share of all bets, towards which the others' bets tend. */
  favour: number;
  /** Who is in each round, and its fights, by the number of division and round. */
  bracket: Record<number, string[]>;
  films: Record<number, number[]>;
  /** The last race of each player. */
  past: Record<number, Race>;
  /** The best of the cup before. */
  best: Entrant[];
  likes: Record<string, number>;
  texts: { who: string; text: string }[];
}
export interface Own {
  bet?: { race: string; on: string; stake: number };
  /** The betting stage that last filled the balance. */
  filled: string;
  records: { videoId: number; value: number; round: number; on: string }[];
  best: number;
  liked: string[];
  day: number;
}

export const STAGES = 3;
/** Rounds of one division are counted up to here, those of the next one from here on. */
export const DIVISION = 100;
export const seconds = (time: number): number => Math.floor(time / 1000);
export const personOf = (world: World, sign: string): Person => find(world, Identity.parse(sign));
