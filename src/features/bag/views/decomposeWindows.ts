/*
 * Takes fragments apart in two steps: one window filters them and picks a stack and an amount, the
 * other shows the yield and sends the request. The choice travels between them as the argument of
 * showView. Once the server has replied, the second window closes and a local event makes the
 * first rebuild its list and choose again at the same place.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type { PackDecomposeConfirmWindow as ConfirmFields, PackDecomposeWindow as Fields } from '#ui/fields/Pack';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { byColor, type PackDebrisItem } from './pages';

const AMOUNT = '#25703c';

/** Chooses fragments to take apart, and how many. */
export class PackDecomposeWindow extends BaseWindow<Fields> {
  /**
   * The filter in use; 0 lets fragments of every phyle through.
   */
  private phyle = 0;
  private chosen?: ItemData;
  constructor() {
    super(PackNameEnum.Pack, 'PackDecomposeWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.list_item.animateType = ListAnimation.ScaleIn;
    view.phyleList.setChangeHandler(this, (phyle) => {
      this.phyle = phyle;
      view.c_phyle.selectedIndex = phyle;
      this.showFragments();
    });
    view.list_item.on('clickItem', this, () => this.choose(view.list_item.selectedData as ItemData));
    view.btn_decompose.onClick(this, () => {
      const { chosen } = this;
      if (!chosen) notices.roll(Lang.get('请选择要分解的碎片'));
      else
        ViewManager.showView(ModuleType.Pack, PanelType.PackDecomposeConfirmWindow, {
          itemData: chosen,
          amount: view.numberInput.value,
        });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PackDecomposeSuccess, this, () => {
      const { list_item } = this.view;
      // The place is looked up before the list is rebuilt, and whatever stands there afterwards is
      // chosen. If the stack at place 3 is used up, the next one has moved up to 3. If it was the
      // last in the list, the place is empty and the choice is cleared.
      const place = (list_item.data as ItemData[]).findIndex(({ uid }) => uid === this.chosen?.uid);
      this.showFragments();
      this.choose((list_item.data as ItemData[])[place]);
    });
  }
  override updateAll(): void {
    this.phyle = 0;
    this.view.c_phyle.selectedIndex = 0;
    this.view.phyleList.view.list_phyleIcon.setSelectedIndex(0);
    // Cleared before the rows are drawn, because each row compares its uid with the chosen one.
    this.choose(undefined);
    this.showFragments();
  }
  private showFragments(): void {
    // The filter's digits need only occur in the fragment's own number, so one fragment can belong
    // to several filters: 23 shows under 2 as well as under 3.
    const fits = (item: ItemData): boolean =>
      ItemUtil.isDebris(item) && (!this.phyle || String(ItemUtil.getDebrisPhyle(item)).includes(String(this.phyle)));
    this.view.list_item.setVirtualData(Cache.pack.itemPack.getItemsByFun(fits).sort(byColor), (index, row) => {
      const cell = row as PackDebrisItem;
      const item = (this.view.list_item.data as ItemData[])[index]!;
      cell.itemIndex = index;
      cell.setData(item);
      cell.enabledToolTip = false;
      // Rows are reused for other items while scrolling, so the mark has to be set both ways, or
      // an old one would stay on.
      cell.view.c_select.selectedIndex = item.uid === this.chosen?.uid ? 1 : 0;
    });
    this.view.list_item.doAnimateShow();
  }
  /**
   * Makes the item the current choice, or clears it when there is none; the input is then grey,
   * untouchable and limited to 1. A new choice puts the amount back to 1, and the redraw moves the
   * mark to the right row.
   */
  private choose(item?: ItemData): void {
    const { numberInput, list_item } = this.view;
    this.chosen = item;
    numberInput.grayed = !item;
    numberInput.touchable = !!item;
    numberInput.max = item?.itemAmount ?? 1;
    numberInput.value = 1;
    list_item.redraw();
  }
}

export interface Decomposing {
  itemData: ItemData;
  amount: number;
}
/** Shows what the chosen fragments bring, and asks. */
export class PackDecomposeConfirmWindow extends BaseWindow<ConfirmFields> {
  private choice!: Decomposing;
  constructor() {
    super(PackNameEnum.Pack, 'PackDecomposeConfirmWindow');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, this.ask);
  }
  override updateAll(choice: Decomposing): void {
    this.choice = choice;
    const { itemData, amount } = choice;
    const name = `【${itemData.getName(true)}】`;
    // The text wraps the amount in c2 tags. They are replaced after Lang.get has filled in the
    // number, so the pattern catches the number itself, say 5, and colours it. Without a global
    // flag only the first pair is replaced.
    this.view.txt_tip.text = Lang.get('本次分解<c2>{0}</c2>个{1}可获得以下资源', amount, name).replace(
      /<c2>(.*?)<\/c2>/,
      (_, count: string) => HtmlUtil.addColor(count, AMOUNT),
    );
    // Sorts a copy, since sorting in place would reorder the item's own array. The parts are given
    // per fragment: a part of 3 with an amount of 20 shows 60.
    this.view.list_item.data = [...itemData.decomposes]
      .sort(byColor)
      .map((part) => new ItemData(part.id, part.itemAmount * amount));
  }
  private ask(): void {
    const { itemData } = this.choice;
    // Compares the owned stack, not the amount being taken apart. With 30 owned and 50 needed for
    // a whole there is no question; with 50 or more there is, even if only one fragment is to go.
    if (itemData.itemAmount < itemData.effectEx) {
      this.decompose();
      return;
    }
    const alertStr = Lang.get('本次献祭的碎片满足召唤英雄要求，献祭后可能会失去召唤的机会，是否继续？');
    ask({ alertStr, lefttime: 3 }, () => this.decompose());
  }
  private decompose(): void {
    const { itemData, amount } = this.choice;
    // Keyed by uid, whereas a sale of props counts by item id. Closing and the event wait for the
    // reply, so the other window does not refresh too early.
    GameProxy.shopProxy.resycle({ [itemData.uid]: amount }, () => {
      this.close();
      Dispatcher.event(LocalEventName.PackDecomposeSuccess);
      AudioManager.playUISound('pack_compose');
    });
  }
}
