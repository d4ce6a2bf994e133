/*
 * Turns server messages about bags and money into changes of the cache, then shows the gains and
 * tells the subscribers. Messages with whole lists are applied at once, but their subscribers hear
 * of them only after a delay; lists of operations reach the subscribers without one. In each case
 * the cache is changed before anyone is told, so whoever looks into it then finds the new state.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_PLAYER_BAG_ITEM_OPER_LIST,
  CMD_PLAYER_MONEY_OPER_LIST,
  CMD_SEND_PLAYER_BAG_ITEM_LIST,
  CMD_SEND_PLAYER_BAG_LIST,
  CMD_SEND_PLAYER_MONEY_LIST,
  CMD_UPDATE_PLAYER_BAG,
  type SPlayerBag,
  type SPlayerBagItemList,
  type SPlayerBagItemOperList,
  type SPlayerMoneyList,
  type SPlayerMoneyOperList,
} from '#protocol/bag';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { Oper } from '#rules/items/Oper';
import type { Controller } from '#ui/controllers/Controller';
import { addGain, type Gains, itemsOf, showGains } from '#widgets/gains';
import { MoneySubscriber, PackSubscriber } from '#widgets/subscribers';

/** How gains are shown. */
enum Source {
  /**
   * These numbers arrive from the server in `source`, so an entry can't be renumbered here alone.
   */
  Window = 0,
  Nothing = 1,
  Toasts = 2,
  RedPacket = 3,
}
/** Actions whose own screen shows what was gained. */
const SILENT = [3, 1313];
/** For so many milliseconds after login, red dots aren't recomputed for each change of the bag. */
const CALM = 10_000;

/** Applies the server's changes of bags and balances, and shows what the player gained. */
export class PackMsgHandler {
  constructor(controller: Controller) {
    // updatePlayerBag is passed on without being bound, here and on the next line, so it must not
    // use `this`.
    controller.addMsg(CMD_SEND_PLAYER_BAG_LIST, ({ bags }) => bags.forEach(this.updatePlayerBag));
    controller.addMsg(CMD_UPDATE_PLAYER_BAG, this.updatePlayerBag);
    controller.addMsg(CMD_SEND_PLAYER_BAG_ITEM_LIST, (list) => this.receiveBagItemList(list));
    controller.addMsg(CMD_PLAYER_BAG_ITEM_OPER_LIST, (list) => this.bagItemOper(list));
    controller.addMsg(CMD_SEND_PLAYER_MONEY_LIST, (list) => this.receiveMonyList(list));
    controller.addMsg(CMD_PLAYER_MONEY_OPER_LIST, (list) => this.moneyOper(list));
  }

  private updatePlayerBag(bag: SPlayerBag): void {
    // A bag type that has no cache is skipped.
    Cache.pack.getPack(bag.type)?.updateBagInfo(bag);
  }
  private receiveBagItemList({ bagType, items }: SPlayerBagItemList): void {
    Cache.pack.getPack(bagType)?.setbag(items);
    // The event goes out at once; only the subscribers below wait.
    Dispatcher.event(NetEventName.PackInited);
    timer.once(CALM, items, () => PackSubscriber.dealwith(items.map((item) => new ItemData(item))));
  }

  /**
   * Amounts are summed by item id over the whole list: -1 for leaving a hero and +1 for entering
   * the bag come to 0, and no toast follows. An operation with operNum 0 adds nothing to the
   * gains, but its item is still reported to the subscribers.
   */
  private bagItemOper({ opers, updateCode, source }: SPlayerBagItemOperList): void {
    const { pack } = Cache;
    pack.change(opers);
    // Operations on bag types without a cache count neither as gains nor as news.
    const changes = opers.filter(({ item }) => pack.getPack(item.bagType));
    const gains: Gains = new Map();
    // a piece that only moves from one bag to another is no gain
    for (const { item, operType, operNum } of changes)
      if (operNum) addGain(gains, item.itemId, operType === Oper.Remove ? -operNum : operNum);
    this.showTips(gains, updateCode, source);
    PackSubscriber.dealwith(changes.map(({ item }) => new ItemData(item)));
  }

  private receiveMonyList({ moneys }: SPlayerMoneyList): void {
    Cache.role.money.reset(moneys);
    timer.once(CALM, moneys, () => MoneySubscriber.dealwith(moneys));
  }
  private moneyOper({ opers, updateCode, source }: SPlayerMoneyOperList): void {
    const gains: Gains = new Map();
    // The operations are applied by this call, which returns an id and an amount for each gain, in
    // the order of the list. Spending changes the balance but isn't among the pairs.
    for (const [id, gain] of Cache.role.money.change(opers)) {
      addGain(gains, id, gain);
      const name = ItemConfig.getCfg(id)?.name;
      if (source === Source.Toasts && name) notices.roll(`<font color='${Color.Color_12}'>${name} +${gain}</font>`);
    }
    // Toasts were already rolled in the loop, one for each gain; calling showTips for them too
    // would tell everything twice. The other sources show the sums.
    if (source !== Source.Toasts) this.showTips(gains, updateCode, source);
    const { money } = Cache.role;
    // Keys are unique, so several operations on one currency leave a single entry, and it holds
    // the final balance, not the gain.
    MoneySubscriber.dealwith(Object.fromEntries(opers.map(({ moneyId }) => [moneyId, money.getMoney(moneyId)])));
    Dispatcher.event(NetEventName.MoneyUpdate);
  }

  /**
   * Source.Nothing matches neither branch and shows nothing. The list of silent actions holds back
   * only the window; toasts appear whatever the updateCode is.
   */
  private showTips(gains: Gains, updateCode: number, source: Source): void {
    if (source === Source.Window) {
      // Without gains no window opens, so a list that only moves things doesn't bring up an empty
      // one.
      if (!SILENT.includes(updateCode) && gains.size) showGains(gains);
    } else if (source === Source.Toasts || source === Source.RedPacket) {
      const before = Lang.get(source === Source.Toasts ? '获得' : '成功领取红包，获得');
      for (const item of itemsOf(gains)) notices.roll(`${before}${item.getName(true)}*${item.itemAmount}`);
    }
  }
}
