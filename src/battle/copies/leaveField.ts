import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { isComing } from '#ui/packages/coming';
import { ViewManager } from '#ui/ViewManager';
import { approached, onceMoved } from '#ui/way';

/** Leads from the field of a battle that is over to the march or home, unless another screen is open or comes. */
export function leaveField(): void {
  // nothing else closes the screen of a battle that doesn't come
  ViewManager.hideView(ModuleType.Copy);
  if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
  else findPlace();
}
function findPlace(): void {
  if (isComing()) onceMoved(findPlace);
  else if (!ViewManager.isOpenOneIndexView() && !approached()) ViewManager.showView(ModuleType.Home);
}
