/*
 * Keeps the cached warship state in step with the server and ties the warship red dot to it.
 * Incoming ship info replaces the cached info before the update event goes out, so listeners that
 * read the Cache find the new state. A second controller closes the robots' window when a copy is
 * left.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CMD_ZHAN_JIAN_BLESS_INC, CMD_ZHAN_JIAN_INFO } from '#protocol/warship';
import { MoneyId } from '#rules/player/MoneyId';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';

const REFINING_MONEY = 110150001;

export class ZhanJianController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.ZhanJianRed]: [
      { caller: Cache.zhanjian, judge: Cache.zhanjian.isRed },
      [NetEventName.ZhanJianInfoUpdate, NetEventName.PackItemsUpdate, LocalEventName.MissionStatusUpdate],
    ],
  };
  override addRedOnInit(): void {
    // Money is not among the events of `redRegList`, so a change of coins or of the refining money
    // reaches the dot only through this subscription.
    RedTipManager.instance.subscribeMoneyUpdate(RedTip.ZhanJianRed, [MoneyId.coin, REFINING_MONEY]);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_ZHAN_JIAN_INFO, (info) => {
      Cache.zhanjian.zhanjianInfo = info;
      Dispatcher.raise(NetEventName.ZhanJianInfoUpdate);
    });
    // Only stored: unlike the ship info above, this raises no event, so a view sees the new
    // blessing when it next reads the Cache.
    this.addMsg(CMD_ZHAN_JIAN_BLESS_INC, (info) => {
      Cache.zhanjian.zhanjianBlessInfo = info;
    });
  }
}

/** The window of robots ends with any battle. */
export class ZhanJianFightController extends BaseController {
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.ExitCopy, this, () =>
      ViewManager.hideView(ModuleType.ZhanJianFight, PanelType.ZhanJianFightWindow),
    );
  }
}
