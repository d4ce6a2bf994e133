import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';

const EVERY = 500;
const CALM = [ModuleType.Home, ModuleType.Handup];

const waiting = new Map<unknown, () => void>();

/**
 * News, offers and invitations come by themselves: one after another, and only where the player has nothing else open.
 * The same caller waits once.
 */
export function whenFree(caller: unknown, show: () => void): void {
  waiting.set(caller, show);
  timer.loop(EVERY, waiting, next);
}
function next(): void {
  const { ground } = ViewManager;
  if (!Cache.story.isFree || Alert.instance?.isShow || ground === undefined || !CALM.includes(ground)) return;
  const [first] = waiting;
  if (!first) {
    timer.clear(waiting, next);
    return;
  }
  waiting.delete(first[0]);
  first[1]();
}
