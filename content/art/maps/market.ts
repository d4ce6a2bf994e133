/*
 * Lays staggered paving, four layered carpets and two stalls on each side, adding the pieces to
 * the passed Scenery. Carpets and stall roofs pick their colours by index from one shared list.
 * Stall parts are placed relative to the stall's own x and z, where subtracting d times an offset
 * moves towards the way on either side.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/**
 * Order and length matter, since the market picks entries by fixed index, up to 4; moving one
 * recolours both carpets and roofs.
 */
const CLOTHS = ['#9c3a46', '#3a5a94', '#a8743a', '#4c7458', '#74428a'];

/** The market of the deep: carpets on old stone, striped roofs, lanterns, and darkness in bottles. */
export function market(s: Scenery): void {
  const { length: L } = TILE;
  for (let z = 0; z < 10; z++)
    for (let x = 0; x < 9; x++) {
      const c = shadeOf('#5c4a6a', 0.85 + s.random() * 0.3);
      s.put(
        { c },
        slab([(x - 4) * 1.2 + (z % 2) * 0.25, -0.08, (z + 0.5) * 1.2 - L / 2], [0.585, 0.08, 0.585], 0.05, 2),
      );
    }
  for (const [x, z, w, l, turn, i] of [
    [-1.4, -3.8, 1.5, 1.1, 0.12, 0],
    [1.8, -1, 1.3, 1.6, -0.1, 1],
    [-1.5, 1.6, 1.6, 1.05, 0.05, 2],
    [1.3, 4.3, 1.7, 1.2, 0.16, 4],
  ] as const) {
    // Four sheets of equal thickness each lie 0.004 higher than the last. Without that step their
    // tops would share one plane and flicker. Each is also smaller, so the lower ones show as
    // borders.
    const c = CLOTHS[i]!;
    s.put({ c: shadeOf(c, 0.8) }, slab([x, 0.005, z], [w, 0.012, l], 0.006, 1, turn));
    s.put({ c: '#b08c58' }, slab([x, 0.009, z], [w * 0.86, 0.012, l * 0.84], 0.006, 1, turn));
    s.put({ c }, slab([x, 0.013, z], [w * 0.8, 0.012, l * 0.76], 0.006, 1, turn));
    // The extra 0.785 is an eighth of a turn, which sets the centre square as a diamond within its
    // carpet.
    s.put({ c: '#c8a468' }, slab([x, 0.017, z], [0.3, 0.012, 0.3], 0.006, 1, turn + 0.785));
  }
  for (const d of [1, -1])
    for (const [z, cloth] of [
      [-3, CLOTHS[d > 0 ? 0 : 1]!],
      [3, CLOTHS[d > 0 ? 3 : 2]!],
    ] as const) {
      const x = d * 6.4;
      s.block([x - d * 0.3, 0.45, z], [0.5, 0.45, 1.6], { c: '#8a5e48', to: '#523844' }, 0.05);
      for (const end of [-1.7, 1.7])
        s.column(
          [
            [x - d * 0.9, 0, z + end],
            [x - d * 0.9, 2.3, z + end],
          ],
          () => 0.06,
          { c: '#a87850' },
          1,
          SECTION.hexa,
        );
      // striped roof
      for (let i = 0; i < 8; i++) {
        // Eight stripes of 0.4375 fill 3.5 units centred on the stall. The width value 0.219 is a
        // hair over half a stripe, which closes the joints; changing the count means changing both
        // numbers.
        const at = z - 1.75 + (i + 0.5) * 0.4375;
        s.put(
          { c: i % 2 ? '#f4e6d0' : cloth },
          loft(
            [
              [x - d * 1.25, 2.15, at],
              [x - d * 0.5, 2.62, at],
              [x + d * 0.8, 2.95, at],
            ],
            { section: SECTION.square, steps: 3, width: () => 0.219, thick: () => 0.03, face: [0, 1, 0] },
          ),
          40,
        );
      }
      // bottles on the counter
      for (let i = 0; i < 5; i++) {
        // Flooring random * 4 gives 0 to 3, so the list and the factor must change together.
        const c = ['#c87aff', '#5ae0d0', '#ff8ab0', '#8a90ff'][Math.floor(s.random() * 4)]!;
        s.put(
          { c, surface: 'glow' },
          slab(
            [x - d * (0.35 + s.random() * 0.3), 1.05 + s.random() * 0.05, z - 1.2 + i * 0.6],
            [0.09, 0.16, 0.09],
            0.06,
          ),
        );
      }
      s.put({ c: '#ffc060', surface: 'glow' }, slab([x - d * 1.2, 1.72, z - 1.3], [0.15, 0.2, 0.15], 0.1));
      s.put({ c: '#ffdf8a', surface: 'glow' }, slab([x - d * 1.2, 1.72, z + 1.3], [0.15, 0.2, 0.15], 0.1));
    }
}
