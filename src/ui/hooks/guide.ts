import type { ListRenderer } from '#ui/parts/ListRenderer';
import type { BaseGUIView } from '#ui/views/BaseGUIView';

/** What the interface asks of the tutorial; its family brings the answers. */
export const guide = {
  /** A tutorial step is waiting for the player. */
  isRunning: (): boolean => false,
  /** Plots or lessons are waiting for the player: offers come later. */
  isLeading: (): boolean => false,
  /** Developers try a guide out; 0 ends that. */
  jump(_guideId: number): void {},
  /** A view has opened: controls that the tutorial names can be found on it. */
  viewOpened(_view: BaseGUIView): void {},
  /** A list item has been built; answers whether the tutorial names controls of its class. */
  itemBuilt: (_item: ListRenderer): boolean => false,
};
