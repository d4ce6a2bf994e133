import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { timer } from '#engine/stage/Timer';
import type { Identity12 } from '#net/Identity';
import { type FlyingText, FlyText } from '#scene/effects/FlyText';
import { G } from '#scene/G';
import { PosUtil } from '#scene/PosUtil';
import { FightLogic } from '../FightLogic';

/** Texts of one fighter that come so soon after each other stand above one another. */
export const SOON = 100;
const LINE = 23;
/** One after the other: to the left, to the right, in the middle. */
const ASIDE = [-44, 44, 0];
/** Older numbers within this distance of a new one leave so many times faster. */
const CROWDED = { x: 120, y: 48 };
const HASTE = 3;
/** What the own side suffers is seen on its cards, too. */
const OWN = 0.7;

/** The numbers over fighters, also while the camera moves. */
export class CopyFlyTextMgr {
  private readonly last = new Map<string, { time: number; y: number }>();
  private readonly places = new Map<FlyingText, { place: Vector3; aside: number }>();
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
    this.places.clear();
    FlyText.clear();
  }
  private onFightText(text: string, hurtType: number, { x, y }: Vector3, who: Identity12, place: Vector3): void {
    const { sign } = who;
    const before = this.last.get(sign);
    const top = before && timer.now - before.time < SOON ? before.y - LINE : y;
    this.last.set(sign, { time: timer.now, y: top });
    const aside = ASIDE[this.count++ % ASIDE.length]!;
    this.makeRoom(x + aside, top);
    const shown = FlyText.show(
      text,
      { x: x + aside, y: top },
      hurtType,
      FightLogic.ins.timeSpeed,
      FightLogic.ins.field.fighter(who)?.self ? OWN : 1,
    );
    if (shown) this.places.set(shown, { place, aside });
  }
  private makeRoom(x: number, y: number): void {
    for (const [text, way] of FlyText.flying) {
      const isNear = Math.abs(text.x - x) < CROWDED.x && Math.abs(text.y + text.txt.y - y) < CROWDED.y;
      if (isNear) way.timeScale = FightLogic.ins.timeSpeed * HASTE;
    }
  }
  private follow(): void {
    for (const [text, { place, aside }] of this.places) {
      if (!FlyText.flying.has(text)) this.places.delete(text);
      else if (G.sceneManager.gameScene.isCameraAction) text.x = PosUtil.worldToScreen(place, this.seen).x + aside;
    }
  }
}
