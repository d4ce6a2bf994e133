/** Turns the art's effects into particle files of the client. */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Json } from '#engine/world/ParseJsonByte';
import type { ParticleProps, ParticleShape } from '#engine/world/ParticleProps';
import { RenderState } from '#engine/world/RenderState';
import { type Effect, type Emitter, TINT } from '../../content/art/fx/effects';
import { SPRITES, type Sprite } from '../../content/art/fx/sprites';
import type { Files } from './figure';
import { writeDocument } from './writeDocument';

const MOST_PARTICLES = 10;
const GRAVITY = 9.81;
const NONE = [0, 0, 0];
const UP: [number, number, number] = [0, 1, 0];
/** Towards the viewer of the interface. */
const FORWARD: [number, number, number] = [0, 0, 1];
const degrees = (radians: number): number => (radians * 180) / Math.PI;

/** How a particle meets what is behind it and before it. */
const BLENDS = {
  add: { renderMode: 1 },
  mix: { renderMode: 0 },
  front: { renderMode: 1, depthTest: RenderState.DEPTHTEST_OFF },
} as const;

/** One material for each drawing of the sheet and each way of blending. */
export function sheetMaterials(sheet: Uint8Array): Files {
  const files: Files = { 'sheet.png': sheet };
  SPRITES.forEach((sprite, i) => {
    const [column, row] = [i % 4, Math.floor(i / 4)];
    for (const [blend, states] of Object.entries(BLENDS)) {
      files[`${sprite}_${blend}.lmatdata`] = writeDocument({
        version: 'MATERIAL:02',
        props: {
          type: 'ShurikenParticleMaterial',
          ...states,
          textures: [{ name: 'texture', path: 'sheet.png' }],
          vectors: [
            { name: 'color', value: [0.5, 0.5, 0.5, 0.5] }, // the particle program doubles it
            { name: 'tilingOffset', value: [0.25, 0.25, column / 4, 0.75 - row / 4] },
          ],
        },
      });
    }
  });
  return files;
}

const rgb = (hex: string): number[] => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);

/** Shapes look along +z; the emitter is turned until that is the way to go. */
function shapeOf({ box, circle, wide = 0, speed, dir = UP }: Emitter, scale: number): ParticleShape | undefined {
  if (wide >= 1) return { shapeType: 0, sphereRadius: Math.max(0.05, ...(box ?? [])) * scale, enable: true };
  if (circle) return { shapeType: 2, coneAngle: wide * 90, coneRadius: circle * scale, coneEmitType: 1, enable: true };
  if (box) {
    const [boxX, boxY, boxZ] = (speed && dir[1] ? [box[0], box[2], box[1]] : box).map((half) => half * 2 * scale);
    return { shapeType: 3, boxX, boxY, boxZ, enable: true };
  }
  if (speed) return { shapeType: 2, coneAngle: wide * 90, coneRadius: 0.02 * scale, enable: true };
  return undefined;
}

/** Particles that are slowed down by the air come as far at an even speed. */
function evenSpeed(speed: number, drag: number, life: number): number {
  return drag ? (speed * (1 - Math.exp(-drag * life))) / (drag * life) : speed;
}

/** Nothing is as large as its neighbour. */
const SMALLEST = 0.65;

interface Manner {
  /** Where the sheet's materials lie, seen from the document. */
  materials: string;
  looping: boolean;
  /** Units for each metre. */
  scale: number;
}

function particleProps(part: Emitter, length: number, { materials, looping, scale }: Manner): ParticleProps {
  const { sprite, life, delay = 0, over = 0, at = NONE, dir = UP, angle = [0, 0], spin, size } = part;
  const { alpha = 1, appears = 0 } = part;
  const count = Math.min(MOST_PARTICLES, part.count);
  const [low, high] = (part.speed ?? [0, 0]).map((speed) => evenSpeed(speed, part.drag ?? 0, life[1]) * scale);
  const largest = Math.max(...size);
  const sides = [1, part.tall ?? 1, 1].map((side) => side * largest * 2 * scale);
  const shape = shapeOf(part, scale);
  // all at once, or one after the other
  const bursts = over
    ? Array.from({ length: count }, (_, i) => ({ time: (i * over) / count, min: 1, max: 1 }))
    : [{ time: 0, min: count, max: count }];
  const turn = new Quaternion().setFromUnitVectors(new Vector3(0, 0, 1), new Vector3().fromArray(dir).normalize());
  const colours = part.colour.map((colour, i) => ({ key: i / 2, value: rgb(colour) }));
  return {
    name: sprite,
    position: at.map((value) => value * scale),
    rotation: part.speed || part.circle ? turn.toArray() : [0, 0, 0, 1],
    material: { path: `${materials}${sprite}_${part.blend ?? 'add'}.lmatdata` },
    renderMode: part.lies === 'ground' ? 2 : part.stretch ? 1 : 0,
    stretchedBillboardLengthScale: part.stretch ?? 1,
    duration: Math.max(length, over),
    looping,
    startDelay: delay,
    startLifetimeType: 2,
    startLifetimeConstantMin: life[0],
    startLifetimeConstantMax: life[1],
    startSpeedType: 2,
    startSpeedConstantMin: low,
    startSpeedConstantMax: high,
    startSizeType: 2,
    threeDStartSize: true,
    startSizeConstantMinSeparate: sides.map((side) => side * (count > 1 ? SMALLEST : 1)),
    startSizeConstantMaxSeparate: sides,
    startRotationType: 2,
    startRotationConstantMin: degrees(angle[0]),
    startRotationConstantMax: degrees(angle[1]),
    gravityModifier: ((part.gravity ?? 0) / GRAVITY) * scale,
    simulationSpace: part.stays ? 0 : 1,
    scaleMode: 0,
    maxParticles: count,
    emission: { emissionRate: 0, bursts, enable: true },
    ...(shape && { shape }),
    colorOverLifetime: {
      color: {
        type: 1,
        gradient: {
          alphas: [
            { key: 0, value: appears ? 0 : alpha },
            { key: appears || 0.01, value: alpha },
            { key: Math.max(0.5, appears), value: alpha * 0.9 },
            { key: 1, value: 0 },
          ],
          rgbs: colours,
        },
      },
      enable: true,
    },
    sizeOverLifetime: {
      size: {
        type: 0,
        separateAxes: false,
        gradient: size.map((value, i) => ({ key: [0, 0.35, 1][i]!, value: value / largest })),
      },
      enable: true,
    },
    ...(spin && {
      rotationOverLifetime: {
        angularVelocity: {
          type: 2,
          separateAxes: false,
          constantMin: degrees(spin[0]),
          constantMax: degrees(spin[1]),
        },
        enable: true,
      },
    }),
  };
}

export function effectDocument(name: string, effect: Effect, manner: Manner): Uint8Array {
  return writeDocument({
    version: 'HIERARCHY:01',
    data: {
      type: 'Sprite3D',
      props: { name },
      child: effect.parts.map((part) => ({
        type: 'ShuriKenParticle3D',
        props: particleProps(part, effect.length, manner) as unknown as Json,
      })),
    },
  });
}

type Tint = readonly [string, string, string];
const GOLD: Tint = ['#fff3b0', '#ffc83c', '#ff8a10'];
/** Endings that name a colour. */
const TINTS: Readonly<Record<string, Tint>> = {
  lan: TINT.human,
  l: TINT.human,
  L: TINT.human,
  huang: GOLD,
  h: GOLD,
  hong: TINT.demon,
  zi: TINT.psionic,
  z: TINT.psionic,
  lv: TINT.machine,
  bai: ['#ffffff', '#dfe8ff', '#9fb4e8'],
};

const part = (sprite: Sprite, tint: Tint, more: Partial<Emitter>): Emitter => ({
  sprite,
  count: 1,
  life: [1.2, 1.2],
  size: [0.3, 0.5, 0.3],
  colour: [...tint],
  dir: FORWARD,
  ...more,
});
const twinkles = (tint: Tint, more: Partial<Emitter>): Emitter =>
  part('spark', tint, { count: 8, over: 1, life: [0.4, 0.8], size: [0.02, 0.12, 0.02], appears: 0.3, ...more });

/** One fades in while the one before fades away. */
const SLOW = { count: 2, over: 3, life: [3, 3], alpha: 0.35, appears: 0.45 } satisfies Partial<Emitter>;

/** Keeps its colour before a bright picture. */
const COVERS = { blend: 'mix' } satisfies Partial<Emitter>;

/** What shines over buttons, cards and banners. Lengths are hundreds of pixels. */
const KINDS: Readonly<Record<string, (tint: Tint) => Emitter[]>> = {
  ring: (tint) => [
    part('glow', tint, { size: [0.6, 0.75, 0.7], alpha: 0.35, appears: 0.4 }),
    part('ring', tint, { size: [0.42, 0.52, 0.6], appears: 0.2 }),
    twinkles(tint, { circle: 0.5 }),
  ],
  tap: (tint) => [
    part('glow', tint, { size: [0.3, 0.4, 0.1], life: [0.25, 0.25], alpha: 0.6 }),
    part('ring', tint, { size: [0.08, 0.34, 0.46], life: [0.35, 0.35] }),
    twinkles(tint, { count: 6, over: 0, wide: 1, speed: [0.8, 2], life: [0.25, 0.45], appears: 0 }),
  ],
  sweep: (tint) => [
    part('glow', tint, {
      at: [-0.9, 0, 0],
      dir: [1, 0, 0],
      speed: [2, 2],
      size: [0.12, 0.16, 0.12],
      tall: 4.5,
      angle: [0.35, 0.35],
      life: [0.9, 0.9],
      alpha: 0.7,
      appears: 0.3,
    }),
    twinkles(tint, { count: 4, over: 0.9, box: [0.9, 0.25, 0] }),
  ],
  burst: (tint) => [
    part('glow', tint, { size: [0.6, 1.6, 0.8], life: [0.6, 0.6] }),
    part('star', tint, { size: [0.5, 1.1, 1.3], life: [0.35, 0.35] }),
    part('ring', tint, { size: [0.2, 1.3, 1.7], life: [0.6, 0.6] }),
    twinkles(tint, {
      count: 10,
      over: 0,
      wide: 1,
      speed: [1.2, 3.4],
      drag: 2,
      life: [0.6, 1.2],
      size: [0.1, 0.26, 0.02],
    }),
  ],
  /** Rays that turn behind something worth having, without an end. */
  halo: (tint) => [
    part('glow', tint, { size: [2.2, 2.4, 2.4], count: 2, over: 3, life: [3, 3], alpha: 0.5, appears: 0.4 }),
    part('star', tint, { ...SLOW, size: [2.2, 2.6, 2.8], spin: [0.25, 0.25] }),
    part('star', tint, { ...SLOW, size: [1.7, 2, 2.2], spin: [-0.35, -0.35] }),
    twinkles(tint, { count: 10, over: 1.2, wide: 1, speed: [0.6, 1.6], life: [0.8, 1.6], size: [0.05, 0.2, 0.02] }),
  ],
  /** A figure that has grown: light from below, and rings that climb. */
  grow: (tint) => [
    part('ray', tint, { ...COVERS, at: [0, 0.4, 0], size: [2.4, 3.3, 3.2], life: [1, 1], appears: 0.15, alpha: 0.8 }),
    part('glow', tint, { at: [0, -0.9, 0], size: [1.6, 2.4, 1.4], life: [0.5, 0.5], alpha: 0.7 }),
    part('ring', tint, {
      ...COVERS,
      at: [0, -2.9, 0],
      dir: UP,
      count: 3,
      over: 0.5,
      speed: [3.2, 3.2],
      size: [1.3, 1.8, 1.5],
      tall: 0.28,
      life: [1, 1],
    }),
    part('glow', tint, {
      at: [0, -2.8, 0],
      dir: UP,
      box: [1.5, 0.2, 0],
      count: 10,
      over: 0.7,
      speed: [2, 4.5],
      life: [0.6, 1],
      size: [0.12, 0.12, 0.02],
      stretch: 5,
    }),
    twinkles(tint, { count: 10, over: 0.8, box: [1.6, 2, 0], size: [0.04, 0.3, 0.02], at: [0, -1, 0] }),
  ],
  banner: (tint) => [
    part('glow', tint, { size: [2.4, 3.6, 4], tall: 0.26, appears: 0.2, alpha: 0.5 }),
    part('glow', tint, { size: [1.5, 3.4, 3.8], tall: 0.03, appears: 0.1 }),
    twinkles(tint, { count: 10, over: 0.9, box: [3, 0.5, 0] }),
  ],
};

/** Effects of the interface by what they do. */
const USES: Readonly<Record<string, RegExp>> = {
  tap: /dianji/,
  grow: /shengji|cgsj|cgjj/,
  halo: /djts|hdwp|hctx|jrzd/,
  banner: /jnbj|xjtsbj|xzbg|zlts|zl_|zl$/,
  sweep: /saoguang|sg|sweep/,
  ring: /quan|gzbz|xzkp|gjsy|gaizhao|chongzhi|hongbao_01|UI_hd$/,
};
const ONCE = /dianji|shengji|cgsj|cgjj|zhdh|yxzh|zdsl|jnbj|zjyfcg|bzdd/;

/** Everything that views show over themselves, each with `UI_` before it. */
export const INTERFACE_EFFECTS = `
  Main Popup alsg_L alsg_h bjsjl bqsg_01 bzdd cauquan_01 cauquan_02 cgjj_01 cgsj_01 chongzhi_01 cjzz cz czal
  czjmsg_01 czjmxz_01 dianji_01 djts_01 dtbq_01 gaizhao ghjn ghjn_01 ghjn_02 ghjn_03 gjsy_fK_d gjsy_fK_s
  gjsy_fK_w gjsy_fK_z gxtg gyjm gzbz_h hctx_01 hd hdwp_01 hdxcy_01 hongbao_01 hongbao_02 hongbao_03 jbsg_01
  jiesuo jnbj_hong jnbj_huang jnbj_lan jrzd_01 jssy jsxzfg logo mjmx mrsc qxdl_01 saoguang_01 sg_ty shengji_01
  shengji_02 szzh_01 tqsg_01 tsdj_saoguang_01 xjtsbj_bai xjtsbj_hong xjtsbj_huang xjtsbj_lan xjtsbj_lv xjtsbj_zi
  xsxl xuni xzbg xzbg_hong xzbg_lan xzbg_lv xzbg_zi xzkp_h xzkp_l xzkp_z ysqs_01 yswl_01 yswl_02 yuanquan_01
  yxzh_01 yxzh_02 zd_01 zd_z_01 zdsl_01 zh zhdh zjyfcg_01 zl zl_hong zl_huang zl_lv zl_zi zlts`
  .trim()
  .split(/\s+/)
  .map((name) => `UI_${name}`);

export function interfaceEffect(name: string, materials: string): Uint8Array {
  // what shines for as long as it stands there has to be calm
  const kind = Object.keys(USES).find((use) => USES[use]!.test(name)) ?? (ONCE.test(name) ? 'burst' : 'sweep');
  const tint = TINTS[name.slice(name.lastIndexOf('_') + 1)] ?? GOLD;
  const effect = { length: 1.2, parts: KINDS[kind]!(tint) };
  return effectDocument(name, effect, { materials, looping: !ONCE.test(name), scale: 100 });
}
