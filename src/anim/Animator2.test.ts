/*
 * Plays two hand-made clips on copies of a tiny model and checks what Animator2 shows. The clips
 * and an avatar go through WorldLoader once, while the model is built afresh for each test. Its
 * bones are gone from the copies, so a pose is read from the skin matrices, where element 12 is
 * the x of "arm". A typical test starts a clip on a copy, steps the scene by hand and compares
 * that x with the clip's straight line.
 */
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { KeyframeNode, KeyframeType } from '#engine/world/animation/KeyframeNode';
import { Mesh } from '#engine/world/drawing/Mesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { AnimationClip2 } from './AnimationClip2';
import { Animator2 } from './Animator2';
import { AnimatorBone } from './AnimatorBone';
import { Avatar2 } from './Avatar2';
import { SkinnedMeshSprite3D2 } from './SkinnedMeshSprite3D2';

const mesh = new Mesh(
  new VertexDeclaration([[VertexMesh.MESH_POSITION0, 3]]),
  new Uint8Array(36),
  Uint16Array.of(0, 1, 2),
);
mesh.boneNames = ['arm'];
// An identity bind pose leaves the bone's matrix unchanged, so the skin shows the place of "arm"
// itself.
mesh.inverseBindPoses = [new Matrix4()];

/** Moves "arm" along x within a second. */
const walk = Object.assign(new AnimationClip2(), { _duration: 1, _frameRate: 60, islooping: true });
/**
 * Not marked as looping, so it holds its end: frame 59 of 60 stands for time 1, not for 59/60.
 */
const hit = Object.assign(new AnimationClip2(), { _duration: 1, _frameRate: 60 });
const avatar = Avatar2._parse({
  version: '1',
  rootNode: {
    props: { name: '', translate: [0, 0, 0], rotation: [0, 0, 0, 1], scale: [1, 1, 1] },
    child: [{ props: { name: 'arm', translate: [0, 0, 0], rotation: [0, 0, 0, 1], scale: [1, 1, 1] } }],
  },
});
beforeAll(async () => {
  for (const [clip, way] of [
    [walk, 4],
    [hit, 8],
  ] as const) {
    // Two keys of x, y and z, at 0 and 1 second: after 0.5 s walk has "arm" at 2 and hit has it at
    // 4.
    const values = Float32Array.of(0, 0, 0, way, 0, 0);
    clip._nodes.push(new KeyframeNode(KeyframeType.Position, ['arm'], '', [], Float32Array.of(0, 1), values));
  }
  const light = Float32Array.of(0, 1, 1, 1, 1, 1);
  const path = ['material', 'light'];
  walk._nodes.push(new KeyframeNode(KeyframeType.Float, ['body'], '_render', path, Float32Array.of(0, 1), light));
  // Loaded beforehand, since _parse gets the avatar with getRes, which it doesn't await.
  for (const [name, loaded] of Object.entries({ walk, hit, avatar })) {
    WorldLoader.register(name, async () => loaded);
    await WorldLoader.load(name, { type: name });
  }
});

const layers = [{ name: '', states: ['walk', 'hit'].map((name) => ({ name, clipPath: name })) }];
let scene: Scene3D;
let model: Sprite3D;
beforeEach(() => {
  scene = new Scene3D();
  // raiseFrameRate only goes up and the tests share the clip, so a rate of 120 would stay for the
  // next one.
  Object.assign(walk, { _frameRate: 60 });
  for (const clip of [walk, hit]) clip.clearCacheFrames();
  model = new Sprite3D('model');
  const arm = model.addChild(new Sprite3D('arm'));
  arm.addChild(new Sprite3D('hand')).transform.localPositionY = 1;
  arm.addChild(new Sprite3D('linkBox')).addChild(new Sprite3D('torch'));
  const body = model.addChild(new SkinnedMeshSprite3D2(mesh, 'body'));
  body._onTreeBuilt(model);
  model.addComponent(Animator2)._parse({ layers, playOnWake: false, cullingMode: 0 });
});

interface Figure {
  root: Sprite3D;
  animator: Animator2;
  skin(): Float32Array;
}
/**
 * Copies the model into the scene, so that _step moves the copy. skin asks the renderer anew at
 * each call and thus gives the pose of that moment.
 */
function figure(original = model): Figure {
  const root = Sprite3D.instantiate(original, scene, false);
  const { _render } = root.getChildByName('body') as SkinnedMeshSprite3D2;
  return { root, animator: root.getComponent(Animator2)!, skin: () => _render._computeSkinnedData(mesh) };
}

test('figures have no bones, and share each pose with all others', () => {
  const [first, second] = [figure(), figure()];
  expect(first.root.getChildByName('arm')).toBeUndefined();
  const evaluate = vi.spyOn(walk, '_evaluate');
  for (const { animator } of [first, second]) animator.play('walk');
  scene._step(0.5);
  expect(first.skin()[12]).toBeCloseTo(2);
  expect(second.skin()).toBe(first.skin());
  // frameOf passes no nodes when it works out a whole pose. Calls with a list concern materials
  // alone, which each figure needs for itself, so they don't count.
  expect(evaluate.mock.calls.filter(([, , , nodes]) => !nodes)).toHaveLength(1);
});

test('a fade mixes the pose shown with the next one; the first movement needs none', () => {
  const { animator, skin } = figure();
  // Nothing has been shown yet, so crossFade poses at once and no fade begins.
  animator.crossFade('walk', 0.2, 0, 0);
  scene._step(0.75);
  expect(skin()[12]).toBeCloseTo(3);
  animator.crossFade('hit', 0.2, 0, 0);
  scene._step(0.1);
  // Halfway through the fade: the pose kept from walk is at 3, hit is at 0.1 * 8 = 0.8, and the
  // weight is 0.1 / 0.2.
  expect(skin()[12]).toBeCloseTo((3 + 0.8) / 2);
  scene._step(0.1);
  expect(skin()[12]).toBeCloseTo(1.6);
  // From 0.9 only 0.1 s of the clip is left, which cuts the fade from 0.5 s to 0.1 s.
  animator.crossFade('hit', 0.5, 0, 0.9);
  scene._step(0.1);
  expect(skin()[12], 'no fade outlasts its clip').toBeCloseTo(8);
  scene._step(5);
  expect(skin()[12], 'what stops shows its very end').toBe(8);
});

test.each([
  [[0.81], 60],
  [[0.5], 60],
  [[0.49], 90],
  [[0, 1], 120],
])('after the speeds %j a clip has %i frames a second', (speeds, rate) => {
  const { animator } = figure();
  animator.play('walk');
  scene._step(0.5);
  expect(walk.cacheFrames.size).toBe(1);
  // With [0, 1], speed 0 asks for 120 frames and speed 1 for 45, which is lower and changes
  // nothing.
  for (const speed of speeds) animator.speed = speed;
  expect(walk._frameRate).toBe(rate);
  // The setter drops the poses before it looks at the rate, so they go even where 60 stays 60.
  expect(walk.cacheFrames.size, 'known poses go with every change').toBe(0);
});

test('things follow bones, also those that no mesh needs', () => {
  const [early, { root, animator }] = [figure(), figure()];
  for (const each of [early.animator, animator]) each.play('walk');
  scene._step(0.5); // a moment that is known before anybody asks for the hand
  root.transform.localPositionZ = 7;
  const sword = root.addChild(new Sprite3D('sword'));
  expect(animator.linkSprite3DToAvatarNode('leg', sword)).toBe(false);
  // The mesh needs only "arm", so the cached pose lacks "hand". Linking poses the figure again,
  // and frameOf completes that frame.
  expect(animator.linkSprite3DToAvatarNode('hand', sword)).toBe(true);
  expect(sword.transform.position.toArray()).toEqual([expect.closeTo(2), 1, 7]);
  const torch = root._findByName('torch')!;
  expect(torch.transform.position.toArray(), 'what the file hangs there').toEqual([expect.closeTo(2), 0, 7]);
  expect(animator.unLinkSprite3DToAvatarNode(sword)).toBe(true);
  expect(animator.unLinkSprite3DToAvatarNode(sword)).toBe(false);
  scene._step(0.25);
  // At 0.75 s "arm" is at 3. The torch follows it; the sword stays at 2, where it was let go.
  expect([sword, torch].map(({ transform }) => transform.position.x)).toEqual([2, 3].map((x) => expect.closeTo(x)));
});

test('materials change for each figure alone, on known poses too', () => {
  const figures = [figure(), figure()].map(({ root, animator }) => {
    const material = { light: 0 };
    Object.defineProperty((root.getChildByName('body') as SkinnedMeshSprite3D2)._render, 'material', {
      value: material,
    });
    return { animator, material };
  });
  figures[0]!.animator.play('walk', 0, 0);
  figures[1]!.animator.play('walk', 0, 0.25);
  scene._step(0.25);
  // The first figure now reaches 0.5 s, a frame that the second worked out one step earlier. The
  // pose is known, but the light must still be set.
  scene._step(0.25);
  expect(figures.map(({ material }) => material.light)).toEqual([0.5, 0.75].map((light) => expect.closeTo(light)));
});

test('hair that swings on one figure leaves the others alone', () => {
  const [wild, calm] = [figure(), figure()];
  const springs = new AnimatorBone();
  springs.SetupParticles(['arm'], 0, 0);
  wild.animator.setDynamic(springs);
  for (const { animator } of [wild, calm]) animator.play('hit');
  for (let i = 0; i < 5; i++) {
    // Springs work in the world, so jerking the figure to and fro leaves behind what hangs on
    // "arm" and turns the bone.
    wild.root.transform.localPositionZ = i % 2;
    scene._step(0.1);
  }
  // Compares the first three columns with an identity matrix, whose ones stand at 0, 5 and 10; a
  // difference means that the bone was turned.
  const turned = (skin: Float32Array): boolean =>
    skin.slice(0, 12).some((value, i) => Math.abs(value - +(i % 5 === 0)) > 0.01);
  expect([turned(wild.skin()), turned(calm.skin())]).toEqual([true, false]);
  // The top of a chain is only turned, so its position is the clip's.
  expect(wild.skin()[12], 'still where the clip puts it').toBeCloseTo(calm.skin()[12]!);
});

test('the bones and all poses end with the loaded model; a copy that is left keeps its pose', () => {
  const [{ root }, { animator, skin }] = [figure(), figure()];
  animator.play('walk');
  scene._step(0.5);
  const [bone] = animator.skeleton!.bonesRootList;
  root.destroy();
  expect([walk.cacheFrames.size, bone!.destroyed]).toEqual([1, false]);
  model.destroy();
  expect([walk.cacheFrames.size, bone!.destroyed]).toEqual([0, true]);
  // This would bring "arm" to 3, but _pose returns early once the skeleton is destroyed.
  scene._step(0.25);
  expect(skin()[12]).toBeCloseTo(2);
});

test('an avatar lends its bones to a model without any', () => {
  const bare = new Sprite3D('bare');
  bare.addChild(new SkinnedMeshSprite3D2(mesh, 'body'))._onTreeBuilt(bare);
  bare.addChild(new Sprite3D('shield'));
  const links = [{ bone: 'arm', sprite: 'shield' }];
  const avatar = { path: 'avatar', linkSprites: links };
  bare.addComponent(Animator2)._parse({ layers, playOnWake: false, cullingMode: 0, avatar });
  const { root, animator, skin } = figure(bare);
  animator.play('walk');
  scene._step(0.5);
  expect([skin()[12], root.getChildByName('shield')!.transform.position.x]).toEqual([2, 2]);
  expect(root.getChildByName('arm')).toBeUndefined();
  animator.crossFade('hit', 0.5, 0, 0.5);
  // With lent bones crossFade poses at once: hit at half its length gives 0.5 * 8 = 4, where a
  // fade would still begin at 2.
  expect(skin()[12], 'no fade').toBeCloseTo(4);
});

test('there is one layer and no more', () => {
  const animator = new Sprite3D().addComponent(Animator2);
  // _parse adds the layers one by one, and addControllerLayer refuses the second.
  expect(() => animator._parse({ layers: [...layers, ...layers] })).toThrow('一个Animator只支持一个控制器！！！');
});
