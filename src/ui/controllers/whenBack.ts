import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';

/** Milliseconds after each login until all old screens have closed and the first one is open. */
const SCREENS_CLOSE = 2000;

/** Runs after each login, for what was lost with the last connection: earlier it would be closed with the old screens. */
export function whenBack(caller: object, run: () => void): void {
  Dispatcher.on(NetEventName.PlayerMissionList, caller, () => timer.once(SCREENS_CLOSE, caller, run));
}

/**
 * Runs when the home screen is ready, at each midnight and after each lost line: for what the server tells only whoever
 * asks, and red dots depend on.
 */
export function keepAsking(caller: object, ask: () => void): void {
  Dispatcher.on(LocalEventName.HomeInitComplete, caller, () => {
    ask();
    Dispatcher.on(LocalEventName.DateUpdate, caller, ask);
    whenBack(caller, ask);
  });
}

const lost = new Map<string, () => void>();
whenBack(lost, () => {
  const reveals = [...lost.values()];
  lost.clear();
  for (const reveal of reveals) reveal();
});
/**
 * The same once, for something whose answer was lost with the line: the server may have done it all the same. Of each kind
 * only the last is revealed.
 */
export const revealLater = (kind: string, reveal: () => void): unknown => lost.set(kind, reveal);
