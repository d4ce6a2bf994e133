/** The camera comes to the gate, whose colour tells the result, and flies through it. */
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import type { Effect, Emitter } from '../../../content/art/fx/effects';
import type { ClipNode } from '../writeClip';
import { flow, soft, spin, track, turned } from './motions';
import { BLUE, FAR, FORWARD, type Tint, VIOLET } from './space';

export const CAMERA = 'Camera_zhaohuan_03';
/** Four seconds: from below and aside to the middle, then into the gate. */
export const APPROACH = 4;
export const approach: ClipNode[] = [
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
  spin('outer', APPROACH, 0.9),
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
/** Crescents that turn about the middle. */
const whirl = (colour: Tint, size: Emitter['size'], more: Partial<Emitter>): Emitter => ({
  sprite: 'slash',
  count: 8,
  life: [0.7, 0.9],
  size,
  colour: [colour[0], colour[0], colour[1]],
  angle: [0, 6.28],
  spin: [5, 8],
  appears: 0.2,
  blend: 'cover',
  ...more,
});
export const GATE: Effect = {
  length: APPROACH,
  parts: [
    {
      sprite: 'glow',
      count: 1,
      delay: 0.3,
      life: [3.7, 3.7],
      at: [0, 0, FAR - 0.2],
      size: [0.2, 1.1, 1.9],
      colour: ['#9fd0ff', '#7fb4ff', '#7fb4ff'],
      appears: 0.5,
      alpha: 0.5,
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
    {
      sprite: 'ring',
      count: 5,
      over: 1.6,
      delay: 0.3,
      life: [0.6, 0.6],
      at: [0, 0, FAR + 0.2],
      size: [3.4, 2, 1],
      colour: BLUE,
      appears: 0.5,
    },
    whirl(BLUE, [0.3, 0.9, 1.2], { at: [0, 0, FAR + 0.1], delay: 1, over: 0.9 }),
  ],
};

/** When the gate takes the colour of the best hero, two seconds after the start. */
const TOLD = 1.9;
/** Rings and sparks that fly past the eye. */
const past = (colour: Tint, size: Emitter['size'], speed: number, more: Partial<Emitter>): Emitter[] => [
  { sprite: 'ring', count: 5, life: [0.45, 0.45], size, colour, blend: 'cover', ...more },
  {
    sprite: 'glow',
    count: 10,
    life: [0.4, 0.6],
    circle: 0.5,
    wide: 0.3,
    dir: FORWARD,
    speed: [speed * 0.7, speed],
    size: [0.03, 0.05, 0.06],
    colour: [colour[0], colour[0], colour[0]],
    stretch: 16,
    blend: 'cover',
    ...more,
  },
];
/** The light of the gate fills the screen at the end. It keeps its colour: a white screen would hurt. */
const DAZZLES = { sprite: 'glow', count: 1, at: [0, 0, FAR + 0.5], blend: 'cover' } satisfies Partial<Emitter>;
/** What is seen in it, else the screen would be empty. */
const WITHIN = [0, 0, FAR + 0.7] satisfies Emitter['at'];
export const told = (colour: Tint, great: 0 | 1 | 2): Effect => ({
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
      // added to the light of the gate, every colour would become white
      blend: 'mix',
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
    whirl(colour, [0.5, 1.2 + great * 0.1, 1.4], { at: [0, 0, FAR + 0.35], delay: TOLD + 0.2, over: 1.1 }),
    { ...DAZZLES, delay: 3.4, life: [1.2, 1.2], size: [0.6, 7, 16], colour: [colour[0], colour[1], colour[2]] },
    // the eye comes near, so they need not grow
    whirl(colour, [0.3, 1, 0.9], { at: WITHIN, delay: 3.45, over: 0.4 }),
    ...past(colour, [0.1, 0.5, 0.9], 9, { at: WITHIN, delay: 3.45, over: 0.45 }),
    // only for the best heroes there is a sun behind the gate
    ...(great === 2
      ? [0.9, -0.6].map(
          (speed, i): Emitter => ({
            sprite: 'star',
            count: 1,
            delay: TOLD + 0.25 + i * 0.2,
            life: [1.9, 1.9],
            at: [0, 0, FAR - 0.6 - i * 0.2],
            size: [0.6, 4.4 + i, 6.5],
            colour: [colour[1], colour[1], colour[2]],
            spin: [speed, speed],
            appears: 0.15,
            // what whirls in the gate is seen through it
            alpha: 0.45,
            blend: 'mix',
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

/** The same light behind the gate, which fades at once. */
export const passed = (colour: Tint): Effect => ({
  length: 1,
  parts: [
    { ...DAZZLES, life: [0.4, 0.4], size: [16, 14, 10], colour: [colour[1], colour[2], colour[2]], alpha: 0.8 },
    whirl(colour, [4, 6, 9], { at: WITHIN, life: [0.35, 0.55], colour, appears: 0, alpha: 0.8 }),
    ...past(colour, [2, 5, 9], 24, { at: WITHIN, over: 0.15 }),
  ],
});

/** Up to seven seconds. */
export const FALL: Effect = {
  length: 7,
  parts: [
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
export const LONGEST = 7;
export const drift: ClipNode[] = [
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
