/*
 * Shows the new total at once while the gain counts up in a text of its own, then fades the window
 * and closes it. updateAll first clears what an earlier showing left running, then starts two
 * timers: one counts, the other keeps moving the window clear of others. Once the count reaches
 * the rise, a tween takes over.
 */
import { AudioManager } from '#core/device/AudioManager';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { FightAddView as Fields } from '#ui/fields/Common';
import type { GComponent } from '#ui/parts/GComponent';
import { BaseWindow } from '#ui/views/BaseWindow';
import { clearOfWindow } from '#ui/views/clearOfWindow';
import { LayerManager } from '#ui/views/LayerManager';

const TOP = 300;
const STEPS = 20;
const TICK = 33;
const FADE = 1000;
const SHINE = 'UI_zlts';
/** The light runs along the lower edge: behind the number it would strike it out. */
const BELOW = 30;

/** Shows a rise of the combat power: the number counts up, then fades. */
export class FightAddView extends BaseWindow<Fields> {
  private rise = 0;
  private counted = 0;

  constructor() {
    super(PackNameEnum.Common, 'FightAddView', null, LayerManager.UI_Message);
    this.touchable = false;
    this.modal = false;
    this.isAnimateShow = false;
    this.isCenter = false;
    this.isPopup = false;
  }

  override updateAll({ value, addValue }: { value: number; addValue: number }): void {
    // A new rise can come while the last one still counts or fades. Without this the old fade
    // would go on and close the window under the new number.
    this.stop();
    this.setXY((root.width - this.width) / 2, TOP);
    this.alpha = 1;
    this.rise = addValue;
    this.counted = 0;
    this.view.txt_value.text = String(value);
    this.view.txt_add.text = '';
    this.ui3dEffect.addEffect3d(SHINE, this.view, 0, 0, BELOW);
    AudioManager.playVoice('buff');
    timer.loop(TICK, this, this.count);
    // what has grown often tells so in a window of its own, a moment later
    timer.frameLoop(1, this, this.giveWay);
  }
  private giveWay(): void {
    this.y = clearOfWindow(this.y, this.height);
  }
  private count(): void {
    // A twentieth of the rise per tick, but at least 1, or a rise below 20 would never move. 45
    // goes up by 2 and ends on the 23rd tick, where 46 is cut to 45.
    this.counted = Math.min(this.rise, this.counted + Math.max(1, Math.floor(this.rise / STEPS)));
    this.view.txt_add.text = `+${this.counted}`;
    if (this.counted < this.rise) return;
    // Left running, the counter would start another fade on every tick.
    timer.clear(this, this.count);
    Tween.to<GComponent>(this, { alpha: 0 }, FADE, 'linear', () => this.close(), FADE);
  }
  private stop(): void {
    timer.clear(this, this.count);
    timer.clear(this, this.giveWay);
    Tween.clearAll(this);
  }
  override onHide(): void {
    this.stop();
    this.ui3dEffect.clearAllEffect();
    this.alpha = 1;
    super.onHide();
  }
}
