/*
 * Passes the prophet's server messages on to its cache and tells the views by local events. A
 * waiting proposal is stored, and a message about the new hero clears it again. It also lists the
 * events after which the red dot is judged anew.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetEventName } from '#net/NetEventName';
import { CMD_FIRST_SUMMON, CMD_HERO_CONVERT_INFO, CMD_NEW_HERO_INFO } from '#protocol/prophet';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';

export class ProphePalaceController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.PropheNew]: [
      { caller: Cache.prophe, judge: Cache.prophe.isRedTip },
      [LocalEventName.heroConvertSuccsee, NetEventName.PackStorehouseUpdate, NetEventName.PackItemsUpdate],
    ],
  };

  override initServer(): void {
    this.addQueryMsg(CMD_FIRST_SUMMON, ({ value }) => {
      Cache.prophe.isFirst = value;
    });
    this.addQueryMsg(CMD_HERO_CONVERT_INFO, (info) => {
      // Empty info means that no proposal waits, so no result is announced.
      if (!info) return;
      // Marked as old, since this answer to a query brings one made before.
      Cache.prophe.setProposal(info, true);
      Dispatcher.event(LocalEventName.heroConvertResult);
    });
    this.addMsg(CMD_NEW_HERO_INFO, () => {
      Cache.prophe.setProposal();
      Dispatcher.event(LocalEventName.heroConvertSuccsee);
    });
  }
}
