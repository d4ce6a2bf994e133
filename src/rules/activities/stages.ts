/** The state of a reward that is reached step by step. */
export enum StageState {
  Going,
  Claimable,
  Claimed,
}
export const stageOf = (isClaimed: boolean, isReached: boolean): StageState =>
  isClaimed ? StageState.Claimed : isReached ? StageState.Claimable : StageState.Going;
