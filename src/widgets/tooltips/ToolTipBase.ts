/*
 * Common ground for windows that ToolTipManager fills from a request. The request is stored in
 * toolTipData before the window is shown, and updateAll reads it from there, lets the subclass
 * fill the view through setToolTipData, then fits the height. A second base class adds a header
 * that its subclasses fill with one call.
 */
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Framework } from '#core/device/Framework';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { GTextField } from '#engine/interface/GTextField';
import { ItemData } from '#rules/items/ItemData';
import { FuiUtil } from '#ui/packages/FuiUtil';
import type { GButton } from '#ui/parts/GButton';
import type { GComponent } from '#ui/parts/GComponent';
import type { GList } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import type { BaseItem } from '../cells/BaseItem';
import type { ToolTipDebugBuy } from './ToolTipDebugBuy';
import { type ToolTipData, ToolTipManager } from './ToolTipManager';

/** Below the last block. */
const MARGIN = 22;

/** A small window about one thing. */
export class ToolTipBase<Fields extends object = object> extends BaseWindow<Fields> {
  toolTipData?: ToolTipData;
  private debugBuy?: ToolTipDebugBuy;

  constructor(component: string, parent: GComponent = LayerManager.UI_Tips) {
    super(PackNameEnum.Common, component, null, parent);
  }

  /**
   * Without a request nothing is touched. Fitting comes last because it measures what
   * setToolTipData has just filled in. The expiry line and the developers' panel are for real
   * items only, not for skills or other data.
   */
  override updateAll(): void {
    const { toolTipData: request } = this;
    if (!request) return;
    if (request.data instanceof ItemData) {
      const expiry = this.getGObject<GTextField>('outTime', false);
      // A missing time counts as 0, which clears the line, so a reused window does not keep the
      // expiry of the item before.
      if (expiry) this.showExpiry(expiry, request.data, request.outtime ?? 0);
      if (Framework.isDebug) this.showDebugBuy(request.data);
    }
    this.setToolTipData(request);
    this.fit();
  }
  /** Fills the window. */
  setToolTipData(_request: ToolTipData): void {}

  override onShow(data?: unknown): void {
    super.onShow(data);
    AudioManager.playUISound('show_tooltip');
  }

  /** Makes the window as high as its content; empty lines take no room. */
  protected fit(): void {
    const blocks = this.getGObject<GComponent>('blocks', false);
    if (!blocks) return;
    // Only text fields directly inside the group are hidden or shown here; lists and nested
    // components keep their own state.
    for (const block of blocks.children) if (block instanceof GTextField) block.visible = !!block.text;
    // With the blocks starting at 100 and 200 high, the window becomes 100 + 200 + 22 = 322 high.
    // Without a group named blocks the designed height stays.
    this.view.height = blocks.y + blocks.height + MARGIN;
    this.height = this.view.height;
  }
  /** Fills a list and makes it as high as its rows, up to a limit. */
  protected fill(list: GList, data: readonly unknown[], most = Number.POSITIVE_INFINITY): void {
    list.data = data;
    list.visible = data.length > 0;
    // Measured after the data is set, since the height depends on the rows.
    list.height = list.heightUpTo(most);
  }
  /** Lets a button do something and close the tool-tip. */
  protected closeAfter(button: GButton, action: () => void): void {
    // The action runs first and the hiding closes whatever tool-tip is current by then, so an
    // action that opens another tool-tip would see it closed at once.
    button.onClick(this, () => {
      action();
      ToolTipManager.hide();
    });
  }

  private showDebugBuy(item: ItemData): void {
    // Built on first use and kept with the window; later items only update it. It sits just past
    // the right edge.
    if (!this.debugBuy) {
      this.debugBuy = FuiUtil.createObject(PackNameEnum.Common, 'ToolTipDebugBuy') as ToolTipDebugBuy;
      this.debugBuy.done = () => ToolTipManager.hide();
      this.debugBuy.setXY(this.width, 0);
      this.addChild(this.debugBuy);
    }
    this.debugBuy.update(item);
  }
  private showExpiry(text: GTextField, item: ItemData, seconds: number): void {
    const left = HtmlUtil.addColor(DateUtil.formatTime3(seconds), Color.Green);
    text.text = seconds > 0 ? Lang.get('{0}个物品{1}后过期', item.itemAmount, left) : '';
  }
}

interface Header {
  base: GComponent & { loader_color: GLoader; baseItem: BaseItem; nameTxt: GTextField; typeTxt: GTextField };
}

/** Shares a header with the item's frame, picture, name and kind. */
export class ToolTipBase2<Fields extends object = object> extends ToolTipBase<Fields> {
  protected get header(): Header['base'] {
    // The cast is a promise by the subclass: its component must contain a child named base with
    // these four parts.
    return (this.view as unknown as Header).base;
  }
  override initOptUI(): void {
    super.initOptUI();
    this.header.baseItem.enableToolTip = false;
  }
  protected showHeader(item: ItemData, kind: string): void {
    const { loader_color, baseItem, nameTxt, typeTxt } = this.header;
    loader_color.url = item.getTipColorRes();
    nameTxt.text = item.name;
    typeTxt.text = kind;
    baseItem.itemData = item;
  }
}
