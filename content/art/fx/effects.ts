/**
 * All effects as plain numbers. Places are metres from the figure's feet; hits, muzzles and shots count from the spot
 * where they happen. Times are seconds. A part has ten particles at most: that is what the client shows.
 */
import type { Sprite } from './sprites';

type V3 = [number, number, number];
export interface Emitter {
  sprite: Sprite;
  count: number;
  /** first particle after this time; the last one `over` later */
  delay?: number;
  over?: number;
  life: [number, number];
  at?: V3;
  /** particles start anywhere in this box around `at`, or on a circle of this radius */
  box?: V3;
  circle?: number;
  /** main direction, and how far off it they may fly (0 straight .. 1 everywhere) */
  dir?: V3;
  wide?: number;
  speed?: [number, number];
  drag?: number;
  gravity?: number;
  /** half size at the start, at its largest and at the end */
  size: [number, number, number];
  /** height for each width; as drawn without */
  tall?: number;
  /** colours over the life */
  colour: [string, string, string];
  alpha?: number;
  /** share of the life in which it fades in; it is there at once without */
  appears?: number;
  /** stays where it was born when the effect moves on, as a trail does */
  stays?: boolean;
  spin?: [number, number];
  angle?: [number, number];
  /** drawn out along its flight by this factor */
  stretch?: number;
  /** 'ground' lies flat, 'air' faces the viewer */
  lies?: 'air' | 'ground';
  /** shining on what is behind it, or covering it; 'front' and 'cover' do the same before everything, as blows do */
  blend?: 'add' | 'mix' | 'front' | 'cover';
}
export interface Effect {
  length: number;
  parts: Emitter[];
  shake?: number;
  sound?: string;
}

/** Colours by race: core, body, rim. */
export const TINT = {
  human: ['#c8f0ff', '#5ab4f4', '#2a52d8'],
  psionic: ['#f6d0ff', '#c85af0', '#5a24c8'],
  machine: ['#d0ffee', '#4ae0b8', '#12888a'],
  god: ['#fff2c0', '#ffc84a', '#e8801a'],
  demon: ['#ffe0a0', '#ff6a2a', '#a81424'],
} as const satisfies Record<string, [string, string, string]>;
type Tint = [string, string, string];
const GREEN: Tint = ['#e0ffd0', '#6cf08c', '#1cb060'];
const GOLD: Tint = ['#fff3b0', '#ffc83c', '#ff8a10'];
const VIOLET: Tint = ['#f4d0ff', '#a850f0', '#3c1a90'];
const ICE: Tint = ['#ffffff', '#a4ecff', '#3c8ce8'];
const FIRE: Tint = ['#fff6c8', '#ff9c34', '#c0241a'];
const POISON: Tint = ['#f0ffb0', '#9ae84a', '#3a8a2a'];
const DUST: Tint = ['#e4dcec', '#a89cb8', '#5e5470'];
const SOOT: Tint = ['#8a7884', '#4c4456', '#242030'];

const ROUND: [number, number] = [0, 6.28];
const HIGH = 1.5;
/** After so long, a light that lasts is lit anew. */
const LASTING = 2;

/** The shortest moment, which the eye takes for force. */
const flash = (colour: Tint, size: number, at: V3 = [0, 0, 0], life = 0.2): Emitter => ({
  sprite: 'glow',
  count: 1,
  life: [life, life],
  at,
  size: [size, size * 0.9, size * 0.3],
  colour,
  alpha: 0.8,
  blend: 'front',
});
/** Light that stays a while and fades softly. */
const shine = (colour: Tint, size: number, at: V3, life: number, alpha = 0.5): Emitter => ({
  ...flash(colour, size, at, life),
  size: [size * 0.7, size, size * 0.9],
  alpha,
  appears: 0.25,
  blend: 'add',
});
const burst = (colour: Tint, size: number, at: V3 = [0, 0, 0.2]): Emitter => ({
  sprite: 'star',
  count: 1,
  life: [0.22, 0.22],
  at,
  size: [size * 0.5, size, size * 1.15],
  colour,
  angle: ROUND,
  blend: 'front',
});
const sparks = (colour: Tint, speed: number, at: V3 = [0, 0, 0], more: Partial<Emitter> = {}): Emitter => ({
  sprite: 'glow',
  count: 10,
  life: [0.25, 0.5],
  at,
  wide: 1,
  speed: [speed * 0.35, speed],
  drag: 3,
  gravity: 5,
  size: [0.13, 0.1, 0.02],
  colour,
  stretch: 3.4,
  blend: 'front',
  ...more,
});
/** Small lights that hang in the air when all else is over. */
const embers = (colour: Tint, at: V3, more: Partial<Emitter> = {}): Emitter => ({
  sprite: 'spark',
  count: 8,
  life: [0.5, 0.9],
  at,
  wide: 1,
  speed: [0.5, 1.8],
  drag: 2,
  gravity: 0.6,
  size: [0.06, 0.2, 0.01],
  colour,
  ...more,
});
/** Runs outwards over the ground. */
const ring = (colour: Tint, size: number, more: Partial<Emitter> = {}): Emitter => ({
  sprite: 'ring',
  count: 1,
  life: [0.5, 0.5],
  at: [0, 0.05, 0],
  size: [size * 0.15, size * 0.85, size],
  colour,
  lies: 'ground',
  blend: 'mix',
  ...more,
});
/** Runs outwards in the air, towards the viewer's eye. */
const wave = (colour: Tint, size: number, at: V3 = [0, 0, 0]): Emitter =>
  ring(colour, size, { lies: 'air', at, life: [0.28, 0.28], blend: 'cover' });
const slash = (colour: Tint, size: number, angle: [number, number], delay = 0): Emitter => ({
  sprite: 'slash',
  count: 1,
  delay,
  life: [0.26, 0.26],
  at: [0, 0, 0.3],
  size: [size * 0.72, size, size * 1.12],
  colour,
  angle,
  spin: [2.4, 2.4],
  blend: 'cover',
});
const smoke = (colour: Tint, size: number, at: V3, more: Partial<Emitter> = {}): Emitter => ({
  sprite: 'smoke',
  count: 6,
  life: [0.6, 1],
  at,
  box: [0.3, 0.1, 0.3],
  wide: 1,
  speed: [0.4, 1.5],
  drag: 2,
  size: [size * 0.45, size * 0.9, size * 1.3],
  colour,
  alpha: 0.5,
  spin: [-1, 1],
  angle: ROUND,
  blend: 'mix',
  ...more,
});
const circle = (colour: Tint, size: number, life: number): Emitter => ({
  sprite: 'rune',
  count: 1,
  life: [life, life],
  at: [0, 0.06, 0],
  size: [size * 0.5, size, size * 1.05],
  colour,
  lies: 'ground',
  blend: 'mix',
  spin: [1.4, 1.4],
  appears: 0.15,
});
const shaft = (colour: Tint, wide: number, life: number, more: Partial<Emitter> = {}): Emitter => ({
  sprite: 'ray',
  count: 1,
  life: [life, life],
  at: [0, wide * 0.86, 0],
  size: [wide * 0.9, wide, wide * 0.96],
  colour,
  alpha: 0.7,
  appears: 0.2,
  blend: 'mix',
  ...more,
});
/** Lights that rise around a figure. */
const rise = (colour: Tint, over: number, more: Partial<Emitter> = {}): Emitter => ({
  sprite: 'glow',
  count: 10,
  over,
  life: [0.5, 0.9],
  at: [0, 0.1, 0],
  circle: 0.7,
  wide: 0.04,
  speed: [1.2, 3],
  size: [0.12, 0.11, 0.02],
  colour,
  stretch: 3,
  blend: 'mix',
  ...more,
});

const lasting = (part: Emitter): Emitter => ({
  ...part,
  life: [LASTING, LASTING],
  size: [part.size[2] * 0.9, part.size[2], part.size[2] * 0.92],
  alpha: 0.6,
  appears: 0.3,
});

export function effects(tint: readonly [string, string, string]): Record<string, Effect> {
  const t: Tint = [...tint];
  /** White where it is hottest. */
  const hot: Tint = ['#ffffff', t[0], t[1]];
  return {
    hit_cut: {
      length: 0.6,
      sound: 'hit_blade',
      shake: 0.1,
      parts: [
        slash(t, 1.25, [-0.6, 0]),
        slash(hot, 0.95, [1, 1.5], 0.08),
        flash(t, 1),
        sparks(hot, 8),
        embers(t, [0, 0, 0], { count: 4 }),
      ],
    },
    hit_blunt: {
      length: 0.8,
      sound: 'hit_heavy',
      shake: 0.3,
      parts: [smoke(DUST, 0.4, [0, -0.7, 0], { count: 5 }), flash(t, 1.3), burst(hot, 1), wave(t, 1.1), sparks(hot, 7)],
    },
    hit_shot: {
      length: 0.6,
      sound: 'hit_energy',
      parts: [
        flash(t, 1),
        { ...burst(hot, 0.7), sprite: 'spark', size: [0.5, 1.1, 0.4], angle: [0.2, 0.6] },
        wave(t, 0.8),
        sparks(hot, 7, [0, 0, 0], { count: 8 }),
      ],
    },
    hit_claw: {
      length: 0.6,
      sound: 'hit_claw',
      parts: [
        {
          sprite: 'scratch',
          count: 1,
          life: [0.34, 0.34],
          at: [0, 0, 0.3],
          size: [0.7, 1, 1.05],
          colour: t,
          angle: [-0.2, 0.2],
          blend: 'cover',
        },
        flash(t, 0.9),
        sparks(t, 7),
      ],
    },
    muzzle: {
      length: 0.3,
      sound: 'shot',
      parts: [
        flash(t, 0.7, [0, 0, 0], 0.14),
        { ...burst(hot, 0.45, [0, 0, 0]), life: [0.1, 0.1] },
        sparks(hot, 7, [0, 0, 0], { count: 6, dir: [0, 0, 1], wide: 0.25, life: [0.12, 0.25] }),
      ],
    },
    /** Flies from the attacker to the target, and leaves a trail. */
    bullet: {
      length: 0.4,
      parts: [
        {
          ...flash(t, 0.3, [0, 0.9, 0.7]),
          count: 10,
          over: 0.3,
          life: [0.16, 0.22],
          dir: [0, 0, 1],
          speed: [0.3, 0.3],
          size: [0.24, 0.2, 0.04],
          stretch: 4,
          stays: true,
        },
        { ...flash(t, 0.55, [0, 0.9, 0], 0.5), size: [0.5, 0.55, 0.5] },
        { ...flash(hot, 0.3, [0, 0.9, 0], 0.5), sprite: 'spark', size: [0.42, 0.5, 0.42], spin: [9, 9] },
      ],
    },
    explosion: {
      length: 1.2,
      sound: 'explosion',
      shake: 0.6,
      parts: [
        smoke(SOOT, 0.9, [0, 0.6, 0], { count: 8, life: [0.8, 1.2], delay: 0.08 }),
        ring(t, 2.6),
        flash(hot, 2.4, [0, 0.7, 0], 0.24),
        {
          sprite: 'flame',
          count: 10,
          life: [0.35, 0.6],
          at: [0, 0.6, 0],
          wide: 1,
          speed: [1.2, 4],
          drag: 4,
          size: [0.4, 0.85, 0.3],
          colour: FIRE,
          spin: [-3, 3],
          angle: ROUND,
          blend: 'mix',
        },
        burst(FIRE, 1.7, [0, 0.7, 0.2]),
        sparks(FIRE, 11, [0, 0.6, 0], { life: [0.4, 0.8] }),
      ],
    },
    nova: {
      length: 1,
      sound: 'nova',
      shake: 0.4,
      parts: [
        ring(hot, 2.9),
        ring(t, 2.1, { delay: 0.12 }),
        circle(t, 1.7, 0.8),
        flash(t, 2, [0, 0.6, 0], 0.3),
        {
          sprite: 'shard',
          count: 10,
          life: [0.4, 0.65],
          at: [0, 0.4, 0],
          wide: 1,
          speed: [3, 6],
          drag: 3,
          size: [0.2, 0.26, 0.04],
          colour: hot,
          stretch: 1.8,
        },
        rise(t, 0.3, { circle: 1.1 }),
      ],
    },
    pillar: {
      length: 1.3,
      sound: 'holy',
      shake: 0.3,
      parts: [
        circle(t, 1.25, 1.1),
        // whoever is hit can still be seen in both
        shaft(t, 2, 0.9, { alpha: 0.5 }),
        shaft(hot, 1.7, 0.5, { delay: 0.12, size: [0.55, 1.25, 1.5], alpha: 0.4 }),
        ring(hot, 1.6, { delay: 0.12 }),
        rise(t, 0.6),
        embers(hot, [0, 0.6, 0], { delay: 0.15 }),
      ],
    },
    lightning: {
      length: 0.9,
      sound: 'thunder',
      shake: 0.4,
      parts: [
        {
          sprite: 'bolt',
          count: 4,
          over: 0.32,
          life: [0.1, 0.16],
          at: [0, 1.5, 0],
          box: [0.2, 0.1, 0.1],
          size: [1.5, 1.7, 1.6],
          colour: hot,
          angle: [-0.25, 0.25],
          blend: 'front',
        },
        { ...shine(t, 1.7, [0, 0.5, 0], 0.5, 0.8), appears: 0.1 },
        ring(t, 1.7, { delay: 0.08 }),
        sparks(hot, 8, [0, 0.2, 0], { delay: 0.05 }),
        sparks(t, 5, [0, 0.9, 0], { delay: 0.25, sprite: 'bolt', stretch: 0, size: [0.2, 0.32, 0.1], angle: ROUND }),
      ],
    },
    fire: {
      length: 1.4,
      sound: 'fire',
      parts: [
        { ...shine(FIRE, 1.5, [0, 0.5, 0], 1.2, 0.6) },
        {
          sprite: 'flame',
          count: 10,
          over: 0.8,
          life: [0.5, 0.8],
          at: [0, 0.3, 0],
          box: [0.55, 0.05, 0.35],
          speed: [0.8, 2],
          size: [0.35, 0.65, 0.15],
          colour: FIRE,
          angle: [-0.25, 0.25],
          appears: 0.1,
          blend: 'mix',
        },
        smoke(SOOT, 0.45, [0, 1, 0], { count: 4, over: 0.6, delay: 0.3, wide: 0.2, alpha: 0.35 }),
        embers(FIRE, [0, 0.3, 0], { sprite: 'glow', count: 10, over: 0.8, gravity: -2, size: [0.07, 0.08, 0.02] }),
      ],
    },
    frost: {
      length: 1.2,
      sound: 'frost',
      parts: [
        smoke(ICE, 0.6, [0, 0.2, 0], { count: 6, alpha: 0.4 }),
        ring(ICE, 1.8),
        {
          sprite: 'shard',
          count: 9,
          life: [0.8, 1],
          at: [0, 0.35, 0],
          box: [0.85, 0.1, 0.5],
          size: [0.1, 0.62, 0.56],
          colour: ICE,
          alpha: 0.8,
          angle: [-0.45, 0.45],
        },
        flash(ICE, 1.6, [0, 0.7, 0], 0.25),
        embers(ICE, [0, 0.7, 0], { count: 10 }),
      ],
    },
    poison: {
      length: 1.4,
      sound: 'poison',
      parts: [
        smoke(['#b8f06a', '#62b040', '#245a2a'], 0.6, [0, 0.4, 0], { count: 8, over: 0.5 }),
        shine(POISON, 1.2, [0, 0.5, 0], 1.1, 0.4),
        {
          sprite: 'bubble',
          count: 10,
          over: 0.8,
          life: [0.5, 0.8],
          at: [0, 0.3, 0],
          box: [0.5, 0.2, 0.3],
          speed: [0.5, 1.4],
          size: [0.06, 0.17, 0.22],
          colour: POISON,
        },
      ],
    },
    heal: {
      length: 1.4,
      sound: 'heal',
      parts: [
        circle(GREEN, 1.1, 1.1),
        shaft(GREEN, 1.5, 1.1, { alpha: 0.55 }),
        {
          sprite: 'plus',
          count: 8,
          over: 0.7,
          life: [0.6, 0.9],
          at: [0, 0.3, 0.2],
          box: [0.6, 0.2, 0.3],
          speed: [0.9, 1.7],
          size: [0.1, 0.22, 0.14],
          colour: GREEN,
          appears: 0.1,
          blend: 'mix',
        },
        rise(GREEN, 0.7, { circle: 0.6 }),
        embers(GREEN, [0, 0.9, 0], { delay: 0.2, over: 0.5 }),
      ],
    },
    shield: {
      length: 1.5,
      sound: 'shield',
      parts: [
        ring(t, 1.5),
        {
          sprite: 'bubble',
          count: 1,
          life: [1.4, 1.4],
          at: [0, 0.85, 0],
          size: [0.7, 1.03, 0.98],
          colour: [t[0], t[1], t[1]],
          spin: [0.3, 0.3],
        },
        flash(t, 1.6, [0, 0.85, 0], 0.3),
        embers(hot, [0, 0.85, 0.2], { over: 0.9, box: [0.8, 0.8, 0.4], speed: [0, 0.2], gravity: 0 }),
      ],
    },
    buff: {
      length: 1.1,
      sound: 'buff',
      parts: [
        shine(GOLD, 1.1, [0, 0, 0], 0.8, 0.6),
        {
          sprite: 'wave',
          count: 4,
          over: 0.45,
          life: [0.5, 0.6],
          at: [0, -0.5, 0.2],
          speed: [1.8, 2.2],
          size: [0.5, 0.7, 0.5],
          colour: GOLD,
          appears: 0.2,
          blend: 'mix',
        },
        rise(GOLD, 0.5, { at: [0, -0.7, 0], circle: 0.5 }),
      ],
    },
    debuff: {
      length: 1.1,
      sound: 'debuff',
      parts: [
        smoke(['#8a50c0', '#4c2a80', '#1c1034'], 0.5, [0, 1, 0], { count: 6, dir: [0, -1, 0], wide: 0.3 }),
        {
          sprite: 'wave',
          count: 4,
          over: 0.45,
          life: [0.5, 0.6],
          at: [0, HIGH + 0.2, 0.2],
          dir: [0, -1, 0],
          speed: [1.8, 2.2],
          size: [0.5, 0.7, 0.5],
          colour: VIOLET,
          angle: [3.14, 3.14],
          appears: 0.2,
          blend: 'mix',
        },
        shine(VIOLET, 1.2, [0, 0.8, 0], 0.9, 0.5),
      ],
    },
    stun: {
      length: LASTING,
      sound: 'stun',
      parts: [
        { ...lasting(ring(GOLD, 0.45)), at: [0, HIGH + 0.3, 0] },
        {
          sprite: 'star',
          count: 6,
          life: [LASTING, LASTING],
          at: [0, HIGH + 0.35, 0],
          circle: 0.42,
          appears: 0.1,
          size: [0.1, 0.2, 0.14],
          colour: GOLD,
          spin: [3, 5],
          angle: ROUND,
        },
      ],
    },
    psi: {
      length: 1,
      sound: 'psi',
      parts: [
        {
          sprite: 'ring',
          count: 5,
          over: 0.4,
          life: [0.35, 0.45],
          at: [0, 0.9, 0],
          size: [1.5, 0.9, 0.05],
          colour: t,
          appears: 0.3,
          blend: 'mix',
          alpha: 0.6,
        },
        { ...shine(t, 1.3, [0, 0.9, 0], 0.7, 0.8) },
        { ...burst(hot, 1.2, [0, 0.9, 0.2]), delay: 0.45 },
        {
          sprite: 'shard',
          count: 10,
          delay: 0.45,
          life: [0.3, 0.5],
          at: [0, 0.9, 0],
          wide: 1,
          speed: [2.5, 5],
          drag: 2,
          size: [0.14, 0.2, 0.02],
          colour: hot,
          stretch: 1.7,
        },
      ],
    },
    summon: {
      length: 1.8,
      sound: 'summon',
      parts: [
        circle(t, 1.8, 1.7),
        { ...circle(hot, 1.1, 1.5), spin: [-2.4, -2.4] },
        shaft(t, 2.6, 0.9, { delay: 0.5, alpha: 0.9 }),
        { ...flash(hot, 2.4, [0, 0.9, 0], 0.4), delay: 0.5 },
        ring(hot, 2.6, { delay: 0.55 }),
        rise(t, 1, { circle: 1.2 }),
        embers(hot, [0, 0.9, 0], { delay: 0.6, count: 10 }),
      ],
    },
    rage: {
      length: 1.2,
      sound: 'rage',
      parts: [
        shine(t, 1.7, [0, 0.8, 0], 1.1, 0.6),
        ring(t, 1.8),
        {
          sprite: 'flame',
          count: 10,
          over: 0.6,
          life: [0.4, 0.65],
          circle: 0.5,
          at: [0, 0.3, 0],
          wide: 0.05,
          speed: [1.6, 3],
          size: [0.35, 0.6, 0.1],
          colour: t,
          angle: [-0.2, 0.2],
          appears: 0.1,
          blend: 'mix',
        },
        burst(hot, 1.2, [0, 0.9, 0.2]),
        rise(t, 0.7, { circle: 0.6, speed: [2.5, 4.5] }),
      ],
    },
    wings: {
      length: 1.5,
      sound: 'holy',
      parts: [
        shaft(t, 2, 1.2, { alpha: 0.6 }),
        shine(t, 1.8, [0, 1, 0], 1, 0.7),
        {
          sprite: 'feather',
          count: 10,
          over: 0.25,
          life: [1, 1.4],
          at: [0, 1.2, 0],
          wide: 1,
          speed: [0.8, 2.2],
          drag: 2.5,
          gravity: 0.9,
          size: [0.14, 0.24, 0.2],
          colour: [t[0], t[0], t[1]],
          spin: [-2, 2],
          angle: ROUND,
          blend: 'mix',
        },
        embers(hot, [0, 1, 0], { over: 0.6 }),
      ],
    },
    death: {
      length: 1.2,
      sound: 'death',
      parts: [
        smoke(['#b8a8d0', '#6a5a88', '#2e2444'], 0.7, [0, 0.3, 0], { count: 8 }),
        shine(t, 1.2, [0, 0.4, 0], 0.8, 0.5),
        rise(t, 0.5, { circle: 0.4, speed: [0.8, 2.4], life: [0.6, 1.1] }),
      ],
    },
    level: {
      length: 1.6,
      sound: 'level',
      parts: [
        circle(GOLD, 1.4, 1.4),
        shaft(GOLD, 2.5, 1.3, { alpha: 0.85 }),
        ring(GOLD, 2.2, { delay: 0.1 }),
        flash(GOLD, 1.9, [0, 0.9, 0], 0.35),
        rise(GOLD, 0.9),
        embers(GOLD, [0, 1, 0], { over: 0.8, count: 10, size: [0.06, 0.28, 0.01], speed: [0.3, 1.2] }),
      ],
    },

    // Shown again and again for as long as something works on a figure: all of it comes and goes softly.
    aura: {
      length: LASTING,
      parts: [
        shine(t, 1.1, [0, 0.7, 0], LASTING, 0.35),
        lasting(ring(t, 0.95)),
        rise(t, 1.5, { circle: 0.6, speed: [0.6, 1.5] }),
      ],
    },
    regen: {
      length: LASTING,
      parts: [
        lasting(ring(GREEN, 0.9)),
        {
          sprite: 'plus',
          count: 5,
          over: 1.4,
          life: [0.6, 0.8],
          at: [0, 0.3, 0.2],
          box: [0.5, 0.2, 0.3],
          speed: [0.7, 1.2],
          size: [0.08, 0.16, 0.1],
          colour: GREEN,
          appears: 0.2,
          blend: 'mix',
        },
        rise(GREEN, 1.5, { circle: 0.5, speed: [0.5, 1.3] }),
      ],
    },
    ward: {
      length: LASTING,
      parts: [
        {
          sprite: 'bubble',
          count: 1,
          life: [LASTING, LASTING],
          at: [0, 0.85, 0],
          size: [0.98, 1.03, 0.98],
          colour: [t[1], t[1], t[1]],
          alpha: 0.3,
          appears: 0.25,
        },
        embers(hot, [0, 0.85, 0.2], { count: 5, over: 1.4, box: [0.8, 0.8, 0.4], speed: [0, 0.2], gravity: 0 }),
      ],
    },
    ice: {
      length: LASTING,
      parts: [
        {
          sprite: 'shard',
          count: 7,
          life: [LASTING, LASTING],
          at: [0, 0.3, 0],
          box: [0.65, 0.1, 0.4],
          size: [0.5, 0.55, 0.5],
          colour: ICE,
          alpha: 0.75,
          appears: 0.08,
          angle: [-0.4, 0.4],
        },
        smoke(ICE, 0.5, [0, 0.15, 0], { count: 5, over: 1.2, speed: [0.2, 0.5], alpha: 0.35, appears: 0.3 }),
        embers(ICE, [0, 0.7, 0.2], { count: 5, over: 1.4, box: [0.6, 0.6, 0.3], speed: [0, 0.2], gravity: 0 }),
      ],
    },
    burn: {
      length: LASTING,
      parts: [
        {
          sprite: 'flame',
          count: 10,
          over: 1.6,
          life: [0.5, 0.7],
          at: [0, 0.35, 0],
          box: [0.35, 0.25, 0.25],
          speed: [0.7, 1.4],
          size: [0.26, 0.48, 0.1],
          colour: FIRE,
          angle: [-0.25, 0.25],
          appears: 0.15,
          blend: 'mix',
        },
        embers(FIRE, [0, 0.4, 0], { sprite: 'glow', count: 8, over: 1.5, gravity: -2, size: [0.06, 0.07, 0.02] }),
      ],
    },
    venom: {
      length: LASTING,
      parts: [
        smoke(['#b8f06a', '#62b040', '#245a2a'], 0.4, [0, 0.4, 0], { count: 5, over: 1.4, alpha: 0.35, appears: 0.3 }),
        {
          sprite: 'bubble',
          count: 7,
          over: 1.5,
          life: [0.5, 0.7],
          at: [0, 0.4, 0.1],
          box: [0.4, 0.2, 0.3],
          speed: [0.5, 1.2],
          size: [0.05, 0.13, 0.17],
          colour: POISON,
        },
      ],
    },
    hex: {
      length: LASTING,
      parts: [
        { ...circle(VIOLET, 0.85, LASTING), alpha: 0.7, appears: 0.25 },
        shine(VIOLET, 1, [0, 0.7, 0], LASTING, 0.4),
        rise(VIOLET, 1.5, { circle: 0.6, speed: [0.5, 1.2] }),
      ],
    },
  };
}
