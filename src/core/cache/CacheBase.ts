/** What the client knows about one feature. Only the server's data fill it. */
export class CacheBase {
  /** Runs once, when every cache before this one is there and every field has its first value. */
  init(): void {}
}
