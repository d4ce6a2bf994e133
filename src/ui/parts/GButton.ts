import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { StringUtil } from '#core/values/StringUtil';
import { GButton as LibraryButton } from '#engine/interface/GButton';
import type { PointerEvent2D } from '#engine/stage/Stage';

import { isLocked, lockWhile } from './lockWhile';

// biome-ignore lint/suspicious/noExplicitAny: listeners of every shape are stored side by side
type ClickListener = (...args: any[]) => unknown;

const SOUND_BY_NAME: Record<string, string> = {
  btn_close: 'click_close',
  btn_dating: 'click_dating',
  btn_yingxiong: 'click_dating',
  btn_cangku: 'click_cangku',
  btn_zhandou: 'click_zhandou',
  btn_xuni: 'click_xuni',
  btn_lianmeng: 'click_lianmeng',
  btn_zhanjian: 'click_zhanjian',
  btn_upStar: 'click_hero_star',
  btn_picture: 'click_model',
  btn_model: 'click_model',
  btn_story: 'click_hero_story',
};

/** The client's button: plays a sound, and ignores double taps for listeners added with `onClick`. */
export class GButton extends LibraryButton {
  /** Clicks this soon after the last one count as the same, in milliseconds. */
  clickDelay = 200;
  /**
   * Each press is a choice of its own, for which its place must have rested for so many milliseconds: another one at once
   * would replace what nobody has seen yet, or pay for the next thing.
   */
  pause = 0;
  /** Name of the button's sound; chosen at the first click where nobody has set it. */
  clickSound = '';
  private listeners: { caller: unknown; listener: ClickListener; args: unknown[] }[] = [];
  private lastClick = Number.NEGATIVE_INFINITY;

  onClick(caller: unknown, listener: ClickListener, args: unknown[] | null = null): void {
    if (this.listeners.some((each) => each.caller === caller && each.listener === listener)) return;
    this.listeners.push({ caller, listener, args: args ?? [] });
    this.on('click', this, this.onRealClick);
  }
  offClick(caller: unknown, listener: ClickListener): void {
    this.listeners = this.listeners.filter((each) => each.caller !== caller || each.listener !== listener);
    if (!this.listeners.length) this.off('click', this, this.onRealClick);
  }

  /** Whether a press is ignored, because requests of the last one aren't answered yet. */
  get isDeaf(): boolean {
    return isLocked(this);
  }

  private get isDoubleTap(): boolean {
    return performance.now() - this.lastClick <= this.clickDelay;
  }
  protected override onClicked(): void {
    // a check box keeps its mark when nobody would hear of the change
    if (this.mode !== 'check' || !(this.isDoubleTap || this.isDeaf)) super.onClicked();
    this.clickSound ||= this.getSound();
    AudioManager.playUISound(this.clickSound);
    Dispatcher.event(LocalEventName.GButtomClick);
  }

  private onRealClick(event: PointerEvent2D): void {
    // nor does the card on which the button lies take the press
    if (this.isDoubleTap || this.isDeaf) event.stopped = true;
    if (this.isDoubleTap) return;
    this.lastClick = performance.now();
    lockWhile(this, () => {
      for (const { caller, listener, args } of [...this.listeners]) listener.call(caller, ...args, event);
    });
  }
  private getSound(): string {
    const caption = StringUtil.trimAll(this.title);
    const byTitle = { [Lang.get('确定')]: 'click_ok', [Lang.get('取消')]: 'click_cancel' }[caption];
    return SOUND_BY_NAME[this.name] ?? byTitle ?? 'click_default';
  }
}
