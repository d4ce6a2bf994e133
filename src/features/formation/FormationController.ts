/*
 * Guards the opening of the formation screen and keeps Cache.formation in step with the server.
 * The list query replaces the stored arrangements as a whole, the update message changes them in
 * part, and both then tell listeners through FormationUpdate.
 */
import { isSent } from '#battle/copies/departure';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_ARRANGE_LIST, CMD_UPDATE_PLAYER_ARRANGE } from '#protocol/player';
import type { TPlayerArrange } from '#protocol/playerrows';
import type { FormationSelectInfo } from '#rules/formation/FormationSelectInfo';
import { BaseController, type ModuleData } from '#ui/controllers/BaseController';

export class FormationController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  /** Whoever presses again while his party is on its way isn't asked for it once more. */
  override show(data: (ModuleData & FormationSelectInfo) | null = null): void {
    // Opening is refused just when a handler waits for the save and that battle is already sent; a
    // call without data goes through.
    if (!data?.afterSaveHandler || !isSent(data.copyCfg?.type)) super.show(data);
  }

  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_ARRANGE_LIST, (list) => {
      if (list) Cache.formation.arranges = list.arrangeList as TPlayerArrange[];
      Dispatcher.event(NetEventName.FormationUpdate);
    });
    this.addMsg(CMD_UPDATE_PLAYER_ARRANGE, (update) => {
      if (update) Cache.formation.updateArrange(update);
      // The battle kind goes along here, unlike in the event after the list query, which names
      // none.
      Dispatcher.raise(NetEventName.FormationUpdate, update?.copyType);
    });
  }
}
