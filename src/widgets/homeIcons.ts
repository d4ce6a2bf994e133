import { Dispatcher, type EventType } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import type { GButton } from '#ui/parts/GButton';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { IconResId } from './IconResId';

/** An icon in a bar of the home screen. */
export interface HomeBaseIcon {
  iconId: IconResId;
  button: GButton;
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.HomeAddIcon]: [id: IconResId];
    [LocalEventName.HomeRemoveIcon]: [id: IconResId];
    [LocalEventName.HomeClickIcon]: [icon: HomeBaseIcon];
  }
}

const ALWAYS: EventType[] = [
  NetEventName.ActiveTemplateListSets,
  NetEventName.AddActivity,
  NetEventName.DelActivity,
  NetEventName.PlayerLevelUpdate,
  LocalEventName.DateUpdate,
  LocalEventName.HomeIconInitComplete,
];
/**
 * Shows an icon on the home screen while the screen behind it is open. It is checked again after changes of activities,
 * level or day, and after `events`.
 */
export function checkShowIcon(
  module: ModuleType,
  id: IconResId,
  events: readonly EventType[] = [],
  panel?: PanelType,
): void {
  const judge = (): void => {
    const isOpen = ModuleUtil.isModuleOpen(module, panel, false);
    Dispatcher.raise(isOpen ? LocalEventName.HomeAddIcon : LocalEventName.HomeRemoveIcon, id);
  };
  for (const event of [...ALWAYS, ...events]) Dispatcher.on(event, judge, judge);
}
