/** Values as the game's files give them, one set for each material. */
import { BufferImageSource, CubeTextureSource } from 'pixi.js';
import { Vector2 } from 'three/src/math/Vector2.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { TextureCube } from '#engine/world/drawing/TextureCube';
import type { MATERIALS } from '#render/materials/materials';
import { TO_SUN } from '#render/shaders/shadow';
import { type Dot, type DressedFigure, draw } from './dressedFigure';

/**
 * The object on which a material is shown: the figure in its own colours, or under a projected picture; the ground; a
 * flat sheet.
 */
type Shown = 'figure' | 'wrapped' | 'still' | 'ground' | 'sheet';
/**
 * One entry of the table that `examples` returns. `Gallery.add` makes a new material, copies
 * `values` onto it with `Object.assign` and puts it on the object named by `on`.
 */
export interface Example {
  /**
   * Chooses the kind of object as well as its mesh: 'figure' and 'wrapped' use the animated model,
   * 'still' shows the figure's mesh as a plain object without an animation, 'ground' also gets the
   * lightmap, and 'sheet' stands before a figure that keeps its own material.
   */
  on: Shown;
  /**
   * The keys must be spelt exactly like the material's properties. They are typed as plain
   * strings, so the compiler does not notice a wrong one, and `Object.assign` would just add an
   * unused property.
   */
  values: Record<string, unknown>;
}

/**
 * The number of parts decides the class: two give a Vector2, three a Vector3, and any other number
 * a Vector4. So a colour written with three parts arrives as a Vector3, and a forgotten fourth
 * part changes the type that the material receives.
 */
const vector = (...parts: number[]): Vector2 | Vector3 | Vector4 => {
  if (parts.length === 2) return new Vector2().fromArray(parts);
  return parts.length === 3 ? new Vector3().fromArray(parts) : new Vector4().fromArray(parts);
};
const SUN = vector(...TO_SUN);
/**
 * The table holds this one object under several materials, and twice in NxHairMaterial. Changing
 * it in place would change every entry that refers to it.
 */
const SUN_4 = vector(...TO_SUN, 0);
/**
 * Shared like `SUN_4`. Blue is its largest part and green its smallest, so a colour multiplied by
 * it becomes darker and turns towards violet.
 */
const BLUE_SHADE = vector(0.62, 0.56, 0.78, 1);

/** Bright above, dark below. */
export function sky(): TextureCube {
  // Paints one face of 16 by 16 pixels. `of` gets the height of a row and returns how bright that
  // row is, so a face varies from row to row but not along a row.
  const side = (of: (up: number) => number): BufferImageSource => {
    const resource = new Uint8Array(16 * 16 * 4);
    for (let i = 0; i < 256; i++) {
      // Dividing by 16 gives the row, and the height falls by an eighth with each one: row 0 gives
      // 1, row 8 gives 0 and row 15 gives -0.875.
      const up = of(1 - Math.floor(i / 16) / 8);
      // A Uint8Array does not clamp: a number outside 0 to 255 wraps round. With `up` from -0.6 to
      // 1 all parts fit, from 24, 64, 138 up to 200, 240, 250. At -0.875 red would be about -6 and
      // be stored as 250, a bright red in the darkest rows.
      resource.set([90 + 110 * up, 130 + 110 * up, 180 + 70 * up, 255], i * 4);
    }
    return new BufferImageSource({ resource, width: 16, height: 16 });
  };
  // The lower limit keeps red from wrapping round. It takes effect from row 13, whose height would
  // be -0.625, so the last three rows have the same colour.
  const around = (): BufferImageSource => side((up) => Math.max(-0.6, up));
  const [left, right, front, back] = [around(), around(), around(), around()];
  // Top and bottom are of one colour, and these are the colours of the first and the last rows of
  // the sides, 1 and -0.6. With other values an edge would show in reflections where the faces
  // meet.
  const faces = { left, right, front, back, top: side(() => 1), bottom: side(() => -0.6) };
  return new TextureCube(new CubeTextureSource({ faces }));
}

/**
 * A smooth pattern from 0 to 1: each of the two waves adds or takes away at most 0.25 around 0.5.
 * It uses no random numbers, so each run paints the same picture, which the comparison between the
 * WebGL versions needs.
 */
const noise = (u: number, v: number): number =>
  0.5 + 0.25 * Math.sin(u * 19 + Math.sin(v * 25)) + 0.25 * Math.sin(v * 25 + Math.sin(u * 19) * 2);
/**
 * Returns a painter for `draw`: the given colour in lighter and darker patches. The three parts
 * are scaled alike, so the hue stays the same.
 */
const stone =
  (r: number, g: number, b: number) =>
  (u: number, v: number): Dot => {
    // The light goes from 0.75 to 1.05. Where the noise is 0.5 it is 0.9, so a red of 0.8 becomes
    // 0.72. Doubling `u` and `v` makes the patches half as large as those of `clouds`.
    const light = 0.75 + 0.3 * noise(u * 2, v * 2);
    return [r * light, g * light, b * light];
  };

/**
 * The return type asks for one entry for each key of `MATERIALS`, so a material added there does
 * not compile here until it has an example. The textures are painted once per call and then shared
 * by all materials that are made from the table.
 */
export function examples(figure: DressedFigure): Record<keyof typeof MATERIALS, Example> {
  const own = figure.paint((colour) => colour);
  // A normal map without any relief: 0.5, 0.5, 1 stands for the direction 0, 0, 1, straight out of
  // the surface.
  const flat = draw(4, () => [0.5, 0.5, 1]);
  // Bumps in a grid. 50 radians are almost eight waves across the picture, and red and green swing
  // between 0.1 and 0.9, which tilts the normal to both sides in turn.
  const relief = draw(64, (u, v) => [0.5 + 0.4 * Math.cos(u * 50), 0.5 + 0.4 * Math.cos(v * 50), 0.8]);
  const clouds = draw(64, (u, v) => [noise(u, v), noise(u, v), noise(u, v)]);
  const around = sky();
  // Red tells the kinds apart: 1 for metal, 0.5 for cloth and 0 for the others. Green and blue are
  // 1 everywhere.
  const styles = figure.paint((_, kind) => [kind === 'metal' ? 1 : kind === 'cloth' ? 0.5 : 0, 1, 1]);
  return {
    EffectMaskMaterial: {
      on: 'wrapped',
      values: {
        texture: draw(64, (u, v) => [0.2 + noise(u, v) ** 3, 0.3 * noise(u, v), 0.1]),
        niuQuTexture: clouds,
        maskTexture: draw(64, (_, v) => [1 - v, 1 - v, 1 - v]),
        _NiuQuMax: 0.1,
        _V: 0.3,
        _Value: 1.4,
        _ColorG: 0.8,
        _Edge_ColorG: 0.5,
        _Edge_ColorB: 0.1,
        _Edge_Width: 3,
      },
    },
    EffectDissolutionMaterial: {
      on: 'wrapped',
      values: {
        matType: 1,
        texture: draw(64, stone(0.5, 0.6, 0.9)),
        maskTexture: clouds,
        _ColorA: 1,
        _Mask: 0.6,
        _N_NX_KD: 0.08,
        _N_NX_QD: 1,
        _MaskColorG: 0.6,
        _MaskColorB: 0.1,
      },
    },
    BuildingPBRMaterial: {
      on: 'ground',
      values: {
        mainTexture: draw(64, stone(0.8, 0.7, 0.6)),
        normalTexture: relief,
        SDMETexture: draw(4, () => [1, 0.1, 0.6, 0]),
        diffuseColor: vector(0.3, 0.4, 0.5),
        emissionColor: vector(0, 0, 0),
        specularColor: vector(1, 0.9, 0.8),
        lightColor: vector(1, 0.95, 0.8),
        lightDirection: SUN,
        metallic: 1,
        specularPower: 4,
        specularIntensity: 1,
        lightIntensity: 0.7,
      },
    },
    ShadowMaterial: { on: 'figure', values: { mainTexture: own } },
    NxToonMaterial: {
      on: 'figure',
      values: {
        mainTexture: own,
        outlineWidth: 0.01,
        lightMapTexture: figure.paint((_, kind) => [kind === 'metal' ? 1 : 0.3, 0.5, kind === 'metal' ? 0.1 : 0]),
      },
    },
    NxRimMaterial: {
      on: 'still',
      values: {
        textureDiffuse: own,
        mainColor: vector(1, 1, 1, 1),
        rimColor: vector(0.4, 0.9, 1.6, 1),
        diffuseIntensity: 0.6,
        rimPower: 2,
        rimIntensity: 0.4,
        rimSmooth: 0.15,
        _LightDirX: 0.39,
        _LightDirY: 0.83,
        _LightDirZ: -0.56,
        _LightDirW: 0.8,
        _LightColorR: 1,
        _LightColorG: 0.9,
        _LightColorB: 0.8,
      },
    },
    NxPlayerSceneMaterial: {
      on: 'figure',
      values: {
        mainTexture: own,
        lightTexture: figure.paint((_, kind) => [0.5, kind === 'metal' ? 0.6 : 0, kind === 'skin' ? 0 : 0.5]),
      },
    },
    NxPBRStanderMaterial: {
      on: 'figure',
      values: {
        albedoTexture: own,
        metallicGlossTexture: figure.paint((_, kind) => (kind === 'metal' ? [0.25, 1, 1] : [0.8, 0, 1])),
        normalTexture: flat,
        lightMapScale: 1,
        lightDir: vector(0.39, -0.83, 0.56),
        lightColor: vector(1, 0.95, 0.85),
        lightIntensity: 0.8,
        lightPower: 0,
      },
    },
    NxUnlitNoFogMaterial: { on: 'figure', values: { albedoTexture: own } },
    NxKelpaMaterial: {
      on: 'figure',
      values: {
        _MainTex: own,
        _LightTex: figure.paint((_, kind) => [1, 0, kind === 'cloth' ? 1 : 0, kind === 'metal' ? 1 : 0]),
        _MetalTex: figure.paint((_, kind) => [kind === 'metal' ? 1 : 0.2, 1, 0]),
        _ReflectTex: around,
        _UseLightDir: 1,
        _LightDir: SUN_4,
        _CartoonTreshHold: 0.12,
        _CartoonShadowMultColor: BLUE_SHADE,
        _RealisticTreshHold1: 0.05,
        _RealisticTreshHold2: 0.25,
        _RealisticShadowMultColor: BLUE_SHADE,
        _ReflectAmount: 0.15,
        _MetalReflectAmount: 0.5,
        _MetalReflectDecrease: 0.5,
        _UseSpecular: 1,
        _SpecularColor: vector(1, 1, 1, 0),
        _SpecMulti: 0.6,
        _Shininess: 2,
        _ShineVal: 0.5,
        _ShineRange: 0.1,
        _OutlineWidth: 0.008,
        _OutlineColor: vector(0.12, 0.08, 0.2, 1),
      },
    },
    NxWren5MainMaterial: {
      on: 'figure',
      values: {
        _MainTex: own,
        _SpecAndAOTex: styles,
        _ReflectTex: around,
        _Color: vector(1, 1, 1, 1),
        _UseLightDir: 1,
        _LightDir: SUN_4,
        _CShadow1_TreshHold: 0.05,
        _CShadow1_MultColor: vector(0.5, 0.42, 0.66, 1),
        _CShadow2_TreshHold: 0.16,
        _CShadow2_MultColor: vector(0.75, 0.68, 0.84, 1),
        _RealisticTreshHold1: 0.05,
        _RealisticTreshHold2: 0.25,
        _RealisticShadowMultColor: BLUE_SHADE,
        _MetalTreshHold1: 0.05,
        _MetalTreshHold2: 0.3,
        _MetalShadowMultColor: BLUE_SHADE,
        _MetalReflectAmount: 0.6,
        _MetalReflectDecrease: 0.5,
        _UseSpecular: 1,
        _SpecularColor: vector(1, 1, 1, 0),
        _SpecMulti: 0.3,
        _Shininess: 2,
        _ShineVal: 0.5,
        _ShineRange: 0.08,
        _OutlineWidth: 0.008,
        _OutlineColor: vector(0.12, 0.08, 0.2, 1),
      },
    },
    NxWrn5AutoSpecularMaterial: {
      on: 'figure',
      values: {
        _MainTex: own,
        _SagTex: figure.paint((_, kind) => [kind === 'hair' ? 1 : 0, kind === 'metal' ? 1 : 0, 1]),
        _NormalTex: flat,
        _SecularXYZ: vector(0, 1, 0, 0),
        _SpecularColor: vector(1, 0.95, 0.8, 0),
        _Shininess: 1,
        _SpecMulti: 0.5,
        _ShineVal: 1.5,
        _ShineRange: 0.06,
        _MainLightColor: vector(0.5, 0.5, 0.5, 1),
        _RimColor: vector(0.5, 0.8, 1, 0),
        _RimShininess: 3,
        _RimMulti: 0.7,
      },
    },
    NxT4MMaterial: {
      on: 'ground',
      values: {
        _Control: draw(64, (u, v) => {
          // A winding path along `v`. It is full up to 2/60 from its middle line and gone at 3/60;
          // at a distance of 0.04 the weight is 3 - 2.4 = 0.6. The sine moves the middle line by
          // up to 0.02 to either side.
          const path = Math.min(1, Math.max(0, 3 - Math.abs(u - 0.5 + 0.02 * Math.sin(v * 40)) * 60));
          // Rocks begin where the noise exceeds 2/3 and are full from 5/6. The factor `1 - path`
          // lets the path win where both would lie.
          const rocks = Math.min(1, Math.max(0, noise(u, v) * 6 - 4)) * (1 - path);
          // The weights add up to 1 and none is negative, as the rocks take their share only from
          // what the path leaves. With a path of 0.6 and half-strong rocks they are 0.2, 0.6, 0.2
          // and 0.
          return [1 - path - rocks, path, rocks, 0];
        }),
        _Splat0: draw(64, stone(0.35, 0.7, 0.25)),
        _Splat1: draw(64, stone(0.85, 0.7, 0.45)),
        _Splat2: draw(64, stone(0.55, 0.55, 0.62)),
        _Splat3: draw(64, stone(0.9, 0.95, 1)),
        _Control_ST: vector(1, 1, 0, 0),
        _Splat0_ST: vector(6, 6, 0, 0),
        _Splat1_ST: vector(4, 4, 0, 0),
        _Splat2_ST: vector(3, 3, 0, 0),
      },
    },
    NxBlinkSeeMaterial: {
      on: 'sheet',
      values: { _Color: vector(0.05, 0.02, 0.1, 1), _OvalW: 0.5, _OvalH: 0.3, _Powval: 2 },
    },
    NxReflectionMaterial: {
      on: 'sheet',
      values: {
        _Color: vector(1, 1, 1, 1),
        _MainTex: draw(64, (_, v) => [0, 1, 1, v]),
        _RefTexture: draw(64, (u, v) => [u, noise(u, v), v]),
      },
    },
    NxHairMaterial: {
      on: 'figure',
      values: {
        _MainTex: own,
        _ChannelTex: figure.paint((_, kind) => [1, kind === 'hair' ? 1 : 0.5, 1]),
        _ReflectTex: draw(64, (u, v) => [0.5, 0.5, Math.hypot(u - 0.5, v - 0.2) < 0.2 ? 1 : 0.5]),
        _UseLightDir: 1,
        _LightDir: SUN_4,
        _Shine2Dir: SUN_4,
        _ShadowMultColor: BLUE_SHADE,
        _ShadowTreshHold: 0.12,
        _ReflectAmount: 0.3,
        _ReflectDecrease: 0.5,
        _SecularXYZ: vector(0, 1, 0, 0),
        _SpecularColor: vector(1, 0.95, 0.8, 0),
        _Shininess: 1,
        _SpecMulti: 0.6,
        _ShineVal: 1.5,
        _ShineRange: 0.06,
        _Shine2Shininess: 1,
        _Shine2Multi: 0.5,
        _Shine2Val: 0.48,
        _Shine2Range: 0.03,
        _ShineCapMulti: 2,
        _ShineCapDecrease: 0.5,
        _ShineCapShadow: 0.3,
        _OutlineWidth: 0.01,
        _outLineCut: -1,
        _OutlineColor: vector(0.15, 0.08, 0.05, 1),
      },
    },
    NxTouFaMaterial: {
      on: 'figure',
      values: {
        _MainTex: own,
        _SpecAndAOTex: figure.paint((_, kind) => [0, 1, kind === 'hair' ? 1 : 0.3]),
        _Color: vector(1.1, 1.1, 1.1, 1),
        _UseLightDir: 1,
        _LightDir: SUN_4,
        _ShadowMultColor: BLUE_SHADE,
        _TreshHold1: 0.25,
        _TreshHold2: 0.1,
        _SpecularColor: vector(0.3, 0.28, 0.2, 0),
        _Shininess: 20,
        _SpecMulti: 1,
        _SpecDis: 0.6,
        _fall1: 0.5,
        _fall2: 1,
        _rim1: 0.3,
        _rim2: 0.6,
        _rimColor: vector(0.6, 0.8, 1, 0),
        _OutlineWidth: 0.01,
        _outLineCut: -1,
        _OutlineColor: vector(0.15, 0.08, 0.05, 1),
      },
    },
  };
}
