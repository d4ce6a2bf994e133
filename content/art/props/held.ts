/** Things for a hand: the grip at the middle, upright as they are held. */
import { plate, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { hoop, put, rings } from './shapes';

const STEEL = { c: '#c4d0ea', to: '#6a789c', surface: 'metal' } as const;
const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;

/**
 * The shaft is centred at 0.22 with a half height of 0.42, so it runs from -0.2 to 0.64. The jaw
 * starts at 0.58 and the eye reaches up to -0.15; both overlap the shaft, so moving one alone can
 * open a gap.
 */
export function wrench(s: Scenery): void {
  s.put(STEEL, slab([0, 0.22, 0], [0.035, 0.42, 0.022], 0.012));
  // One closed outline, walked up the left side, down into the mouth at y = 0.03 and back along
  // the mirrored right side. The points must stay in this order or the edges cross.
  const jaw: [number, number][] = [
    [-0.05, -0.1],
    [-0.15, 0],
    [-0.15, 0.14],
    [-0.06, 0.22],
    [-0.06, 0.08],
    [0, 0.03],
    [0.06, 0.08],
    [0.06, 0.22],
    [0.15, 0.14],
    [0.15, 0],
    [0.05, -0.1],
  ];
  s.put(STEEL, put(plate(jaw, 0.06, 0.012), [0, 0.68, 0]), 20);
  s.put(STEEL, put(hoop(14, 0.09, 0.05, 0.05), [0, -0.24, -0.025], [90, 0, 0]), 30);
  // The grip is a little wider and deeper than the shaft, 0.042 against 0.035 and 0.03 against
  // 0.022, so it wraps the steel instead of vanishing inside it.
  s.put({ c: '#e8483a', to: '#a82a3a' }, slab([0, 0, 0], [0.042, 0.14, 0.03], 0.014));
}

export function microphone(s: Scenery): void {
  s.put(
    { c: '#3a4070', to: '#23284a' },
    rings(12, [
      [0.024, -0.14],
      [0.034, 0.14],
      [0.05, 0.16],
    ]),
    40,
  );
  s.put(GOLD, put(hoop(14, 0.058, 0.03, 0.03), [0, 0.15, 0]), 30);
  // The ball reaches down to 0.23 - 0.075 = 0.155, just below the handle's top at 0.16, so head
  // and handle join.
  s.solid(STEEL, (b) => b.ball([0, 0.23, 0], 0.075, 'root'), 0.014);
}

/** A printed sheet with a picture and lines. */
export function sheet(s: Scenery): void {
  s.put({ c: '#fff4de', to: '#e8d0b8' }, slab([0, 0.12, 0], [0.22, 0.29, 0.008], 0.004));
  // The paper's faces lie at z = 0.008 and -0.008. Print centred at 0.012 with a half depth of
  // 0.002 begins at 0.010, clear of the paper, and the second pass prints the back.
  for (const z of [-0.012, 0.012]) {
    s.put({ c: '#3a70d0' }, slab([0, 0.24, z], [0.17, 0.09, 0.002], 0.001));
    s.put({ c: '#c8483a' }, slab([0, 0.365, z], [0.17, 0.018, 0.002], 0.001));
    for (let i = 0; i < 5; i++) s.put({ c: '#8a88a8' }, slab([0, 0.1 - i * 0.045, z], [0.17, 0.008, 0.002], 0.001));
  }
}

export function openBook(s: Scenery): void {
  for (const d of [-1, 1]) {
    // The halves are offset from x = 0 before the turn, so both swing about the spine. Each cover
    // passes the spine by 0.01 to leave no slit there.
    s.put(
      { c: '#8a3fd0', to: '#5a2a98' },
      put(slab([d * 0.16, 0, 0], [0.17, 0.22, 0.014], 0.006), [0, 0.1, 0], [0, d * 22, 0]),
    );
    s.put(
      { c: '#fff4de', to: '#e0d0c0' },
      put(slab([d * 0.15, 0, 0.026], [0.145, 0.195, 0.018], 0.008), [0, 0.1, 0], [0, d * 22, 0]),
    );
  }
  s.put({ c: '#ffe8a0', surface: 'glow' }, slab([0, 0.1, 0.05], [0.012, 0.19, 0.006], 0.003));
}

export function telescope(s: Scenery): void {
  // Neighbouring tubes overlap by 0.02, such as 0.06 to 0.08, so no gap shows where the radius
  // jumps.
  for (const [from, to, r, c] of [
    [-0.2, 0.08, 0.045, '#a8603a'],
    [0.06, 0.3, 0.06, '#c87a44'],
    [0.28, 0.52, 0.078, '#a8603a'],
  ] as const) {
    s.put(
      { c, to: shadeOf(c, 0.6) },
      rings(16, [
        [r, from],
        [r, to],
      ]),
      50,
    );
    s.put(GOLD, put(hoop(18, r + 0.014, r - 0.01, 0.03), [0, to, 0]), 30);
  }
}

/** A flag, blown to the side. */
export function banner(s: Scenery, colour = '#e8483a'): void {
  s.column(
    [
      [0, -0.7, 0],
      [0, 1.05, 0],
    ],
    () => 0.022,
    GOLD,
    2,
    SECTION.fine,
  );
  const wide = 0.72;
  for (let i = 0; i < 6; i++) {
    // The sway belongs to an edge, not to a strip: the right-hand k of strip i is the left-hand k
    // of strip i + 1, so the strips meet exactly. At k = 0 it is zero, which keeps the cloth level
    // at the pole; at k = 1 the edge drops by about 0.045.
    const sway = (k: number): number => Math.sin(k * 1.1) * 0.05;
    const [a, b] = [(i / 6) * wide, ((i + 1) / 6) * wide];
    const strip: [number, number][] = [
      [-a, 1 - sway(i)],
      [-b, 1 - sway(i + 1)],
      [-b, 0.52 - sway(i + 1)],
      [-a, 0.52 - sway(i)],
    ];
    // Alternating light and dark strips make the flat pieces read as folds.
    s.put({ c: shadeOf(colour, i % 2 ? 1.12 : 0.92), to: shadeOf(colour, 0.62) }, plate(strip, 0.02, 0.005), 10);
  }
}
