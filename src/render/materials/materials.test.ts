/*
 * Checks what files and callers can rely on in the materials: that each listed one has a shader,
 * that passes can be switched, and that members set by name end up as the right shader values. The
 * helpers write members by plain assignment, so the setters do the work, and read the result
 * straight from the shader values. The tests build their own materials, but need the shaders
 * registered first.
 */
import { Vector4 } from 'three/src/math/Vector4.js';
import { beforeAll, describe, expect, it } from 'vitest';
import { ClassUtils } from '#engine/world/ClassUtils';
import { RenderState } from '#engine/world/drawing/RenderState';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { Material } from '#engine/world/materials/Material';
import { NxShaderInit3D } from '../NxShaderInit3D';
import { EffectDissolutionMaterial } from './EffectDissolutionMaterial';
import { EffectMaskMaterial } from './EffectMaskMaterial';
import { MatGFun } from './MatGFun';
import { MATERIALS } from './materials';
import { NxHairMaterial } from './NxHairMaterial';
import { NxRimMaterial } from './NxRimMaterial';
import { NxToonMaterial } from './NxToonMaterial';

// Registers the shaders once for all tests, as the pass counts below depend on them.
beforeAll(() => NxShaderInit3D.init());

const value = (material: Material, name: string): unknown =>
  material._shaderValues.values[Shader3D.propertyNameToID(name)];
/** Files set members by name. */
const set = (material: Material, members: Record<string, unknown>): Material => Object.assign(material, members);

it('every material can be named in files and has its shader', () => {
  for (const name in MATERIALS) {
    // The mark after the call only quiets the compiler; a name without a class would still fail
    // the test when it is constructed.
    const Type = ClassUtils.getRegClass(`exported.${name}`)!;
    expect((new Type() as Material).getPassNum(), name).toBeGreaterThan(0);
  }
  expect(new NxToonMaterial().getPassNum()).toBe(3);
});

describe('passes', () => {
  it('are on until they are switched off, and a clone keeps that', () => {
    const toon = new NxToonMaterial();
    toon.setRenderPass(NxToonMaterial.OUTLINE_PASS, false);
    // Copied while the outline is off and before it is switched on again, so a copy sharing the
    // original's switches would show true.
    const copy = toon.clone();
    toon.setRenderPass(NxToonMaterial.OUTLINE_PASS, true);
    expect([0, 1, 2].map((pass) => copy.getRenderPass(pass))).toEqual([true, false, true]);
  });
});

describe('numbers from files', () => {
  // Each row names a material, the members to set, the shader value and what it must hold. Members
  // are assigned in the order written, so the second and third rows differ only in which axis
  // comes first. The second axis changes its sign: _V 0.25 is kept as -0.25.
  it.each<[string, new () => Material, Record<string, number>, string, number[]]>([
    ['start from white', EffectMaskMaterial, { _ColorG: 0.5 }, 'u_Color', [1, 0.5, 1, 1]],
    ['keep what came before', EffectMaskMaterial, { _V: 0.25, _U: 0.5 }, 'u_UV', [0.5, -0.25]],
    ['come in any order', EffectMaskMaterial, { _U: 0.5, _V: 0.25 }, 'u_UV', [0.5, -0.25]],
    ['leave the other axis alone', EffectMaskMaterial, { _Texture_STX: 2 }, 'u_TilingOffsetMain', [2, 1, 0, 0]],
    ['may count the other way', NxRimMaterial, { _LightDirX: 0.5, _LightDirY: 0.5 }, 'u_LightDir', [-0.5, 0.5, 0, 0]],
  ])('%s', (_, Type, members, name, expected) => {
    expect((value(set(new Type(), members), name) as Vector4).toArray()).toEqual(expected);
  });

  it('go on from their own colour after another was given whole', () => {
    // The whole colour is black, yet green and blue come out as 1: single letters build on a
    // record of their own, which starts white, not on the vector given before.
    const mask = set(new EffectMaskMaterial(), { color: new Vector4(0, 0, 0, 1), _ColorR: 0.5 });
    expect((value(mask, 'u_Color') as Vector4).toArray()).toEqual([0.5, 1, 1, 1]);
  });
});

it('members named like shader values set them, each for its own material', () => {
  const [hair, other] = [new NxHairMaterial(), new NxHairMaterial()];
  set(hair, { _Shininess: 3, _SpecularColor: new Vector4(1, 0, 0, 1) });
  // Adds _Glow to this one object. On the other it is a plain property, so its shader value stays
  // undefined.
  MatGFun.addGetterSetter(hair, '_Glow', 'number');
  set(hair, { _Glow: 2 });
  set(other, { _Glow: 2 });
  const names = ['_Shininess', '_SpecularColor', '_Glow'];
  expect(names.map((name) => value(hair, name))).toEqual([3, new Vector4(1, 0, 0, 1), 2]);
  expect(names.map((name) => value(other, name))).toEqual([undefined, undefined, undefined]);
});

describe('effects', () => {
  it('add light at first, from both sides', () => {
    const mask = new EffectMaskMaterial();
    expect(mask.renderQueue).toBe(Material.RENDERQUEUE_TRANSPARENT);
    expect([mask.blendDst, mask.depthWrite, mask.cull]).toEqual([
      RenderState.BLENDPARAM_ONE,
      false,
      RenderState.CULL_BACK,
    ]);
    // One cull state drops back faces and the other front faces, so between them both sides are
    // drawn.
    expect(value(mask, 's_Cull1')).toBe(RenderState.CULL_FRONT);
  });

  it('refuse an unknown type and stay as they were', () => {
    const dissolution = new EffectDissolutionMaterial();
    expect(() => set(dissolution, { matType: 2 })).toThrow('EffectDissolutionMaterial : renderMode value error.');
    // Still additive after the error, so a refused type has not changed the blending.
    expect(dissolution.blendDst).toBe(RenderState.BLENDPARAM_ONE);
  });
});

it('the rim material has no additive mode', () => {
  const rim = new NxRimMaterial();
  expect([rim.renderQueue, rim.alphaTest]).toEqual([Material.RENDERQUEUE_ALPHATEST, true]);
  expect(() => set(rim, { renderMode: 3 })).toThrow('NxRimMaterial : renderMode value error.');
  // Read again because a refused mode must leave the old queue in place.
  expect(rim.renderQueue).toBe(Material.RENDERQUEUE_ALPHATEST);
});
