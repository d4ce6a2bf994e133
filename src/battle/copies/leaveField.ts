import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewManager } from '#ui/ViewManager';

/** Leads from the field of a battle that is over to the march or home, unless a screen is open already. */
export function leaveField(): void {
  if (ViewManager.isShow(ModuleType.Handup)) Dispatcher.raise(LocalEventName.EnterHandUp, true);
  else if (!ViewManager.isOpenOneIndexView()) ViewManager.showView(ModuleType.Home);
}
