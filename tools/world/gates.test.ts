import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { GROUNDS } from '../../content/art/maps/grounds';
import { gateMesh } from './gates';

vi.mock('./paintedMesh', async (load) => ({
  ...(await load<object>()),
  paintedMesh: (corners: number[][]) => corners,
}));

/** Corners of a block. */
const BLOCK = 24;
/** Metres to either side of the camera, and above it: what is closer fills the picture. */
const ASIDE = 0.3;
const ABOVE = 0.3;

const { rows } = JSON.parse(readFileSync('content/tables/c_camera.json', 'utf8')) as {
  rows: { camera: [number[], number[]] }[];
};
const [right, up] = rows[0]!.camera[0].map((value) => value / 1000) as [number, number];

test.each(GROUNDS)('the camera of the march passes under the gates of the ground %s', (ground) => {
  const corners = gateMesh(ground) as unknown as [x: number, y: number][];
  for (let first = 0; first < corners.length; first += BLOCK) {
    const block = corners.slice(first, first + BLOCK);
    const across = block.map(([x]) => x);
    const isOver = Math.min(...across) < right + ASIDE && Math.max(...across) > right - ASIDE;
    if (isOver) expect(Math.min(...block.map(([, y]) => y))).toBeGreaterThan(up + ABOVE);
  }
});
