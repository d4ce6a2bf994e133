import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { skillTable } from '#core/tables/t_skill';
import { type SkillModelRow, skillModelTable } from '#core/tables/t_skill_model';
import { MathUitl } from '#core/values/MathUitl';
import { timer } from '#engine/stage/Timer';
import { EffectMgr } from '#scene/effects/EffectMgr';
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
const EFFECT_TIME = 1200;
const BREAST = 1;

/** Marches on, and strikes monsters that come near. */
export class AIHandup extends MoveForwardAI<HeadObject> {
  skillId = 0;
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
      attack.due = Number.POSITIVE_INFINITY;
      this.target?.play(Action.MobileAttack);
      this.play(this.look?.selfEffectsList.map(({ name }) => name) ?? [], this.target);
      timer.once(HIT_DELAY, monster, () => this.hit(monster));
    }
  }
  private get look(): SkillModelRow | undefined {
    return skillModelTable.get(skillTable.get(this.skillId)?.modelId ?? 0);
  }
  private play(effects: readonly string[], at?: HeadObject, height = 0): void {
    if (!at) return;
    for (const effect of effects) {
      const { x, y, z } = at.transform.localPosition;
      const shown = EffectMgr.createEffect3DBase(effect, x, y + height, z);
      shown.time = EFFECT_TIME;
      shown.play();
    }
  }

  private hit(monster: HeadObject): void {
    monster.updateLife(0, 1, FALL_TIME);
    monster.play(Action.Hurt);
    const effect = this.look?.hitEffect;
    if (effect) this.play([effect], monster, BREAST);
    const at = monster.getHeadScreenPos();
    FightTextManager.showFightText(`-${MathUitl.random(100, 10_000)}`, at);
    Dispatcher.raise(LocalEventName.HandupFlyItems, new Vector3(at.x, at.y, 0));
    timer.once(HIT_DELAY, monster, () => {
      this.play(['death_human'], monster);
      this.atkTargetMap.delete(monster);
      monster.dispose();
    });
  }

  override dispose(): void {
    for (const monster of this.atkTargetMap.keys()) {
      timer.clearAll(monster);
      monster.dispose();
    }
    this.atkTargetMap.clear();
    super.dispose();
  }
}
