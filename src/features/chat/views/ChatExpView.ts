/*
 * Lets the player pick expressions and items, and hands each choice to the chat input as text plus
 * an entry that says what the text stands for. A table of tabs ties each tab to its list and to a
 * function that fetches the content anew when the tab is opened. The view doesn't know the input:
 * choices go through addToInput. Whether the picker is open is kept in the chat cache, where the
 * panel with the input reads it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { ChatConfig } from '#rules/chat/ChatConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import type { ChatPanelCommonUI, ChatExpTabCell as TabFields } from '#ui/fields/Chat';
import { ListRenderer } from '#ui/parts/ListRenderer';
import type { BaseItem } from '#widgets/cells/BaseItem';
import { ChatExtItem } from '#widgets/chat/expressions';
import { addToInput } from '#widgets/chat/markup';

interface Tab {
  text: string;
  picture: string;
  list: 'expList' | 'vipList' | 'itemList' | 'equipList';
  /**
   * A function and not a value, since the pack changes between two openings.
   */
  content: () => readonly unknown[];
}
const itemsOf = (type: number): ItemData[] => Cache.pack.itemPack.getItemsByType(type);
const TABS: Tab[] = [
  { text: '表情', picture: 'exp', list: 'expList', content: () => ChatConfig.getExp() },
  { text: 'vip', picture: 'vip', list: 'vipList', content: () => ChatConfig.getExp(true) },
  { text: '道具', picture: 'item', list: 'itemList', content: () => itemsOf(ItemType.Prop) },
  {
    text: '装备',
    picture: 'equip',
    list: 'equipList',
    // Highest colour first, and within a colour the highest id: colour 5 with id 10 comes before
    // colour 4 with id 99.
    content: () => itemsOf(ItemType.Equipment).sort((a, b) => b.color - a.color || b.itemId - a.itemId),
  },
];

export class ChatExpTabCell extends ListRenderer<Tab, TabFields> {
  override setData(tab: Tab): void {
    super.setData(tab);
    this.title = Lang.get(tab.text);
    this.view.commonImg.url = URLManager.getImgUrl(`${tab.picture}.png`, PackNameEnum.Chat);
    this.view.selectImg.url = URLManager.getImgUrl(`${tab.picture}s.png`, PackNameEnum.Chat);
  }
}
export class ChatExpCell extends ChatExtItem {}

/** Picker for expressions and items to put into a message. */
export class ChatExpView {
  constructor(private readonly view: ChatPanelCommonUI['expgrop']) {
    for (const list of [view.expList, view.vipList]) {
      list.on('clickItem', this, () => {
        const text = `#${list.selectedData as string}`;
        // The entry repeats the inserted text as str, because the panel drops entries whose str is
        // no longer found in the input.
        addToInput(text, { str: text, type: 'EXP', value: null });
      });
    }
    for (const list of [view.itemList, view.equipList]) {
      list.on('clickItem', this, () => {
        const { name, itemAmount, itemId } = list.selectedData as ItemData;
        // An item called Sword with id 17 and amount 3 is written as {Sword,3}, while its entry
        // carries the value 17,3.
        const str = `{${name},${itemAmount}}`;
        addToInput(str, { str, type: 'ITEM', value: `${itemId},${itemAmount}` });
      });
    }
    view.expTabList.data = TABS;
    view.expTabList.on('clickItem', this, () => this.open(view.expTabList.selectedData as Tab));
    view.expTabList.selectedIndex = 0;
  }
  /**
   * Fills the chosen list and empties the other three, so hidden lists hold no cells.
   */
  private open({ list, content }: Tab): void {
    for (const each of TABS) {
      const shown = this.view[each.list];
      shown.visible = each.list === list;
      shown.data = each.list === list ? content() : [];
      // Each tab has its own function, so comparing it finds the opened tab; the cells exist only
      // after data was set.
      if (each.content !== content) continue;
      // here a press inserts the item and opens no tool-tip
      for (const item of shown.children) (item as BaseItem).enableToolTip = false;
    }
  }

  show(): void {
    // Must be paired with hide: the flag in the cache and the listener on the stage outlive this
    // view's visibility.
    this.view.visible = true;
    Cache.chat.isOpenExp = true;
    stage.on('press', this, this.onRelease);
  }
  hide(): void {
    this.view.visible = false;
    Cache.chat.isOpenExp = false;
    stage.off('press', this, this.onRelease);
  }
  private onRelease({ stageX, stageY }: PointerEvent2D): void {
    const { x, y } = this.view.globalToLocal(stageX, stageY);
    // The press is converted to the picker's own coordinates; a point exactly on the border still
    // counts as inside.
    if (x < 0 || y < 0 || x > this.view.width || y > this.view.height) this.hide();
  }
}
