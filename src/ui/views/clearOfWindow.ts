import { BaseGUIView } from './BaseGUIView';

/**
 * Where something of this height may lie across the screen: here, or above an open window, with a gap between them, if
 * that leaves it room.
 */
export function clearOfWindow(y: number, height: number, gap = 0): number {
  const top = BaseGUIView.popupList.at(-1)?.y ?? 0;
  return height <= top && top < y + height + gap ? Math.max(0, top - height - gap) : y;
}
