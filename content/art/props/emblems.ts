/** Orders and badges, upright, their faces towards +z; the middle at a height of one metre. */
import { move, plate } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf } from '../maps/scenery';
import { gem, put, rings } from './shapes';

type Outline = [number, number][];
/**
 * Scales about the origin, so a smaller copy stays centred within the larger one.
 */
const grown = (outline: Outline, k: number): Outline => outline.map(([x, y]) => [x * k, y * k]);

/** A shield with a point below, drawn from its upper middle to the right. */
const half: Outline = [
  [0, 0.86],
  [0.3, 0.8],
  [0.66, 0.86],
  [0.72, 0.4],
  [0.66, -0.06],
  [0.5, -0.46],
  [0.26, -0.8],
  [0, -1],
];
/**
 * The right half runs down and its mirror image runs back up. The first and last points lie on the
 * middle axis and are left out of the mirrored part, since they would otherwise appear twice: 8 +
 * 6 = 14 points.
 */
const SHIELD: Outline = [
  ...half,
  ...half
    .slice(1, -1)
    .reverse()
    .map(([x, y]): [number, number] => [-x, y]),
];

/**
 * Only the two colours are required; a part that is not set is simply not built. star and gem
 * share the middle of the shield, so a badge should carry one or the other.
 */
export interface Badge {
  metal: string;
  field: string;
  /** feathers to each side */
  wings?: number;
  blades?: boolean;
  laurels?: boolean;
  crown?: boolean;
  gem?: string;
  star?: boolean;
}

export function badge(s: Scenery, o: Badge): void {
  // Light and dark end of the metal both come from the one colour of the badge.
  const metal = { c: shadeOf(o.metal, 1.15), to: shadeOf(o.metal, 0.7), surface: 'metal' } as const;
  // Adds the height of one metre, so the shapes below can be given relative to the middle of the
  // shield.
  const at = (
    t: Parameters<typeof put>[0],
    x: number,
    y: number,
    z: number,
    turn: V3 = [0, 0, 0],
    size = 1,
  ): ReturnType<typeof put> => put(t, [x, 1 + y, z], turn, size);
  // feathers, the longest above, each row before the one behind it
  for (const side of [-1, 1]) {
    // The back row is long and in the metal of the badge; the front row is 0.72 as long, white and
    // matte, and leaves the tips behind it in sight.
    for (const [row, share, z, tone] of [
      [0, 1, -0.16, 0.86],
      [1, 0.72, -0.08, 1.05],
    ] as const) {
      const n = o.wings ?? 0;
      for (let i = 0; i < n; i++) {
        // Runs from 0 for the top feather to 1 for the lowest. The lower limit of 1 avoids 0 / 0
        // when there is a single feather.
        const t = i / Math.max(1, n - 1);
        // Three feathers in the back row get 1.25, 0.94 and 0.63.
        const long = (1.25 - t * 0.62) * share;
        const feather: Outline = [
          [0, -0.1],
          [long * 0.5, -0.13],
          [long * 0.88, -0.06],
          [long, 0.05],
          [long * 0.8, 0.11],
          [long * 0.3, 0.1],
          [0, 0.08],
        ];
        const c = shadeOf(row ? '#ffffff' : o.metal, tone - t * 0.12);
        // The outline is bent, so the left wing needs x mirrored as well as the turn reversed.
        // Going down, the feathers swing from 46 to -16 degrees, and each lies 0.012 behind the
        // one above so that their faces do not coincide.
        s.put(
          { c, to: shadeOf(c, 0.72), surface: row ? 'matte' : 'metal' },
          at(
            move(plate(feather, 0.06, 0.02), (x, y, zz) => [x * side, y, zz]),
            side * 0.5,
            0.34 - t * 0.62,
            z - i * 0.012,
            [0, 0, side * (46 - t * 62)],
          ),
          30,
        );
      }
    }
    // Each blade starts low on the side opposite to its lean, so the pair crosses behind the
    // shield.
    if (o.blades) {
      const blade: Outline = [
        [-0.07, 0],
        [-0.07, 1.7],
        [0, 1.95],
        [0.07, 1.7],
        [0.07, 0],
      ];
      s.put(
        { c: '#eaf2ff', to: '#8a9cc8', surface: 'metal' },
        at(plate(blade, 0.07, 0.03), side * -0.66, -0.9, -0.26, [0, 0, side * -38]),
        20,
      );
      // The guard takes the same turn as its blade and therefore stays square to it.
      s.put(
        metal,
        at(
          rings(8, [
            [0.26, -0.04],
            [0.26, 0.04],
          ]),
          side * -0.62,
          -0.86,
          -0.26,
          [0, 0, side * -38],
        ),
        20,
      );
    }
    if (o.laurels)
      for (let i = 0; i < 9; i++) {
        // From just beside the bottom, -88 degrees, up to 36 degrees on each side, outside the
        // shield at a radius of 1.04.
        const a = (-88 + i * 15.5) * (Math.PI / 180);
        const leaf: Outline = [
          [0, 0],
          [0.09, 0.14],
          [0, 0.34],
          [-0.09, 0.14],
        ];
        // Two leaves at each stop, splayed 34 degrees to either side of a direction that follows
        // the curve of the wreath.
        for (const d of [-1, 1])
          s.put(
            { c: '#ffd66a', to: '#d8802a', surface: 'metal' },
            at(plate(leaf, 0.04, 0.015), side * Math.cos(a) * 1.04, Math.sin(a) * 1.04, 0.02, [
              0,
              0,
              side * (i * 15.5 - 92 + d * 34),
            ]),
            20,
          );
      }
  }
  // Shield, dark inlay and field shrink from 1 to 0.85 to 0.8 while moving forward, so a border of
  // each stays visible round the next.
  s.put(metal, at(plate(SHIELD, 0.22, 0.07), 0, 0, 0));
  s.put({ c: shadeOf(o.metal, 0.5) }, at(plate(grown(SHIELD, 0.85), 0.1, 0.02), 0, 0, 0.08));
  s.put(
    { c: shadeOf(o.field, 1.35), to: shadeOf(o.field, 0.6) },
    at(plate(grown(SHIELD, 0.8), 0.14, 0.05), 0, 0, 0.09),
  );
  for (const [x, y] of [
    [0, 0.77],
    [0.6, 0.74],
    [-0.6, 0.74],
    [0, -0.86],
  ])
    s.put(
      metal,
      at(
        rings(8, [
          [0.07, 0],
          [0.05, 0.06],
        ]),
        x,
        y,
        0.11,
        [90, 0, 0],
      ),
      20,
    );
  if (o.star) {
    // Ten corners alternate between tips at 0.48 and notches at 0.2; corner 0 is a tip and points
    // straight up.
    const star: Outline = Array.from({ length: 10 }, (_, i) => {
      const r = i % 2 ? 0.2 : 0.48;
      return [Math.sin((i / 10) * 6.283) * r, Math.cos((i / 10) * 6.283) * r];
    });
    s.put({ c: '#fff0a8', to: '#ffa83a', surface: 'metal' }, at(plate(star, 0.16, 0.07), 0, 0, 0.22), 10);
  }
  // gem is called directly and not through at, so the metre is already part of this height. The
  // same goes for the jewel of the crown.
  if (o.gem) gem(s, [0, 0.98, 0.24], 0.7, o.gem, [90, 0, 0]);
  if (o.crown) {
    const crown: Outline = [
      [-0.42, 0],
      [-0.5, 0.42],
      [-0.24, 0.2],
      [0, 0.56],
      [0.24, 0.2],
      [0.5, 0.42],
      [0.42, 0],
    ];
    // The foot is at 1.88 in the scene and overlaps the upper edge of the shield.
    s.put({ c: '#ffe08a', to: '#f09a2a', surface: 'metal' }, at(plate(crown, 0.2, 0.05), 0, 0.88, 0.02), 20);
    gem(s, [0, 2.0, 0.14], 0.2, '#e8305a', [90, 0, 0]);
  }
}

/**
 * Here a star and a gem never meet in one badge, and badge1 is the bare shield.
 */
export const BADGES: Record<string, Badge> = {
  badge1: { metal: '#c8794a', field: '#7a4a3a' },
  badge2: { metal: '#b8c8e0', field: '#4a6aa8', star: true },
  badge3: { metal: '#ffc03a', field: '#c8482a', star: true, wings: 3 },
  badge4: { metal: '#d0e8f4', field: '#3a8ac8', star: true, wings: 5 },
  badge5: { metal: '#6ae0a8', field: '#1a8a6a', gem: '#18c878', blades: true, wings: 4 },
  badge6: { metal: '#b8a0ff', field: '#5a3ad0', gem: '#3a8cf8', wings: 6, laurels: true },
  badge7: { metal: '#ffc84a', field: '#c03a6a', gem: '#ffb02a', wings: 7, laurels: true, crown: true, blades: true },
};
