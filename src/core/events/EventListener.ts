/*
 * Keeps a list of what its owner subscribed on the shared `Dispatcher`, so that many subscriptions
 * can end in one call. Adding and removing change both the bus and the list. `removeOnHide` ends
 * the temporary entries, and `clear` ends whatever is left.
 */
import { Dispatcher, type EventHandler, type EventType, type HandlerOf } from './Dispatcher';

/** How long a subscription lasts: until its owner hides, or as long as the owner. */
export enum ListenType {
  Always,
  UntilHide,
}

interface Entry {
  type: EventType;
  caller: unknown;
  listener: EventHandler;
  listenType: ListenType;
}

/** The subscriptions of one view or controller, so that they can be dropped together. */
export class EventListener {
  private listens: Entry[] = [];

  add<E extends EventType>(
    type: E,
    caller: unknown,
    listener: HandlerOf<E>,
    args: unknown[] | null = null,
    listenType = ListenType.UntilHide,
  ): void {
    Dispatcher.on(type, caller, listener, args);
    // The bus replaces an equal registration, so the old entry must go too; adding a handler again
    // with `Always` thus lets it outlast the next hide.
    this.forget(type, caller, listener);
    this.listens.push({ type, caller, listener, listenType });
  }

  remove(type: EventType, caller: unknown, listener: EventHandler): void {
    Dispatcher.off(type, caller, listener);
    this.forget(type, caller, listener);
  }

  removeOnHide(): void {
    const ending = this.listens.filter((each) => each.listenType === ListenType.UntilHide);
    this.listens = this.listens.filter((each) => each.listenType !== ListenType.UntilHide);
    // If the event is being raised at this moment, `off` marks the handler as gone and it is not
    // called any more.
    for (const each of ending) Dispatcher.off(each.type, each.caller, each.listener);
  }

  clear(): void {
    for (const each of this.listens) Dispatcher.off(each.type, each.caller, each.listener);
    this.listens = [];
  }

  private forget(type: EventType, caller: unknown, listener: EventHandler): void {
    this.listens = this.listens.filter((e) => e.type !== type || e.caller !== caller || e.listener !== listener);
  }
}
