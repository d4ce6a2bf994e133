/*
 * Tells the player that a floor was settled without a battle; challenge() opens it in place of the
 * fight. Hiding it raises an event, which lets other code wait until the player has seen the
 * message.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TrialTowerSkipWindow as Fields } from '#ui/fields/TrialTower';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Says that a floor was passed without a battle. */
export class TrialTowerSkipWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TrialTower, 'TrialTowerSkipWindow');
  }
  override initOptUI(): void {
    this.loadBg('skipBg.png', 'skipBg');
    this.closeAnywhere();
  }
  override onHide(): void {
    super.onHide();
    // Raised on every hide, however the window was closed, and after the base class has done its
    // part.
    Dispatcher.event(LocalEventName.TrailTowerSkipClose);
  }
}
