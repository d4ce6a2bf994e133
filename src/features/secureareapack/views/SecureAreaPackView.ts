/*
 * Shows the guild's warehouse: the batches of the chosen kind, the log of gifts and exchanges, and
 * the player's money. On opening, the view draws what the cache holds and asks the server for the
 * present contents. Later updates come as events, which redraw the batches and the log together,
 * since a donation or an exchange changes both. A press on a batch opens the window for buying
 * from it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ClockManager } from '#core/time/ClockManager';
import { Color } from '#core/values/Color';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildItem, SGuildItemRecord } from '#protocol/guild';
import { COURAGE, StoreDeed, termsOf } from '#rules/guild/guildStore';
import { ItemData } from '#rules/items/ItemData';
import type {
  EquipItemCell as BatchFields,
  SecureAreaPackView as Fields,
  RecordCell as LineFields,
} from '#ui/fields/SecureAreaCopy';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { KINDS } from '../SecureAreaPackCache';
import { sumsOf } from './sumsOf';

/**
 * The spaces widen the labels on the tabs. The text is also the key given to Lang.get, so changing
 * a space changes the key.
 */
const NAMES: Record<number, string> = { 2: '装   备', 3: '物   品', 4: '碎   片', [-1]: '特   殊' };

export class SecureAreaPackBtnCell extends ListRenderer<number> {
  override setData(kind: number): void {
    super.setData(kind);
    this.title = Lang.get(NAMES[kind]);
  }
}

/** A batch of an item. */
export class EquipItemCell extends ListRenderer<SGuildItem, BatchFields> {
  override initOptUI(): void {
    this.view.baseItem.isStopBubble = true;
    this.view.baseItem.on('click', this, (event: PointerEvent2D) => {
      // A press on the icon is stopped here so that it does not also reach the cell, whose own
      // click opens the buying window.
      event.stopped = true;
    });
    this.onClick(this, () =>
      ViewManager.showView(ModuleType.SecureAreaPack, PanelType.SecureAreaPackBuyView, this.getData()!),
    );
  }
  override setData(batch: SGuildItem): void {
    super.setData(batch);
    // The cell may be set without a batch, and then there is nothing to draw.
    if (!batch) return;
    const { baseItem, priece, equipNum, limitTag } = this.view;
    const { sold, limitKind } = termsOf(batch.itemId);
    // Both times are in milliseconds and the tooltip gets whole seconds: with 90500 ms left it is
    // given 90.
    baseItem.toolTipOutTime = Math.floor((batch.effectDt - ClockManager.inst.nowMillisecond) / 1000);
    // Goods are sold in groups, so the icon shows the size of one group, not the size of the
    // batch.
    baseItem.itemData = new ItemData(batch.itemId, sold.size);
    priece.text = String(sold.worth);
    // Stock is counted in whole groups: a batch of 25 sold by 10 shows 2, and the remaining 5 are
    // not counted.
    equipNum.text = Lang.get('库存:') + Math.floor(batch.num / sold.size);
    limitTag.visible = !!limitKind;
  }
}

/** A line of the log: who gave or took what. */
export class RecordCell extends ListRenderer<SGuildItemRecord, LineFields> {
  override setData(move: SGuildItemRecord): void {
    super.setData(move);
    if (!move) return;
    const items = sumsOf(move).map((item) => HtmlUtil.color(`${item.name}x${item.itemAmount}`, Color.White));
    const deed = Lang.get(move.oper === StoreDeed.Donation ? '捐献 ' : '兑换 ');
    // The line is HTML because the items are coloured, so the player's name goes through toHtml
    // before it is joined in.
    this.view.txt_player.text = `${HtmlUtil.toHtml(move.playerName)}${deed}${items.join('')}`;
  }
}

/** The guild's warehouse. */
export class SecureAreaPackView extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.SecureAreaPack, PackNameEnum.SecureAreaCopy, 'SecureAreaPackView');
  }
  override initOptUI(): void {
    const { view } = this;
    view.loader_bg.url = URLManager.getImgUrl('moduleBg.jpg', PackNameEnum.Common);
    view.loader_bg2.url = URLManager.getImgUrl('secureAreaPackBg.png', PackNameEnum.SecureAreaCopy);
    view.list_tab.data = KINDS;
    view.list_tab.on('clickItem', this, this.list);
    // Returns a handler, so that the window opens at the press and not while the screen is being
    // set up.
    const open = (panel: PanelType) => () => ViewManager.showView(ModuleType.SecureAreaPack, panel);
    view.showMinute.on('click', this, open(PanelType.SecureAreaRecordView));
    view.btn_input.onClick(this, open(PanelType.SecureAddPackView));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.updateGuildPackItem, this, () => {
      this.list();
      this.showLog();
    });
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showMoney);
  }
  override updateAll(): void {
    this.view.list_tab.selectedIndex = 0;
    this.showLog();
    this.showMoney();
    // Asked last: the log and the money are drawn from the caches without waiting for the answer.
    GameProxy.secureArea.getGuildWarehouse();
  }
  private list(): void {
    const { list_tab, list_kindBatches, c_data } = this.view;
    // An index of -1, with no tab selected, is taken as the first tab.
    const batches = Cache.secureAreaPack.batchesOf(KINDS[Math.max(0, list_tab.selectedIndex)]!);
    c_data.selectedPage = batches.length ? 'list' : 'empty';
    list_kindBatches.data = batches;
  }
  private showLog(): void {
    const { recordList } = this.view;
    const { record } = Cache.secureAreaPack;
    recordList.setVirtualData(record);
    // New lines are appended to the log, so the end is the latest. An empty log has no last line
    // to scroll to.
    if (record.length) recordList.scrollToView(record.length - 1);
  }
  private showMoney(): void {
    this.view.moneyNum.text = String(Cache.role.money.getMoney(COURAGE));
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Guild);
  }
}
