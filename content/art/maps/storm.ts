/*
 * Builds one repeating tile of ship's deck: planks over a dark hull, a glowing hatch, then rail,
 * mast, rod and barrels on both sides, mirrored by the factor d. Only the planks draw random
 * values, for their colour. Rail and planks are measured to run on without a break when the tile
 * repeats along z.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The deck of a pirates' ship in the storm: wet planks, red sails, rods that catch the lightning. */
export function storm(s: Scenery): void {
  const { length: L, width: W } = TILE;
  for (let i = 0; i < 17; i++) {
    const x = (i - 8) * 0.66;
    // Three planks of 4 fill the length, centred at -4, 0 and 4. Each is 0.03 shorter than its
    // share, so the joint at the tile's end looks like the others.
    for (let part = 0, z = -L / 2; part < 3; part++, z += 4) {
      const c = shadeOf(s.random() < 0.2 ? '#6f4a4c' : '#7a5650', 0.85 + s.random() * 0.25);
      s.put({ c }, slab([x, -0.08, z + 2], [0.318, 0.08, 1.985], 0.02, 2));
    }
  }
  s.put({ c: '#2a2440' }, slab([0, -0.5, 0], [W / 2, 0.25, L / 2], 0.02));
  // a hatch with light below
  s.put({ c: '#4a3438' }, slab([0, 0.005, -3.2], [1.05, 0.03, 0.8], 0.02));
  // The bars rise to 0.045, just above the hatch at 0.035, so the light isn't buried in the wood.
  for (let i = -2; i <= 2; i++)
    s.put({ c: '#ffb860', surface: 'glow' }, slab([i * 0.38, 0.02, -3.2], [0.1, 0.025, 0.6], 0.01));
  for (const d of [1, -1]) {
    s.block([d * 5.75, 0.5, 0], [0.16, 0.09, L / 2], { c: '#a86a48' }, 0.04);
    // Posts stand from -5.25 to 5.25, so the step to the first post of the next tile is 1.5 as
    // well.
    for (let i = 0; i < 8; i++)
      s.column(
        [
          [d * 5.75, 0, -L / 2 + 0.75 + i * 1.5],
          [d * 5.75, 0.45, -L / 2 + 0.75 + i * 1.5],
        ],
        (t) => 0.07 + Math.sin(t * Math.PI) * 0.05,
        { c: '#8a5a44' },
        4,
        SECTION.hexa,
      );
    // mast with a torn sail
    s.column(
      [
        [d * 6.9, -0.4, 2.4],
        [d * 6.8, 6, 2.4],
      ],
      (t) => 0.26 - t * 0.1,
      { c: '#6a4640' },
      2,
    );
    s.put(
      { c: '#d83c44', to: '#8a2034' },
      loft(
        [
          [d * 6.7, 4.9, 2.3],
          [d * 6.1, 3.6, 1.6],
          [d * 6.5, 2.2, 1.9],
          [d * 6.1, 1.5, 1.4],
        ],
        { section: SECTION.blade, steps: 7, width: (t) => 1.25 - t * 0.35, thick: () => 0.02, face: [d, 0, 0.5] },
      ),
      60,
    );
    // a rod that has just been struck
    s.block([d * 6.5, 0.2, -2.6], [0.3, 0.25, 0.3], { c: '#8a8498', surface: 'metal' }, 0.08);
    // Starts inside the foot block, whose top is at 0.45, and ends inside the ball, which begins
    // at 2.97.
    s.column(
      [
        [d * 6.5, 0.4, -2.6],
        [d * 6.5, 3, -2.6],
      ],
      (t) => 0.09 - t * 0.05,
      { c: '#d0b070', surface: 'metal' },
      2,
      SECTION.hexa,
    );
    for (const y of [0.9, 1.5, 2.1])
      s.put({ c: '#8ae4ff', surface: 'glow' }, slab([d * 6.5, y, -2.6], [0.17, 0.05, 0.17], 0.04));
    s.put({ c: '#e8fbff', surface: 'glow' }, slab([d * 6.5, 3.1, -2.6], [0.13, 0.13, 0.13], 0.07));
    // barrels
    for (const [x, z] of [
      [5.15, -4.9],
      [5.1, 5.1],
    ] as const) {
      // Swells from 0.3 to 0.38 at half height; past 0.97 the width drops to 0.01, which closes
      // the top with a nearly flat lid.
      s.column(
        [
          [d * x, 0, z],
          [d * x, 0.4, z],
          [d * x, 0.85, z],
          [d * x, 0.86, z],
        ],
        (t) => (t > 0.97 ? 0.01 : 0.3 + Math.sin(t * Math.PI) * 0.08),
        { c: '#9a6844', to: '#5a3a34' },
        8,
      );
      s.shadow([d * x, 0.4, z], [0.3, 0.4, 0.3]);
    }
  }
}
