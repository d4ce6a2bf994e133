/*
 * Shows words at a point with a ready-made component, whose own animation for the kind does the
 * movement. A component is taken from `idle` or created, filled and put on the layer, and returns
 * to `idle` when its animation has ended.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { sceneLayers } from '#scene/sceneLayers';
import type { CopyFlyText } from '#ui/fields/FightNum';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';

/**
 * Each name serves twice: as the key of a colour and as the member of the component that is
 * played.
 */
export type FlyKind = 'normal' | 'cure' | 'crit' | 'absorb' | 'continued';
const COLORS: Record<FlyKind, string> = {
  normal: '#ffffff',
  cure: '#8cff9a',
  crit: '#ffd24a',
  absorb: '#9fd2ff',
  continued: '#ffb27a',
};
type Text = GComponent & CopyFlyText;

/** Numbers that rise from fighters. Finished ones serve again. */
export const FlyText = {
  idle: [] as Text[],

  show(words: string, { x, y }: { x: number; y: number }, kind: FlyKind = 'normal'): void {
    if (!PackageManager.isPackageLoaded(PackNameEnum.FightNum)) return;
    const text = FlyText.idle.pop() ?? FuiUtil.createComponent<CopyFlyText>(PackNameEnum.FightNum, 'CopyFlyText');
    // Nothing is shown if the component can't be created.
    if (!text) return;
    text.setPivot(0.5, 0.5, true);
    text.setXY(x, y);
    text.txt.text = words;
    text.txt.color = COLORS[kind];
    sceneLayers.flyTextLayer.addChild(text.display);
    text[kind].play(() => {
      text.display.removeFromParent();
      FlyText.idle.push(text);
    });
  },
};
