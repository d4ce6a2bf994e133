import { Dispatcher, type EventType } from '#core/events/Dispatcher';

interface Terms {
  /** The events after which a step is finished: the answer and the push, in either order. */
  awaited: readonly EventType[];
  /** The event of a refused step, after which no push follows. */
  refused: EventType;
  /** Sends the next request; false when there is none. */
  step: (wasRefused: boolean) => boolean;
  ended?: () => void;
}

/** Sends several requests one after another, never two at once. */
export class Series {
  private missing = new Set<EventType>();
  isRunning = false;

  constructor(private readonly terms: Terms) {}

  start(): void {
    if (this.isRunning) return;
    this.isRunning = true;
    for (const event of this.terms.awaited) Dispatcher.on(event, this, this.hear, [event]);
    Dispatcher.on(this.terms.refused, this, this.refuse);
    this.next(false);
  }
  stop(): void {
    if (!this.isRunning) return;
    this.isRunning = false;
    for (const event of [...this.terms.awaited, this.terms.refused]) Dispatcher.off(event, this);
    this.terms.ended?.();
  }
  private hear(event: EventType): void {
    this.missing.delete(event);
    if (!this.missing.size) this.next(false);
  }
  private refuse(): void {
    this.next(true);
  }
  private next(wasRefused: boolean): void {
    this.missing = new Set(this.terms.awaited);
    if (!this.terms.step(wasRefused)) this.stop();
  }
}
