import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CommonViewPlayerOtherInfo]: [who: Identity | SMiniPlayer | null | undefined];
  }
}
enum Entity {
  Player = 1,
  Hidden = 3,
}

/** Turns wishes of any feature into the shared windows. */
export class CommonController extends BaseController {
  override addListenerOnInit(): void {
    const open = (event: number, panel: PanelType, data: (...given: never[]) => unknown): void => {
      Dispatcher.on(event, this, (...given: unknown[]) =>
        ViewManager.showView(ModuleType.Common, panel, data(...(given as never[])) as never),
      );
    };
    Dispatcher.on(LocalEventName.CommonViewPlayerOtherInfo, this, this.showPlayer);
    open(LocalEventName.CommonViewPlayerOtherZone, PanelType.PlayerOtherZoneWindow, (entityId) => entityId);
    open(LocalEventName.CommonViewHero, PanelType.PlayerHeroWindow, (entityId, roleId) => ({ entityId, roleId }));
    open(LocalEventName.CommonItemGet, PanelType.ItemGetWindow, (item) => item);
  }

  /** Some rankings hide who somebody is, others list the image of a player. */
  private showPlayer(who: Identity | SMiniPlayer | null | undefined): void {
    const id = who instanceof SMiniPlayer ? who.entityId : who;
    if (!id?.id) return;
    if (id.type === Entity.Hidden) {
      notices.roll(Lang.get('神秘人太高冷，不给查看'));
      return;
    }
    const player = new Identity(Entity.Player, id.proxy, id.server, id.id);
    const shown = who instanceof SMiniPlayer ? record(SMiniPlayer, { ...who, entityId: player }) : player;
    ViewManager.showView(ModuleType.Common, PanelType.PlayerOtherWindow, shown);
  }
}
