import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Transition } from '#engine/interface/Transition';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { Identity12 } from '#net/Identity';
import { type FlyingText, FlyText } from '#scene/effects/FlyText';
import { G } from '#scene/G';
import { PosUtil } from '#scene/PosUtil';
import { FightLogic } from '../FightLogic';

/** Texts of a fighter within so many milliseconds are placed above one another. */
export const SOON = 100;
const LINE = 23;
/** Places over and beside the head: the first free one is used, else they take turns. */
const PLACES = [
  [-44, 0],
  [44, 0],
  [0, -36],
  [-84, -36],
  [84, -36],
  [0, -72],
] as const;
/** Half of a sign on a text of full size. */
const SIGN = { x: 14, y: 18 };
/** Older numbers below a new one disappear so many times faster. */
const HASTE = 3;
/** Damage to own fighters is smaller, since their cards show it, too. */
const OWN = 0.7;
/** A boss keeps his name, so his numbers rise below it. */
const BELOW_NAME = 120;

interface Shown {
  /** Whose it is, and the kind of hurt. */
  sign: string;
  hurtType: number;
  sum: number;
  time: number;
  place: Vector3;
  aside: number;
}

/** Shows the numbers over fighters, and keeps them there when the camera moves. */
export class CopyFlyTextMgr {
  private readonly last = new Map<string, { time: number; y: number }>();
  private readonly texts = new Map<FlyingText, Shown>();
  private count = 0;
  private readonly seen = new Vector3();

  show(): void {
    Dispatcher.on(LocalEventName.FightTips, this, this.onFightText);
    timer.frameLoop(1, this, this.follow);
  }
  hide(): void {
    Dispatcher.off(LocalEventName.FightTips, this, this.onFightText);
    timer.clearAll(this);
    this.last.clear();
    this.texts.clear();
    FlyText.clear();
  }
  private onFightText(text: string, hurtType: number, { x, y }: Vector3, who: Identity12, place: Vector3): void {
    const { sign } = who;
    const { now } = timer;
    // a ship hits everybody while others strike: numbers of one moment become one
    for (const [one, each] of this.texts) {
      if (each.sign !== sign || each.hurtType !== hurtType || now - each.time >= SOON) continue;
      each.sum += Number(text);
      FlyText.write(one, String(each.sum), hurtType);
      return;
    }
    const fighter = FightLogic.ins.field.fighter(who);
    const before = this.last.get(sign);
    const isSoon = before && now - before.time < SOON;
    const top = isSoon ? before.y - LINE : fighter?.isBoss ? y + BELOW_NAME : y;
    this.last.set(sign, { time: now, y: top });
    const shown = FlyText.show(text, { x, y: top }, hurtType, FightLogic.ins.timeSpeed, fighter?.self ? OWN : 1);
    if (!shown) return;
    const free = PLACES.find(([aside, up]) => !this.below(shown, within(shown, x + aside), top + up).length);
    const [aside, up] = free ?? PLACES[this.count++ % PLACES.length]!;
    shown.setXY(within(shown, x + aside), top + up);
    for (const way of this.below(shown, shown.x, shown.y)) way.timeScale = FightLogic.ins.timeSpeed * HASTE;
    this.texts.set(shown, { sign, hurtType, sum: Number(text), time: now, place, aside });
  }
  /** The older texts that a new one at this place would cover. */
  private below(shown: FlyingText, x: number, y: number): Transition[] {
    const isBelow = (text: FlyingText): boolean =>
      text !== shown &&
      Math.abs(text.x - x) < half(text) + half(shown) &&
      Math.abs(text.y + text.txt.y * text.scaleY - y) < SIGN.y * (text.scaleY + shown.scaleY);
    return [...FlyText.flying].filter(([text]) => isBelow(text)).map(([, way]) => way);
  }
  private follow(): void {
    for (const [text, { place, aside }] of this.texts) {
      if (!FlyText.flying.has(text)) this.texts.delete(text);
      else if (G.sceneManager.gameScene.poses.isCameraAction)
        text.x = within(text, PosUtil.worldToScreen(place, this.seen).x + aside);
    }
  }
}
const half = ({ txt, scaleX }: FlyingText): number => txt.text.length * SIGN.x * scaleX;
/** Where a text is seen whole, unless its fighter is out of sight. */
function within(text: FlyingText, x: number): number {
  const room = half(text);
  if (x < -room || x > stage.width + room) return x;
  return Math.min(stage.width - room, Math.max(room, x));
}
