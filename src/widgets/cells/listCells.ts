import { Framework } from '#core/device/Framework';
import { PanelTypeName } from '#core/screens/ModuleDef';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ButtonState } from '#engine/interface/GButton';
import type { GComponent } from '#engine/interface/GComponent';
import { UIPackage } from '#engine/interface/UIPackage';
import { ItemData } from '#rules/items/ItemData';
import type {
  EquipItem as EquipFields,
  PhyleIconItem as PhyleFields,
  PhyleIconList as PhyleListFields,
  TabButtonItem as TabFields,
} from '#ui/fields/Common';
import { PackageManager } from '#ui/packages/PackageManager';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { RedTipUtil } from '../reddots/RedTipUtil';

/** A slot for equipment; empty it shows what belongs there. */
export class EquipItem extends ListRenderer<ItemData | number | null, EquipFields> {
  override setData(data: ItemData | number | null, index = 0): void {
    super.setData(data);
    const item = typeof data === 'number' ? new ItemData(data) : data;
    const icon = this.view.baseItem;
    icon.itemData = item;
    // the slot's own picture is enough
    icon.bgVisible = false;
    this.view.img_bg.visible = !item;
    this.cType = item ? item.type : index + 1;
  }
  /** The piece whose outline an empty cell shows. */
  set cType(slot: number) {
    this.view.c_type.selectedIndex = slot;
  }
}

type Tab = PanelType | { text: string };

/** The usual button of a module's tabs. */
export class TabButtonItem extends ListRenderer<Tab, TabFields> {
  /** Pictures of the tab, and of the selected one where it has its own. */
  private icons: string[] = [];
  private glow?: UIMovieClip;

  override setData(tab: Tab, _index?: number, _length?: number, { isShowIcon = false } = {}): void {
    super.setData(tab);
    this.title = typeof tab === 'object' ? tab.text : PanelTypeName.getTabName(tab);
    this.icons = [];
    if (isShowIcon && typeof tab === 'number' && this.view.c_icon) void this.findIcons(PanelType[tab]!);
  }
  private async findIcons(name: string): Promise<void> {
    if (!(await PackageManager.load(PackNameEnum.TabIcon)) || this.isDisposed) return;
    const [plain, normal, selected] = ['', '_0', '_1'].map((ending) => UIPackage.getItemURL('TabIcon', name + ending));
    this.icons = normal ? [normal, selected || normal] : [plain ?? ''];
    this.view.c_icon.selectedIndex = normal ? 1 : 0;
    this.setState('up');
  }
  override setState(state: ButtonState): void {
    super.setState(state);
    this.icon = (this.selected && this.icons[1]) || this.icons[0] || '';
    if (this.constructor !== TabButtonItem) return;
    if (!this.selected) this.glow?.removeFromParent();
    else {
      this.glow ??= UIMovieManager.get(PackNameEnum.MCTabSelect);
      this.addChild(this.glow);
    }
  }
}
export class TabButtonItem1 extends TabButtonItem {}
export class TabButtonItem2 extends TabButtonItem {}
export class TabButtonItem3 extends TabButtonItem {}
export class TabButtonItem4 extends TabButtonItem {}

export class PhyleIconItem extends ListRenderer<number, PhyleFields> {
  override setData(phyle: number): void {
    super.setData(phyle);
    this.view.c1.selectedIndex = phyle;
  }
}
/** Filters a list of heroes by race; 0 stands for all. */
export class PhyleIconList extends BaseComponent<PhyleListFields> {
  private phyles = [0, 1, 2, 3, 4, 5];
  private changed?: (phyle: number) => void;

  override initOptUI(): void {
    const list = this.view.list_phyleIcon;
    list.data = this.phyles;
    list.setSelectedIndex(0);
    list.on('clickItem', this, () => this.changed?.(this.selectedValue));
  }
  setChangeHandler(caller: unknown, changed: (phyle: number) => void): void {
    this.changed = changed.bind(caller);
  }
  get selectedValue(): number {
    return this.phyles[this.view.list_phyleIcon.selectedIndex] ?? 0;
  }
  get selectedIndex(): number {
    return this.selectedValue;
  }
  set selectedIndex(place: number) {
    this.view.list_phyleIcon.selectedIndex = place;
  }
  /** Chooses all races for a list that is about to be filled: nobody is told. */
  reset(): void {
    this.view.list_phyleIcon.setSelectedIndex(0);
  }
  get DeleteNum(): readonly number[] {
    return this.phyles;
  }
  /** Takes away races that this list doesn't offer; the others can be read. */
  set DeleteNum(phyles: readonly number[]) {
    this.phyles = this.phyles.filter((phyle) => !phyles.includes(phyle));
    this.view.list_phyleIcon.data = this.phyles;
    // a list that is filled anew has nothing selected
    this.reset();
  }
  setCompRedTip(place: number, count: number): void {
    RedTipUtil.setCompRedTip(this.view.list_phyleIcon.getChildAt(place) as GComponent | null, count);
  }
}

/** Passes data to items that a panel has placed itself. */
export class BoxList<T> {
  private items: ListRenderer<T>[];

  constructor(box: GComponent) {
    this.items = [...box.children] as ListRenderer<T>[];
  }
  set data(data: readonly T[] | null) {
    if (!data) {
      Framework.logError('BoxList 传入的data是null');
      return;
    }
    this.items.forEach((item, i) => {
      if (item.setData) item.setData(data[i], i, this.items.length);
      else Framework.logError('BoxList 里面的item要使用ListRenderer');
    });
  }
  dispose(): void {
    this.items = [];
  }
}
