/*
 * Builds one repeating tile of scrapyard: rows of riveted plates over a dark bed, then the same
 * heaps on both sides, mirrored by the factor d. All shapes go into the Scenery passed in, and
 * calling finish() is left to the caller. The plates draw from its seeded random sequence in a
 * fixed order, so an added or moved draw changes every plate after it. The heaps use no random
 * values and start about 5 m from the middle, which leaves the strip between them free.
 */
import { SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

const COATS = ['#6a5048', '#5e4440', '#735a4c', '#4f6668', '#5f5c66'];

/** The graveyard of machines: patched plates between heaps of what once worked. */
export function scrap(s: Scenery): void {
  const { length: L, width: W } = TILE;
  s.put({ c: '#4a3438' }, slab([0, -0.2, 0], [W / 2 + 1, 0.1, L / 2], 0.001, 6));
  for (let row = 0; row < 6; row++) {
    // A row ends with the first plate that reaches x = 5, so rows differ in length and in how many
    // random values they use.
    let x = -5.2;
    while (x < 5) {
      const wide = 0.7 + s.random() * 0.7;
      // Row centres run from -5 to 5 in steps of 2; the half depth of 0.985 leaves a joint of
      // 0.03, also towards the next tile.
      const z = (row + 0.5) * 2 - L / 2;
      const c = shadeOf(COATS[Math.floor(s.random() * COATS.length)]!, 0.85 + s.random() * 0.25);
      s.put({ c }, slab([x + wide, -0.08 - s.random() * 0.02, z], [wide - 0.015, 0.08, 0.985], 0.03, 2));
      for (const [dx, dz] of [
        [-1, -1],
        [1, 1],
        [1, -1],
        [-1, 1],
      ] as const)
        s.put(
          { c: shadeOf(c, 0.62) },
          slab([x + wide + dx * (wide - 0.14), 0, z + dz * 0.84], [0.05, 0.015, 0.05], 0.01),
        );
      x += wide * 2;
    }
  }
  const wheel = (x: number, y: number, z: number, r: number, c: string): void => {
    s.column(
      [
        [x - 0.14, y, z],
        [x + 0.14, y, z],
      ],
      () => r,
      { c, to: shadeOf(c, 0.6), surface: 'metal' },
      1,
      SECTION.fine,
    );
    for (let i = 0; i < 8; i++) {
      const a = (i / 8) * Math.PI * 2;
      s.put({ c }, slab([x, y + Math.cos(a) * r, z + Math.sin(a) * r], [0.13, 0.13, 0.13], 0.03));
    }
    // The hub's half width of 0.2 exceeds the disc's 0.14, so it shows on both faces.
    s.put({ c: '#3a2a30' }, slab([x, y, z], [0.2, r * 0.3, r * 0.3], 0.06));
  };
  for (const d of [1, -1]) {
    for (const [x, z, r, c] of [
      [5.9, -4.3, 1.15, '#a8704a'],
      [6.6, -2.6, 0.7, '#8a8a92'],
      [6.3, 4.7, 0.85, '#b0824e'],
    ] as const)
      wheel(d * x, r * 0.72, z, r, c);
    // a sleeping machine: head half in the ground, one eye still awake
    s.block([d * 6, 0.62, 0.9], [0.85, 0.8, 0.75], { c: '#7f8f90', to: '#4f4448' }, 0.22, d * 0.3);
    s.put({ c: '#2a2630' }, slab([d * 5.2, 0.82, 0.72], [0.1, 0.24, 0.5], 0.05, 1, d * 0.3));
    // Both eyes have the glow surface; the colour alone makes one look awake and the other dead.
    s.put({ c: d > 0 ? '#ffb84a' : '#5a4a48', surface: 'glow' }, slab([d * 5.08, 0.84, 0.55], [0.05, 0.1, 0.11], 0.04));
    s.column(
      [
        [d * 6.1, 1.4, 0.9],
        [d * 6.3, 1.9, 0.9],
        [d * 6.1, 2.2, 0.8],
      ],
      () => 0.05,
      { c: '#c8a070', surface: 'metal' },
      4,
      SECTION.hexa,
    );
    // pipes and a crane that lost its hook
    for (const [y, z, c] of [
      [0.2, 2.6, '#a05a3c'],
      [0.5, 2.95, '#6a8482'],
      [0.2, 3.3, '#8a6a58'],
    ] as const)
      s.column(
        [
          [d * 5, y, z],
          [d * 7.6, y + 0.1, z + 0.4],
        ],
        () => 0.2,
        { c, surface: 'metal' },
        1,
      );
    s.column(
      [
        [d * 7.4, 0, -1],
        [d * 7.2, 3.4, -1],
        [d * 5.4, 4.6, -1.2],
      ],
      (t) => 0.24 - t * 0.12,
      { c: '#d8a03c', to: '#7a5238' },
      6,
      SECTION.square,
    );
  }
}
