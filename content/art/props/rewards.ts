/** What is given and gathered: cards, tickets, plates, stones. */
import { move, plate } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { gem, hoop, put, rings } from './shapes';

const GOLD = { c: '#ffc84a', to: '#e08a2a', surface: 'metal' } as const;

/**
 * The outline starts at the top and runs clockwise, tips at `r` and notches at `r * inner` by
 * turns, so it has twice as many corners as `points`. star(0.2, 4, 0.3) begins at (0, 0.2); 45
 * degrees on comes a notch 0.06 from the middle, at about (0.042, 0.042).
 */
const star = (r: number, points = 5, inner = 0.46): [number, number][] =>
  Array.from({ length: points * 2 }, (_, i) => {
    const far = i % 2 ? r * inner : r;
    return [Math.sin((i / points) * Math.PI) * far, Math.cos((i / points) * Math.PI) * far];
  });

/** An upright card with a star on its back; `at` is its middle. */
export function card(s: Scenery, at: V3, size: number, colour: string, turn: V3 = [0, 0, 0]): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, turn, size);
  s.put(GOLD, o(slab([0, 0, 0], [0.36, 0.5, 0.02], 0.012)));
  // Same half depth as the gold slab but 0.012 further forward, so the panel's face lies at 0.032
  // against 0.02. Being 0.05 smaller on each side, it leaves a gold border.
  s.put({ c: shadeOf(colour, 1.25), to: shadeOf(colour, 0.6) }, o(slab([0, 0, 0.012], [0.31, 0.45, 0.02], 0.01)));
  s.put(
    { c: '#fff0b0', surface: 'glow' },
    o(move(plate(star(0.2, 4, 0.3), 0.03, 0.01), (x, y, z) => [x, y, z + 0.04])),
  );
  for (const y of [-0.33, 0.33])
    s.put(GOLD, o(move(plate(star(0.05, 4, 0.4), 0.02, 0.005), (x, yy, z) => [x, yy + y, z + 0.035])));
}

/** A summon ticket, lying across. */
export function ticket(s: Scenery, at: V3, size: number, turn: V3 = [0, 0, 0], colour = '#ffb83a'): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, turn, size);
  const outline: [number, number][] = [
    [-0.62, 0.3],
    [0.62, 0.3],
    [0.62, 0.09],
    [0.53, 0],
    [0.62, -0.09],
    [0.62, -0.3],
    [-0.62, -0.3],
    [-0.62, -0.09],
    [-0.53, 0],
    [-0.62, 0.09],
  ];
  s.put({ c: shadeOf(colour, 1.15), to: shadeOf(colour, 0.78), surface: 'metal' }, o(plate(outline, 0.05, 0.015)), 20);
  s.put(
    { c: '#fff4c8', to: '#ffd88a' },
    o(move(slab([0, 0, 0], [0.42, 0.2, 0.01], 0.008), (x, y, z) => [x, y, z + 0.03])),
  );
  s.put({ c: '#e8562a', to: '#c83a2a' }, o(move(plate(star(0.16), 0.03, 0.01), (x, y, z) => [x, y, z + 0.05])), 10);
}

/** An hourglass, upright, its foot at `at`. */
export function hourglass(s: Scenery, at: V3, size: number, turn: V3 = [0, 0, 0]): void {
  const o = (t: Parameters<typeof put>[0]): ReturnType<typeof put> => put(t, at, turn, size);
  // Two equal caps, 0.09 high: one from 0 to 0.09, one from 0.94 to 1.03, so the whole thing
  // stands 1.03 times `size` tall.
  for (const y of [0, 0.94])
    s.put(
      GOLD,
      o(
        rings(12, [
          [0.34, y],
          [0.36, y + 0.04],
          [0.32, y + 0.09],
        ]),
      ),
      30,
    );
  // The posts run from 0.04 to 0.96, so both ends are sunk into the caps and no gap shows. They
  // stand 0.3 from the axis, clear of the glass, whose widest ring is 0.25.
  for (let i = 0; i < 3; i++) {
    const a = (i / 3) * 6.283 + 0.5;
    s.put(GOLD, o(slab([Math.sin(a) * 0.3, 0.5, Math.cos(a) * 0.3], [0.025, 0.46, 0.025], 0.01)));
  }
  s.put(
    { c: '#c8f0ff', to: '#7ac0f0', surface: 'gem' },
    o(
      rings(14, [
        [0.24, 0.1],
        [0.25, 0.24],
        [0.05, 0.5],
        [0.25, 0.78],
        [0.24, 0.92],
      ]),
    ),
    50,
  );
  // The sand keeps inside the lower bulb: 0.22 against the glass's 0.24 at height 0.1. If it were
  // wider than the glass, it would poke through.
  s.put(
    { c: '#ffd06a', surface: 'glow' },
    o(
      rings(12, [
        [0.22, 0.1],
        [0.2, 0.2],
        [0.02, 0.36],
      ]),
    ),
    50,
  );
}

/** The ship's summoning gate: a standing ring of stone and gold, light inside. */
export function summonGate(s: Scenery, at: V3, r: number): void {
  // The inner put tips a flat ring up by 90 degrees so that its top faces forward. The outer one
  // lifts it by `r`, so `at` is the foot of the ring and not its middle.
  const o = (t: Parameters<typeof put>[0], d: V3 = [0, 0, 0]): ReturnType<typeof put> =>
    put(put(t, d, [90, 0, 0]), [at[0], at[1] + r, at[2]]);
  s.put({ c: '#8a9ae0', to: '#4a4f9a' }, o(hoop(32, r, r * 0.78, 0.3)), 30);
  s.put(GOLD, o(hoop(36, r * 1.03, r * 0.95, 0.38)), 30);
  s.put(GOLD, o(hoop(36, r * 0.82, r * 0.76, 0.38)), 30);
  // The discs step forward as they shrink: (0.76 - far) * 0.1 puts their backs at 0.04, 0.056 and
  // 0.082, so the small bright one lies in front and is not swallowed by the dark one.
  for (const [far, c] of [
    [0.76, '#1c4ac0'],
    [0.6, '#2f78e0'],
    [0.34, '#8ac8ff'],
  ] as const)
    s.put(
      { c, surface: 'glow' },
      o(
        rings(30, [
          [r * far, 0.04 + (0.76 - far) * 0.1],
          [r * far * 0.98, 0.06 + (0.76 - far) * 0.1],
        ]),
      ),
    );
  for (let i = 0; i < 8; i++) {
    const a = (i / 8) * 6.283;
    gem(
      s,
      [at[0] + Math.sin(a) * r * 0.89, at[1] + r + Math.cos(a) * r * 0.89, at[2] + 0.36],
      r * 0.16,
      '#2a8cf0',
      [90, 0, 0],
    );
  }
  s.put(
    { c: '#7a88c8', to: '#3f4688' },
    put(slab([0, 0, 0], [r * 0.8, 0.14, 0.6], 0.05), [at[0], at[1] + 0.02, at[2] + 0.1]),
  );
}

/** Plates of alloy, stacked crosswise; the top one shines. */
export function alloy(s: Scenery): void {
  for (let row = 0; row < 4; row++)
    for (let i = 0; i < 3; i++) {
      // The shades are 0.9, 1.02 and 1.14, shifted by one from row to row, so bars side by side
      // differ.
      const c = row === 3 ? '#e8f4ff' : shadeOf('#8ab0e0', 0.9 + ((i + row) % 3) * 0.12);
      const bar = put(slab([0, 0, 0], [0.62, 0.1, 0.18], 0.05), [0, 0.11 + row * 0.21, (i - 1) * 0.4], [0, 0, 0]);
      // The bar is already in its place, so this second put swings it about the origin, and the
      // entire odd row crosses the one beneath.
      s.put({ c, to: shadeOf(c, 0.62), surface: 'metal' }, row % 2 ? put(bar, [0, 0, 0], [0, 90, 0]) : bar, 20);
    }
  const top = put(slab([0, 0, 0], [0.62, 0.1, 0.2], 0.05), [0.05, 1.0, 0.05], [0, 28, 0]);
  s.put({ c: '#ffe08a', to: '#f0a02a', surface: 'metal' }, top, 20);
}

/** Awakening stones: rough crystals that glow from within. */
export function wakingStones(s: Scenery): void {
  // A positive lean tips a stone towards -x and a negative one towards +x, so the signs here make
  // the cluster fan out from its middle.
  for (const [x, z, h, w, lean, c] of [
    [0, -0.1, 1.3, 0.3, 0, '#ff5ac0'],
    [-0.42, 0.1, 0.9, 0.24, 18, '#a04aff'],
    [0.44, 0.06, 1.0, 0.25, -16, '#ff6a7a'],
    [-0.16, 0.36, 0.66, 0.2, 12, '#ff8ae0'],
    [0.26, 0.4, 0.56, 0.18, -22, '#b060ff'],
    [-0.72, 0.34, 0.46, 0.17, 34, '#ff60b0'],
    [0.76, 0.36, 0.44, 0.16, -36, '#9a50ff'],
  ] as const)
    s.put(
      { c: shadeOf(c, 0.72), to: shadeOf(c, 0.34), surface: 'gem' },
      put(
        rings(6, [
          [w * 0.7, 0],
          [w, h * 0.3],
          [w * 0.8, h * 0.72],
          [0.02, h],
        ]),
        [x, 0, z],
        [0, x * 90, lean],
      ),
      4,
    );
  for (const [x, z] of [
    [-0.2, 0.62],
    [0.5, 0.66],
  ] as const)
    s.put(
      { c: '#ffe8ff', surface: 'glow' },
      put(
        rings(6, [
          [0.08, 0],
          [0.1, 0.06],
          [0.01, 0.2],
        ]),
        [x, 0, z],
      ),
    );
}

/** An arrow that means haste, upright. */
export function haste(s: Scenery, at: V3, size: number): void {
  // The 0.42 is added before `size` is applied, so the gap between the two chevrons grows with
  // them: the first tip ends at 0.36, the second notch begins at 0.44.
  for (const d of [0, 0.42])
    s.put(
      { c: '#8affc8', to: '#1ac08a', surface: 'metal' },
      put(
        plate(
          [
            [-0.3 + d, 0.42],
            [0.02 + d, 0.42],
            [0.36 + d, 0],
            [0.02 + d, -0.42],
            [-0.3 + d, -0.42],
            [0.02 + d, 0],
          ],
          0.14,
          0.04,
        ),
        at,
        [0, 0, 0],
        size,
      ),
      20,
    );
}
