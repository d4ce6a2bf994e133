/**
 * The films of a summoning. The eye glides to a gate that gathers light; its colour tells what comes. Then it opens, and
 * a card with a silhouette falls out for each hero.
 */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import type { Json } from '#engine/world/files/ParseJsonByte';
import type { Effect, Emitter } from '../../content/art/fx/effects';
import { dice } from '../../content/art/geo/dice';
import { loft, move, plate, SECTION } from '../../content/art/geo/loft';
import type { V3 } from '../../content/art/geo/solid';
import { effectDocument, type Manner, particleNodes } from './effect';
import type { Files } from './figure';
import { joinedMesh, type Piece, paintedMesh, rgb } from './paintedMesh';
import { type ClipNode, writeClip } from './writeClip';
import { writeDocument } from './writeDocument';

type Tint = [string, string, string];
const BLUE: Tint = ['#d8f4ff', '#58a8ff', '#3c48e0'];
const VIOLET: Tint = ['#f0d0ff', '#a860ff', '#5a28c8'];
const GOLD: Tint = ['#fff6c0', '#ffc83c', '#ff8a10'];
const WHITE: Tint = ['#ffffff', '#ffffff', '#dfe8ff'];

const SPACE = [0.03, 0.035, 0.11, 1];
const LENS = 40;
/** Metres from the eye to the gate. Everything there is seen between 3.6 above and 3.6 below the middle. */
const FAR = -10;
const ROUND: [number, number] = [0, 6.28];
const FORWARD: [number, number, number] = [0, 0, 1];

/** Stars that fly past the eye. */
const passing = (colour: Tint, speed: number, wide: number): Emitter => ({
  sprite: 'glow',
  count: 10,
  over: 1.2,
  life: [1, 1.4],
  at: [0, 0, FAR * 3],
  box: [wide, wide * 1.6, 0],
  dir: FORWARD,
  speed: [speed * 0.7, speed],
  size: [0.05, 0.07, 0.09],
  colour,
  stretch: 26,
  appears: 0.3,
});
const nebula = (colour: Tint, x: number, y: number): Emitter => ({
  sprite: 'smoke',
  count: 2,
  over: 6,
  life: [6, 6],
  at: [x, y, FAR * 3],
  size: [9, 11, 12],
  colour,
  alpha: 0.34,
  appears: 0.5,
  angle: ROUND,
  spin: [-0.06, 0.06],
});
const SKY: Emitter[] = [nebula(VIOLET, -4, 5), nebula(BLUE, 5, -6), passing(WHITE, 24, 5), passing(BLUE, 30, 8)];

// ---- the gate

const STONE = '#4a5694';
const SHADE = '#2c3468';
const BRASS = '#f0b84a';
const OUTER = 1.62;
const INNER = 1.22;
const around = (i: number, count: number, radius: number, z = 0): V3 => {
  const angle = (i / count) * Math.PI * 2;
  return [Math.sin(angle) * radius, Math.cos(angle) * radius, z];
};
/** A closed band around the middle, `from` and `to` in turns. */
const band = (radius: number, wide: number, thick: number, from = 0, to = 1): Piece['shape'] =>
  loft(
    Array.from({ length: 13 }, (_, i) => around(from + ((to - from) * i) / 12, 1, radius)),
    {
      section: SECTION.square,
      steps: Math.ceil(36 * (to - from)) + 1,
      width: () => thick,
      thick: () => wide,
      face: (t) => around(from + (to - from) * t, 1, 1),
    },
  );
const spike = (i: number, count: number, low: number, high: number, wide: number): Piece['shape'] =>
  loft([around(i, count, low), around(i, count, low + (high - low) * 0.35), around(i, count, high)], {
    section: SECTION.blade,
    steps: 4,
    width: (t) => wide * (t < 0.05 ? 0.4 : t < 0.4 ? 1 : Math.max(0.03, (1 - t) * 1.5)),
    thick: (t) => wide * 0.8 * Math.max(0.04, 1 - t),
  });

const CRYSTALS = 12;
const outerRing: Piece[] = [
  ...Array.from(
    { length: 6 },
    (_, i): Piece => ({ shape: band(OUTER, 0.17, 0.16, i / 6 + 0.012, (i + 1) / 6 - 0.012), colour: STONE }),
  ),
  { shape: band(OUTER + 0.19, 0.035, 0.19), colour: BRASS, surface: 'metal' },
  { shape: band(OUTER - 0.19, 0.03, 0.19), colour: BRASS, surface: 'metal' },
  ...Array.from(
    { length: 6 },
    (_, i): Piece => ({
      shape: spike(i, 6, OUTER + 0.16, OUTER + (i % 3 ? 0.62 : 0.95), 0.15),
      colour: BRASS,
      surface: 'metal',
    }),
  ),
  ...Array.from(
    { length: CRYSTALS },
    (_, i): Piece => ({
      shape: spike(i + 0.5, CRYSTALS, OUTER - 0.1, OUTER + 0.2, 0.07),
      colour: '#bfe4ff',
      surface: 'glow',
    }),
  ),
];
const innerRing: Piece[] = [
  { shape: band(INNER, 0.06, 0.07), colour: SHADE },
  { shape: band(INNER + 0.07, 0.014, 0.08), colour: '#8fd0ff', surface: 'glow' },
  ...Array.from(
    { length: 9 },
    (_, i): Piece => ({
      shape: spike(i, 9, INNER + 0.02, INNER - (i % 3 ? 0.2 : 0.34), 0.075),
      colour: BRASS,
      surface: 'metal',
    }),
  ),
];
/** Broken stones that hang in space; the eye passes between them. */
const rocks: Piece[] = (() => {
  const random = dice(48);
  return Array.from({ length: 15 }, (_, i): Piece => {
    const side = i % 2 ? 1 : -1;
    const at: V3 = [side * (1.9 + random() * 2.6), (random() - 0.5) * 8, FAR * (0.25 + random() * 1.1)];
    const size = 0.14 + random() * 0.34;
    return {
      shape: loft(
        [
          [at[0] - size * (0.5 + random()), at[1] - size, at[2]],
          [at[0], at[1], at[2] + size * 0.5],
          [at[0] + size * random(), at[1] + size * 1.3, at[2]],
        ],
        { section: SECTION.hexa, steps: 4, width: (t) => size * Math.max(0.06, Math.sin((0.1 + t * 0.85) * Math.PI)) },
      ),
      colour: i % 3 ? SHADE : STONE,
    };
  });
})();

interface Moves {
  name: string;
  seconds: number;
  loop?: boolean;
  nodes: ClipNode[];
}
const track = (type: KeyframeType, ownerPath: string[], keys: readonly [time: number, value: number[]][]): ClipNode => {
  const values = keys.flatMap(([, value]) => value);
  return {
    type,
    ownerPath,
    times: Uint16Array.from(keys, ([time]) => Math.round(time * 1000)),
    values:
      type === KeyframeType.Rotation
        ? Int16Array.from(values, (value) => Math.round(value * 32767))
        : Float32Array.from(values),
  };
};
const clip = ({ name, seconds, loop = false, nodes }: Moves): Uint8Array =>
  writeClip({ name, seconds, frameRate: 60, loop, events: [], nodes });
const animator = (clipPath: string): Json => ({
  type: 'Animator',
  playOnWake: true,
  cullingMode: 0,
  layers: [{ name: 'Base Layer', weight: 1, states: [{ name: 'film', clipPath }] }],
});
const solid = (name: string, mesh: string, more: Record<string, Json> = {}): Json => ({
  type: 'MeshSprite3D',
  props: { name, meshPath: `summon/${mesh}.lm`, materials: [{ path: 'summon/solid.lmatdata' }], ...more },
});
const turned = (axis: V3, angle: number): Quaternion => new Quaternion().setFromAxisAngle(new Vector3(...axis), angle);
/** Many keys along a smooth way. */
const flow = (seconds: number, count: number, at: (time: number) => number[]): [number, number[]][] =>
  Array.from({ length: count + 1 }, (_, i) => [(i / count) * seconds, at((i / count) * seconds)]);
const soft = (share: number): number => {
  const t = Math.min(1, Math.max(0, share));
  return t * t * (3 - 2 * t);
};
/** The rings turn ever faster. */
const spin = (name: string, seconds: number, turns: number): ClipNode =>
  track(
    KeyframeType.Rotation,
    [name],
    flow(seconds, 32, (t) => turned([0, 0, 1], turns * Math.PI * 2 * (t / seconds) ** 1.8).toArray()),
  );

const CAMERA = 'Camera_zhaohuan_03';
/** Behind everything: bands of colour, by height. */
const SKY_BANDS: [height: number, colour: string][] = [
  [80, '#0c0c30'],
  [32, '#181858'],
  [16, '#33267e'],
  [2, '#4a3894'],
  [-10, '#28348a'],
  [-28, '#121c54'],
  [-80, '#0a0c2c'],
];
function skyMesh(): Uint8Array {
  const corners = SKY_BANDS.flatMap(([height, colour]) =>
    // edges that look upwards shine evenly
    [-1, 1].map((side) => [side * 90, height, FAR * 8, 0, 1, 0, ...rgb(colour), 0.1]),
  );
  const indices = SKY_BANDS.slice(1).flatMap((_, i) => [0, 2, 1, 1, 2, 3].map((k) => i * 2 + k));
  return paintedMesh(corners, indices, 150);
}
const gateNodes = (far: number, size: number): Json[] => [
  solid('sky', 'sky'),
  solid('outer', 'outer', { position: [0, 0, far], scale: [size, size, size] }),
  solid('inner', 'inner', { position: [0, 0, far], scale: [size, size, size] }),
  solid('rocks', 'rocks'),
];

/** Four seconds: from below and aside to the middle, then into the gate. */
const APPROACH = 4;
const approach: ClipNode[] = [
  track(
    KeyframeType.Position,
    [CAMERA],
    flow(APPROACH, 40, (t) => {
      const near = soft(t / 2.5);
      const rush = Math.max(0, (t - 3.35) / 0.65) ** 2;
      return [3.4 * (1 - near), -2.6 * (1 - near), 1.5 - 1.5 * near - near * 0.5 - rush * 7];
    }),
  ),
  track(
    KeyframeType.Rotation,
    [CAMERA],
    flow(APPROACH, 40, (t) => {
      const near = soft(t / 2.5);
      return turned([0, 1, 0], 0.3 * (1 - near))
        .multiply(turned([1, 0, 0], 0.22 * (1 - near)))
        .multiply(turned([0, 0, 1], -0.2 * (1 - near)))
        .toArray();
    }),
  ),
  spin('outer', APPROACH, 0.5),
  spin('inner', APPROACH, -1.6),
];

const gathering = (delay: number, colour: Tint, circle: number): Emitter => ({
  sprite: 'glow',
  count: 10,
  over: 1.1,
  delay,
  life: [0.6, 0.9],
  at: [0, 0, FAR],
  circle,
  wide: 0.999,
  dir: FORWARD,
  speed: [-2.9, -2.4],
  size: [0.1, 0.12, 0.03],
  colour,
  stretch: 5,
  appears: 0.3,
});
const GATE: Effect = {
  length: APPROACH,
  parts: [
    {
      sprite: 'glow',
      count: 1,
      delay: 0.3,
      life: [3.7, 3.7],
      at: [0, 0, FAR - 0.2],
      size: [0.2, 1.1, 1.9],
      colour: ['#9fd0ff', '#7fb4ff', '#ffffff'],
      appears: 0.5,
      alpha: 0.8,
    },
    {
      sprite: 'rune',
      count: 1,
      delay: 0.5,
      life: [3.5, 3.5],
      at: [0, 0, FAR - 0.1],
      size: [0.7, 1.15, 1.2],
      colour: BLUE,
      spin: [0.9, 0.9],
      appears: 0.2,
    },
    gathering(0.2, BLUE, 2.5),
    gathering(1, VIOLET, 2.9),
    { sprite: 'glow', count: 1, delay: 3.4, life: [1, 1], at: [0, 0, FAR], size: [0.6, 5, 14], colour: WHITE },
  ],
};

/** What the light of the gate tells, two seconds after it began: from now on it has the colour of the best hero. */
const TOLD = 1.9;
const told = (colour: Tint, great: 0 | 1 | 2): Effect => ({
  length: APPROACH,
  parts: [
    {
      sprite: 'glow',
      count: 1,
      delay: TOLD,
      life: [2.1, 2.1],
      at: [0, 0, FAR + 0.1],
      size: [0.4, 1.7 + great * 0.3, 2.4 + great * 0.8],
      colour: [colour[0], colour[1], colour[1]],
      appears: 0.12,
    },
    {
      sprite: 'ring',
      count: 2 + great,
      over: 1.2,
      delay: TOLD,
      life: [0.7, 0.7],
      at: [0, 0, FAR + 0.3],
      size: [0.8, 2.4, 3.2],
      colour,
    },
    {
      sprite: 'spark',
      count: 10,
      over: 1.4,
      delay: TOLD,
      life: [0.6, 1],
      at: [0, 0, FAR + 0.2],
      wide: 1,
      speed: [1.5, 3.4],
      size: [0.05, 0.26, 0.02],
      colour,
    },
    ...(great
      ? [0, 0.5, 1].map(
          (later, i): Emitter => ({
            sprite: 'bolt',
            count: 3,
            over: 0.4,
            delay: TOLD + later,
            life: [0.16, 0.26],
            at: [0, 0, FAR + 0.4],
            box: [0.7, 0.9, 0],
            size: [0.9, 1.5, 1.6],
            colour,
            angle: [i, i + 3],
          }),
        )
      : []),
    // only the best come with the sun behind them
    ...(great === 2
      ? [0.9, -0.6].map(
          (speed, i): Emitter => ({
            sprite: 'star',
            count: 1,
            delay: TOLD + 0.25 + i * 0.2,
            life: [1.9, 1.9],
            at: [0, 0, FAR - 0.6 - i * 0.2],
            size: [0.6, 4.4 + i, 6.5],
            colour,
            spin: [speed, speed],
            appears: 0.15,
          }),
        )
      : []),
    ...(great === 2
      ? [
          {
            sprite: 'glow',
            count: 10,
            over: 1.2,
            delay: TOLD + 0.3,
            life: [0.7, 1.1],
            at: [0, 0, FAR],
            dir: FORWARD,
            wide: 0.45,
            speed: [6, 11],
            size: [0.05, 0.1, 0.08],
            colour,
            stretch: 9,
          } satisfies Emitter,
        ]
      : []),
  ],
});

/** Up to seven seconds. */
const FALL: Effect = {
  length: 7,
  parts: [
    { sprite: 'glow', count: 1, life: [0.5, 0.5], at: [0, 0, FAR], size: [16, 7, 2], colour: WHITE, alpha: 0.9 },
    {
      sprite: 'glow',
      count: 1,
      life: [7.5, 7.5],
      at: [0, 0, FAR * 2.6],
      size: [3, 4, 4],
      colour: BLUE,
      alpha: 0.6,
    },
    {
      sprite: 'rune',
      count: 1,
      life: [7.5, 7.5],
      at: [0, 0, FAR * 2.55],
      size: [2, 2.4, 2.5],
      colour: BLUE,
      spin: [0.3, 0.3],
      alpha: 0.4,
    },
  ],
};
const LONGEST = 7;
const drift: ClipNode[] = [
  track(
    KeyframeType.Rotation,
    [CAMERA],
    flow(LONGEST, 24, (t) =>
      turned([0, 0, 1], Math.sin(t * 0.7) * 0.035)
        .multiply(turned([0, 1, 0], Math.sin(t * 0.5) * 0.04))
        .toArray(),
    ),
  ),
  track(
    KeyframeType.Position,
    [CAMERA],
    flow(LONGEST, 12, (t) => [Math.sin(t * 0.5) * 0.4, Math.sin(t * 0.4) * 0.3, -t * 0.35]),
  ),
  spin('outer', LONGEST, 0.7),
  spin('inner', LONGEST, -1.2),
];

// ---- the cards

/** Cards wait before they fly, so that each can begin in its own turn. */
const CARD_WAITS = 7;
const FLIGHT = 0.42;
const corner = (w: number, h: number, cut: number): [number, number][] => [
  [-w, h - cut],
  [-w + cut, h],
  [w - cut, h],
  [w, h - cut],
  [w, -h + cut],
  [w - cut, -h],
  [-w + cut, -h],
  [-w, -h + cut],
];
/** Head and shoulders of somebody. */
const SOMEBODY: [number, number][] = [
  [-0.25, -0.24],
  [-0.235, -0.07],
  [-0.15, -0.01],
  [-0.055, 0.02],
  [-0.06, 0.05],
  [-0.125, 0.1],
  [-0.145, 0.19],
  [-0.115, 0.28],
  [-0.05, 0.33],
  [0, 0.345],
  [0.05, 0.33],
  [0.115, 0.28],
  [0.145, 0.19],
  [0.125, 0.1],
  [0.06, 0.05],
  [0.055, 0.02],
  [0.15, -0.01],
  [0.235, -0.07],
  [0.25, -0.24],
];
const starlet = (x: number, y: number, r: number): [number, number][] =>
  Array.from({ length: 10 }, (_, i) => {
    const angle = (i / 10) * Math.PI * 2;
    const far = i % 2 ? r * 0.45 : r;
    return [x + Math.sin(angle) * far, y + Math.cos(angle) * far];
  });
/** Flat pieces before one another. */
const flat = (outline: [number, number][], z: number, thick: number, scale = 1): Piece['shape'] =>
  move(plate(outline, thick, thick * 0.3), (x, y, depth) => [x * scale, y * scale, depth + z]);
function card(colour: Tint, dark: string, stars: number): Piece[] {
  const rim = stars === 5 ? BRASS : colour[1];
  return [
    { shape: flat(corner(0.36, 0.5, 0.07), 0, 0.05), colour: rim, surface: 'metal' },
    { shape: flat(corner(0.315, 0.455, 0.05), 0.02, 0.03), colour: dark },
    { shape: flat(corner(0.315, 0.455, 0.05), -0.02, 0.03), colour: dark },
    // light behind the silhouette
    { shape: flat(SOMEBODY, 0.034, 0.012, 1.13), colour: colour[1], surface: 'glow' },
    { shape: flat(SOMEBODY, 0.046, 0.014), colour: '#0c0a20' },
    ...Array.from(
      { length: stars },
      (_, i): Piece => ({
        shape: flat(starlet((i - (stars - 1) / 2) * 0.118, -0.355, 0.062), 0.045, 0.02),
        colour: colour[0],
        surface: 'glow',
      }),
    ),
    // the back bears the sign of the gate
    { shape: flat(starlet(0, 0, 0.22), -0.04, 0.02), colour: rim, surface: 'metal' },
  ];
}
const flight = (size: number): ClipNode[] => {
  const way = (at: (share: number) => number[]): [number, number[]][] => [
    [0, at(0)],
    ...flow(FLIGHT, 14, (t) => at(t / FLIGHT)).map(([time, value]): [number, number[]] => [CARD_WAITS + time, value]),
    [CARD_WAITS + FLIGHT + 0.4, at(1)],
  ];
  const out = (share: number): number => 1 - (1 - share) ** 3;
  return [
    track(
      KeyframeType.Position,
      ['card'],
      way((t) => [0, 0, -34 * (1 - out(t))]),
    ),
    track(
      KeyframeType.Rotation,
      ['card'],
      way((t) =>
        turned([0, 1, 0], (1 - out(t)) * Math.PI * 3)
          .multiply(turned([0, 0, 1], (1 - out(t)) * 0.8))
          .toArray(),
      ),
    ),
    track(
      KeyframeType.Scale,
      ['card'],
      way((t) => {
        const scale = t ? size * (1 + Math.sin(Math.min(1, t) * Math.PI) * 0.25) : 0.001;
        return [scale, scale, scale];
      }),
    ),
  ];
};

/** One hero: a card that flies out of the gate; light bursts where it stops, and stays around it. */
const arrival = (colour: Tint, size: number, isBest: boolean): Effect => ({
  length: 0.8,
  parts: [
    {
      sprite: 'glow',
      count: 8,
      over: FLIGHT * 0.6,
      life: [0.25, 0.4],
      at: [0, 0, -9],
      dir: FORWARD,
      speed: [18, 26],
      size: [0.14, 0.16, 0.05],
      colour,
      stretch: 7,
    },
    {
      sprite: 'star',
      count: 1,
      delay: FLIGHT,
      life: [0.45, 0.45],
      at: [0, 0, 0.2],
      size: [size * 0.5, size * 1.1, size * 1.5],
      colour,
      spin: [1, 1],
    },
    {
      sprite: 'ring',
      count: 1,
      delay: FLIGHT,
      life: [0.55, 0.55],
      at: [0, 0, 0.1],
      size: [0.2, size * 1.1, size * 1.5],
      colour,
    },
    {
      sprite: 'glow',
      count: 1,
      delay: FLIGHT,
      life: [12, 12],
      at: [0, 0, -0.3],
      size: [size * 1.5, size * 1.05, size],
      colour: [colour[1], colour[1], colour[1]],
      alpha: 0.8,
    },
    {
      sprite: 'spark',
      count: 10,
      delay: FLIGHT,
      life: [0.6, 1.1],
      at: [0, 0, 0.2],
      wide: 1,
      speed: [1, 3.2],
      drag: 2,
      size: [0.05, 0.22, 0.01],
      colour,
    },
    ...(isBest
      ? [0.45, -0.3].map(
          (speed, i): Emitter => ({
            sprite: 'star',
            count: 1,
            delay: FLIGHT,
            life: [12, 12],
            at: [0, 0, -0.5 - i * 0.2],
            size: [size * 2.2, size * (1.5 + i * 0.3), size * 1.5],
            colour: [colour[1], colour[1], colour[2]],
            spin: [speed, speed],
          }),
        )
      : []),
    ...(isBest
      ? [
          {
            sprite: 'glow',
            count: 1,
            delay: FLIGHT,
            life: [0.5, 0.5],
            at: [0, 0, 0.5],
            size: [1, 6, 7],
            colour,
            alpha: 0.7,
            blend: 'front',
          } satisfies Emitter,
        ]
      : []),
  ],
});

/** The first in the middle, nine around. */
const PLACES: [number, number][] = [
  [0, 0],
  [-1.12, 2.3],
  [0, 2.3],
  [1.12, 2.3],
  [1.12, 0.77],
  [1.12, -0.77],
  [0.6, -2.3],
  [-0.6, -2.3],
  [-1.12, -0.77],
  [-1.12, 0.77],
];

function film(name: string, effect: Effect, gate: Json[], manner: Manner): Uint8Array {
  const places = PLACES.map(([x, y], i): Json => {
    const place = String(i + 1).padStart(2, '0');
    return { type: 'Sprite3D', props: { name: place, position: [x, y, FAR] } };
  });
  const camera: Json = {
    type: 'Camera',
    props: { name: CAMERA, clearFlag: 0, clearColor: SPACE, fieldOfView: LENS, farPlane: 100 },
    child: places,
  };
  const sky = particleNodes({ length: 1.2, parts: SKY }, { ...manner, looping: true });
  return writeDocument({
    version: 'HIERARCHY:01',
    data: {
      type: 'Sprite3D',
      props: { name },
      components: [animator(`summon/${name}.lani`)],
      child: [camera, ...gate, ...sky, ...particleNodes(effect, manner)],
    },
  });
}

const LIGHTS: [name: string, colour: Tint, dark: string, stars: number, size: number][] = [
  ['bai', BLUE, '#16265c', 3, 1.1],
  ['cai', VIOLET, '#2e1458', 4, 1.22],
  ['huang', GOLD, '#5c2408', 5, 1.36],
];
export function summonFilms(materials: string): Files {
  const manner: Manner = { materials, looping: false, scale: 1 };
  const files: Files = {
    'summon/solid.lmatdata': writeDocument({
      version: 'MATERIAL:02',
      props: { type: 'NxToonMaterial', painted: true, renderPassParams: { 2: false } },
    }),
    'summon/outer.lm': joinedMesh(outerRing, 3),
    'summon/inner.lm': joinedMesh(innerRing, 2),
    'summon/rocks.lm': joinedMesh(rocks, 20),
    'summon/sky.lm': skyMesh(),
    'summon/UI_zhdh.lani': clip({ name: 'film', seconds: APPROACH, nodes: approach }),
    'summon/zhaohuan_02.lani': clip({ name: 'film', seconds: LONGEST, nodes: drift }),
    'UI_zhdh.lhdata': film('UI_zhdh', GATE, gateNodes(FAR, 1), manner),
    'zhaohuan_02.lhdata': film('zhaohuan_02', FALL, gateNodes(FAR * 2.5, 2.1), manner),
  };
  LIGHTS.forEach(([name, colour, dark, stars, size], great) => {
    files[`zhaohuan_01_${name}.lhdata`] = effectDocument(
      `zhaohuan_01_${name}`,
      told(colour, great as 0 | 1 | 2),
      manner,
    );
    files[`summon/card_${name}.lm`] = joinedMesh(card(colour, dark, stars), 1);
    files[`summon/card_${name}.lani`] = clip({ name: 'film', seconds: CARD_WAITS + FLIGHT + 0.4, nodes: flight(size) });
    files[`zhaohuan_02_${name}.lhdata`] = writeDocument({
      version: 'HIERARCHY:01',
      data: {
        type: 'Sprite3D',
        props: { name: `zhaohuan_02_${name}` },
        components: [animator(`summon/card_${name}.lani`)],
        child: [
          solid('card', `card_${name}`, { scale: [0.001, 0.001, 0.001] }),
          ...particleNodes(arrival(colour, size, stars === 5), manner),
        ],
      },
    });
  });
  return files;
}
