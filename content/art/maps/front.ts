/*
 * Paves a glowing sheet with dark slabs of random width, then sets frozen waves and two lamps on
 * each side. The slabs' undersides meet the sheet's top at -0.16, so light shows only through the
 * seams. The lamp helper draws both the lit and the dead kind, and the side loop passes it
 * positions and leans already multiplied by d.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** Where the Silent Tide stands: black glass, waves that stopped, lamps that went out, and one that didn't. */
export function front(s: Scenery): void {
  const { length: L, width: W } = TILE;
  s.put({ c: '#a06aff', surface: 'glow' }, slab([0, -0.22, 0], [W / 2 + 1, 0.06, L / 2], 0.001));
  for (let row = 0; row < 5; row++) {
    let x = -7.2;
    // Here x is the left edge of the next slab and wide is half a slab, so the step is wide * 2.
    // With wide = 1 the first slab is centred at -6.2 and the next begins at -5.2. The last one
    // may run well past 7.
    while (x < 7) {
      const wide = 0.8 + s.random() * 0.75;
      const c = shadeOf(s.random() < 0.25 ? '#4a4672' : '#3e3c64', 0.88 + s.random() * 0.26);
      const gap = s.random() < 0.25 ? 0.05 : 0.018;
      s.put({ c }, slab([x + wide, -0.08, (row + 0.5) * 2.4 - L / 2], [wide - gap, 0.08, 1.2 - gap], 0.03, 3));
      x += wide * 2;
    }
  }
  // The foot stays at x while the pole bends and the head and cap move by the full lean, so they
  // must share that offset to stay joined.
  const lamp = (x: number, z: number, lean: number, isLit: boolean): void => {
    s.block([x, 0.16, z], [0.34, 0.2, 0.34], { c: '#6a6690' }, 0.07);
    s.column(
      [
        [x, 0.3, z],
        [x + lean * 0.4, 1.6, z],
        [x + lean, 2.7, z],
      ],
      (t) => 0.12 - t * 0.05,
      { c: isLit ? '#d8a85a' : '#5a5878', surface: 'metal' },
      5,
      SECTION.hexa,
    );
    const c = isLit ? '#ffe09a' : '#3a3860';
    s.put({ c, surface: isLit ? 'glow' : undefined }, slab([x + lean, 2.9, z], [0.2, 0.24, 0.2], 0.08));
    s.put({ c: '#6a6690', surface: 'metal' }, slab([x + lean, 3.2, z], [0.28, 0.05, 0.28], 0.03));
  };
  for (const d of [1, -1]) {
    // a wave that stands still, its crest bent over the way
    for (const [z, tall] of [
      [-4.6, 2.1],
      [-3, 2.8],
      [1, 2.4],
      [2.5, 3.2],
      [4.2, 2.3],
    ] as const)
      s.put(
        { c: '#7a68c8', to: '#26234a' },
        loft(
          [
            [d * 7.6, -0.3, z],
            [d * 7.2, tall * 0.6, z],
            [d * 6.5, tall, z + 0.1],
            [d * 5.7, tall * 0.82, z + 0.15],
          ],
          {
            section: SECTION.lens,
            steps: 7,
            // Width falls from 1.43 at the root to 0.13 at the crest, so the wave thins out
            // without ending in zero width.
            width: (t) => 1.3 * (1.1 - t),
            thick: (t) => 0.34 * (1.05 - t),
            face: [-d, 0.4, 0],
          },
        ),
        60,
      );
    lamp(d * 5.3, -1.2, d * 0.1, true);
    lamp(d * 5.2, 5, -d * 0.5, false);
  }
}
