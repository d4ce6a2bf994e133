/*
 * Makes the pictures for a duel: a faceless head with a set of faces laid over it, two tall
 * backgrounds, a pair of match halves and seven grade badges. `ground` gives both backgrounds the
 * same deck, lamps and camera, so they differ in mood, sky and finish. The enemy half is a
 * mirrored, red copy of the other, and each emotion is layered on the head by its path. Grades and
 * emotions are added by loops, numbered from 1.
 */
import { FIRST_FRIENDS } from '../../cast/roster';
import { move, plate } from '../../geo/loft';
import type { Scenery } from '../../maps/scenery';
import { BADGES, badge } from '../../props/emblems';
import { flag } from '../../props/features';
import { hoop } from '../../props/shapes';
import { lantern } from '../../props/things';
import { copy, sign, thing } from '../kinds';
import { RACES } from '../moods';
import type { Photo, Pictures } from '../Picture';

/**
 * Position gives the file number: 'heart' is 1.png and 'praising' 19.png. Add new ones at the end,
 * or the existing numbers move.
 */
const EMOTIONS = [
  'heart',
  'victory',
  'hush',
  'slapped',
  'laughing',
  'furious',
  'smiling',
  'inLove',
  'clever',
  'panic',
  'crying',
  'content',
  'charming',
  'pinching',
  'sulking',
  'givingUp',
  'sad',
  'dizzy',
  'praising',
];
/**
 * With 1.5 dots the head comes to 210 by 210, the size the emotion pictures at the end use; keep
 * the three in step.
 */
const FACE: [number, number] = [140, 140];
const head = 'TranscendencyGame/head.png';

/** A deck to duel on, high above the harbour. */
function deck(s: Scenery): void {
  for (const [r, inner] of [
    [3.1, 2.98],
    [1.9, 1.84],
  ])
    s.put({ c: '#ffc84a', surface: 'metal' }, hoop(44, r, inner, 0.02), 30);
  for (const [x, z] of [
    [-2.7, 0.6],
    [2.7, 0.6],
    [-2.5, -2.6],
    [2.5, -2.6],
  ]) {
    // The sign of x picks the side's colour, blue for negative and red for positive.
    flag(s, [x, 0, z], 2.6, x < 0 ? '#3a78e8' : '#e84a3a', 0.7);
    // Set inward and forward of its flag: x = 2.7, z = 0.6 gives 2.322 and 0.9, close to the lamps
    // at 2.3 and 1 in `ground`, which make the front lanterns seem to shine.
    lantern(s, [x * 0.86, 0, z + 0.3], 0.7);
  }
}

/** The first grade: a small sail on a bronze shield. */
function firstSail(s: Scenery): void {
  badge(s, BADGES.badge1);
  // Outlines are drawn around 0; the move lifts them by 1 and brings them 0.22 forward, in front
  // of the shield.
  const sail = (outline: [number, number][], c: string): void =>
    s.put(
      { c, to: '#d8a078' },
      move(plate(outline, 0.08, 0.03), (x, y, z) => [x, y + 1, z + 0.22]),
      20,
    );
  sail(
    [
      [0.04, -0.2],
      [0.04, 0.5],
      [0.4, -0.2],
    ],
    '#fff0d8',
  );
  sail(
    [
      [-0.04, -0.2],
      [-0.04, 0.34],
      [-0.3, -0.2],
    ],
    '#ffd8a8',
  );
  sail(
    [
      [-0.42, -0.28],
      [0.46, -0.28],
      [0.26, -0.48],
      [-0.24, -0.48],
    ],
    '#ffc04a',
  );
}

/**
 * The photo's fields are spread before `finish`, which is then merged, so the night background
 * adds rays and motes yet keeps the darkened top and bottom.
 */
const ground = (photo: Partial<Photo> & Pick<Photo, 'mood' | 'paint'>): Photo => ({
  size: [720, 1560],
  quality: 60,
  ground: 'tower',
  fog: [12, 40],
  actors: [deck],
  lamps: [
    { at: [-2.3, 0.8, 1], reach: 3, strength: 1.1 },
    { at: [2.3, 0.8, 1], reach: 3, strength: 1.1 },
  ],
  camera: { from: [0, 2.8, 10.6], look: [0, 2.6, 0], fov: 50 },
  ...photo,
  finish: {
    calm: [
      { side: 'bottom', reach: 0.36, colour: '#140f2c', strength: 0.9 },
      { side: 'top', reach: 0.16, colour: '#140f2c', strength: 0.6 },
    ],
    corners: 0.3,
    ...photo.finish,
  },
});

/**
 * Fog starts at 400 while the camera stands 3.2 away, so none reaches the head.
 */
const list: Pictures = {
  [head]: {
    size: FACE,
    dots: 1.5,
    mood: { ...RACES.machine, key: '#fff4e6', shade: '#7a78b8', rim: '#ffd890' },
    fog: [400, 500],
    light: [0.2, 0.7, 0.8],
    // faces are drawn on the empty glass
    actors: [{ who: { ...FIRST_FRIENDS.hero_28!, skull: 'dome' }, clip: 'idle', time: 0.4, shadow: false }],
    camera: { from: [0, 1.12, 3.2], look: [0, 1.0, 0], fov: 10.4 },
    finish: { grade: [1, 1] },
  },
  'TranscendencyGame/sex1.png': sign([28, 28], 'blue/male'),
  'TranscendencyGame/sex2.png': sign([28, 28], 'pink/female'),
  'TranscendencyGame/regularBg.png': ground({
    mood: 'dusk',
    paint: (p) =>
      p
        .sky([
          [0, '#2a3a98'],
          [0.35, '#8a7ad0'],
          [0.55, '#f0b0b0'],
          [1, '#6a5aa8'],
        ])
        .clouds('#ffd8d0', 14, 240, 800, 320),
  }),
  'TranscendencyGame/kingBg.png': ground({
    mood: 'night',
    paint: (p) =>
      p
        .sky([
          [0, '#0c0f38'],
          [0.5, '#4a3a90'],
          [1, '#1c1a50'],
        ])
        .stars(140, 0.5)
        .mist('#ffd08a', 360, 640, 300, 240, 0.6),
    finish: {
      rays: [{ from: [0.5, 0.36], colour: '#ffe0a0', strength: 0.4, towards: 90, wide: 360 }],
      halo: [0.5, 0.4],
      motes: 30,
    },
  }),
  'TranscendencyGame/macthMy.png': {
    size: [720, 640],
    mood: 'night',
    quality: 60,
    fog: [10, 30],
    ground: 'arena',
    actors: [],
    paint: (p) =>
      p.sky([
        [0, '#0f1a50'],
        [1, '#3a5ac0'],
      ]),
    lamps: [{ at: [0, 1, 0], colour: '#5ab0ff', reach: 5, strength: 1.2 }],
    camera: { from: [0, 3.2, 8], look: [0, 0.6, 0], fov: 44 },
    finish: { calm: 'top' },
  },
  'TranscendencyGame/macthEnemy.png': copy([720, 640], 'module/TranscendencyGame/macthMy.png', {
    tint: ['#1c0a1c', '#6a1c30', '#e04a4a', '#ffd8c0'],
    mirror: true,
  }),
};
// Grade 1 is built by `firstSail` upon the badge1 shield; grades 2 to 7 name their badge directly.
for (let grade = 1; grade <= 7; grade++)
  list[`TranscendencyGame/level${grade}.png`] = thing(
    [340, 340],
    [{ who: grade === 1 ? firstSail : `badge${grade}` }],
    {
      dots: 1,
      camera: { from: [0, 1.35, 7], look: [0, 1.05, 0], fov: 32 },
    },
  );
for (const [i, face] of EMOTIONS.entries())
  list[`TranscendencyGame/${i + 1}.png`] = { size: [210, 210], layers: [{ of: `module/${head}` }, { face }] };
export default list;
