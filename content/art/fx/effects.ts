/** All effects as plain numbers. Places are metres from the struck or casting figure's feet, times are seconds. */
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
  /** colours over the life */
  colour: [string, string, string];
  alpha?: number;
  spin?: [number, number];
  angle?: [number, number];
  /** drawn out along its flight by this factor */
  stretch?: number;
  /** 'ground' lies flat, 'air' faces the viewer */
  lies?: 'air' | 'ground';
  /** shining through what is behind it, or covering it */
  blend?: 'add' | 'mix';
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
type Tint = readonly [string, string, string];

const flash = (t: Tint, s = 0.9, at: V3 = [0, 0.8, 0]): Emitter => ({
  sprite: 'glow',
  count: 1,
  life: [0.18, 0.18],
  at,
  size: [s * 0.6, s, s * 0.3],
  colour: [t[0], t[1], t[2]],
  alpha: 0.6,
});
const sparks = (t: Tint, n = 14, v = 5, at: V3 = [0, 0.8, 0]): Emitter => ({
  sprite: 'glow',
  count: n,
  life: [0.22, 0.5],
  at,
  wide: 1,
  speed: [v * 0.5, v],
  drag: 4,
  gravity: 5,
  size: [0.07, 0.06, 0.01],
  colour: [t[0], t[1], t[2]],
  stretch: 4,
});
const ring = (t: Tint, r = 1.1, at: V3 = [0, 0.04, 0]): Emitter => ({
  sprite: 'ring',
  count: 1,
  life: [0.45, 0.45],
  at,
  size: [r * 0.2, r * 0.8, r],
  colour: [t[0], t[1], t[2]],
  lies: 'ground',
});
const slash = (t: Tint, a: number, s = 1.0, delay = 0): Emitter => ({
  sprite: 'slash',
  count: 1,
  delay,
  life: [0.2, 0.2],
  at: [0, 0.85, 0.2],
  size: [s * 0.7, s, s * 1.1],
  colour: [t[0], t[1], t[2]],
  angle: [a, a],
});
const smoke = (n: number, c: [string, string, string], s = 0.4): Emitter => ({
  sprite: 'smoke',
  count: n,
  life: [0.5, 0.9],
  at: [0, 0.2, 0],
  box: [0.3, 0.1, 0.3],
  dir: [0, 1, 0],
  wide: 0.7,
  speed: [0.5, 1.6],
  drag: 2,
  size: [s * 0.5, s, s * 1.4],
  colour: c,
  alpha: 0.6,
  spin: [-1, 1],
  blend: 'mix',
});

export function effects(t: Tint): Record<string, Effect> {
  return {
    hit_cut: { length: 0.5, sound: 'hit_blade', shake: 0.1, parts: [slash(t, -0.5), flash(t, 0.6), sparks(t, 12)] },
    hit_blunt: {
      length: 0.5,
      sound: 'hit_heavy',
      shake: 0.3,
      parts: [
        flash(t, 0.9),
        {
          sprite: 'star',
          count: 1,
          life: [0.16, 0.16],
          at: [0, 0.8, 0.2],
          size: [0.25, 0.55, 0.6],
          colour: [t[0], t[1], t[2]],
          angle: [0, 6],
          alpha: 0.7,
        },
        ring(t, 0.9, [0, 0.05, 0]),
        sparks(t, 9, 4),
        smoke(4, ['#d8d0e0', '#9a90a8', '#5a5068'], 0.3),
      ],
    },
    hit_shot: {
      length: 0.4,
      sound: 'hit_energy',
      parts: [
        flash(t, 0.5),
        sparks(t, 10, 6),
        {
          sprite: 'spark',
          count: 1,
          life: [0.14, 0.14],
          at: [0, 0.8, 0.2],
          size: [0.2, 0.55, 0.1],
          colour: [t[0], t[0], t[1]],
        },
      ],
    },
    hit_claw: {
      length: 0.45,
      sound: 'hit_claw',
      parts: [
        {
          sprite: 'scratch',
          count: 1,
          life: [0.24, 0.24],
          at: [0, 0.8, 0.25],
          size: [0.55, 0.75, 0.8],
          colour: [t[0], t[1], t[2]],
        },
        sparks(t, 8, 4),
      ],
    },
    muzzle: {
      length: 0.25,
      sound: 'shot',
      parts: [
        {
          sprite: 'spark',
          count: 1,
          life: [0.1, 0.1],
          at: [0, 0, 0],
          size: [0.2, 0.45, 0.1],
          colour: [t[0], t[1], t[2]],
          angle: [0, 6],
        },
        { ...sparks(t, 6, 6, [0, 0, 0]), dir: [0, 0, 1], wide: 0.3 },
      ],
    },
    bullet: {
      length: 0.4,
      parts: [
        {
          sprite: 'glow',
          count: 1,
          life: [0.4, 0.4],
          at: [0, 0, 0],
          size: [0.16, 0.16, 0.16],
          colour: [t[0], t[1], t[1]],
          dir: [0, 0, 1],
          wide: 0,
          speed: [14, 14],
          stretch: 4,
        },
        {
          sprite: 'glow',
          count: 14,
          over: 0.36,
          life: [0.16, 0.2],
          at: [0, 0, 0],
          dir: [0, 0, 1],
          wide: 0,
          speed: [7, 12],
          size: [0.1, 0.07, 0.01],
          colour: [t[1], t[1], t[2]],
        },
      ],
    },
    explosion: {
      length: 1,
      sound: 'explosion',
      shake: 0.6,
      parts: [
        flash(t, 1.9),
        {
          sprite: 'flame',
          count: 14,
          life: [0.3, 0.6],
          at: [0, 0.5, 0],
          wide: 1,
          dir: [0, 1, 0],
          speed: [1.5, 4],
          drag: 4,
          size: [0.2, 0.55, 0.15],
          colour: ['#fff4c0', '#ff9a3a', '#a82a1a'],
          spin: [-3, 3],
          angle: [0, 6],
        },
        ring(t, 2),
        sparks(t, 22, 9),
        smoke(9, ['#6a5a68', '#4a4254', '#2a2636'], 0.7),
      ],
    },
    nova: {
      length: 0.9,
      sound: 'nova',
      shake: 0.4,
      parts: [
        ring(t, 2.4),
        { ...ring(t, 1.7), delay: 0.1 },
        flash(t, 1.5, [0, 0.5, 0]),
        {
          sprite: 'shard',
          count: 16,
          life: [0.4, 0.6],
          at: [0, 0.3, 0],
          circle: 0.4,
          dir: [0, 0.4, 0],
          wide: 0.9,
          speed: [3, 5],
          drag: 3,
          size: [0.14, 0.2, 0.02],
          colour: [t[0], t[1], t[2]],
          stretch: 1.6,
        },
      ],
    },
    pillar: {
      length: 1.1,
      sound: 'holy',
      shake: 0.3,
      parts: [
        {
          sprite: 'ray',
          count: 3,
          over: 0.2,
          life: [0.6, 0.8],
          at: [0, 1.7, 0],
          box: [0.2, 0, 0.05],
          size: [1.3, 1.8, 1.6],
          colour: [t[0], t[1], t[2]],
          alpha: 0.4,
        },
        {
          sprite: 'rune',
          count: 1,
          life: [1, 1],
          at: [0, 0.05, 0],
          size: [0.5, 1.2, 1.3],
          colour: [t[0], t[1], t[2]],
          lies: 'ground',
          spin: [1.4, 1.4],
        },
        {
          sprite: 'glow',
          count: 24,
          over: 0.5,
          life: [0.4, 0.8],
          circle: 0.7,
          dir: [0, 1, 0],
          wide: 0.05,
          speed: [1.5, 3.5],
          size: [0.07, 0.06, 0.01],
          colour: [t[0], t[1], t[2]],
          stretch: 2.5,
        },
      ],
    },
    lightning: {
      length: 0.7,
      sound: 'thunder',
      shake: 0.4,
      parts: [
        {
          sprite: 'bolt',
          count: 3,
          over: 0.3,
          life: [0.1, 0.14],
          at: [0, 1.3, 0],
          box: [0.16, 0.1, 0.1],
          size: [0.8, 1.1, 1.05],
          colour: [t[0], t[1], t[2]],
          angle: [-0.2, 0.2],
        },
        flash(t, 0.9, [0, 0.2, 0]),
        ring(t, 1.2),
        sparks(t, 16, 6, [0, 0.2, 0]),
      ],
    },
    fire: {
      length: 1.2,
      sound: 'fire',
      parts: [
        {
          sprite: 'flame',
          count: 26,
          over: 0.7,
          life: [0.3, 0.55],
          box: [0.4, 0.05, 0.3],
          dir: [0, 1, 0],
          wide: 0.15,
          speed: [1.2, 2.6],
          size: [0.16, 0.3, 0.05],
          colour: ['#fff2b0', '#ff9030', '#b8201a'],
          angle: [-0.25, 0.25],
        },
        {
          sprite: 'glow',
          count: 14,
          over: 0.8,
          life: [0.5, 1],
          box: [0.4, 0.3, 0.3],
          dir: [0, 1, 0],
          wide: 0.4,
          speed: [1, 2.4],
          size: [0.03, 0.035, 0.01],
          colour: ['#ffe08a', '#ff8a3a', '#d83a1a'],
        },
      ],
    },
    frost: {
      length: 1.1,
      sound: 'frost',
      parts: [
        {
          sprite: 'shard',
          count: 12,
          life: [0.7, 0.95],
          circle: 0.5,
          at: [0, 0.3, 0],
          dir: [0, 1, 0],
          wide: 0.35,
          speed: [0.2, 0.6],
          drag: 5,
          size: [0.1, 0.38, 0.3],
          colour: ['#ffffff', '#a8ecff', '#4a9ae8'],
          angle: [-0.5, 0.5],
        },
        smoke(6, ['#e8faff', '#b0e0f8', '#80b8e8'], 0.4),
        ring(['#ffffff', '#a8ecff', '#4a9ae8'], 1.1),
      ],
    },
    poison: {
      length: 1.3,
      sound: 'poison',
      parts: [
        {
          sprite: 'bubble',
          count: 16,
          over: 0.8,
          life: [0.4, 0.7],
          at: [0, 0.4, 0],
          box: [0.35, 0.4, 0.25],
          dir: [0, 1, 0],
          wide: 0.2,
          speed: [0.4, 1],
          size: [0.04, 0.12, 0.15],
          colour: ['#f0ffb0', '#9ae84a', '#3a8a2a'],
        },
        smoke(5, ['#a8e85a', '#5aa83a', '#2a5a2a'], 0.45),
      ],
    },
    heal: {
      length: 1.2,
      sound: 'heal',
      parts: [
        {
          sprite: 'plus',
          count: 9,
          over: 0.6,
          life: [0.5, 0.8],
          at: [0, 0.3, 0],
          box: [0.45, 0.3, 0.3],
          dir: [0, 1, 0],
          wide: 0.05,
          speed: [0.9, 1.6],
          size: [0.05, 0.12, 0.06],
          colour: ['#ffffff', '#8affb0', '#2ac87a'],
        },
        { ...ring(['#ffffff', '#8affb0', '#2ac87a'], 0.9) },
        {
          sprite: 'ray',
          count: 1,
          life: [0.8, 0.8],
          at: [0, 0.9, 0],
          size: [0.7, 1, 0.9],
          colour: ['#eafff0', '#8affb0', '#2ac87a'],
          alpha: 0.5,
        },
      ],
    },
    shield: {
      length: 1.4,
      sound: 'shield',
      parts: [
        {
          sprite: 'bubble',
          count: 1,
          life: [1.3, 1.3],
          at: [0, 0.8, 0],
          size: [0.5, 1.05, 1.05],
          colour: [t[0], t[1], t[1]],
          alpha: 0.75,
        },
        {
          sprite: 'spark',
          count: 5,
          over: 0.9,
          life: [0.2, 0.3],
          at: [0, 0.8, 0],
          circle: 0.7,
          size: [0.05, 0.16, 0.02],
          colour: [t[0], t[0], t[1]],
        },
      ],
    },
    buff: {
      length: 1,
      sound: 'buff',
      parts: [
        {
          sprite: 'wave',
          count: 4,
          over: 0.5,
          life: [0.45, 0.5],
          at: [0, 0.2, 0],
          dir: [0, 1, 0],
          wide: 0,
          speed: [1.8, 2],
          size: [0.3, 0.45, 0.3],
          colour: ['#fff8d0', '#ffc83a', '#f07a1a'],
        },
      ],
    },
    debuff: {
      length: 1,
      sound: 'debuff',
      parts: [
        {
          sprite: 'wave',
          count: 4,
          over: 0.5,
          life: [0.45, 0.5],
          at: [0, 1.5, 0],
          dir: [0, -1, 0],
          wide: 0,
          speed: [1.8, 2],
          size: [0.3, 0.45, 0.3],
          colour: ['#f0c0ff', '#a04ae8', '#3a1a8a'],
          angle: [3.14, 3.14],
        },
      ],
    },
    stun: {
      length: 1.5,
      sound: 'stun',
      parts: [
        {
          sprite: 'star',
          count: 5,
          life: [1.4, 1.4],
          at: [0, 1.75, 0],
          circle: 0.32,
          size: [0.05, 0.1, 0.06],
          colour: ['#fff8c0', '#ffe04a', '#ffb01a'],
          spin: [3, 3],
        },
      ],
    },
    psi: {
      length: 0.9,
      sound: 'psi',
      parts: [
        {
          sprite: 'ring',
          count: 5,
          over: 0.4,
          life: [0.35, 0.45],
          at: [0, 0.9, 0],
          size: [0.9, 0.5, 0.05],
          colour: [t[0], t[1], t[2]],
        },
        {
          sprite: 'shard',
          count: 12,
          life: [0.4, 0.6],
          at: [0, 0.9, 0],
          wide: 1,
          speed: [1.5, 3],
          drag: 2,
          size: [0.08, 0.14, 0.01],
          colour: [t[0], t[1], t[2]],
          stretch: 1.5,
        },
      ],
    },
    summon: {
      length: 1.3,
      sound: 'summon',
      parts: [
        {
          sprite: 'rune',
          count: 1,
          life: [1.2, 1.2],
          at: [0, 0.05, 0],
          size: [0.2, 1.2, 1.2],
          colour: [t[0], t[1], t[2]],
          lies: 'ground',
          spin: [2, 2],
        },
        {
          sprite: 'ray',
          count: 6,
          over: 0.5,
          life: [0.5, 0.7],
          at: [0, 1.1, 0],
          circle: 0.6,
          size: [0.6, 1.1, 1],
          colour: [t[0], t[1], t[2]],
          alpha: 0.5,
        },
      ],
    },
    rage: {
      length: 1.1,
      sound: 'rage',
      parts: [
        {
          sprite: 'flame',
          count: 20,
          over: 0.7,
          life: [0.3, 0.5],
          circle: 0.35,
          at: [0, 0.15, 0],
          dir: [0, 1, 0],
          wide: 0.05,
          speed: [2, 3.4],
          size: [0.14, 0.26, 0.04],
          colour: [t[0], t[1], t[2]],
        },
        ring(t, 1.2),
      ],
    },
    wings: {
      length: 1.3,
      sound: 'holy',
      parts: [
        {
          sprite: 'feather',
          count: 14,
          over: 0.3,
          life: [0.8, 1.1],
          at: [0, 1.2, 0],
          wide: 1,
          dir: [0, 0.5, 0],
          speed: [1, 2.4],
          drag: 2.5,
          gravity: 1.1,
          size: [0.08, 0.14, 0.1],
          colour: [t[0], t[0], t[1]],
          spin: [-2, 2],
          angle: [0, 6],
          blend: 'mix',
        },
        flash(t, 1.2),
      ],
    },
    death: {
      length: 1,
      sound: 'death',
      parts: [
        smoke(8, ['#b0a0c8', '#6a5a88', '#2e2444'], 0.5),
        {
          sprite: 'glow',
          count: 16,
          over: 0.4,
          life: [0.5, 0.9],
          at: [0, 0.3, 0],
          box: [0.5, 0.2, 0.4],
          dir: [0, 1, 0],
          wide: 0.1,
          speed: [0.8, 2],
          size: [0.05, 0.06, 0.01],
          colour: [t[0], t[1], t[2]],
        },
      ],
    },
    level: {
      length: 1.4,
      sound: 'level',
      parts: [
        {
          sprite: 'ray',
          count: 1,
          life: [1.2, 1.2],
          at: [0, 1.4, 0],
          size: [0.8, 1.7, 1.5],
          colour: ['#fffbe0', '#ffe07a', '#ffb02a'],
          alpha: 0.7,
        },
        ring(['#fffbe0', '#ffe07a', '#ffb02a'], 1.4),
        {
          sprite: 'spark',
          count: 14,
          over: 0.7,
          life: [0.4, 0.6],
          circle: 0.5,
          dir: [0, 1, 0],
          wide: 0.05,
          speed: [1.6, 3],
          size: [0.03, 0.13, 0.01],
          colour: ['#ffffff', '#ffe07a', '#ffb02a'],
        },
      ],
    },
  };
}
