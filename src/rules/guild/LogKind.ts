/** What an entry of a guild's log is about. */
export enum LogKind {
  Work,
  Members,
}
