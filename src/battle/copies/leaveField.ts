import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { isComing } from '#ui/packages/coming';
import { ViewManager } from '#ui/ViewManager';
import { approached } from '../approach';

/** Milliseconds between two checks whether the screen has come to which the player goes. */
export const LOOK = 500;

/** Leads from the field of a battle that is over to the march or home, unless another screen is open or comes. */
export function leaveField(): void {
  // nothing else closes the screen of a battle that doesn't come
  ViewManager.hideView(ModuleType.Copy);
  if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
  else findPlace();
}
function findPlace(): void {
  if (isComing()) timer.once(LOOK, leaveField, findPlace);
  else if (!ViewManager.isOpenOneIndexView() && !approached()) ViewManager.showView(ModuleType.Home);
}
