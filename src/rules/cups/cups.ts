import { CopyType } from '#rules/copies/CopyType';
import { Toplist } from '#rules/ranks/Toplist';
import { roundNames } from './roundNames';

/** Hours from the beginning of the week to the weekly cup: noon of Sunday. */
export const WEEK_CUP = 6 * 24 + 12;
/** Rounds that choose the players of the bracket. */
export const SELECTION = 6;
/** Coins for a comment that all who watch can read. */
export const COMMENT_COST = 500;
/** Players of a room, of which one comes into the final one, and when that begins. */
export const ROOM = 8;
export const FIRST_OF_FINAL = 9;

/** Whether a cup is yet to come, runs or is over. */
export const [CLOSED, RUNNING, OVER] = [0, 1, 2];

/** Facts about a cup that client and server share. */
export interface CupFacts {
  copyType: number;
  /** The item that bets are made with, and up to how many of it each betting stage fills the balance. */
  coin: number;
  grant: number;
  toplist: number;
  /** Number of the first round. */
  first: number;
  /** Players of the bracket. */
  size: number;
  /** Players whom one may like on a day, unless a table says it. */
  likes?: number;
  /** All bets of the cup have the same stake, and never pay less than so many times of it. */
  stake?: number;
  leastRate?: number;
}
export const cupFacts = {
  champion: {
    copyType: CopyType.Champion,
    coin: 110300001,
    grant: 60,
    toplist: Toplist.Champion,
    first: 0,
    size: 32,
    likes: 10,
  },
  weekChampion: {
    copyType: CopyType.WeekCup,
    coin: 110310001,
    grant: 60,
    toplist: Toplist.WeekCup,
    first: 0,
    size: 64,
  },
  peakChampion: {
    copyType: CopyType.PeakCup,
    coin: 110330001,
    grant: 666,
    toplist: Toplist.PeakCup,
    first: 1,
    size: 256,
    likes: 10,
    stake: 666,
    leastRate: 1.5,
  },
} satisfies Record<string, CupFacts>;

export const cupWith = (copyType: number): CupFacts | undefined =>
  Object.values(cupFacts).find((cup) => cup.copyType === copyType);
/** The first round of the bracket. */
export const bracketOf = ({ first }: CupFacts): number => first + SELECTION;
/** The number that stands for a cup which is over. */
export const lastOf = ({ first, size }: CupFacts): number => first + SELECTION + Math.log2(size);
/** Players who are left in a round of the bracket. */
export const leftIn = (facts: CupFacts, round: number): number => facts.size / 2 ** (round - bracketOf(facts));
export const roundName = ({ copyType }: CupFacts, round: number): string => roundNames[copyType]?.[round] ?? '';
