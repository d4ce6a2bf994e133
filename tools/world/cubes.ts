/** The cube that turns while the prizes of the lottery change. */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import type { Json } from '#engine/world/files/ParseJsonByte';
import { type Emitter, TINT } from '../../content/art/fx/effects';
import { type Manner, particleNodes } from './effect';
import type { Files } from './figure';
import { paintedMesh, rgb, SIDES } from './paintedMesh';
import { writeClip } from './writeClip';
import { writeDocument } from './writeDocument';

/** Metres from the middle of one stone to the next, and half of a stone. */
const STEP = 0.44;
/**
 * Leaves a gap of 0.04 between neighbours: 0.44 from middle to middle, less two halves of 0.2.
 */
const HALF = 0.2;
/**
 * Serves all three axes: the places of stones within a layer, and the heights of the layers in
 * `cube`.
 */
const LAYERS = [-1, 0, 1];

/** Nine stones of one height. The outer sides bear a plate that shines by itself. */
function layerMesh(body: string, plate: string): Uint8Array {
  const corners: number[][] = [];
  const indices: number[] = [];
  // Adds four corners of its own for each square, since neighbours differ in normal or colour and
  // can't share any. A corner is its place, its normal and its colour in one row of numbers.
  const square = (middle: Vector3, side: (typeof SIDES)[number], half: number, colour: number[]): void => {
    const [normal, right, up] = side.map((axis) => new Vector3().fromArray(axis)) as [Vector3, Vector3, Vector3];
    const first = corners.length;
    for (const [x, y] of [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ] as const) {
      // `addScaledVector` changes the vector it is called on; without the clone, each corner would
      // start from where the last one ended.
      const place = middle
        .clone()
        .addScaledVector(right, x * half)
        .addScaledVector(up, y * half);
      corners.push([...place.toArray(), ...normal.toArray(), ...colour]);
    }
    // Two triangles that share the diagonal from the first corner to the third. For the second
    // square `first` is 4, which gives 4, 5, 6 and 4, 6, 7.
    indices.push(...[0, 1, 2, 0, 2, 3].map((k) => first + k));
  };
  for (const x of LAYERS)
    for (const z of LAYERS) {
      const stone = new Vector3(x * STEP, 0, z * STEP);
      for (const side of SIDES) {
        const normal = new Vector3().fromArray(side[0]);
        square(stone.clone().addScaledVector(normal, HALF), side, HALF, [...rgb(body), 1]);
        // The plate floats 0.004 in front of the stone, because two surfaces at the same depth
        // would flicker. Its last colour number is 0 where the stone has 1. Inner sides get plates
        // too, as they come into sight while layers turn against each other.
        square(stone.clone().addScaledVector(normal, HALF + 0.004), side, HALF * 0.62, [...rgb(plate), 0]);
      }
    }
  return paintedMesh(corners, indices);
}

const SECONDS = 2.5;
/**
 * Steps, not keys: one each 50 milliseconds, with 51 keys because both ends count.
 */
const FRAMES = 50;
/** Whole turns of each layer until it rests, from below. */
const TURNS = [-2, 1, 3];

/** Fast at first, then ever slower: `share` of the way after `time`. */
const slowing = (time: number): number => 1 - (1 - time) ** 3;
/**
 * One track for each layer. The owner paths must equal the names that `cube` gives its layers, and
 * the clip's name that of the animator's state.
 */
const clip = (name: string): Uint8Array =>
  writeClip({
    name: 'Take 001',
    seconds: SECONDS,
    frameRate: 30,
    loop: false,
    events: [],
    nodes: TURNS.map((turns, i) => {
      const values = Array.from({ length: FRAMES + 1 }, (_, frame) => {
        // Whole turns end in the pose in which they began. The way is fastest at the start: the
        // layer with three turns makes about 64 degrees in its first step, well below the half
        // turn beyond which two keys no longer tell the direction.
        const angle = turns * Math.PI * 2 * slowing(frame / FRAMES);
        return new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), angle).toArray();
      });
      // Times are milliseconds up to 2500. Parts of a unit quaternion lie between -1 and 1, so
      // 32767 times as much still fits into 16 bits: 0.5 becomes 16384.
      return {
        type: KeyframeType.Rotation,
        ownerPath: [`${name}_${i}`],
        times: Uint16Array.from(values, (_, frame) => (frame / FRAMES) * SECONDS * 1000),
        values: Int16Array.from(values.flat(), (value) => Math.round(value * 32767)),
      };
    }),
  });

/** Light and sparks around it, by the names under which the lottery knows them. */
const lights = (colour: [string, string, string]): [name: string, part: Emitter][] => {
  // Two particles, born at 0 and 1.5 seconds, each living 3: in a loop of 3 seconds one is at its
  // middle when the next appears, so the light doesn't go out.
  const calm = { count: 2, over: 3, life: [3, 3], appears: 0.3, colour } satisfies Partial<Emitter>;
  const sparks = {
    sprite: 'spark',
    count: 8,
    colour,
    size: [0.02, 0.12, 0.02],
    appears: 0.3,
  } satisfies Partial<Emitter>;
  // `shou` stays at 0.99 because from 1 on `shapeOf` would choose a sphere and drop the circle.
  // Its negative speed draws the sparks inwards.
  return [
    ['san', { ...calm, sprite: 'glow', size: [1.5, 1.7, 1.6], alpha: 0.45 }],
    ['diyun', { ...calm, sprite: 'smoke', at: [0, -0.8, 0], size: [1, 1.2, 1.2], alpha: 0.2 }],
    ['kuang', { ...calm, sprite: 'ring', size: [1.2, 1.35, 1.4], alpha: 0.3 }],
    ['sandian', { ...sparks, over: 1.6, life: [0.8, 1.4], circle: 1.1 }],
    ['shou', { ...sparks, over: 1.2, life: [0.7, 0.9], circle: 1.2, wide: 0.99, speed: [-1, -0.6] }],
    ['bao', { ...sparks, over: 2, life: [0.5, 0.8], wide: 1, speed: [0.8, 1.6] }],
    ['lizi', { ...sparks, over: 2.4, life: [1.2, 2], box: [0.9, 0.9, 0], dir: [0, 1, 0], speed: [0.2, 0.5] }],
  ];
};

/** Seen a little from above and from the side. */
const VIEW = new Quaternion()
  .setFromAxisAngle(new Vector3(1, 0, 0), 0.52)
  .multiply(new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), 0.68));
/**
 * Units for each metre, for the stones and the particles alike. Three stones in a row measure 1.28
 * metres, so about 102 units.
 */
const SIZE = 80;

function cube(name: string, body: string, colour: [string, string, string], materials: string): Files {
  // All three layers use the same mesh at different heights. They go from below upwards, in the
  // order of `TURNS`.
  const layers = LAYERS.map(
    (y, i): Json => ({
      type: 'MeshSprite3D',
      props: {
        name: `${name}_${i}`,
        position: [0, y * STEP, 0],
        meshPath: `cube/${name}.lm`,
        materials: [{ path: 'cube/stone.lmatdata' }],
      },
    }),
  );
  const states = [{ name: 'Take 001', clipPath: `cube/${name}.lani` }];
  // The animator sits on the parent of the layers, from which the clip's paths lead to them. It
  // doesn't start by itself.
  const turning: Json = {
    type: 'Sprite3D',
    props: { name },
    components: [{ type: 'Animator', playOnWake: false, layers: [{ name: 'Base Layer', weight: 1, states }] }],
    child: layers,
  };
  const manner: Manner = { materials, looping: true, scale: SIZE };
  // `particleNodes` names a node after its sprite, and several lights share one sprite; each is
  // therefore made alone and renamed.
  const shine = lights(colour).flatMap(([light, part]) =>
    particleNodes({ length: 3, parts: [part] }, manner).map((node) => {
      const { props, ...rest } = node as { props: Record<string, Json> };
      return { ...rest, props: { ...props, name: light } } as Json;
    }),
  );
  // Tilt and size belong to this outer node, so that the layers inside still turn about the cube's
  // own upright axis.
  const held: Json = {
    type: 'Sprite3D',
    props: { name, rotation: VIEW.toArray(), scale: [SIZE, SIZE, SIZE] },
    child: [turning],
  };
  const z: Json = { type: 'Sprite3D', props: { name: 'z' }, child: [...shine, held] };
  return {
    [`cube/${name}.lm`]: layerMesh(body, colour[1]),
    [`cube/${name}.lani`]: clip(name),
    [`${name}.lhdata`]: writeDocument({
      version: 'HIERARCHY:01',
      data: { type: 'Sprite3D', props: { name }, child: [z] },
    }),
  };
}

/**
 * Both cubes share the one stone material, since their colours are in the corners of their meshes.
 */
export function cubes(materials: string): Files {
  return {
    // neither outlines nor shadows
    'cube/stone.lmatdata': writeDocument({
      version: 'MATERIAL:02',
      props: { type: 'NxToonMaterial', painted: true, renderPassParams: { 1: false, 2: false } },
    }),
    ...cube('mofang_L', '#24407e', [...TINT.human], materials),
    ...cube('mofang_H', '#5a3a1c', [...TINT.god], materials),
  };
}
