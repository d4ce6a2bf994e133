import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PanelType } from '#core/screens/PanelType';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GList } from '#ui/parts/GList';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import type { ShowData } from './BaseGUIView';
import type { BaseTabView } from './BaseTabView';

/** The component and class that show a tab, and its package where it is another one. */
export type TabPage = [component: string, cls: new () => BaseTabView, pkg?: PackNameEnum];

/** The pages of a row of tabs. Each is created when it is first selected, then kept. */
export class TabPages {
  types: PanelType[] = [];
  curType: PanelType | null = null;
  readonly views = new Map<PanelType, BaseTabView>();

  constructor(
    private readonly pages: () => Partial<Record<PanelType, TabPage>>,
    readonly buttons: GList,
    private readonly container: LibraryComponent,
    private readonly usualPackage: PackNameEnum | undefined,
  ) {}

  get current(): BaseTabView | undefined {
    return this.curType === null ? undefined : this.views.get(this.curType);
  }
  button(type: PanelType | null): ListRenderer | null {
    return type === null ? null : (this.buttons.itemAt(this.types.indexOf(type)) as ListRenderer | null);
  }
  mark(type: PanelType | null, chosen: boolean): void {
    const button = this.button(type);
    if (button) button.btnSelected = chosen;
  }

  /** Undoes the selection of a tab that isn't available. */
  refuse(type: PanelType): void {
    this.mark(type, false);
    this.buttons.setSelectedIndex(this.curType === null ? -1 : this.types.indexOf(this.curType));
    this.mark(this.curType, true);
  }
  /** Replaces the open page by that of a tab. */
  choose(type: PanelType, isOpen: boolean, data: ShowData | null, shown: (page: BaseTabView) => void): void {
    this.leave();
    this.curType = type;
    this.mark(type, true);
    this.buttons.setSelectedIndex(this.types.indexOf(type));
    this.buttons.scrollToView(this.types.indexOf(type));
    const page = this.views.get(type) ?? this.make(type, isOpen);
    page?.show(data, () => shown(page));
  }
  leave(): void {
    this.current?.hide();
    this.mark(this.curType, false);
    this.curType = null;
  }
  /** Closed pages are on no layer, so nobody else disposes of them. */
  dispose(): void {
    for (const page of this.views.values()) page.dispose();
  }

  private make(type: PanelType, isOpen: boolean): BaseTabView | undefined {
    const described = this.pages()[type];
    if (!described) return undefined;
    const [component, cls, pkg = this.usualPackage] = described;
    const page = new cls();
    page.setParent(this.container);
    page.viewName = component;
    page.packageName = pkg;
    page.tabIndex = this.types.indexOf(type);
    page.tabType = type;
    page.setOpen(isOpen);
    this.views.set(type, page);
    return page;
  }
}
