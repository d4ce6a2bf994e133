import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewManager } from '#ui/ViewManager';

/** Leads from the field of a battle that is over to the march or home, unless a screen is open already. */
export function leaveField(): void {
  // nothing else closes the screen of a battle that doesn't come
  ViewManager.hideView(ModuleType.Copy);
  if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
  else if (!ViewManager.isOpenOneIndexView()) ViewManager.showView(ModuleType.Home);
}
