/*
 * Covers a blue sheet with a honeycomb of ice plates, then adds crystal shards and a framed mirror
 * on each side, all into the passed Scenery. The shard helper shapes one crystal from a foot, a
 * height and a lean, and the side loop feeds it table rows with x and lean multiplied by d.
 */
import { loft, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

/** The ring of ice that shows everybody twice. */
export function mirror(s: Scenery): void {
  const { length: L, width: W } = TILE;
  s.put({ c: '#4a7cc8' }, slab([0, -0.25, 0], [W / 2 + 1, 0.1, L / 2], 0.001, 6));
  const r = 1.18;
  for (let row = 0; row < 6; row++)
    for (let i = -3; i <= 3; i++) {
      const x = i * r * 1.74 + (row % 2 ? r * 0.87 : 0);
      // Plates beyond 6 are dropped before their tone is rolled. With a pitch of 2.05, even rows
      // keep five plates and odd rows, shifted by half a pitch, keep six.
      if (Math.abs(x) > 6) continue;
      const z = (row + 0.5) * 2 - L / 2;
      const c = shadeOf(s.random() < 0.3 ? '#48698a' : '#3f5f80', 0.92 + s.random() * 0.14);
      s.column(
        [
          [x, -0.3, z],
          [x, -0.04, z],
          [x, 0, z],
          [x, 0.001, z],
        ],
        (t) => (t > 0.96 ? 0.001 : t > 0.85 ? r - 0.1 : r - 0.04),
        { c, to: '#4a74c0', span: [-0.2, 0] },
        7,
        SECTION.hexa,
      );
    }
  // The shaft keeps its width up to t = 0.7, then narrows to a small but nonzero tip; taller
  // shards are thicker too. Lean also moves the tip along z, so a negated lean flips both
  // directions.
  const shard = (x: number, z: number, tall: number, lean: number, c: string): void =>
    s.put(
      { c, to: shadeOf(c, 0.7), surface: 'gem' },
      loft(
        [
          [x, -0.2, z],
          [x + lean * 0.5, tall * 0.7, z + lean * 0.2],
          [x + lean * 0.75, tall, z + lean * 0.3],
        ],
        { section: SECTION.hexa, steps: 4, width: (t) => (t > 0.7 ? (1.02 - t) * 1.2 : 0.36) * (0.45 + tall * 0.18) },
      ),
      20,
    );
  for (const d of [1, -1]) {
    for (const [x, z, tall, lean, c] of [
      [6.1, -4.6, 2.9, 0.5, '#5ab4e0'],
      [5.6, -3.9, 1.4, -0.4, '#9c8ce0'],
      [6.8, -4, 2, 0.7, '#7ab8dc'],
      [6.3, 1, 3.6, 0.3, '#7c98e0'],
      [5.6, 1.7, 1.5, -0.5, '#8ae0ff'],
      [6.2, 4.6, 1.9, 0.6, '#a898e0'],
    ] as const)
      shard(d * x, z, tall, d * lean, c);
    // a mirror in a silver frame
    s.block([d * 6.2, 1.35, -1.5], [0.1, 1.4, 0.85], { c: '#d8e0f0', surface: 'metal' }, 0.08, d * 0.25);
    // The pane shares the frame's turn and stands 0.1 proud of it towards the way; being smaller,
    // it leaves the silver showing around it.
    s.put({ c: '#e8fbff', surface: 'gem' }, slab([d * 6.08, 1.4, -1.47], [0.08, 1.2, 0.66], 0.04, 1, d * 0.25));
    s.put({ c: '#fff0c0', surface: 'glow' }, slab([d * 6.15, 2.9, -1.5], [0.12, 0.12, 0.12], 0.06));
  }
}
