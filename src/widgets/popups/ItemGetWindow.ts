/*
 * Lists the sources of an item, or of heroes, as rows with a button that leads there. Both windows
 * turn a string of source ids into list data and then fit their height to the list. Each row looks
 * up its own id in the config, so the windows pass on plain numbers.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { readNumbers } from '#core/config/lists';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import type {
  ItemGetWindow as Fields,
  HeroGetWindow as HeroFields,
  ItemGetItem as ItemFields,
} from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fitToList } from '#ui/views/fitToList';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Limits of the height of the list of sources. */
const MOST = 602;
const LEAST = 194;
/** Height of the label of sources that have one. */
const LABELLED = 14;

/** One place where an item can be had. */
export class ItemGetItem extends ListRenderer<number, ItemFields> {
  override initOptUI(): void {
    // The id is read at the click, not when the handler is set, so a row that was given other data
    // since leads to its present source.
    this.view.btn_goto.onClick(this, () => ModuleUtil.gotoByGetId(this.getData() ?? 0));
  }
  override setData(id: number): void {
    super.setData(id);
    // An id without a config row gives an empty name and no button.
    const row = ItemConfig.getItemGetById(id);
    this.view.txt_name.text = row?.name ?? '';
    this.view.btn_goto.visible = !!row?.link;
    this.view.c_label.selectedIndex = id === LABELLED ? 1 : 0;
  }
}

/**
 * Three ways to ask: an item at hand, an item id with an optional needed amount, or a bare string
 * of sources with an optional description.
 */
type Subject = ItemData | { itemId: number; needed?: number } | { get: string; desc?: string };

/** Where an item can be had, and how many of it are there. */
export class ItemGetWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Common, 'ItemGetWindow');
  }
  override updateAll(subject: Subject): void {
    const { view } = this;
    // Without an item there is no icon, name or count to fill, so this branch just picks a page
    // and lists the sources.
    if ('get' in subject) {
      view.c_item.selectedPage = subject.desc ? 'desc' : 'plain';
      view.txt_desc.text = subject.desc ?? '';
      this.list(subject.get);
      return;
    }
    const item = subject instanceof ItemData ? subject : new ItemData(subject.itemId, subject.needed);
    view.c_item.selectedPage = 'item';
    view.baseItem.itemData = item;
    view.itemNameTxt.text = item.name;
    view.itemNameTxt.color = Color.getItemColor(item.color) ?? Color.White;
    view.ownNumTxt.text = Lang.get('(拥有:{0})', MathUtil.formatNum(ItemUtil.getItemCount(item.id)));
    view.itemDescTxt.text = item.desc;
    this.list(item.getSystem);
  }
  private list(sources: string): void {
    // Zeros are dropped, as they name no source: '1#2##' leaves the two rows 1 and 2.
    this.view.gotoList.data = readNumbers(sources).filter(Boolean);
    fitToList(this, this.view.gotoList, MOST, LEAST);
    // The window can be shown again after its list was scrolled down, so each showing starts at
    // the first source.
    this.view.gotoList.scrollToView(0);
  }
}

/** Where heroes can be had. */
export class HeroGetWindow extends BaseWindow<HeroFields> {
  constructor() {
    super(PackNameEnum.Common, 'HeroGetWindow');
  }
  override updateAll(): void {
    const sources = ConstConfig.getStr('Herogetsystem');
    // With an empty config entry the list keeps the data it has.
    if (sources) this.view.gotoList.data = readNumbers(sources);
    fitToList(this, this.view.gotoList, MOST);
  }
}
