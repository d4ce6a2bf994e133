import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GButton } from '#ui/parts/GButton';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';

/** What a feature lays over the battle screen while its battle is on it. */
export class CopyBaseView<Fields extends object = object> extends BaseGUIView<Fields> {
  constructor(pkg: PackNameEnum, component: string) {
    super(LayerManager.UI_Copy);
    this.packageName = pkg;
    this.viewName = component;
    this.isCenter = true;
    // whoever leaves the battle isn't followed by it, even if it is still on its way; each battle shows its own anew
    for (const event of [LocalEventName.EnterCopy, LocalEventName.CopyViewHided])
      Dispatcher.on(event, this, () => this.isNeedShow && this.hide());
  }
  override initUI(): void {
    super.initUI();
    this.fillPage();
    this.getGObject<GButton>('btn_exit', false)?.onClick(this, this.clickExit);
    this.initOptUI();
  }
  /** Wires the content's parts, once. */
  initOptUI(): void {}
  clickExit(): void {}

  override onShow(data?: unknown): void {
    this.updateAll(data);
    super.onShow(data);
  }
}
