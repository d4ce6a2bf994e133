/** What the client knows about one feature. Creating a cache runs its `init` once; only the server's data fill it. */
export class CacheBase {
  constructor() {
    this.init();
  }

  /** Sets the starting state. Fields with initial values in a derived class are set after it. */
  init(): void {}
}
