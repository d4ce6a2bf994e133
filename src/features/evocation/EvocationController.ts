/*
 * Connects the summon feature to the server's data and to the red dots. Each answer to the summon
 * query goes into the evocation cache first, and only then is the home screen's dot refreshed, so
 * that it is judged by the new data. The dot table pairs a judge of the cache with the events
 * after which it is asked.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { CMD_GET_SUMMON_DATA } from '#protocol/summon';
import { BaseController } from '#ui/controllers/BaseController';
import { keepAsking } from '#ui/controllers/whenBack';
import { RedTip } from '#widgets/reddots/RedTip';
import { recallDrawn } from './drawn';

/** Summoning heroes. */
export class EvocationController extends BaseController {
  protected override readonly takesEmpty = false;
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.EvocationOne]: [
      { caller: Cache.evocation, judge: Cache.evocation.isOneHaveRed },
      [NetEventName.updateEvocationInfo, NetEventName.PackItemsUpdate],
    ],
    [RedTip.EvocationTen]: [
      { caller: Cache.evocation, judge: Cache.evocation.isTenHaveRed },
      [NetEventName.PackItemsUpdate],
    ],
  };

  override addListenerOnInit(): void {
    // recallDrawn returns at once when storage lists no heroes, so it may be asked again and
    // again.
    keepAsking(this, recallDrawn);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_GET_SUMMON_DATA, (data) => {
      Cache.evocation.hear('evocationInfo', data, NetEventName.updateEvocationInfo);
      Dispatcher.raise(LocalEventName.RedTipRefresh, ModuleType.Home);
    });
  }
}
