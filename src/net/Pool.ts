/** What a pooled object offers: being set up for use, and letting go of what it holds. */
export interface Pooled<A extends unknown[]> {
  reInit(...args: A): void;
  reUninit(): void;
}

/** Keeps up to `max` idle objects of one type; the last one returned is the first one reused. */
export class Pool<A extends unknown[], T extends Pooled<A>> {
  private readonly idle: T[] = [];

  constructor(
    private readonly type: new () => T,
    private readonly max = 1024,
  ) {}

  pop(...args: A): T {
    const object = this.idle.pop() ?? new this.type();
    object.reInit(...args);
    return object;
  }

  push(object: T): void {
    object.reUninit();
    if (this.idle.length < this.max) this.idle.push(object);
  }
}
