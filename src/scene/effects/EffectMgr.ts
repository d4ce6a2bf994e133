import { Vector3 } from 'three/src/math/Vector3.js';
import { URLManager } from '#core/screens/URLManager';
import { effectTimeEntries } from '#core/tables/c_effect_time';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { FightTimer } from '#scene/FightTimer';
import { Effect3DBase } from './Effect3DBase';
import { MoveEffect } from './MoveEffect';

const LEAST_TIME = 2000;

/** So many milliseconds an effect plays. */
export function getEffectTime(name: string): number {
  return Math.max(LEAST_TIME, effectTimeEntries.get(name) ?? 0);
}

/** Makes effects of fights. Those without a parent stand free in the scene. */
export class EffectMgr {
  /** Kept when the map changes. */
  static readonly holder = new Sprite3D('effect');

  /** Creates an effect. Those of a close-up use the clock that goes on while the battle is paused. */
  static createEffect3DBase(
    name: string,
    x: number,
    y: number,
    z: number,
    parent?: Sprite3D,
    timer = FightTimer.timer,
  ): Effect3DBase {
    return EffectMgr.put(new Effect3DBase(timer), name, x, y, z, parent);
  }
  static createMoveEffect(name: string, x: number, y: number, z: number, parent?: Sprite3D): MoveEffect {
    return EffectMgr.put(new MoveEffect(FightTimer.timer), name, x, y, z, parent);
  }
  private static put<T extends Effect3DBase>(
    effect: T,
    name: string,
    x: number,
    y: number,
    z: number,
    parent = EffectMgr.holder,
  ): T {
    effect.transform.localPosition = new Vector3(x, y, z);
    effect.load(URLManager.getEffect3dUrl(name));
    parent.addChild(effect);
    return effect;
  }
}
