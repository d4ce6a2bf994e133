/*
 * Assembles the world map's pictures in one list that is filled in two stages. A painted night
 * ground and a chain of lanterns are written out by hand; loops at the end then add the rest under
 * computed keys. Each record in SEAS feeds three pictures: a view from above, a wide view with a
 * painted sky, and a medal sign. The first two share the record's actors, air and lamps, so a
 * change there shows in both. Chapter titles come from table rows.
 */
import { tables } from '../../cast/rows';
import type { V3 } from '../../geo/solid';
import { dawnSea, echoValley, longCoast, lostDeep, stormGate, undrawnSea } from '../../props/seas';
import { lantern } from '../../props/things';
import { sign, word } from '../kinds';
import { type Air, MOODS } from '../moods';
import type { Lamp, Photo, Pictures, Role, Who } from '../Picture';

/**
 * The second lean value takes the opposite sign to the turn, so ships facing either way tip alike:
 * a turn of 64 gives -6, a turn of -60 gives 6. A turn of 0 counts with the negative ones.
 */
const ship = (who: string, at: V3, turn: number, size: number): Role => ({
  who,
  at,
  turn,
  size,
  lean: [0, turn > 0 ? -6 : 6],
  shadow: false,
});

interface Sea {
  sign: string;
  actors: (Who | Role)[];
  air: Air;
  lamps: Lamp[];
  /** Above, at half height, and at the horizon. */
  sky: [string, string, string];
}

/**
 * The order is part of the file names, since the loop below numbers the pictures by position.
 * Moving a record or putting one in between renames the pictures of those after it; new seas
 * belong at the end.
 */
const SEAS: Sea[] = [
  {
    sign: 'blue/anchor',
    actors: ['harbour', ship('corvette', [-2.6, 1.5, 1.7], 64, 0.42), ship('monster_24', [3.5, 1.9, -1.4], -60, 0.3)],
    air: MOODS.day,
    lamps: [{ at: [-0.85, 2.9, -0.1], reach: 2.2, strength: 0.5 }],
    sky: ['#3a5ad0', '#8ab0f8', '#ffe8d0'],
  },
  {
    sign: 'violet/lightning-storm',
    actors: [stormGate],
    air: { fog: '#4a4aa0', key: '#d8d8ff', shade: '#4a4498', rim: '#ffb070' },
    lamps: [
      { at: [0, 2.4, -1.2], colour: '#ff9a4a', reach: 4, strength: 1.1 },
      { at: [-2.7, 2.2, 1.4], colour: '#8ae8ff', reach: 2, strength: 0.9 },
      { at: [2.7, 2.2, 1.4], colour: '#8ae8ff', reach: 2, strength: 0.9 },
    ],
    sky: ['#141a52', '#3a3a8c', '#c8688a'],
  },
  {
    sign: 'gold/lighthouse',
    actors: [longCoast, ship('corvette', [-0.9, 1.3, 2.2], 70, 0.34), ship('monster_24', [-3.0, 1.8, 0], 60, 0.3)],
    air: MOODS.dusk,
    lamps: [{ at: [1.7, 3.6, 0.3], colour: '#ffc46a', reach: 3, strength: 0.9 }],
    sky: ['#3a3a98', '#c87aa8', '#ffd0a0'],
  },
  {
    sign: 'green/crystal-cluster',
    actors: [echoValley],
    air: { fog: '#5a4ab8', key: '#e0dcff', shade: '#4a3fa0', rim: '#ffc8f0' },
    lamps: [
      { at: [-1.4, 1.2, 0.4], colour: '#5ad8ff', reach: 2.4, strength: 0.8 },
      { at: [1.6, 1.2, 0.2], colour: '#e08aff', reach: 2.4, strength: 0.8 },
    ],
    sky: ['#1a1a5c', '#4a3fb0', '#b088e8'],
  },
  {
    sign: 'violet/drama-masks',
    actors: [lostDeep],
    air: { fog: '#2a2f70', key: '#c8d0ff', shade: '#3a3a88', rim: '#ffa8c8' },
    lamps: [
      { at: [-1.7, 1.1, 0.8], colour: '#ffb86a', reach: 2.6, strength: 1.1 },
      { at: [1.6, 0.2, 1.6], colour: '#6ac8ff', reach: 2.2, strength: 0.8 },
      { at: [1.8, 2.0, 0], colour: '#ffc0e0', reach: 2, strength: 0.6 },
    ],
    sky: ['#0a0c30', '#2a2f78', '#5a4a98'],
  },
  {
    sign: 'ember/sunrise',
    actors: [dawnSea],
    air: { fog: '#f0a08a', key: '#fff0d8', shade: '#a05a98', rim: '#ffe0a0' },
    lamps: [{ at: [0, 1.6, -1.4], colour: '#ffb04a', reach: 3, strength: 0.6 }],
    sky: ['#5a4ab0', '#f08a8a', '#ffd890'],
  },
  {
    sign: 'blue/paint-brush',
    actors: [undrawnSea],
    air: { fog: '#c8d0f0', key: '#fffaf0', shade: '#8a90c8', rim: '#ffe8c0' },
    lamps: [{ at: [-0.5, 2.1, 0.2], reach: 1.8, strength: 0.5 }],
    sky: ['#a8b8f0', '#dce0fa', '#fff4e4'],
  },
];

/** From above, on a clear ground. */
const place = ({ actors, air, lamps }: Sea): Photo => ({
  size: [640, 540],
  quality: 58,
  mood: air,
  actors,
  lamps,
  light: [0.55, 0.7, 0.5],
  fog: [60, 90],
  camera: { from: [0.1, 5.3, 13.4], look: [0, 0.7, 0], fov: 38 },
  finish: { grade: [1.1, 1.08] },
  cut: 0.98,
});

/** From the deck of the flagship; name at the lower left. */
const seen = ({ actors, air, lamps, sky: [high, half, low] }: Sea): Photo => ({
  size: [616, 230],
  mood: air,
  actors,
  lamps,
  light: [0.3, 0.7, 0.6],
  fog: [12, 40],
  // The sky triple is taken apart by position, so it has to stay in the order high, half, low. The
  // horizon colour serves twice, as the lowest stop of the sky and as the colour of the clouds.
  paint: (p) =>
    p
      .sky([
        [0, high],
        [0.6, half],
        [1, low],
      ])
      .clouds(low, 9, 60, 190, 240),
  camera: { from: [-2.2, 1.9, 13], look: [-1.6, 1.3, 0], fov: 25 },
  finish: {
    grade: [1.1, 1.08],
    calm: [
      { side: 'left', reach: 0.4, colour: '#0d1230', strength: 0.6 },
      { side: 'bottom', reach: 0.34, colour: '#0d1230', strength: 0.6 },
    ],
  },
});

/** The middles of the seas on the map, a hundred dots to a metre. */
const WAY: V3[] = [
  [-0.4, 5.2, 0],
  [3.4, 4.1, 0],
  [7.2, 8.8, 0],
  [11, 4.1, 0],
  [14.8, 8.8, 0],
  [18.6, 4.1, 0],
  [22.4, 8.8, 0],
  [26.2, 4.1, 0],
  [30, 6, 0],
];
// Moves the second stop from a height of 4.1 to 8.7 and keeps its x. The lamp chain reads WAY
// later, so both legs that meet here bend towards the new height.
WAY[1] = [3.4, 8.7, 0];
/**
 * Has the proportions of map_1: 1480 / 29.6 and 640 / 12.8 both give 50 dots to a unit. The camera
 * there stands 120 away and opens by twice atan(6.4 / 120), about 6.1 degrees, the angle under
 * which the full height appears. Change these numbers together with the picture's size.
 */
const MAP = { width: 29.6, height: 12.8 };

/**
 * Typed openly as Pictures, because the loops below add keys that are put together at run time.
 */
const list: Pictures = {
  'WorldMap/bg.jpg': {
    size: [1480, 780],
    mood: 'night',
    quality: 60,
    actors: [],
    camera: { from: [0, 0, 1], look: [0, 0, 0], fov: 40 },
    // There are no actors, so this painter supplies all that is seen, in the picture's own dots.
    paint: (p) =>
      p
        .sky([
          [0, '#101440'],
          [0.5, '#2a2f80'],
          [1, '#1a1a54'],
        ])
        .mist('#4a8af0', 160, 240, 300, 170, 0.7)
        .mist('#8a5ae0', 420, 560, 300, 150, 0.6)
        .mist('#f08a9a', 640, 250, 260, 150, 0.5)
        .mist('#7a6af0', 840, 540, 280, 160, 0.6)
        .mist('#3a3f98', 1040, 240, 260, 150, 0.8)
        .mist('#ffa07a', 1190, 560, 260, 140, 0.5)
        .mist('#c8d0ff', 1380, 250, 230, 150, 0.5)
        .stars(260, 1)
        .planet(300, 640, 60, ['#ffe0b0', '#e8836a', '#4a2560'], '#ffe0c0')
        .planet(1010, 690, 40, ['#d8f0ff', '#7aa8f0', '#2f3f9a'])
        .planet(690, 90, 34, ['#f0d0ff', '#a87ae0', '#3a2f80']),
  },
  // a chain of lamps from sea to sea
  'WorldMap/map_1.png': {
    size: [1480, 640],
    mood: 'night',
    fog: [400, 500],
    quality: 50,
    actors: [
      (s) => {
        // Stops one short of the end because each leg needs the next stop as well. Nine stops make
        // eight legs of seven lanterns, 56 in all.
        for (let i = 0; i < WAY.length - 1; i++)
          for (let k = 0; k < 7; k++) {
            // Runs from 0 to 6/7 and never reaches 1. The end of a leg is lit by the first lantern
            // of the next one, so no joint gets two; the very last stop has none.
            const t = k / 7;
            // Eases the height while x runs evenly, which makes each leg leave and arrive level,
            // in an S. On the first leg, k = 2 gives t = 0.286 and soft = 0.198, so the lantern
            // hangs at about x 0.69, y 5.89.
            const soft = t * t * (3 - 2 * t);
            const [a, b] = [WAY[i], WAY[i + 1]];
            lantern(s, [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * soft, 0], 0.34);
          }
      },
    ],
    camera: {
      from: [MAP.width / 2, MAP.height / 2, 120],
      look: [MAP.width / 2, MAP.height / 2, 0],
      fov: (Math.atan(MAP.height / 2 / 120) * 360) / Math.PI,
    },
  },
};
// Positions count from 0 and file names from 1, so the first sea becomes 1.png in each of the
// three folders.
for (const [i, sea] of SEAS.entries()) {
  list[`WorldMap/${i + 1}.png`] = place(sea);
  list[`WorldMap/bg_pic/${i + 1}.png`] = seen(sea);
  list[`WorldMap/areaIcon/${i + 1}.png`] = sign([104, 104], sea.sign, { medal: true });
}
// Area and chapter together make the key: area 2, chapter 3 gives 2_3.png. If two rows shared both
// numbers, the later title would replace the earlier.
for (const { area, chapter, name } of tables.of('t_checkpoint_story'))
  list[`WorldMap/chapterName/${area}_${chapter}.png`] = word([380, 90], String(name), { lined: true });
export default list;
