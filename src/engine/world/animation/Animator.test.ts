/*
 * These tests step a small scene by hand and compare where an arm stands, which events were told
 * and which script calls were made. Each test builds its own scene, animator and clips, so nothing
 * carries over from one to the next.
 */
import { expect, it, vi } from 'vitest';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { AnimationClip } from './AnimationClip';
import { Animator } from './Animator';
import { AnimatorControllerLayer } from './AnimatorControllerLayer';
import { AnimatorState } from './AnimatorState';
import { AnimatorStateScript } from './AnimatorStateScript';
import { KeyframeNode, KeyframeType } from './KeyframeNode';

/** Moves "arm" from 0 to `way` within a second, and turns it about y from the start on. */
function clip(way: number, islooping: boolean): AnimationClip {
  const made = Object.assign(new AnimationClip(), { _duration: 1, islooping });
  const values = Float32Array.of(0, 0, 0, way, 0, 0);
  made._nodes.push(new KeyframeNode(KeyframeType.Position, ['arm'], '', [], Float32Array.of(0, 1), values));
  // A single key holds the turn for the whole clip. Half the angle is `way / 20`: 0.2 for "walk"
  // and 0.4 for "hit".
  const turn = Float32Array.of(0, Math.sin(way / 20), 0, Math.cos(way / 20));
  made._nodes.push(new KeyframeNode(KeyframeType.Rotation, ['arm'], '', [], Float32Array.of(0), turn));
  made._animationEvents.push({ time: 0.5, eventName: 'Attack' });
  return made;
}

function model(): { scene: Scene3D; animator: Animator; arm: Sprite3D; x: () => number; blows: () => number } {
  const scene = new Scene3D();
  const figure = scene.addChild(new Sprite3D());
  const arm = figure.addChild(new Sprite3D('arm'));
  const animator = figure.addComponent(Animator);
  // The figure has nothing that can be rendered, so with the default culling it would count as
  // unseen and the arm would never move.
  animator.cullingMode = Animator.CULLINGMODE_ALWAYSANIMATE;
  const layer = new AnimatorControllerLayer('');
  animator.addControllerLayer(layer);
  for (const [name, way, islooping] of [
    ['walk', 4, true],
    ['hit', 8, false],
  ] as const) {
    layer.addState(Object.assign(new AnimatorState(), { name, clip: clip(way, islooping) }));
  }
  let blows = 0;
  figure.on('Attack', null, () => blows++);
  const x = (): number => Math.round(arm.transform.localPositionX * 1e4) / 1e4;
  return { scene, animator, arm, x, blows: () => blows };
}

it('plays round after round, and tells the moments that it passes', () => {
  const { scene, animator, x, blows } = model();
  animator.play('walk');
  scene._step(0.25);
  expect([x(), blows()]).toEqual([1, 0]);
  scene._step(0.5);
  expect([x(), blows()]).toEqual([3, 1]);
  // The time is now 1.55, which is 0.55 into the second round: 0.55 * 4 = 2.2. The blow at 1.5 was
  // passed on the way.
  scene._step(0.8);
  expect([x(), blows()]).toEqual([2.2, 2]);
});

it('stops at the end of what does not repeat, and tells its scripts', () => {
  const { scene, animator, x, blows } = model();
  const script = animator.getControllerLayer()!.getAnimatorState('hit')!.addScript(AnimatorStateScript);
  const [update, exit] = [vi.spyOn(script, 'onStateUpdate'), vi.spyOn(script, 'onStateExit')];
  animator.play('hit');
  // Three steps reach 0.9 and update. The fourth passes 1 and calls only the exit, and the fifth
  // just holds the last pose.
  for (let i = 0; i < 5; i++) scene._step(0.3);
  expect([x(), blows()]).toEqual([8, 1]);
  expect([update.mock.calls, exit.mock.calls]).toMatchObject([{ length: 3 }, { length: 1 }]);
  expect(animator.getCurrentAnimatorPlayState()!.normalizedTime).toBeGreaterThanOrEqual(1);
});

it.each([
  ['walk', ['start', 'start', 'end']],
  ['hit', ['start', 'end']],
])('tells the first and the last moment of %s', (name, expected) => {
  const { scene, animator } = model();
  const told: string[] = [];
  for (const [time, eventName] of [
    [0, 'start'],
    [1, 'end'],
  ] as const) {
    animator.getControllerLayer()!.getAnimatorState(name)!.clip!._animationEvents.push({ time, eventName });
    animator.owner.on(eventName, null, () => told.push(eventName));
  }
  animator.play(name);
  // The fourth step goes from 0.9 to 1.2. For "walk" it passes both the end and the next start,
  // told in the order of the event list. For "hit" the time stops at 1, so only the end is told.
  for (let i = 0; i < 4; i++) scene._step(0.3);
  expect(told).toEqual(expected);
});

it('melts from the pose shown into the next, and stands still at speed 0', () => {
  const { scene, animator, arm, x } = model();
  animator.play('walk');
  scene._step(0.5);
  animator.crossFade('hit', 0.4, 0, 0);
  scene._step(0.2);
  expect(x()).toBe(1.8); // half of 2 and half of 1.6
  // Half way between the half angles 0.2 and 0.4.
  expect(arm.transform.localRotation.y).toBeCloseTo(Math.sin(0.3));
  animator.speed = 0;
  scene._step(0.2);
  expect(x()).toBe(1.8);
  animator.speed = 1;
  scene._step(0.3);
  // "hit" is 0.5 seconds in, and 0.5 / 0.4 is past 1, so its own pose shows unblended.
  expect(x()).toBe(4);
});
