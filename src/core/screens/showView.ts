import { Dispatcher } from '../events/Dispatcher';
import { LocalEventName } from '../events/LocalEventName';
import type { ModuleType } from './ModuleType';
import type { PanelType } from './PanelType';

/** Asks for a screen from below the interface, where its views are unknown. Whoever is responsible for it opens it. */
export function showView(module: ModuleType, panel: PanelType | null, data: object): void {
  Dispatcher.raise(LocalEventName.ModuleShow, module, panel, data);
}
