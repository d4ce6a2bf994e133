import { AsyncLocalStorage, AsyncResource } from 'node:async_hooks';
import { vi } from 'vitest';
import { Network } from '#net/Network';
import { serverMethods } from '#protocol/servercalls';
import { Alert } from '#ui/views/Alert';
import { families } from '../sandbox/game/families';
import { openOrder } from '../sandbox/game/goods/purchases';
import { Store } from '../sandbox/Store';
import type { Caller } from '../sandbox/testWorld';

export interface Deed {
  name: string;
  /** The tap that has led to it, however much has come between; 0 for what comes by itself. */
  tap: number;
  /** Whether it took something, or ordered something for money. */
  costs: boolean;
  /** The texts of all states that it has changed, before and after. */
  changes: Map<string, [before: string | undefined, after: string]>;
}

/** Whose deeds are noted, and what the servers have changed for him, or he has agreed to. */
export const deeds: { player?: Caller; done: Deed[] } = { done: [] };
const waits = new Set<number>();
/** Whether what a tap has asked is still unanswered. */
export const isWaiting = (tap: number): boolean => waits.has(tap);
const within = new AsyncLocalStorage<number>();
/** Whatever comes of this belongs to the tap. */
export const asTap = (tap: number, run: () => void): void => within.run(tap, run);
const present = (): number => within.getStore() ?? 0;

/** Calls that are under way, and the tap to which each belongs. */
const asked: { name: string; tap: number }[] = [];
let kept: Deed | undefined;

/** Notes what a call takes. */
function watched(name: string, answer: (...args: unknown[]) => unknown): typeof answer {
  return (...args) => {
    const call = asked.splice(0, asked.findIndex((each) => each.name === name) + 1).at(-1);
    // some calls make others, and other players make some
    if (!call) return answer(...args);
    const { session } = deeds.player!;
    const order = openOrder(session)?.id;
    let results: unknown;
    const change = deeds.player!.changeBy(() => {
      results = answer(...args);
    });
    const costs = Object.values(change).some((by) => by < 0) || openOrder(session)?.id !== order;
    kept = { ...call, costs, changes: new Map() };
    return results;
  };
}

/** What waits for a time belongs to the tap, too. */
function bindTimers(): void {
  const { setTimeout } = globalThis;
  const bound = (run: () => void, ...rest: [number]): unknown => setTimeout(AsyncResource.bind(run), ...rest);
  globalThis.setTimeout = bound as typeof setTimeout;
}

/** From now on all deeds of a page without a browser are noted. */
export function watchDeeds(): void {
  bindTimers();
  const { send } = Network;
  Network.send = (method, args, reply, lost) => {
    const own = present();
    asked.push({ name: serverMethods.get(method)!.name, tap: own });
    waits.add(own);
    const hear = AsyncResource.bind((...answer: Parameters<typeof reply>) => {
      waits.delete(own);
      reply(...answer);
    });
    send(method, args, hear, lost);
  };
  for (const { calls = {} } of families)
    for (const [name, answer] of Object.entries(calls))
      Object.assign(calls, { [name]: watched(name, answer as never) });

  const { keep } = Store.prototype;
  vi.spyOn(Store.prototype, 'keep').mockImplementation(function (this: Store, records) {
    const deed = kept;
    kept = undefined;
    for (const [name, { record, families: used = [] }] of deed ? records : [])
      for (const family of used) {
        const before = this['written'].get(name)?.families.get(family);
        const after = JSON.stringify(record.families?.[family]);
        if (before !== after) deed!.changes.set(`${name} ${family}`, [before, after]);
      }
    if (deed?.changes.size) deeds.done.push(deed);
    keep.call(this, records);
  });

  const { choose } = Alert.prototype as unknown as { choose(button: number): void };
  const agree = function (this: Alert, button: number): void {
    const agrees = button > 0 && this['types'].length > 1;
    if (agrees) deeds.done.push({ name: 'agrees', tap: present(), costs: false, changes: new Map() });
    choose.call(this, button);
  };
  Object.assign(Alert.prototype, { choose: agree });
}
