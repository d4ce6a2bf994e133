import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { StringUtil } from '#core/values/StringUtil';
import { GButton as LibraryButton } from '#engine/interface/GButton';
import type { PointerEvent2D } from '#engine/stage/Stage';

import { isLocked, lockWhile, SECOND_TAP } from './lockWhile';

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

/** What was pressed last, and when; once it is answered, when that was. */
interface Press {
  event: PointerEvent2D;
  meaning: string;
  time: number;
}
let last: Press | undefined;

/** The client's button: plays a sound, and ignores double taps for listeners added with `onClick`. */
export class GButton extends LibraryButton {
  /** Clicks this soon after the last one count as the same, in milliseconds. */
  clickDelay = 200;
  /** A second press would replace what the first has brought, before anybody has seen it, or pay for something else. */
  isOnce = false;
  /** Each press goes one step on, and the title only tells how far: taps may follow each other quickly. */
  isStepped = false;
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
  /** What a press on it means. Its numbers may count on. */
  private get meaning(): string {
    return this.isStepped ? this.name : `${this.name} ${this.title.replace(/\d+/g, '')}`;
  }
  /**
   * Whether it is the second tap of an impatient finger, and would do something else than the first: another button has
   * taken the place of the pressed one, or the same now does the opposite.
   */
  private isStray(event: PointerEvent2D): boolean {
    if (!last || last.event === event) return false;
    const isSecond = event.isSecond || (event.isAgain && performance.now() - last.time <= SECOND_TAP);
    return !!isSecond && (this.isOnce || this.mode === 'check' || this.meaning !== last.meaning);
  }
  protected override onClicked(event: PointerEvent2D): void {
    // a check box keeps its mark when nobody would hear of the change
    if (this.mode !== 'check' || !(this.isDoubleTap || this.isDeaf || this.isStray(event))) super.onClicked(event);
    this.clickSound ||= this.getSound();
    AudioManager.playUISound(this.clickSound);
    Dispatcher.event(LocalEventName.GButtomClick);
  }

  private onRealClick(event: PointerEvent2D): void {
    const isIgnored = this.isDoubleTap || this.isStray(event);
    // nor does the card on which the button lies take the press
    if (isIgnored || this.isDeaf) event.stopped = true;
    if (isIgnored) return;
    const time = performance.now();
    this.lastClick = time;
    const press = { event, meaning: this.meaning, time };
    const run = (): void => {
      last = press;
      for (const { caller, listener, args } of [...this.listeners]) listener.call(caller, ...args, event);
    };
    lockWhile(this, run, () => {
      press.time = performance.now();
    });
  }
  private getSound(): string {
    const caption = StringUtil.trimAll(this.title);
    const byTitle = { [Lang.get('确定')]: 'click_ok', [Lang.get('取消')]: 'click_cancel' }[caption];
    return SOUND_BY_NAME[this.name] ?? byTitle ?? 'click_default';
  }
}
