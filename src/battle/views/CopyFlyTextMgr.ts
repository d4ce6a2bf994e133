import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { Identity12 } from '#net/Identity';
import { G } from '#scene/G';
import { PosUtil } from '#scene/PosUtil';
import { FightLogic } from '../FightLogic';
import { CopyFlyTexts, type FlyingText } from './CopyFlyTexts';

/** What happens to a fighter within so many milliseconds stands in a column, each so much higher. */
export const SOON = 100;
export const STEP = 23;
/** Places over and beside the head. */
const PLACES = [0, -42, 42, -84, 84, -126, 126].flatMap((up) => [0, -48, 48, -92, 92].map((aside) => ({ aside, up })));
/** The share of a line's height that digits fill. */
const DIGITS = 0.62;
/** How much nearer a place must be to make up for each unit by which a number there reaches into another one. */
const COVERS = 20;
/** Numbers rise to here at most: names of skills are above, and buttons on the right. */
const TOP = 400;
const RIGHT = 95;
/** Older numbers below a new one disappear so many times faster. */
const HASTE = 3;
/** Damage to own fighters is smaller, since their cards show it, too. */
const OWN = 0.7;
/** A boss keeps his name, so his numbers rise below it. */
const BELOW_NAME = 120;

interface Shown {
  place: Vector3;
  aside: number;
}

/** Shows the numbers over fighters, and keeps them there when the camera moves. */
export class CopyFlyTextMgr {
  private readonly texts = new Map<FlyingText, Shown>();
  private readonly flyTextTimes = new Map<string, { time: number; y: number }>();
  private readonly seen = new Vector3();

  show(): void {
    Dispatcher.on(LocalEventName.FightTips, this, this.onFightText);
    timer.frameLoop(1, this, this.follow);
  }
  hide(): void {
    Dispatcher.off(LocalEventName.FightTips, this, this.onFightText);
    timer.clearAll(this);
    this.texts.clear();
    this.flyTextTimes.clear();
    CopyFlyTexts.clear();
  }
  private onFightText(text: string, hurtType: number, { x, y }: Vector3, who: Identity12, place: Vector3): void {
    if (!text) return;
    const { sign } = who;
    const { now } = timer;
    const before = this.flyTextTimes.get(sign);
    const isSoon = !!before && now - before.time < SOON;
    const fighter = FightLogic.ins.field.fighter(who);
    const top = Math.max(TOP, isSoon ? before.y - STEP : fighter?.isBoss ? y + BELOW_NAME : y);
    const shown = CopyFlyTexts.show(text, { x, y: top }, hurtType, FightLogic.ins.timeSpeed, fighter?.self ? OWN : 1);
    if (!shown) return;
    const others = [...CopyFlyTexts.flying.keys()].filter((each) => each !== shown);
    let best = { aside: 0, y: top, cost: Infinity };
    for (const { aside, up } of PLACES) {
      if (top + up < TOP) continue;
      shown.setXY(within(shown, x + aside), top + up);
      const covered = others.reduce((sum, each) => sum + overlap(each, shown), 0);
      const cost = covered * COVERS + Math.hypot(aside, up);
      if (cost < best.cost) best = { aside, y: shown.y, cost };
    }
    shown.setXY(within(shown, x + best.aside), best.y);
    for (const each of others)
      if (overlap(each, shown)) CopyFlyTexts.flying.get(each)!.timeScale = FightLogic.ins.timeSpeed * HASTE;
    this.flyTextTimes.set(sign, { time: now, y: shown.y });
    this.texts.set(shown, { place, aside: best.aside });
  }
  private follow(): void {
    for (const [text, { place, aside }] of this.texts) {
      if (!CopyFlyTexts.flying.has(text)) this.texts.delete(text);
      else if (G.sceneManager.gameScene.poses.isCameraAction)
        text.x = within(text, PosUtil.worldToScreen(place, this.seen).x + aside);
    }
  }
}
const halfWidth = ({ txt, scaleX }: FlyingText): number => (txt.textWidth * scaleX) / 2;
const halfHeight = ({ txt, scaleY }: FlyingText): number => (txt.textHeight * scaleY * DIGITS) / 2;
/** By how much a text reaches into one that has just appeared, or will when both have risen. */
function overlap(before: FlyingText, shown: FlyingText): number {
  const aside = halfWidth(before) + halfWidth(shown) - Math.abs(before.x - shown.x);
  const risen = before.y + before.txt.y * before.scaleY;
  const above =
    halfHeight(before) + halfHeight(shown) - Math.min(Math.abs(before.y - shown.y), Math.abs(risen - shown.y));
  return aside > 0 && above > 0 ? Math.min(aside, above) : 0;
}
/** Where a text is seen whole, unless its fighter is out of sight. */
function within(text: FlyingText, x: number): number {
  const room = halfWidth(text);
  if (x < -room || x > stage.width + room) return x;
  return Math.min(stage.width - RIGHT - room, Math.max(room, x));
}
