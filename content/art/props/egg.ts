/** The egg out of which a robot comes: armour plates that let the light between them out. */
import { loft, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf } from '../maps/scenery';
import { gear, hoop, put, rings } from './shapes';

const BRASS = { c: '#ffcb5a', to: '#d8812a', surface: 'metal' } as const;
const SHELL = { c: '#b4bcdc', to: '#6c6aa4', surface: 'metal' } as const;
const FOOT = { c: '#ff9c3a', to: '#a8441e', surface: 'metal' } as const;
const GLOW = { c: '#7af0ff', surface: 'glow' } as const;

/**
 * Height of the centre. It equals the half height 0.74 used below, so the egg's lowest point, h =
 * -1, lands at 0.
 */
const MIDDLE = 0.74;
/** Half width at a height from -1 to 1: an egg is thicker below. */
const wide = (h: number): number => 0.56 * Math.sqrt(Math.max(0, 1 - h * h)) * (1 - 0.17 * h);
/**
 * A point on the shell at an angle and a height; turn 0 faces +z. out moves it sideways only, not
 * along the slope of the shell.
 */
const at = (turn: number, h: number, out = 0): V3 => [
  Math.sin(turn) * (wide(h) + out),
  MIDDLE + h * 0.74,
  Math.cos(turn) * (wide(h) + out),
];

export function robotEgg(s: Scenery): void {
  // Samples nine heights between from and to as a profile, so a plate follows the same curve as
  // wide.
  const shell = (from: number, to: number, out: number): ReturnType<typeof rings> =>
    rings(
      32,
      Array.from({ length: 9 }, (_, i) => {
        const h = from + ((to - from) * i) / 8;
        return [wide(h) + out, MIDDLE + h * 0.74];
      }),
    );
  // a light inside, seen where the plates leave gaps
  s.put(GLOW, shell(-0.96, 0.96, -0.02), 60);
  s.put(FOOT, shell(-0.99, -0.44, 0.012), 60);
  s.put(SHELL, shell(-0.36, 0.62, 0.012), 60);
  s.put(BRASS, shell(0.69, 0.995, 0.014), 60);
  // The middles of the two gaps between the plates, -0.44 to -0.36 and 0.62 to 0.69. A hoop goes
  // above and below each, leaving the light between them open.
  for (const h of [-0.4, 0.655]) {
    const y = MIDDLE + h * 0.74;
    for (const side of [-0.05, 0.05])
      s.put(BRASS, put(hoop(32, wide(h + side) + 0.026, wide(h) - 0.03, 0.03), [0, y - 0.015 + side, 0]), 30);
  }
  // The half step puts the ribs at 30, 90, 150 degrees and so on, so none crosses the front, where
  // the lens sits. They stay within the middle plate.
  for (let i = 0; i < 6; i++) {
    const turn = ((i + 0.5) / 6) * Math.PI * 2;
    const way = Array.from({ length: 9 }, (_, k) => at(turn, -0.34 + (k / 8) * 0.94, 0.016));
    s.put(BRASS, loft(way, { section: SECTION.hexa, steps: 12, width: () => 0.026 }), 40);
  }
  // somebody looks out
  const eye: V3 = [0, MIDDLE + 0.12, wide(0.16) - 0.04];
  // 84 instead of 90 degrees lets the discs look slightly upwards. y pushes a disc forward along
  // z: the frame ends at 0.1, the dark glass at 0.115, and the eyes start there.
  const lens = (r: number, y: number, thick: number): ReturnType<typeof rings> =>
    put(
      rings(24, [
        [r, 0],
        [r * 0.94, thick],
      ]),
      [eye[0], eye[1], eye[2] + y],
      [84, 0, 0],
    );
  s.put(BRASS, lens(0.27, 0, 0.1), 30);
  s.put({ c: '#141b3c', to: '#2c3c78' }, lens(0.21, 0.085, 0.03), 30);
  for (const x of [-0.08, 0.08])
    s.put(
      GLOW,
      put(
        rings(12, [
          [0.045, 0],
          [0.035, 0.03],
        ]),
        [eye[0] + x, eye[1] + 0.01, eye[2] + 0.115],
        [84, 0, 0],
      ),
      30,
    );
  // 0.49 below the middle is h = -0.66, hence the width taken at that height.
  gear(s, [0, MIDDLE - 0.49, wide(-0.66) + 0.03], 0.15, 8, { ...FOOT, c: shadeOf(FOOT.c, 1.15) }, 0, 0.05);
}
