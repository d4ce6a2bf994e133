/** What an identity stands for. */
export enum EntityKind {
  Player = 1,
  /** A copy of a player that fights in their absence. */
  Mirror = 5,
}
