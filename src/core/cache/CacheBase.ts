import { type Bare, Dispatcher, type EventType } from '../events/Dispatcher';

/** What the client knows about one feature. Only the server's data fill it. */
export class CacheBase {
  /** Runs once, when every cache before this one is there and every field has its first value. */
  init(): void {}

  /** Stores what the server has told, then raises the event that lets screens redraw it. */
  hear<Name extends keyof this, E extends EventType>(name: Name, told: this[Name], event: E & Bare<E>): void {
    this[name] = told;
    Dispatcher.event<E>(event);
  }
}
