import { AudioManager } from '#core/device/AudioManager';
import { effectTimeEntries } from '#core/tables/c_effect_time';
import { skillTable } from '#core/tables/t_skill';
import { type SkillModelRow, skillModelTable } from '#core/tables/t_skill_model';
import type { SFightActionHurt } from '#protocol/fight';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import { EffectMgr } from '#scene/effects/EffectMgr';
import { type FlyKind, FlyText } from '#scene/effects/FlyText';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { Action } from '#scene/models/AnimatorCtr';
import { SceneUtil } from '#scene/SceneUtil';

export interface Hit {
  target: HeadObject;
  hurt: SFightActionHurt;
}

const LEAST_TIME = 2000;
const FLIGHT = 300;
const ACTIONS: Record<string, Action> = { attack: Action.Attack, skill01: Action.Skill01, skill02: Action.Skill02 };
/** Heights at which effects play on models that lack the bone. */
const HEIGHTS: Record<string, number> = { chest: 0.9, head: 1.5 };
const HEAL = 102;
const KINDS: Record<number, FlyKind> = { 2: 'crit', 7: 'continued', [HEAL]: 'cure', 107: 'absorb' };

export function getEffectTime(name: string): number {
  return Math.max(LEAST_TIME, effectTimeEntries.get(name) ?? 0);
}

/** Shows what a skill looks like, and lets its hurts land at the right moment. */
export function playSkill(skillId: number, caster: HeadObject, target: HeadObject | undefined, hits: Hit[]): void {
  const skill = skillTable.get(skillId);
  const look = skillModelTable.get(skill?.modelId ?? 0);
  let hurtTime = skill?.hurtTime ?? 0;
  if (look) {
    caster.play(ACTIONS[look.action] ?? Action.Attack);
    const [voice] = look.voices.split('#');
    if (voice) AudioManager.playVoice(voice);
    if (caster.self || !SceneUtil.isLowStat) hurtTime += playLook(look, caster, target, hurtTime);
  }
  FightTimer.timer.once(hurtTime, hits, () => land(hits));
}

/** Answers by how much later a shot arrives. */
function playLook(look: SkillModelRow, caster: HeadObject, target: HeadObject | undefined, hurtTime: number): number {
  for (const entry of look.selfEffects.split('&').filter(Boolean)) {
    const [name, bone = ''] = entry.split('#');
    const effect = show(name!, caster, HEIGHTS[bone] ?? 0, 0);
    if (bone) caster.addEffectToBones(effect, bone);
  }
  if (!target || target.isDead) return 0;
  let flight = 0;
  if (look.flyEffect) {
    const { x, z } = caster.transform.localPosition;
    const end = target.transform.localPosition;
    const shot = EffectMgr.createMoveEffect(look.flyEffect, x, 0, z);
    shot.transform.localRotation = caster.transform.localRotation.clone();
    shot.moveTo(end.x, 0, end.z, FLIGHT, hurtTime);
    flight = FLIGHT;
  }
  const wait = look.targetAtOnce ? 0 : hurtTime + flight;
  for (const name of look.targetEffects.split('&').filter(Boolean)) show(name, target, 0, wait);
  if (look.hitEffect) show(look.hitEffect, target, HEIGHTS.chest!, hurtTime + flight);
  return flight;
}
function show(name: string, at: HeadObject, height: number, wait: number): Effect3DBase {
  const { x, z } = at.transform.localPosition;
  const effect = EffectMgr.createEffect3DBase(name, x, height, z);
  effect.transform.localRotation = at.transform.localRotation.clone();
  effect.time = getEffectTime(name);
  if (wait) effect.delay = wait;
  else effect.play();
  return effect;
}

function land(hits: readonly Hit[]): void {
  for (const { target, hurt } of hits) takeHurt(target, hurt);
}
/** The number rises before the life falls: a killing hit shows its number too. */
export function takeHurt(target: HeadObject, { hurt, hurtType, life }: SFightActionHurt): void {
  // the battle may have been left while the blow was on its way
  if (target.isDispose) return;
  if (!target.isDead) {
    const sign = hurtType === HEAL ? '+' : '-';
    FlyText.show(sign + Math.floor(hurt), target.getHeadScreenPos(), KINDS[hurtType]);
  }
  target.hurt(hurt, hurtType, life);
}
