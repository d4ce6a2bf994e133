/**
 * Weapons. Each is built around the grip it is held by: the blade or barrel points forward (+z),
 * the upper edge is +y. `second` is where the other hand takes hold, seen from the grip.
 */

import { type LoftOptions, loft, move, plate, SECTION } from '../geo/loft';
import type { Tri } from '../geo/mesh';
import type { Solid, V3 } from '../geo/solid';
import type { Figure, Paint, SolidOptions } from './figure';
import type { Rig } from './rig';

/**
 * A new name here also needs an entry in GRIP, which the compiler demands, and a case in `weapon`,
 * which it does not: the switch has no default, so a forgotten kind would simply draw nothing
 * there.
 */
export type Weapon =
  | 'greatsword'
  | 'sword'
  | 'katana'
  | 'axe'
  | 'hammer'
  | 'spear'
  | 'scythe'
  | 'daggers'
  | 'claws'
  | 'rifle'
  | 'cannon'
  | 'pistols'
  | 'bow'
  | 'staff'
  | 'scepter'
  | 'orb'
  | 'shield'
  | 'mace'
  | 'fists'
  | 'none'
  | 'chart'
  | 'tray'
  | 'lamp';
/** How the figure stands and strikes with it. */
export type Grip = 'heavy' | 'single' | 'thrust' | 'dual' | 'aim' | 'hip' | 'draw' | 'cast' | 'guard' | 'fist';

/**
 * Colours from which `weapon` mixes its paints. `glow` serves twice, for the glowing parts and for
 * the gems.
 */
export interface Metals {
  blade: string;
  trim: string;
  grip: string;
  glow: string;
  main: string;
}

/**
 * The `second` points must lie on the drawn handle, as nothing links the two. The greatsword's
 * -0.15, for example, falls on its rod from -0.26 to 0.08; shortening that rod would leave the
 * other hand holding air.
 */
export const GRIP: Record<Weapon, { grip: Grip; second?: V3 }> = {
  greatsword: { grip: 'heavy', second: [0, 0, -0.15] },
  axe: { grip: 'heavy', second: [0, 0, -0.28] },
  hammer: { grip: 'heavy', second: [0, 0, -0.28] },
  scythe: { grip: 'heavy', second: [0, 0, -0.34] },
  spear: { grip: 'thrust', second: [0, 0, 0.3] },
  sword: { grip: 'single' },
  katana: { grip: 'heavy', second: [0, 0, -0.1] },
  daggers: { grip: 'dual' },
  claws: { grip: 'dual' },
  fists: { grip: 'fist' },
  none: { grip: 'cast' },
  chart: { grip: 'cast' },
  tray: { grip: 'cast' },
  lamp: { grip: 'cast' },
  rifle: { grip: 'aim', second: [0, 0.035, 0.27] },
  cannon: { grip: 'hip', second: [0, 0.11, 0.2] },
  pistols: { grip: 'dual' },
  bow: { grip: 'draw' },
  staff: { grip: 'cast' },
  scepter: { grip: 'cast' },
  orb: { grip: 'cast' },
  shield: { grip: 'guard' },
  mace: { grip: 'guard' },
};

/**
 * Adds the meshes and solids of one weapon to `fig`, bound to the bones that carry them. Shapes
 * are written in a plain frame around the grip and turned into the slanting rest pose by `hold`.
 * The switch draws what the hands hold; the shield on the left arm follows after it.
 */
export function weapon(fig: Figure, rig: Rig, kind: Weapon, m: Metals): void {
  const steel: Paint = { c: m.blade, surface: 'metal' };
  const trim: Paint = { c: m.trim, surface: 'metal' };
  const wrap: Paint = { c: m.grip };
  const main: Paint = { c: m.main, surface: 'metal' };
  const glow: Paint = { c: m.glow, surface: 'glow' };
  const gem: Paint = { c: m.glow, surface: 'gem' };

  // Gives the drawing tools for one hand. `put` and `line` take coordinates relative to the grip
  // and do both the shift and the roll themselves. Inside `solid`, points must go through `at`,
  // which only shifts, because the roll is applied there afterwards. Using `at` with `line` would
  // shift the shape twice.
  const hold = (
    side: 'L' | 'R',
  ): {
    at: (x: number, y: number, z: number) => V3;
    put: (p: Paint, t: Tri, sharp?: number) => void;
    line: (p: Paint, pts: V3[], o: LoftOptions, sharp?: number) => void;
    solid: (p: Paint, f: (s: Solid) => void, o?: SolidOptions) => void;
    bone: string;
  } => {
    const bone = 'grip' + side;
    const g = rig.at(bone);
    const at = (x: number, y: number, z: number): V3 => [g[0] + x, g[1] + y, g[2] + z];
    // the resting arm slants outwards by 45 degrees: roll the weapon along, so that it sits upright in a hanging hand
    const d = side === 'L' ? 1 : -1,
      q = Math.SQRT1_2;
    // Turns by 45 degrees around the z axis through the grip, the opposite way for each hand, then
    // shifts to the grip. On the left, local (0, -1) becomes (0.707, -0.707), the direction of the
    // resting arm. So local -y runs on past the hand and +y runs back towards the elbow, while z
    // stays forward.
    const roll = (t: Tri): Tri => move(t, (x, y, z) => [g[0] + (x - d * y) * q, g[1] + (d * x + y) * q, g[2] + z]);
    return {
      at,
      bone,
      put: (p, t, sharp = 30) => fig.mesh(p, roll(t), bone, sharp),
      // `face` comes before the spread, so a caller's own `face` wins over the default.
      line: (p, pts, o, sharp = 30) => fig.mesh(p, roll(loft(pts, { face: [1, 0, 0], ...o })), bone, sharp),
      // The roll has to follow `f`, since it must turn the shapes that `f` has just added. It uses
      // the same angle as `roll` above, which keeps solids and meshes of one weapon aligned.
      // Options given by the caller replace the defaults for `cell` and `cover`.
      solid: (p, f, o = {}) => {
        fig.solid(
          p,
          (s) => {
            f(s);
            s.roll(g[0], g[1], d * 45);
          },
          { cell: 0.012, cover: false, ...o },
        );
      },
    };
  };
  // Both hands are set up whatever the kind, so the rig must have both grip bones or the lookup
  // throws.
  const R = hold('R'),
    L = hold('L');
  const rod = (h: typeof R, p: Paint, z0: number, z1: number, r: number): void =>
    h.line(
      p,
      [
        [0, 0, z0],
        [0, 0, z1],
      ],
      { section: SECTION.round, steps: 1, width: () => r },
    );
  /** a straight or curved blade from z0 to z1, half width w */
  const blade = (
    h: typeof R,
    z0: number,
    z1: number,
    w: number,
    t: number,
    bend = 0,
    tip = 0.16,
    core = true,
  ): void => {
    const len = z1 - z0;
    // The bend grows with the square of the distance: the blade leaves the guard straight and has
    // its full offset at the tip.
    const pts: V3[] = [0, 0.25, 0.5, 0.75, 1].map((q) => [0, bend * q * q, z0 + len * q]);
    h.line(
      steel,
      pts,
      {
        section: SECTION.sword,
        steps: 12,
        // The last `tip` share narrows to a point, the rest has a slight waist. With the
        // greatsword's w of 0.088 and tip of 0.16, q = 0.92 gives 0.5 ** 0.8 = 0.57 and a half
        // width of about 0.05. The floor of 0.02 keeps the end from collapsing to zero width.
        width: (q) => w * (q > 1 - tip ? Math.max(0.02, (1 - q) / tip) ** 0.8 : 1 - 0.1 * Math.sin(q * 4)),
        // Thins in step with the width, from full thickness where the tip begins down to 30
        // percent at its end.
        thick: (q) => t * (q > 1 - tip ? 0.3 + (0.7 * (1 - q)) / tip : 1),
      },
      24,
    );
    // The glowing strip follows the same bend as the steel. It is a quarter thicker than the
    // blade, so that it shows on both faces instead of being buried inside.
    if (core)
      h.line(
        glow,
        [0.04, 0.4, 0.74].map((q): V3 => [0, bend * q * q, z0 + len * q]),
        { section: SECTION.blade, steps: 4, width: (q) => w * 0.2 * (1.02 - q), thick: () => t * 1.25 },
      );
  };
  // A crossbar along y whose ends reach forward by `sweep`. It is thickest in the middle, 0.03
  // against 0.014 at the ends, and the gem covers its centre.
  const guard = (h: typeof R, z: number, w: number, sweep: number): void => {
    h.line(
      trim,
      [
        [0, -w, z + sweep],
        [0, -w * 0.45, z + sweep * 0.1],
        [0, 0, z],
        [0, w * 0.45, z + sweep * 0.1],
        [0, w, z + sweep],
      ],
      { section: SECTION.hexa, steps: 8, width: (q) => 0.014 + 0.016 * (1 - Math.abs(q * 2 - 1)), face: [1, 0, 0] },
    );
    h.solid(gem, (s) => s.ball(h.at(0, 0, z + 0.004), [0.03, 0.024, 0.026], h.bone));
  };

  switch (kind) {
    case 'greatsword':
      rod(R, wrap, -0.26, 0.08, 0.017);
      R.solid(trim, (s) => s.ball(R.at(0, 0, -0.28), 0.034, R.bone));
      guard(R, 0.1, 0.16, 0.05);
      blade(R, 0.12, 1.12, 0.088, 0.019);
      // The outline is written as pairs of z and y. `move` swaps x and z, which lays the plate
      // along the blade with its thickness across. The axe's plates are turned the same way.
      R.put(
        steel,
        move(
          plate(
            [
              [0.12, -0.06],
              [0.2, -0.125],
              [0.3, -0.085],
              [0.3, 0.085],
              [0.2, 0.125],
              [0.12, 0.06],
            ],
            0.034,
            0.01,
          ),
          (x, y, z) => [z, y, x],
        ),
      );
      break;
    // Both get the same sword in the right hand; the shield itself is added after the switch.
    case 'sword':
    case 'shield':
      rod(R, wrap, -0.07, 0.06, 0.016);
      R.solid(trim, (s) => s.ball(R.at(0, 0, -0.085), 0.026, R.bone));
      guard(R, 0.07, 0.095, 0.035);
      blade(R, 0.08, 0.7, 0.05, 0.014);
      break;
    case 'katana':
      rod(R, wrap, -0.16, 0.06, 0.016);
      R.solid(trim, (s) => s.disc(R.at(0, 0, 0.065), 0.05, 0.01, 0.004, R.bone, { turn: [90, 0, 0] }));
      // The spine rises by 0.11 towards the tip. The section has a single point at one side and a
      // flat back at the other, giving one cutting edge instead of two.
      R.line(
        steel,
        [
          [0, 0, 0.07],
          [0, 0.012, 0.35],
          [0, 0.05, 0.66],
          [0, 0.11, 0.94],
        ],
        {
          section: [
            [-1, 0],
            [0.5, 1],
            [1, 0.6],
            [1, -0.6],
            [0.5, -1],
          ],
          steps: 12,
          // Full width up to 0.9, then a short straight taper: at t = 0.95 half of it is left,
          // 0.015. The floor of 0.05 avoids an end of no width.
          width: (t) => 0.03 * (t > 0.9 ? Math.max(0.05, (1 - t) * 10) : 1),
          thick: () => 0.01,
        },
        24,
      );
      // Runs 0.026 below the middle line of the steel for most of its length, close to the blade's
      // lower side with its half width of 0.03. If the curve above changes, these points must
      // follow.
      R.line(
        glow,
        [
          [0, -0.026, 0.1],
          [0, -0.014, 0.35],
          [0, 0.024, 0.66],
          [0, 0.092, 0.92],
        ],
        { section: SECTION.blade, steps: 10, width: (t) => 0.011 * (1.05 - t), thick: () => 0.006 },
      );
      break;
    case 'axe': {
      rod(R, wrap, -0.42, 0.62, 0.019);
      for (const z of [-0.42, 0.3, 0.62]) R.solid(trim, (s) => s.ball(R.at(0, 0, z), [0.03, 0.03, 0.026], R.bone));
      // Outline of the upper axe head as pairs of z and y. The lower head is derived from it, so a
      // change here alters both.
      const wing: [number, number][] = [
        [0.34, 0.02],
        [0.36, 0.13],
        [0.24, 0.27],
        [0.44, 0.3],
        [0.6, 0.27],
        [0.72, 0.19],
        [0.6, 0.12],
        [0.58, 0.02],
      ];
      R.put(
        steel,
        move(plate(wing, 0.045, 0.018), (x, y, z) => [z, y, x]),
      );
      // The lower head is the upper one mirrored, shrunk to 72 percent and set back a little at
      // its outer points: [0.44, 0.3] becomes [0.42, -0.216]. Mirroring turns the direction of the
      // outline round, and `reverse` restores it to that of the upper head.
      R.put(
        steel,
        move(
          plate(
            wing.map(([a, b]) => [a + (b > 0.1 ? -0.02 : 0), -b * 0.72] as [number, number]).reverse(),
            0.045,
            0.018,
          ),
          (x, y, z) => [z, y, x],
        ),
      );
      // Slightly thicker than the steel, 0.052 against 0.045, so the inlay stands out on both
      // faces of the upper head.
      R.put(
        glow,
        move(
          plate(
            [
              [0.4, 0.05],
              [0.4, 0.12],
              [0.48, 0.19],
              [0.55, 0.12],
              [0.54, 0.05],
            ],
            0.052,
            0.004,
          ),
          (x, y, z) => [z, y, x],
        ),
      );
      R.solid(trim, (s) => s.box(R.at(0, 0, 0.46), [0.034, 0.04, 0.13], 0.012, R.bone));
      break;
    }
    case 'hammer':
      rod(R, wrap, -0.42, 0.55, 0.02);
      R.solid(trim, (s) => s.ball(R.at(0, 0, -0.43), 0.034, R.bone));
      R.solid(main, (s) => {
        s.box(R.at(0, 0, 0.58), [0.1, 0.16, 0.1], 0.02, R.bone);
      });
      // `d` does two jobs: it picks the striking end along y for the steel and the glowing band,
      // and the side along x for the gem. The band is a little wider than the body, 0.106 against
      // 0.1, so it shows between body and steel.
      for (const d of [1, -1]) {
        R.solid(steel, (s) => {
          s.box(R.at(0, d * 0.185, 0.58), [0.122, 0.05, 0.122], 0.024, R.bone);
        });
        R.solid(glow, (s) => {
          s.box(R.at(0, d * 0.122, 0.58), [0.106, 0.011, 0.106], 0.004, R.bone);
        });
        R.solid(gem, (s) => {
          s.ball(R.at(d * 0.1, 0, 0.58), [0.02, 0.05, 0.05], R.bone);
        });
      }
      R.line(
        steel,
        [
          [0, 0, 0.66],
          [0, 0, 0.8],
        ],
        { section: SECTION.blade, steps: 2, width: (t) => 0.04 * (1.02 - t), thick: (t) => 0.04 * (1.02 - t) },
      );
      break;
    case 'mace':
      rod(R, wrap, -0.1, 0.34, 0.017);
      R.solid(trim, (s) => s.ball(R.at(0, 0, -0.11), 0.026, R.bone));
      R.solid(main, (s) => s.ball(R.at(0, 0, 0.42), 0.06, R.bone));
      // Six flanges, 60 degrees apart, standing around the head.
      for (let i = 0; i < 6; i++) {
        const a = (i / 6) * Math.PI * 2,
          c = Math.cos(a),
          q = Math.sin(a);
        R.line(
          steel,
          [
            [c * 0.03, q * 0.03, 0.33],
            [c * 0.115, q * 0.115, 0.43],
            [c * 0.02, q * 0.02, 0.54],
          ],
          {
            section: SECTION.blade,
            steps: 4,
            // The angle runs from 0.2 to 3.0 and so stays below pi: the width is positive
            // throughout, small at both ends and full near the middle.
            width: (t) => 0.05 * Math.sin(t * 2.8 + 0.2),
            // Each flange needs its own `face`, pointing along the circle. The default of [1, 0,
            // 0] would give all six the same facing instead of turning them with their angle.
            thick: () => 0.016,
            face: [-q, c, 0],
          },
        );
      }
      break;
    case 'spear':
      rod(R, wrap, -0.6, 0.72, 0.016);
      R.solid(trim, (s) => {
        s.ball(R.at(0, 0, 0.72), [0.03, 0.03, 0.05], R.bone);
        s.ball(R.at(0, 0, -0.6), [0.022, 0.022, 0.05], R.bone);
      });
      // A tip share of 0.8 makes nearly the whole head taper: narrowing starts at z = 0.816 of a
      // blade from 0.74 to 1.12.
      blade(R, 0.74, 1.12, 0.062, 0.016, 0, 0.8);
      for (const d of [1, -1])
        R.line(
          steel,
          [
            [0, d * 0.02, 0.72],
            [0, d * 0.11, 0.76],
            [0, d * 0.13, 0.9],
          ],
          { section: SECTION.blade, steps: 5, width: (t) => 0.026 * (1.02 - t), thick: () => 0.011 },
        );
      break;
    case 'scythe':
      // Drawn as a line of its own because `rod` makes only straight shafts, and this one sways
      // slightly.
      R.line(
        wrap,
        [
          [0, 0, -0.56],
          [0, 0.02, 0],
          [0, -0.015, 0.4],
          [0, 0.03, 0.74],
        ],
        { section: SECTION.round, steps: 8, width: () => 0.018 },
      );
      // The blade starts just above the end of the shaft, crosses it and hangs down along -y,
      // curling back towards the holder at the point.
      R.line(
        steel,
        [
          [0, 0.08, 0.7],
          [0, -0.12, 0.82],
          [0, -0.36, 0.8],
          [0, -0.6, 0.6],
        ],
        {
          section: [
            [-1, 0],
            [0.2, 1],
            [1, 0.5],
            [1, -0.5],
            [0.2, -1],
          ],
          steps: 14,
          // Starts at 0.08 and shrinks slowly at first, still about 0.053 halfway. The added 0.002
          // and the floor keep some width at the point.
          width: (t) => 0.078 * Math.max(0.02, (1 - t) ** 0.6) + 0.002,
          thick: (t) => 0.018 * (1.05 - t),
        },
        24,
      );
      // Its constant thickness of 0.021 exceeds the steel's greatest, 0.018 * 1.05 = 0.0189, so
      // the line stays visible along the blade.
      R.line(
        glow,
        [
          [0, 0.04, 0.735],
          [0, -0.13, 0.83],
          [0, -0.34, 0.815],
        ],
        { section: SECTION.blade, steps: 8, width: (t) => 0.013 * (1.1 - t), thick: () => 0.021 },
      );
      R.solid(gem, (s) => s.ball(R.at(0, 0.05, 0.74), 0.045, R.bone));
      R.line(
        steel,
        [
          [0, 0.08, 0.72],
          [0, 0.22, 0.68],
        ],
        { section: SECTION.blade, steps: 2, width: (t) => 0.04 * (1.02 - t), thick: () => 0.014 },
      );
      break;
    case 'daggers':
      // The same shapes serve both hands; each `h` brings its own grip, roll and bone.
      for (const h of [R, L]) {
        rod(h, wrap, -0.06, 0.05, 0.015);
        guard(h, 0.055, 0.055, 0.03);
        h.line(
          steel,
          [
            [0, 0, 0.06],
            [0, 0.02, 0.22],
            [0, -0.02, 0.42],
          ],
          {
            section: SECTION.sword,
            steps: 8,
            // The taper takes up the last 45 percent, longer than on the sword: at t = 0.775 the
            // width is down to 57 percent, about 0.024.
            width: (t) => 0.042 * (t > 0.55 ? Math.max(0.03, ((1 - t) / 0.45) ** 0.8) : 1),
            thick: (t) => 0.012 * (1.05 - t * 0.6),
          },
          24,
        );
        h.line(
          glow,
          [
            [0, 0.004, 0.08],
            [0, 0.016, 0.24],
          ],
          { section: SECTION.blade, steps: 1, width: (t) => 0.01 * (1.1 - t), thick: () => 0.015 },
        );
      }
      break;
    case 'claws':
      for (const h of [R, L]) {
        h.solid(main, (s) => s.box(h.at(0, 0.012, 0.02), [0.062, 0.05, 0.055], 0.02, h.bone));
        // The three claws fan out, since x is multiplied on the way: the outer ones go from 0.04
        // over 0.052 to 0.06. The middle one stays at 0 and is the glowing one.
        for (const x of [-0.04, 0, 0.04])
          h.line(
            x === 0 ? glow : steel,
            [
              [x, 0.02, 0.06],
              [x * 1.3, 0.045, 0.2],
              [x * 1.5, -0.01, 0.38],
            ],
            {
              section: SECTION.blade,
              steps: 6,
              width: (t) => 0.024 * Math.max(0.02, 1 - t),
              thick: (t) => 0.01 * (1.1 - t),
            },
          );
      }
      break;
    case 'none':
      break;
    case 'chart':
      // Paper and ribbon have fixed colours and ignore the palette; the end caps still take the
      // trim colour.
      rod(R, { c: '#ffeac8', to: '#e0b890' }, -0.2, 0.36, 0.046);
      for (const z of [-0.2, 0.36])
        R.solid(trim, (s) => s.disc(R.at(0, 0, z), 0.05, 0.012, 0.004, R.bone, { turn: [90, 0, 0] }));
      R.solid({ c: '#e0485a' }, (s) => s.ring(R.at(0, 0, 0.16), 0.048, 0.01, R.bone, { turn: [90, 0, 0] }));
      break;
    case 'tray':
      R.solid(steel, (s) => s.disc(R.at(0, 0, 0.05), 0.2, 0.012, 0.006, R.bone, { turn: [90, 0, 0] }));
      R.solid({ c: '#f0b060', to: '#b8683a' }, (s) => {
        // Three balls lie on the tray, and the one with x exactly 0 is stacked on top at 0.14. The
        // third has x = 0.01, which keeps it in the lower layer; rounding it to 0 would lift it.
        for (const [x, y] of [
          [0.09, 0.05],
          [-0.08, 0.07],
          [0.01, -0.1],
          [0, 0.02],
        ])
          s.ball(R.at(x, y, x ? 0.1 : 0.14), [0.07, 0.07, 0.052], R.bone, { k: 0.004 });
      });
      break;
    case 'lamp':
      for (const [z, r] of [
        [0.05, 0.09],
        [0.27, 0.09],
      ])
        R.solid(trim, (s) => s.disc(R.at(0, 0, z), r, 0.016, 0.006, R.bone, { turn: [90, 0, 0] }));
      R.solid(glow, (s) => s.cone(R.at(0, 0, 0.09), R.at(0, 0, 0.23), 0.06, 0.066, R.bone));
      R.solid(trim, (s) => s.cone(R.at(0, 0, 0.28), R.at(0, 0, 0.36), 0.075, 0.016, R.bone));
      // Four posts around the light, running from the lower disc at z = 0.05 to the upper one at
      // 0.27. Moving a disc means moving these ends too.
      for (const [x, y] of [
        [0.075, 0],
        [-0.075, 0],
        [0, 0.075],
        [0, -0.075],
      ])
        R.solid(trim, (s) => s.cone(R.at(x, y, 0.05), R.at(x, y, 0.27), 0.01, 0.01, R.bone));
      break;
    case 'fists':
      // `d` only chooses which forearm bone the cuff is tied to.
      for (const [h, d] of [
        [R, -1],
        [L, 1],
      ] as const) {
        h.solid(
          main,
          (s) => {
            s.box(h.at(0, 0.01, 0), [0.09, 0.085, 0.1], 0.035, h.bone);
            // The cuff lies on the elbow side of the grip and is bound to the forearm, while the
            // glove moves with the grip bone. Bound to the grip as well, it would swing away from
            // the arm whenever the wrist bends.
            s.cone(h.at(0, 0.07, 0), h.at(0, 0.2, 0), 0.088, 0.07, 'fore' + (d > 0 ? 'L' : 'R'), { k: 0.02 });
          },
          { cover: true },
        );
        h.solid(steel, (s) => {
          // The knuckles sit at negative y, the side away from the forearm, which is the front of
          // a punch.
          for (const z of [-0.058, 0, 0.058]) s.box(h.at(0, -0.078, z), [0.05, 0.03, 0.024], 0.01, h.bone);
        });
        h.solid(glow, (s) => s.ring(h.at(0, 0.09, 0), 0.09, 0.01, h.bone));
      }
      break;
    case 'rifle':
      R.solid(main, (s) => {
        s.box(R.at(0, 0.055, 0.07), [0.03, 0.046, 0.17], 0.012, R.bone);
        s.box(R.at(0, 0.045, -0.2), [0.024, 0.05, 0.1], 0.014, R.bone, { k: 0.02 });
        s.box(R.at(0, -0.03, -0.005), [0.018, 0.06, 0.026], 0.01, R.bone, { turn: [-16, 0, 0] });
      });
      R.solid(steel, (s) => {
        // The barrel carries the supporting hand: `second` in GRIP is at z = 0.27 and y = 0.035,
        // towards its underside. Change both together.
        s.box(R.at(0, 0.066, 0.36), [0.025, 0.032, 0.16], 0.01, R.bone);
        s.disc(R.at(0, 0.066, 0.56), 0.027, 0.055, 0.006, R.bone, { turn: [90, 0, 0] });
        s.box(R.at(0, 0.12, 0.1), [0.014, 0.018, 0.09], 0.006, R.bone);
      });
      R.solid(glow, (s) => {
        s.box(R.at(0, 0.066, 0.3), [0.028, 0.008, 0.12], 0.003, R.bone);
        s.ring(R.at(0, 0.066, 0.6), 0.026, 0.007, R.bone, { turn: [90, 0, 0] });
        s.ball(R.at(0, 0.12, 0.195), 0.015, R.bone);
      });
      R.solid(wrap, (s) => s.box(R.at(0, -0.02, 0.12), [0.02, 0.06, 0.034], 0.01, R.bone, { turn: [10, 0, 0] }));
      break;
    case 'cannon':
      R.solid(main, (s) => {
        s.disc(R.at(0, 0.1, 0.1), 0.085, 0.2, 0.03, R.bone, { turn: [90, 0, 0] });
        s.box(R.at(0, 0.16, 0.02), [0.05, 0.05, 0.13], 0.02, R.bone, { k: 0.01 });
        s.box(R.at(0, 0.0, 0.0), [0.022, 0.06, 0.03], 0.012, R.bone);
      });
      R.solid(steel, (s) => {
        s.disc(R.at(0, 0.1, 0.4), 0.066, 0.14, 0.012, R.bone, { turn: [90, 0, 0] });
        s.disc(R.at(0, 0.1, 0.54), 0.092, 0.04, 0.014, R.bone, { turn: [90, 0, 0] });
        // `cut` makes this disc take material away, hollowing the muzzle instead of adding to it.
        s.disc(R.at(0, 0.1, 0.58), 0.055, 0.05, 0.004, R.bone, { turn: [90, 0, 0], cut: true, k: 0.004 });
      });
      R.solid(glow, (s) => {
        // With a radius of 0.054 this fits just inside the bore of 0.055. It is a solid of its
        // own, so the cut above does not remove it.
        s.disc(R.at(0, 0.1, 0.553), 0.054, 0.01, 0.003, R.bone, { turn: [90, 0, 0] });
        s.ring(R.at(0, 0.1, 0.27), 0.08, 0.011, R.bone, { turn: [90, 0, 0] });
        s.ring(R.at(0, 0.1, -0.08), 0.08, 0.01, R.bone, { turn: [90, 0, 0] });
      });
      break;
    case 'pistols':
      for (const h of [R, L]) {
        h.solid(main, (s) => {
          s.box(h.at(0, 0.05, 0.07), [0.024, 0.032, 0.11], 0.01, h.bone);
          s.box(h.at(0, -0.02, -0.01), [0.018, 0.05, 0.024], 0.01, h.bone, { turn: [-14, 0, 0] });
        });
        h.solid(steel, (s) => {
          s.box(h.at(0, 0.056, 0.2), [0.018, 0.022, 0.07], 0.006, h.bone);
          s.box(h.at(0, 0.088, 0.06), [0.009, 0.012, 0.09], 0.004, h.bone);
        });
        h.solid(glow, (s) => {
          // A touch wider than the body, 0.027 against 0.024, so the glow shows on both sides.
          s.box(h.at(0, 0.05, 0.08), [0.027, 0.008, 0.07], 0.003, h.bone);
          s.ball(h.at(0, 0.056, 0.27), 0.013, h.bone);
        });
      }
      break;
    case 'bow':
      // held in the left hand, arms of the bow up and down
      L.solid(trim, (s) => s.box(L.at(0, 0, 0.0), [0.02, 0.075, 0.024], 0.012, L.bone));
      // One pass for each half of the bow, mirrored in y.
      for (const d of [1, -1]) {
        L.line(
          main,
          [
            [0, d * 0.05, 0.01],
            [0, d * 0.2, 0.1],
            [0, d * 0.42, 0.05],
            [0, d * 0.6, -0.1],
          ],
          { section: SECTION.sword, steps: 10, width: (t) => 0.038 * (1.08 - t), thick: (t) => 0.02 * (1.2 - t) },
        );
        L.line(
          steel,
          [
            [0, d * 0.2, 0.11],
            [0, d * 0.36, 0.15],
            [0, d * 0.5, 0.1],
          ],
          { section: SECTION.blade, steps: 6, width: (t) => 0.03 * Math.max(0.02, 1 - t), thick: () => 0.009 },
        );
        // Half of the string, from the end of the limb to a point behind the grip where the two
        // halves meet. The first point must equal the last point of the limb, or the string hangs
        // loose.
        L.line(
          glow,
          [
            [0, d * 0.6, -0.1],
            [0, 0, -0.14],
          ],
          { section: SECTION.blade, steps: 1, width: () => 0.004, thick: () => 0.004 },
        );
        L.solid(gem, (s) => s.ball(L.at(0, d * 0.1, 0.05), 0.024, L.bone));
      }
      break;
    case 'staff':
      rod(R, wrap, -0.55, 0.62, 0.015);
      R.solid(trim, (s) => {
        s.ball(R.at(0, 0, -0.56), [0.022, 0.022, 0.04], R.bone);
        s.ball(R.at(0, 0, 0.6), [0.03, 0.03, 0.04], R.bone);
      });
      // Three prongs, 120 degrees apart, swell out to a radius of 0.1 and close again to 0.03
      // above the crystal's base, forming a cage around it.
      for (let i = 0; i < 3; i++) {
        const a = (i / 3) * Math.PI * 2 + 0.5,
          c = Math.cos(a),
          q = Math.sin(a);
        R.line(
          trim,
          [
            [c * 0.015, q * 0.015, 0.6],
            [c * 0.1, q * 0.1, 0.69],
            [c * 0.09, q * 0.09, 0.82],
            [c * 0.03, q * 0.03, 0.9],
          ],
          {
            section: SECTION.blade,
            steps: 9,
            width: (t) => 0.02 * (1.05 - t),
            thick: (t) => 0.014 * (1.05 - t),
            face: [c, q, 0],
          },
        );
      }
      R.line(
        gem,
        [
          [0, 0, 0.66],
          [0, 0, 0.75],
          [0, 0, 0.9],
        ],
        {
          section: SECTION.hexa,
          steps: 3,
          // Steps instead of a smooth curve give the crystal its cut look: nearly a point at
          // either end, 0.052 in the lower half and 0.0416 in the upper. `thick` repeats the same
          // steps to keep it even all round, so change the two together.
          width: (t) => (t < 0.1 ? 0.006 : t > 0.9 ? 0.003 : 0.052 * (t < 0.5 ? 1 : 0.8)),
          thick: (t) => (t < 0.1 ? 0.006 : t > 0.9 ? 0.003 : 0.052 * (t < 0.5 ? 1 : 0.8)),
        },
        10,
      );
      break;
    case 'scepter':
      rod(R, trim, -0.4, 0.5, 0.014);
      R.solid(
        trim,
        (s) => {
          // The turn stands the ring upright in the plane of y and z, where the rays below start
          // from its radius of 0.15.
          s.ring(R.at(0, 0, 0.68), 0.15, 0.016, R.bone, { turn: [0, 0, 90] });
          s.ball(R.at(0, 0, 0.5), [0.03, 0.03, 0.04], R.bone);
        },
        { cell: 0.011 },
      );
      R.solid(gem, (s) => s.ball(R.at(0, 0, 0.68), 0.06, R.bone));
      for (let i = 0; i < 7; i++) {
        // Seven rays spread from -2 to 2 radians, which leaves a gap on the side of the shaft. The
        // middle one, i = 3, has angle 0 and points straight ahead. Odd rays are the long ones, so
        // the middle ray reaches z = 0.68 + 0.27 = 0.95.
        const a = ((i - 3) / 3) * 2.0,
          c = Math.sin(a),
          q = Math.cos(a);
        R.line(
          trim,
          [
            [0, c * 0.15, 0.68 + q * 0.15],
            [0, c * (i % 2 ? 0.27 : 0.22), 0.68 + q * (i % 2 ? 0.27 : 0.22)],
          ],
          { section: SECTION.blade, steps: 1, width: (t) => 0.024 * (1.02 - t), thick: (t) => 0.012 * (1.02 - t) },
        );
      }
      break;
    case 'orb':
      R.solid(gem, (s) => s.ball(R.at(0.0, 0.02, 0.16), 0.082, R.bone));
      R.solid(
        trim,
        (s) => {
          // Two thin rings, tilted differently and both wider than the ball of 0.082, circle it
          // without touching. The `cell` below is finer than the default of `hold`, to suit their
          // thinness.
          s.ring(R.at(0, 0.02, 0.16), 0.125, 0.009, R.bone, { turn: [25, 0, 20] });
          s.ring(R.at(0, 0.02, 0.16), 0.145, 0.008, R.bone, { turn: [100, 0, 30] });
        },
        { cell: 0.01 },
      );
      break;
  }
  // Comes on top of what the switch drew for the right hand. It is placed from the arm bones and
  // not from the left grip, so the tools of `hold` do not apply.
  if (kind === 'shield' || kind === 'mace') {
    // carried outside the left forearm
    const W = rig.at('handL'),
      F = rig.at('foreL');
    const q = Math.SQRT1_2;
    // Starts halfway between elbow and wrist and moves out at right angles to the resting arm.
    // Thicker arms push it further: an `arms` of 1.18 gives 0.06 + 0.059 = 0.119, or 0.084 on each
    // axis.
    const mid: V3 = [
      (W[0] + F[0]) / 2 + (0.06 + 0.05 * rig.build.arms) * q,
      (W[1] + F[1]) / 2 + (0.06 + 0.05 * rig.build.arms) * q,
      0,
    ];
    // Maps shield coordinates to the figure: x runs forward, y up the arm towards the elbow, z
    // outwards from it. The 45 degree slant is already included, so nothing here is rolled again.
    const face = (x: number, y: number, z: number): V3 => [mid[0] + (z - y) * q, mid[1] + (z + y) * q, mid[2] + x];
    const out: [number, number][] =
      kind === 'shield'
        ? [
            [0, 0.34],
            [0.17, 0.27],
            [0.25, 0.3],
            [0.24, 0.02],
            [0.15, -0.2],
            [0, -0.36],
            [-0.15, -0.2],
            [-0.24, 0.02],
            [-0.25, 0.3],
            [-0.17, 0.27],
          ]
        : Array.from(
            { length: 12 },
            (_, i) =>
              [Math.sin((i / 12) * Math.PI * 2) * 0.27, Math.cos((i / 12) * Math.PI * 2) * 0.27] as [number, number],
          );
    // Sets a flat plate at height `h` and bends it back towards the arm, more so further from the
    // centre: at a distance of 0.27 the drop is 0.75 * 0.0729 = 0.055. Using one curve for the
    // layers keeps them parallel.
    const dome = (t: Tri, h: number): Tri => move(t, (x, y, z) => face(x, y, z + h - (x * x + y * y) * 0.75));
    // Shrinks the outline towards its centre. At 0.86 the main plate leaves the trim visible as a
    // rim.
    const part = (k: number): [number, number][] => out.map(([x, y]) => [x * k, y * k]);
    const bone = 'foreL';
    // The layers rise from rim to main plate to emblem, at 0.02, 0.036 and 0.06, so that each
    // shows above the one before. They hang on the forearm bone and keep still when the wrist
    // turns.
    fig.mesh(trim, dome(plate(part(1), 0.035, 0.012), 0.02), bone);
    fig.mesh(main, dome(plate(part(0.86), 0.04, 0.01), 0.036), bone);
    fig.mesh(
      steel,
      dome(
        plate(
          [
            [0, 0.24],
            [0.05, 0.05],
            [0.17, 0],
            [0.05, -0.05],
            [0, -0.27],
            [-0.05, -0.05],
            [-0.17, 0],
            [-0.05, 0.05],
          ],
          0.03,
          0.012,
        ),
        0.06,
      ),
      bone,
    );
    // Needs no `dome`, because the bend is zero at the centre. `cell` and `cover` are spelled out,
    // as the defaults of `hold` do not reach this direct call.
    fig.solid(gem, (s) => s.ball(face(0, 0, 0.075), [0.05, 0.05, 0.05], bone), { cell: 0.012, cover: false });
  }
}
