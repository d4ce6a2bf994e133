// biome-ignore lint/suspicious/noExplicitAny: listeners of every shape are stored side by side
export type Listener = (...data: any[]) => unknown;

interface Subscription {
  caller: unknown;
  listener: Listener;
  args?: unknown[];
  once: boolean;
}

/** Raises events to listeners keyed by (type, caller, function): subscribing the same three again replaces the first. */
export class EventDispatcher {
  private subscriptions?: Map<string, Subscription[]>;

  on(type: string, caller: unknown, listener: Listener, args?: unknown[]): this {
    return this.subscribe(type, { caller, listener, args, once: false });
  }

  once(type: string, caller: unknown, listener: Listener, args?: unknown[]): this {
    return this.subscribe(type, { caller, listener, args, once: true });
  }

  off(type: string, caller: unknown, listener: Listener): this {
    const list = this.subscriptions?.get(type);
    if (list)
      this.subscriptions!.set(
        type,
        list.filter((s) => s.caller !== caller || s.listener !== listener),
      );
    return this;
  }

  offAll(type?: string): this {
    if (type === undefined) this.subscriptions = undefined;
    else this.subscriptions?.delete(type);
    return this;
  }

  offAllCaller(caller: unknown): this {
    for (const [type, list] of this.subscriptions ?? []) {
      this.subscriptions!.set(
        type,
        list.filter((s) => s.caller !== caller),
      );
    }
    return this;
  }

  hasListener(type: string): boolean {
    return !!this.subscriptions?.get(type)?.length;
  }

  /** Lists are replaced, never changed in place, so listeners may subscribe and unsubscribe while it runs. */
  event(type: string, ...data: unknown[]): boolean {
    const list = this.subscriptions?.get(type);
    if (!list?.length) return false;
    for (const s of list) {
      if (s.once) this.off(type, s.caller, s.listener);
      if (s.args) s.listener.call(s.caller, ...s.args, ...data);
      else s.listener.apply(s.caller, data);
    }
    return true;
  }

  private subscribe(type: string, subscription: Subscription): this {
    this.subscriptions ??= new Map();
    const list = this.subscriptions.get(type) ?? [];
    const old = list.findIndex((s) => s.caller === subscription.caller && s.listener === subscription.listener);
    this.subscriptions.set(type, old < 0 ? [...list, subscription] : list.with(old, subscription));
    return this;
  }
}
