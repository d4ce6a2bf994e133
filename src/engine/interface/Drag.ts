/*
 * Turns presses on an object into moves of that object. `enable` listens for a press, `watch`
 * waits until it has moved far enough, and `start` then follows the stage until the finger lifts.
 * There is one drag at a time, held in the fields of `Drag`, so starting another replaces it.
 */
import { type PointerEvent2D, SLIP, stage } from '../stage/Stage';
import type { GObject } from './GObject';

/** Drags one object by touch. It raises `dragStart` (where a source may hand the drag over), `dragMove`, `dragEnd`. */
export const Drag = {
  object: null as GObject | null,
  offsetX: 0,
  offsetY: 0,

  enable(object: GObject): void {
    object.on('down', Drag, watch, [object]);
  },
  disable(object: GObject): void {
    // Only later presses are affected; a drag under way goes on.
    object.off('down', Drag, watch);
  },

  start(object: GObject, event: { stageX: number; stageY: number }): void {
    // The drag that is replaced gets no `dragEnd`.
    Drag.stop();
    // The offset is kept in the parent's coordinates, so the object must have a parent here. It
    // keeps the grabbed spot under the finger.
    const point = object.parent!.globalToLocal(event.stageX, event.stageY);
    Drag.object = object;
    Drag.offsetX = object.x - point.x;
    Drag.offsetY = object.y - point.y;
    stage.on('move', Drag, move);
    stage.once('up', Drag, end);
  },
  stop(): void {
    stage.off('move', Drag, move);
    stage.off('up', Drag, end);
    Drag.object = null;
  },
};

/** A press becomes a drag once the finger has moved a little. */
function watch(object: GObject, press: PointerEvent2D): void {
  const follow = (event: PointerEvent2D): void => {
    if (Math.hypot(event.stageX - press.stageX, event.stageY - press.stageY) < SLIP) return;
    forget();
    stage.cancelClick();
    // Starting from the press, not from the current event, counts the distance already moved into
    // the drag.
    Drag.start(object, press);
    // Raised after the start, so that a listener can call `start` for another object and have it
    // last.
    object.event('dragStart', event);
  };
  const forget = (): void => {
    stage.off('move', object, follow);
    stage.off('up', object, forget);
  };
  stage.on('move', object, follow);
  stage.on('up', object, forget);
}

function move(event: PointerEvent2D): void {
  const object = Drag.object;
  // An object that was removed during its drag ends it without `dragEnd`.
  if (!object?.parent) {
    Drag.stop();
    return;
  }
  const point = object.parent.globalToLocal(event.stageX, event.stageY);
  object.setXY(point.x + Drag.offsetX, point.y + Drag.offsetY);
  object.event('dragMove', event);
}

function end(event: PointerEvent2D): void {
  const object = Drag.object;
  // Stopping clears `Drag.object`, hence the copy above; a listener of `dragEnd` may then start a
  // new drag.
  Drag.stop();
  object?.event('dragEnd', event);
}
