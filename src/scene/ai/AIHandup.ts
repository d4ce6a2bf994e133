/*
 * Lets a marching fighter kill monsters on its way. addAtkTarget sets when the swing is due,
 * update() starts it, and two timers on the monster, one after the other, then bring the hit and
 * the death. Monsters handed over here are also updated and disposed here.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { MathUitl } from '#core/values/MathUitl';
import { timer } from '#engine/stage/Timer';
import { EffectMgr, getEffectTime } from '#scene/effects/EffectMgr';
import { FightTextManager } from '#scene/effects/FightTextManager';
import { Action } from '#scene/models/AnimatorCtr';
import type { HeadObject } from '../fighters/HeadObject';
import { MoveForwardAI } from './MoveForwardAI';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** Where a defeated monster has left something. */
    [LocalEventName.HandupFlyItems]: [at: Vector3];
  }
}

const HIT_DELAY = 300;
const FALL_TIME = 280;
const DEATH = 'death_human';

/** Marches on, and strikes monsters that come near. */
export class AIHandup extends MoveForwardAI<HeadObject> {
  skillId = 0;
  /**
   * A monster stays in it from addAtkTarget to its death, so isAttacked holds until the last one
   * has gone.
   */
  private readonly atkTargetMap = new Map<HeadObject, { due: number }>();

  get isAttacked(): boolean {
    return this.atkTargetMap.size > 0;
  }
  /** The swing comes after so many milliseconds. */
  addAtkTarget(monster: HeadObject, time: number): void {
    this.atkTargetMap.set(monster, { due: timer.now + time });
  }
  override update(): void {
    super.update();
    for (const [monster, attack] of this.atkTargetMap) {
      monster.update();
      if (timer.now < attack.due) continue;
      // Keeps the entry, so the monster is still updated, but lets no later frame swing at it
      // again.
      attack.due = Number.POSITIVE_INFINITY;
      this.target?.play(Action.MobileAttack);
      if (this.target) Dispatcher.raise(LocalEventName.FightSkill, this.skillId, this.target, monster, true);
      timer.once(HIT_DELAY, monster, () => this.hit(monster));
    }
  }
  private hit(monster: HeadObject): void {
    monster.updateLife(0, 1, FALL_TIME);
    monster.play(Action.Hurt);
    const at = monster.getHeadScreenPos();
    // For show only: the number isn't taken from the monster's life.
    const text = `-${MathUitl.random(100, 10_000)}`;
    Dispatcher.raise(LocalEventName.FightTips, text, 1, at, monster.entityId, monster.headPos.clone());
    FightTextManager.showFightText(1, text, at);
    Dispatcher.raise(LocalEventName.HandupFlyItems, new Vector3(at.x, at.y, 0));
    // A swing due at 1000 hits at about 1300 and kills at about 1600.
    timer.once(HIT_DELAY, monster, () => {
      const { x, y, z } = monster.transform.localPosition;
      const death = EffectMgr.createEffect3DBase(DEATH, x, y, z);
      death.fit(monster);
      death.time = getEffectTime(DEATH);
      death.play();
      this.atkTargetMap.delete(monster);
      monster.dispose();
    });
  }

  override dispose(): void {
    for (const monster of this.atkTargetMap.keys()) {
      // A pending hit or death would otherwise still run on a monster that is already disposed.
      timer.clearAll(monster);
      monster.dispose();
    }
    this.atkTargetMap.clear();
    super.dispose();
  }
}
