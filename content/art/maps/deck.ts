/*
 * Fills the passed Scenery with a metal floor, edge strips, ribbed walls, crates and a terminal,
 * and returns nothing; the caller finishes the Scenery. The floor grid comes first and rolls
 * per-plate tones and extras. A loop over d = 1 and -1 then builds each side, multiplying x by d
 * so that one set of positive offsets serves both. The walking surface is y = 0, and details lie
 * on it a few thousandths apart in height.
 */
import { move, plate, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The deck of a star ship in harbour. */
export function deck(s: Scenery): void {
  const { length: L, width: W } = TILE;
  const S = 1.5;
  for (let z = 0; z < L / S; z++)
    for (let x = 0; x < W / S; x++) {
      // Half a plate is added because slab is placed by its centre and takes half sizes: the first
      // plate is centred 0.75 in from -W / 2.
      const cx = -W / 2 + (x + 0.5) * S,
        cz = (z + 0.5) * S - L / 2,
        mid = Math.abs(cx) < 0.8,
        side = Math.abs(cx) > 4.9;
      // One brightness factor, 0.94 to 1.06, serves both the plate and its raised patch, so the
      // two keep their contrast.
      const k = 0.94 + s.random() * 0.12;
      s.put(
        { c: shadeOf(side ? '#3a4258' : mid ? '#5d6a86' : '#4d5872', k) },
        slab([cx, -0.1, cz], [S / 2 - 0.012, 0.1, S / 2 - 0.012], 0.035, 4),
      );
      if (!side && s.random() < 0.3)
        s.put({ c: shadeOf('#3c465e', k) }, slab([cx, 0.0, cz], [0.42, 0.012, 0.42], 0.01));
      // Five slats 0.13 apart reach a top of 0.016, above the patch's 0.012, so they still show
      // when a plate rolls both extras.
      if (!side && s.random() < 0.2)
        for (let i = -2; i <= 2; i++)
          s.put({ c: '#2a3146' }, slab([cx + i * 0.13, 0.004, cz], [0.035, 0.012, 0.4], 0.005));
    }
  // light lines along the field and cross marks
  for (const d of [1, -1]) {
    s.put({ c: '#55e0ff', surface: 'glow' }, slab([d * 4.52, 0.004, 0], [0.045, 0.02, L / 2], 0.008));
    s.put({ c: '#2b3248' }, slab([d * 4.7, 0.03, 0], [0.1, 0.05, L / 2], 0.02));
    for (let z = 0; z < 8; z++)
      s.put(
        { c: z % 2 ? '#e8a83a' : '#22283a' },
        slab([d * 4.34, 0.002, -L / 2 + (z + 0.5) * 1.5], [0.075, 0.014, 0.75], 0.004),
      );
    // wall with ribs, pipes and lamps
    for (let z = 0; z < 4; z++) {
      // Wall pieces are 2.88 long on a pitch of 3. The rib at cz + 1.5 is 0.32 long and covers the
      // 0.12 gap between neighbours.
      const cz = -L / 2 + (z + 0.5) * 3;
      s.put({ c: '#414b66', to: '#2a3048' }, slab([d * 6.9, 0.75, cz], [0.5, 0.8, 1.44], 0.12, 2));
      s.shadow([d * 6.9, 0.7, cz], [0.5, 0.8, 1.44]);
      s.put({ c: '#6a7694', surface: 'metal' }, slab([d * 6.55, 0.95, cz + 1.5], [0.36, 1.15, 0.16], 0.08));
      s.put(
        { c: z % 2 ? '#ff9a4a' : '#55e0ff', surface: 'glow' },
        slab([d * 6.385, 0.95, cz], [0.03, 0.05, 0.7], 0.01),
      );
    }
    for (const [y, r, c] of [
      [0.32, 0.1, '#8a5a3c'],
      [0.55, 0.06, '#55617e'],
    ] as const)
      s.column(
        [
          [d * 6.3, y, -L / 2],
          [d * 6.3, y, L / 2],
        ],
        () => r,
        { c, surface: 'metal' },
        1,
      );
    // crates and a terminal
    for (const [x, z, size, c] of [
      [5.5, -3.9, 0.42, '#b5652c'],
      [5.7, -3.0, 0.3, '#3f7a86'],
      [5.45, 3.4, 0.36, '#5a6684'],
    ] as const) {
      // Body, lid and lamp share this turn, so they stay aligned; a separate roll for each would
      // twist the lid off its crate.
      const a = s.random() * 0.7;
      s.put({ c, to: shadeOf(c, 0.6) }, slab([d * x, size, z], [size, size, size], 0.06, 1, a));
      s.shadow([d * x, size, z], [size, size, size]);
      s.put({ c: shadeOf(c, 1.35) }, slab([d * x, size * 2, z], [size * 0.7, 0.02, size * 0.7], 0.012, 1, a));
      s.put({ c: '#ffd27a', surface: 'glow' }, slab([d * x, size * 2.02, z], [size * 0.28, 0.015, 0.03], 0.004, 1, a));
    }
    s.column(
      [
        [d * 5.5, 0, 0.6],
        [d * 5.5, 0.7, 0.6],
      ],
      (t) => 0.2 - t * 0.08,
      { c: '#4a546e', surface: 'metal' },
      2,
      SECTION.hexa,
    );
    s.shadow([d * 5.5, 0.3, 0.6], [0.2, 0.4, 0.2]);
    // The screen is shaped flat at the origin, then tilted: its z = 0.18 edge lands at height 0.89
    // and its z = -0.18 edge at 0.71.
    s.put(
      { c: '#6af0d0', surface: 'glow' },
      move(slab([0, 0, 0], [0.26, 0.012, 0.18], 0.004), (x, y, z) => [d * 5.5 + x, 0.8 + z * 0.5 + y, 0.6 - z * 0.8]),
    );
  }
  // a landing mark, in two halves: an outline can't go round a hole
  const arc = (radius: number, from: number): [number, number][] =>
    Array.from({ length: 21 }, (_, i) => {
      const a = from + (i / 20) * Math.PI;
      return [Math.sin(a) * radius, Math.cos(a) * radius];
    });
  // The outer arc runs forward and the inner one backward, so the outline closes without crossing
  // itself. The mapping then swaps y and z to lay the upright plate on the floor.
  for (const from of [0, Math.PI])
    s.put(
      { c: '#8fa0c4' },
      move(plate([...arc(1.5, from), ...arc(1.4, from).reverse()], 0.014, 0.002), (x, y, z) => [x, 0.008 + z, y]),
    );
}
