/*
 * Builds one repeating stretch of bridge into the scenery it is given and returns nothing. Paving
 * comes first, then the beam beneath it, then rail, posts and chains for each side, mirrored by
 * `d`. Only the paving draws from the scenery's random series, two numbers per stone, so changes
 * there also shift whatever the caller draws afterwards.
 */
import { SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** A bridge of the lamp towers, high above the clouds. */
export function tower(s: Scenery): void {
  const { length: L } = TILE;
  const size = 1.5;
  for (let z = 0; z < L / size; z++) {
    for (let x = 0; x < 6; x++) {
      const cx = (x - 2.5) * size + ((z % 2) - 0.5) * 0.3;
      const tone = s.random() < 0.2 ? '#3b6270' : '#456e7b';
      s.put(
        { c: shadeOf(tone, 0.9 + s.random() * 0.2) },
        slab([cx, -0.12, (z + 0.5) * size - L / 2], [size / 2 - 0.02, 0.12, size / 2 - 0.02], 0.045, 3),
      );
    }
  }
  // The beam's top at -0.2 reaches just above the undersides of the stones at -0.24, which closes
  // the joints from below.
  s.put({ c: '#3c5a68', to: '#22384a' }, slab([0, -0.7, 0], [5, 0.5, L / 2], 0.05));
  for (const d of [1, -1]) {
    s.put({ c: '#d8a85a', surface: 'metal' }, slab([d * 4.85, 0.06, 0], [0.14, 0.1, L / 2], 0.03));
    for (const z of [-4, 0, 4]) {
      s.block([d * 5, 0.3, z], [0.32, 0.5, 0.32], { c: '#7fa8ae', to: '#486a78' }, 0.06);
      // every third post is a lamp on an arch that leans over the way
      if (z === 0) {
        s.column(
          [
            [d * 5, 0.7, z],
            [d * 5.2, 2.2, z],
            [d * 5.0, 3.5, z],
            [d * 4.55, 3.8, z],
          ],
          (t) => 0.13 - t * 0.06,
          { c: '#d8a85a', surface: 'metal' },
          8,
          SECTION.hexa,
        );
        s.column(
          [
            [d * 4.55, 3.75, z],
            [d * 4.55, 3.4, z],
          ],
          () => 0.02,
          { c: '#8a6a3c' },
          1,
          SECTION.hexa,
        );
        s.put({ c: '#ffe9a8', surface: 'glow' }, slab([d * 4.55, 3.18, z], [0.15, 0.2, 0.15], 0.07));
        // The cap spans 3.38 to 3.46: it rests on the lamp's top at 3.38 and hides the wire's end
        // at 3.4.
        s.put({ c: '#d8a85a', surface: 'metal' }, slab([d * 4.55, 3.42, z], [0.2, 0.04, 0.2], 0.02));
      } else {
        s.column(
          [
            [d * 5, 0.75, z],
            [d * 5, 1.05, z],
          ],
          (t) => 0.22 - t * 0.1,
          { c: '#d8a85a', surface: 'metal' },
          2,
          SECTION.hexa,
        );
        s.put({ c: '#7affea', surface: 'glow' }, slab([d * 5, 1.16, z], [0.1, 0.12, 0.1], 0.05));
      }
    }
    // chains between the posts
    for (const z of [-6, -4, 0, 4]) {
      // The chains at -6 and 4 are halves of one that crosses the seam: both are at height 0.36
      // where the tile ends, so the next repeat carries on. The ends at 6 and -6 are written out
      // and meet only for a tile 12 long.
      const to = z === -6 ? -4 : z + (z === 4 ? 2 : 4);
      const sag = z === -6 || z === 4 ? 0.45 : 0.28;
      s.column(
        [
          [d * 5, z === -6 ? 0.36 : 0.62, z],
          [d * 5, sag, (z + to) / 2],
          [d * 5, z === 4 ? 0.36 : 0.62, to],
        ],
        () => 0.035,
        { c: '#8a9aa8', surface: 'metal' },
        5,
        SECTION.hexa,
      );
    }
  }
}
