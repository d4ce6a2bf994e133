import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { GObject } from '#engine/interface/GObject';
import type { Identity } from '#net/Identity';
import type { SMiniPlayer } from '#protocol/cards';

/** Lets a press on a face open the card of the player it belongs to at that moment. */
export function opensCard(part: GObject, who: () => Identity | SMiniPlayer | null | undefined): void {
  part.on('click', part, () => Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, who()));
}
