/** Hair: a cap over the skull and locks drawn along lines. */

import { loft, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { headPoint, SIDES } from './body';
import type { Figure, Paint } from './figure';
import type { Rig } from './rig';

export type Hair =
  'none' | 'spiky' | 'short' | 'long' | 'tail' | 'twin' | 'bob' | 'mohawk' | 'swept' | 'braid' | 'wild' | 'fringe';

/**
 * One strand, given by path points in head coordinates with +x to one side, y up and z to the
 * front. Width and thickness are written for a head of scale 1 and multiplied by the build's head
 * scale in `lock`.
 */
interface Lock {
  p: [number, number, number][];
  w: number;
  /**
   * Thickness; half of `w` when left out.
   */
  t?: number;
  /**
   * Fixed facing direction; without it the strand faces away from the middle of the skull.
   */
  face?: V3;
  /**
   * Set for hanging hair that should swing on the hair bones; otherwise the whole strand moves
   * rigidly with the head.
   */
  bone?: 'hair';
  spike?: boolean;
}

export function hair(fig: Figure, rig: Rig, style: Hair, paint: Paint): void {
  if (style === 'none') return;
  const H = headPoint(rig),
    s = rig.build.head;
  const tips: Paint = { ...paint, surface: 'hair' };
  const lock = (l: Lock): void => {
    // Everything after this works on placed points, so a changed head size or position moves the
    // strands along with the skull.
    const pts = l.p.map((q) => H(...q));
    const mid = H(0, 0.2, -0.01);
    // The facing at t is taken from the nearest path point, not interpolated: with four points, t
    // = 0.5 rounds 1.5 up to index 2, the third point. The small lift in y tilts the strand
    // slightly upwards.
    const face =
      l.face ??
      ((t: number): V3 => {
        const q = pts[Math.min(pts.length - 1, Math.round(t * (pts.length - 1)))]!;
        return [q[0] - mid[0], q[1] - mid[1] + 0.02, q[2] - mid[2]];
      });
    const w = l.w * s,
      th = (l.t ?? l.w * 0.5) * s;
    // The floors in the profiles keep the ends from shrinking to nothing. A petal starts at about
    // 55% of its width, is widest near t = 0.42 and closes at the tip. Math.min holds the sine's
    // argument at π or below; past it the sine turns negative and the fractional power would give
    // NaN.
    const m = loft(pts, {
      section: SECTION.lens,
      steps: pts.length > 3 ? 9 : 6,
      face,
      // a petal for hanging locks, a cone for spikes
      width: l.spike
        ? (t) => w * Math.max(0.02, (1 - t ** 1.6) ** 0.9)
        : (t) => w * Math.max(0.02, Math.sin(Math.min(1, 0.14 + t * 0.86) * Math.PI) ** 0.7),
      thick: l.spike
        ? (t) => th * Math.max(0.02, (1 - t ** 1.4) ** 0.9)
        : (t) => th * Math.max(0.04, Math.sin(Math.min(1, 0.12 + t * 0.86) * Math.PI) ** 0.6),
    });
    // The weights below divide by the drop between these two heights, so hair1 has to sit above
    // hair2.
    const y1 = rig.at('hair1')[1],
      y2 = rig.at('hair2')[1];
    fig.mesh(
      tips,
      m,
      l.bone
        ? (_x, y) => {
            // `a` runs from 0 at hair1's height to 1 at hair2's; `b` then runs from 0 to 1 over
            // the next 0.12 below hair2. The head lets go at a = 1 / 2.2, about 0.45, and the
            // three weights add up to 1: a = 0.25 gives head 0.45 and hair1 0.55.
            const a = Math.min(1, Math.max(0, (y1 - y) / (y1 - y2)));
            const b = Math.min(1, Math.max(0, (y2 - y) / 0.12));
            return new Map([
              ['head', Math.max(0, 1 - a * 2.2)],
              ['hair1', Math.min(1, a * 2.2) * (1 - b)],
              ['hair2', b],
            ]);
          }
        : 'head',
      50,
    );
  };
  // `front` sets the hairline: the face cut is centred 0.16 below it with a half-height of 0.17,
  // so it reaches 0.01 above. `grow` thickens the cap, and a larger `side` moves the cheek cuts
  // forward.
  const cap = (low: number, front: number, grow = 0.012, side = 0.05): void => {
    fig.solid(
      { ...tips, edge: 0.3 },
      (b) => {
        b.ball(H(0, 0.228, -0.018), [(0.188 + grow) * s, (0.195 + grow) * s, (0.198 + grow) * s], 'head');
        b.ball(H(0, 0.13, -0.07), [(0.155 + grow) * s, 0.12 * s, (0.12 + grow) * s], 'head', { k: 0.06 });
        // forehead and cheeks stay free
        b.ball(H(0, front - 0.16, 0.22), [0.165 * s, 0.17 * s, 0.19 * s], 'head', { cut: true, k: 0.015 });
        for (const [d] of SIDES)
          b.ball(H(d * 0.2, 0.09, 0.07 + side), [0.1 * s, 0.13 * s, 0.07 * s], 'head', { cut: true, k: 0.02 });
        // The plane leans, so the lower edge drops towards the nape: with low = 0.08 it passes y =
        // 0.08 at z = 0.04 but y = -0.07 at z = -0.16.
        b.slice(H(0, low, 0.04), [0, -1, 0.75], 0.01);
      },
      { cell: 0.0125, error: 0.001 },
    );
  };
  // Only the path is mirrored. The default facing is worked out again from the mirrored points,
  // but an explicit `face` would be carried over unchanged.
  const both = (l: Lock): void => {
    lock(l);
    lock({ ...l, p: l.p.map(([x, y, z]) => [-x, y, z]) });
  };
  /** fringe falling from a parting */
  const fringe = (part: number, n: number, len: number, w = 0.052): void => {
    for (let i = 0; i < n; i++) {
      // Strands sit at the centres of n equal slots: n = 5 gives a = -0.8, -0.4, 0, 0.4, 0.8, so x
      // runs from -0.124 to 0.124.
      const a = -1 + (2 * (i + 0.5)) / n;
      const x = a * 0.155;
      // Math.sign gives 0 for a strand exactly on the parting; the fallback sends it to the
      // positive side.
      const away = Math.sign(x - part) || 1;
      // Strands further from the parting fall lower. With part 0.04 and len 0.05, the tip at x =
      // 0.124 ends at y = 0.222 and the one at x = -0.124 at y = 0.211. The x² terms in the path
      // bend the row round the forehead.
      const d = Math.abs(x - part);
      lock({
        p: [
          [part * 0.6 + x * 0.35, 0.415, 0.07],
          [part * 0.25 + x * 0.85, 0.365, 0.175 - x * x * 2.2],
          [x * 1.06 + away * 0.012, 0.3 - len * 0.35, 0.2 - x * x * 2.9],
          [x * 1.16 + away * (0.03 + d * 0.12), 0.27 - len * (0.75 + d * 2.6), 0.187 - x * x * 2.5],
        ],
        w,
        t: 0.02,
      });
    }
  };
  switch (style) {
    // No cap here: just the front and temple strands, enough where a hood hides the rest of the
    // skull.
    case 'fringe':
      fringe(0.04, 5, 0.05, 0.06);
      both({
        p: [
          [0.14, 0.34, 0.1],
          [0.185, 0.22, 0.12],
          [0.165, 0.06, 0.13],
        ],
        w: 0.04,
        t: 0.016,
      });
      break;
    // Each tuft row holds root, tip and width. The middle point weighs root and tip so that it
    // lies off the straight line between them: the first row bends at y = 0.437, under the
    // midpoint of 0.455, which makes the tuft curve upwards.
    case 'spiky':
      cap(0.08, 0.3, 0.014);
      fringe(-0.06, 5, 0.06, 0.06);
      both({
        p: [
          [0.18, 0.27, 0.06],
          [0.212, 0.19, 0.085],
          [0.2, 0.09, 0.08],
        ],
        w: 0.04,
        t: 0.016,
      });
      // big tufts that sweep up and back
      for (const [x, y, z, tx, ty, tz, w] of [
        [0.0, 0.36, 0.09, 0.07, 0.55, 0.13, 0.085],
        [0.09, 0.33, 0.05, 0.22, 0.49, 0.06, 0.085],
        [-0.09, 0.33, 0.05, -0.16, 0.52, 0.08, 0.085],
        [0.13, 0.27, -0.03, 0.31, 0.42, -0.08, 0.1],
        [-0.13, 0.27, -0.03, -0.29, 0.44, -0.06, 0.1],
        [0.05, 0.34, -0.06, 0.13, 0.55, -0.12, 0.1],
        [-0.06, 0.34, -0.06, -0.1, 0.57, -0.1, 0.1],
        [0.12, 0.2, -0.08, 0.24, 0.1, -0.2, 0.09],
        [-0.12, 0.2, -0.08, -0.24, 0.1, -0.2, 0.09],
        [0, 0.27, -0.13, 0.03, 0.42, -0.33, 0.11],
        [0.06, 0.13, -0.13, 0.12, 0.05, -0.28, 0.085],
        [-0.06, 0.13, -0.13, -0.11, 0.05, -0.28, 0.085],
      ] as const)
        lock({
          p: [
            [x, y, z],
            [x * 0.6 + tx * 0.5, y * 0.45 + ty * 0.5, z * 0.5 + tz * 0.42],
            [tx, ty, tz],
          ],
          w: w * 1.25,
          t: w * 0.62,
          spike: true,
        });
      break;
    case 'short':
      cap(0.09, 0.31, 0.016);
      both({
        p: [
          [0.185, 0.26, 0.05],
          [0.21, 0.19, 0.07],
          [0.195, 0.1, 0.08],
        ],
        w: 0.034,
        t: 0.013,
      });
      // brushed up at the front, close at the sides
      for (const [x, h] of [
        [-0.12, 0.0],
        [-0.065, 0.03],
        [-0.005, 0.045],
        [0.055, 0.04],
        [0.11, 0.015],
      ] as const)
        lock({
          p: [
            [x, 0.3, 0.15 - x * x * 3],
            [x * 1.12, 0.37 + h, 0.175 - x * x * 3],
            [x * 1.1 + 0.03, 0.45 + h, 0.12],
            [x + 0.05, 0.47 + h, 0.04],
          ],
          w: 0.062,
          t: 0.05,
        });
      // These run from the top of the head down the back, closing the crown behind the brushed-up
      // front.
      for (const x of [-0.09, 0, 0.09])
        lock({
          p: [
            [x, 0.36, 0.06],
            [x * 1.15, 0.435, -0.03],
            [x * 1.2, 0.4, -0.15],
            [x * 1.1, 0.29, -0.22],
          ],
          w: 0.075,
          t: 0.04,
        });
      break;
    case 'swept':
      cap(0.08, 0.32, 0.014);
      for (const [x, h] of [
        [-0.13, 0.02],
        [-0.075, 0.05],
        [-0.015, 0.07],
        [0.045, 0.06],
        [0.1, 0.035],
      ] as const)
        lock({
          p: [
            [x * 1.1, 0.335, 0.15 - x * x * 2],
            [x + 0.01, 0.4 + h, 0.11],
            [x * 1.05 + 0.02, 0.42 + h, -0.03],
            [x * 1.1 + 0.03, 0.35 + h, -0.21],
          ],
          w: 0.062,
          t: 0.035,
        });
      both({
        p: [
          [0.17, 0.32, 0.07],
          [0.215, 0.27, -0.02],
          [0.2, 0.2, -0.17],
        ],
        w: 0.06,
        t: 0.02,
      });
      both({
        p: [
          [0.185, 0.23, 0.055],
          [0.205, 0.17, 0.06],
          [0.19, 0.1, 0.07],
        ],
        w: 0.024,
        t: 0.01,
      });
      // Together with the single strand after it, this covers the nape below the swept-back top.
      both({
        p: [
          [0.1, 0.2, -0.18],
          [0.12, 0.1, -0.22],
          [0.1, 0.0, -0.21],
        ],
        w: 0.075,
        t: 0.03,
      });
      lock({
        p: [
          [0, 0.2, -0.19],
          [0, 0.1, -0.24],
          [0, -0.02, -0.22],
        ],
        w: 0.08,
        t: 0.03,
      });
      break;
    case 'long':
      cap(0.02, 0.31, 0.016);
      fringe(-0.03, 6, 0.04);
      both({
        p: [
          [0.165, 0.32, 0.09],
          [0.21, 0.2, 0.11],
          [0.2, 0.05, 0.1],
          [0.185, -0.12, 0.1],
        ],
        w: 0.048,
        t: 0.02,
      });
      // The x² terms wrap the curtain round the back of the head, and the ends are cut in a curve:
      // y is -0.405 at x = 0.03 but -0.335 at x = 0.17.
      for (const x of [-0.17, -0.1, -0.03, 0.04, 0.11, 0.17])
        lock({
          p: [
            [x * 0.9, 0.25, -0.16 + x * x * 3],
            [x * 1.1, 0.05, -0.235 + x * x * 3],
            [x * 1.25, -0.2, -0.24 + x * x * 2],
            [x * 1.1, -0.42 + Math.abs(x) * 0.5, -0.23],
          ],
          w: 0.075,
          t: 0.035,
          bone: 'hair',
        });
      break;
    case 'tail':
      cap(0.08, 0.32);
      fringe(0.06, 5, 0.05);
      both({
        p: [
          [0.18, 0.3, 0.08],
          [0.208, 0.18, 0.1],
          [0.19, 0.03, 0.095],
        ],
        w: 0.032,
        t: 0.014,
      });
      // The path climbs before it falls, so the tail stands off the head first. Weights go by
      // height alone, which keeps the tied part on the head while the lower part swings.
      lock({
        p: [
          [0, 0.34, -0.17],
          [0, 0.42, -0.27],
          [0.01, 0.26, -0.36],
          [0, 0.0, -0.35],
          [0.02, -0.24, -0.28],
        ],
        w: 0.09,
        t: 0.06,
        bone: 'hair',
      });
      lock({
        p: [
          [0.03, 0.34, -0.17],
          [0.06, 0.4, -0.26],
          [0.08, 0.22, -0.34],
          [0.07, 0.02, -0.32],
        ],
        w: 0.055,
        t: 0.04,
        bone: 'hair',
      });
      // Written out instead of mirrored with `both`, because this strand ends lower than its
      // partner, at -0.04 against 0.02.
      lock({
        p: [
          [-0.03, 0.34, -0.17],
          [-0.06, 0.4, -0.26],
          [-0.08, 0.22, -0.34],
          [-0.07, -0.04, -0.32],
        ],
        w: 0.055,
        t: 0.04,
        bone: 'hair',
      });
      break;
    case 'twin':
      cap(0.08, 0.315);
      fringe(0, 6, 0.06);
      both({
        p: [
          [0.15, 0.33, -0.05],
          [0.26, 0.38, -0.06],
          [0.32, 0.2, -0.05],
          [0.31, -0.04, -0.04],
          [0.25, -0.26, 0],
        ],
        w: 0.07,
        t: 0.05,
        bone: 'hair',
      });
      both({
        p: [
          [0.15, 0.31, -0.08],
          [0.25, 0.33, -0.12],
          [0.27, 0.12, -0.12],
          [0.24, -0.1, -0.1],
        ],
        w: 0.05,
        t: 0.04,
        bone: 'hair',
      });
      // Without a bone, these face strands stay still against the cheeks while the tails swing.
      both({
        p: [
          [0.18, 0.28, 0.085],
          [0.205, 0.17, 0.1],
          [0.185, 0.04, 0.1],
        ],
        w: 0.03,
        t: 0.014,
      });
      break;
    // No strand of this style uses the hair bones, so the whole cut keeps its shape and turns with
    // the head.
    case 'bob':
      cap(0.04, 0.31, 0.02);
      fringe(0.03, 7, 0.075, 0.045);
      both({
        p: [
          [0.17, 0.32, 0.08],
          [0.222, 0.2, 0.08],
          [0.2, 0.02, 0.085],
        ],
        w: 0.062,
        t: 0.03,
      });
      both({
        p: [
          [0.18, 0.28, 0],
          [0.235, 0.15, -0.02],
          [0.2, -0.02, 0.01],
        ],
        w: 0.075,
        t: 0.035,
      });
      for (const x of [-0.12, -0.04, 0.04, 0.12])
        lock({
          p: [
            [x, 0.25, -0.17 + x * x * 3],
            [x * 1.3, 0.1, -0.235 + x * x * 3],
            [x * 1.15, -0.03, -0.19 + x * x * 2],
          ],
          w: 0.075,
          t: 0.035,
        });
      break;
    case 'mohawk':
      cap(0.1, 0.34, 0.004);
      for (let i = 0; i < 9; i++) {
        // from the forehead over the crown down to the neck
        const a = -0.75 + i * 0.33,
          y = Math.cos(a),
          z = -Math.sin(a),
          l = 0.13 + 0.09 * Math.sin(((i + 1) / 10) * Math.PI);
        // The facing lies at a right angle to the direction the spike grows in, (cos a, -sin a) in
        // y and z. The default would point almost along the spike itself and leave its flat side
        // undefined.
        lock({
          p: [
            [0, 0.23 + y * 0.165, z * 0.17 - 0.01],
            [0, 0.23 + y * (0.2 + l * 0.55), z * (0.2 + l * 0.5) - 0.015],
            [0, 0.24 + y * (0.2 + l), z * (0.2 + l) - 0.075],
          ],
          w: 0.068,
          t: 0.05,
          face: [0, Math.sin(a), Math.cos(a)],
          spike: true,
        });
      }
      break;
    case 'braid':
      cap(0.05, 0.32, 0.014);
      fringe(-0.08, 5, 0.045);
      both({
        p: [
          [0.17, 0.31, 0.08],
          [0.21, 0.18, 0.1],
          [0.19, 0.04, 0.1],
        ],
        w: 0.036,
        t: 0.015,
      });
      fig.solid(
        tips,
        (b) => {
          // Seven beads go from y = 0.14 down to -0.32, about 0.077 apart with a half-height of
          // 0.048, so neighbours overlap and melt together. Alternating offset and turn give the
          // plait. Bead 0 hangs on the head, 1 to 3 on hair1 and 4 to 6 on hair2.
          for (let i = 0; i < 7; i++) {
            const t = i / 6;
            b.ball(
              H(0.02 * (i % 2 ? 1 : -1), 0.14 - t * 0.46, -0.215 - Math.sin(t * 2.4) * 0.05),
              [0.05 * (1 - t * 0.4) * s, 0.048 * s, 0.04 * (1 - t * 0.4) * s],
              i < 1 ? 'head' : i < 4 ? 'hair1' : 'hair2',
              { k: 0.008, turn: [0, 0, i % 2 ? 28 : -28] },
            );
          }
        },
        { cell: 0.0125, spread: 0.05 },
      );
      break;
    case 'wild':
      cap(0.0, 0.31, 0.02);
      fringe(0.02, 6, 0.06, 0.06);
      for (let i = 0; i < 11; i++) {
        // The angle runs from -1.95 to 1.95 with 0 at the back, so the ring goes round the back
        // and ends slightly in front of the ears, leaving the face open. The remainders of i vary
        // the tips so the row doesn't look even.
        const a = (i / 10 - 0.5) * 3.9;
        const x = Math.sin(a),
          z = -Math.cos(a);
        lock({
          p: [
            [x * 0.15, 0.28, z * 0.14 - 0.02],
            [x * 0.25, 0.2, z * 0.22 - 0.02],
            [x * (0.3 + (i % 2) * 0.05), 0.03 - (i % 3) * 0.05, z * 0.28 - 0.03],
          ],
          w: 0.1,
          t: 0.07,
          spike: true,
        });
      }
      for (const [x, z] of [
        [0.08, 0],
        [-0.08, 0.02],
        [0, -0.1],
        [0.1, -0.12],
        [-0.1, -0.12],
      ] as const)
        lock({
          p: [
            [x * 0.6, 0.36, z],
            [x * 1.3, 0.46, z - 0.04],
            [x * 2.2, 0.47, z - 0.15],
          ],
          w: 0.085,
          t: 0.06,
          spike: true,
        });
      break;
  }
}
