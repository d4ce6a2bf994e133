import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import type { SActive, SActiveUpdate } from '#protocol/activity';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** One that has changed, or all. */
    [NetEventName.activeDataUpdate]: [type?: number];
  }
}

declare module '#core/cache/Cache' {
  interface Caches {
    active: ActiveCache;
  }
}

/** Activities of the older kind: the last record of each type. */
export class ActiveCache extends CacheBase {
  readonly actives = new Map<number, SActive>();

  setAddActive(active: SActive): void {
    this.actives.set(active.type, active);
    Dispatcher.raise(NetEventName.activeDataUpdate, active.type);
  }
  /** Of two records of one type the earlier one counts. */
  setActiveList(actives: readonly SActive[]): void {
    for (const active of [...actives].reverse()) this.actives.set(active.type, active);
    Dispatcher.event(NetEventName.activeDataUpdate);
  }
  updateActiveInfo({ status, active }: SActiveUpdate): void {
    this.setAddActive(Object.assign(active, { status }));
  }
  updateActiveList(updates: readonly SActiveUpdate[]): void {
    this.setActiveList(updates.map(({ status, active }) => Object.assign(active, { status })));
  }
}
