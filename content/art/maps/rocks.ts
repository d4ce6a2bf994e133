/*
 * Lays a staggered path of hanging stones, then adds floating boulders, two buoys and a chain on
 * each side of it. The stone helper builds a single stone downwards from its top, so y is the
 * height one walks on. Pieces go into the passed Scenery, with x multiplied by d at the sides.
 */
import { SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** A way over drifting stones, held together by chains and marked by buoys. */
export function rocks(s: Scenery): void {
  const { length: L } = TILE;
  // The stone widens from 0.35 r at its foot to nearly r, draws in to 0.9 r at the rim and closes
  // at 0.001 r for a flat top.
  const stone = (x: number, y: number, z: number, r: number, tall: number, c: string): void =>
    s.column(
      [
        [x + r * 0.1, y - tall, z],
        [x, y - tall * 0.35, z],
        [x, y - 0.07, z],
        [x, y, z],
        [x, y + 0.001, z],
      ],
      (t) => r * (t > 0.97 ? 0.001 : t > 0.88 ? 0.9 : 0.35 + t * 0.72),
      { c, to: '#3a3560' },
      8,
      SECTION.hexa,
    );
  // the way: broad stones close to one another
  for (let row = 0; row < 6; row++)
    for (let i = 0; i < 5; i++) {
      const x = (i - 2) * 1.95 + (row % 2 ? 0.5 : -0.45);
      const z = (row + 0.5) * 2 - L / 2;
      const tone = shadeOf(s.random() < 0.3 ? '#686b8c' : '#5c6080', 0.9 + s.random() * 0.2);
      // Tops sink by at most 0.04, so the path stays nearly level while the depth below varies
      // from 0.7 to 1.3.
      stone(x, -s.random() * 0.04, z, 1.16, 0.7 + s.random() * 0.6, tone);
    }
  for (const d of [1, -1]) {
    // boulders that float beside it
    for (const [x, y, z, r] of [
      [6.4, 0.9, -4.4, 0.9],
      [7.4, 2.2, -1.8, 1.2],
      [6.2, 0.3, 0.4, 0.6],
      [7.1, 1.3, 3.2, 1.05],
      [5.9, 2.9, 5, 0.42],
    ] as const) {
      const c = shadeOf('#7d7a9c', 0.8 + s.random() * 0.3);
      s.solid({ c, to: '#4a4272' }, (b) => b.ball([d * x, y, z], [r, r * 0.78, r * 0.9], 'root'), 0.22, 0.1);
    }
    // buoys: green on the right, red on the left
    const light = d > 0 ? '#5affb0' : '#ff7a6a';
    for (const z of [-3, 3]) {
      s.block([d * 5.1, 0.12, z], [0.3, 0.16, 0.3], { c: '#e0b45a', surface: 'metal' }, 0.06);
      // The post begins at 0.25, inside the foot that ends at 0.28, and its top at 1.15 reaches
      // into the lamp, which begins at 1.14.
      s.column(
        [
          [d * 5.1, 0.25, z],
          [d * 5.1, 1.15, z],
        ],
        (t) => 0.2 - t * 0.12,
        { c: '#c8503c', to: '#f0e6d8' },
        3,
        SECTION.hexa,
      );
      s.put({ c: light, surface: 'glow' }, slab([d * 5.1, 1.3, z], [0.13, 0.16, 0.13], 0.06));
    }
    // The chain ends on the axes of the two buoys, which hides its ends inside them, and sags from
    // 0.45 to 0.12 midway. Moving the buoys means moving these points too.
    s.column(
      [
        [d * 5.1, 0.45, -3],
        [d * 5.1, 0.12, 0],
        [d * 5.1, 0.45, 3],
      ],
      () => 0.045,
      { c: '#8a93ac', surface: 'metal' },
      6,
      SECTION.hexa,
    );
  }
}
