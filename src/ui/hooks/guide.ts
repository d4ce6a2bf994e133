import type { LocalEventName } from '#core/events/LocalEventName';
import type { GuideRow } from '#core/tables/t_guide';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import type { BaseGUIView } from '#ui/views/BaseGUIView';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** A step is done; the next one of its lesson, if there is any. */
    [LocalEventName.GuideDelete]: [next: GuideRow | undefined];
  }
}

/** Functions of the tutorial that the interface calls; its family sets them. */
export const guide = {
  /** A tutorial step is waiting for the player. */
  isRunning: (): boolean => false,
  /** A lesson is on the screen, and only what it points at can be pressed. */
  isPointing: (): boolean => false,
  /** Whether a plot or lesson is waiting for the player, so that offers must come later. */
  isLeading: (): boolean => false,
  /** Lets developers try a guide; 0 ends it. */
  jump(_guideId: number): void {},
  /** Called when a view has opened, so that the tutorial can find controls in it. */
  viewOpened(_view: BaseGUIView): void {},
  /** Called for each new list item; returns whether the tutorial uses controls of its class. */
  registerGuide: (_item: ListRenderer): boolean => false,
};
