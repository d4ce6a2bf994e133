import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { ModuleHelpRow } from '#core/tables/t_module_help';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from './BaseGUIView';
import { helpOf, showHelp } from './help';
import { LayerManager } from './LayerManager';
import { ModuleRegManager } from './ModuleRegManager';

/** A full-screen view of a feature. */
export class BaseModule<Fields extends object = object> extends BaseGUIView<Fields> {
  readonly isModule = true;
  protected closeObj: GObject | null = null;
  protected helpCfg?: ModuleHelpRow;
  private helpButton: GObject | null = null;

  constructor(
    moduleType: ModuleType | null,
    pkg: PackNameEnum,
    component = 'Main',
    parent: LibraryComponent = LayerManager.UI_Main,
  ) {
    super(parent);
    this.moduleType = moduleType ?? undefined;
    this.packageName = pkg;
    this.viewName = component;
  }

  override initUI(): void {
    super.initUI();
    this.setViewSize();
    // where it shows only its ground, a press would reach a button of the screen that it hides
    if (this.uuid === undefined && ViewManager.indexOf(this.moduleType!) === ViewIndex.Two) this.view.opaque = true;
    this.closeObj = this.findClose();
    this.closeObj?.on('click', this, this.onClickCloseObj);
    this.helpButton = this.getGObject('btn_desc', false);
    this.helpButton?.on('click', this, this.clickDesc);
    this.changeTitle();
    this.initOptUI();
  }
  /** Wires the content's parts, once. */
  initOptUI(): void {}
  changeTitle(): void {}

  /** The content fills the screen and follows its size. */
  setViewSize(): void {
    this.setSize(root.width, root.height);
    this.relate(root);
    this.view.setSize(root.width, root.height);
    this.view.relate(this);
  }

  private findClose(): GObject | null {
    const holder = ['tab_module', 'ModuleTopPanel']
      .map((name) => this.view.getChild<LibraryComponent>(name))
      .find(Boolean);
    return (holder ?? this.view).getChild('btn_close');
  }
  onClickCloseObj(event: PointerEvent2D): void {
    event.stopped = true;
    this.goBack();
  }
  /**
   * Closes it: the player stands on the screen below, or at home. Those that lead to another full screen only open that
   * one, which closes them as soon as it is there: while it loads, nobody looks at an empty page.
   */
  protected goBack(): void {
    this.dismiss();
    if (!ViewManager.isOpenOneIndexView()) Dispatcher.event(LocalEventName.LoadHomeView);
  }

  override onShow(data?: unknown): void {
    super.onShow(data);
    this.updateHelpCfg();
    this.updateAll(data);
    LogUtil.debug(`===打开模块===：${ModuleType[this.moduleType!]}`);
  }
  updateHelpCfg(): void {
    const module = this.moduleType ?? ModuleRegManager.getModuleType(this.uuid!);
    this.helpCfg = this.helpButton && module ? (helpOf(module, this.uuid) ?? helpOf(module)) : undefined;
  }
  clickDesc(): void {
    showHelp(this.helpCfg);
  }
}
