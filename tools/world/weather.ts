/** What is in the air above each ground. */
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { Effect, Emitter } from '../../content/art/fx/effects';
import { dice } from '../../content/art/geo/dice';
import type { Ground } from '../../content/art/maps/grounds';
import type { Files } from './figure';
import { writeDocument } from './writeDocument';
import { writeMesh } from './writeMesh';

type Four = [number, number, number, number];
/**
 * The names of these members go into each material as the names of its vectors, so renaming one
 * changes the files as well.
 */
interface Weather {
  /** Metres a second, and how far it sways. */
  drift: Four;
  /** Half width, half height, turns, and how sharp its edge is. */
  flake: Four;
  tint: Four;
}
/**
 * Each key is also the file name of a material. `satisfies` checks the entries but keeps the exact
 * keys, so that `WEATHER` can't name a kind that isn't here.
 */
const KINDS = {
  motes: { drift: [0.15, 0.1, -0.2, 0.5], flake: [0.035, 0.035, 0, 0], tint: [1, 0.92, 0.7, 0.9] },
  stardust: { drift: [0.3, -0.1, -1.6, 0.2], flake: [0.03, 0.03, 0, 0], tint: [0.75, 0.95, 1, 0.95] },
  ash: { drift: [1.5, -0.5, -0.6, 0.5], flake: [0.05, 0.035, 2.2, 0.8], tint: [0.9, 0.66, 0.42, 0.75] },
  bubbles: { drift: [0.1, 0.6, -0.1, 0.4], flake: [0.09, 0.09, 0, 0.3], tint: [1, 0.78, 0.98, 0.5] },
  spores: { drift: [0.1, 0.35, -0.1, 0.6], flake: [0.05, 0.05, 0, 0], tint: [0.72, 1, 0.78, 0.95] },
  rain: { drift: [-1.6, -13, -1.2, 0], flake: [0.014, 0.7, 0, 0], tint: [0.78, 0.9, 1, 0.7] },
  embers: { drift: [0.5, 1.3, -0.4, 0.5], flake: [0.035, 0.045, 0, 0.2], tint: [1, 0.6, 0.22, 1] },
  petals: { drift: [0.7, -0.65, -0.5, 0.5], flake: [0.085, 0.055, 1.8, 0.9], tint: [1, 0.72, 0.76, 0.95] },
  glitter: { drift: [0.1, -0.4, -0.2, 0.2], flake: [0.05, 0.05, 2.6, 0.6], tint: [0.9, 0.97, 1, 0.9] },
  snow: { drift: [0.3, -0.9, -0.3, 0.4], flake: [0.05, 0.05, 0, 0.2], tint: [1, 1, 1, 0.9] },
  paper: { drift: [0.15, -0.9, -0.1, 0.4], flake: [0.07, 0.045, 3, 1], tint: [1, 0.8, 0.42, 0.95] },
} satisfies Record<string, Weather>;

/**
 * A ground without an entry doesn't compile. Several grounds may share a kind, as forge and market
 * do with embers.
 */
export const WEATHER: Record<Ground, keyof typeof KINDS> = {
  deck: 'motes',
  rocks: 'stardust',
  scrap: 'ash',
  dream: 'bubbles',
  garden: 'spores',
  storm: 'rain',
  forge: 'embers',
  shrine: 'petals',
  mirror: 'glitter',
  market: 'embers',
  front: 'snow',
  tower: 'snow',
  arena: 'paper',
  home: 'petals',
};

/** Far lightning now and then, small enough for everybody's eyes. */
export const LIGHTNING: Effect = {
  length: 9,
  parts: [0.5, 4.4, 5.2].flatMap((delay, i): Emitter[] => {
    // Both lists are read by the index of the delay, so a fourth flash needs a fourth number in
    // each. The flash at 4.4 seconds, for instance, stands at x = 8 and leans by -0.2.
    const at: [number, number, number] = [[-9, 8, 1][i]!, 10.5, 34];
    const lean = [0.25, -0.2, 0.1][i]!;
    const colour: [string, string, string] = ['#e8f8ff', '#9ae0ff', '#5a8ad8'];
    // Glow and bolt start together, and the bolt goes out 0.15 seconds earlier. The last glow ends
    // at 5.7, which leaves 3.3 of the nine seconds dark.
    return [
      { sprite: 'glow', count: 1, delay, life: [0.5, 0.5], at, size: [5, 6, 6], colour, alpha: 0.35 },
      { sprite: 'bolt', count: 1, delay, life: [0.35, 0.35], at, size: [4.2, 4.4, 4.4], colour, angle: [lean, lean] },
    ];
  }),
};

/**
 * Makes 440 corners and 660 indices. Indices have 16 bits, so 16384 squares would be the limit.
 */
const COUNT = 110;
/**
 * Five floats for each corner, in the order in which `flakes` pushes them: three random numbers in
 * the place of a position, then which corner it is.
 */
const FLAKE = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
]);

/** Squares that know no more than a number of their own; the shader lets them fly. */
function flakes(): Uint8Array {
  const random = dice(7);
  const values: number[] = [];
  const indices: number[] = [];
  for (let i = 0; i < COUNT; i++) {
    const seed = [random(), random(), random()];
    // All four corners carry the same random numbers, else the square would be torn apart. The
    // bits of k give the corners (0,0), (1,0), (0,1) and (1,1).
    for (let k = 0; k < 4; k++) values.push(...seed, k & 1, k >> 1);
    // Two triangles with the same winding that share the edge from 1 to 2. The third square gets
    // 8, 9, 10, 10, 9, 11.
    indices.push(...[0, 1, 2, 2, 1, 3].map((k) => i * 4 + k));
  }
  // The bounds are set by hand: the stored positions are random numbers, not places in the world,
  // so nothing could be measured from them.
  return writeMesh({
    declaration: FLAKE,
    bounds: { centre: [0, 4, 6], radius: 20 },
    vertices: new Uint8Array(Float32Array.from(values).buffer),
    indices: Uint16Array.from(indices),
  });
}

/**
 * One mesh serves every kind of weather; only the materials differ, one for each entry of `KINDS`.
 */
export function weatherFiles(): Files {
  const files: Files = { 'weather/weather.lm': flakes() };
  for (const [name, values] of Object.entries(KINDS))
    files[`weather/${name}.lmatdata`] = writeDocument({
      version: 'MATERIAL:02',
      props: { type: 'WeatherMaterial', vectors: Object.entries(values).map(([name, value]) => ({ name, value })) },
    });
  return files;
}
