/** Halos of a guild: rings around an empty middle, each richer than the one before; upright, their middle at one metre. */
import { plate, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf } from '../maps/scenery';
import { gem, hoop, lampTower, put, rings } from './shapes';
import { lantern } from './things';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;

/**
 * The band grows inwards from r, so r is its outer edge: ring(s, 1, 0.09, …) covers radii 0.91 to
 * 1. The hoop is built lying flat, and the 90 degree turn about x stands it up to face +z before
 * it is lifted to y = 1, the centre that around also uses.
 */
function ring(s: Scenery, r: number, width: number, colour: string, thick = 0.12): void {
  s.put(
    { c: shadeOf(colour, 1.15), to: shadeOf(colour, 0.66), surface: 'metal' },
    put(hoop(44, r, r - width, thick), [0, 1, 0], [90, 0, 0]),
    30,
  );
}
/**
 * Calls build at n equal steps on a circle about [0, 1], starting at the top and going clockwise
 * as seen from +z. The start offset from is in radians, but build receives degrees, because put
 * turns in degrees. With n = 12 and r = 1, step 3 has a = π/2 and gives the place [1, 1, 0.08] and
 * a turn of -90.
 */
const around = (n: number, r: number, build: (at: V3, degrees: number) => void, from = 0): void => {
  for (let i = 0; i < n; i++) {
    const a = from + (i / n) * Math.PI * 2;
    // The turn is minus a, so a shape drawn pointing up at zero degrees points away from the
    // centre wherever it lands.
    build([Math.sin(a) * r, 1 + Math.cos(a) * r, 0.08], (-a / Math.PI) * 180);
  }
};
/** A tongue of flame, a wave or a beam, pointing outwards. */
const tongue = (s: Scenery, [x, y, z]: V3, degrees: number, long: number, wide: number, c: string, bend = 0): void =>
  s.put(
    { c: shadeOf(c, 1.1), to: shadeOf(c, 0.75), surface: 'metal' },
    put(
      plate(
        [
          [-wide, 0],
          [-wide * 0.7, long * 0.45],
          [bend, long],
          [wide * 0.7, long * 0.4],
          [wide, 0],
        ],
        0.07,
        0.02,
      ),
      [x, y, z - 0.04],
      [0, 0, degrees],
    ),
    20,
  );
const wing = (s: Scenery, side: number, c: string): void => {
  for (let i = 0; i < 5; i++) {
    // From the top feather to the bottom one the length falls from 0.62 to 0.30, the turn goes
    // from 42 to -38 degrees, and each feather sits 0.01 further back so that neighbours don't
    // share a plane. Multiplying x and the turn by side mirrors the wing.
    const long = 0.62 - i * 0.08;
    s.put(
      { c: i % 2 ? '#ffffff' : c, to: shadeOf(c, 0.7), surface: 'metal' },
      put(
        plate(
          [
            [0, -0.05],
            [long * 0.7, -0.08],
            [long, 0.02],
            [long * 0.7, 0.08],
            [0, 0.07],
          ].map(([x, y]): [number, number] => [x * side, y]),
          0.05,
          0.015,
        ),
        [side * 0.9, 1.22 - i * 0.15, -0.05 - i * 0.01],
        [0, 0, side * (42 - i * 20)],
      ),
      20,
    );
  }
};

export const HALOS: ((s: Scenery) => void)[] = [
  (s) => {
    ring(s, 1, 0.09, '#c8d4f0');
    lantern(s, [0, 1.78, 0.1], 0.42);
  },
  (s) => {
    ring(s, 1, 0.15, '#4ac878');
    // The turn is ignored so that the lanterns hang upright at every step, and 0.2 is taken off y
    // so that each hangs across the band, not above it.
    around(3, 0.94, ([x, y, z]) => lantern(s, [x, y - 0.2, z], 0.42));
  },
  (s) => {
    ring(s, 1, 0.16, '#3a84e8');
    // The bend moves every tip to the same side, which makes the waves seem to run round the ring.
    around(14, 0.97, (at, turn) => tongue(s, at, turn, 0.24, 0.13, '#7ad0ff', 0.12));
    lampTower(s, [0, 1.74, 0.1], 0.72);
  },
  (s) => {
    ring(s, 1, 0.12, '#9050e8');
    // This band covers 0.78 to 0.84 and the outer one 0.88 to 1, so a gap of 0.04 stays open
    // between them.
    ring(s, 0.84, 0.06, '#e0b0ff', 0.18);
    for (const side of [-1, 1]) wing(s, side, '#c890ff');
    gem(s, [0, 1.95, 0.12], 0.3, '#b04af0', [90, 0, 0]);
    gem(s, [0, 0.06, 0.12], 0.24, '#b04af0', [90, 0, 0]);
  },
  (s) => {
    ring(s, 1, 0.15, '#f08028');
    around(13, 0.97, (at, turn) => tongue(s, at, turn, turn % 2 ? 0.4 : 0.32, 0.15, '#ff6a2a', 0.06));
    // A smaller, lighter row lies 0.05 in front of the first. The steps are about 0.48 radians, so
    // the offset of 0.12 moves it by a quarter step.
    around(13, 0.95, (at, turn) => tongue(s, [at[0], at[1], at[2] + 0.05], turn, 0.2, 0.08, '#ffd04a'), 0.12);
    s.put(
      GOLD,
      put(
        plate(
          [
            [-0.34, 0],
            [-0.42, 0.36],
            [-0.2, 0.18],
            [0, 0.46],
            [0.2, 0.18],
            [0.42, 0.36],
            [0.34, 0],
          ],
          0.14,
          0.03,
        ),
        [0, 1.88, 0.14],
      ),
      20,
    );
    // Zero is falsy, so only the middle ball takes 2.38. The middle spike ends at 1.88 + 0.46 =
    // 2.34, and a ball of radius 0.06 centred 0.04 higher still sinks into its tip.
    for (const x of [-0.4, 0, 0.4])
      s.solid({ c: '#fff0a8', surface: 'glow' }, (b) => b.ball([x, x ? 2.28 : 2.38, 0.16], 0.06, 'root'), 0.02);
  },
  (s) => {
    ring(s, 1, 0.18, '#ffc02a');
    ring(s, 0.8, 0.04, '#fff0a8', 0.2);
    around(12, 0.98, (at, turn) => tongue(s, at, turn, 0.52, 0.12, '#ffe07a'));
    // Twelve tongues stand π/6 apart, so an offset of π/12 puts each short one midway between two
    // long ones.
    around(12, 0.98, (at, turn) => tongue(s, at, turn, 0.3, 0.13, '#ff9a2a'), Math.PI / 12);
    around(12, 0.92, ([x, y, z]) =>
      s.put(
        { c: '#fff8d8', surface: 'glow' },
        put(
          rings(10, [
            [0.075, 0],
            [0.05, 0.05],
          ]),
          [x, y, z + 0.05],
          [90, 0, 0],
        ),
      ),
    );
    s.column(
      [
        [0, 0.02, 0.1],
        [0, 0.03, 0.16],
      ],
      () => 0.1,
      GOLD,
      1,
      SECTION.fine,
    );
  },
];
