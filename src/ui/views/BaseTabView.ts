import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PanelType } from '#core/screens/PanelType';
import type { ModuleHelpRow } from '#core/tables/t_module_help';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { redDots } from '#ui/hooks/redDots';
import type { GList } from '#ui/parts/GList';
import { BaseGUIView, type ShowData } from './BaseGUIView';
import { helpOf, showHelp } from './help';
import { ModuleUtil } from './ModuleUtil';
import { type TabPage, TabPages } from './TabPages';

/** The page of a tab, inside the host's container. It may have tabs of its own. */
export class BaseTabView<Fields extends object = object> extends BaseGUIView<Fields> {
  tabType?: PanelType;
  /** The inner tabs, filled by subclasses. */
  protected className: Partial<Record<PanelType, TabPage>> = {};
  protected helpCfg?: ModuleHelpRow;
  protected tabs?: TabPages;
  private helpButton: GObject | null = null;
  private ownIndex = -1;
  private unlocked = false;

  constructor(pkg?: PackNameEnum) {
    super();
    this.packageName = pkg;
  }

  get tabIndex(): number {
    return this.ownIndex;
  }
  /** The place at which the page was created stays its own. */
  set tabIndex(index: number) {
    if (this.ownIndex === -1) this.ownIndex = index;
  }
  /** Whether the host found the tab unlocked. */
  isOpen(): boolean {
    return this.unlocked;
  }
  setOpen(open: boolean): void {
    this.unlocked = open;
  }

  setParent(container: LibraryComponent): void {
    this.thisParent = container;
    this.defParent = container;
  }
  /** Takes the size of the container and follows it. */
  private fill(): void {
    const container = this.defParent;
    this.setSize(container.width, container.height);
    this.relate(container);
    this.view?.setSize(container.width, container.height);
    this.view?.relate(container);
  }

  override initUI(): void {
    super.initUI();
    const buttons = this.getGObject<GList>('list_tab');
    const container = this.getGObject<LibraryComponent>('tabContainer', false);
    if (buttons && container) {
      this.tabs = new TabPages(() => this.className, buttons, container, this.packageName);
      buttons.on('clickItem', this, this.onTabChanged);
    }
    this.initOptUI();
    this.helpButton = this.getGObject('btn_desc');
    this.helpButton?.on('click', this, this.clickDesc);
  }
  initOptUI(): void {}
  getTabTypes(): PanelType[] {
    return [];
  }
  updateSubView(): void {}
  /** Looks for a help text if the page has a help button. */
  checkDescBtn(): void {
    if (!this.helpButton) {
      this.helpCfg = undefined;
      return;
    }
    const module = this.tabType === undefined ? -1 : ModuleUtil.getModuleType(this.tabType);
    if (module !== -1) this.helpCfg = helpOf(module, this.tabType);
  }

  override onShow(data?: unknown): void {
    // first, so that lists know which rows will be in sight
    this.fill();
    super.onShow(data);
    this.updateTabList();
    this.updateAll(data);
    this.checkDescBtn();
  }
  updateTabList(): void {
    if (!this.tabs) return;
    this.tabs.types = this.getTabTypes();
    this.tabs.buttons.data = this.tabs.types;
    for (const type of this.tabs.types) this.regComp(type, this.tabs.button(type)!);
    // the buttons are new, but the open page stays
    this.tabs.mark(this.tabs.curType, true);
  }
  get curType(): PanelType | null {
    return this.tabs?.curType ?? null;
  }
  /** Closes the inner tab, so that the list of tabs may change. */
  hideAll(): void {
    this.tabs?.leave();
  }
  regComp(type: PanelType, component: LibraryComponent): void {
    redDots.attach(type, component);
  }
  setIndex(type: PanelType, data: (ShowData & { isForceTab?: boolean }) | null = null): void {
    if (!this.tabs || (type === this.tabs.curType && !data?.isForceTab)) return;
    this.tabs.choose(type, true, data, () => {
      this.updateSubView();
      this.opened();
    });
  }
  private onTabChanged(): void {
    const type = this.tabs!.types[this.tabs!.buttons.selectedIndex];
    if (type !== undefined) this.setIndex(type);
  }
  clickDesc(): void {
    showHelp(this.helpCfg);
  }

  override hide(data: unknown = null, callBack: ((data: unknown) => void) | null = null): void {
    this.tabs?.leave();
    super.hide(data, callBack);
  }
  /** Empties the page and forgets its tab; whoever needs the parts may keep them. */
  destroy(): void {
    this.hide();
    this.removeChildren();
    this.tabType = undefined;
    this.ownIndex = -1;
    this.unlocked = false;
  }
  override dispose(): void {
    this.tabs?.dispose();
    super.dispose();
  }
}
