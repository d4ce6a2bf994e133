/** Clothes, armour, headgear and what is worn on the back. */

import { loft, move, plate, SECTION, subdivide } from '../geo/loft';
import type { Tri } from '../geo/mesh';
import type { Solid, V3 } from '../geo/solid';
import { headPoint, lerp3, plus, SIDES, torso } from './body';
import type { Figure, Paint } from './figure';
import type { Rig } from './rig';
import { type Away, lifted, shell, together } from './worn';

/**
 * The paints a piece of clothing picks from by role. Colour and surface come in with them, so the
 * same shapes serve all sorts of figures; a kind may use one paint for several parts, as the skirt
 * does with trim for band and buckle.
 */
export interface Cloth {
  main: Paint;
  second: Paint;
  dark: Paint;
  metal: Paint;
  trim: Paint;
  glow: Paint;
  gem: Paint;
}

/**
 * 'plate' and 'core' share one breastplate and differ in what sits on it. 'robe' and 'coat' are
 * the kinds that add a layer to what chest() gives back.
 */
export type Chest = 'suit' | 'plate' | 'robe' | 'coat' | 'straps' | 'bare' | 'core';
/**
 * 'one' is 'plates' on a single side, the one with d > 0.
 */
export type Shoulder = 'none' | 'plates' | 'dome' | 'spikes' | 'fins' | 'crystal' | 'fur' | 'one' | 'wings';
export type Lower = 'belt' | 'tassets' | 'skirt' | 'gown' | 'tails' | 'loin';
export type Back = 'none' | 'cape' | 'feather' | 'bat' | 'pack' | 'shards' | 'scarf' | 'disc' | 'energy' | 'banner';
/**
 * 'helm' and 'crest' share a body and differ in the opening and the plume. 'none' has no branch in
 * headgear(), so nothing is added.
 */
export type Headgear =
  | 'none'
  | 'visor'
  | 'hood'
  | 'helm'
  | 'horns'
  | 'ram'
  | 'halo'
  | 'crown'
  | 'mask'
  | 'goggles'
  | 'antlers'
  | 'crest'
  | 'circlet'
  | 'headset'
  | 'wizard';

/** Where the front of a body lies at x, y. */
export function frontOf(s: Solid, x: number, y: number, from = 0.4): number {
  // Walks backwards from z = 0.4 by 0.8 of the distance still left, which leaves room for fields
  // that are not exact distances. With a surface at 0.1 it visits 0.4, 0.16, 0.112, 0.1024 and
  // 0.10048 and stops there. The start has to be outside the body: inside, the loop ends at once
  // and gives back `from`. Where nothing is hit the answer is -0.3.
  let z = from;
  for (let i = 0; i < 40; i++) {
    const d = s.at(x, y, z);
    if (d < 0.0008) break;
    z -= Math.max(d * 0.8, 0.0008);
    if (z < -0.3) return -0.3;
  }
  return z;
}

/** Lays a flat thing (drawn in the xy plane) on the front of a body. */
function press(s: Solid, t: Tri, lift: number): Tri {
  // Split up first: just the corners are moved, so a large triangle would stay straight and cut
  // through a round chest.
  const fine = subdivide(t, 0.017);
  // x and y stay, and the piece's own z is added to the depth found, so it keeps its thickness.
  // The outline must already stand at its final place on the figure, as the depth is looked up
  // there.
  return move(fine, (x, y, z) => [x, y, frontOf(s, x, y) + z + lift]);
}
/** The same for cloth: it takes the light as what it lies on. */
function sew(s: Solid, t: Tri, lift: number): Tri {
  // The normals are read from the body and filled in here. Figure.mesh() works out normals just
  // for pieces that have none, so these stay, and the angle that callers hand over plays no part.
  const out = press(s, t, lift);
  for (let i = 0; i < out.pos.length; i += 3)
    out.nor.push(...s.normal(out.pos[i]!, out.pos[i + 1]!, out.pos[i + 2]!, 0.008));
  return out;
}

const clamp = (share: number): number => Math.min(1, Math.max(0, share));
/** Moves as what it lies on. */
const follow =
  (s: Solid) =>
  (x: number, y: number, z: number): Map<string, number> =>
    s.weights(x, y, z, 0.035);
/**
 * Full weight for a single bone, in the form that Figure asks of a weight function.
 */
const ONE = (b: string): Map<string, number> => new Map([[b, 1]]);

/** Gives back what clothes further down lie on. */
export function chest(fig: Figure, rig: Rig, kind: Chest, c: Cloth, body: Solid): Solid[] {
  // Starts with the body and grows by the layers that cloth further down must clear. The
  // breastplate is not added, so with it the list stays at the body alone.
  const worn = [body];
  // `f` serves both as a switch and as a factor, so it must work as a number.
  const b = rig.build,
    C = rig.at('chest'),
    f = b.female;
  // Three stiff plates down the belly. Each is 0.041 high and sits 0.046 below the last, which
  // leaves a gap of 0.005. Half the width goes from 0.078 over 0.071 to 0.064, times the waist.
  // They hang on one bone, so they do not bend themselves.
  const belly = (p: Paint): void => {
    for (let i = 0; i < 3; i++) {
      const y = rig.at('spine')[1] + 0.072 - i * 0.046,
        w = (0.078 - i * 0.007) * b.waist;
      fig.mesh(
        p,
        press(
          body,
          plate(
            [
              [-w, y + 0.019],
              [w, y + 0.019],
              [w * 0.93, y - 0.016],
              [w * 0.2, y - 0.022],
              [-w * 0.2, y - 0.022],
              [-w * 0.93, y - 0.016],
            ],
            0.018,
            0.006,
          ),
          0.004,
        ),
        'spine',
        50,
      );
    }
  };
  switch (kind) {
    case 'plate':
    case 'core': {
      // Kept in a variable because the ornament below is laid on this armour and not on the body
      // under it.
      const front = torso(fig, rig, c.metal, 0.015, (s) => {
        for (const [d] of SIDES)
          s.ball(
            plus(C, d * 0.066 * b.chest, f ? 0.036 : 0.056, 0.07 * b.chest),
            [0.08 * b.chest, f ? 0.062 : 0.052, f ? 0.074 : 0.05],
            'chest',
            { k: f ? 0.012 : 0.03 },
          );
        // The direction points to the part that goes away: these two cuts take off what lies below
        // and above the breastplate, both tilted towards the front.
        s.slice(plus(C, 0, -0.035, 0), [0, -1, 0.35], 0.008);
        s.slice(plus(C, 0, 0.135, 0.02), [0, 1, 0.25], 0.008);
        // Hollows around the arm joints, so that the raised arm has room. They grow with the
        // thickness of the arms.
        for (const [d, n] of SIDES)
          s.ball(plus(rig.at('arm' + n), d * 0.03, -0.012, 0), 0.07 * b.arms, 'chest', { cut: true, k: 0.01 });
      });
      // The collar follows the chest by just 30 percent, as it has to fit the neck: a chest of 1.5
      // widens it from 0.074 to about 0.085.
      fig.solid(
        c.trim,
        (s) => {
          s.ring(plus(C, 0, 0.158, -0.014), 0.074 * (0.7 + 0.3 * b.chest), 0.019, 'chest', {
            squash: [1.12, 1.5, 1],
            turn: [8, 0, 0],
          });
        },
        { cell: 0.0115 },
      );
      // Both parts sit at a depth reckoned from the chest size instead of one searched with
      // frontOf(). The glow lies 0.01 further out than its rim. With cover off they neither cut
      // away what is behind them nor darken it.
      if (kind === 'core') {
        fig.solid(
          c.trim,
          (s) => s.disc(plus(C, 0, 0.05, 0.115 * b.chest), 0.05, 0.018, 0.008, 'chest', { turn: [90, 0, 0] }),
          { cell: 0.01, cover: false },
        );
        fig.solid(c.glow, (s) => s.ball(plus(C, 0, 0.05, 0.125 * b.chest), [0.034, 0.034, 0.02], 'chest'), {
          cell: 0.01,
          cover: false,
        });
      } else {
        // Turns an outline around its own middle into figure coordinates, which press() needs. The
        // width follows the chest, the height does not: the lowest point, -0.062, ends 0.008 below
        // the chest joint.
        const at = (o: [number, number][]): [number, number][] => o.map(([x, y]) => [x * b.chest, C[1] + y + 0.054]);
        fig.mesh(
          c.trim,
          press(
            front,
            plate(
              at([
                [0, 0.05],
                [0.095, 0.07],
                [0.04, 0.01],
                [0, -0.062],
                [-0.04, 0.01],
                [-0.095, 0.07],
              ]),
              0.014,
              0.005,
            ),
            0.003,
          ),
          'chest',
        );
        // The depth is looked up once, at one point, and used for the whole stone. press() would
        // bend it along the armour and spoil its flat faces.
        fig.mesh(
          c.gem,
          move(
            plate(
              [
                [0, 0.034],
                [0.022, 0],
                [0, -0.04],
                [-0.022, 0],
              ],
              0.026,
              0.011,
            ),
            (x, y, z) => [x, C[1] + y + 0.058, z + frontOf(front, 0, C[1] + 0.06) + 0.008],
          ),
          'chest',
          12,
        );
      }
      belly(c.second);
      break;
    }
    case 'robe': {
      const robe = torso(fig, rig, c.main, 0.012);
      // Handed on to the caller, so that skirts and belts can keep clear of the robe and not just
      // of the body under it.
      worn.push(robe);
      fig.solid(
        c.trim,
        (s) =>
          s.ring(plus(C, 0, 0.158, -0.012), 0.07 * (0.7 + 0.3 * b.chest), 0.018, 'chest', {
            squash: [1.12, 1.7, 1],
            turn: [8, 0, 0],
          }),
        { cell: 0.0115 },
      );
      // A band down each side, mirrored by d. It takes its weights from the robe point by point;
      // tied to one bone it would sink into the cloth when the trunk bends.
      for (const [d] of SIDES)
        fig.mesh(
          c.second,
          sew(
            robe,
            plate(
              [
                [0.05, 0.13],
                [0.09, 0.13],
                [0.078, 0.05],
                [0.062, -0.04],
                [0.05, -0.14],
                [0.012, -0.14],
                [0.022, -0.04],
                [0.032, 0.05],
              ].map(([x, y]) => [d * x! * b.chest, C[1] + y!]),
              0.012,
              0.004,
            ),
            0.005,
          ),
          follow(robe),
          60,
        );
      // The height appears twice and must stay the same in both places, since the depth is
      // searched exactly where the stone is set.
      fig.solid(
        c.gem,
        (s) => s.ball([0, C[1] + 0.085, frontOf(robe, 0, C[1] + 0.085) + 0.003], [0.024, 0.03, 0.014], 'chest'),
        { cell: 0.01, cover: false },
      );
      break;
    }
    case 'coat': {
      // The slit is the part where both conditions hold: near the middle and in front of z = 0.02,
      // so the back stays whole. Half its width is 0.022 up to 0.03 below the chest joint, then
      // grows by 0.34 per unit of height: 0.1 above the joint it is 0.022 + 0.13 * 0.34 = 0.066.
      const coat = torso(fig, rig, c.main, 0.016, (s) => {
        // open in front, wider towards the collar
        s.field(
          (x, y, z) => Math.max(Math.abs(x) - 0.022 - Math.max(0, y - C[1] + 0.03) * 0.34, 0.02 - z),
          'chest',
          C,
          0.1,
          { cut: true, k: 0.008 },
        );
      });
      worn.push(coat);
      // The lapels have to stay beside the slit, because over the gap frontOf() would run on to
      // whatever lies deeper. The shift of 0.012 sees to that: at height 0.06 and chest size 1 the
      // inner edge is at 0.062, the slit ends at 0.053. Change the two together.
      for (const [d] of SIDES)
        fig.mesh(
          c.second,
          sew(
            coat,
            plate(
              [
                [0.024, -0.05],
                [0.075, 0.035],
                [0.098, 0.05],
                [0.09, 0.07],
                [0.108, 0.1],
                [0.078, 0.13],
                [0.062, 0.11],
                [0.05, 0.06],
              ].map(([x, y]) => [d * (x! + 0.012) * b.chest, C[1] + y!]),
              0.012,
              0.004,
            ),
            0.003,
          ),
          'chest',
          60,
        );
      break;
    }
    case 'straps': {
      // Each band starts on one side at the top and ends on the other side below, so the two cross
      // in the middle, where the disc is set.
      for (const [d] of SIDES)
        fig.mesh(
          c.second,
          sew(
            body,
            plate(
              [
                [0.112, 0.14],
                [0.07, 0.14],
                [-0.1, -0.1],
                [-0.078, -0.135],
                [-0.045, -0.12],
              ].map(([x, y]) => [d * x! * b.chest, C[1] + y!]),
              0.014,
              0.004,
            ),
            0.004,
          ),
          follow(body),
          60,
        );
      // Measured once on the body. The disc goes 0.008 in front of it and the light 0.018, so the
      // light shows above the rim.
      const z = frontOf(body, 0, C[1] + 0.018);
      fig.solid(
        c.trim,
        (s) => s.disc([0, C[1] + 0.018, z + 0.008], 0.036, 0.012, 0.006, 'chest', { turn: [90, 0, 0] }),
        { cell: 0.01, cover: false },
      );
      fig.solid(c.glow, (s) => s.ball([0, C[1] + 0.018, z + 0.018], [0.018, 0.018, 0.01], 'chest'), {
        cell: 0.009,
        cover: false,
      });
      break;
    }
    case 'bare':
      // one belt over the shoulder
      fig.mesh(
        c.dark,
        sew(
          body,
          plate(
            [
              [0.112, 0.14],
              [0.066, 0.14],
              [-0.1, -0.1],
              [-0.078, -0.14],
              [-0.04, -0.122],
            ].map(([x, y]) => [x! * b.chest, C[1] + y!]),
            0.014,
            0.004,
          ),
          0.004,
        ),
        follow(body),
        60,
      );
      break;
    case 'suit':
      // These lines are not pressed on but follow four points around the chest joint. Width and
      // depth grow with the chest; the second point is also pushed out by f, so that the line
      // stays on the surface there.
      for (const [d] of SIDES)
        fig.mesh(
          c.glow,
          loft(
            [
              [d * 0.1, 0.13, 0.05],
              [d * 0.09, 0.07, 0.115 + f * 0.014],
              [d * 0.05, -0.02, 0.12],
              [d * 0.06, -0.11, 0.09],
            ].map((p) => plus(C, p[0]! * b.chest, p[1]!, p[2]! * b.chest)),
            { section: SECTION.blade, steps: 8, width: () => 0.0065, thick: () => 0.008 },
          ),
          'chest',
        );
      fig.solid(
        c.second,
        (s) =>
          s.ring(plus(C, 0, 0.158, -0.012), 0.07 * (0.7 + 0.3 * b.chest), 0.02, 'chest', {
            squash: [1.1, 1.5, 1],
            turn: [8, 0, 0],
          }),
        { cell: 0.0115 },
      );
      break;
  }
  return worn;
}

export function shoulders(fig: Figure, rig: Rig, kind: Shoulder, c: Cloth): void {
  if (kind === 'none') return;
  // Armour follows the arms by 35 percent: arms of 1.5 make it 1.175 times as large, not half as
  // large again.
  const b = rig.build,
    k = 0.65 + 0.35 * b.arms;
  // d is the sign of the side and n the ending of its bone names. Everything sideways is
  // multiplied by d, so a shape is written once for both.
  for (const [d, n] of SIDES) {
    if (kind === 'one' && d < 0) continue;
    // The anchor for all pieces of a side: the arm joint, moved a little out and up.
    const A = plus(rig.at('arm' + n), d * 0.012, 0.018, 0),
      bone = 'arm' + n;
    // follows the arm only halfway, so that it does not cut into the neck
    const half = (): Map<string, number> =>
      new Map([
        [bone, 0.5],
        ['shoulder' + n, 0.5],
      ]);
    // A tilted ball cut off below by a slanting plane; within this function it takes the place of
    // the imported `shell`. `o` is the middle, `r` the radii, and `cutY` the height of the cut
    // measured from that middle. The depth of the middle is not scaled, which makes no difference
    // while callers pass 0 for it.
    const shell = (p: Paint, o: V3, r: V3, cutY: number): void => {
      const s = fig.solid(
        p,
        (q) => {
          q.ball(plus(A, d * o[0] * k, o[1] * k, o[2]), [r[0] * k, r[1] * k, r[2] * k], bone, {
            turn: [0, 0, -d * 28],
          });
          q.slice(plus(A, d * (o[0] + 0.05) * k, (o[1] + cutY) * k, 0), [-d * 0.3, -1, 0], 0.006);
        },
        { cell: 0.0115 },
      );
      s.bodies[0]!.bone = bone;
    };
    // A curved thorn through three points. The middle one is moved 0.01 out and 0.012 down from
    // halfway: from (0.02, 0.08) to (0.09, 0.25) it lies at (0.065, 0.153). The width shrinks
    // evenly but stops at 2 percent, so the end does not collapse into a single point.
    const spike = (from: V3, to: V3, w: number, p: Paint): void => {
      fig.mesh(
        p,
        loft(
          [
            plus(A, d * from[0] * k, from[1] * k, from[2] * k),
            plus(
              A,
              d * ((from[0] + to[0]) / 2 + 0.01) * k,
              ((from[1] + to[1]) / 2 - 0.012) * k,
              ((from[2] + to[2]) / 2) * k,
            ),
            plus(A, d * to[0] * k, to[1] * k, to[2] * k),
          ],
          { section: SECTION.hexa, steps: 6, width: (t) => w * k * Math.max(0.02, 1 - t) },
        ),
        half,
      );
    };
    switch (kind) {
      case 'plates':
      case 'one':
        // each plate is a full step larger than the one below, which gives clean rims
        shell(c.metal, [0.02, -0.02, 0], [0.092, 0.1, 0.1], -0.062);
        // The cuts climb along with the size, from -0.062 over -0.018 to 0.008. A larger plate cut
        // at the same height would swallow the one below it; like this a strip of each lower one
        // shows.
        shell(c.trim, [0.016, -0.004, 0], [0.104, 0.1, 0.11], -0.018);
        shell(c.metal, [0.014, 0.004, 0], [0.116, 0.108, 0.122], 0.008);
        fig.solid(c.gem, (s) => s.ball(plus(A, d * 0.07 * k, 0.05 * k, 0.092 * k), 0.024 * k, bone), {
          cell: 0.01,
          cover: false,
        });
        break;
      case 'dome':
        shell(c.trim, [0.018, -0.006, 0], [0.116, 0.112, 0.12], -0.046);
        shell(c.metal, [0.018, 0.0, 0], [0.129, 0.122, 0.133], -0.01);
        // Very thin from front to back but larger than the dome in the other two directions, so
        // just a ridge running over the shoulder sticks out.
        shell(c.trim, [0.018, 0.01, 0], [0.142, 0.131, 0.034], -0.002);
        fig.solid(c.glow, (s) => s.ball(plus(A, d * 0.11 * k, 0.05 * k, 0.075 * k), 0.02 * k, bone), {
          cell: 0.01,
          cover: false,
        });
        break;
      case 'spikes':
        shell(c.trim, [0.012, -0.008, 0], [0.1, 0.1, 0.106], -0.05);
        shell(c.metal, [0.012, 0.0, 0], [0.113, 0.108, 0.118], -0.008);
        spike([0.02, 0.08, 0], [0.09, 0.25, -0.01], 0.036, c.trim);
        spike([0.07, 0.055, 0.03], [0.19, 0.15, 0.05], 0.03, c.trim);
        spike([0.07, 0.055, -0.04], [0.18, 0.16, -0.07], 0.03, c.trim);
        break;
      case 'fins':
        shell(c.metal, [0.01, 0.008, 0], [0.1, 0.09, 0.106], -0.02);
        // Three blades one behind the other, 0.05 apart, the middle one glowing. Further back they
        // sit 0.012 lower and their tips lose 0.02 in height.
        for (let i = 0; i < 3; i++)
          fig.mesh(
            i === 1 ? c.glow : c.metal,
            move(
              plate(
                [
                  [0, 0],
                  [0.05, 0.1],
                  [0.17, 0.19 - i * 0.02],
                  [0.12, 0.07],
                  [0.08, -0.02],
                ],
                0.014,
                0.005,
              ),
              (x, y, z) => plus(A, d * (x + 0.005) * k, (y + 0.03 - i * 0.012) * k, (z + (i - 1) * 0.05) * k),
            ),
            half,
          );
        break;
      case 'crystal':
        shell(c.metal, [0.008, 0.004, 0], [0.098, 0.084, 0.104], -0.014);
        // Root, length and width of each crystal. The outer points are worked out from the length,
        // and z is stretched on the way, so the side crystals lean away from the middle one.
        for (const [x, y, z, l, w] of [
          [0.03, 0.07, 0, 0.2, 0.036],
          [0.07, 0.05, 0.045, 0.13, 0.028],
          [0.07, 0.05, -0.045, 0.15, 0.03],
        ] as const)
          fig.mesh(
            c.gem,
            loft(
              [
                plus(A, d * x * k, y * k, z * k),
                plus(A, d * (x + l * 0.3) * k, (y + l * 0.55) * k, z * 1.4 * k),
                plus(A, d * (x + l * 0.5) * k, (y + l) * k, z * 1.7 * k),
              ],
              { section: SECTION.hexa, steps: 3, width: (t) => w * k * (t > 0.9 ? 0.04 : 1 - t * 0.3) },
            ),
            half,
            12,
          );
        break;
      case 'fur':
        // Eleven tufts in a circle, each from near the top of the shoulder outwards and down over
        // the rim.
        for (let i = 0; i < 11; i++) {
          const a = (i / 11) * Math.PI * 2,
            x = Math.cos(a),
            z = Math.sin(a);
          fig.mesh(
            c.second,
            loft(
              [
                plus(A, d * 0.0 + x * 0.02, 0.06 * k, z * 0.03),
                plus(A, d * 0.02 + x * 0.08 * k, 0.055 * k, z * 0.085 * k),
                plus(A, d * 0.03 + x * 0.115 * k, -0.03 * k, z * 0.12 * k),
              ],
              {
                section: SECTION.lens,
                steps: 4,
                // A sine from 0.25 to 1 of a half turn: the tuft starts at 71 percent of its
                // width, is widest after a third and runs out to the lower limit of 4 percent.
                width: (t) => 0.05 * Math.max(0.04, Math.sin((0.25 + t * 0.75) * Math.PI)),
                thick: (t) => 0.028 * (1.05 - t),
                face: [x, 0.5, z],
              },
            ),
            half,
          );
        }
        // Closes the middle, where the roots of the tufts leave gaps.
        shell(c.second, [0, 0.012, 0], [0.085, 0.07, 0.09], -0.02);
        break;
      case 'wings':
        shell(c.metal, [0.01, 0.008, 0], [0.104, 0.09, 0.108], -0.016);
        // Four blades behind each other, each starting lower and further back than the one before
        // and ending further out, so they spread like a fan.
        for (let i = 0; i < 4; i++)
          fig.mesh(
            i % 2 ? c.trim : c.metal,
            loft(
              [
                plus(A, d * 0.03 * k, (0.06 - i * 0.012) * k, 0.05 * k - i * 0.03),
                plus(A, d * (0.11 + i * 0.012) * k, (0.12 - i * 0.02) * k, -0.02 - i * 0.02),
                plus(A, d * (0.17 + i * 0.02) * k, (0.21 - i * 0.045) * k, -0.1 - i * 0.012),
              ],
              {
                section: SECTION.lens,
                steps: 5,
                width: (t) => 0.036 * k * Math.max(0.04, Math.sin((0.3 + t * 0.7) * Math.PI)),
                thick: () => 0.008,
                face: [d, 0.6, 0.4],
              },
            ),
            half,
          );
        break;
    }
  }
}

/** A cloth hanging around the hips; `gap` leaves it open in front (0 closed .. 1 half open). */
function drape(
  fig: Figure,
  rig: Rig,
  out: Paint,
  inn: Paint,
  len: number,
  flare: number,
  gap: number,
  folds: number,
  from: Away,
): void {
  // The cloth is a grid of n steps around and m steps down, 41 by 8 points.
  const b = rig.build,
    h = rig.at('hips'),
    n = 40,
    m = 7;
  // Builds one side of the cloth. `off` draws it inwards and `flip` turns its triangles round, so
  // the lining faces the legs.
  const make = (off: number, flip: boolean): Tri => {
    const t: Tri = { pos: [], nor: [], idx: [] };
    for (let j = 0; j <= m; j++)
      for (let i = 0; i <= n; i++) {
        const v = j / m,
          u = i / n;
        // The angle runs from one side of the opening to the other, with 0 in front. A gap of 0.16
        // goes from 14.4 to 345.6 degrees; a gap of 1 leaves just the back half.
        const a = Math.PI * gap * 0.5 + u * Math.PI * 2 * (1 - gap * 0.5);
        // The folds grow from nothing at the waist to 7 percent at the hem. With no gap the first
        // and last columns have to meet, which works because the number of folds is whole.
        const wave = 1 + Math.sin(a * folds) * 0.07 * v;
        const r = (0.118 * b.hips + flare * v ** 0.8) * wave - off;
        // Zero at the edges of an opening, one at the back. The hem there reaches just 72 percent
        // of the length, so its front corners are rounded: a gown of 0.62 ends at 0.45 in front.
        const edge = gap ? Math.sin(u * Math.PI) ** 0.35 : 1;
        t.pos.push(
          Math.sin(a) * r * 1.12,
          h[1] + 0.045 - v * len * (0.72 + 0.28 * edge) + Math.sin(a * folds) * 0.012 * v,
          Math.cos(a) * r * 0.96 - 0.01 * v,
        );
      }
    for (let j = 0; j < m; j++)
      for (let i = 0; i < n; i++) {
        // p and q are points above each other in neighbouring rows of n + 1. Both branches give
        // the same two triangles, with opposite turning.
        const p = j * (n + 1) + i,
          q = p + n + 1;
        if (flip) t.idx.push(p, p + 1, q + 1, p, q + 1, q);
        else t.idx.push(p, q + 1, p + 1, p, q, q + 1);
      }
    return t;
  };
  const knee = rig.at('shinL')[1];
  // The weight goes from the hips to the thighs on the way down, up to 0.9, and is shared between
  // left and right by x. In the middle, 0.07 below the hips and clear of the heel share, that is
  // 0.55 for the hips and 0.225 for each thigh. The five shares add up to 1.
  const w = (x: number, y: number, z: number): Map<string, number> => {
    const v = clamp((h[1] + 0.02 - y) / 0.18) * 0.9;
    const s = clamp(0.5 + x / 0.14);
    // a heel that goes up takes the cloth behind it along
    const heel = 0.8 * clamp((knee + 0.1 - y) / 0.24) * clamp((h[2] + 0.04 - z) / 0.14);
    const rest = 1 - heel;
    return new Map([
      ['hips', rest * (1 - v)],
      ['thighL', rest * v * s],
      ['thighR', rest * v * (1 - s)],
      ['shinL', heel * s],
      ['shinR', heel * (1 - s)],
    ]);
  };
  // legs move below it
  const clear: Away = (x, y, z) => from(x, y, z) - 0.02 * clamp((h[1] + 0.02 - y) / 0.1);
  // The two layers get different distances from what is underneath, 0.012 and 0.005. With equal
  // ones the lining could come through wherever the legs push both of them out.
  fig.mesh(out, lifted(make(0, false), clear, 0.012, 1), w, 80);
  fig.mesh(inn, lifted(make(0.008, true), clear, 0.005, 1), w, 80);
}

/** `worn`: body, legs and whatever clothes are over them already. */
export function lower(fig: Figure, rig: Rig, kind: Lower, c: Cloth, worn: readonly Solid[]): void {
  const b = rig.build,
    h = rig.at('hips');
  // Joins all layers into one measure of distance, so that belts, flaps and cloth keep clear of
  // whichever lies furthest out.
  const from = together(...worn);
  // Band in p, buckle in q. It spans 0.025 to 0.075 above the hip joint and so hides the upper
  // rims of the cloth at 0.045 and of the flaps at 0.04. Moving one of these means checking the
  // others.
  const belt = (p: Paint, q: Paint): void => {
    const band = fig.solid(
      p,
      (s) => {
        // A layer all around the hips first; the two cuts after it leave the band.
        shell(s, from, 0.024, 'hips', plus(h, 0, 0.05, 0), 0.17 * Math.max(1, b.hips, b.waist));
        s.slice(plus(h, 0, 0.075, 0), [0, 1, 0], 0.014);
        s.slice(plus(h, 0, 0.025, 0), [0, -1, 0], 0.014);
      },
      { cell: 0.0115 },
    );
    // Searched on the finished band, so the buckle fits any clothing under it. The hip depth is
    // taken off because plus() adds it again.
    const z = frontOf(band, 0, h[1] + 0.05) - h[2];
    fig.solid(q, (s) => s.box(plus(h, 0, 0.05, z), [0.036, 0.034, 0.013], 0.009, 'hips'), { cell: 0.01 });
    fig.solid(c.gem, (s) => s.ball(plus(h, 0, 0.05, z + 0.014), [0.017, 0.017, 0.01], 'hips'), {
      cell: 0.009,
      cover: false,
    });
  };
  // A hanging strip at angle a around the hips, with 0 in front and Math.PI behind. It moves
  // outwards on the way down. `tip` is the share of the width lost at the end, and `bone` is what
  // the lower part follows.
  const flap = (p: Paint, a: number, len: number, w: number, tip: number, bone: string): void => {
    const x = Math.sin(a),
      z = Math.cos(a),
      r = 0.128 * b.hips;
    fig.mesh(
      p,
      lifted(
        loft(
          [
            [x * r, 0.04, z * r * 0.9],
            [x * (r + 0.052), -len * 0.45, z * (r + 0.045)],
            [x * (r + 0.085), -len, z * (r + 0.07)],
          ].map((q) => plus(h, ...(q as unknown as [number, number, number]))),
          {
            section: SECTION.square,
            steps: 5,
            face: [x, 0, z],
            // Widens from 0.86 to full at t = 0.7 and narrows from there. A tip of 0.9 leaves a
            // tenth of the width, almost a point; 0.35 leaves a blunt 65 percent.
            width: (t) => w * (t > 0.7 ? 1 - ((t - 0.7) / 0.3) * tip : 0.86 + t * 0.2),
            thick: () => 0.007,
          },
        ),
        from,
        // thighs bulge when they move
        bone === 'hips' ? 0.006 : 0.011,
      ),
      (_x, y) => {
        // From the hips at 0.04 above the joint to the thigh at 0.08 below it. Strips named for
        // the hips skip this and hang stiffly, as they belong to neither leg.
        const v = clamp((h[1] + 0.04 - y) / 0.12);
        return bone === 'hips'
          ? ONE('hips')
          : new Map([
              ['hips', 1 - v],
              [bone, v],
            ]);
      },
    );
  };
  switch (kind) {
    case 'belt':
      belt(c.dark, c.trim);
      for (const d of [1, -1])
        fig.solid(
          c.dark,
          (s) => s.box(plus(h, d * (0.135 * b.hips + 0.026), 0.012, 0.02), [0.028, 0.04, 0.042], 0.012, 'hips'),
          {
            cell: 0.0115,
          },
        );
      break;
    case 'tassets':
      belt(c.dark, c.trim);
      // Front, side and rear plate for each thigh, at about 36, 86 and 138 degrees from the front.
      // The bone has to match the sign of d, or the plates would follow the other leg.
      for (const d of [1, -1] as const) {
        const t = d > 0 ? 'thighL' : 'thighR';
        flap(c.metal, d * 0.62, 0.2, 0.062, 0.35, t);
        flap(c.metal, d * 1.5, 0.23, 0.07, 0.35, t);
        flap(c.metal, d * 2.4, 0.2, 0.06, 0.35, t);
      }
      flap(c.second, 0, 0.3, 0.045, 0.9, 'hips');
      flap(c.second, Math.PI, 0.32, 0.06, 0.6, 'hips');
      break;
    case 'loin':
      belt(c.dark, c.trim);
      flap(c.main, 0, 0.42, 0.066, 0.7, 'hips');
      flap(c.main, Math.PI, 0.46, 0.085, 0.5, 'hips');
      break;
    case 'skirt':
      drape(fig, rig, c.main, c.dark, 0.27, 0.11, 0, 9, from);
      belt(c.trim, c.trim);
      break;
    case 'gown':
      drape(fig, rig, c.main, c.dark, 0.62, 0.15, 0.16, 7, from);
      // Hangs in front of the opening that the gap of 0.16 leaves in the cloth, about 29 degrees
      // wide.
      flap(c.second, 0, 0.5, 0.05, 0.9, 'hips');
      belt(c.trim, c.trim);
      break;
    case 'tails':
      // With a gap of 0.62 the cloth begins at about 56 degrees, so the front stays free and the
      // lining can be seen; hence the second paint there.
      drape(fig, rig, c.main, c.second, 0.52, 0.15, 0.62, 6, from);
      belt(c.dark, c.trim);
      break;
  }
}

export function back(fig: Figure, rig: Rig, kind: Back, c: Cloth): void {
  const b = rig.build;
  // Shares out a point by its height: t is 0 at cape1, 1 at cape2, 2 at cape3 and 2.2 at most. At
  // 0 the chest has 0.98 and cape1 0.415, at 1 cape2 leads with 0.675, and at the lower end cape3
  // has it all. The sums differ from 1, which Figure.join() evens out. The three joints need
  // different heights, as the gaps between them are divisors.
  const chain = (_x: number, y: number): Map<string, number> => {
    const [a, m, e] = ['cape1', 'cape2', 'cape3'].map((n) => rig.at(n)[1]) as [number, number, number];
    const t = y > m ? Math.max(0, (a - y) / (a - m)) : 1 + Math.min(1.2, (m - y) / (m - e));
    return new Map([
      ['chest', Math.max(0, 0.35 - t) * 2.8],
      ['cape1', Math.max(0, 1 - Math.abs(t - 0.45) * 1.3)],
      ['cape2', Math.max(0, 1 - Math.abs(t - 1.25) * 1.3)],
      ['cape3', Math.max(0, Math.min(1, (t - 1.4) * 1.4))],
    ]);
  };
  // `len` is the length and `w` how much each half widens down to the hem.
  const cloak = (len: number, w: number): void => {
    const top = rig.at('cape1'),
      n = 18,
      m = 12;
    const make = (off: number, flip: boolean): Tri => {
      const t: Tri = { pos: [], nor: [], idx: [] };
      for (let j = 0; j <= m; j++)
        for (let i = 0; i <= n; i++) {
          const v = j / m,
            u = (i / n) * 2 - 1;
          // Shoulder width at the top, wider towards the hem. The folds also begin at nothing, so
          // the cloth lies smoothly on the shoulders. `wrap` brings the upper corners 0.13 forward
          // around them and fades quickly below.
          const wide = 0.15 * b.shoulders + w * v ** 0.9;
          const fold = Math.sin(u * 8.5) * 0.022 * v + Math.cos(u * 3) * 0.02 * v;
          const wrap = (1 - v) ** 2 * (u * u) * 0.13;
          // The upper corners drop by 0.03. The scallops of the hem go with the fourth power of v:
          // halfway down a sixteenth of them is left, so they show near the rim alone.
          t.pos.push(
            u * wide,
            top[1] + 0.065 - v * len - (1 - v) * u * u * 0.03 + Math.abs(Math.sin(u * 4.3)) * 0.045 * v ** 4,
            top[2] + 0.012 - Math.sin(v * 1.35) * 0.17 + fold + wrap + off,
          );
        }
      for (let j = 0; j < m; j++)
        for (let i = 0; i < n; i++) {
          const p = j * (n + 1) + i,
            q = p + n + 1;
          if (flip) t.idx.push(p, p + 1, q + 1, p, q + 1, q);
          else t.idx.push(p, q + 1, p + 1, p, q, q + 1);
        }
      return t;
    };
    // Here `flip` is the other way round than in drape(): this sheet hangs behind the body, and
    // its outside looks backwards. The lining lies 0.01 further forward, towards the wearer.
    fig.mesh(c.main, make(0, true), chain, 80);
    fig.mesh(c.dark, make(0.01, false), chain, 80);
    for (const [d, n2] of SIDES)
      fig.solid(
        c.trim,
        (s) =>
          s.disc(plus(rig.at('arm' + n2), -d * 0.045, 0.035, 0.062 * b.chest), 0.03, 0.012, 0.006, 'chest', {
            turn: [62, 0, 0],
          }),
        { cell: 0.01, cover: false },
      );
  };
  switch (kind) {
    case 'cape':
      cloak(0.88 * b.tall, 0.2);
      break;
    case 'scarf': {
      const C = rig.at('neck');
      fig.solid(
        c.main,
        (s) => {
          s.ring(plus(C, 0, 0.012, 0.004), 0.074 * (0.6 + 0.4 * b.chest), 0.033, 'chest', {
            squash: [1.15, 1, 1.05],
            turn: [8, 0, 0],
          });
        },
        { cell: 0.0125 },
      );
      // The ends are uneven on purpose of the numbers: one goes to 0.17 sideways and 0.59 down,
      // the other to 0.13 and 0.45. They share the weights of the cape, so they swing on the same
      // bones.
      for (const d of [1, -1])
        fig.mesh(
          c.main,
          loft(
            [
              plus(C, d * 0.02, 0.0, -0.08),
              plus(C, d * 0.06, -0.08, -0.2),
              plus(C, d * 0.1, -0.28, -0.27),
              plus(C, d * (0.13 + (d > 0 ? 0.04 : 0)), -0.52 - d * 0.07, -0.33),
            ],
            {
              section: SECTION.square,
              steps: 10,
              width: (t) => 0.036 + t * 0.036,
              thick: () => 0.008,
              face: [0, 0.3, -1],
            },
          ),
          chain,
        );
      break;
    }
    case 'pack':
      fig.solid(
        c.metal,
        (s) => {
          s.box(plus(rig.at('cape1'), 0, -0.06, -0.045), [0.11, 0.13, 0.07], 0.03, 'chest');
        },
        { cell: 0.014 },
      );
      // Tank, nozzle and flame in a row downwards. The flame reaches 0.34 below the anchor, past
      // the nozzle at 0.26, and has no cover, so it throws no shade on the metal.
      for (const [d] of SIDES) {
        fig.solid(
          c.second,
          (s) =>
            s.cone(
              plus(rig.at('cape1'), d * 0.11, 0.06, -0.075),
              plus(rig.at('cape1'), d * 0.125, -0.2, -0.09),
              0.056,
              0.05,
              'chest',
            ),
          { cell: 0.013 },
        );
        fig.solid(c.trim, (s) => s.disc(plus(rig.at('cape1'), d * 0.127, -0.26, -0.093), 0.05, 0.03, 0.01, 'chest'), {
          cell: 0.0125,
        });
        fig.solid(
          c.glow,
          (s) => s.ball(plus(rig.at('cape1'), d * 0.128, -0.29, -0.094), [0.034, 0.05, 0.034], 'chest'),
          { cell: 0.0125, cover: false },
        );
      }
      break;
    case 'feather':
      for (const [d, n] of SIDES) {
        const W = rig.at('wing' + n),
          bone = 'wing' + n;
        // Row, number, length and paint: long feathers behind, two shorter rows each 0.03 further
        // forward over their roots. The position divides by count - 1, so a row needs at least
        // two.
        for (const [row, count, len, p] of [
          [0, 8, 0.62, c.second],
          [1, 7, 0.42, c.main],
          [2, 5, 0.24, c.trim],
        ] as const)
          for (let i = 0; i < count; i++) {
            const q = i / (count - 1);
            // The roots climb along an arc away from the body. Every second feather stands 0.013
            // further forward, since neighbours overlap and would otherwise lie in the same plane.
            const root: V3 = [
              d * (0.05 + q * 0.36),
              0.06 + Math.sin(q * 1.9) * 0.25,
              -0.06 - q * 0.06 + row * 0.03 + (i % 2) * 0.013,
            ];
            // From almost straight down, -81 degrees, at the body to 19 degrees above level at the
            // outer end. The length peaks at about two thirds of the way: 0.62 times 1.16 gives
            // 0.72 in the long row.
            const a = -1.42 + q * 1.75,
              l = len * (0.66 + 0.5 * Math.sin(q * 2.4));
            const tip: V3 = [root[0] + d * Math.cos(a) * l, root[1] + Math.sin(a) * l, root[2] - 0.07];
            fig.mesh(
              p,
              loft(
                [
                  plus(W, ...root),
                  plus(
                    W,
                    (root[0] + tip[0]) / 2 + d * 0.02,
                    (root[1] + tip[1]) / 2 + 0.035,
                    (root[2] + tip[2]) / 2 + 0.012,
                  ),
                  plus(W, ...tip),
                ],
                {
                  section: SECTION.lens,
                  steps: 6,
                  width: (t) => 0.058 * Math.max(0.03, Math.sin((0.18 + t * 0.82) * Math.PI) ** 0.6),
                  thick: () => 0.008,
                  face: [0, 0, 1],
                },
              ),
              bone,
            );
          }
      }
      break;
    case 'bat':
      for (const [d, n] of SIDES) {
        const W = rig.at('wing' + n),
          bone = 'wing' + n;
        const P = (x: number, y: number, z: number): V3 => plus(W, d * x, y, z);
        // Ordered from the upper outside to the lower inside. The skin below is stretched between
        // neighbours in this list, so a tip out of order would cross the sheets.
        const tips: [number, number, number][] = [
          [0.72, 0.3, -0.16],
          [0.66, -0.1, -0.17],
          [0.46, -0.36, -0.15],
          [0.2, -0.42, -0.1],
        ];
        const elbow: [number, number, number] = [0.32, 0.36, -0.1];
        fig.mesh(
          c.dark,
          loft([P(0, 0, 0), P(0.16, 0.24, -0.06), P(...elbow)], {
            section: SECTION.hexa,
            steps: 5,
            width: (t) => 0.03 * (1.15 - t * 0.5),
          }),
          bone,
        );
        for (const t of tips)
          fig.mesh(
            c.dark,
            loft([P(...elbow), P((elbow[0] + t[0]) / 2 + 0.05, (elbow[1] + t[1]) / 2 + 0.05, t[2]), P(...t)], {
              section: SECTION.hexa,
              steps: 6,
              width: (u) => 0.018 * Math.max(0.05, 1 - u),
            }),
            bone,
          );
        fig.mesh(
          c.trim,
          loft([P(...elbow), P(0.34, 0.44, -0.09), P(0.31, 0.54, -0.07)], {
            section: SECTION.hexa,
            steps: 4,
            width: (u) => 0.022 * Math.max(0.02, 1 - u),
          }),
          bone,
        );
        // skin between the fingers, scalloped at the rim
        for (let i = 0; i < tips.length; i++) {
          // The last sheet has no further finger and ends at a point close to the body.
          const a = tips[i]!,
            e: [number, number, number] = tips[i + 1] ?? [0.03, -0.16, -0.02];
          const t: Tri = { pos: [], nor: [], idx: [] };
          const m = 5;
          // Two layers 0.008 apart, one for each side of the skin. Each holds six points along the
          // rim and then the elbow.
          for (const z of [0.004, -0.004])
            for (let k = 0; k <= m; k++) {
              // Pulls the rim towards the elbow, by 26 percent in the middle and by nothing at the
              // fingertips, so neighbouring sheets still meet there.
              const u = k / m,
                sag = Math.sin(u * Math.PI) * 0.26;
              const rim = [0, 1, 2].map((x) => (a[x]! + (e[x]! - a[x]!) * u) * (1 - sag) + elbow[x]! * sag) as [
                number,
                number,
                number,
              ];
              t.pos.push(...P(rim[0], rim[1], rim[2] + z));
              if (k === m) t.pos.push(...P(elbow[0], elbow[1], elbow[2] + z));
            }
          // Points per layer: 7, with the elbow last, at 6 and 13. The triangles fan out from it,
          // and the second layer turns the other way.
          const s = m + 2;
          for (let k = 0; k < m; k++) {
            t.idx.push(s - 1, k, k + 1, s * 2 - 1, s + k + 1, s + k);
          }
          // P() mirrors x with d, which also reverses the turning of the triangles. Swapping two
          // corners on one side makes both wings face outwards.
          if (d > 0)
            for (let k = 0; k < t.idx.length; k += 3) [t.idx[k + 1], t.idx[k + 2]] = [t.idx[k + 2]!, t.idx[k + 1]!];
          fig.mesh(i % 2 ? c.main : c.second, t, bone, 10);
        }
      }
      break;
    case 'shards':
      for (let i = 0; i < 6; i++) {
        // Six shards over half a circle, from -89 to 89 degrees with 0 at the top. They point away
        // from the middle and are by turns 0.13 and 0.19 long.
        const a = (i / 5 - 0.5) * 3.1,
          O = rig.at('orbit'),
          r = 0.42;
        const l = 0.13 + (i % 2) * 0.06;
        const p = plus(O, Math.sin(a) * r, 0.06 + Math.cos(a) * r * 0.75, -0.17);
        fig.mesh(
          c.gem,
          loft(
            [
              plus(p, -Math.sin(a) * l * 0.5, -Math.cos(a) * l * 0.5, 0),
              p,
              plus(p, Math.sin(a) * l, Math.cos(a) * l, 0),
            ],
            {
              section: SECTION.blade,
              steps: 4,
              // Full width and thickness stop short of both ends, where 0.002 is left. That gives
              // points without triangles of no size.
              width: (t) => (t < 0.05 || t > 0.95 ? 0.002 : 0.04 * (1 - Math.abs(t - 0.35))),
              thick: (t) => (t < 0.05 || t > 0.95 ? 0.002 : 0.026),
            },
          ),
          'orbit',
          12,
        );
      }
      break;
    case 'disc': {
      const O = rig.at('orbit');
      fig.solid(c.trim, (s) => s.ring(plus(O, 0, 0.08, -0.2), 0.34, 0.014, 'orbit', { turn: [90, 0, 0] }), {
        cell: 0.0155,
        cover: false,
      });
      fig.solid(c.glow, (s) => s.ring(plus(O, 0, 0.08, -0.2), 0.27, 0.009, 'orbit', { turn: [90, 0, 0] }), {
        cell: 0.0125,
        cover: false,
      });
      for (let i = 0; i < 12; i++) {
        // Twelve rays, starting just outside the larger ring. Every third is long and glows, four
        // in all.
        const a = (i / 12) * Math.PI * 2,
          x = Math.sin(a),
          y = Math.cos(a),
          l = i % 3 ? 0.07 : 0.17;
        fig.mesh(
          i % 3 ? c.trim : c.glow,
          loft([plus(O, x * 0.35, 0.08 + y * 0.35, -0.2), plus(O, x * (0.35 + l), 0.08 + y * (0.35 + l), -0.2)], {
            section: SECTION.blade,
            steps: 1,
            width: (t) => 0.028 * (1.03 - t),
            thick: () => 0.01,
          }),
          'orbit',
        );
      }
      break;
    }
    case 'energy':
      for (const [d, n] of SIDES)
        for (let i = 0; i < 4; i++) {
          // Four rays per side, fanned from 49 degrees upwards to 46 downwards and shorter by 0.09
          // each time, from 0.62 to 0.35.
          const W = rig.at('wing' + n),
            a = 0.85 - i * 0.55,
            l = 0.62 - i * 0.09;
          fig.solid(
            c.metal,
            (s) => s.ball(plus(W, d * 0.04, 0.05 - i * 0.045, -0.02), [0.045, 0.026, 0.03], 'wing' + n),
            { cell: 0.0125, cover: false },
          );
          fig.mesh(
            c.glow,
            loft(
              [
                plus(W, d * 0.07, 0.05 - i * 0.045, -0.03),
                plus(W, d * (0.07 + Math.cos(a) * l * 0.5), 0.05 - i * 0.045 + Math.sin(a) * l * 0.5 + 0.03, -0.08),
                plus(W, d * (0.07 + Math.cos(a) * l), 0.05 - i * 0.045 + Math.sin(a) * l, -0.15),
              ],
              {
                section: SECTION.blade,
                steps: 6,
                width: (t) => 0.045 * Math.max(0.02, Math.sin((0.15 + t * 0.85) * Math.PI)),
                thick: () => 0.008,
              },
            ),
            'wing' + n,
          );
        }
      break;
    case 'banner':
      cloak(0.46, 0.08);
      for (const [d] of SIDES) {
        // The pole leans outwards by 0.05 over its height. The cloth shifts by y * 0.05 to stay
        // beside it, and the x * x term bends its free edge backwards.
        const p = plus(rig.at('cape1'), d * 0.15, 0, -0.03);
        fig.mesh(
          c.dark,
          loft([plus(p, 0, -0.25, 0), plus(p, d * 0.05, 0.62, -0.05)], { steps: 1, width: () => 0.01 }),
          'chest',
        );
        fig.mesh(
          c.second,
          move(
            plate(
              [
                [0, 0],
                [0.17, 0.02],
                [0.15, 0.2],
                [0.2, 0.4],
                [0, 0.4],
              ],
              0.01,
              0.002,
            ),
            (x, y, z) => plus(p, d * (x + 0.03 + y * 0.05), y + 0.2, z - 0.035 - x * x),
          ),
          'chest',
        );
      }
      break;
  }
}

/** Curved horn from a to c over b. */
function horn(fig: Figure, p: Paint, a: V3, b: V3, c: V3, w: number, more: V3[] = []): void {
  // The curve runs through a, b and c and then through `more`, so a caller can bend it on without
  // another function.
  fig.mesh(
    p,
    loft([a, b, c, ...more], {
      section: SECTION.round,
      steps: 18,
      // The width shrinks to a limit of 1.5 percent. The sine adds rings of 7 percent, about seven
      // of them along the length, as 44 is seven full turns.
      width: (t) => w * Math.max(0.015, (1 - t) ** 0.8) * (1 + 0.07 * Math.sin(t * 44)),
    }),
    'head',
    50,
  );
}

export function headgear(fig: Figure, rig: Rig, kind: Headgear, c: Cloth): void {
  // Places go through H, but radii do not, so they have to be multiplied by s to grow with the
  // head.
  const H = headPoint(rig),
    s = rig.build.head;
  switch (kind) {
    case 'horns':
      for (const [d] of SIDES)
        horn(fig, c.dark, H(d * 0.1, 0.36, 0.06), H(d * 0.2, 0.47, 0.06), H(d * 0.2, 0.62, -0.02), 0.046 * s, [
          H(d * 0.13, 0.7, -0.06),
        ]);
      break;
    case 'ram':
      // The extra points carry the curve down and then forward again beside the face, which closes
      // the curl.
      for (const [d] of SIDES)
        horn(fig, c.trim, H(d * 0.13, 0.33, 0.04), H(d * 0.27, 0.4, -0.04), H(d * 0.33, 0.24, -0.1), 0.058 * s, [
          H(d * 0.31, 0.11, 0.0),
          H(d * 0.29, 0.13, 0.1),
        ]);
      break;
    case 'antlers':
      for (const [d] of SIDES) {
        horn(fig, c.trim, H(d * 0.08, 0.39, 0.03), H(d * 0.17, 0.51, 0), H(d * 0.3, 0.6, -0.02), 0.03 * s, [
          H(d * 0.33, 0.72, 0),
        ]);
        // The side branches start close to points of the main beam. When that is bent differently,
        // these starts have to move along.
        horn(fig, c.trim, H(d * 0.17, 0.5, 0), H(d * 0.15, 0.6, 0.03), H(d * 0.17, 0.68, 0.05), 0.019 * s);
        horn(fig, c.trim, H(d * 0.27, 0.575, -0.02), H(d * 0.36, 0.57, 0.02), H(d * 0.42, 0.62, 0.04), 0.017 * s);
      }
      break;
    case 'halo':
      fig.solid(c.glow, (q) => q.ring(H(0, 0.53, -0.05), 0.17 * s, 0.0125, 'head', { turn: [14, 0, 0] }), {
        cell: 0.0125,
        cover: false,
      });
      break;
    case 'crown':
      fig.solid(
        c.trim,
        (q) => q.ring(H(0, 0.315, 0.0), 0.192 * s, 0.016, 'head', { squash: [1, 1.3, 1.03], turn: [-8, 0, 0] }),
        { cell: 0.0125 },
      );
      // Seven points, 24 degrees apart, over the front of the ring. The middle one is tallest with
      // 0.19, odd ones have 0.085, the others 0.13. For negative odd numbers the remainder is -1,
      // which also counts as true, so both sides match.
      for (let i = -3; i <= 3; i++) {
        const a = i * 0.42,
          x = Math.sin(a) * 0.195,
          z = Math.cos(a) * 0.2,
          l = i === 0 ? 0.19 : i % 2 ? 0.085 : 0.13;
        // The term z * 0.14 follows the tilt of the ring: 0.14 is the tangent of its 8 degrees.
        // Another turn needs another factor, or the points float off the ring or sink into it.
        fig.mesh(
          i % 2 ? c.gem : c.trim,
          loft(
            [
              H(x, 0.315 + z * 0.14, z),
              H(x * 1.1, 0.315 + z * 0.14 + l * 0.5, z * 1.08),
              H(x * 1.14, 0.315 + z * 0.14 + l, z * 1.1),
            ],
            {
              section: SECTION.blade,
              steps: 4,
              width: (t) => 0.034 * s * Math.max(0.02, Math.sin((0.3 + t * 0.7) * Math.PI)),
              thick: () => 0.013,
              face: [x, 0, z],
            },
          ),
          'head',
        );
      }
      break;
    case 'circlet':
      fig.solid(
        c.trim,
        (q) => q.ring(H(0, 0.285, 0.005), 0.196 * s, 0.011, 'head', { squash: [1, 1.2, 1.05], turn: [-10, 0, 0] }),
        { cell: 0.0115 },
      );
      fig.mesh(
        c.gem,
        move(
          plate(
            [
              [0, 0.055],
              [0.028, 0.01],
              [0, -0.05],
              [-0.028, 0.01],
            ],
            0.026,
            0.01,
          ),
          (x, y, z) => H(x, y + 0.318, z + 0.212),
        ),
        'head',
        12,
      );
      for (const [d] of SIDES)
        fig.mesh(
          c.trim,
          loft([H(d * 0.19, 0.3, 0.05), H(d * 0.235, 0.36, -0.03), H(d * 0.25, 0.46, -0.13)], {
            section: SECTION.lens,
            steps: 5,
            width: (t) => 0.035 * Math.max(0.03, 1 - t),
            thick: () => 0.009,
            face: [d, 0, 0.2],
          }),
          'head',
        );
      break;
    case 'goggles':
      fig.solid(
        c.dark,
        (q) => q.ring(H(0, 0.32, 0.0), 0.2 * s, 0.014, 'head', { squash: [1, 1.7, 1.02], turn: [-14, 0, 0] }),
        { cell: 0.012 },
      );
      // The glass lies about 0.02 in front of its frame and is smaller, so a rim remains around
      // it. Both need the same turn to stay parallel.
      for (const [d] of SIDES) {
        fig.solid(
          c.trim,
          (q) => q.disc(H(d * 0.062, 0.345, 0.185), 0.054 * s, 0.026, 0.01, 'head', { turn: [68, 0, -d * 14] }),
          { cell: 0.011 },
        );
        fig.solid(
          c.gem,
          (q) => q.disc(H(d * 0.066, 0.354, 0.206), 0.041 * s, 0.013, 0.008, 'head', { turn: [68, 0, -d * 14] }),
          { cell: 0.011, cover: false },
        );
      }
      break;
    case 'headset':
      for (const [d] of SIDES) {
        fig.solid(
          c.metal,
          (q) => q.disc(H(d * 0.202, 0.165, -0.005), 0.056 * s, 0.024, 0.012, 'head', { turn: [0, 0, 90] }),
          { cell: 0.0115 },
        );
        fig.solid(
          c.glow,
          (q) => q.disc(H(d * 0.224, 0.165, -0.005), 0.026 * s, 0.008, 0.004, 'head', { turn: [0, 0, 90] }),
          { cell: 0.01, cover: false },
        );
      }
      // The aerial stands on one side and the microphone arm on the other, which is why both are
      // outside the loop over the sides.
      fig.mesh(
        c.metal,
        loft([H(0.21, 0.19, -0.02), H(0.235, 0.33, -0.05), H(0.225, 0.5, -0.09)], {
          section: SECTION.blade,
          steps: 5,
          width: (t) => 0.03 * (1.05 - t),
          thick: () => 0.008,
        }),
        'head',
      );
      fig.mesh(
        c.dark,
        loft([H(-0.21, 0.13, 0.02), H(-0.19, 0.07, 0.13), H(-0.08, 0.04, 0.185)], { steps: 6, width: () => 0.007 }),
        'head',
      );
      break;
    case 'visor':
      fig.solid(
        c.metal,
        (q) => {
          for (const [d] of SIDES) q.box(H(d * 0.198, 0.18, 0.03), [0.02 * s, 0.045 * s, 0.06 * s], 0.012, 'head');
        },
        { cell: 0.0115 },
      );
      fig.solid(
        c.gem,
        (q) => {
          // A ball around the head, cut down to a strip between 0.115 and 0.225 in front of z =
          // 0.055, with room for the nose. Cover is off: the face lies inside the strip, and
          // Figure.join() would otherwise drop what is deeper than 0.012 in it.
          q.ball(H(0, 0.19, 0.0), [0.208 * s, 0.2 * s, 0.222 * s], 'head');
          q.slice(H(0, 0.225, 0), [0, 1, -0.1], 0.006);
          q.slice(H(0, 0.115, 0), [0, -1, 0], 0.006);
          q.slice(H(0, 0, 0.055), [0, 0, -1], 0.004);
          q.ball(H(0, 0.1, 0.24), [0.05 * s, 0.045 * s, 0.1 * s], 'head', { cut: true, k: 0.01 });
        },
        { cell: 0.0105, cover: false },
      );
      break;
    case 'mask':
      fig.solid(
        c.dark,
        (q) => {
          q.ball(H(0, 0.1, 0.03), [0.162 * s, 0.13 * s, 0.162 * s], 'head');
          // The box forms the front of the mask and is blended softly into the ball; the two cuts
          // then free the eyes and the back of the head.
          q.box(H(0, 0.07, 0.165), [0.045 * s, 0.04 * s, 0.035 * s], 0.02, 'head', { k: 0.03 });
          q.slice(H(0, 0.118, 0.1), [0, 1, 0.12], 0.008);
          q.slice(H(0, 0, -0.02), [0, 0, -1], 0.006);
        },
        { cell: 0.011 },
      );
      for (const [d] of SIDES)
        fig.solid(
          c.glow,
          (q) => q.disc(H(d * 0.068, 0.062, 0.176), 0.022 * s, 0.014, 0.005, 'head', { turn: [80, 0, -d * 30] }),
          { cell: 0.01, cover: false },
        );
      break;
    case 'hood':
      fig.solid(
        c.main,
        (q) => {
          q.ball(H(0, 0.22, -0.03), [0.232 * s, 0.245 * s, 0.235 * s], 'head');
          q.cone(H(0, 0.36, -0.1), H(0, 0.4, -0.27), 0.12 * s, 0.03 * s, 'head', { k: 0.08 });
          q.ball(H(0, -0.02, -0.03), [0.19 * s, 0.09 * s, 0.16 * s], 'neck', { k: 0.08 });
          // The first of these takes out the opening for the face, the second the hollow for the
          // head. The hollow is about 0.036 smaller in radius than the outer ball, which is the
          // thickness of the cloth.
          q.ball(H(0, 0.15, 0.17), [0.172 * s, 0.215 * s, 0.2 * s], 'head', { cut: true, k: 0.02 });
          q.ball(H(0, 0.17, -0.01), [0.196 * s, 0.21 * s, 0.2 * s], 'head', { cut: true, k: 0.01 });
        },
        { cell: 0.0125, cover: false },
      );
      // The rim starts and ends at the same point, so the loop is closed by its points, with
      // `closed` left off.
      fig.mesh(
        c.trim,
        loft(
          [
            H(0, 0.43, 0.09),
            H(0.14, 0.36, 0.105),
            H(0.19, 0.17, 0.105),
            H(0.14, -0.01, 0.11),
            H(0.0, -0.06, 0.115),
            H(-0.14, -0.01, 0.11),
            H(-0.19, 0.17, 0.105),
            H(-0.14, 0.36, 0.105),
            H(0, 0.43, 0.09),
          ],
          { section: SECTION.hexa, steps: 32, width: () => 0.0125, closed: false },
        ),
        'head',
        60,
      );
      break;
    case 'wizard':
      fig.solid(
        c.main,
        (q) => {
          q.disc(H(0, 0.325, -0.01), 0.33 * s, 0.015, 0.012, 'head', { turn: [-9, 0, 0] });
          // The lower cone ends where the upper one starts, at the same point and with the same
          // radius of 0.1, so the bent tip has no step.
          q.cone(H(0, 0.34, -0.01), H(0.01, 0.56, -0.06), 0.2 * s, 0.1 * s, 'head', { k: 0.04 });
          q.cone(H(0.01, 0.56, -0.06), H(0.07, 0.73, -0.19), 0.1 * s, 0.025 * s, 'head', { k: 0.03 });
          q.ball(H(0, 0.2, 0), [0.19 * s, 0.2 * s, 0.2 * s], 'head', { cut: true, k: 0.004 });
        },
        { cell: 0.015, cover: false },
      );
      fig.solid(
        c.trim,
        (q) => q.ring(H(0, 0.375, -0.012), 0.2 * s, 0.018, 'head', { turn: [-9, 0, 0], squash: [1, 1.5, 1] }),
        { cell: 0.0125 },
      );
      fig.solid(c.gem, (q) => q.ball(H(0, 0.405, 0.19), [0.03, 0.036, 0.02], 'head'), { cell: 0.01, cover: false });
      break;
    case 'helm':
    case 'crest':
      fig.solid(
        c.metal,
        (q) => {
          q.ball(H(0, 0.225, -0.01), [0.212 * s, 0.222 * s, 0.225 * s], 'head');
          q.ball(H(0, 0.1, 0.03), [0.175 * s, 0.13 * s, 0.175 * s], 'head', { k: 0.05 });
          q.slice(H(0, 0.0, 0), [0, -1, 0], 0.01);
          if (kind === 'crest') {
            // Works in head units: the place is taken off and the size divided out, so the opening
            // grows with the head. It is the part where all three terms are negative: from -0.015
            // to 0.235 in height, in front of 0.06, and 0.125 to each side, a little narrower
            // above 0.2.
            q.field(
              (x, y, z) => {
                const p = H(0, 0, 0);
                const u = (x - p[0]) / s,
                  v = (y - p[1]) / s;
                return Math.max(
                  Math.abs(u) - 0.125 + Math.max(0, v - 0.2) * 0.5,
                  Math.abs(v - 0.11) - 0.125,
                  0.06 - (z - p[2]) / s,
                );
              },
              'head',
              H(0, 0.1, 0.2),
              0.1,
              { cut: true, k: 0.012 },
            );
          } else {
            // Two slanted slits for the eyes and an upright one below. They are thin, which is why
            // this solid uses a small cell and a tight error.
            for (const [d] of SIDES)
              q.box(H(d * 0.08, 0.17, 0.22), [0.062 * s, 0.0165 * s, 0.07 * s], 0.008, 'head', {
                cut: true,
                k: 0.008,
                turn: [0, 0, d * 10],
              });
            q.box(H(0, 0.07, 0.22), [0.0085 * s, 0.09 * s, 0.05 * s], 0.004, 'head', { cut: true, k: 0.006 });
          }
        },
        { cell: 0.0105, error: 0.0008 },
      );
      // Light behind the slits. Its front reaches 0.2, just short of the helmet wall at about
      // 0.208, so it shows through the openings and nowhere else.
      if (kind === 'helm')
        fig.solid(c.glow, (q) => q.ball(H(0, 0.17, 0.02), [0.165 * s, 0.03 * s, 0.18 * s], 'head'), {
          cell: 0.012,
          cover: false,
        });
      fig.mesh(
        c.trim,
        loft([H(0, 0.29, 0.235), H(0, 0.44, 0.12), H(0, 0.475, -0.04), H(0, 0.36, -0.22), H(0, 0.2, -0.245)], {
          section: SECTION.sword,
          steps: 14,
          width: () => 0.016,
          thick: () => 0.02,
          // Turns with the ridge over the head: up and forward at the brow, backwards at the nape.
          // A fixed direction would twist the profile on the way.
          face: (t) => [0, Math.cos(t * 2.6 - 0.9), Math.sin(0.9 - t * 2.6)],
        }),
        'head',
      );
      for (const [d] of SIDES)
        fig.mesh(
          c.trim,
          loft([H(d * 0.2, 0.21, 0.04), H(d * 0.275, 0.31, -0.03), H(d * 0.29, 0.46, -0.12)], {
            section: SECTION.lens,
            steps: 6,
            width: (t) => 0.052 * s * Math.max(0.03, Math.sin((0.35 + t * 0.65) * Math.PI)),
            thick: () => 0.012,
            face: [d, 0, 0.3],
          }),
          'head',
        );
      // Six plumes from the front of the top round to the back. Each starts on the helmet, and its
      // outer points are set back by 0.04 and 0.13, so it trails behind.
      if (kind === 'crest')
        for (let i = 0; i < 6; i++) {
          const a = 0.5 - i * 0.42,
            y = Math.cos(a),
            z = Math.sin(a);
          fig.mesh(
            c.main,
            loft(
              [
                H(0, 0.24 + y * 0.21, z * 0.21),
                H(0, 0.26 + y * 0.3, z * 0.3 - 0.04),
                H(0, 0.26 + y * 0.37, z * 0.36 - 0.13),
              ],
              {
                section: SECTION.lens,
                steps: 5,
                width: (t) => 0.07 * Math.max(0.03, Math.sin((0.3 + t * 0.7) * Math.PI)),
                thick: (t) => 0.032 * (1.05 - t),
                face: [1, 0, 0],
              },
            ),
            'head',
          );
        }
      break;
  }
}

/** Gauntlets and greaves: rims and plates on forearms and shins, each a shell over the limb that wears it. */
export function guards(
  fig: Figure,
  rig: Rig,
  c: Cloth,
  heavy: boolean,
  worn: { arms: readonly Solid[]; legs: readonly Solid[] },
): void {
  const b = rig.build;
  // The index also picks from `worn`, so arms and legs have to be listed in the order of SIDES.
  for (const [i, [d, n]] of SIDES.entries()) {
    const F = rig.at('fore' + n),
      W = rig.at('hand' + n),
      K = rig.at('shin' + n),
      A = rig.at('foot' + n);
    const [arm, leg] = [together(worn.arms[i]!), together(worn.legs[i]!)];
    // The forearm lies at a slant, so the cuts go along its own direction. With one pointing to
    // the hand and one to the elbow, the part between 24 and 97 percent is left.
    const along: V3 = [W[0] - F[0], W[1] - F[1], W[2] - F[2]];
    const back: V3 = [-along[0], -along[1], -along[2]];
    fig.solid(
      c.metal,
      (s) => {
        shell(s, arm, heavy ? 0.017 : 0.01, 'fore' + n, lerp3(F, W, 0.62), 0.09 + 0.05 * b.arms);
        s.slice(lerp3(F, W, 0.24), back, 0.008);
        s.slice(lerp3(F, W, 0.97), along, 0.008);
      },
      { cell: 0.0125 },
    );
    fig.solid(
      c.trim,
      (s) => {
        // Half of a right angle, split evenly into sideways and up; it fits the 45 degrees by
        // which the disc is turned.
        const q = Math.SQRT1_2;
        s.disc(lerp3(F, W, 0.98), 0.052 * b.arms + (heavy ? 0.011 : 0.005), 0.013, 0.006, 'fore' + n, {
          turn: [0, 0, d * 45],
        });
        // The share of -0.25 lies beyond the elbow, on the far side from the hand, so the spike
        // points backwards.
        if (heavy)
          s.cone(
            plus(lerp3(F, W, 0.2), d * 0.05 * q, 0.05 * q, -0.02),
            plus(lerp3(F, W, -0.25), d * 0.1 * q, 0.09 * q, -0.05),
            0.034,
            0.008,
            'fore' + n,
          );
      },
      { cell: 0.0115 },
    );
    // knee caps: a piece of shell, a clear step above the trousers
    fig.solid(
      heavy ? c.trim : c.metal,
      (s) => {
        const r = 0.066 * b.legs;
        // A full ring around the knee first. The cuts leave its front part, with the upper and
        // lower rims slanted.
        s.cone(plus(K, 0, 0.05, 0), plus(K, 0, -0.045, 0), r + 0.021, r + 0.017, 'shin' + n);
        if (heavy) s.cone(plus(K, 0, 0.02, r + 0.005), plus(K, 0, 0.1, r + 0.05), 0.034, 0.008, 'shin' + n);
        s.slice(plus(K, 0, 0, r * 0.25), [0, 0, -1], 0.006);
        s.slice(plus(K, 0, 0.085, r), [0, 1, -0.5], 0.006);
        s.slice(plus(K, 0, -0.075, r), [0, -1, -0.5], 0.006);
      },
      { cell: 0.0125 },
    );
    // Just heavy gear covers the shin, from 12 to 80 percent of the way to the foot, so that knee
    // and ankle stay free.
    if (heavy)
      fig.solid(
        c.metal,
        (s) => {
          shell(s, leg, 0.014, 'shin' + n, lerp3(K, A, 0.5), 0.2);
          s.slice(lerp3(K, A, 0.12), [0, 1, 0], 0.006);
          s.slice(lerp3(K, A, 0.8), [0, -1, 0], 0.006);
        },
        { cell: 0.0135 },
      );
  }
}

export function tail(fig: Figure, rig: Rig, c: Cloth, tip: 'arrow' | 'blade'): void {
  const [a, b, d] = ['tail1', 'tail2', 'tail3'].map((n) => rig.at(n)) as [V3, V3, V3];
  const end = plus(d, 0, 0.15, -0.14);
  // Uses depth alone: t is 0 at tail1, 1 halfway back and 2 at tail3. This needs tail3 to lie
  // behind tail1; at the same depth it would divide by zero. Past tail3 the last bone keeps full
  // weight, so the end follows it stiffly.
  const w = (_x: number, _y: number, z: number): Map<string, number> => {
    const t = ((a[2] - z) / (a[2] - d[2])) * 2;
    return new Map([
      ['tail1', Math.max(0, 1 - t)],
      ['tail2', Math.max(0, 1 - Math.abs(t - 1))],
      ['tail3', Math.max(0, Math.min(1, t - 1))],
    ]);
  };
  fig.mesh(
    c.main,
    loft([plus(a, 0, 0, 0.04), b, d, end], { steps: 14, width: (t) => 0.036 * (1.1 - t * 0.8), face: [1, 0, 0] }),
    w,
    60,
  );
  // The flat tip is tilted to go on where the tail ends: its length runs up by 0.75 and back by
  // 0.65, and its thickness stands square to that. It hangs on tail3 like the end of the tail, so
  // the two do not come apart.
  fig.mesh(
    tip === 'arrow' ? c.dark : c.metal,
    move(
      plate(
        tip === 'arrow'
          ? [
              [0, 0.13],
              [0.075, -0.02],
              [0.02, 0.0],
              [0, -0.03],
              [-0.02, 0],
              [-0.075, -0.02],
            ]
          : [
              [0, 0.2],
              [0.045, 0.04],
              [0.02, -0.03],
              [-0.02, -0.03],
              [-0.045, 0.04],
            ],
        0.024,
        0.011,
      ),
      (x, y, z) => plus(end, x, y * 0.75 + z * 0.6, -y * 0.65 + z * 0.7),
    ),
    'tail3',
  );
}
