/** A button in the strip over the march that opens a feature. */
export interface Shortcut {
  /** Names its picture, and the icon for the tutorial. */
  type: number;
  name: string;
  isOpen: () => boolean;
  press: () => void;
  /** A word beside the icon. */
  tip?: () => string;
  dot?: () => number;
}
/** From top to bottom: first recharge, serial lottery, get stronger, daily tasks, rewards for checkpoints. */
const ORDER = [8, 9, 0, 2, 3];
const offered = new Map<number, Shortcut>();

/** Families bring theirs; what nobody brings is absent. */
export const offerShortcut = (shortcut: Shortcut): void => void offered.set(shortcut.type, shortcut);
export const openShortcuts = (): Shortcut[] =>
  ORDER.flatMap((type) => offered.get(type) ?? []).filter(({ isOpen }) => isOpen());
