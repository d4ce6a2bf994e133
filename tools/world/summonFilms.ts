/** The films of a summoning: a gate gathers light and opens, then one star falls for each hero. */
import type { Json } from '#engine/world/files/ParseJsonByte';
import type { Effect, Emitter } from '../../content/art/fx/effects';
import { effectDocument, type Manner, particleNodes } from './effect';
import type { Files } from './figure';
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
  at: [x, y, FAR * 2.5],
  size: [9, 11, 12],
  colour,
  alpha: 0.3,
  appears: 0.5,
  angle: ROUND,
  spin: [-0.06, 0.06],
});
const gate = (colour: Tint, size: number, life: number, spin: number): Emitter => ({
  sprite: 'rune',
  count: 1,
  life: [life, life],
  at: [0, 0, FAR],
  size: [size * 0.4, size, size * 1.05],
  colour,
  spin: [spin, spin],
  appears: 0.1,
});

const SKY: Emitter[] = [nebula(VIOLET, -4, 5), nebula(BLUE, 5, -6), passing(WHITE, 24, 5), passing(BLUE, 30, 8)];

/** Four seconds. */
const GATE: Effect = {
  length: 4,
  parts: [
    gate(BLUE, 1.7, 4, 0.7),
    { ...gate(VIOLET, 1.15, 3.7, -1.3), delay: 0.3 },
    {
      sprite: 'ring',
      count: 8,
      over: 3.2,
      delay: 0.5,
      life: [0.7, 0.7],
      at: [0, 0, FAR],
      size: [2.6, 1.6, 0.2],
      colour: BLUE,
      appears: 0.4,
    },
    ...[0.4, 1.2, 2].map(
      (delay, i): Emitter => ({
        sprite: 'glow',
        count: 10,
        over: 1.2,
        delay,
        life: [0.7, 1],
        at: [0, 0, FAR],
        circle: 2.4 + i * 0.3,
        wide: 0.999,
        dir: FORWARD,
        speed: [-2.8, -2.4],
        size: [0.1, 0.12, 0.03],
        colour: i === 1 ? VIOLET : BLUE,
        stretch: 5,
        appears: 0.3,
      }),
    ),
    {
      sprite: 'glow',
      count: 1,
      delay: 0.6,
      life: [3.4, 3.4],
      at: [0, 0, FAR],
      size: [0.1, 0.9, 1.7],
      colour: ['#ffffff', '#c8e4ff', '#ffffff'],
      appears: 0.6,
    },
    {
      sprite: 'star',
      count: 1,
      delay: 3,
      life: [1.2, 1.2],
      at: [0, 0, FAR],
      size: [0.2, 2.4, 5],
      colour: WHITE,
      spin: [0.8, 0.8],
    },
    { sprite: 'glow', count: 1, delay: 3.2, life: [1.4, 1.4], at: [0, 0, FAR], size: [0.5, 7, 16], colour: WHITE },
  ],
};

/** Up to seven seconds. */
const FALL: Effect = {
  length: 7,
  parts: [
    { sprite: 'glow', count: 1, life: [0.5, 0.5], at: [0, 0, FAR], size: [16, 7, 2], colour: WHITE, alpha: 0.9 },
    { ...gate(BLUE, 2.1, 7.5, 0.3), alpha: 0.35 },
    { ...gate(VIOLET, 1.4, 7.5, -0.5), alpha: 0.25 },
  ],
};

/** One hero: a star that falls from above, bursts and keeps glowing. */
const star = (colour: Tint, size: number): Effect => ({
  length: 0.8,
  parts: [
    {
      sprite: 'glow',
      count: 6,
      life: [0.3, 0.36],
      at: [0, 4, 0],
      dir: [0, -1, 0],
      speed: [11.5, 13],
      size: [0.16, 0.18, 0.1],
      colour,
      stretch: 9,
    },
    {
      sprite: 'star',
      count: 1,
      delay: 0.3,
      life: [0.5, 0.5],
      size: [size * 0.4, size, size * 1.3],
      colour,
      spin: [1, 1],
    },
    { sprite: 'ring', count: 1, delay: 0.3, life: [0.6, 0.6], size: [0.1, size * 0.9, size * 1.2], colour },
    {
      sprite: 'glow',
      count: 1,
      delay: 0.3,
      life: [12, 12],
      size: [size * 0.9, size * 0.6, size * 0.55],
      colour: [colour[0], colour[1], colour[1]],
    },
    {
      sprite: 'spark',
      count: 1,
      delay: 0.3,
      life: [12, 12],
      size: [size, size * 0.6, size * 0.5],
      colour: WHITE,
      spin: [0.4, 0.4],
    },
    {
      sprite: 'spark',
      count: 10,
      delay: 0.3,
      life: [0.6, 1.1],
      wide: 1,
      speed: [0.8, 2.6],
      drag: 2,
      size: [0.05, 0.2, 0.01],
      colour,
    },
  ],
});

/** The first in the middle, nine around. */
const PLACES = Array.from({ length: 10 }, (_, i): [number, number] => {
  const angle = (i / 9) * Math.PI * 2;
  return i ? [Math.sin(angle) * 1.2, Math.cos(angle) * 2.1] : [0, 0];
});

function film(name: string, effect: Effect, manner: Manner): Uint8Array {
  const places = PLACES.map(([x, y], i): Json => {
    const place = String(i + 1).padStart(2, '0');
    return { type: 'Sprite3D', props: { name: place, position: [x, y, FAR] } };
  });
  const camera: Json = {
    type: 'Camera',
    props: { name: 'Camera_zhaohuan_03', clearFlag: 0, clearColor: SPACE, fieldOfView: LENS, farPlane: 100 },
    child: places,
  };
  const sky = particleNodes({ length: 1.2, parts: SKY }, { ...manner, looping: true });
  return writeDocument({
    version: 'HIERARCHY:01',
    data: { type: 'Sprite3D', props: { name }, child: [camera, ...sky, ...particleNodes(effect, manner)] },
  });
}

export function summonFilms(materials: string): Files {
  const manner: Manner = { materials, looping: false, scale: 1 };
  const light = (name: string, effect: Effect): Uint8Array => effectDocument(name, effect, manner);
  return {
    'UI_zhdh.lhdata': film('UI_zhdh', GATE, manner),
    'zhaohuan_02.lhdata': film('zhaohuan_02', FALL, manner),
    'zhaohuan_02_bai.lhdata': light('zhaohuan_02_bai', star(BLUE, 0.6)),
    'zhaohuan_02_cai.lhdata': light('zhaohuan_02_cai', star(VIOLET, 0.8)),
    'zhaohuan_02_huang.lhdata': light('zhaohuan_02_huang', star(GOLD, 1.1)),
  };
}
