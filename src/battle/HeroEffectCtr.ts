import { AudioManager } from '#core/device/AudioManager';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type SkillRow, skillTable } from '#core/tables/t_skill';
import { type SkillModelRow, skillModelTable } from '#core/tables/t_skill_model';
import { type Timer, timer } from '#engine/stage/Timer';
import type { SFightActionHurt } from '#protocol/fight';
import { AIUtils } from '#scene/ai/AIUtils';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import { EffectMgr, getEffectTime } from '#scene/effects/EffectMgr';
import { CRITICAL } from '#scene/effects/FightTextManager';
import { FightTimer } from '#scene/FightTimer';
import { type HeadObject, SILENT } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import { SceneUtil } from '#scene/SceneUtil';
import type { FightLogic } from './FightLogic';
import { WarshipShow } from './WarshipShow';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.FightPlayZiDangEffect]: [caster: HeadObject];
    [LocalEventName.FightPlayZiDangEffectFinish]: [];
  }
}

const FLIGHT = 300;
const CLOSER = 300;
/** Metres that a shot of the march flies. */
const SHORT_SHOT = 5;
/** Milliseconds between the beginning of the close-up and the skill. */
const BREATH = 500;
/** So long the camera stays close. Like the breath it is the player's time, also in faster battles. */
export const CLOSE_UP = 2000;
const DRAINED = 9;
/** Skills of this kind may hit several times, at the times that their look names. */
const SPREAD = 11;
/** Heights on models that lack the bone, as shares of that of the bar over the head. */
const HEIGHTS: Record<string, number> = { chest: 0.47, head: 0.76 };
/** What a blow sounds like where it lands: blade, weight, claws or a shot. */
const HIT_SOUNDS: Record<string, string> = {
  hit_cut: 'hit_blade',
  hit_blunt: 'hit_heavy',
  hit_claw: 'hit_claw',
  hit_shot: 'hit_energy',
};
/** Owner of all timers of skills, so that they can be cleared together. */
const deeds = { isCloseUp: false };

/** Stops all skills. A close-up ends at once, so that the camera is back in its place. */
export function clearSkills(): void {
  FightTimer.timer.clearAll(deeds);
  FightTimer.timerBack.clearAll(deeds);
  timer.clearAll(deeds);
  if (deeds.isCloseUp) endCloseUp();
  WarshipShow.clearZhanJians();
}

/** Milliseconds from the cast to its first blow. */
export function impactOf(skillId: number): number {
  const skill = skillTable.get(skillId);
  const flight = skillModelTable.get(skill?.modelId ?? 0)?.flyEffect ? FLIGHT : 0;
  return (skill?.hurtTime ?? 0) + flight;
}
/** Shows a skill's effects. Its damage comes with actions of the server. */
export function playEffect(
  skillId: number,
  caster: HeadObject,
  target: HeadObject | undefined,
  logic: FightLogic,
): void {
  const skill = skillTable.get(skillId);
  const look = skillModelTable.get(skill?.modelId ?? 0);
  face(caster, target);
  Dispatcher.raise(LocalEventName.FightSkill, skillId, caster, target, false);
  if (!skill || !(target || caster.isZhanjian)) return;
  if (!look) {
    if (skill.bullet && skillId === caster.zidanSkillId)
      Framework.logError(`子弹异常 t_skill_model没有找到对应的配置 技能 id=${skillId},skillModel=${skill.modelId}`);
    else if (Framework.isDebug && skill.attributeType === SPREAD && skill.suitBonus)
      Framework.logError(`战斗飘字异常！t_skillModel没有配置 技能 id=${skillId},请策划去配置，要不多段伤害显示有问题!`);
    return;
  }
  if (caster.isZhanjian) WarshipShow.playZhanJianEffect(look, caster, target, logic);
  const isGreat = caster.self && skill.bullet && skillId === caster.zidanSkillId;
  if (isGreat && target && !logic.isPause && !WarshipShow.isOn) closeUp(skill, look, caster, target, logic);
  else {
    speak(look, caster.self);
    // a ship fires at the first who still stands
    const isFiring = caster.isZhanjian && target?.self !== caster.self;
    const foe = isFiring ? logic.membersOf(!caster.self).find(({ isStanding }) => isStanding) : undefined;
    realPlayEffect(look, caster, foe ?? target, skill);
  }
}
/** Shows a blow of the march, where nobody is hurt. Its shots and lights go along with the hero. */
export function playMarching(skillId: number, hero: HeadObject, monster: HeadObject): void {
  const skill = skillTable.get(skillId);
  const look = skillModelTable.get(skill?.modelId ?? 0);
  if (!skill || !look) return;
  if (G.sceneManager.gameScene.isSeen) speak(look, true);
  for (const { name, bone } of look.selfEffectsList) {
    const light = EffectMgr.createEffect3DBase(name, 0, 0, 0, hero);
    light.time = getEffectTime(name);
    light.play();
    if (bone) hero.addEffectToBones(light, bone);
    else hero.carry(light);
  }
  const flight = look.flyEffect ? FLIGHT : 0;
  if (flight) {
    const shot = EffectMgr.createMoveEffect(look.flyEffect, 0, 0, 0, hero);
    hero.carry(shot);
    shot.moveTo(0, 0, SHORT_SHOT, FLIGHT, skill.hurtTime);
  }
  const wait = skill.hurtTime + flight;
  for (const name of look.targetEffectsList)
    show(name, monster, 0, look.targetAtOnce ? 0 : wait, FightTimer.timer, hero);
  if (look.hitEffect) strike(look.hitEffect, monster, wait);
}
const AHEAD = 100;
function face(caster: HeadObject, target?: HeadObject): void {
  if (caster.isHide) return;
  const at = caster.transform.position.clone();
  if (target && target.self !== caster.self) at.copy(target.transform.position);
  else at.z += caster.self ? AHEAD : -AHEAD;
  caster.lookAt(at.setY(0));
}
function speak({ voicesList: [first, second] }: SkillModelRow, isOwn: boolean): void {
  if (AudioManager.isPlayingDating) return;
  if (first) AudioManager.playVoice(first);
  if (second && isOwn) AudioManager.playVoice(second);
}

/** Pauses the battle, and moves the camera to the hero who acts. */
function closeUp(
  skill: SkillRow,
  look: SkillModelRow,
  caster: HeadObject,
  target: HeadObject,
  logic: FightLogic,
): void {
  const { gameScene: scene } = G.sceneManager;
  const [sound, cry] = look.voicesList;
  if (cry && !AudioManager.isPlayingDating) AudioManager.playVoice(cry);
  deeds.isCloseUp = true;
  Dispatcher.raise(LocalEventName.FightPlayZiDangEffect, caster);
  logic.pause(caster.entityId);
  scene.gray = true;
  scene.poses.cameraMoveTo(caster, CLOSER);
  timer.once(BREATH, deeds, () => {
    if (sound && !AudioManager.isPlayingDating) AudioManager.playVoice(sound);
    realPlayEffect(look, caster, target, skill);
  });
  FightTimer.timerBack.once(BREATH + skill.hurtTime, deeds, () => logic.resume());
  // another close-up right after this one delays its end
  timer.once(CLOSE_UP, deeds, endCloseUp);
}
function endCloseUp(): void {
  const { gameScene: scene } = G.sceneManager;
  deeds.isCloseUp = false;
  scene.gray = false;
  scene.poses.resetCameraPos();
  Dispatcher.raise(LocalEventName.FightPlayZiDangEffectFinish);
}

function realPlayEffect(
  look: SkillModelRow,
  caster: HeadObject,
  target: HeadObject | undefined,
  skill: SkillRow,
): void {
  if (!caster.isHide) caster.play(AIUtils.getActionName(look.id));
  if (!caster.self && SceneUtil.isLowStat) return;
  const { hurtTime } = skill;
  const clock = caster.self && skill.bullet ? FightTimer.timerBack : FightTimer.timer;
  if (!caster.isHide)
    for (const { name, bone = '' } of look.selfEffectsList) {
      const effect = show(name, caster, HEIGHTS[bone] ?? 0, 0, clock);
      if (bone) caster.addEffectToBones(effect, bone);
    }
  if (!target || target.isDead) return;
  if (look.flyEffect && !caster.isHide) {
    const { x, z } = caster.transform.localPosition;
    const end = target.transform.localPosition;
    const shot = EffectMgr.createMoveEffect(look.flyEffect, x, 0, z);
    shot.transform.localRotation = caster.transform.localRotation.clone();
    shot.moveTo(end.x, 0, end.z, FLIGHT, hurtTime);
  }
  const wait = impactOf(skill.id);
  for (const name of look.targetEffectsList)
    show(name, target, 0, look.targetAtOnce ? 0 : wait, FightTimer.timer, caster);
  if (!look.hitEffect) return;
  strike(look.hitEffect, target, wait);
  const sound = HIT_SOUNDS[look.hitEffect.slice(0, look.hitEffect.lastIndexOf('_'))];
  // some skills have this sound among their own
  if (sound && !look.voices.includes(sound) && !AudioManager.isPlayingDating)
    FightTimer.timer.once(wait, deeds, () => AudioManager.playVoice(sound));
}
/** Shows a hit on the body, together with its number. Whoever is hit may have moved since the cast. */
function strike(name: string, target: HeadObject, wait: number): void {
  const spark = show(name, target, HEIGHTS.chest!, wait, FightTimer.timer);
  FightTimer.timer.once(wait, deeds, () => {
    if (target.isDispose || spark.isDispose) return;
    const { x, z } = target.transform.localPosition;
    spark.transform.localPosition = spark.transform.localPosition.clone().setX(x).setZ(z);
  });
}
/** Shots and blasts go on the way that their sender looks. What begins at the feet surrounds the whole figure. */
function show(
  name: string,
  at: HeadObject,
  height: number,
  wait: number,
  clock: Timer,
  sender: HeadObject = at,
): Effect3DBase {
  const { x, z } = at.transform.localPosition;
  const effect = EffectMgr.createEffect3DBase(name, x, height * at.headHeight, z, undefined, clock);
  effect.transform.localRotation = sender.transform.localRotation.clone();
  if (!height) effect.fit(at);
  effect.time = getEffectTime(name);
  if (wait) effect.delay = wait;
  else effect.play();
  return effect;
}

type Hurt = Pick<SFightActionHurt, 'hurt' | 'hurtType' | 'life'>;
/** Adds to what the other side has lost. */
export function countHurt(target: HeadObject, { hurt, hurtType }: Hurt, logic: FightLogic): void {
  if (!target.self && hurtType !== DRAINED && !SILENT.includes(hurtType)) logic.totalDmg += hurt;
}
/** Shows the number before the life changes, so that a killing blow has its number, too. */
export function takeHurt(target: HeadObject, { hurt, hurtType, life }: Hurt, logic: FightLogic, isTold = true): void {
  // the player may have left the battle meanwhile
  if (target.isDispose) return;
  countHurt(target, { hurt, hurtType, life }, logic);
  if (isTold && !target.isDead) {
    const at = target.getHeadScreenPos();
    const text = String(Math.floor(hurt));
    Dispatcher.raise(LocalEventName.FightTips, text, hurtType, at, target.entityId, target.headPos.clone());
  }
  if (hurtType === CRITICAL) G.sceneManager.gameScene.poses.punch();
  target.hurt(hurt, hurtType, life);
}
