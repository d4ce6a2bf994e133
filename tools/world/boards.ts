/** The floor between the round platforms of the terrace, which is one plain surface. */
import { shadeOf, slab, TILE } from '../../content/art/maps/scenery';
import { EYES, joinedMesh, type Piece } from './paintedMesh';

const ROWS = 20;
const WIDE = 5.9;
/** The platform in the middle covers what is nearer. */
const PLATFORM = 4.4;

export function boardsMesh(): Uint8Array {
  const pieces: Piece[] = [];
  const half = TILE.length / ROWS / 2;
  for (let row = 0; row < ROWS; row++) {
    const z = (row + 0.5) * half * 2 - TILE.length / 2;
    // three boards to a row, shifted from one row to the next
    const joints = [-WIDE, -2.4 + (row % 3) * 0.9, 1.5 + ((row * 2) % 3) * 0.9, WIDE];
    for (let i = 0; i < 3; i++) {
      const [from, to] = [joints[i]!, joints[i + 1]!];
      if (Math.max(Math.hypot(from, z), Math.hypot(to, z)) < PLATFORM) continue;
      const tone = 0.84 + ((row * 7 + i * 5) % 6) * 0.07;
      pieces.push({
        shape: slab([(from + to) / 2, -0.12, z], [(to - from) / 2 - 0.02, 0.03, half - 0.02], 0.015),
        colour: shadeOf('#5c6ca4', tone),
      });
    }
  }
  for (const x of [-5.3, 5.3])
    pieces.push({
      shape: slab([x, -0.08, 0], [0.05, 0.02, TILE.length / 2], 0.01),
      colour: '#ffd27a',
      surface: 'glow',
    });
  return joinedMesh(pieces, EYES.ground);
}
