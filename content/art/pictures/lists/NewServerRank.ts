/*
 * Describes the pictures of four ranking races: a wide banner, two page icons and a numbered icon
 * for each. RACES holds what differs between them, and the loop at the end turns one record into
 * four entries of the exported list. The scene functions wall and market are handed to a banner as
 * actors and draw into the scene they are given. A new race needs its record here and a label in
 * the loop's table of numbers.
 */
import type { Scenery } from '../../maps/scenery';
import { room } from '../../props/places';
import { card } from '../../props/rewards';
import { gem, heap, house } from '../../props/shapes';
import { crate, lantern } from '../../props/things';
import { banner, signs } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/**
 * Shared by the four banners, so that they stay interchangeable in size.
 */
const HEAD: [number, number] = [682, 190];

/** The crew's wall, one frame still empty. */
function wall(s: Scenery): void {
  room(s, 6, '#4a4a88', '#5a5488', '#8a90c8', -1.2);
  const colours = ['#3a78e0', '#c84a5a', '#3aa87a', '#e8983a', '#8a4ae0', '#2a9ab0'];
  for (let i = 0; i < 12; i++) {
    // Six frames to a row. For example, i = 8 falls in column 2 of the lower row, at x = 1.85 and
    // y = 0.76.
    const at: [number, number, number] = [0.75 + (i % 6) * 0.55, 1.42 - Math.floor(i / 6) * 0.66, -1];
    // Steps of 5 through six colours give the order 0, 5, 4, 3, 2, 1, and the lower row repeats it
    // column by column. Frame 8 would get colour 4, but takes the dark blue of an empty frame
    // instead.
    card(s, at, 0.56, i === 8 ? '#2a2f58' : colours[(i * 5) % 6]);
  }
}

function market(s: Scenery): void {
  // The houses stand at z = -1.7 and beyond, well behind the crate. The const assertion keeps each
  // row a tuple; without it, numbers and colours would merge into one union type.
  for (const [x, z, c, t] of [
    [0.1, -1.8, '#e0603a', 10],
    [1.9, -2.1, '#3a78d8', -6],
    [3.6, -1.7, '#e8a03a', -14],
  ] as const)
    house(s, [x, 0, z], [1.5, 1.1, 1], '#f4e0c4', c, t);
  crate(s, [1.58, 0, 0.1], 0.62, '#c88a4a', 6);
  // Shares x and z with the crate and starts at 0.6, close to the crate's 0.62, so the two must be
  // moved or resized together.
  heap(s, [1.58, 0.6, 0.1], 0.3, 0.22, 16, 'gem', 0.26);
  // The consume banner sets a lamp at each of these x values and one at the crate's 1.58. Moving a
  // lantern here leaves its light behind.
  for (const x of [0.35, 2.75]) lantern(s, [x, 0, 0.5], 0.6);
}

/**
 * The key goes into the banner's file name. The order of pages matters: the first gets the trophy,
 * the second the crosshair. The number in home picks the label and names the fourth file.
 */
const RACES: Record<string, { pages: [string, string]; home: number; sign: string; head: Photo }> = {
  combat: {
    pages: ['CombatView', 'CombatTargetView'],
    home: 902,
    sign: 'gold/crossed-swords',
    head: banner(HEAD, {
      mood: 'arena',
      ground: 'arena',
      paint: (p) =>
        p
          .sky([
            [0, '#140c30'],
            [0.55, '#5a2f86'],
            [1, '#e8709a'],
          ])
          .stars(60, 0.5),
      actors: [
        { who: '陆远', at: [0.62, 0, 0.4], turn: 68, clip: 'mobileAttack', time: 0.3, face: 'shout' },
        { who: '雷虎', at: [-0.25, 0, -0.7], turn: 66, clip: 'run', time: 0.2, face: 'shout' },
        { who: '烬川', at: [2.15, 0, 0.4], turn: -48, clip: 'attack', time: 0.5, face: 'shout' },
        { who: '炉骨', at: [3.05, 0, -0.7], turn: -50, clip: 'run', time: 0.2, face: 'shout' },
      ],
      lamps: [{ at: [1.4, 1.2, 0.6], colour: '#ffe0a0', reach: 2, strength: 1.4 }],
      effects: [{ name: 'hit_cut', race: 'god', at: [1.36, 0.95, 0.5], age: 0.2, size: 0.5 }],
      camera: { from: [0.1, 0.85, 6.4], look: [0.1, 0.92, 0], fov: 18 },
    }),
  },
  heroStar: {
    pages: ['HeroStarView', 'HeroStarTargetView'],
    home: 901,
    sign: 'gold/round-star',
    head: banner(HEAD, {
      mood: 'dusk',
      paint: (p) =>
        p
          .sky([
            [0, '#141a5c'],
            [0.6, '#6a4ab0'],
            [1, '#f08a9a'],
          ])
          .stars(80, 0.8),
      actors: [
        { who: 'masts', at: [0.6, -2.4, -2.6] },
        {
          who: '萤火',
          at: [1.5, -0.3, 0.3],
          turn: 20,
          face: 'shout',
          bare: true,
          pose: { handL: [0.3, 0.85, 0.3], handR: [-0.5, -0.2, 0.4], head: [-12, 16, 0], wind: 30 },
        },
        (s) => {
          // The gems follow a shallow arc from x = 1.0 to 2.68: y starts at 1.42, peaks near 1.58
          // at i = 2 and is back at about 1.41 at i = 4.
          for (let i = 0; i < 5; i++)
            gem(s, [1.0 + i * 0.42, 1.42 + Math.sin(i * 0.8) * 0.16, 0.2], 0.3, '#ffb81a', [90, 0, 0]);
        },
      ],
      lamps: [{ at: [2.4, 1.5, 0.8], colour: '#ffd86a', reach: 2.4, strength: 1.2 }],
      camera: { from: [-0.6, 1.15, 6.3], look: [-0.6, 0.8, 0], fov: 20.5 },
      finish: { halo: [0.78, 0.2], motes: 20 },
    }),
  },
  illustrate: {
    pages: ['IllustrateView', 'IllustrateTargetView'],
    home: 900,
    sign: 'violet/open-book',
    head: banner(HEAD, {
      mood: 'brass',
      actors: [wall, { who: '豆丁', at: [0.45, 0, 0.2], turn: 150, bare: true }],
      lamps: [{ at: [2.2, 1.6, 0.4], reach: 3, strength: 1 }],
    }),
  },
  consume: {
    pages: ['ConsumeView', 'ConsumeTargetView'],
    home: 903,
    sign: 'blue/cut-diamond',
    head: banner(HEAD, {
      mood: 'dusk',
      ground: 'home',
      paint: (p) =>
        p.sky([
          [0, '#2a2a88'],
          [1, '#ffb08a'],
        ]),
      actors: [
        market,
        {
          who: '螺丝',
          at: [0.9, 0, 0.35],
          turn: 60,
          bare: true,
          pose: { handR: [0.1, -0.3, 0.7], handL: [0.3, -0.5, 0.5] },
        },
        {
          who: '糖霜',
          at: [2.25, 0, 0.35],
          turn: -56,
          face: 'shout',
          bare: true,
          pose: { handL: [0, -0.2, 0.75], handR: [-0.4, -0.3, 0.4] },
        },
      ],
      lamps: [
        { at: [1.58, 1.1, 0.9], colour: '#8ad8ff', reach: 1.8, strength: 1 },
        { at: [0.35, 0.6, 1], reach: 2 },
        { at: [2.75, 0.6, 1], reach: 2 },
      ],
    }),
  },
};

const list: Pictures = {};
for (const [race, { pages, home, sign, head }] of Object.entries(RACES)) {
  list[`NewServerRank/intr_${race}.png`] = head;
  list[`NewServerRank/icon_NewServerRank${pages[0]}.png`] = signs(
    [76, 76],
    ['gold/trophy-cup', [0.18, 0.4, 0.64, 0.6]],
    [sign, [0.2, 0, 0.6, 0.6]],
  );
  // The race's sign fills the middle half of the crosshair: 0.25 of margin, 0.5 of sign, 0.25 of
  // margin.
  list[`NewServerRank/icon_NewServerRank${pages[1]}.png`] = signs(
    [76, 76],
    ['red/crosshair', [0, 0, 1, 1]],
    [sign, [0.25, 0.25, 0.5, 0.5]],
  );
  // The exclamation mark silences the type check, so a home outside these four numbers would pass
  // the compiler and leave the label undefined.
  const name = { 900: '图鉴排行', 901: '星级排行', 902: '战力排行', 903: '消费排行' }[home]!;
  // The pattern matches the word before the slash, so 'gold/crossed-swords' becomes
  // 'violet/crossed-swords' and the four medals share one colour. The sign named in RACES must
  // therefore exist in violet too.
  list[`NewServerRank/icon_${home}.png`] = {
    size: [80, 80],
    layers: [
      { sign: sign.replace(/^\w+/, 'violet'), medal: true, at: [0.14, 0, 0.72, 0.72] },
      { word: name, at: [0, 0.66, 1, 0.34] },
    ],
  };
}
export default list;
