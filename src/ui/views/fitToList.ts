import type { GList } from '#ui/parts/GList';
import type { BaseWindow } from './BaseWindow';

/** Makes a window as high as the rows of its list, up to `most`; beyond that they scroll. */
export function fitToList(window: BaseWindow, list: GList, most: number, least = 0): void {
  const around = window.height - list.height;
  list.makeSeen(most);
  list.layoutNow();
  window.height = around + Math.min(most, Math.max(least, list.scrollPane?.contentHeight ?? 0));
  window.view.height = window.height;
}
