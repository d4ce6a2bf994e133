import { Lang } from '#core/config/Lang';
import { ClosedStyle, OpenConfig } from '#core/config/OpenConfig';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { ModuleDef } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import { isGateOpen } from '#rules/gates';
import { redDots } from '#ui/hooks/redDots';
import { type GList, ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { forget } from '#ui/way';
import type { ShowData } from './BaseGUIView';
import { BaseModule } from './BaseModule';
import type { BaseTabView } from './BaseTabView';
import { foreignTabs } from './foreignTabs';
import { helpOf } from './help';
import { ModuleUtil } from './ModuleUtil';
import { type TabPage, TabPages } from './TabPages';
import { tellAbsent } from './tellAbsent';

const CHOSEN = 'UI_czjmxz_01';
/** How wide that light is, in pixels of the design. */
const LIGHT = 92;
/** How long such a tab takes to come up. */
const ENTRANCE = 400;

/** What a tabbed module may be shown with. */
export interface TabData extends ShowData {
  tabType?: PanelType;
  /** Shows the page anew even when its tab is on. */
  isForceTab?: boolean;
  /** The part of the page to begin with. */
  index?: number;
}

/** A full-screen view with a row of tabs. */
export class BaseTabModule<Fields extends object = object> extends BaseModule<Fields> {
  /** The page of each tab, filled by subclasses. */
  protected className: Partial<Record<PanelType, TabPage>> = {};
  protected tabs!: TabPages;
  /**
   * Name of the picture on each tab, where tabs come up one after another and that of the open page shines. The light
   * keeps to the picture, so that the name beside it stays readable.
   */
  protected readonly emblem: string = '';
  private lastData: TabData | null = null;

  override initOptUI(): void {
    const holder = this.getGObject<LibraryComponent>('tab_module') ?? this.view;
    const buttons = holder.getChild<GList>('list_tab')!;
    const ground = holder.getChild<GLoader>('loader_bg') ?? this.getGObject<GLoader>('loader_bg', false);
    if (ground) ground.url = URLManager.getImgUrl('moduleBg.jpg', PackNameEnum.Common);
    this.tabs = new TabPages(() => this.className, buttons, holder.getChild('tabContainer')!, this.packageName);
    this.tabs.types = this.getTabTypes();
    buttons.pkg = this.packageName;
    buttons.foldInvisibleItems = true;
    buttons.defaultItem = this.getTabListDefaultItem();
    buttons.itemUrls = this.getTabItemUrls();
    buttons.extData = { isShowIcon: true };
    this.initTabList();
    buttons.animateType = this.emblem ? ListAnimation.ScaleIn : ListAnimation.None;
    buttons.animateCenterTime = ENTRANCE;
    for (const type of this.tabs.types) this.regComp(type, this.tabs.button(type)!);
    buttons.on('clickItem', this, this.onSelectBtnChange);
  }
  /** Makes a button for each tab. */
  initTabList(): void {
    this.tabs.buttons.data = this.tabs.types;
  }
  getTabTypes(): PanelType[] {
    return ModuleDef.moduleTabTypes[this.moduleType!] ?? [];
  }
  getTabListDefaultItem(): string {
    return URLManager.getCommonRes('TabButtonItem');
  }
  getTabItemUrls(): string[] | null {
    return null;
  }
  regComp(type: PanelType, component: LibraryComponent): void {
    redDots.attach(type, component);
  }
  updateSubView(): void {}

  get curType(): PanelType | null {
    return this.tabs.curType;
  }
  get curTabBtn(): ListRenderer | null {
    return this.tabs.button(this.tabs.curType);
  }
  isTypePanel(type: PanelType): boolean {
    return !!this.curPanel && type === this.curType;
  }
  get curPanel(): BaseTabView | undefined {
    return this.tabs.current;
  }
  /** The package of the open page, which may be that of another family. */
  get curTabPackageName(): PackNameEnum | undefined {
    return this.curPanel?.packageName ?? this.packageName;
  }
  /** The pages that were opened so far, by their tab. */
  getTabViews(): ReadonlyMap<PanelType, BaseTabView> {
    return this.tabs.views;
  }

  /**
   * Opens the requested tab if it is available, else the last one or the first available. Without any tab the screen
   * closes at once.
   */
  openTab(data: TabData | null): void {
    const first = this.tabs.types.find((type) => this.isOpenPanelType(type));
    const asked = data?.tabType && this.isOpenPanelType(data.tabType, true) ? data.tabType : undefined;
    const type = asked ?? this.curType ?? first;
    // the page may be open at another part
    if (type) this.setIndex(type, data?.index === undefined ? data : { ...data, isForceTab: true });
    else if (this.moduleType !== undefined && this.tabs.types.length) {
      // the player has been told already why a requested tab is locked; otherwise the question tells
      if (!data?.tabType && ModuleUtil.isModuleOpen(this.moduleType)) notices.roll(Lang.get('功能未开启'));
      ViewManager.hideView(this.moduleType);
    }
  }
  /** Selects a tab. A locked one tells why, and nothing changes. */
  setIndex(type: PanelType, data: TabData | null = null): void {
    // another one may still be on its way
    forget(this.tabs);
    if (type === this.tabs.curType && !data?.isForceTab) return;
    const isOpen = this.isOpenPanelType(type, true);
    if (isOpen && !this.className[type] && foreignTabs.has(type)) {
      const page = foreignTabs.find(type, this.tabs, (isThere) => {
        if (isThere) this.setIndex(type, data);
        else this.tabs.refuse(type);
      });
      if (!page) return;
      this.className[type] = page;
    }
    if (isOpen && !this.className[type]) tellAbsent(this.moduleType, type);
    if (!isOpen || !this.className[type]) {
      this.tabs.refuse(type);
      return;
    }
    this.tabs.choose(type, true, data, () => {
      this.changeTitle();
      this.updateHelpCfg();
      this.updateSubView();
      this.lightEmblem();
      this.opened();
    });
    LogUtil.debug(`===打开模块===：${ModuleType[this.moduleType!]}#${PanelType[type]}`);
  }
  private onSelectBtnChange(): void {
    const type = this.tabs.types[this.tabs.buttons.selectedIndex];
    if (type !== undefined) this.setIndex(type, this.tabData);
  }
  /** The data for a pressed tab: usually what the module was opened with. */
  protected get tabData(): TabData | null {
    return this.lastData;
  }

  override onShow(data?: unknown): void {
    this.lastData = (data as TabData | null) ?? null;
    super.onShow(data);
    this.updateTabVisible();
    if (this.emblem) this.tabs.buttons.doAnimateShow();
  }
  override hide(data: unknown = null, callBack: ((data: unknown) => void) | null = null): void {
    forget(this.tabs);
    this.tabs?.leave();
    super.hide(data, callBack);
  }

  // ---- which tabs are open

  /** The key of a tab in the table of rules. */
  getOpenKey(type: PanelType): string {
    return PanelType[type];
  }
  /** Beside the table of rules. Only what depends on whom the screen shows is said here: links can't know it. */
  isOpenBySelf(type: PanelType, tells = false): boolean {
    return isGateOpen(PanelType[type], this.moduleType ?? null, tells);
  }
  isOpenPanelType(type: PanelType, tells = false): boolean {
    return OpenConfig.isOpen(this.getOpenKey(type), tells) && this.isOpenBySelf(type, tells);
  }
  setBtnVisible(type: PanelType, isShow: boolean): void {
    const button = this.tabs?.button(type);
    if (button) button.visible = isShow;
  }
  updateTabVisible(): void {
    for (const type of this.tabs.types) this.checkTabVisible(type);
  }
  checkTabVisible(type: PanelType): void {
    const button = this.tabs.button(type);
    if (!button) return;
    const isOpen = this.isOpenPanelType(type);
    const style = OpenConfig.getByOpenKey(this.getOpenKey(type))?.closedStyle;
    button.visible = isOpen || style === ClosedStyle.Grey || style === ClosedStyle.Labelled;
    button.grayed = !isOpen && style === ClosedStyle.Grey;
    this.tabs.views.get(type)?.setOpen(isOpen);
  }

  private lightEmblem(): void {
    const { curTabBtn, emblem } = this;
    if (!emblem || !curTabBtn) return;
    const { ui3dEffect } = this.tabs.buttons as GList;
    const picture = curTabBtn.getChild(emblem)!;
    ui3dEffect.removeEffect3d(CHOSEN);
    ui3dEffect.addEffect3d2(CHOSEN, picture, curTabBtn, 0, 0, 0, picture.height / LIGHT);
  }
  /** Leaves a tab whose activity has ended: tells the player, and opens the first one left. */
  protected leaveEndedTab(): void {
    this.updateTabVisible();
    if (this.curType === null || this.isOpenPanelType(this.curType)) return;
    notices.roll(Lang.get('该活动已结束！'));
    const next = this.tabs.types.find((type) => this.isOpenPanelType(type));
    if (next) this.setIndex(next);
    // not while it is still opening
    else timer.callLater(this, () => ViewManager.hideView(this.moduleType!));
  }

  override updateHelpCfg(): void {
    // some have one text for all tabs
    this.helpCfg = helpOf(this.moduleType!, this.tabs?.curType ?? undefined) ?? helpOf(this.moduleType!);
  }
  override dispose(): void {
    this.tabs?.dispose();
    super.dispose();
  }
}
