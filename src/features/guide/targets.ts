import { type GuideRow, guideTable } from '#core/tables/t_guide';
import type { GComponent } from '#engine/interface/GComponent';
import { GList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import type { BaseGUIView } from '#ui/views/BaseGUIView';

/** How many pixels of a card may lie outside its list. */
const SLACK = 12;
/** The open views by class name, which is how guides name them. */
const hosts = new Map<string, BaseGUIView>();

const isInside = (object: GObject | null, holder: GObject): boolean => {
  for (let each = object; each; each = each.parent) if (each === holder) return true;
  return false;
};

/** Finds the control that a step points at. */
export const targets = {
  know(view: BaseGUIView): void {
    for (const [name, { isDisposed }] of hosts) if (isDisposed) hosts.delete(name);
    const { name } = view.constructor;
    if (guideTable.where({ host: name }).length) hosts.set(name, view);
  },
  /** Undefined while its view isn't open; null when the step is no longer needed. */
  find(step: GuideRow): GObject | null | undefined {
    const host = hosts.get(step.host);
    if (!host?.onStage || !host.isShow) return undefined;
    const own = host.guideTarget(step);
    if (own !== undefined) return own;
    const named = host.view.getChild<GComponent>(step.target);
    if (!named || !step.child) return named;
    const child = named instanceof GList ? named.itemAt(step.child - 1) : named.getChildAt(step.child - 1);
    return (step.subObject ? (child as GComponent | null)?.getChild(step.subObject) : child) ?? undefined;
  },
  /** Whether the control is on the page and a press would reach it; the tutorial's own shade doesn't count. */
  isFree(object: GObject, shade?: GObject | null): boolean {
    const { x, y } = object.localToGlobal(object.width / 2, object.height / 2);
    if (x < 0 || y < 0 || x >= stage.width || y >= stage.height) return false;
    if (shade) shade.touchable = false;
    const hit = root.hit(x, y);
    if (shade) shade.touchable = true;
    return isInside(hit, object);
  },
  /** Whether the control is completely visible in its list. */
  isWhole(object: GObject): boolean {
    const [begin, end] = [object.localToGlobal(), object.localToGlobal(object.width, object.height)];
    for (let each = object.parent; each; each = each.parent) {
      if (!(each instanceof GList)) continue;
      const [first, last] = [each.localToGlobal(), each.localToGlobal(each.width, each.height)];
      return begin.x >= first.x - SLACK && end.x <= last.x + SLACK;
    }
    return true;
  },
  /** Scrolls a long list to the row. */
  reveal({ child }: GuideRow, object: GObject): void {
    for (let each = object.parent; each; each = each.parent)
      if (each instanceof GList) {
        each.scrollToView(Math.max(0, child - 1));
        return;
      }
  },
};
