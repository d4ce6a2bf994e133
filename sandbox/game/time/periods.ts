import type { Family } from '../family';
import type { Session } from '../Session';

interface Period<State> {
  name: string;
  /** When the present run began; 0 between two runs. */
  start(session: Session): number;
  first(session: Session): State;
  /** What becomes of a run that is over, such as a letter with what was not claimed; `start` is when it began. */
  over?(session: Session, state: State, start: number): void;
}
interface Kept {
  start: number;
  state: unknown;
}
const all: ((session: Session) => unknown)[] = [];

/** State of a player that begins anew with each run: of a day, a week, a season, an activity. */
export function period<State extends object>(of: Period<State>): (session: Session) => State {
  const state = (session: Session): State => {
    const kept = session.of(periods);
    const start = of.start(session);
    const known = kept[of.name];
    if (known?.start === start) return known.state as State;
    const next = of.first(session);
    kept[of.name] = { start, state: next };
    if (known?.start) of.over?.(session, known.state as State, known.start);
    return next;
  };
  all.push(state);
  return state;
}
/**
 * What was done in the last known run, or only if it began at `start`. Looking begins nothing anew: players of another
 * server may still have to live through days that are over here.
 */
export function lastRun<State>(session: Session, name: string, start?: number): State | undefined {
  const known = session.of(periods)[name];
  return start === undefined || known?.start === start ? (known?.state as State | undefined) : undefined;
}
export const periods: Family<Record<string, Kept>> = {
  name: 'periods',
  start: () => ({}),
  day(session) {
    for (const state of all) state(session);
  },
};
