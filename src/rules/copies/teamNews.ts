/** What happened to a team, as the server tells it. */
export enum TeamNews {
  Removed = 403,
  NewCaptain = 405,
}
/** How an application stands. */
export enum Application {
  Waits = 1,
  Refused,
}
