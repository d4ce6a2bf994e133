import { Matrix4 } from 'three/src/math/Matrix4.js';
import { expect, test } from 'vitest';
import { AnimationClip } from '#engine/world/AnimationClip';
import { AnimatorControllerLayer } from '#engine/world/AnimatorControllerLayer';
import { AnimatorState } from '#engine/world/AnimatorState';
import { KeyframeNode, KeyframeType } from '#engine/world/KeyframeNode';
import { Mesh } from '#engine/world/Mesh';
import { Scene3D } from '#engine/world/Scene3D';
import { SkinnedMeshSprite3D } from '#engine/world/SkinnedMeshSprite3D';
import { Sprite3D } from '#engine/world/Sprite3D';
import { VertexDeclaration } from '#engine/world/VertexDeclaration';
import { VertexMesh } from '#engine/world/VertexMesh';
import { Animator2 } from './Animator2';

const mesh = new Mesh(
  new VertexDeclaration([[VertexMesh.MESH_POSITION0, 3]]),
  new Uint8Array(36),
  Uint16Array.of(0, 1, 2),
);
mesh.boneNames = ['arm'];
mesh.inverseBindPoses = [new Matrix4()];

const clips = [4, 8].map((way) => {
  const clip = Object.assign(new AnimationClip(), { _duration: 1, islooping: true });
  const values = Float32Array.of(0, 0, 0, way, 0, 0);
  clip._nodes.add(new KeyframeNode(KeyframeType.Position, ['arm'], '', [], Float32Array.of(0, 1), values));
  return clip;
});

const scene = new Scene3D();
function figure(): { animator: Animator2; body: SkinnedMeshSprite3D; x: () => number } {
  const root = scene.addChild(new Sprite3D());
  root.addChild(new Sprite3D('arm'));
  const body = root.addChild(new SkinnedMeshSprite3D(mesh));
  body._onTreeBuilt(root);
  const animator = root.addComponent(Animator2);
  animator.cullingMode = Animator2.CULLINGMODE_ALWAYSANIMATE;
  const layer = new AnimatorControllerLayer('');
  animator.addControllerLayer(layer);
  clips.forEach((clip, i) => void layer.addState(Object.assign(new AnimatorState(), { name: `move${i}`, clip })));
  const { _render } = body;
  const x = (): number => (_render._frameSkin ?? _render._computeSkinnedData(mesh))[12]!;
  return { animator, body, x };
}

test('figures at the same moment of a clip share one skin', () => {
  const [first, second] = [figure(), figure()];
  for (const { animator } of [first, second]) animator.play('move0');
  scene._step(0.5);
  expect(first.x()).toBeCloseTo(2);
  expect(second.body._render._frameSkin).toBe(first.body._render._frameSkin);
});

test('a fade begins where the figure is seen, though its bones were left behind', () => {
  const [, late] = [figure(), figure()];
  late.animator.play('move0');
  scene._step(0.5);
  scene._step(0.25);
  late.animator.crossFade('move1', 0.2, 0, 0);
  scene._step(0.1);
  // half way from 3 to where the new clip is by now
  expect(late.x()).toBeCloseTo((3 + 0.8) / 2);
});

test('what hangs on a bone goes with it', () => {
  const { animator } = figure();
  const torch = new Sprite3D();
  expect(animator.linkSprite3DToAvatarNode('leg', torch)).toBe(false);
  expect(animator.linkSprite3DToAvatarNode('arm', torch)).toBe(true);
  animator.play('move0');
  scene._step(0.5); // a moment that is known already
  expect(torch.transform.position.x).toBeCloseTo(2);
});
