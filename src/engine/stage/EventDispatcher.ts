// biome-ignore lint/suspicious/noExplicitAny: listeners of every shape are stored side by side
export type Listener = (...data: any[]) => unknown;

export interface Subscription {
  caller: unknown;
  listener: Listener;
  args?: unknown[];
  once: boolean;
  /** Set when it was removed, perhaps by a listener that ran just before it. */
  gone?: boolean;
}

/**
 * Raises events to listeners keyed by (type, caller, function): subscribing the same three again replaces the first.
 * A class can name its events, so that nobody waits for one that never comes.
 */
export class EventDispatcher<Type extends string = string> {
  private subscriptions?: Map<string, Subscription[]>;

  on(type: Type, caller: unknown, listener: Listener, args?: unknown[]): this {
    return this.subscribe(type, { caller, listener, args, once: false });
  }

  once(type: Type, caller: unknown, listener: Listener, args?: unknown[]): this {
    return this.subscribe(type, { caller, listener, args, once: true });
  }

  off(type: Type, caller: unknown, listener: Listener): this {
    this.drop(type, (each) => each.caller === caller && each.listener === listener);
    return this;
  }

  offAll(type?: Type): this {
    for (const each of type === undefined ? [...(this.subscriptions?.keys() ?? [])] : [type])
      this.drop(each, () => true);
    return this;
  }

  offAllCaller(caller: unknown): this {
    for (const type of this.subscriptions?.keys() ?? []) this.drop(type, (each) => each.caller === caller);
    return this;
  }

  hasListener(type: Type): boolean {
    return !!this.subscriptions?.get(type)?.length;
  }

  /** Lists are replaced, never changed in place, so listeners may subscribe and unsubscribe while it runs. */
  event(type: Type, ...data: unknown[]): boolean {
    const list = this.subscriptions?.get(type);
    if (!list?.length) return false;
    for (const each of list) {
      if (each.gone) continue;
      if (each.once) this.off(type, each.caller, each.listener);
      this.callListener(each, data);
    }
    return true;
  }
  protected callListener({ caller, listener, args }: Subscription, data: unknown[]): void {
    if (args) listener.call(caller, ...args, ...data);
    else listener.apply(caller, data);
  }

  private subscribe(type: string, subscription: Subscription): this {
    this.subscriptions ??= new Map();
    const list = this.subscriptions.get(type) ?? [];
    const old = list.findIndex(
      (each) => each.caller === subscription.caller && each.listener === subscription.listener,
    );
    this.subscriptions.set(type, old < 0 ? [...list, subscription] : list.with(old, subscription));
    return this;
  }

  private drop(type: string, which: (each: Subscription) => boolean): void {
    const list = this.subscriptions?.get(type);
    if (!list?.some(which)) return;
    const rest = list.filter((each) => {
      const isDropped = which(each);
      if (isDropped) each.gone = true;
      return !isDropped;
    });
    if (rest.length) this.subscriptions!.set(type, rest);
    else this.subscriptions!.delete(type);
  }
}
