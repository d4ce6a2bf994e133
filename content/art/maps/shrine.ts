/*
 * Builds one repeating tile of temple floor: staggered stones over a mossy bed, tufts of grass,
 * columns and lanterns on both sides, and a flat seal in the middle. Stones, tufts and rubble
 * share the seeded random sequence of the Scenery, so the order of the draws and loops decides how
 * the whole tile looks. Shapes added with put or column throw no painted shade, which is why
 * separate shadow boxes stand inside columns and lanterns.
 */
import { loft, move, plate, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** Stones of a temple that floats above the clouds. */
export function shrine(s: Scenery): void {
  const { length: L, width: W } = TILE;
  // Goes into the length of 12 exactly ten times. The number of rows must stay whole and even, or
  // the stones would overlap or the stagger would break where one tile meets the next.
  const S = 1.2;
  for (let z = 0; z < L / S; z++)
    for (let x = 0; x < 12; x++) {
      // Even rows shift by -0.275 and odd ones by +0.275, so joints don't line up from row to row.
      const cx = -6.6 + x * S + ((z % 2) - 0.5) * 0.55,
        cz = (z + 0.5) * S - L / 2,
        far = Math.abs(cx) > 4.4;
      // Nearly half of the outer stones are missing, so the floor crumbles towards its rims. The
      // second test runs for outer stones alone, so inner ones use no random value here.
      if (far && s.random() < 0.45) continue;
      const k = 0.88 + s.random() * 0.24,
        sink = far ? s.random() * 0.1 : s.random() * 0.016;
      const moss = s.random() < (far ? 0.4 : 0.13);
      s.put(
        { c: shadeOf(moss ? '#76906a' : s.random() < 0.5 ? '#a89684' : '#968a8e', k) },
        slab(
          [cx, -0.11 - sink, cz],
          [S / 2 - 0.02 - s.random() * 0.02, 0.11, S / 2 - 0.02],
          0.045,
          1,
          (s.random() - 0.5) * (far ? 0.16 : 0.025),
        ),
      );
    }
  // Its top lies at -0.09, below the inner stones, which sink 0.016 at most; it shows through
  // joints and gaps.
  s.put({ c: '#5a7050' }, slab([0, -0.17, 0], [W / 2 + 1, 0.08, L / 2], 0.001, 10));
  for (let i = 0; i < 36; i++) {
    // tufts of grass at the rims and in the cracks
    const d = s.random() < 0.5 ? 1 : -1,
      x = d * (s.random() < 0.2 ? s.random() * 4 : 4.3 + s.random() * 2.9),
      z = (s.random() - 0.5) * L,
      h = 0.12 + s.random() * 0.2;
    // Three blades share one root and lean in directions of their own. They start at -0.1, just
    // inside the bed, so no root hangs in the air.
    for (let k = 0; k < 3; k++) {
      const a = s.random() * 6.28;
      s.put(
        { c: s.random() < 0.5 ? '#86a860' : '#6a9258', to: '#3f5c40' },
        loft(
          [
            [x, -0.1, z],
            [x + Math.cos(a) * h * 0.25, h * 0.55, z + Math.sin(a) * h * 0.25],
            [x + Math.cos(a) * h * 0.7, h, z + Math.sin(a) * h * 0.7],
          ],
          {
            section: SECTION.blade,
            steps: 2,
            // With 1.03 instead of 1 the tip keeps a width of 0.0012 rather than shrinking to
            // zero.
            width: (t) => 0.04 * (1.03 - t),
            thick: () => 0.006,
            face: [Math.cos(a), 0, Math.sin(a)],
          },
        ),
        50,
      );
    }
  }
  for (const d of [1, -1]) {
    // Heights depend on the side so that each side has one broken column, and the two don't face
    // each other: 1.1 at z = -0.4 on one side, 0.8 at z = 3.6 on the other.
    for (const [z, tall, c] of [
      [-4.4, 2.5, '#c4b09a'],
      [-0.4, d > 0 ? 1.1 : 2.7, '#b8a694'],
      [3.6, d > 0 ? 2.6 : 0.8, '#c4b09a'],
    ] as const) {
      const x = d * 5.6;
      s.put({ c: shadeOf(c, 0.86), to: shadeOf(c, 0.6) }, slab([x, 0.14, z], [0.52, 0.2, 0.52], 0.05, 2));
      s.shadow([x, 0.2, z], [0.5, 0.25, 0.5]);
      // The shaft starts at 0.3, inside the base, whose top is at 0.34, so no gap shows. The extra
      // 0.06 at the bottom makes a small foot.
      s.column(
        [
          [x, 0.3, z],
          [x, tall, z],
        ],
        (t) => 0.33 - t * 0.05 + (t < 0.06 ? 0.06 : 0),
        { c, to: shadeOf(c, 0.7) },
        12,
        SECTION.fine,
      );
      s.shadow([x, tall / 2, z], [0.16, tall / 2, 0.16]);
      if (tall > 2) {
        s.put({ c: shadeOf(c, 1.04) }, slab([x, tall + 0.1, z], [0.46, 0.12, 0.46], 0.05));
        // The outline is drawn upright in x and y, then turned to face the middle: its x runs
        // along z, its thickness along x. For a column of 2.5 the cloth hangs from 2.4 down to 1.3
        // at its two points.
        s.put(
          { c: '#e05a3a' },
          move(
            plate(
              [
                [-0.2, 0],
                [0.2, 0],
                [0.2, -1.1],
                [0, -0.9],
                [-0.2, -1.1],
              ],
              0.02,
              0.004,
            ),
            (px, py, pz) => [x - d * (0.36 + pz), tall - 0.1 + py, z + px],
          ),
        );
        // Sits 0.01 nearer the middle than the cloth, so it isn't swallowed by it.
        s.put(
          { c: '#ffe08a', surface: 'glow' },
          move(
            plate(
              [
                [0, 0.1],
                [0.08, 0],
                [0, -0.1],
                [-0.08, 0],
              ],
              0.026,
              0.004,
            ),
            (px, py, pz) => [x - d * (0.37 + pz), tall - 0.55 + py, z + px],
          ),
        );
      } else {
        // the fallen drum lies beside its stump
        s.column(
          [
            [x + d * 0.6, 0.24, z + 0.5],
            [x + d * 1.1, 0.26, z + 1.6],
          ],
          () => 0.3,
          { c: shadeOf(c, 0.9), to: shadeOf(c, 0.6) },
          2,
          SECTION.fine,
        );
        for (let i = 0; i < 5; i++)
          s.put(
            { c: shadeOf(c, 0.8) },
            slab(
              [x + (s.random() - 0.5) * 1.5, 0.06, z + (s.random() - 0.5) * 1.6],
              [0.08 + s.random() * 0.1, 0.08, 0.1],
              0.03,
              1,
              s.random() * 3,
            ),
          );
      }
    }
    // stone lanterns
    for (const z of [-2.4, 1.7]) {
      const x = d * 4.95;
      s.column(
        [
          [x, -0.05, z],
          [x, 0.12, z],
          [x, 0.5, z],
        ],
        (t) => (t < 0.3 ? 0.2 : 0.09),
        { c: '#9a8e90' },
        6,
        SECTION.hexa,
      );
      s.shadow([x, 0.2, z], [0.14, 0.3, 0.14]);
      // Fills the height from 0.51 to 0.73, between the post that ends at 0.5 and the roof that
      // begins at 0.73; the corner bars reach a little beyond both ends and tie the parts
      // together.
      s.put({ c: '#ffb65a', surface: 'glow' }, slab([x, 0.62, z], [0.11, 0.11, 0.11], 0.02));
      for (const [a, b] of [
        [1, 1],
        [1, -1],
        [-1, 1],
        [-1, -1],
      ] as const)
        s.put({ c: '#82777c' }, slab([x + a * 0.12, 0.62, z + b * 0.12], [0.025, 0.13, 0.025], 0.005));
      s.column(
        [
          [x, 0.73, z],
          [x, 0.8, z],
          [x, 0.98, z],
        ],
        (t) => (t < 0.2 ? 0.24 : 0.24 * (1.02 - t)),
        { c: '#a89a9a' },
        6,
        SECTION.hexa,
      );
    }
  }
  // the old seal in the floor
  for (const [r, w, n] of [
    [1.7, 0.09, 1],
    [1.25, 0.05, 1],
    [1.48, 0.1, 12],
  ] as const)
    for (let k = 0; k < n; k++) {
      // Outline of one piece: out along the outer edge, back along the inner one. A single piece
      // stops just short of a full turn so that its ends don't meet; the twelve marks cover 0.2
      // radians each, with gaps between them.
      const o: [number, number][] = [],
        span = n === 1 ? Math.PI * 1.995 : 0.2,
        a0 = (k / n) * Math.PI * 2,
        m = n === 1 ? 48 : 3;
      for (let i = 0; i <= m; i++) {
        const a = a0 + (i / m) * span;
        o.push([Math.sin(a) * (r + w), Math.cos(a) * (r + w)]);
      }
      // Runs backwards so that the outline closes without crossing itself.
      for (let i = m; i >= 0; i--) {
        const a = a0 + (i / m) * span;
        o.push([Math.sin(a) * r, Math.cos(a) * r]);
      }
      // Swaps y and z to lay the upright plate flat, lifted by 0.012 to keep it clear of the
      // stones.
      s.put(
        n === 12 ? { c: '#ffd27a', surface: 'glow' } : { c: '#d8c49c' },
        move(plate(o, 0.02, 0.003), (x, y, z) => [x, 0.012 + z, y]),
      );
    }
}
