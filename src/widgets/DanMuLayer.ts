/*
 * Queues texts from events and, once a show event has started two timers, sends one every two
 * seconds from right to left across the layer. A check on each frame sets the layer's alpha, which
 * the launcher reads: while it is 0, nothing leaves the queue. A launched text stays in the flying
 * list, from which lanes are chosen, until its tween ends or a clear event empties everything and
 * stops both timers.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { GTextField } from '#engine/interface/GTextField';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { LayerManager } from '#ui/views/LayerManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CommonDanmuShow]: [isShow: boolean];
    [LocalEventName.CommonDanmuSend]: [sent?: { text: string; isOwn?: boolean }];
  }
}

const PAUSE = 2000;
const LANES = [0, 1, 2, 3];
const COLORS = [Color.White, Color.Color_12, Color.Color_14, Color.Color_15, Color.Color_16];

interface Flying {
  text: GTextField;
  lane: number;
  time: number;
}

/** Short texts of players that scroll over the tournament screens. */
export class DanMuLayer {
  private waiting: string[] = [];
  private flying: Flying[] = [];
  private isRunning = false;
  private readonly layer = LayerManager.UI_DanMu;

  constructor() {
    Dispatcher.on(LocalEventName.CommonDanmuShow, this, (isShow: boolean) => {
      this.layer.visible = isShow;
      if (isShow) this.start();
    });
    Dispatcher.on(LocalEventName.CommonDanmuClear, this, this.clear);
    Dispatcher.on(LocalEventName.CommonDanmuSend, this, this.send);
  }
  /** Texts wait until comments are shown. */
  private send(sent?: { text: string }): void {
    if (sent?.text?.trim()) this.waiting.push(sent.text);
  }
  private start(): void {
    if (this.isRunning) return;
    this.isRunning = true;
    timer.frameLoop(1, this, this.giveWay);
    timer.loop(PAUSE, this, this.launch);
  }
  /** Comments would cross the words of an open window, also those of a help, a tip or a question. */
  private giveWay(): void {
    this.layer.alpha = stage.isShaded || LayerManager.UI_Popup.children.length ? 0 : 1;
  }
  private launch(): void {
    // Returns before the shift, so a text isn't lost while the layer is transparent.
    if (!this.layer.alpha) return;
    const words = this.waiting.shift();
    if (words === undefined) return;
    const time = MathUitl.random(6000, 14_000);
    const text = new GTextField();
    text.setup({ font: 'ruizi', size: 24, color: COLORS[MathUitl.random(0, COLORS.length - 1)]! });
    text.text = words;
    const lane = this.laneFor(time);
    text.setXY(root.width, 270 + lane * 40);
    this.layer.addChild(text);
    const entry = { text, lane, time };
    this.flying.push(entry);
    // At -width the right edge has just left the screen. The time covers the whole way, so a
    // longer text moves faster than a short one with the same time.
    Tween.to<GObject>(text, { x: -text.width }, time, 'linear', () => this.end(entry));
  }
  /** A free lane, or the one with the most room behind its last text. */
  private laneFor(time: number): number {
    const free = LANES.find((lane) => !this.flying.some((each) => each.lane === lane));
    if (free !== undefined) return free;
    const right = ({ text }: Flying): number => text.x + text.width;
    // Here all lanes are taken, so the list isn't empty and reduce needs no start value. The
    // smallest right edge wins; on a tie the earlier text.
    const farthest = this.flying.reduce((a, b) => (right(b) < right(a) ? b : a));
    if (time <= farthest.time) return farthest.lane;
    // A text that takes longer than the farthest goes behind the latest one with a shorter time
    // than its own: with times 9000, 7000, 6500 and 8000 in lanes 0 to 3 and lane 1 farthest, 7500
    // gets lane 2.
    return this.flying.findLast((each) => each.time < time)?.lane ?? farthest.lane;
  }
  private end(entry: Flying): void {
    this.flying = this.flying.filter((each) => each !== entry);
    Tween.clearAll(entry.text);
    entry.text.dispose();
  }
  private clear(): void {
    timer.clear(this, this.launch);
    timer.clear(this, this.giveWay);
    this.isRunning = false;
    this.waiting = [];
    // Each end replaces the list by a filtered copy, so this loop still walks over the old one and
    // reaches each text.
    for (const entry of this.flying) this.end(entry);
  }
}
