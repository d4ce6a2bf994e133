import { copy, signs } from '../kinds';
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
export const VIOLET: [string, string, string, string] = ['#150a34', '#3f2090', '#a060f0', '#f4d8ff'];
export const GOLD: [string, string, string, string] = ['#1e0f1c', '#7a3a1c', '#f0a02a', '#fff4c0'];

const list: Pictures = {
  'Thunder/skill_select_bg0.png': storm([184, 300], { from: [0, 2, 7], look: [0, 2.1, 0], fov: 36 }),
  'Thunder/skill_bg0.png': storm([580, 116], { from: [0, 1.2, 7], look: [0, 0.9, 0], fov: 14 }),
};
for (const [grade, tint] of [VIOLET, GOLD].entries()) {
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
