/** The gate of a summoning and what floats around it. */
import type { Json } from '#engine/world/files/ParseJsonByte';
import { dice } from '../../../content/art/geo/dice';
import { loft, SECTION } from '../../../content/art/geo/loft';
import type { V3 } from '../../../content/art/geo/solid';
import { type Piece, paintedMesh, rgb } from '../paintedMesh';
import { solid } from './motions';
import { FAR } from './space';

const STONE = '#4a5694';
const SHADE = '#2c3468';
export const BRASS = '#f0b84a';
/**
 * Radii of the middle lines of the two rings; bands and spikes are placed relative to them.
 */
const OUTER = 1.62;
const INNER = 1.22;
/**
 * Place number `i` of `count` on a circle, from the top towards +x. `i` may be a fraction: 0.5
 * lies between two places, and with a `count` of 1 it is simply the share of a turn.
 */
const around = (i: number, count: number, radius: number, z = 0): V3 => {
  const angle = (i / count) * Math.PI * 2;
  return [Math.sin(angle) * radius, Math.cos(angle) * radius, z];
};
/** A closed band around the middle, `from` and `to` in turns. */
const band = (radius: number, wide: number, thick: number, from = 0, to = 1): Piece['shape'] =>
  loft(
    Array.from({ length: 13 }, (_, i) => around(from + ((to - from) * i) / 12, 1, radius)),
    {
      section: SECTION.square,
      steps: Math.ceil(36 * (to - from)) + 1,
      // The two sizes go in crosswise, `thick` as the width and `wide` as the thickness, because
      // `face` points outwards from the middle.
      width: () => thick,
      thick: () => wide,
      // Has to run through the same turns as the path above, or the band twists along its way.
      face: (t) => around(from + (to - from) * t, 1, 1),
    },
  );
/**
 * A straight blade along the radius. `high` may be less than `low`: the spikes of the inner ring
 * point to the middle that way.
 */
const spike = (i: number, count: number, low: number, high: number, wide: number): Piece['shape'] =>
  loft([around(i, count, low), around(i, count, low + (high - low) * 0.35), around(i, count, high)], {
    section: SECTION.blade,
    steps: 4,
    // A narrow foot, full width up to 0.4 of the length, then a taper. The lower limit keeps the
    // tip from shrinking to nothing.
    width: (t) => wide * (t < 0.05 ? 0.4 : t < 0.4 ? 1 : Math.max(0.03, (1 - t) * 1.5)),
    thick: (t) => wide * 0.8 * Math.max(0.04, 1 - t),
  });

const CRYSTALS = 12;
/**
 * Six blocks of stone, each 0.012 of a turn short at both ends. The brass spikes stand at the gaps
 * between them, those at top and bottom longer, as `i % 3` is 0 for 0 and 3. Half a step moves the
 * crystals away from the gaps.
 */
export const outerRing: Piece[] = [
  ...Array.from(
    { length: 6 },
    (_, i): Piece => ({ shape: band(OUTER, 0.17, 0.16, i / 6 + 0.012, (i + 1) / 6 - 0.012), colour: STONE }),
  ),
  { shape: band(OUTER + 0.19, 0.035, 0.19), colour: BRASS, surface: 'metal' },
  { shape: band(OUTER - 0.19, 0.03, 0.19), colour: BRASS, surface: 'metal' },
  ...Array.from(
    { length: 6 },
    (_, i): Piece => ({
      shape: spike(i, 6, OUTER + 0.16, OUTER + (i % 3 ? 0.62 : 0.95), 0.15),
      colour: BRASS,
      surface: 'metal',
    }),
  ),
  ...Array.from(
    { length: CRYSTALS },
    (_, i): Piece => ({
      shape: spike(i + 0.5, CRYSTALS, OUTER - 0.1, OUTER + 0.2, 0.07),
      colour: '#bfe4ff',
      surface: 'glow',
    }),
  ),
];
/**
 * Every third spike reaches further in, to 1.22 - 0.34 = 0.88, which leaves the opening its
 * radius.
 */
export const innerRing: Piece[] = [
  { shape: band(INNER, 0.06, 0.07), colour: SHADE },
  { shape: band(INNER + 0.07, 0.014, 0.08), colour: '#8fd0ff', surface: 'glow' },
  ...Array.from(
    { length: 9 },
    (_, i): Piece => ({
      shape: spike(i, 9, INNER + 0.02, INNER - (i % 3 ? 0.2 : 0.34), 0.075),
      colour: BRASS,
      surface: 'metal',
    }),
  ),
];
/** Broken stones that hang in space; the eye passes between them. */
export const rocks: Piece[] = (() => {
  // Each rock draws six numbers in a fixed order: three for its place, one for its size, two for
  // its shape. One more draw changes all that follow.
  const random = dice(48);
  return Array.from({ length: 15 }, (_, i): Piece => {
    const side = i % 2 ? 1 : -1;
    // on the right the eye begins: those beside it would be cut by the edge
    const nearest = side > 0 ? 0.5 : 0.25;
    // At least 1.9 to the side, which keeps the way through the middle open.
    const at: V3 = [side * (1.9 + random() * 2.6), (random() - 0.5) * 8, FAR * (nearest + random() * 1.1)];
    const size = 0.14 + random() * 0.34;
    return {
      shape: loft(
        [
          [at[0] - size * (0.5 + random()), at[1] - size, at[2]],
          [at[0], at[1], at[2] + size * 0.5],
          [at[0] + size * random(), at[1] + size * 1.3, at[2]],
        ],
        { section: SECTION.hexa, steps: 4, width: (t) => size * Math.max(0.06, Math.sin((0.1 + t * 0.85) * Math.PI)) },
      ),
      colour: i % 3 ? SHADE : STONE,
    };
  });
})();

/** Behind everything: bands of colour, by height. */
const SKY_BANDS: [height: number, colour: string][] = [
  [80, '#0c0c30'],
  [32, '#181858'],
  [16, '#33267e'],
  [2, '#4a3894'],
  [-10, '#28348a'],
  [-28, '#121c54'],
  [-80, '#0a0c2c'],
];
export function skyMesh(): Uint8Array {
  // Values in the order of SOLID: place, normal, colour, surface. Neighbouring bands share an
  // edge, so their colours blend into one another.
  const corners = SKY_BANDS.flatMap(([height, colour]) =>
    // edges that look upwards shine evenly
    [-1, 1].map((side) => [side * 90, height, FAR * 8, 0, 1, 0, ...rgb(colour), 0.1]),
  );
  // Seven edges make six strips. `i` counts the upper edge of each, with two corners per edge:
  // strip 1 uses corners 2 to 5.
  const indices = SKY_BANDS.slice(1).flatMap((_, i) => [0, 2, 1, 1, 2, 3].map((k) => i * 2 + k));
  return paintedMesh(corners, indices);
}
/**
 * The rings are built around the origin and need `far` and `size`; sky and rocks already have
 * their depth in their corners.
 */
export const gateNodes = (far: number, size: number): Json[] => [
  solid('sky', 'sky'),
  solid('outer', 'outer', { position: [0, 0, far], scale: [size, size, size] }),
  solid('inner', 'inner', { position: [0, 0, far], scale: [size, size, size] }),
  solid('rocks', 'rocks'),
];
