import { type SerialLotteryRow, serialLotteryTable } from '#core/tables/t_serial_lottery';

/** What has become of one of the nine draws. */
export enum SlotState {
  Waiting,
  /** Drawn, while the task of its round isn't done. */
  Drawn,
  Claimable,
  Claimed,
}
export const SLOTS = 3;
export const ROUNDS = 3;

export const slotsOf = (round: number): number[] =>
  Array.from({ length: SLOTS }, (_, i) => (round - 1) * SLOTS + i + 1);
export const roundOf = (slot: number): number => Math.ceil(slot / SLOTS);
export const serialRound = (round: number): SerialLotteryRow | undefined => serialLotteryTable.where({ round })[0];
/** The first round of which nothing was taken yet; one more than there are when all are over. */
export function currentRound(states: Readonly<Record<number, number>>): number {
  let round = 1;
  while (round <= ROUNDS && slotsOf(round).some((slot) => states[slot] === SlotState.Claimed)) round++;
  return round;
}

/** What a round asks for. */
export enum SerialTask {
  Checkpoint = 3,
  Level = 9,
}
export function taskOf(row: SerialLotteryRow): { kind: SerialTask; need: number } {
  return row.conditionList[0] ?? { kind: 0, need: 0 };
}
