/*
 * Turns events into windows of the Common module, so whoever raises one needs no knowledge of the
 * panel that answers. Requests for zones, heroes and items go straight to `ViewManager`, while a
 * request for a player passes through `showPlayer`, which may drop or refuse it and settles the id
 * first.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import type { ItemData } from '#rules/items/ItemData';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { keepSpareItems } from './cells/spareItems';

/**
 * Merged into the dispatcher's own interface, so that listeners and callers of these events are
 * checked against the same arguments.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CommonViewPlayerOtherInfo]: [who: Identity | SMiniPlayer | null | undefined];
    [LocalEventName.CommonViewPlayerOtherZone]: [who: Identity];
    [LocalEventName.CommonItemGet]: [item: ItemData];
  }
}
enum Entity {
  Player = 1,
  Hidden = 3,
}

/** Opens the shared windows when features raise their events. */
export class CommonController extends BaseController {
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.CommonViewPlayerOtherInfo, this, this.showPlayer);
    Dispatcher.on(LocalEventName.CommonViewPlayerOtherZone, this, (who) =>
      ViewManager.showView(ModuleType.Common, PanelType.PlayerOtherZoneWindow, who),
    );
    Dispatcher.on(LocalEventName.CommonViewHero, this, (entityId, roleId) =>
      ViewManager.showView(ModuleType.Common, PanelType.PlayerHeroWindow, { entityId, roleId }),
    );
    Dispatcher.on(LocalEventName.CommonItemGet, this, (item) =>
      ViewManager.showView(ModuleType.Common, PanelType.ItemGetWindow, item),
    );
  }
  override onHomeInitComplete(): void {
    keepSpareItems();
  }

  /** Some rankings hide who somebody is; others list copies of players. */
  private showPlayer(who: Identity | SMiniPlayer | null | undefined): void {
    // From here on a card and a bare id are treated alike. A missing one, or one whose id is 0, is
    // dropped silently.
    const id = who instanceof SMiniPlayer ? who.entityId : who;
    if (!id?.id) return;
    // Must come before the id is rebuilt, since that sets the type to `Player` and the 3 would be
    // lost.
    if (id.type === Entity.Hidden) {
      notices.roll(Lang.get('神秘人太高冷，不给查看'));
      return;
    }
    // A copy's id, say of type 2, becomes type 1 with the same id, server and proxy.
    const player = EntityUtils.createEntityId2(id.id, Entity.Player, id.server, id.proxy);
    // A card goes on as a new record with the settled id, so the sender's card keeps its own.
    const shown = who instanceof SMiniPlayer ? record(SMiniPlayer, { ...who, entityId: player }) : player;
    ViewManager.showView(ModuleType.Common, PanelType.PlayerOtherWindow, shown);
  }
}
