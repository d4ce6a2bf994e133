import { copyTable } from '#core/tables/t_copy';
import { fight } from './battle';
import { enter, type Fought } from './copies';
import { lineUpOf } from './heroes';
import { foeOf, type Person } from './people';
import type { Session } from './Session';

/** A match of several rounds against one rival, team against team. Two victories decide it. */
export interface Series {
  /** Sign of the rival's identity. */
  rival: string;
  copyId: number;
  /** Teams of each round. */
  teams: readonly number[];
  won: number;
  lost: number;
}
const NEEDED = 2;

export const newSeries = (rival: Person, copyId: number, teams: readonly number[]): Series => ({
  rival: rival.card.entityId.sign,
  copyId,
  teams,
  won: 0,
  lost: 0,
});
export const isDecided = ({ won, lost, teams }: Series): boolean =>
  won === NEEDED || lost === NEEDED || won + lost === teams.length;
export const hasWon = ({ won, lost }: Series): boolean => won > lost;
/** The round that is fought next, from 1. */
export const roundOf = ({ won, lost }: Series): number => won + lost + 1;
export function countRound(series: Series, won: boolean): void {
  if (won) series.won++;
  else series.lost++;
}

/** Sends the next team into battle. Rounds in which one side has nobody are decided by that; nothing when all are. */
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
/** Fights all rounds that are left without anybody looking. */
export function fightOut(session: Session, rival: Person, series: Series): void {
  const { type, timeLimit } = copyTable.get(series.copyId)!;
  while (!isDecided(series)) {
    const team = series.teams[roundOf(series) - 1]!;
    const own = lineUpOf(session, type, team);
    const foe = foeOf(rival, type, team);
    const isFought = own.length > 0 && foe.force.length > 0;
    const won = isFought ? fight(session, type, own, foe, { byLife: true, seconds: timeLimit }).won : own.length > 0;
    countRound(series, won);
  }
}
