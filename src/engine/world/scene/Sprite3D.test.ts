/*
 * Checks the scene tree from outside: how transforms combine along parents, when scripts are told
 * that their object is shown or hidden, and which bones a cloned model uses. The script tests
 * record events in one shared log, which each case empties as it reads it, so that the next starts
 * from nothing.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { describe, expect, it } from 'vitest';
import { Scene3D } from './Scene3D';
import { Script3D } from './Script3D';
import { SkinnedMeshSprite3D } from './SkinnedMeshSprite3D';
import { Sprite3D } from './Sprite3D';

/**
 * Rounds to six decimals, since turning by sines and cosines leaves tiny remainders where exact
 * zeros are expected.
 */
const at = (sprite: Sprite3D): number[] =>
  sprite.transform.position.toArray().map((value) => Math.round(value * 1e6) / 1e6);

describe('places', () => {
  it('follow everything above them, also after they were read', () => {
    const [top, middle, hand] = [new Sprite3D(), new Sprite3D(), new Sprite3D()];
    top.addChild(middle).addChild(hand);
    hand.transform.localPosition = new Vector3(1, 0, 0);
    // This reading matters: a world place remembered from here would make the next checks fail if
    // changes above didn't reach the hand.
    expect(at(hand)).toEqual([1, 0, 0]);
    top.transform.localRotationEuler = new Vector3(0, 90, 0);
    // A quarter turn about y carries +x to -z, so (1, 0, 0) becomes (0, 0, -1).
    expect(at(hand)).toEqual([0, 0, -1]);
    middle.transform.localPosition = new Vector3(0, 2, 0);
    // The offset lies on the axis of the turn, so it is simply added: (0, 0, -1) becomes (0, 2,
    // -1).
    expect(at(hand)).toEqual([0, 2, -1]);
  });

  it('can be set in the world below turned and grown parents', () => {
    const [top, hand] = [new Sprite3D(), new Sprite3D()];
    top.addChild(hand);
    top.transform.localRotationEuler = new Vector3(10, 70, 0);
    top.transform.localScale = new Vector3(2, 2, 2);
    hand.transform.position = new Vector3(1, 2, 3);
    expect(at(hand)).toEqual([1, 2, 3]);
    // The hand's own scale is still 1; the 2 comes from its parent, and setting the position must
    // not cancel it.
    expect(hand.transform.getWorldLossyScale().x).toBeCloseTo(2);
  });

  it('turn their back -z to what they look at', () => {
    const { transform } = new Sprite3D();
    transform.lookAt(new Vector3(5, 0, 0));
    expect(transform.getForward(new Vector3()).x).toBeCloseTo(1);
  });

  it('give degrees back as they were set', () => {
    const { transform } = new Sprite3D();
    transform.localRotationEuler = new Vector3(20, -100, 30);
    expect(transform.localRotationEuler.toArray()).toEqual([20, -100, 30].map((angle) => expect.closeTo(angle)));
  });
});

describe('being shown', () => {
  class Witness extends Script3D {
    static readonly log: string[] = [];
    override onAwake(): void {
      Witness.log.push('awake');
    }
    override onEnable(): void {
      Witness.log.push('shown');
    }
    override onDisable(): void {
      Witness.log.push('hidden');
    }
    override onDestroy(): void {
      Witness.log.push('gone');
    }
  }

  it('depends on everything above, and scripts hear of it', () => {
    const scene = new Scene3D();
    const box = new Sprite3D();
    const { log } = Witness;
    box.addChild(new Sprite3D()).addComponent(Witness);
    // Without a scene nothing is shown, so not even `onAwake` has run.
    expect(log).toEqual([]);
    scene.addChild(box);
    box.active = false;
    box.active = true;
    scene.removeChild(box);
    scene.addChild(box);
    scene.destroy();
    // Adding gives awake and shown, the switch hidden and shown, removing hidden, adding again
    // shown, and destroying hidden and gone. Awake comes only once, although the object is shown
    // three times.
    expect(log.splice(0)).toEqual(['awake', 'shown', 'hidden', 'shown', 'hidden', 'shown', 'hidden', 'gone']);
    expect(scene._scripts.size).toBe(0);
  });

  it.each<[string, 'onAwake' | 'onEnable', (owner: Sprite3D) => void]>([
    ['hides', 'onEnable', (owner) => (owner.active = false)],
    ['destroys', 'onEnable', (owner) => owner.destroy()],
    ['destroys, before it was ever shown,', 'onAwake', (owner) => owner.destroy()],
  ])('ends at once where a script %s its own object', (_, moment, act) => {
    const box = new Sprite3D();
    // Replaces the hook on this one instance. It is added before the witnesses, so it acts before
    // they are reached.
    box.addComponent(Script3D)[moment] = () => act(box);
    // One witness sits on the object itself and one on a child, as both the loop over components
    // and the spreading to children have to stop.
    for (const sprite of [box, box.addChild(new Sprite3D())]) sprite.addComponent(Witness);
    const scene = new Scene3D();
    scene.addChild(box);
    // Only 'shown' is checked; other events may occur, depending on the case.
    expect(Witness.log.splice(0).filter((event) => event === 'shown')).toEqual([]);
    expect(scene._scripts.size).toBe(0);
  });
});

it('a clone has its own bones, and shares those that were not cloned', () => {
  const model = new Sprite3D('model');
  const bone = model.addChild(new Sprite3D('bone'));
  const elsewhere = new Sprite3D('elsewhere');
  const body = model.addChild(new SkinnedMeshSprite3D());
  // One bone lies inside the cloned tree and one outside, to cover both outcomes of the lookup in
  // the clone map.
  body._render._bones = [bone, elsewhere];
  const copy = Sprite3D.instantiate(model);
  // Children are copied in order, so the body is at index 1, behind the bone.
  const { _bones: bones } = (copy.getChildAt(1) as SkinnedMeshSprite3D)._render;
  expect(bones[0]).toBe(copy.getChildByName('bone'));
  expect(bones[0]).not.toBe(bone);
  expect(bones[1]).toBe(elsewhere);
});
