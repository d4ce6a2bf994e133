import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { LayerManager } from './LayerManager';

/** What the layers hold: views, and other things. */
export type Opened = GObject & { isShow?: boolean; modal?: boolean; isModule?: boolean };

const { UI_Special2, UI_Popup, UI_Message, UI_Tips, UI_Special } = LayerManager;
/** Layers of windows, from bottom to top. */
const WINDOWS: readonly (GComponent | null | undefined)[] = [UI_Special2, UI_Popup, UI_Message, UI_Tips, UI_Special];

/** Open windows and screens in which the player has pressed, the latest last. */
const callers: GObject[] = [];

stage.on('press', LayerManager, ({ target }: PointerEvent2D) => {
  let view = target as Opened | null;
  while (view && view.parent?.parent !== root) view = view.parent;
  // messages along the edge hide no window, so none has to rise above them
  if (!view?.isShow || !(view.modal || view.isModule)) return;
  forgetCaller(view);
  callers.push(view);
});

/** A window that has closed calls nothing any more, even when it is shown again. */
export function forgetCaller(view: GObject): void {
  const at = callers.indexOf(view);
  if (at >= 0) callers.splice(at, 1);
}

/**
 * The layer for a view that usually opens on this one: no lower than the window from which the player has called it,
 * which would hide it.
 */
export function layerOver(usual: GComponent): GComponent {
  const layer = callers.at(-1)?.parent;
  const isHigher = layer && WINDOWS.includes(layer) && root.getChildIndex(layer) > root.getChildIndex(usual);
  return isHigher && usual.parent === root ? layer : usual;
}
