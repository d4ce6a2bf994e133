/** Turns the art's effects into particle files of the client. */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Json } from '#engine/world/ParseJsonByte';
import type { ParticleProps, ParticleShape } from '#engine/world/ParticleProps';
import { type Effect, type Emitter, TINT } from '../../content/art/fx/effects';
import { SPRITES, type Sprite } from '../../content/art/fx/sprites';
import type { Files } from './figure';
import { writeDocument } from './writeDocument';

const MOST_PARTICLES = 10;
const GRAVITY = 9.81;
const NONE = [0, 0, 0];

/** One material for each drawing of the sheet, shining or covering. */
export function sheetMaterials(sheet: Uint8Array): Files {
  const files: Files = { 'sheet.png': sheet };
  SPRITES.forEach((sprite, i) => {
    const [column, row] = [i % 4, Math.floor(i / 4)];
    for (const blend of ['add', 'mix']) {
      files[`${sprite}_${blend}.lmatdata`] = writeDocument({
        version: 'MATERIAL:02',
        props: {
          type: 'ShurikenParticleMaterial',
          renderMode: blend === 'add' ? 1 : 0,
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

function shapeOf({ box, circle, wide = 0, speed }: Emitter): ParticleShape | undefined {
  if (box && !speed) return { shapeType: 3, boxX: box[0] * 2, boxY: box[1] * 2, boxZ: box[2] * 2, enable: true };
  if (circle) return { shapeType: 7, circleRadius: circle, circleArc: 360, enable: true };
  if (wide >= 1) return { shapeType: 0, sphereRadius: 0.05, enable: true };
  if (speed)
    return { shapeType: 2, coneAngle: wide * 90, coneRadius: 0.02 + (box?.[0] ?? 0), coneLength: 0.1, enable: true };
  return undefined;
}

/** Particles that are slowed down by the air come as far at an even speed. */
function evenSpeed(speed: number, drag: number, life: number): number {
  return drag ? (speed * (1 - Math.exp(-drag * life))) / (drag * life) : speed;
}

const EMPTY = {
  stretchedBillboardCameraSpeedScale: 0,
  stretchedBillboardSpeedScale: 0,
  isPerformanceMode: true,
  prewarm: false,
  startDelayType: 0,
  startDelayMin: 0,
  startDelayMax: 0,
  threeDStartSize: false,
  startSizeType: 0,
  startSizeConstantSeparate: NONE,
  startSizeConstantMinSeparate: NONE,
  startSizeConstantMaxSeparate: NONE,
  threeDStartRotation: false,
  startRotationConstantSeparate: NONE,
  startRotationConstantMinSeparate: NONE,
  startRotationConstantMaxSeparate: NONE,
  randomizeRotationDirection: 0,
  startColorType: 0,
  startColorConstant: [1, 1, 1, 1],
  startColorConstantMin: [1, 1, 1, 1],
  startColorConstantMax: [1, 1, 1, 1],
  simulationSpace: 1,
  scaleMode: 0,
  playOnAwake: true,
} as const;

interface Manner {
  /** Where the sheet's materials lie, seen from the document. */
  materials: string;
  looping: boolean;
  /** Units for each metre. */
  scale: number;
}

function particleProps(part: Emitter, length: number, { materials, looping, scale }: Manner): ParticleProps {
  const { sprite, life, delay = 0, over = 0, at = NONE, dir = [0, 1, 0], angle = [0, 0], spin, size, alpha = 1 } = part;
  const count = Math.min(MOST_PARTICLES, part.count);
  const [low, high] = (part.speed ?? [0, 0]).map((speed) => evenSpeed(speed, part.drag ?? 0, life[1]) * scale);
  const largest = Math.max(...size);
  // the emitter's own axis is +z
  const turn = new Quaternion().setFromUnitVectors(new Vector3(0, 0, 1), new Vector3().fromArray(dir).normalize());
  const degrees = (radians: number): number => (radians * 180) / Math.PI;
  const colours = part.colour.map((colour, i) => ({ key: i / 2, value: rgb(colour) }));
  return {
    ...EMPTY,
    name: sprite,
    position: at.map((value) => value * scale),
    rotation: part.speed ? turn.toArray() : [0, 0, 0, 1],
    material: { path: `${materials}${sprite}_${part.blend ?? 'add'}.lmatdata` },
    renderMode: part.lies === 'ground' ? 2 : part.stretch ? 1 : 0,
    stretchedBillboardLengthScale: part.stretch ?? 1,
    duration: Math.max(length, delay + over + 0.01),
    looping,
    startDelay: delay,
    startLifetimeType: 2,
    startLifetimeConstant: life[1],
    startLifetimeConstantMin: life[0],
    startLifetimeConstantMax: life[1],
    startSpeedType: 2,
    startSpeedConstant: high!,
    startSpeedConstantMin: low!,
    startSpeedConstantMax: high!,
    startSizeConstant: largest * 2 * scale,
    startSizeConstantMin: largest * 2 * scale,
    startSizeConstantMax: largest * 2 * scale,
    startRotationType: 2,
    startRotationConstant: degrees(angle[0]!),
    startRotationConstantMin: degrees(angle[0]!),
    startRotationConstantMax: degrees(angle[1]!),
    gravityModifier: ((part.gravity ?? 0) / GRAVITY) * scale,
    maxParticles: count,
    emission: over
      ? { emissionRate: count / over, enable: true }
      : { emissionRate: 0, bursts: [{ time: 0, min: count, max: count }], enable: true },
    ...(shapeOf(part) && { shape: shapeOf(part) }),
    colorOverLifetime: {
      color: {
        type: 1,
        gradient: {
          alphas: [
            { key: 0, value: alpha },
            { key: 0.6, value: alpha },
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
        gradient: size.map((value, i) => ({ key: i / 2, value: value / largest })),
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
const GOLD: Tint = TINT.god;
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
  ...more,
});

/** What shines over buttons, cards and banners. Lengths are hundreds of pixels. */
const KINDS: Readonly<Record<string, (tint: Tint) => Emitter[]>> = {
  ring: (tint) => [
    part('ring', tint, { size: [0.35, 0.5, 0.62], alpha: 0.9 }),
    part('spark', tint, { count: 6, over: 1.1, circle: 0.5, life: [0.5, 0.9], size: [0.02, 0.1, 0.02] }),
  ],
  tap: (tint) => [
    part('ring', tint, { size: [0.08, 0.3, 0.42], life: [0.32, 0.32], alpha: 0.8 }),
    part('spark', tint, { count: 5, wide: 1, speed: [0.8, 1.6], life: [0.25, 0.4], size: [0.03, 0.07, 0.01] }),
  ],
  sweep: (tint) => [
    part('ray', tint, {
      at: [-0.8, 0, 0],
      dir: [1, 0, 0],
      speed: [1.8, 1.8],
      size: [0.3, 0.55, 0.3],
      life: [0.9, 0.9],
    }),
  ],
  burst: (tint) => [
    part('glow', tint, { size: [0.4, 1.2, 0.2], life: [0.5, 0.5] }),
    part('ring', tint, { size: [0.2, 1, 1.3], life: [0.6, 0.6] }),
    part('star', tint, { count: 10, wide: 1, speed: [1.4, 2.6], drag: 2, life: [0.6, 1.1], size: [0.06, 0.14, 0.02] }),
  ],
  banner: (tint) => [
    part('wave', tint, { size: [2.6, 3.2, 3.4], life: [1.2, 1.2], alpha: 0.8 }),
    part('ray', tint, { count: 8, over: 0.9, box: [3.4, 1, 0], life: [0.4, 0.8], size: [0.3, 0.8, 0.2] }),
  ],
};

/** Effects of the interface by what they do. */
const USES: Readonly<Record<string, RegExp>> = {
  tap: /dianji/,
  banner: /jnbj|xjtsbj|xzbg/,
  sweep: /saoguang|sg|sweep/,
  ring: /quan|gzbz|xzkp|gjsy|hdwp|gaizhao|chongzhi|hongbao_01|UI_hd$/,
};
const ONCE = /dianji|shengji|cgsj|cgjj|zhdh|yxzh|zdsl|jnbj|zjyfcg|bzdd|hctx/;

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
