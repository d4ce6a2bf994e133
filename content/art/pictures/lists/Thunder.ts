/*
 * Pairs small built scenes with two stormy backgrounds, then recolours those backgrounds for the
 * higher grades. Each scene function puts its shapes into the Scenery it is given and returns
 * nothing; `thing` makes a 130 by 130 picture of it. The grade 0 backgrounds and type_6_1 are
 * sources that other entries copy by their `module/` path, so renaming one of those keys means
 * changing the path as well. The loops at the end add their entries before the list is exported.
 */
import { type Scenery, shadeOf, slab } from '../../maps/scenery';
import { flag } from '../../props/features';
import { summonGate } from '../../props/rewards';
import { puff, put, rings } from '../../props/shapes';
import { crate, lantern } from '../../props/things';
import { copy, signs, thing } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/** Storm clouds along the edges, nearly dark inside. */
const storm = (size: [number, number], camera: Photo['camera']): Photo => ({
  size,
  dots: 1.5,
  quality: 66,
  mood: { fog: '#141a52', key: '#8a9cf0', shade: '#2c2f86', rim: '#7ae8ff' },
  light: [0.2, 0.9, 0.4],
  fog: [7, 14],
  paint: (p) =>
    p.sky([
      [0, '#0a0e34'],
      [0.5, '#141c5c'],
      [1, '#0a0e34'],
    ]),
  actors: ['storm'],
  lamps: [
    { at: [0.9, 3.3, 1.4], colour: '#7ae8ff', reach: 3.4, strength: 3 },
    { at: [-0.9, 0.9, 1.7], colour: '#5a9aff', reach: 2.8, strength: 2.2 },
  ],
  camera,
  finish: {
    halo: [{ at: [0.7, 0.2], colour: '#7ae8ff', size: 0.26, strength: 0.5 }],
    grade: [1.1, 1.1, 1.1],
    edge: '#7ae8ff',
  },
});
/**
 * The four colours run from dark to light and serve as a tint; this one makes grade 1, GOLD grade
 * 2.
 */
export const VIOLET: [string, string, string, string] = ['#150a34', '#3f2090', '#a060f0', '#f4d8ff'];
export const GOLD: [string, string, string, string] = ['#1e0f1c', '#7a3a1c', '#f0a02a', '#fff4c0'];

const STONE = { c: '#8a90c0', to: '#4a4f88' } as const;

/** Where the party stands: a flag on a stone. */
function camp(s: Scenery): void {
  s.put(
    STONE,
    rings(
      8,
      [
        [0.5, 0],
        [0.44, 0.2],
        [0.3, 0.26],
      ],
      0.06,
      s.random,
    ),
    10,
  );
  flag(s, [-0.25, 0.2, 0], 1.5, '#ff9a2a', 0.9);
}
/** A basin with warm water that shines. */
function spring(s: Scenery): void {
  s.put(
    STONE,
    rings(24, [
      [0.95, 0],
      [1.02, 0.34],
      [0.84, 0.36],
      [0.82, 0.24],
    ]),
    26,
  );
  // The water rises to 0.28, below the rim at 0.36, so a lip of stone still shows above it.
  s.put(
    { c: '#5af0d8', surface: 'glow' },
    rings(24, [
      [0.84, 0.24],
      [0.82, 0.28],
    ]),
    30,
  );
  // Wider puffs float higher: a width of 0.3 gives a height of 0.52 + 0.48 = 1, while 0.22 gives
  // 0.872.
  for (const [x, z, wide] of [
    [-0.36, 0, 0.3],
    [0.2, -0.2, 0.36],
    [0.4, 0.24, 0.22],
  ] as const)
    puff(s, [x, 0.52 + wide * 1.6, z], wide, 0.44, { c: '#d8fff4', to: '#8ad8e0', edge: 0 }, 4);
  lantern(s, [0.98, 0.3, 0.3], 0.5);
}
/** A stall under a striped roof. */
function stall(s: Scenery): void {
  const wood = { c: '#b07a50', to: '#6a4440' } as const;
  // Slab sizes are half extents, so the counter's top is 0.62 + 0.06 = 0.68, the height at which
  // the crate and the lantern are set below.
  s.put(wood, slab([0, 0.62, 0.1], [0.95, 0.06, 0.4], 0.03));
  s.put({ c: '#3f6ad8', to: '#26408a' }, slab([0, 0.32, 0.42], [0.9, 0.28, 0.03], 0.02));
  for (const x of [-0.9, 0.9])
    s.column(
      [
        [x, 0, 0],
        [x, 1.6, 0],
      ],
      () => 0.05,
      wood,
      2,
    );
  // Seven strips, each 2 × 0.155 = 0.31 wide and 0.31 apart, meet edge to edge from -1.085 to
  // 1.085. Even ones are red, so both ends of the roof are red.
  for (let i = 0; i < 7; i++) {
    const colour = i % 2 ? '#fff0e0' : '#e8483a';
    const strip = slab([0, 0, 0], [0.155, 0.03, 0.52], 0.01);
    s.put({ c: colour, to: shadeOf(colour, 0.7) }, put(strip, [-0.93 + i * 0.31, 1.62, 0.16], [26, 0, 0]));
  }
  crate(s, [-0.5, 0.68, 0.1], 0.34);
  lantern(s, [0.5, 0.68, 0.1], 0.5);
}

const list: Pictures = {
  'Thunder/type_1.png': thing([130, 130], camp),
  'Thunder/type_3.png': thing([130, 130], spring),
  'Thunder/type_5.png': thing([130, 130], stall),
  'Thunder/type_6_1.png': thing([130, 130], (s) => summonGate(s, [0, 0, 0], 1)),
  'Thunder/type_6_0.png': copy([130, 130], 'module/Thunder/type_6_1.png', {
    tint: ['#141a3a', '#3a4270', '#6a74a8', '#a8b0d8'],
  }),
  'Thunder/skill_select_bg0.png': storm([184, 300], { from: [0, 2, 7], look: [0, 2.1, 0], fov: 36 }),
  'Thunder/skill_bg0.png': storm([580, 116], { from: [0, 1.2, 7], look: [0, 0.9, 0], fov: 14 }),
};
for (const [grade, tint] of [VIOLET, GOLD].entries()) {
  // The size is the source's 184 by 300 times its 1.5 dots, and 870 by 174 below follows from 580
  // by 116 in the same way; change them together.
  list[`Thunder/skill_select_bg${grade + 1}.png`] = copy([276, 450], 'module/Thunder/skill_select_bg0.png', { tint });
  list[`Thunder/skill_bg${grade + 1}.png`] = copy([870, 174], 'module/Thunder/skill_bg0.png', { tint });
}
for (const [i, colour] of ['blue', 'violet', 'gold'].entries())
  list[`Thunder/skill_${i + 1}.png`] = signs(
    [64, 64],
    [`${colour}/card-random`, [0, 0, 1, 1]],
    [`${colour}/lightning-tree`, [0.5, 0.46, 0.5, 0.5]],
  );
export default list;
