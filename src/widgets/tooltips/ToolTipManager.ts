import { ItemData } from '#rules/items/ItemData';
import { ItemUtil, type ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type { ToolTipBase } from './ToolTipBase';

/** Where the tool-tip was opened: this decides what can be done with the item. */
export enum ToolTipSouceEnum {
  None,
  Pack,
  Role,
  Cost,
  Pic,
}

/** What a tool-tip is asked to show. */
export interface ToolTipData {
  type: ToolTipTypeEnum;
  data: unknown;
  extData?: unknown;
  source?: ToolTipSouceEnum;
  modal?: boolean;
  /** The hero could wear something better. */
  showRed?: boolean;
  /** Seconds that an item still lives. */
  outtime?: number;
}

type ToolTipClass = new () => ToolTipBase;

/** Shows at most one tool-tip at a time; there is one window for each kind. */
export class ToolTipManager {
  private static classes: Partial<Record<ToolTipTypeEnum, ToolTipClass>> = {};
  private static readonly windows = new Map<ToolTipTypeEnum, ToolTipBase>();
  private static current?: ToolTipBase;

  static offer(classes: Partial<Record<ToolTipTypeEnum, ToolTipClass>>): void {
    ToolTipManager.classes = classes;
  }

  static show(request?: ToolTipData | null): ToolTipBase | undefined {
    const known = request && ToolTipManager.windows.get(request.type);
    if (!known || known !== ToolTipManager.current) ToolTipManager.hide();
    const window = known ?? (request && ToolTipManager.getToolTip(request.type));
    if (!request || !window) return undefined;
    ToolTipManager.windows.set(request.type, window);
    ToolTipManager.current = window;
    window.modal = request.modal ?? true;
    // while the window is loading, the latest request counts
    window.toolTipData = request;
    window.show();
    return window;
  }
  /** A new window for things of a kind. */
  static getToolTip(kind: ToolTipTypeEnum): ToolTipBase | undefined {
    const cls = ToolTipManager.classes[kind];
    return cls && new cls();
  }
  static hide(): void {
    const { current } = ToolTipManager;
    if (current?.isShow) current.hide();
    else current?.killShowCall();
    ToolTipManager.current = undefined;
  }
  static showByItem(
    given: ItemData | number,
    extData?: unknown,
    source = ToolTipSouceEnum.None,
  ): ToolTipBase | undefined {
    const data = given instanceof ItemData ? given : new ItemData(given);
    return ToolTipManager.show({ type: ItemUtil.getToolTipType(data), data, extData, source });
  }
}
