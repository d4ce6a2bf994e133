import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewManager } from '#ui/ViewManager';
import { isComing, onceMoved } from '#ui/way';
import { approached } from '../approach';

/** Leads from the field of a battle that is over to the march or home, unless another screen is open or comes. */
export function leaveField(): void {
  // nothing else closes the screen of a battle that doesn't come
  ViewManager.hideView(ModuleType.Copy);
  if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
  else findPlace();
}
/** Leads home whoever stands nowhere. */
function findPlace(): void {
  // whoever goes to another field comes there, or is led back from it
  if (approached()) return;
  if (isComing()) onceMoved(findPlace);
  else if (!ViewManager.isOpenOneIndexView()) ViewManager.showView(ModuleType.Home);
}
