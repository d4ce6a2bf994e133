import { copyTable } from '#core/tables/t_copy';
import { lineUpOf } from '../people/lineUps';
import type { Person } from '../people/people';
import type { Session } from '../Session';
import { fight, foeOf } from './battle';
import { enter, type Fought } from './copies';
import { keepMatch, keepVideo } from './videos';

/** A match of several rounds against one rival, team against team. Two victories decide it. */
export interface Series {
  /** Sign of the rival's identity. */
  rival: string;
  copyId: number;
  /** Teams of each round. */
  teams: readonly number[];
  won: number;
  lost: number;
  /** Replays of the rounds that were fought. */
  videos: number[];
}
const NEEDED = 2;

export const newSeries = (rival: Person, copyId: number, teams: readonly number[]): Series => ({
  rival: rival.who.sign,
  copyId,
  teams,
  won: 0,
  lost: 0,
  videos: [],
});
export const isDecided = ({ won, lost, teams }: Series): boolean =>
  won === NEEDED || lost === NEEDED || won + lost === teams.length;
export const hasWon = ({ won, lost }: Series): boolean => won > lost;
/** The round that is fought next, from 1. */
export const roundOf = ({ won, lost }: Series): number => won + lost + 1;
export function countRound(series: Series, won: boolean, videoId = 0): void {
  if (won) series.won++;
  else series.lost++;
  if (videoId) series.videos.push(videoId);
}
/** Once it is over, it can be watched again, with a number for each side such as the rank. */
export function keepSeries(session: Session, series: Series, own: number, rival: number): void {
  const { type } = copyTable.get(series.copyId)!;
  if (series.videos.length)
    keepMatch(session, type, series.videos, { won: hasWon(series), value: { 1: own, 2: rival } });
}

/**
 * Sends the next team into battle. A side without heroes loses its round at once. Returns nothing when all rounds are
 * decided.
 */
export function nextRound(session: Session, rival: Person, series: Series): Fought | undefined {
  const { type } = copyTable.get(series.copyId)!;
  while (!isDecided(series)) {
    const team = series.teams[roundOf(series) - 1]!;
    const own = lineUpOf(session, type, team);
    const foe = foeOf(rival, type, team);
    if (own.length && foe.force.length) return enter(session, series.copyId, { own, foe, isFree: true, byLife: true });
    countRound(series, own.length > 0);
  }
  return undefined;
}
/** Fights all remaining rounds without showing them. */
export function fightOut(session: Session, rival: Person, series: Series): void {
  const { type, timeLimit } = copyTable.get(series.copyId)!;
  while (!isDecided(series)) {
    const team = series.teams[roundOf(series) - 1]!;
    const own = lineUpOf(session, type, team);
    const foe = foeOf(rival, type, team);
    if (own.length && foe.force.length) {
      const battle = fight(session, type, own, foe, { byLife: true, seconds: timeLimit, isUnseen: true });
      countRound(series, battle.won, keepVideo(session.world, battle));
    } else countRound(series, own.length > 0);
  }
}
