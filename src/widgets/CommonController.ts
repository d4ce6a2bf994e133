import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';

/** Turns wishes of any feature into the shared windows. */
export class CommonController extends BaseController {
  override addListenerOnInit(): void {
    const open = (event: number, panel: PanelType, data: (...given: never[]) => unknown): void => {
      Dispatcher.on(event, this, (...given: unknown[]) =>
        ViewManager.showView(ModuleType.Common, panel, data(...(given as never[])) as never),
      );
    };
    open(LocalEventName.CommonViewPlayerOtherInfo, PanelType.PlayerOtherWindow, (entityId) => entityId);
    open(LocalEventName.CommonViewPlayerOtherZone, PanelType.PlayerOtherZoneWindow, (entityId) => entityId);
    open(LocalEventName.CommonViewHero, PanelType.PlayerHeroWindow, (entityId, roleId) => ({ entityId, roleId }));
    open(LocalEventName.CommonItemGet, PanelType.ItemGetWindow, (item) => item);
  }
}
