/*
 * Renders one brain in greys and makes the coloured ones from it by tint, so shape, angle and
 * camera are set in a single place and the copies differ in colour alone.
 */
import { brain } from '../../props/monuments';
import type { Recipe } from '../../recipes/Recipe';
import { copy, thing } from '../kinds';
import type { Pictures } from '../Picture';

const SIZE: [number, number] = [360, 300];
const BRAIN = 'ZhiNao/brain.png';

/** By the number of the race, from the shade to the light. */
const TINTS: NonNullable<Recipe['tint']>[] = [
  ['#0c1c5a', '#2a62d8', '#6ab8ff', '#f0fbff'],
  ['#063a34', '#18a070', '#6af0a8', '#f4fff0'],
  ['#4a0c24', '#d83a3a', '#ff9a70', '#fff6e0'],
  ['#5a2a0c', '#d8902a', '#ffd86a', '#fffbe8'],
  ['#2a0c5a', '#7a3ad8', '#c890ff', '#fdf2ff'],
];

/**
 * The position in TINTS plus one is the file's number: the first row gives brain1.png. The base
 * keeps white light, grey shade and a neutral grade, so no hue of its own enters the copies.
 */
export default {
  [BRAIN]: thing(SIZE, [{ who: brain, turn: 58 }], {
    mood: { fog: '#000000', key: '#ffffff', shade: '#606060', rim: '#ffffff' },
    dots: 1,
    lamps: [],
    camera: { from: [0, 2.2, 6], look: [0, 0.95, 0], fov: 26 },
    finish: { grade: [1, 1] },
  }),
  ...Object.fromEntries(TINTS.map((tint, i) => [`ZhiNao/brain${i + 1}.png`, copy(SIZE, `module/${BRAIN}`, { tint })])),
} satisfies Pictures;
