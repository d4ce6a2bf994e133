/*
 * Sends a line-up to the server; once saved is called back, the caller's own done runs before
 * FormationUpdate goes out, so listeners meet whatever done has changed.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetProxy } from '#protocol/NetProxy';
import type { PositionMap } from '#rules/formation/FormationTeams';

export class FormationProxy {
  updateFormation(copyType: number, arrangeId: number, cells: PositionMap, done?: () => void): void {
    const saved = (): void => {
      done?.();
      Dispatcher.event(LocalEventName.FormationUpdate);
    };
    NetProxy.player.async_setArrange(this, saved, null, copyType, arrangeId, cells);
  }
}
