import { type CopyThunderEventRow, copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { copyThunderMapTable } from '#core/tables/t_copy_thunder_map';
import { canStepTo, FLOORS, ThunderEvent, type ThunderPlace } from '#rules/copies/thunder';
import { type Family, Refusal } from '../../family';
import { sendLeft } from '../../goods/letters';
import { DAY, lastOf } from '../../time/calendar';
import { period } from '../../time/periods';

export interface Life {
  blood: number;
  max: number;
}
export interface Hire {
  id: number;
  heroId: number;
  /** What makes it as strong as the player's own, as a share. */
  gear: number;
}
export interface Guard {
  /** Who stands there, and how much is added to them. */
  who: number;
  gear: number;
  wounds: number[];
}
/** Offers drawn for a place. They are kept, so that closing the window brings no better one. */
interface Offers {
  hires: Record<string, Hire[]>;
  guards: Record<string, Guard>;
  goods: Record<string, { sellId: number; isSold: boolean }[]>;
  skills: number[];
}
export interface Run extends Offers {
  /** Floors that were crossed. */
  layer: number;
  at: ThunderPlace & { status: number };
  path: ThunderPlace[];
  lives: Record<number, Life>;
  /** The next battle begins with the energy of an injection. */
  isFresh?: boolean;
  hired: Hire[];
  /** Cells of the hired ones who fight. */
  places: Record<number, number>;
  kept: number[];
  rewards: Record<number, number>;
  /** Guards who were beaten. */
  beaten?: number;
}

/** What is kept about a player. */
export const state: Family<{ hasPlayed: boolean }> = {
  name: 'thunder',
  start: () => ({ hasPlayed: false }),
};
export const COPY = 801;
export const EVERY = 2 * DAY;
export const SHOP = 3001;
export const GOODS = 6;
/** Roles of hired heroes: own ones never have such numbers. */
export const HIRED = 200_000;
/** Power of the guards as a share of the player's five best heroes, from the first row of a floor to the last. */
export const GUARDS = [
  [0.5, 0.75],
  [0.7, 0.95],
  [0.9, 1.15],
] as const;
export const ROWS = 12;
export const GRADE_ADDS = 0.1;
export const OFFERED = 3;

export const first = (): Run => ({
  layer: 0,
  at: { point: 1, index: 1, status: 2 },
  path: [{ point: 1, index: 1 }],
  lives: {},
  hired: [],
  places: {},
  kept: [],
  rewards: {},
  hires: {},
  guards: {},
  goods: {},
  skills: [],
});
/** A run begins anew at every second midnight. */
export const runOf = period<Run>({
  name: 'thunder',
  start: ({ now }) => lastOf(now, EVERY),
  first,
  over(session, run) {
    const width = (row: number): number => rowsOf(run).filter(({ point }) => point === row).length;
    const next = rowsOf(run).filter((place) => run.layer < FLOORS && canStepTo(run.at, place, width));
    const events = next.map(({ eventId }) => copyThunderEventTable.get(eventId)!);
    const portals = events.filter(({ kind }) => kind === ThunderEvent.Portal);
    sendLeft(
      session,
      'ThunderLeft',
      portals.map(({ rewards }) => rewards),
    );
  },
});

export const keyOf = ({ point, index }: ThunderPlace): string => `${point}-${index}`;
export const floorOf = ({ layer }: Run): number => Math.min(FLOORS, layer + 1);
export const rowsOf = (run: Run) => copyThunderMapTable.where({ floor: floorOf(run) });
export function eventOf(run: Run, { point, index }: ThunderPlace): CopyThunderEventRow {
  const row = rowsOf(run).find((each) => each.point === point && each.index === index);
  const event = row && copyThunderEventTable.get(row.eventId);
  if (!event) throw new Refusal('RowMissing');
  return event;
}
export const statusOf = (run: Run, place: ThunderPlace): number =>
  keyOf(place) === keyOf(run.at) ? run.at.status : run.path.some((each) => keyOf(each) === keyOf(place)) ? 2 : 0;
/** The place with its event, when the player may go there now. */
export function step(run: Run, place: ThunderPlace, ...kinds: ThunderEvent[]): CopyThunderEventRow {
  const event = eventOf(run, place);
  const width = (row: number): number => rowsOf(run).filter(({ point }) => point === row).length;
  if (!kinds.includes(event.kind) || !canStepTo(run.at, place, width)) throw new Refusal('ConditionNotMet');
  return event;
}
export function reach(run: Run, place: ThunderPlace, status: number): void {
  run.at = { ...place, status };
  if (status === 2) run.path.push(place);
}
