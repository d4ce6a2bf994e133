import { Dispatcher, type EventType } from '#core/events/Dispatcher';

interface Terms {
  /** Told once a step was answered, and once its news have come. They come in either order. */
  awaited: readonly EventType[];
  /** Told when a step was refused: no news follow. */
  refused: EventType;
  /** Asks for the next thing; false when there is none. */
  step: (wasRefused: boolean) => boolean;
  ended?: () => void;
}

/** Asks for one thing after another, never for two at once. */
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
