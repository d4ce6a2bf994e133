import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { TipRollItem } from '#ui/fields/Common';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';
import { ViewManager } from '#ui/ViewManager';
import { LayerManager } from '#ui/views/LayerManager';

const RISE = 80;
const LINE = 43;
const MOST = 5;
const STAY = 1000;
const MOVE = 300;
/** Sizes of the text; a long one shrinks until it stands in one line. */
const USUAL = 21;
const SMALLEST = 13;
const ONE_LINE = 32;

interface Toast {
  line: LibraryComponent & TipRollItem;
  /** Where it first comes to rest. */
  rest: number;
}

const free: Toast['line'][] = [];
let flying: Toast[] = [];

/**
 * The game's short messages. They rise in the lower part of the screen and fade, and don't take presses. For plain
 * texts use `notices.roll`; this is for those with their own colour or place.
 */
export class Tip {
  static roll(text?: string, color = '#ffffff', yOffset = 325): void {
    if (!text || !PackageManager.isPackageLoaded(PackNameEnum.Common)) return;
    const line = free.pop() ?? FuiUtil.createComponent<TipRollItem>(PackNameEnum.Common, 'TipRollItem')!;
    line.touchable = false;
    const { txt_tips } = line;
    txt_tips.color = color;
    txt_tips.fontSize = USUAL;
    // this green is too dark for this background
    txt_tips.text = text.replace('#2e6523', '#58e03d');
    while (txt_tips.textHeight > ONE_LINE && txt_tips.fontSize > SMALLEST) txt_tips.fontSize--;
    line.alpha = 0.1;
    line.setXY((root.width - line.width) / 2, root.height - yOffset);
    LayerManager.UI_Lock.addChild(line);
    flying = [{ line, rest: line.y - RISE }, ...flying];
    for (const [place, toast] of [...flying.entries()].reverse()) Tip.stack(toast, place);
  }

  /** Moves older messages up; beyond five the oldest is removed. */
  private static stack(toast: Toast, place: number): void {
    const { line, rest } = toast;
    Tween.clearAll(line);
    timer.clearAll(line);
    if (place >= MOST) Tip.fade(toast);
    else
      Tween.to<GObject>(line, { alpha: 1, y: rest - place * LINE }, MOVE, 'linear', () =>
        timer.once(STAY, line, () => Tip.fade(toast)),
      );
  }
  static end(text: string): void {
    for (const toast of flying) if (toast.line.txt_tips.text === text) Tip.fade(toast);
  }
  private static fade(toast: Toast): void {
    const { line } = toast;
    flying = flying.filter((each) => each !== toast);
    Tween.clearAll(line);
    timer.clearAll(line);
    Tween.to<GObject>(line, { alpha: 0, y: line.y - LINE }, MOVE, 'linear', () => {
      line.removeFromParent();
      // only some are kept for later use
      if (free.length < MOST) free.push(line);
      else line.dispose();
    });
  }

  static showFightAdd(value: number, addValue: number): void {
    ViewManager.showView(ModuleType.Common, PanelType.FightAddView, { value, addValue });
  }
}
