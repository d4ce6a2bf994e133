import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';

const EVERY = 500;
const CALM = [ModuleType.Home, ModuleType.Handup];

declare global {
  /** Nothing comes by itself. Tests set it, which couldn't foresee on what day and at what hour they run. */
  var isUndisturbed: boolean | undefined;
}

interface News {
  show(): void;
  /** Another screen on which they may come. */
  place?: ModuleType;
}
const waiting = new Map<unknown, News>();

/**
 * News, offers and invitations come by themselves: one after another, and only where the player has nothing else open.
 * The same caller waits once.
 */
export function whenFree(caller: unknown, show: () => void, place?: ModuleType): void {
  waiting.set(caller, { show, place });
  timer.loop(EVERY, waiting, next);
}
function next(): void {
  const { ground } = ViewManager;
  if (globalThis.isUndisturbed || !Cache.story.isFree || Alert.instance?.isShow || ground === undefined) return;
  const due = [...waiting].find(([, { place }]) => CALM.includes(ground) || ground === place);
  if (!waiting.size) timer.clear(waiting, next);
  if (!due) return;
  waiting.delete(due[0]);
  due[1].show();
}
