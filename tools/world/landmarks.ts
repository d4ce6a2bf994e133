/** The one great thing that stands over the way of a chapter. What hangs over it stays higher than the camera walks. */
import { loft, plate, SECTION } from '../../content/art/geo/loft';
import type { Tri } from '../../content/art/geo/mesh';
import type { V3 } from '../../content/art/geo/solid';
import { CHAPTERS } from '../../content/art/maps/chapters';
import type { Ground } from '../../content/art/maps/grounds';
import { shadeOf, slab } from '../../content/art/maps/scenery';
import type { SHAPES } from '../../content/art/maps/shapes';
import { hoop, put, rings } from '../../content/art/props/shapes';
import { type Colours, coloursOf } from './gates';
import { EYES, joinedMesh, type Piece, rgb } from './paintedMesh';

/**
 * A new key in SHAPES widens this union, and LANDMARKS then fails to compile until it gets a
 * builder of the same name.
 */
export type Landmark = Exclude<keyof typeof SHAPES, 'gate'>;

/** Scene of the first chapter; the others follow. */
const FIRST_CHAPTER = 111;

/** They were built too large: on a phone only what is lower than ten metres is seen from afar. */
const SIZE = 0.82;

/**
 * Angles in this code are radians for sine and cosine, while put takes its turns in degrees, so
 * the builders convert with angle / TURN * 360.
 */
const TURN = Math.PI * 2;
/**
 * A builder multiplies x by this sign to mirror a part over the middle of the way. A lean about z
 * needs the sign too, or both halves would tilt the same way.
 */
const SIDES = [-1, 1] as const;

/**
 * The last number given to slab follows the thinnest half, so that thin parts aren't eaten up by
 * it: halves of 0.03 give 0.012, while anything from 0.15 upwards stays at 0.06. Sizes are halves,
 * so a half of 0.6 stands 1.2 high.
 */
const box = (at: V3, half: V3, turn: V3 = [0, 0, 0]): Tri =>
  put(slab([0, 0, 0], half, Math.min(0.06, Math.min(...half) * 0.4)), at, turn);
/** A lamp, a cloud or a crown, flatter or taller by `tall`. */
function ball(at: V3, r: number, tall = 1): Tri {
  // Small balls get by with fewer rows, which saves triangles on lamps. A radius of exactly 1
  // still counts as small.
  const rows = r > 1 ? 5 : 3;
  const profile = Array.from({ length: rows }, (_, i): [number, number] => {
    // The half step keeps the rows off the poles: three rows lie at -60, 0 and 60 degrees, five at
    // -72, -36, 0, 36 and 72. No row therefore shrinks to a single point.
    const angle = ((i + 0.5) / rows - 0.5) * Math.PI;
    // Distance from the axis first, then height, from bottom to top. A lamp of radius 0.32 gives
    // 0.16 at -0.28, 0.32 at 0 and 0.16 at 0.28, so it ends a little short of its full radius
    // above and below.
    return [Math.cos(angle) * r, Math.sin(angle) * r * tall];
  });
  return put(rings(r > 1 ? 9 : 6, profile), at);
}
/** The same, rough; always the same roughness. */
function rock(at: V3, r: number, tall = 0.8): Tri {
  // The seed starts anew in each call, so the mesh comes out the same in every build, and two
  // rocks differ just by radius, height and place.
  let seed = 7;
  const random = (): number => {
    // From 7 the seed goes to 117649 and then to 1977326743. The modulus is prime, so a start
    // between 1 and the modulus never falls to 0, where it would stick. The products stay far
    // below 2 ** 53 and are therefore exact.
    seed = (seed * 16807) % 2147483647;
    // Strictly between 0 and 1; the first two values are about 0.00005 and 0.92.
    return seed / 2147483647;
  };
  // Distance from the axis and height for a rock of radius 1, from bottom to top. It reaches down
  // to -1 but up to just 0.86, and is widest a little below the middle, so that it seems to hang.
  const profile: [number, number][] = [
    [0.1, -1],
    [0.62, -0.62],
    [1, -0.05],
    [0.86, 0.5],
    [0.3, 0.86],
  ];
  // Only the height takes `tall`, so flattening a rock doesn't make it narrower. With a radius of
  // 2 and 0.8 the second row becomes 1.24 at -0.992.
  const scaled = profile.map(([far, up]): [number, number] => [far * r, up * r * tall]);
  return put(rings(8, scaled, 0.28, random), at);
}
/** A spike of crystal. */
const spike = (at: V3, r: number, tall: number, turn: V3): Tri =>
  put(
    rings(6, [
      [r * 0.8, 0],
      [r, tall * 0.62],
      [0.02, tall],
    ]),
    at,
    turn,
  );

/** The same colour where more of a crystal lies behind it. */
const deepOf = (colour: string, depth: number): string =>
  `#${rgb(colour)
    .map((part) =>
      Math.round(part ** depth * 255)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;

/**
 * Each builder lists its pieces in lengths before SIZE: x runs across the way, y upwards and z
 * along it. What is written at a height of 12 ends near 9.84, so judge clearance over the way
 * after shrinking. Colours taken from the argument change with the ground, while those written out
 * stay the same everywhere.
 */
const LANDMARKS: Record<Landmark, (colours: Colours) => Piece[]> = {
  /** A ship under full sail crosses the way. */
  ship: ({ post, beam, light }) => [
    {
      shape: loft(
        [
          [8.6, 12, 2],
          [4, 11.2, 1],
          [-3, 11.1, -1],
          [-9, 12.4, -3],
        ],
        { section: SECTION.hexa, steps: 7, width: (t) => 0.2 + Math.sin(t * Math.PI) ** 0.6, face: [0, 1, 0] },
      ),
      colour: post,
    },
    { shape: box([-0.4, 12, -0.2], [7.8, 0.12, 0.9], [0, 14, 1]), colour: beam },
    { shape: box([5.4, 12.6, 1.2], [1.7, 0.6, 0.8], [0, 14, 3]), colour: shadeOf(post, 1.2) },
    ...[4.3, 5.4, 6.5].map((x) => ({
      shape: box([x, 12.7, 0.62 - (x - 5.4) * 0.2], [0.26, 0.24, 0.3], [0, 14, 0]),
      colour: light,
      surface: 'glow' as const,
    })),
    ...[
      [1.2, 2.7],
      [-3.6, 2.1],
    ].map(([x, wide]) => ({
      shape: plate(
        [
          [x! - wide!, 12.6],
          [x! + wide!, 12.6],
          [x! + wide! * 0.4, 16],
          [x! - wide! * 0.4, 16],
        ],
        0.1,
      ),
      colour: '#f4e8d4',
    })),
    ...[-5, -1.5, 2, 5].map((x) => ({ shape: ball([x, 10, x * 0.2], 0.32), colour: light, surface: 'glow' as const })),
  ],
  /** Rocks that never fell, with crystals in them. */
  boulder: ({ post, beam, light }) => [
    { shape: rock([5.6, 9.2, 0], 3.1), colour: post },
    { shape: rock([-6.2, 9.8, 2], 3.5), colour: beam },
    { shape: rock([-0.6, 12, 4], 2), colour: shadeOf(post, 0.85) },
    { shape: rock([8.6, 5, 3], 1.3), colour: beam },
    { shape: rock([-9.4, 5.6, -1], 1.5), colour: post },
    ...(
      [
        [4.6, 7.4, -1.8, 150],
        [6.6, 7.8, -1.6, 200],
        [-5.4, 7.8, 0, 165],
        [-7.4, 8.2, 0.2, 205],
        [-0.8, 11, 2.6, 180],
      ] as const
    ).map(([x, y, z, turn]) => ({
      shape: spike([x, y, z], 0.34, 1.7, [0, 0, turn]),
      colour: light,
      surface: 'glow' as const,
    })),
  ],
  /** The way leads through a wheel of a great machine. */
  wheel: ({ post, beam, light }) => [
    { shape: put(hoop(28, 10.6, 8.9, 1.6), [0, 1.6, 0.8], [-90, 0, 0]), colour: beam, surface: 'metal' },
    { shape: put(hoop(28, 9.3, 8.7, 1.9), [0, 1.6, 0.95], [-90, 0, 0]), colour: post, surface: 'metal' },
    ...Array.from({ length: 11 }, (_, i): Piece => {
      // Eleven of 22 places round the wheel, so the cogs cover just the upper half, from about 8
      // to 172 degrees. The half step leaves both ends clear of the horizontal.
      const angle = ((i + 0.5) / 22) * TURN;
      // The height of 1.6 is the centre of both hoops as well; move them together. The middle cog,
      // at 90 degrees, stands at [0, 12.6, 0].
      const at: V3 = [Math.cos(angle) * 11, 1.6 + Math.sin(angle) * 11, 0];
      // Turning the box by its own angle keeps its longer side pointing away from the hub. That
      // side reaches from 10.2 to 11.8, so each cog is rooted in the rim of radius 10.6.
      return { shape: box(at, [0.8, 0.62, 0.6], [0, 0, (angle / TURN) * 360]), colour: post, surface: 'metal' };
    }),
    ...Array.from({ length: 7 }, (_, i): Piece => {
      // Seven of 14 places, again the upper half alone, from about 13 to 167 degrees.
      const angle = ((i + 0.5) / 14) * TURN;
      // A radius of 9.9 lies between the 8.9 and 10.6 of the larger hoop, so the lamps sit on its
      // face.
      const at: V3 = [Math.cos(angle) * 9.9, 1.6 + Math.sin(angle) * 9.9, -0.85];
      return { shape: ball(at, 0.26), colour: light, surface: 'glow' };
    }),
  ],
  /** A moon that came down to rest over the way. */
  moon: ({ light }) => {
    // Fifteen points along a circle whose centre lies at the height `up`, with angles in degrees.
    // When `from` is the larger one the points run backwards, which the inner edge needs.
    const arc = (r: number, up: number, from: number, to: number): [number, number][] =>
      Array.from({ length: 15 }, (_, i) => {
        // Fourteen steps between fifteen points, so both ends are met exactly. From -12 to 192 the
        // eighth point is at 90 degrees, the top.
        const angle = ((from + ((to - from) * i) / 14) / 360) * TURN;
        return [Math.cos(angle) * r, up + Math.sin(angle) * r];
      });
    // The outer arc runs from right to left and the inner one back again, so the outline closes
    // without crossing itself. Their tops are at 12 and 9.8, which makes the moon 2.2 thick there;
    // it narrows to about 1 at its ends.
    return [
      { shape: plate([...arc(9.6, 2.4, -12, 192), ...arc(8.6, 1.2, 188, -8)], 1.1, 0.3), colour: '#fff0c8' },
      ...(
        [
          [3.4, 10.2, 0.5],
          [-2.2, 10.7, 0.34],
          [-5.6, 8.9, 0.44],
          [0.8, 10.9, 0.24],
        ] as const
      ).map(([x, y, r]) => ({ shape: ball([x, y, -0.5], r), colour: '#e8cf9a' })),
      ...(
        [
          [6, 6.4, 1],
          [-3.4, 8.2, 0],
          [3, 8.6, 1.4],
          [-7, 5.2, -1],
        ] as const
      ).map(([x, y, z]) => ({
        shape: put(spike([0, 0, 0], 0.3, 0.5, [0, 0, 0]), [x, y, z], [0, 20, 0], 1.2),
        colour: light,
        surface: 'glow' as const,
      })),
    ];
  },
  /** An old tree leans over the way; lanterns hang in it. */
  tree: ({ post, beam, light }) => [
    {
      shape: loft(
        [
          [8.4, -1, 0],
          [7.4, 3, 0],
          [7, 6.4, 0.4],
          [4.6, 9.2, 0],
          [0.4, 10.6, 0],
        ],
        { steps: 9, width: (t) => 1.25 - t * 0.95 },
      ),
      colour: '#7a5a58',
    },
    ...(
      [
        [7.4, 10.4, 1, 3, 1.16],
        [3.6, 11.8, 0, 2.9, 1],
        [-0.6, 11.4, 0.6, 2.6, 0.86],
        [-4.2, 11, 0, 1.9, 1.08],
        [8.8, 8, -0.4, 1.8, 0.94],
      ] as const
    ).map(([x, y, z, r, tone]) => ({ shape: ball([x, y, z], r, 0.72), colour: shadeOf(beam, tone) })),
    ...(
      [
        [5.6, 8.1],
        [3, 8.7],
        [-1.2, 8.6],
        [-4.2, 8.8],
      ] as const
    ).flatMap(([x, y]): Piece[] => [
      { shape: box([x, y + 0.8, -0.8], [0.03, 0.6, 0.03]), colour: post },
      { shape: ball([x, y, -0.8], 0.34, 1.15), colour: light, surface: 'glow' },
    ]),
  ],
  /** Crystals as tall as towers lean towards each other. */
  shard: ({ post, beam, light }) =>
    (
      [
        [8.2, 0, 1.5, 13, 13, light],
        [6.6, -1, 0.8, 5.6, 6, beam],
        [10, -0.4, 1.2, 9.4, -6, post],
        [8, -1.8, 0.7, 4, -22, light],
        [-8.2, 0, 1.6, 12.4, -14, light],
        [-6.5, -0.8, 0.8, 6.4, -5, post],
        [-9.8, 0, 1.3, 9.6, 7, beam],
        [-8, -1.8, 0.7, 4.2, 20, light],
      ] as const
    ).flatMap(([x, z, r, tall, lean, colour]) => {
      // Distance from the axis and height, from foot to tip. The tallest one, 13 high with a
      // radius of 1.5, is widest at 3.9. The tip keeps a radius of 0.02 instead of closing to a
      // point.
      const sides: [number, number][] = [
        [r * 0.7, 0],
        [r, tall * 0.3],
        [r * 0.85, tall * 0.68],
        [0.02, tall],
      ];
      // The foot starts at -1.4, so that a leaning crystal shows no gap at the ground. The three
      // pieces below share these positions and normals and divide just the indices, six at a time:
      // 0 to 5 go to the first, 6 to 11 to the second, 12 to 17 to the third, 18 to 23 to the
      // first again. Six are two whole triangles, so none is torn apart.
      const { pos, nor, idx } = put(rings(7, sides), [x, -1.4, z], [0, 12, lean]);
      // light alone doesn't tell the facets apart
      return [1.3, 2.1, 3.2].map((depth, facet) => ({
        shape: { pos, nor, idx: idx.filter((_, i) => Math.floor(i / 6) % 3 === facet) },
        colour: deepOf(colour, depth),
        surface: 'gem' as const,
      }));
    }),
  /** Islands with a house where somebody is still awake. */
  isle: ({ post, beam, light }) =>
    (
      [
        [5.8, 10, 0, 3.2],
        [-6.4, 10.8, 3, 2.6],
        [-0.4, 13, 5, 1.5],
      ] as const
    ).flatMap(([x, y, z, r]): Piece[] => [
      {
        shape: put(
          rings(9, [
            [r * 0.06, -r * 0.95],
            [r * 0.42, -r * 0.56],
            [r * 0.74, -r * 0.3],
            [r, -0.1],
          ]),
          [x, y, z],
        ),
        colour: '#8a6a8c',
      },
      {
        shape: put(
          rings(12, [
            [r * 0.98, -0.24],
            [r * 1.06, 0],
            [r * 0.8, 0.2],
          ]),
          [x, y, z],
        ),
        colour: '#7ab878',
      },
      { shape: box([x, y + r * 0.32, z - r * 0.1], [r * 0.36, r * 0.3, r * 0.3]), colour: '#f0e4d4' },
      {
        shape: put(
          rings(4, [
            [r * 0.66, 0],
            [r * 0.04, r * 0.42],
          ]),
          [x, y + r * 0.6, z - r * 0.1],
          [0, 45, 0],
        ),
        colour: beam,
      },
      { shape: box([x, y + r * 0.3, z - r * 0.42], [r * 0.1, r * 0.15, 0.04]), colour: light, surface: 'glow' },
      { shape: box([x, y - r * 0.96 - 0.5, z], [0.04, 0.5, 0.04]), colour: post },
      { shape: ball([x, y - r * 0.96 - 1.1, z], r * 0.12, 1.2), colour: light, surface: 'glow' },
    ]),
  /** One roof of striped cloth over the whole way. */
  tent: ({ post, beam, light }) => [
    ...SIDES.flatMap((d): Piece[] => [
      ...Array.from({ length: 5 }, (_, i): Piece => {
        // Strips lie at -3, -1.5, 0, 1.5 and 3. The spacing is twice the 0.75 given as width
        // below, so change the two together.
        const z = (i - 2) * 1.5;
        // Both sides end at the same ridge point [0, 12, z] and choose the colour by `i` alone, so
        // a stripe runs on unbroken from one edge of the roof to the other.
        return {
          shape: loft(
            [
              [d * 7.6, 7.9, z],
              [d * 4, 9, z],
              [0, 12, z],
            ],
            { section: SECTION.square, steps: 5, width: () => 0.75, thick: () => 0.07, face: [0, 1, 0] },
          ),
          colour: i % 2 ? '#f6ead6' : beam,
        };
      }),
      { shape: box([d * 7.5, 3.7, -3.4], [0.2, 4.4, 0.2]), colour: post },
      { shape: box([d * 7.5, 3.7, 3.4], [0.2, 4.4, 0.2]), colour: post },
    ]),
    ...Array.from({ length: 9 }, (_, i): Piece => {
      // Nine places from -6.8 to 6.8, with the fifth in the middle.
      const x = (i - 4) * 1.7;
      // The line follows the roof: 8.15 at both ends, about 9.36 at the third flag and 11.35 in
      // the middle. The power above 1 makes it sag between the ends and the top.
      const y = 8.15 + (1 - Math.abs(i - 4) / 4) ** 1.4 * 3.2;
      // A triangle that points down. It is 1.24 wide where the spacing is 1.7, which leaves gaps
      // of 0.46 between flags.
      const flag: [number, number][] = [
        [x - 0.62, y],
        [x + 0.62, y],
        [x, y - 1],
      ];
      // At -3.9 the flags hang clear of the outermost strip, which lies around -3.
      return { shape: put(plate(flag, 0.06), [0, 0, -3.9]), colour: i % 2 ? beam : light };
    }),
    ...[-4.6, 4.6].map((x) => ({ shape: ball([x, 8, -3.6], 0.4, 1.2), colour: light, surface: 'glow' as const })),
  ],
  /** A wave that stood still in the moment before it broke. */
  wave: ({ post, beam, light }) => {
    // The path starts below the ground on one side, climbs over the way and stops in the air at
    // [-6, 9]. The other side stays open, as the wave hasn't come down yet.
    const crest: V3[] = [
      [9.8, -2, 0],
      [9.4, 4, 0],
      [7.4, 8.8, 0],
      [2.6, 11.6, 0],
      [-2.8, 11.4, 0],
      [-6, 9, 0],
    ];
    // The second strip reuses the crest, drawn in a little towards the origin and shifted in
    // depth, so a change to the crest moves both. The foam is placed by hand around the tip and
    // has to be moved separately.
    return [
      {
        shape: loft(crest, {
          steps: 12,
          // `t` goes from 0 at the foot to 1 at the tip, so the width falls from 2.1 to 0.4.
          width: (t) => 2.1 - t * 1.7,
          // Falls from 4.2 to 1.2, more slowly in proportion than the width: twice the width at
          // the foot, three times at the tip.
          thick: (t) => 4.2 - t * 3,
          section: SECTION.hexa,
        }),
        colour: post,
      },
      {
        shape: loft(
          crest.map(([x, y]): V3 => [x * 0.94, y * 0.95, -2.4]),
          { steps: 12, width: (t) => 0.9 - t * 0.7, section: SECTION.hexa },
        ),
        colour: beam,
      },
      ...(
        [
          [-6.3, 8.3, -0.4, 0.55],
          [-5, 9.6, -1.2, 0.8],
          [-3, 11, -1.5, 0.9],
          [-0.4, 11.9, -1.6, 0.8],
          [2.4, 12, -1.8, 0.7],
          [-7, 7.2, 0.4, 0.3],
        ] as const
      ).map(([x, y, z, r]) => ({ shape: ball([x, y, z], r, 0.9), colour: shadeOf(light, 1.1) })),
    ];
  },
  /** The portal of a hall that is no longer there. */
  hall: ({ post, beam, light }) => [
    ...SIDES.flatMap((d): Piece[] => [
      { shape: box([d * 7.4, 4.4, 0], [1.25, 5.6, 1.3]), colour: post },
      { shape: box([d * 7.4, 0.6, 0], [1.6, 0.9, 1.6]), colour: shadeOf(post, 0.75) },
      { shape: box([d * 7.4, 10.2, 0], [1.5, 0.24, 1.5]), colour: beam },
      {
        shape: put(
          rings(4, [
            [1.9, 0],
            [0.05, 3.4],
          ]),
          [d * 7.4, 10.4, 0],
          [0, 45, 0],
        ),
        colour: beam,
      },
      { shape: box([d * 7.3, 6.4, -1.32], [0.3, 1.3, 0.05]), colour: light, surface: 'glow' },
      { shape: box([d * 3.1, 10.4, 0], [3.7, 0.55, 0.8], [0, 0, -d * 27]), colour: post },
      { shape: box([d * 3.2, 11.1, 0], [4, 0.2, 1.1], [0, 0, -d * 27]), colour: beam },
    ]),
    { shape: put(hoop(16, 1.35, 1, 0.5), [0, 10.1, 0.25], [-90, 0, 0]), colour: beam },
    { shape: put(rings(16, [[1, 0]]), [0, 10.1, -0.1], [-90, 0, 0]), colour: light, surface: 'glow' },
  ],
  /** Letters on their way; the largest is for a giant. */
  letter: ({ beam, light }) =>
    (
      [
        [3.6, 11.2, 0, 2.7, 12],
        [-5, 9.6, 2, 2, -16],
        [8.4, 7.2, 2, 1.3, 30],
        [-8.6, 6.6, -1, 1.1, 8],
        [-1.4, 12.8, 3, 1.6, -6],
      ] as const
    ).flatMap(([x, y, z, r, turn]): Piece[] => {
      // Parts are modelled on a letter with a half width of 1, then turned, moved and enlarged by
      // `r` together. With 2.7 the paper gets halves of 2.7 and about 1.84. A part that skipped
      // this step would stay behind at the origin.
      const lay = (t: Tri): Tri => put(t, [x, y, z], [12, turn, turn], r);
      // Stays just inside the paper, whose halves are 1 and 0.68. The point at -0.14 is where the
      // seal, at -0.12, covers it.
      const flap: [number, number][] = [
        [-0.98, 0.66],
        [0.98, 0.66],
        [0, -0.14],
      ];
      // The depths differ slightly, from the paper at 0 to the seal at -0.08, so that flat faces
      // don't share a plane and flicker.
      return [
        { shape: lay(slab([0, 0, 0], [1, 0.68, 0.05], 0.02)), colour: '#f6e8cc' },
        { shape: lay(put(plate(flap, 0.04), [0, 0, -0.07])), colour: '#e0c8a4' },
        { shape: lay(ball([0, -0.12, -0.08], 0.15)), colour: beam },
        { shape: lay(slab([0.7, -0.4, -0.055], [0.16, 0.14, 0.01], 0.004)), colour: light },
      ];
    }),
  /** A clock that still strikes. */
  clock: ({ post, beam, light }) => [
    ...SIDES.flatMap((d): Piece[] => [
      { shape: box([d * 7.2, 6, 0], [0.7, 7.2, 0.7]), colour: post, surface: 'metal' },
      { shape: box([d * 7.2, 0.5, 0], [1.2, 0.9, 1.2]), colour: beam },
      { shape: box([d * 4.6, 10.9, 0], [2.4, 0.26, 0.4], [0, 0, d * 16]), colour: post, surface: 'metal' },
      { shape: put(hoop(14, 1.3, 0.8, 0.4), [d * 4.6, 9.4, 0.6], [-90, 0, 0]), colour: beam, surface: 'metal' },
    ]),
    { shape: put(hoop(24, 3, 2.5, 1), [0, 11, 0.5], [-90, 0, 0]), colour: beam, surface: 'metal' },
    { shape: put(rings(24, [[2.6, 0]]), [0, 11, -0.2], [-90, 0, 0]), colour: '#fff0c8' },
    ...Array.from({ length: 12 }, (_, i): Piece => {
      // Counted from the top, since sine gives x and cosine y below: mark 0 stands at [0, 13.1]
      // and mark 3 at [2.1, 11].
      const angle = (i / 12) * TURN;
      // Depth orders the clock: the dial at -0.2, the marks at -0.3, the hands at -0.36 and the
      // knob at -0.4. Keep these steps, or one part sinks into another.
      const at: V3 = [Math.sin(angle) * 2.1, 11 + Math.cos(angle) * 2.1, -0.3];
      // The turn is negative because these angles grow from y towards x, against the direction in
      // which put turns. Mark 3 gets -90 degrees and so still points at the centre.
      return { shape: box(at, [0.07, 0.22, 0.05], [0, 0, (-i / 12) * 360]), colour: '#4a3a4c' };
    }),
    { shape: box([-0.42, 11.5, -0.36], [0.1, 0.75, 0.05], [0, 0, 40]), colour: '#4a3a4c' },
    { shape: box([0.55, 11.7, -0.36], [0.07, 0.95, 0.05], [0, 0, -38]), colour: '#4a3a4c' },
    { shape: ball([0, 11, -0.4], 0.2), colour: light, surface: 'glow' },
  ],
  /** The way leads over the seat of somebody who was too large for the theatre, and out through its open back. */
  seat: ({ post, light }) => {
    const golden = (shape: Tri): Piece => ({ shape, colour: shadeOf(light, 0.9), surface: 'metal' });
    // Mirrors half an outline into a whole one. The half has to run from its outer end to the
    // middle and finish at x = 0; that point is then taken once, so 4 points become 7. The half
    // itself isn't changed, which matters for `top`, used twice.
    const bow = (half: [number, number][]): [number, number][] => [
      ...half.map(([x, y]): [number, number] => [-x, y]),
      ...half.toReversed().slice(1),
    ];
    // Lays a flat outline at the depth `z` and draws a bar of even width along it.
    const rail = (line: [number, number][], z: number, width: number): Piece =>
      golden(
        loft(
          line.map(([x, y]): V3 => [x, y, z]),
          { steps: 14, section: SECTION.hexa, width: () => width },
        ),
      );
    // Shared by the back and the outer rail, so that the gold keeps following the edge of the
    // cloth.
    const top: [number, number][] = [
      [5.9, 9.6],
      [3.6, 11.9],
      [0, 12.6],
    ];
    // The lower edge of the back, already whole, from -5.8 to 5.8. It is the opening through which
    // the way leaves.
    const rim = bow([
      [5.8, 6.8],
      [4.6, 8.5],
      [2.6, 9.7],
      [0, 10.2],
    ]);
    // In the back's outline the rim runs to positive x and the reversed top returns from there,
    // which closes the shape without a crossing. The arms stand at 6.6 on both sides and leave the
    // middle free.
    return [
      ...SIDES.flatMap((d): Piece[] => [
        golden(ball([d * 5.6, 10.6, -0.2], 0.8)),
        golden(ball([d * 6.6, 4.3, -5.6], 0.95)),
        golden(box([d * 6.6, 1.2, -5.8], [0.45, 2.4, 0.4])),
        { shape: box([d * 6.6, 1.6, -3], [0.3, 2.4, 2.8]), colour: shadeOf(post, 0.8) },
        {
          shape: loft(
            [
              [d * 6.6, 4.3, 0],
              [d * 6.6, 4.3, -5.6],
            ],
            { steps: 1, width: () => 0.75 },
          ),
          colour: post,
        },
      ]),
      { shape: plate([...rim, ...bow(top).toReversed()], 0.9, 0.3), colour: post },
      rail(rim, -0.3, 0.22),
      rail(bow([[6.7, -1], [6, 6], ...top]), 0, 0.5),
      ...bow([
        [4.7, 9.2],
        [2.6, 10.7],
        [0, 11.2],
      ]).map(([x, y]) => golden(ball([x, y, -0.5], 0.26))),
      golden(ball([0, 13, -0.2], 0.9)),
    ];
  },
  /** A whale swims over the way. */
  whale: ({ post, beam, light }) => [
    {
      shape: loft(
        [
          [9.6, 11, 1.4],
          [5.4, 11.1, 0.6],
          [0, 10.8, 0],
          [-5.6, 11, 0.8],
          [-9.4, 12.4, 2],
        ],
        {
          section: SECTION.fine,
          steps: 12,
          // The cap at 1 holds the sine at or above zero; beyond it the fractional power would
          // give NaN. The body starts at about 0.99 for a blunt head, swells to nearly 2 at a `t`
          // of 0.37, and from about 0.83 on stays at 0.12 for the root of the tail.
          width: (t) => 0.12 + Math.sin(Math.min(1, t * 1.08 + 0.1) * Math.PI) ** 0.75 * 2.1 * (1 - t * 0.3),
        },
      ),
      colour: post,
    },
    {
      shape: loft(
        [
          [8.6, 10.2, 0.9],
          [4.6, 9.5, 0],
          [-1.4, 9.5, -0.2],
        ],
        { steps: 7, width: (t) => 0.25 + Math.sin(t * Math.PI) ** 0.6 * 1.1 },
      ),
      colour: shadeOf(light, 0.9),
    },
    ...SIDES.map((d) => ({
      shape: put(
        plate(
          [
            [0, 0],
            [2.9, d * 0.9],
            [3.4, d * 2.2],
            [1.2, d * 1.4],
          ],
          0.24,
        ),
        [-9, 12.2, 2],
        [90, 0, 180],
      ),
      colour: beam,
    })),
    {
      shape: loft(
        [
          [3.6, 10, -1.4],
          [2.4, 8.9, -2.8],
          [1.2, 8.7, -4],
        ],
        { section: SECTION.lens, steps: 5, width: (t) => 0.9 - t * 0.6, thick: () => 0.16, face: [0, 1, 0] },
      ),
      colour: beam,
    },
    { shape: ball([7.2, 11.2, -0.9], 0.2), colour: '#14203c' },
    ...[5, 2.6, 0.2, -2.2, -4.6].map((x) => ({
      shape: ball([x, 11.9 - Math.abs(x) * 0.02, -1.55 + Math.abs(x) * 0.1], 0.16),
      colour: light,
      surface: 'glow' as const,
    })),
  ],
};

/** What the chapter with this scene is known for, unless the one before is known for the same. */
export function landmarkOf(scene: number): Landmark | undefined {
  // Scene 111 is the first entry. A scene outside the list gives an empty pair, and the result is
  // then undefined.
  const [first, second] = CHAPTERS[scene - FIRST_CHAPTER]?.things ?? [];
  // The comparison looks at the first thing of the chapter before, not at what that chapter shows
  // in the end. With [ship, moon] twice in a row the second gets the moon; a third in the row
  // would get its own second thing as well. The first chapter has none before it and keeps its
  // first. The names must be keys of LANDMARKS, as landmarkMesh looks them up.
  return (first === CHAPTERS[scene - FIRST_CHAPTER - 1]?.things[0] ? second : first) as Landmark | undefined;
}
/**
 * Expects a landmark that exists, so a caller handles the undefined of landmarkOf first.
 */
export function landmarkMesh(ground: Ground, landmark: Landmark): Uint8Array {
  // Builders return new pieces in each call, coloured for this ground.
  const pieces = LANDMARKS[landmark](coloursOf(ground));
  // whole fractions pack far better than arbitrary numbers
  const sized = (length: number): number => Math.round(length * SIZE * 32) / 32;
  // Positions go into new arrays, rounded to 1/32: a height of 12 becomes 9.84375. Shrinking
  // happens about the origin and equally in all directions, so feet stay on the ground and the
  // normals remain valid as they are.
  return joinedMesh(
    pieces.map((piece) => ({ ...piece, shape: { ...piece.shape, pos: piece.shape.pos.map(sized) } })),
    EYES.march,
  );
}
