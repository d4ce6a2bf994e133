/*
 * Covers a green floor with round plates, then plants mushrooms, leaf tufts and a roof rib on each
 * side, all added to the passed Scenery. Plates top out near y = 0, a little above the floor at
 * -0.04. Table rows fix where mushrooms stand and how big they are, while random rolls vary plate
 * tones, glowing spots and leaves. The leaf helper shapes one blade, and the side loop calls it
 * six times per tuft.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The greenhouse in which everything glows. */
export function garden(s: Scenery): void {
  const { length: L, width: W } = TILE;
  s.put({ c: '#27564e' }, slab([0, -0.14, 0], [W / 2 + 1, 0.1, L / 2], 0.001, 12));
  // round stepping plates of old ship steel
  for (let z = 0; z < 6; z++) {
    for (let x = -2; x <= 2; x++) {
      // Rows shift by 0.45 in turn to the right and left, which staggers the plates. They are 1.76
      // across on a pitch of 1.85, leaving 0.09 between neighbours.
      const cx = x * 1.85 + (z % 2 ? 0.45 : -0.45);
      const cz = (z + 0.5) * 2 - L / 2;
      const tone = shadeOf(s.random() < 0.3 ? '#3f7568' : '#4a8474', 0.9 + s.random() * 0.2);
      s.column(
        [
          [cx, -0.2, cz],
          [cx, -0.03, cz],
          [cx, 0, cz],
          [cx, 0.002, cz],
        ],
        (t) => (t > 0.95 ? 0.001 : t > 0.8 ? 0.84 : 0.88),
        { c: tone },
        6,
        SECTION.fine,
      );
    }
  }
  const leaf = (x: number, z: number, a: number, long: number, c: string): void =>
    s.put(
      { c, to: shadeOf(c, 0.45) },
      loft(
        [
          [x, -0.05, z],
          [x + Math.cos(a) * long * 0.3, long * 0.62, z + Math.sin(a) * long * 0.3],
          [x + Math.cos(a) * long * 0.95, long * 0.7, z + Math.sin(a) * long * 0.95],
        ],
        {
          section: SECTION.blade,
          steps: 4,
          // The offset 0.12 gives the root about a third of full width, the peak comes near t =
          // 0.42, and the clamp with 0.93 holds the tip at about a fifth.
          width: (t) => 0.14 * long * Math.sin(Math.min(1, t + 0.12) * Math.PI * 0.93),
          thick: () => 0.012,
          face: [0, 1, 0],
        },
      ),
      50,
    );
  for (const d of [1, -1]) {
    for (const [z, tall, cap, c] of [
      [-4.6, 1.9, 0.95, '#58e8d0'],
      [-1.2, 0.9, 0.5, '#f08ad8'],
      [1.6, 2.6, 1.15, '#7ab8ff'],
      [4.4, 1.1, 0.6, '#c8f06a'],
    ] as const) {
      // Mushrooms taller than 1.5 stand half a unit further out, because their caps are wider and
      // would otherwise reach over the way.
      const x = d * (5.6 + (tall > 1.5 ? 0.5 : 0));
      s.column(
        [
          [x, -0.1, z],
          [x - d * 0.1, tall * 0.6, z],
          [x, tall, z],
        ],
        (t) => 0.1 * tall * (1.25 - t * 0.5),
        { c: '#cfe8d8', to: '#6a9a94' },
        5,
      );
      // The cap keeps its full radius until t = 0.12, then rounds off. At t = 1 the angle is 1.54,
      // just short of a quarter turn, so the radius ends near 0.03 of cap. A factor above about
      // 1.78 would make it negative.
      s.column(
        [
          [x, tall - 0.08, z],
          [x, tall, z],
          [x, tall + cap * 0.55, z],
        ],
        (t) => cap * Math.cos(Math.max(0, t - 0.12) * 1.75),
        { c, to: shadeOf(c, 0.55), surface: 'jelly' },
        7,
        SECTION.fine,
      );
      s.shadow([x, 0.2, z], [0.2, 0.3, 0.2]);
      for (let i = 0; i < 3; i++) {
        const a = s.random() * 6.28;
        s.put(
          { c: '#f4ffe0', surface: 'glow' },
          slab(
            [x + Math.cos(a) * cap * 0.62, tall + cap * 0.3, z + Math.sin(a) * cap * 0.62],
            [0.05, 0.04, 0.05],
            0.02,
          ),
        );
      }
    }
    for (const z of [-3.2, 0.2, 3]) {
      const c = ['#3fae7a', '#2f9a8a', '#58b85a'][Math.floor(s.random() * 3)];
      // Six steps of 1.05 make about one full turn. The jitter stays below 0.5, less than a step,
      // so leaves can't swap places or coincide.
      for (let i = 0; i < 6; i++) leaf(d * 4.9, z, i * 1.05 + s.random() * 0.5, 0.5 + s.random() * 0.4, c);
      s.put({ c: '#ffd88a', surface: 'glow' }, slab([d * 4.9, 0.42, z], [0.055, 0.055, 0.055], 0.03));
    }
    // ribs of the glass roof
    s.column(
      [
        [d * 7.2, -0.2, -2.8],
        [d * 7.3, 3, -2.8],
        [d * 5.4, 5.4, -2.8],
      ],
      () => 0.12,
      { c: '#8fc0b8', surface: 'metal' },
      6,
      SECTION.hexa,
    );
  }
}
