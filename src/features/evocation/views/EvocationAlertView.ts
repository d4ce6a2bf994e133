/*
 * Announces one item on a sheet that slides in from the right edge, rests and slides out again. A
 * single instance is created on first use and serves all later calls, so a new announcement
 * replaces the one on show instead of queueing behind it.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { ItemData } from '#rules/items/ItemData';
import type { Reward } from '#rules/items/rewardText';
import type { EvocationAlertView as Fields } from '#ui/fields/Evocation';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { LayerManager } from '#ui/views/LayerManager';

const [IN, STAY, OUT] = [500, 1000, 400];
/** Below the buttons of the summoned heroes, whose prices it would cover. */
const BELOW_MIDDLE = 470;

/** Slides in from the right and shows the extra items of a draw. */
export class EvocationAlertView extends BaseComponent<Fields> {
  private static alert: EvocationAlertView | null = null;
  static get ins(): EvocationAlertView | null {
    EvocationAlertView.alert ??= FuiUtil.createComponent<EvocationAlertView>(
      PackNameEnum.Evocation,
      'EvocationAlertView',
    );
    return EvocationAlertView.alert;
  }

  roll({ id, count }: Reward): void {
    const { group_slide: sheet, loader_itemIcon, txt_itemNameAmount } = this.view;
    const item = new ItemData(id, count);
    loader_itemIcon.url = item.getIconRes();
    txt_itemNameAmount.text = `${item.name}x${count}`;
    // Ends what an earlier call left running. Otherwise its timer would send the new item away too
    // soon, and two tweens would move the same sheet.
    Tween.clearAll(sheet);
    timer.clearAll(this);
    this.touchable = false;
    this.width = root.width;
    LayerManager.UI_Lock.addChild(this);
    // Starts just outside the right edge. With a width of 720 and a sheet of 300 it then slides
    // from 720 to 420 and back.
    sheet.setXY(this.width, root.height / 2 + BELOW_MIDDLE);
    const slide = (x: number, time: number, done: () => void): void => {
      Tween.to<GObject>(sheet, { x }, time, 'linear', done);
    };
    const leave = (): void => slide(this.width, OUT, () => this.removeFromParent());
    slide(this.width - sheet.width, IN, () => timer.once(STAY, this, leave));
  }
}
