import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { GObject } from '#engine/interface/GObject';
import type { Identity } from '#net/Identity';
import type { SMiniPlayer } from '#protocol/cards';

/** A press on a face opens the card of whoever it belongs to then; the face of nobody opens none. */
export function opensCard(part: GObject, who: () => Identity | SMiniPlayer | null | undefined): void {
  part.on('click', part, () => Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, who()));
}
