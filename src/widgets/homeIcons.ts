import { Dispatcher, type EventType } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetEventName } from '#net/NetEventName';
import type { IconResId } from './IconResId';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.HomeAddIcon]: [id: IconResId];
    [LocalEventName.HomeRemoveIcon]: [id: IconResId];
    [LocalEventName.HomeClickIcon]: [id: IconResId];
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
 * Shows an icon on the home screen while a condition is true. It is checked again after changes of activities, level or
 * day, and after `events`.
 */
export function showIconWhile(id: IconResId, isOpen: () => boolean, events: readonly EventType[] = []): void {
  const judge = (): void => Dispatcher.raise(isOpen() ? LocalEventName.HomeAddIcon : LocalEventName.HomeRemoveIcon, id);
  for (const event of [...ALWAYS, ...events]) Dispatcher.on(event, judge, judge);
}
