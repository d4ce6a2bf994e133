import type { GList } from '#ui/parts/GList';
import type { BaseWindow } from './BaseWindow';

/** Makes a window as high as the rows of its list, up to `most`; beyond that they scroll. */
export function fitToList(window: BaseWindow, list: GList, most: number, least = 0): void {
  const around = window.height - list.height;
  window.height = around + Math.max(least, list.heightUpTo(most));
  window.view.height = window.height;
}
