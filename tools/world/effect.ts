/** Turns the art's effects into particle files of the client. */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { RenderState } from '#engine/world/drawing/RenderState';
import type { ParticleProps, ParticleShape } from '#engine/world/effects/ParticleProps';
import type { Json } from '#engine/world/files/ParseJsonByte';
import type { Effect, Emitter } from '../../content/art/fx/effects';
import { SPRITES } from '../../content/art/fx/sprites';
import type { Files } from './figure';
import { writeDocument } from './writeDocument';

/**
 * Caps the count of each emitter, and is the room that looping ones get.
 */
const MOST_PARTICLES = 10;
const GRAVITY = 9.81;
const NONE = [0, 0, 0];
const UP: [number, number, number] = [0, 1, 0];
const degrees = (radians: number): number => (radians * 180) / Math.PI;

/** How particles are blended with their background, and whether they are drawn in front of everything. */
const BLENDS = {
  add: { renderMode: 1 },
  mix: { renderMode: 0 },
  // on bright grounds added colours would become white
  front: { renderMode: 0, depthTest: RenderState.DEPTHTEST_OFF },
  cover: { renderMode: 0, depthTest: RenderState.DEPTHTEST_OFF },
} as const;

/** One material for each drawing of the sheet and each way of blending. */
export function sheetMaterials(sheet: Uint8Array): Files {
  const files: Files = { 'sheet.png': sheet };
  SPRITES.forEach((sprite, i) => {
    // Four drawings to a row, in the order of `SPRITES`, which has to match the sheet. Rows count
    // from the top but the offset from the bottom: drawing 5 is in column 1 and row 1, so its
    // offset is 0.25 and 0.5.
    const [column, row] = [i % 4, Math.floor(i / 4)];
    for (const [blend, states] of Object.entries(BLENDS)) {
      // `particleProps` builds the same name from sprite and blend to find the material.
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

/**
 * Needs `#` and six digits: `#ff8000` gives 1, about 0.5 and 0.
 */
const rgb = (hex: string): number[] => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);

/** Shapes look along +z; the emitter is turned until that is the way to go. */
function shapeOf({ box, circle, wide = 0, speed, dir = UP }: Emitter, scale: number): ParticleShape | undefined {
  // The first case that fits wins, so a full `wide` outranks circle and box. The radius is then
  // the largest number of the box, but at least 5 centimetres.
  if (wide >= 1) return { shapeType: 0, sphereRadius: Math.max(0.05, ...(box ?? [])) * scale, enable: true };
  if (circle) return { shapeType: 2, coneAngle: wide * 90, coneRadius: circle * scale, coneEmitType: 1, enable: true };
  if (box) {
    // The box is given in halves. An emitter that moves up or down is turned, which lays its own z
    // along the height, so the last two sides swap: halves of 0.9, 0.9, 0 going up become 1.8, 0,
    // 1.8 before scaling.
    const [boxX, boxY, boxZ] = (speed && dir[1] ? [box[0], box[2], box[1]] : box).map((half) => half * 2 * scale);
    return { shapeType: 3, boxX, boxY, boxZ, enable: true };
  }
  if (speed) return { shapeType: 2, coneAngle: wide * 90, coneRadius: 0.02 * scale, enable: true };
  // Particles that neither move nor spread need no shape; `particleProps` then leaves the property
  // out.
  return undefined;
}

/** Air slows these particles down. An even speed that takes them equally far is used instead. */
function evenSpeed(speed: number, drag: number, life: number): number {
  // Distance under drag divided by life: speed 2 with drag 1 over one second becomes about 1.26.
  // Without drag the formula would divide zero by zero.
  return drag ? (speed * (1 - Math.exp(-drag * life))) / (drag * life) : speed;
}

/** The smallest random size, as a share of the largest. */
const SMALLEST = 0.65;

export interface Manner {
  /** Where the sheet's materials lie, seen from the document. */
  materials: string;
  /**
   * Also decides how many particles may live at once: `MOST_PARTICLES` when looping, otherwise
   * just the count of the emitter.
   */
  looping: boolean;
  /** Units for each metre. */
  scale: number;
}

/**
 * Translates one emitter of the art, in metres and radians, into the client's properties, in units
 * and degrees. Lengths, speeds and gravity are all multiplied by `scale`, so an effect keeps its
 * proportions at any size.
 */
function particleProps(part: Emitter, length: number, { materials, looping, scale }: Manner): ParticleProps {
  const { sprite, life, delay = 0, over = 0, at = NONE, dir = UP, angle = [0, 0], spin, size } = part;
  const { alpha = 1, appears = 0 } = part;
  const count = Math.min(MOST_PARTICLES, part.count);
  // Reckoned with the longest life, so particles that die sooner don't get quite as far as drag
  // would have let them.
  const [low, high] = (part.speed ?? [0, 0]).map((speed) => evenSpeed(speed, part.drag ?? 0, life[1]) * scale);
  const largest = Math.max(...size);
  // Sizes are halves too, hence the 2. The start size is the largest of the three, and
  // `sizeOverLifetime` holds shares of it: 0.02, 0.12, 0.02 starts from 0.24 and runs through
  // 0.17, 1, 0.17. `tall` stretches the second side alone.
  const sides = [1, part.tall ?? 1, 1].map((side) => side * largest * 2 * scale);
  const shape = shapeOf(part, scale);
  // all at once, or one after the other
  const bursts = over
    ? Array.from({ length: count }, (_, i) => ({ time: (i * over) / count, min: 1, max: 1 }))
    : [{ time: 0, min: count, max: count }];
  // `setFromUnitVectors` expects vectors of length 1, while `dir` may have any. The turn is used
  // below for emitters with a speed or a circle; others stay upright.
  const turn = new Quaternion().setFromUnitVectors(new Vector3(0, 0, 1), new Vector3().fromArray(dir).normalize());
  // Three colours land at the start, the middle and the end of life: keys 0, 0.5 and 1.
  const colours = part.colour.map((colour, i) => ({ key: i / 2, value: rgb(colour) }));
  // A few values guard edge cases. `duration` reaches at least `over`, so no burst falls behind
  // the end. A lone particle gets its full size, as random sizes are for groups. Without `appears`
  // the second alpha key moves to 0.01, to stay apart from the one at 0.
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
    // a new round begins while the last one is fading
    maxParticles: looping ? MOST_PARTICLES : count,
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

/**
 * Each part becomes a node of its own, named after its sprite; all get the length of the whole
 * effect.
 */
export function particleNodes({ parts, length }: Effect, manner: Manner): Json[] {
  return parts.map((part) => ({
    type: 'ShuriKenParticle3D',
    props: particleProps(part, length, manner) as unknown as Json,
  }));
}

/**
 * Wraps the nodes in one root with the effect's name. Material paths are taken from `manner` as
 * they are, so they must fit the folder in which the caller saves the document.
 */
export function effectDocument(name: string, effect: Effect, manner: Manner): Uint8Array {
  return writeDocument({
    version: 'HIERARCHY:01',
    data: { type: 'Sprite3D', props: { name }, child: particleNodes(effect, manner) },
  });
}
