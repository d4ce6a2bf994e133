import { ItemData } from '#rules/items/ItemData';
import { ItemUtil, type ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type { ToolTipBase } from './ToolTipBase';

/** Where the player pressed; it decides what can be done with the thing. */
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
  /** Seconds that an item still lives. */
  outtime?: number;
}

type ToolTipClass = new () => ToolTipBase;

/** Shows at most one tool-tip at a time; there is one window for each kind. */
export class ToolTipManager {
  private static readonly classes = new Map<ToolTipTypeEnum, ToolTipClass>();
  private static readonly windows = new Map<ToolTipTypeEnum, ToolTipBase>();
  private static current?: ToolTipBase;

  static offer(type: ToolTipTypeEnum, cls: ToolTipClass): void {
    ToolTipManager.classes.set(type, cls);
  }

  static show(request?: ToolTipData | null): ToolTipBase | undefined {
    ToolTipManager.hide();
    const cls = request && ToolTipManager.classes.get(request.type);
    if (!request || !cls) return undefined;
    const window = ToolTipManager.windows.get(request.type) ?? new cls();
    ToolTipManager.windows.set(request.type, window);
    ToolTipManager.current = window;
    window.modal = request.modal ?? true;
    window.show({ request });
    return window;
  }
  static hide(): void {
    if (ToolTipManager.current?.isShow) ToolTipManager.current.hide();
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
