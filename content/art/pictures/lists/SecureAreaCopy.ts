/*
 * Describes five tall backgrounds with their titles and one copied backdrop. Each background goes
 * through ground, which supplies size, lamps, camera and the darkening at top and bottom, while
 * the entry brings its own mood, painted sky and actors. Four of them place a round floor from
 * stage in the middle and keep large things behind it or at the sides. Background and title belong
 * together by number.
 */
import type { Scenery } from '../../maps/scenery';
import { dreamSea, hotWorld } from '../../props/homes';
import { hoop, puff, put, rings } from '../../props/shapes';
import { TEMPLES } from '../../props/temples';
import { copy, word } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/**
 * Used by ground alone; the copied backdrop at the end repeats the same numbers.
 */
const SIZE: [number, number] = [720, 1560];

/** An empty stage in the middle; the lowest third is dark. */
function stage(colour: string, rim: string): (s: Scenery) => void {
  // Nothing is drawn yet: the returned function does so once it is given a scene. That lets an
  // entry choose its colours while listing the stage among its actors.
  return (s) => {
    // The outline runs from the narrow underside at -0.9 out to 3.2 and in again to 3.05 at height
    // 0. The floor's surface is thus at y = 0, and the heights of other actors count from there.
    s.put(
      { c: colour, to: '#2a2450' },
      rings(36, [
        [2.6, -0.9],
        [3.2, -0.12],
        [3.05, 0],
      ]),
      30,
    );
    // Two flat rings, each 0.1 wide, inlaid at radius 2.85 and 1.7.
    for (const r of [2.85, 1.7]) s.put({ c: rim, surface: 'metal' }, hoop(44, r, r - 0.1, 0.03), 30);
    // Lowered to -0.2, where the floor has already narrowed to about 3.14, so the glowing ring,
    // 3.2 at its outside, juts out a little beneath the edge.
    s.put({ c: rim, surface: 'glow' }, put(hoop(44, 3.2, 3.12, 0.05), [0, -0.2, 0]));
  };
}

/**
 * Lamps, camera and the like are replaced whole when an entry gives them. Finish is merged one
 * level deep after the spread, so the entry that adds a halo still keeps motes, calm and corners.
 * Without that second step its finish would wipe them out.
 */
const ground = (photo: Partial<Photo> & Pick<Photo, 'mood' | 'actors' | 'paint'>): Photo => ({
  size: SIZE,
  quality: 58,
  light: [0.3, 0.8, 0.6],
  fog: [11, 38],
  lamps: [
    { at: [0, 3.6, -2], colour: '#ffe0b0', reach: 7, strength: 0.7 },
    { at: [-2.7, 0.6, 1.4], reach: 3, strength: 1 },
    { at: [2.7, 0.6, 1.4], reach: 3, strength: 1 },
  ],
  camera: { from: [0, 3.4, 13], look: [0, 3.1, 0], fov: 52 },
  ...photo,
  finish: {
    motes: 26,
    calm: [
      { side: 'bottom', reach: 0.4, colour: '#140f2c', strength: 0.9 },
      { side: 'top', reach: 0.18, colour: '#140f2c', strength: 0.6 },
    ],
    corners: 0.4,
    ...photo.finish,
  },
});

export default {
  // hulls in a sea of rust
  'SecureAreaCopy/bg_1.jpg': ground({
    mood: { fog: '#5a6a4a', key: '#e8f0c8', shade: '#4a5a58', rim: '#ffc07a' },
    paint: (p) =>
      p
        .sky([
          [0, '#16281f'],
          [0.36, '#5a7a48'],
          [0.6, '#d8a85a'],
          [1, '#4a2a20'],
        ])
        .clouds('#c8d090', 14, 260, 760, 340),
    actors: [
      stage('#a86a4a', '#ffb04a'),
      { who: 'monster_18', at: [-2.7, 0.9, -5], turn: 40, lean: [-14, 24], size: 3.6 },
      { who: 'corvette', at: [2.6, 1.6, -7], turn: -50, lean: [-10, -30], size: 4.2 },
    ],
  }),
  // waves that hang in the air
  'SecureAreaCopy/bg_2.jpg': ground({
    mood: { fog: '#7a5ad0', key: '#fff0ff', shade: '#5a40c0', rim: '#ffc0f0' },
    paint: (p) =>
      p
        .sky([
          [0, '#1c1258'],
          [0.45, '#7a4ad0'],
          [0.7, '#e0a0f0'],
          [1, '#3a2080'],
        ])
        .stars(70, 0.5),
    actors: [
      stage('#8a6ae0', '#ffb0f0'),
      { who: dreamSea, at: [0, 0.6, -4], size: 1.9 },
      { who: 'lampWay', at: [-1.6, 4.4, -3], size: 1.3 },
    ],
  }),
  'SecureAreaCopy/bg_3.jpg': ground({
    mood: 'brass',
    // This is the one background without a stage: the named scenery is its only actor.
    paint: (p) =>
      p
        .sky([
          [0, '#2a2058'],
          [0.35, '#6a4a8c'],
          [0.6, '#c88a6a'],
          [0.8, '#5a3a6c'],
          [1, '#1a1434'],
        ])
        .mist('#ffd08a', 360, 640, 330, 300, 0.9),
    actors: ['clockwork'],
  }),
  // a palace on clouds
  'SecureAreaCopy/bg_4.jpg': ground({
    mood: { fog: '#e8c8a8', key: '#fff8e8', shade: '#9a88d0', rim: '#ffe8a0' },
    paint: (p) =>
      p
        .sky([
          [0, '#4a6ad8'],
          [0.4, '#b8c8f8'],
          [0.62, '#ffe8c0'],
          [1, '#a890d0'],
        ])
        .clouds('#ffffff', 18, 200, 820, 360),
    actors: [
      stage('#f0e4f0', '#ffc84a'),
      { who: TEMPLES[3], at: [0, 2.6, -7], size: 2.3 },
      { who: 'tower', at: [-4.2, 0.4, -6], size: 1.7 },
      { who: 'tower', at: [4.2, 0.4, -6], size: 1.7 },
      (s) => {
        // Three clouds lie behind the stage and two lower ones at its sides. The height follows
        // from the width: 2.6 wide gives about 1.46 high.
        for (const [x, y, z, w] of [
          [-3.6, 0, -4, 2.6],
          [3.6, 0, -4, 2.6],
          [0, 0.6, -5.6, 3],
          [-4, -1.4, 0, 2.2],
          [4, -1.4, 0, 2.2],
        ] as const)
          puff(s, [x, y, z], w, w * 0.56, { c: '#ffffff', to: '#b8b8f0', edge: 0 }, 6);
      },
    ],
  }),
  // behind black rock the heart of a molten star
  'SecureAreaCopy/bg_5.jpg': ground({
    mood: { fog: '#8a2a2a', key: '#ffd0a8', shade: '#5a2458', rim: '#ffa050' },
    // The planet's x of 360 is half the picture's width of 720. The halo at [0.5, 0.4] comes to
    // 360 and 624 in the same measure, close to the planet's 600, so the glow lies over it. Move
    // one and the other has to follow.
    paint: (p) =>
      p
        .sky([
          [0, '#1c0a20'],
          [0.4, '#a8342a'],
          [0.6, '#ff9a3a'],
          [1, '#3a1020'],
        ])
        .planet(360, 600, 200, ['#fff4b0', '#ffa83a', '#d8401a']),
    actors: [stage('#6a3040', '#ff8a3a'), { who: hotWorld, at: [0, 0.8, -3], size: 1.6 }],
    finish: { halo: [{ at: [0.5, 0.4], colour: '#ffb04a', size: 0.3, strength: 0.6 }] },
  }),
  'SecureAreaCopy/title_1.png': word([330, 64], '锈海秘境'),
  'SecureAreaCopy/title_2.png': word([330, 64], '梦潮秘境', { ink: 'ice' }),
  'SecureAreaCopy/title_3.png': word([330, 64], '齿轮秘境'),
  'SecureAreaCopy/title_4.png': word([330, 64], '云阙秘境', { ink: 'ice' }),
  'SecureAreaCopy/title_5.png': word([330, 64], '熔心秘境', { ink: 'ember' }),
  'SecureAreaCopy/secureAreaPackBg.png': copy([720, 1560], 'screen/deckSide.webp'),
} satisfies Pictures;
