import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { Identity12 } from '#net/Identity';
import { FightTextManager, type FlyingText } from '#scene/effects/FightTextManager';
import { G } from '#scene/G';
import { PosUtil } from '#scene/PosUtil';
import { FightLogic } from '../FightLogic';

/** What happens to a fighter within so many milliseconds is one moment. */
export const SOON = 100;
/** Places over and beside the head. */
const PLACES = [0, -42, 42, -84, 84, -126, 126].flatMap((up) => [0, -48, 48, -92, 92].map((aside) => ({ aside, up })));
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
  private readonly texts = new Map<FlyingText, Shown>();
  private readonly seen = new Vector3();

  show(): void {
    Dispatcher.on(LocalEventName.FightTips, this, this.onFightText);
    timer.frameLoop(1, this, this.follow);
  }
  hide(): void {
    Dispatcher.off(LocalEventName.FightTips, this, this.onFightText);
    timer.clearAll(this);
    this.texts.clear();
    FightTextManager.clear();
  }
  private onFightText(text: string, hurtType: number, { x, y }: Vector3, who: Identity12, place: Vector3): void {
    const { sign } = who;
    const { now } = timer;
    // a ship hits everybody while others strike: numbers of one moment become one
    for (const [one, each] of this.texts) {
      if (each.sign !== sign || each.hurtType !== hurtType || now - each.time >= SOON) continue;
      each.sum += Number(text);
      FightTextManager.write(one, String(each.sum), hurtType);
      return;
    }
    const fighter = FightLogic.ins.field.fighter(who);
    const top = Math.max(TOP, fighter?.isBoss ? y + BELOW_NAME : y);
    const shown = FightTextManager.showFightText(
      text,
      { x, y: top },
      hurtType,
      FightLogic.ins.timeSpeed,
      fighter?.self ? OWN : 1,
    );
    if (!shown) return;
    const others = [...FightTextManager.flying.keys()].filter((each) => each !== shown);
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
      if (overlap(each, shown)) FightTextManager.flying.get(each)!.timeScale = FightLogic.ins.timeSpeed * HASTE;
    this.texts.set(shown, { sign, hurtType, sum: Number(text), time: now, place, aside: best.aside });
  }
  private follow(): void {
    for (const [text, { place, aside }] of this.texts) {
      if (!FightTextManager.flying.has(text)) this.texts.delete(text);
      else if (G.sceneManager.gameScene.poses.isCameraAction)
        text.x = within(text, PosUtil.worldToScreen(place, this.seen).x + aside);
    }
  }
}
const halfWidth = ({ txt, scaleX }: FlyingText): number => (txt.textWidth * scaleX) / 2;
const halfHeight = ({ txt, scaleY }: FlyingText): number => (txt.textHeight * scaleY) / 2;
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
