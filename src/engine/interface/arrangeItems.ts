/*
 * Lays out the given items in one pass, as a row, a column or the wrapped lines of a grid, and
 * measures the size they take. Centring then shifts them without changing that size.
 */
import type { GList } from './GList';
import type { GObject } from './GObject';

/** Puts the items of a plain list in their places; answers the size that they take. */
export function arrangeItems(list: GList, all: GObject[]): { width: number; height: number } {
  const items = list.foldInvisibleItems ? all.filter((item) => item.display.visible) : all;
  const isGrid = list.axis === 'grid';
  let x = 0;
  let y = 0;
  let lineHeight = 0;
  const size = { width: 0, height: 0 };
  for (const item of items) {
    // The first item of a line stays even when it is too wide, and half a pixel is forgiven:
    // widths of 100 and 100.4 without a gap still fit into 200.
    if (isGrid && x > 0 && x + item.width > list.width + 0.5) {
      x = 0;
      y += lineHeight + list.gap;
      lineHeight = 0;
    }
    item.setXY(x, y);
    size.width = Math.max(size.width, x + item.width);
    size.height = Math.max(size.height, y + item.height);
    lineHeight = Math.max(lineHeight, item.height);
    if (list.axis === 'col') y += item.height + list.gap;
    else x += item.width + (isGrid ? list.columnGap : list.gap);
  }
  if (list.center) centre(list, items, size);
  return size;
}

/** Few items stand in the middle; in a grid each line for itself. */
function centre(list: GList, items: GObject[], size: { width: number; height: number }): void {
  // A column goes on to the loop below, which centres its items across; a row is done here.
  if (list.axis === 'col') {
    const free = Math.max(0, list.height - size.height) / 2;
    for (const item of items) item.y += free;
  } else if (list.axis === 'row') {
    const free = Math.max(0, list.width - size.width) / 2;
    for (const item of items) item.x += free;
    return;
  }
  const free = (line: GObject[]): number => Math.max(0, list.width - line.at(-1)!.x - line.at(-1)!.width) / 2;
  // Equal y marks a line; without items neither the loop nor free() runs.
  for (let first = 0, next = 0; first < items.length; first = next) {
    while (next < items.length && items[next]!.y === items[first]!.y) next++;
    const line = items.slice(first, next);
    const shift = free(line);
    for (const item of line) item.x += shift;
  }
}
