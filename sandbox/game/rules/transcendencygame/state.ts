import { type ConstName, constTable } from '#core/tables/t_const';
import { copyTable } from '#core/tables/t_copy';
import { type GradematchGradeRow, gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { type GradematchKingproveRow, gradematchKingproveTable } from '#core/tables/t_gradematch_kingprove';
import { isGradeMatchReckoned } from '#rules/hours';
import { GRADE_MATCH, KING_GRADE, KING_MATCH } from '#rules/ranks/gradeMatch';
import type { Family } from '../../family';
import type { Series } from '../../fights/series';
import { send } from '../../goods/letters';
import type { Session } from '../../Session';
import { DAY, dayOf, HOUR, lastOf, momentOf, weekOf } from '../../time/calendar';
import { period } from '../../time/periods';
import type { World } from '../../World';

/** What is kept about a player and a server. */
export const state: Family<Own, Shared> = {
  name: 'transcendencygame',
  start: () => ({ declaration: { before: 1, win: 1, failure: 1 }, past: {} }),
  share: () => ({ legends: {} }),
};
export const REGULAR = 1;

export const WON = { experience: 120, buffer: 5, points: 25 };
export const LOST = { experience: 15, points: 10 };
export const OTHERS = 500;
export const LEGENDS = 6;
/** The rival is drawn from so many who are the nearest in strength. */
export const CHOICE = 8;
export const PRIZE = { won: 20_000, lost: 8_000 };

export const constants = (name: ConstName) => constTable.get(name)!;
export const lengthOf = (): number => constants('GradeMatch3').value * DAY;
const seasonOf = (now: number): number => lastOf(now, lengthOf(), weekOf(0));
export const dayNumber = (now: number): number => Math.floor((now - seasonOf(now)) / DAY) + 1;
const isKingTime = (now: number): boolean =>
  constants('GradeMatch3').value - dayNumber(now) <= constants('GradeMatch3').value2;
/** Which half of a season it is: the regular match, then the kings' match. */
export const halfOf = (now: number): number =>
  seasonOf(now) + (constants('GradeMatch3').value - constants('GradeMatch3').value2 - 1) * DAY;
export const endOf = (now: number): number => seasonOf(now) + lengthOf() - HOUR;
export const isOpen = (now: number): boolean => !isGradeMatchReckoned(momentOf(now));
/** Seasons of a server count from its opening. */
export const numberOf = (world: World, server: number, now = world.now): number =>
  Math.round((seasonOf(now) - seasonOf(world.server(server).opened)) / lengthOf()) + 1;

export interface Shown {
  sign: string;
  combat: number[];
}
export interface Season {
  grade: number;
  experience: number;
  buffer: number;
  points: number;
  bestGrade: number;
  bestPoints: number;
  /** Fights and victories of the regular match and of the kings. */
  fights: [number, number];
  wins: [number, number];
  hurt: number;
  streak: number;
  bestStreak: number;
  /** How often each hero was the best. */
  heroes: Record<number, number>;
  strongest?: Shown;
  /** Victories and defeats of the fights for the next tier. */
  series?: [number, number];
  firstClaimed: number[];
  proof: Record<number, number>;
  hasPass: boolean;
  /** The place in which it ended. */
  rank?: number;
}
export const newSeason = (): Season => ({
  grade: 1,
  experience: 0,
  buffer: 0,
  points: 0,
  bestGrade: 1,
  bestPoints: 0,
  fights: [0, 0],
  wins: [0, 0],
  hurt: 0,
  streak: 0,
  bestStreak: 0,
  heroes: {},
  firstClaimed: [],
  proof: {},
  hasPass: false,
});
export interface Own {
  declaration: { before: number; win: number; failure: number };
  /** Sign of a rival who was found and not fought yet. */
  rival?: string;
  match?: Series;
  /** A match that ended while the page had no connection. */
  untold?: { won: boolean; rival: string; experience: number; points: number };
  past: Record<number, Season>;
}
export interface Shared {
  /** The six best of past seasons. */
  legends: Record<number, Shown[]>;
}

export const rowOf = (grade: number): GradematchGradeRow | undefined => gradematchGradeTable.get(grade);
export const winsOf = ({ wins }: Season): number => wins[0] + wins[1];
export const proofRewards = (
  { basic, advanced }: GradematchKingproveRow,
  claimed: number,
  hasPass: boolean,
): string[] => [...(claimed ? [] : [basic]), ...(hasPass && claimed < 2 ? [advanced] : [])];
export const firstRewards = ({ bestGrade, firstClaimed }: Season): GradematchGradeRow[] =>
  gradematchGradeTable
    .all()
    .filter(({ id, firstReward }) => firstReward && id <= bestGrade && !firstClaimed.includes(id));

export const season = period<Season>({
  name: 'transcendencygame',
  start: ({ now }) => seasonOf(now),
  first: newSeason,
  over(session, old, start) {
    session.of(state).past[numberOf(session.world, session.player.server, start)] = old;
    const proofs = gradematchKingproveTable
      .all()
      .filter(({ wins }) => (old.hasPass || old.fights[0] + old.fights[1] > 0) && wins <= winsOf(old))
      .flatMap((row) => proofRewards(row, old.proof[row.id] ?? 0, old.hasPass));
    const left = [...firstRewards(old).map(({ firstReward }) => firstReward), ...proofs];
    if (left.length) send(session, 'KingProveLeft', left.join('&'));
  },
});
export const today = period({
  name: 'transcendencygame.day',
  start: ({ now }) => dayOf(now),
  first: () => ({ used: 0, bought: 0 }),
});
export const attemptsLeft = (session: Session): number =>
  copyTable.get(GRADE_MATCH)!.freeEntries + today(session).bought - today(session).used;
export const matchTypeOf = (session: Session): number =>
  isKingTime(session.now) && season(session).grade >= KING_GRADE ? KING_MATCH : REGULAR;
