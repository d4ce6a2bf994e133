import { contain } from '#engine/stage/contain';

interface Registration {
  caller: unknown;
  // biome-ignore lint/suspicious/noExplicitAny: handlers of every shape are stored side by side
  listener: (...data: any[]) => unknown;
  args: unknown[];
  gone: boolean;
}

export type EventType = number | string;
export type EventHandler = Registration['listener'];

/**
 * What events carry: the arguments of their handlers. Whoever raises one declares it:
 * `declare module '#core/events/Dispatcher' { interface Events { [LocalEventName.StoryPlay]: [plot: number] } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the families
export interface Events {}
export type HandlerOf<E> = E extends keyof Events
  ? (...data: Extract<Events[E], unknown[]>) => unknown
  : E extends string
    ? EventHandler
    : () => unknown;
/** Events without a declaration carry nothing; `raise` is for those that carry something. */
export type Bare<E> = [E] extends [keyof Events] ? ([] extends Events[E] ? E : never) : E;

const registrations = new Map<string, Registration[]>();

function drop(key: string, which: (each: Registration) => boolean): void {
  const list = registrations.get(key);
  if (!list) return;
  const stays = list.filter((each) => {
    each.gone = which(each);
    return !each.gone;
  });
  if (stays.length) registrations.set(key, stays);
  else registrations.delete(key);
}

/**
 * The game's event bus. Ids are compared as text, so 50002 and "50002" are the same event. Raising calls all handlers
 * before it returns. One that fails is reported, and keeps nothing from the others.
 */
export class Dispatcher {
  /** Adding the same caller and handler again moves them to the end. */
  static on<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>, args?: null): void;
  /** With arguments of the listener's own, which come before those of the event. */
  static on(type: EventType, caller: unknown, listener: EventHandler, args: unknown[] | null): void;
  static on(type: EventType, caller: unknown, listener: EventHandler, args: unknown[] | null = null): void {
    const key = String(type);
    drop(key, (each) => each.caller === caller && each.listener === listener);
    const list = registrations.get(key);
    const added = { caller, listener, args: args ?? [], gone: false };
    if (list) list.push(added);
    else registrations.set(key, [added]);
  }

  /** An absent caller or handler stands for any. */
  static off(type: EventType, caller?: unknown, listener?: EventHandler): void {
    drop(
      String(type),
      (each) => (caller == null || each.caller === caller) && (!listener || each.listener === listener),
    );
  }

  /** A list as data reaches the handlers as separate arguments. */
  static raise<E extends keyof Events>(type: E, ...data: Events[E]): void {
    Dispatcher.event(String(type), data);
  }
  static event<E extends EventType>(type: E & Bare<E>): void;
  /** An event named by a text may carry anything. */
  static event(type: string, data: unknown): void;
  static event(type: EventType, data: unknown = null): void {
    const list = registrations.get(String(type));
    if (!list) return;
    const values = Array.isArray(data) ? data : data === null || data === undefined ? [] : [data];
    // handlers added by this raise wait for the next one, removed ones are not called any more
    for (const each of list.slice())
      if (!each.gone) contain(() => each.listener.call(each.caller, ...each.args, ...values));
  }

  static hasListener(type: EventType): boolean {
    return registrations.has(String(type));
  }
}
