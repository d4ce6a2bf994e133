/*
 * Puts a small marker on a component or takes it off again, depending on a count. The marker is
 * found by its child name, so the component itself holds the state and a repeated call changes
 * nothing. Markers taken off wait in a shared pool and are used again before a new one is created.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';

export interface Place {
  x: number;
  y: number;
}
const NAME = '__redPoint__';
/** Packages with a dot of their own. */
const OWN = [PackNameEnum.Navbar, PackNameEnum.Home, PackNameEnum.HomeIcon];
const free: GComponent[] = [];

/** Draws the dot itself. */
export const RedTipUtil = {
  setCompRedTip(comp: GComponent | null | undefined, count: number | boolean, pos?: Place, scale?: Place): void {
    if (!comp || comp.isDisposed || !PackageManager.isPackageLoaded(PackNameEnum.Common)) return;
    const shown = comp.getChild<GComponent>(NAME);
    // `true` counts as 1 and shows the dot; `false`, 0, negative numbers and NaN take it away.
    if (!(Number(count) > 0)) {
      if (!shown) return;
      comp.removeChild(shown);
      free.push(shown);
      return;
    }
    if (shown) return;
    const pkg = OWN.find((each) => PackNameEnum[each] === comp.packageItem?.pkg) ?? PackNameEnum.Common;
    const dot = free.pop() ?? FuiUtil.createComponent(pkg, 'RedPoint');
    if (!dot) return;
    dot.name = NAME;
    dot.touchable = false;
    dot.setScale(scale?.x ?? 1, scale?.y ?? 1);
    // Without a place the dot ends at the right edge: a width of 100 and a dot of 20 give x = 80.
    dot.setXY(pos?.x ?? comp.width - dot.width, pos?.y ?? 0);
    comp.addChild(dot);
  },
};
