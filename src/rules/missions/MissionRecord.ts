export enum MissionStatus {
  None,
  Taken,
  Completed,
  Failed,
  Committed,
}
export type Counter = Record<string, number>;
/** A mission as the server keeps it, with its counters read. */
export interface MissionRecord {
  missionId: number;
  status: MissionStatus;
  counters: Record<string, Counter>;
}
