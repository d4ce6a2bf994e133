/** How a tween moves between its ends: from 0 to 1 over a time from 0 to 1. */
export type Easing = (t: number) => number;

/**
 * Runs the curve backwards from its end: `out(quad)` at 0.25 gives 1 - 0.75 ** 2 = 0.4375.
 */
const out =
  (ease: Easing): Easing =>
  (t) =>
    1 - ease(1 - t);
/**
 * Each half runs at double speed and half height; they meet at 0.5 when `ease(1)` is 1.
 */
const inOut =
  (ease: Easing): Easing =>
  (t) =>
    t < 0.5 ? ease(2 * t) / 2 : 1 - ease(2 - 2 * t) / 2;

const quad: Easing = (t) => t * t;
const cubic: Easing = (t) => t * t * t;
const circ: Easing = (t) => 1 - Math.sqrt(1 - t * t);
/**
 * Without the case for 0 it would start at 2 ** -10.
 */
const expo: Easing = (t) => (t ? 2 ** (10 * t - 10) : 0);
/**
 * Negative until t is about 0.63, so a tween first backs away from its start.
 */
const back: Easing = (t) => t * t * (2.70158 * t - 1.70158);
const bounceOut: Easing = (t) => {
  const strength = 7.5625;
  // Arcs touch 1 where they meet: 7.5625 * (4 / 11) ** 2 = 1, and 7.5625 * (2 / 11) ** 2 + 0.75 =
  // 1.
  const [start, rest] =
    t < 4 / 11 ? [0, 0] : t < 8 / 11 ? [6 / 11, 0.75] : t < 10 / 11 ? [9 / 11, 0.9375] : [10.5 / 11, 0.984375];
  return strength * (t - start) ** 2 + rest;
};

export const Ease = {
  linear: (t: number) => t,
  quadIn: quad,
  quadOut: out(quad),
  quadInOut: inOut(quad),
  cubicIn: cubic,
  cubicOut: out(cubic),
  circOut: out(circ),
  expoOut: out(expo),
  backOut: out(back),
  backInOut: inOut(back),
  bounceOut,
  bounceInOut: inOut(out(bounceOut)),
  /** There and back again. */
  pulse: (t: number) => (1 - Math.cos(2 * Math.PI * t)) / 2,
} satisfies Record<string, Easing>;

export type EaseName = keyof typeof Ease;
