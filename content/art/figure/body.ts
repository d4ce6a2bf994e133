/** The plain body of upright figures: head, torso, limbs. Clothes and armour are put over it. */

import { loft, SECTION } from '../geo/loft';
import type { Solid, V3 } from '../geo/solid';
import { FACE_LOW, FACE_SPAN } from './face';
import type { Figure, Paint } from './figure';
import type { Rig } from './rig';
import { lifted, together } from './worn';

/**
 * The number mirrors x offsets and the letter completes a joint name such as `armL`. Left lies
 * towards positive x.
 */
export type Side = readonly [1 | -1, 'L' | 'R'];
export const SIDES: readonly Side[] = [
  [1, 'L'],
  [-1, 'R'],
];

/**
 * `t` is not clamped: 0 gives `a`, 1 gives `b`, and values outside that range run on past the
 * ends.
 */
export const lerp3 = (a: V3, b: V3, t: number): V3 => [
  a[0] + (b[0] - a[0]) * t,
  a[1] + (b[1] - a[1]) * t,
  a[2] + (b[2] - a[2]) * t,
];
export const plus = (a: V3, x: number, y: number, z: number): V3 => [a[0] + x, a[1] + y, a[2] + z];

/** Shorthand for places on the head, in units of the head's own size. */
export function headPoint(rig: Rig): (x: number, y: number, z: number) => V3 {
  const h = rig.at('head'),
    s = rig.build.head;
  return (x, y, z) => [h[0] + x * s, h[1] + y * s, h[2] + z * s];
}

/**
 * The head is one white solid with its own face mapping; the neck is a second one, and there
 * `skin` gives the colour. `female` is used as a factor, narrowing jaw, chin and neck in
 * proportion.
 */
export function head(fig: Figure, rig: Rig, ears: 'round' | 'long' | 'none', skin: string): void {
  const H = headPoint(rig),
    s = rig.build.head,
    f = rig.build.female;
  const y0 = rig.at('head')[1];
  fig.solid(
    { c: '#ffffff', surface: 'skin' },
    (b) => {
      b.ball(H(0, 0.225, -0.012), [0.188 * s, 0.195 * s, 0.198 * s], 'head');
      b.ball(H(0, 0.13, 0.04), [(0.146 - f * 0.008) * s, 0.125 * s, 0.135 * s], 'head', { k: 0.09 * s });
      b.ball(H(0, 0.035, 0.088), [(0.05 - f * 0.012) * s, 0.036 * s, 0.045 * s], 'head', { k: 0.075 * s });
      b.ball(H(0, 0.112, 0.173), [0.012 * s, 0.012 * s, 0.012 * s], 'head', { k: 0.022 * s });
      if (ears === 'round')
        for (const [d] of SIDES)
          b.ball(H(d * 0.186, 0.155, -0.012), [0.02 * s, 0.045 * s, 0.032 * s], 'head', {
            k: 0.012,
            turn: [0, d * 18, -d * 8],
          });
      if (ears === 'long')
        for (const [d] of SIDES)
          b.cone(H(d * 0.175, 0.15, 0), H(d * 0.31, 0.245, -0.07), 0.034 * s, 0.005, 'head', {
            k: 0.014,
            squash: [1, 1, 0.7],
          });
    },
    {
      cell: 0.0105,
      error: 0.0005,
      uv: (x, y, _z, n) => {
        let u = 0.5 + x / (FACE_SPAN * s);
        // Where the surface hardly faces forward, u jumps to the picture's edge column. Otherwise
        // the face would also be projected onto the sides and back of the head.
        if (n[2] < 0.05) u = x < 0 ? 0.015 : 0.985;
        // v runs downwards: a point FACE_LOW above the head joint gets 1, one a whole FACE_SPAN
        // higher gets 0. Both scale with the head, so the features keep their place on big and
        // small heads.
        const v = 1 - (y - y0 - FACE_LOW * s) / (FACE_SPAN * s);
        return [Math.min(0.985, Math.max(0.015, u)), Math.min(0.985, Math.max(0.07, v))];
      },
    },
  );
  fig.solid(
    { c: skin, surface: 'skin' },
    (b) => {
      b.cone(
        plus(rig.at('neck'), 0, -0.03, 0),
        H(0, 0.07, -0.01),
        0.056 * (1 - f * 0.18) * (0.6 + 0.4 * rig.build.arms),
        0.055 * (1 - f * 0.18) * s,
        'neck',
      );
    },
    { cell: 0.014 },
  );
}

/**
 * `grow` is added to the body's radii, so the same shape can be built again as a layer lying over
 * it. `more` runs last and adds its shapes to this same solid instead of a separate one.
 */
export function torso(fig: Figure, rig: Rig, paint: Paint, grow = 0, more?: (s: Solid) => void): Solid {
  const b = rig.build,
    f = b.female;
  return fig.solid(
    paint,
    (s) => {
      const c = rig.at('chest'),
        h = rig.at('hips'),
        sp = rig.at('spine');
      s.ball(plus(c, 0, 0.055, 0), [0.148 * b.chest + grow, 0.115 + grow, 0.105 * b.chest + grow], 'chest');
      for (const [d, n] of SIDES) {
        s.cone(
          plus(c, d * 0.03, 0.11, -0.008),
          plus(rig.at('arm' + n), -d * 0.02, -0.005, 0),
          0.05 * b.chest + grow,
          0.05 * b.arms + grow,
          'chest',
          { k: 0.05 },
        );
        // Here `female` is a plain yes or no: a value other than 0 takes the first shape at full
        // size.
        if (f)
          s.ball(
            plus(c, d * 0.058 * b.chest, 0.032, 0.07 * b.chest),
            [0.062 + grow, 0.056 + grow, 0.056 + grow],
            'chest',
            { k: 0.03 },
          );
        else
          s.ball(
            plus(c, d * 0.062 * b.chest, 0.06, 0.06 * b.chest),
            [0.075 * b.chest + grow, 0.055 + grow, 0.05 * b.chest + grow],
            'chest',
            { k: 0.025 },
          );
        // These thigh balls and the hip ball below use the same centres and radii as the pelvis in
        // `legs`. Change them together, or trousers and torso no longer share one outline.
        s.ball(
          plus(rig.at('thigh' + n), 0, -0.01, -0.012),
          [0.088 * b.hips + grow, 0.09 + grow, 0.096 * b.hips + grow],
          'hips',
          { k: 0.05 },
        );
      }
      s.ball(plus(sp, 0, 0.035, 0), [0.112 * b.waist + grow, 0.1 + grow, 0.088 * b.waist + grow], 'spine', { k: 0.07 });
      s.ball(plus(h, 0, 0.0, 0), [0.135 * b.hips + grow, 0.085 + grow, 0.1 * b.hips + grow], 'hips', { k: 0.06 });
      more?.(s);
    },
    { cell: 0.016, spread: 0.035 },
  );
}

/** Both arms from the shoulder down to the wrist; `from` and `to` cut out a stretch (0 shoulder, 1 elbow, 2 wrist). */
export function arms(
  fig: Figure,
  rig: Rig,
  paint: Paint,
  grow = 0,
  from = 0,
  to = 2,
  sides: readonly Side[] = SIDES,
): Solid[] {
  const a = rig.build.arms;
  // Radii at shoulder, above the elbow, below the elbow and at the wrist. A cut that starts
  // halfway down the upper arm begins with 0.0515 times the arm scale, midway between the first
  // two.
  const r = [0.056 * a, 0.047 * a, 0.05 * a, 0.036 * a];
  return sides.map(([, n]) =>
    fig.solid(
      paint,
      (s) => {
        const A = rig.at('arm' + n),
          F = rig.at('fore' + n),
          W = rig.at('hand' + n);
        if (from < 1)
          s.cone(
            lerp3(A, F, from),
            lerp3(A, F, Math.min(1, to)),
            r[0]! + (r[1]! - r[0]!) * from + grow,
            r[1]! + grow,
            'arm' + n,
          );
        // The forearm counts from 0 at the elbow to 1 at the wrist, hence the 1 taken off. `from`
        // 1.2 and `to` 2 give the stretch 0.2 to 1.
        if (to > 1) {
          const t0 = Math.max(0, from - 1),
            t1 = to - 1;
          s.cone(
            lerp3(F, W, t0),
            lerp3(F, W, t1),
            r[2]! + (r[3]! - r[2]!) * t0 + grow,
            r[2]! + (r[3]! - r[2]!) * t1 + grow,
            'fore' + n,
            { k: 0.03 },
          );
          // The muscle sits at 0.3 of the forearm, so a piece that starts at 0.2 or lower goes
          // without it; the ball would bulge out over its upper edge.
          if (t0 < 0.2) s.ball(lerp3(F, W, 0.3), 0.054 * a + grow, 'fore' + n, { k: 0.04 });
        }
      },
      { cell: 0.013, spread: 0.028 },
    ),
  );
}

/** Fists closed around a grip, thumb forward; the left hand may be `open`. */
export function hands(fig: Figure, rig: Rig, paint: Paint, open = false): void {
  // Hands follow the arm scale only in part: arms at 1 give 1.14, arms at 0.5 still give 0.97.
  const a = 0.8 + 0.34 * rig.build.arms;
  for (const [d, n] of SIDES)
    fig.solid(
      paint,
      (s) => {
        // Only the left side has a positive `d`. The return at the end of this branch keeps the
        // fist from being added to the open hand.
        if (open && d > 0) {
          const W = rig.at('handL'),
            b = 'handL',
            q = Math.SQRT1_2;
          // along the arm, across the palm, and towards the palm's side
          const P = (l: number, z: number, i: number): V3 => plus(W, (l * q - i * q) * a, (-l * q - i * q) * a, z * a);
          s.cone(W, P(0.045, 0, 0.002), 0.036 * a, 0.03 * a, b);
          // The turn of -45 degrees lines the palm up with the slanting direction that `P` uses
          // for the arm; the two belong together.
          s.box(P(0.062, 0, 0.003), [0.03 * a, 0.018 * a, 0.044 * a], 0.015, b, { turn: [0, 0, -45], k: 0.015 });
          for (let i = 0; i < 4; i++) {
            const z = 0.034 - i * 0.0225,
              l = [0.118, 0.13, 0.124, 0.106][i]!;
            // Two cones make a finger. The tip lies 0.022 towards the palm while the middle joint
            // lies 0.006, which gives the curl, and the growing factors on `z` spread the fingers.
            s.cone(P(0.085, z, 0.002), P((l + 0.085) / 2 + 0.005, z * 1.12, 0.006), 0.0145 * a, 0.0135 * a, b, {
              k: 0.005,
            });
            s.cone(P((l + 0.085) / 2 + 0.005, z * 1.12, 0.006), P(l, z * 1.2, 0.022), 0.0135 * a, 0.011 * a, b, {
              k: 0.005,
            });
          }
          s.cone(P(0.03, 0.036, 0.004), P(0.075, 0.07, 0.018), 0.0165 * a, 0.013 * a, b, { k: 0.012 });
          return;
        }
        const W = rig.at('hand' + n),
          G = rig.at('grip' + n);
        const bone = 'hand' + n;
        s.cone(W, lerp3(W, G, 0.45), 0.036 * a, 0.037 * a, bone);
        const q = Math.SQRT1_2;
        // fingers curl around the grip, which runs front to back
        for (let i = 0; i < 4; i++) {
          const z = 0.0365 - i * 0.0245,
            r = [0.0128, 0.0136, 0.013, 0.0115][i]! * a;
          const o = plus(G, d * 0.004 * a, 0, z * a);
          // Seen along the grip, a finger starts outside at about 0.034, passes below it at a
          // height of about -0.033 and ends inside at -0.027. `d` mirrors this for the other hand.
          const knuckle = plus(o, d * 0.034 * a, 0.008 * a, 0),
            middle = plus(o, d * (0.024 * q - 0.009) * a, (-0.026 * q - 0.015) * a, 0);
          s.cone(middle, plus(o, -d * 0.027 * a, -0.028 * a, 0), r, r * 0.92, bone, { k: 0.002 });
          s.cone(knuckle, middle, r * 1.12, r, bone, { k: 0.002 });
        }
        s.cone(
          plus(lerp3(W, G, 0.4), 0, 0, 0.03 * a),
          plus(G, -d * 0.03 * a, 0.002 * a, 0.047 * a),
          0.0175 * a,
          0.014 * a,
          bone,
          { k: 0.006 },
        );
      },
      { cell: 0.0075, error: 0.0009, spread: 0.03 },
    );
}

/** Trousers or bare legs in one piece, from the belt down to the ankles, with a stripe along the outside if wanted. */
export function legs(fig: Figure, rig: Rig, paint: Paint, grow = 0, stripe?: Paint): Solid[] {
  const b = rig.build,
    l = b.legs,
    h = rig.at('hips');
  const r = [0.09 * l, 0.064 * l, 0.062 * l, 0.043 * l] as const;
  // one solid a leg, both with the whole pelvis: in one solid the thighs would melt together
  return SIDES.map(([d, n]) => {
    const T = rig.at('thigh' + n),
      K = rig.at('shin' + n),
      F = rig.at('foot' + n);
    const leg = fig.solid(
      paint,
      (s) => {
        // The pelvis must stay alike in both legs so that the two solids coincide where they
        // overlap.
        s.ball(h, [0.135 * b.hips + grow, 0.085 + grow, 0.1 * b.hips + grow], 'hips', { k: 0.06 });
        for (const [, m] of SIDES)
          s.ball(
            plus(rig.at('thigh' + m), 0, -0.01, -0.012),
            [0.088 * b.hips + grow, 0.09 + grow, 0.096 * b.hips + grow],
            'hips',
            { k: 0.05 },
          );
        s.cone(T, K, r[0] + grow, r[1] + grow, 'thigh' + n, { k: 0.012 });
        s.cone(K, F, r[2] + grow, r[3] + grow, 'shin' + n, { k: 0.02 });
        s.ball(plus(lerp3(K, F, 0.3), 0, 0, -0.016), 0.06 * l + grow, 'shin' + n, { k: 0.03 });
        // Cuts the top flat 0.06 above the hip joint, which makes the straight edge of the belt
        // line.
        s.slice(plus(h, 0, 0.06, 0), [0, 1, 0], 0.004);
      },
      { cell: 0.015, spread: 0.03 },
    );
    if (!stripe) return leg;
    // A point on the outer side of the thigh: the radius there, interpolated like the cone's, plus
    // `grow`. Halfway down that is 0.077 times the leg scale.
    const on = (t: number): V3 => {
      const p = lerp3(T, K, t);
      return plus(p, d * (r[0] + (r[1] - r[0]) * t + grow), 0, 0);
    };
    // The stripe runs down the thigh and on to 0.4 of the shin, raised 0.003 above the finished
    // leg. It takes its bone weights from the leg, so both bend alike and the stripe doesn't sink
    // in at the knee.
    fig.mesh(
      stripe,
      lifted(
        loft([on(0.05), on(0.35), on(0.65), on(1), plus(lerp3(K, F, 0.4), d * (0.06 * l + grow), 0, -0.008)], {
          section: SECTION.square,
          steps: 9,
          width: () => 0.017,
          thick: () => 0.006,
          face: [d, 0, 0],
        }),
        together(leg),
        0.003,
      ),
      (x, y, z) => leg.weights(x, y, z, 0.03),
    );
    return leg;
  });
}

/** Chunky boots; `high` reaches from the ankle (0) to the knee (1). */
export function boots(fig: Figure, rig: Rig, paint: Paint, sole: Paint, high = 0.5, grow = 0): void {
  const l = 0.5 + 0.5 * rig.build.legs;
  for (const [d, n] of SIDES) {
    const K = rig.at('shin' + n),
      F = rig.at('foot' + n);
    fig.solid(
      paint,
      (s) => {
        // The shaft ends at 0.8 of `high` and the cuff below sits at 0.86 of it: with 0.5 that is
        // 0.4 and 0.43 of the way to the knee.
        s.cone(F, lerp3(F, K, high * 0.8), 0.056 * l + grow, 0.074 * l + grow, 'shin' + n);
        s.ball(plus(F, 0, -0.038, -0.008), [0.057 * l + grow, 0.052, 0.062 * l + grow], 'foot' + n, { k: 0.03 });
        s.ball(plus(F, d * 0.008, -0.046, 0.082 * l), [0.058 * l + grow, 0.048, 0.085 * l + grow], 'foot' + n, {
          k: 0.035,
        });
        // The cut lies at a fixed height of 0.012, not relative to the foot joint, so both boots
        // get their flat underside on the same level.
        s.slice([0, 0.012, 0], [0, -1, 0]);
      },
      { cell: 0.0135, spread: 0.025 },
    );
    fig.solid(
      sole,
      (s) => {
        s.ball(plus(F, 0, -0.068, -0.008), [0.063 * l + grow, 0.02, 0.066 * l + grow], 'foot' + n);
        s.ball(plus(F, d * 0.008, -0.068, 0.08 * l), [0.064 * l + grow, 0.02, 0.092 * l + grow], 'foot' + n, {
          k: 0.03,
        });
      },
      { cell: 0.0135 },
    );
    fig.solid(
      sole,
      (s) => {
        const top = lerp3(F, K, high * 0.86);
        s.disc(top, 0.087 * l + grow, 0.022, 0.012, 'shin' + n);
      },
      { cell: 0.0125 },
    );
  }
}
