import { BaseGUIView } from './BaseGUIView';

/** A window's title and its close button. */
const HEAD = 100;

/** Where something of this height may lie across the screen: here, or above an open window whose head it would hide. */
export function clearOfWindow(y: number, height: number): number {
  const top = BaseGUIView.popups.at(-1)?.y ?? 0;
  return y < top + HEAD && y + height > top ? top - height : y;
}
