import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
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
  type SPlayerBagItemList,
  type SPlayerBagItemOperList,
  type SPlayerMoneyList,
  type SPlayerMoneyOperList,
} from '#protocol/bag';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { BagKey } from '#rules/items/PackCache';
import type { Money } from '#rules/player/Money';
import type { Controller } from '#ui/controllers/Controller';
import { ViewManager } from '#ui/ViewManager';
import { MoneySubscriber, PackSubscriber } from '#widgets/subscribers';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.MoneyInited]: [money: Money];
  }
}

enum Oper {
  Add = 1,
  Remove = 2,
  Set = 3,
}
/** How gains are shown. */
enum Source {
  Window = 0,
  Nothing = 1,
  Toasts = 2,
  RedPacket = 3,
}
/** Actions whose gains have a screen of their own. */
const SILENT = [3, 1313];
/** Gains within this time share one window. */
const GATHER = 300;
/** Red dots look at full lists once the start has calmed down. */
const CALM = 10_000;

type Gains = Map<number, number>;
const add = (gains: Gains, id: number, count: number): void => void gains.set(id, (gains.get(id) ?? 0) + count);

/** Takes over what the server tells about bags and balances, and shows what the player gained. */
export class PackMsgHandler {
  private gathered: Gains = new Map();
  private isInDelay = false;

  constructor(controller: Controller) {
    const { pack } = Cache;
    controller.addMsg(CMD_SEND_PLAYER_BAG_LIST, ({ bags }) => {
      for (const bag of bags) pack.getPack(bag.type)?.updateBagInfo(bag);
    });
    controller.addMsg(CMD_UPDATE_PLAYER_BAG, (bag) => pack.getPack(bag.type)?.updateBagInfo(bag));
    controller.addMsg(CMD_SEND_PLAYER_BAG_ITEM_LIST, (list) => this.receiveBagItemList(list));
    controller.addMsg(CMD_PLAYER_BAG_ITEM_OPER_LIST, (list) => this.bagItemOper(list));
    controller.addMsg(CMD_SEND_PLAYER_MONEY_LIST, (list) => this.receiveMonyList(list));
    controller.addMsg(CMD_PLAYER_MONEY_OPER_LIST, (list) => this.moneyOper(list));
  }

  private receiveBagItemList({ bagType, items }: SPlayerBagItemList): void {
    Cache.pack.getPack(bagType)?.setbag(items);
    Dispatcher.event(NetEventName.PackInited);
    timer.once(CALM, items, () => PackSubscriber.dealwith(items.map((item) => new ItemData(item))));
  }

  private bagItemOper({ opers, updateCode, source }: SPlayerBagItemOperList): void {
    const touched = new Set<number>();
    const changes = new Map<string, { item: ItemData; count: number; oper: Oper }>();
    for (const { operType, operNum, item: stack } of opers) {
      touched.add(stack.bagType);
      const bag = Cache.pack.getPack(stack.bagType);
      if (!bag) continue;
      const item = new ItemData(stack);
      if (operNum) {
        const key = `${stack.itemId}_${operType}`;
        const change = changes.get(key) ?? { item, count: 0, oper: operType };
        change.count += operNum;
        changes.set(key, change);
      }
      if (operType === Oper.Add) bag.addItem(item);
      else if (operType === Oper.Remove) bag.removeItem(item);
      else if (operType === Oper.Set) bag.updateItem(item);
    }
    for (const key of [...touched].sort((a, b) => a - b)) this.tellBag(key);

    const gains: Gains = new Map();
    // a piece that only moves from bag to bag is no gain
    for (const { item, count, oper } of changes.values()) add(gains, item.id, oper === Oper.Remove ? -count : count);
    this.showTips(gains, updateCode, source);
    PackSubscriber.dealwith([...changes.values()].map(({ item }) => item));
  }
  private tellBag(key: number): void {
    if (key === BagKey.items) Dispatcher.event(NetEventName.PackItemsUpdate);
    else if (key === BagKey.storehouse) Dispatcher.event(NetEventName.PackStorehouseUpdate);
    else if (key >= BagKey.heroGodEquip) Dispatcher.event(NetEventName.PackHeroGodEquipUpdate);
    else if (key >= BagKey.heroEquip) Dispatcher.event(NetEventName.PackRoleEquipUpdate);
  }

  private receiveMonyList({ moneys }: SPlayerMoneyList): void {
    const { money } = Cache.role;
    money.sMoney = moneys;
    Dispatcher.raise(NetEventName.MoneyInited, money);
    timer.once(CALM, moneys, () => MoneySubscriber.dealwith(Object.keys(moneys).map(Number)));
  }
  private moneyOper({ opers, updateCode, source }: SPlayerMoneyOperList): void {
    const { money } = Cache.role;
    money.sMoney ??= {};
    const changed: number[] = [];
    const gains: Gains = new Map();
    for (const { operType, operNum, moneyId } of opers) {
      const before = money.getMoney(moneyId);
      const after = operType === Oper.Set ? operNum : operType === Oper.Add ? before + operNum : before - operNum;
      money.sMoney[moneyId] = after;
      changed.push(moneyId);
      if (after <= before) continue;
      add(gains, moneyId, after - before);
      const name = ItemConfig.getCfg(moneyId)?.name;
      if (source === Source.Toasts && name)
        notices.roll(`<font color='${Color.Color_12}'>${name} +${after - before}</font>`);
    }
    if (source !== Source.Toasts) this.showTips(gains, updateCode, source);
    MoneySubscriber.dealwith(changed);
    Dispatcher.event(NetEventName.MoneyUpdate);
  }

  private showTips(gains: Gains, updateCode: number, source: Source): void {
    if (source === Source.Window) {
      if (SILENT.includes(updateCode) || !gains.size) return;
      for (const [id, count] of gains) add(this.gathered, id, count);
      if (this.isInDelay) return;
      this.isInDelay = true;
      timer.once(GATHER, this, this.doShowTip);
    } else if (source === Source.Toasts || source === Source.RedPacket) {
      const before = Lang.get(source === Source.Toasts ? '获得' : '成功领取红包，获得');
      for (const item of itemsOf(gains)) notices.roll(`${before}${item.getName(true)}*${item.itemAmount}`);
    }
  }
  private doShowTip(): void {
    const items = itemsOf(this.gathered);
    this.gathered = new Map();
    this.isInDelay = false;
    if (items.length) ViewManager.showView(ModuleType.Pack, PanelType.PackGetItemsWindow, { items });
  }
}

const itemsOf = (gains: Gains): ItemData[] =>
  [...gains]
    .filter(([, count]) => count > 0)
    .sort(([a], [b]) => a - b)
    .map(([id, count]) => new ItemData(id, count));
