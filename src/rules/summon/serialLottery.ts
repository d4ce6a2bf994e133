import { type SerialLotteryRow, serialLotteryTable } from '#core/tables/t_serial_lottery';

/** What has become of one of the nine draws. */
export enum SlotState {
  Waiting,
  /** Drawn, while the task of its round isn't done. */
  Drawn,
  Claimable,
  Claimed,
}
/** Stars of the best hero of a draw. */
export const BEST = 5;
export const SLOTS = 3;
export const ROUNDS = 3;

export const slotsOf = (round: number): number[] =>
  Array.from({ length: SLOTS }, (_, i) => (round - 1) * SLOTS + i + 1);
export const roundOf = (slot: number): number => Math.ceil(slot / SLOTS);
export const serialRound = (round: number): SerialLotteryRow | undefined => serialLotteryTable.where({ round })[0];
/** The round after the last one of which something was taken; the last round stays. */
export function currentRound(states: Readonly<Record<number, number>>): number {
  const claimed = Object.keys(states).filter((slot) => states[Number(slot)] === SlotState.Claimed);
  return Math.min(ROUNDS, Math.max(0, ...claimed.map((slot) => roundOf(Number(slot)))) + 1);
}

/** What a round asks for. */
export enum SerialTask {
  Checkpoint = 3,
  Level = 9,
}
export function taskOf(row: SerialLotteryRow): { kind: SerialTask; need: number } {
  return row.conditionList[0] ?? { kind: 0, need: 0 };
}
