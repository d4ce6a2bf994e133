/*
 * Composes the photographs of a daily news page: a front picture, a speaker, and a numbered set of
 * news pictures with their titled versions. Scene functions such as `stand` and `chart` build the
 * props, `news` fills in the shared size, light, camera and darkened foot, and PAGES pairs each
 * photo with its headline. The closing loop stores each photo first as a plain picture and then as
 * a title picture that lays the headline over it by path. Positions in PAGES decide the file
 * numbers.
 */
import { SECTION } from '../../geo/loft';
import { type Scenery, slab } from '../../maps/scenery';
import { flag } from '../../props/features';
import { microphone, sheet } from '../../props/held';
import { summonGate } from '../../props/rewards';
import { put, rings } from '../../props/shapes';
import { crate, letter } from '../../props/things';
import { bust } from '../kinds';
import type { Photo, Pictures, Role } from '../Picture';

/**
 * Shared by the photos and the title pictures, so the photo fills the title exactly when it is
 * laid in as a layer.
 */
const SIZE: [number, number] = [560, 300];
const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;

/** The winner's stand, with flags of the harbour. */
function stand(s: Scenery): void {
  // Each pair is a block's x and its full height; the tallest, 0.72, stands in the middle.
  for (const [x, h] of [
    [-1.3, 0.42],
    [0, 0.72],
    [1.3, 0.3],
  ] as const) {
    // Half the height serves as both the centre and the half extent, so every block stands on 0
    // and ends at h: for 0.72 the centre is 0.36 and the top 0.72.
    s.put({ c: '#f4ecff', to: '#9a88c8' }, slab([x, h / 2, 0], [0.64, h / 2, 0.5], 0.04));
    // The gold cap reaches 0.02 beyond the block on each side and is centred on its top, so its
    // upper face lies at h + 0.03.
    s.put(GOLD, slab([x, h, 0], [0.66, 0.03, 0.52], 0.015));
  }
  for (const [x, c] of [
    [-2.9, '#3a78e8'],
    [-2.1, '#e84a3a'],
    [2.1, '#3ab08a'],
    [2.9, '#e8a03a'],
  ] as const)
    flag(s, [x, 0, -0.5], 1.9, c, 0.6);
}

/** A sealed letter between the columns of the temple. */
function templeLetter(s: Scenery): void {
  for (const x of [-2.8, -1.7, 1.7, 2.8]) {
    // Columns start at -0.2, the underside of the floor slab below, so no gap can show at their
    // feet; the floor's top is at 0.
    s.column(
      [
        [x, -0.2, -1],
        [x, 2.6, -1],
      ],
      () => 0.24,
      { c: '#f0e8ff', to: '#8a80c0' },
      4,
      SECTION.fine,
    );
    s.put(
      GOLD,
      put(
        rings(16, [
          [0.34, 0],
          [0.34, 0.12],
        ]),
        [x, 0, -1],
      ),
      30,
    );
  }
  s.put({ c: '#8a80c0', to: '#5a5098' }, slab([0, -0.1, 0], [6, 0.1, 2], 0.03, 4));
  letter(s, [0, 0.98, 0], 1.25, [-10, 8, -5]);
}

/** A chart, a line drawn across it. */
function chart(s: Scenery): void {
  // The chart tilts 16 degrees, its near edge down. Everything laid on it must follow that slope,
  // which is why the parts below lose about 0.28 of height for each unit of z.
  s.put({ c: '#ffe8c0', to: '#d8a888' }, put(slab([0, 0, 0], [2.7, 0.04, 1.2], 0.02, 4), [0, 0.28, 0], [16, 0, 0]));
  // The rollers are built upright, 2.4 long like the chart is deep. A turn of 106 degrees, 90 to
  // lay them down and 16 for the tilt, sets them along its side edges.
  for (const x of [-2.7, 2.7])
    s.put(
      { c: '#f0d0a0', to: '#b8805a' },
      put(
        rings(14, [
          [0.12, -1.2],
          [0.12, 1.2],
        ]),
        [x, 0.32, 0],
        [106, 0, 0],
      ),
      40,
    );
  // Eleven dashes make the route, with t going from 0 to 1 and x from -2.2 to 1.2. The sine bends
  // it in z by up to 0.36, and the height changes by up to 0.1 to stay with the slope. The cosine
  // turns each dash along the curve: 34 degrees at t = 0, where the line is steepest.
  for (let i = 0; i < 11; i++) {
    const t = i / 10;
    s.put(
      { c: '#e8483a' },
      put(
        slab([0, 0, 0], [0.09, 0.012, 0.035], 0.004),
        [-2.2 + t * 3.4, 0.36 - Math.sin(t * 5) * -0.1, 0.2 - Math.sin(t * 5) * 0.36],
        [16, Math.cos(t * 5) * 34, 0],
      ),
    );
  }
  // Height follows from z by the chart's slope: z = 0.55 gives 0.3 - 0.154 = 0.146, while z = -0.4
  // gives 0.412. The random source makes the outlines uneven.
  for (const [x, z, r] of [
    [-2.2, 0.2, 0.24],
    [-0.7, -0.4, 0.3],
    [0.8, 0.55, 0.26],
  ] as const)
    s.put(
      { c: '#6ac08a', to: '#3a8a78' },
      put(
        rings(
          9,
          [
            [r, 0],
            [r * 0.7, 0.08],
          ],
          0.3,
          s.random,
        ),
        [x, 0.3 - z * 0.28, z],
        [16, 0, 0],
      ),
      8,
    );
}

/** Photographs of the harbour's paper; the headline lies over their foot. */
const news = (photo: Partial<Photo> & Pick<Photo, 'mood' | 'actors'>): Photo => ({
  size: SIZE,
  quality: 72,
  light: [0.2, 0.8, 0.6],
  fog: [9, 26],
  camera: { from: [0, 1.2, 6.6], look: [0, 0.72, 0], fov: 23 },
  ...photo,
  finish: { corners: 0.3, calm: [{ side: 'bottom', reach: 0.42, colour: '#0d1230', strength: 0.95 }], ...photo.finish },
});

/**
 * Order matters: the first entry becomes news1 and title1. A photo's own fields replace the
 * defaults of `news` whole, so a page that sets `camera` must give all of it, while `finish` is
 * merged field by field and keeps the dark foot unless `calm` is set.
 */
const PAGES: [headline: string, photo: Photo][] = [
  [
    '今日最强者',
    news({
      mood: 'dusk',
      paint: (p) =>
        p
          .sky([
            [0, '#2a2a88'],
            [1, '#ffb08a'],
          ])
          .clouds('#ffd8c0', 9, 40, 200, 200),
      actors: [stand, { who: 'corvette', at: [0, 0.42, 0], turn: 50, size: 0.8, shadow: false }],
      lamps: [{ at: [0, 1.9, 1], reach: 2.6, strength: 0.8 }],
      finish: { halo: [0.5, 0.36] },
    }),
  ],
  [
    '登塔第一人',
    news({
      mood: 'day',
      // The tower is sunk to -2.5 and the camera sits at -1.2, below the point it looks at, so the
      // view goes upwards to the figure near the top.
      paint: (p) =>
        p
          .sky([
            [0, '#2a5ad0'],
            [1, '#a8d0ff'],
          ])
          .clouds('#ffffff', 12, 30, 260, 220),
      actors: [
        { who: 'tower', at: [0, -2.5, 0] },
        {
          who: '小七',
          at: [0.4, 0.3, 0.3],
          size: 0.4,
          turn: 10,
          face: 'shout',
          pose: { handL: [0.3, 0.85, 0.2], handR: [-0.4, -0.3, 0.4], both: 0 },
        },
      ],
      camera: { from: [1.2, -1.2, 4.6], look: [0.1, 0.46, 0], fov: 34 },
    }),
  ],
  [
    '召唤快讯',
    news({
      mood: 'night',
      actors: [
        (s) => {
          summonGate(s, [0, 0, -1], 1.0);
          // Each crate is turned by 20 times its x, so they don't stand in line: -2.5 gives -50
          // degrees and 1.85 gives 37.
          for (const [x, z] of [
            [-2.5, 0.1],
            [-0.95, 0.5],
            [1.85, 0.4],
          ] as const)
            crate(s, [x, 0, z], 0.36, undefined, x * 20);
          s.put({ c: '#4a4f98', to: '#2a2f68' }, slab([0, -0.1, 0], [7, 0.1, 3], 0.03, 4));
        },
        { who: '糖霜', at: [-1.75, 0, 0], turn: 24, clip: 'run', time: 0.2 },
        { who: '叶青禾', at: [1.2, 0, 0.1], turn: -20, face: 'shout', clip: 'idle', time: 0.4 },
        { who: '绵绵', at: [2.5, 0, -0.1], turn: -30, clip: 'run', time: 0.1 },
      ],
      lamps: [{ at: [0, 1.1, 0], colour: '#8ad0ff', reach: 3.4, strength: 1.2 }],
      finish: { halo: [0.5, 0.42], motes: 20 },
    }),
  ],
  [
    '神殿来信',
    news({
      mood: 'dusk',
      paint: (p) =>
        p
          .sky([
            [0, '#3a2f90'],
            [1, '#f8b0a0'],
          ])
          .stars(50, 0.5),
      actors: [templeLetter],
      lamps: [{ at: [0.3, 1.5, 1.4], reach: 2.6, strength: 0.7 }],
      finish: { halo: [0.5, 0.4] },
    }),
  ],
  [
    '远征先锋',
    news({
      mood: 'brass',
      paint: (p) =>
        p
          .sky([
            [0, '#1c1a50'],
            [1, '#8a5a90'],
          ])
          .stars(80, 0.8),
      actors: [chart, { who: 'corvette', at: [1.7, 1.15, 0.3], turn: 62, lean: [-8, -14], size: 0.72, shadow: false }],
      lamps: [{ at: [1.2, 1.4, 1], reach: 2.6, strength: 0.9 }],
      camera: { from: [0, 2.1, 6.4], look: [0, 0.66, 0], fov: 24 },
    }),
  ],
];

/**
 * Places a figure on the ground line with a shouting face. The given pose is spread last, so it
 * could override `both`.
 */
const cheering = (who: string, x: number, turn: number, pose: Role['pose']): Role => ({
  who,
  at: [x, 0, 0],
  turn,
  face: 'shout',
  bare: true,
  pose: { both: 0, ...pose },
});

/**
 * Used twice for hero.png, as the bust's own role and as the first of its actors, ahead of the
 * things held in gripR and gripL; one constant keeps the two alike.
 */
const SPEAKER: Role = {
  who: '远歌',
  bare: true,
  face: 'shout',
  turn: -22,
  shadow: false,
  pose: {
    handR: [0.16, -0.2, 0.5],
    aimR: [0.1, 0.9, -0.2],
    handL: [0.6, -0.2, 0.5],
    aimL: [0, 1, 0],
    head: [0, -6, 4],
  },
};

/**
 * The front picture gets no title here, so its empty `calm` list takes away the dark foot that
 * `news` would otherwise add.
 */
const list: Pictures = {
  // the crew on another good day
  'TodayNotice/front.png': news({
    mood: 'dusk',
    quality: 62,
    paint: (p) =>
      p
        .sky([
          [0, '#2a2f90'],
          [0.6, '#b86ab0'],
          [1, '#ffc090'],
        ])
        .stars(40, 0.6)
        .clouds('#ffd8c0', 9, 40, 200, 200),
    actors: [
      cheering('橘晴', -0.95, 26, { handL: [0.3, 0.85, 0.2], handR: [-0.3, -0.5, 0.5], head: [-6, 10, 6] }),
      cheering('陆远', 0, 4, { handR: [-0.2, 0.85, 0.2], handL: [0.3, -0.6, 0.4], head: [-4, 0, 0] }),
      cheering('小灯', 0.95, -22, { handL: [0.4, 0.75, 0.2], handR: [-0.3, 0.6, 0.3], head: [-6, 0, -6] }),
      { who: 'corvette', at: [2.7, 1.1, -7], turn: 62, lean: [-4, -10], size: 1.4, shadow: false },
    ],
    camera: { from: [0, 1.05, 5.2], look: [0, 1.14, 0], fov: 19 },
    finish: { calm: [], halo: [0.5, 0.3], motes: 14 },
  }),
  'TodayNotice/hero.png': bust([340, 450], SPEAKER, {
    actors: [
      SPEAKER,
      { who: microphone, held: 'gripR' },
      // by its lower edge
      { who: sheet, held: 'gripL', at: [0, 0.15, 0], turn: 180, size: 0.72 },
    ],
    camera: { on: 'head', from: [-0.1, 0.06, 3.4], look: [0, -0.12, 0], fov: 25 },
  }),
};
for (const [i, [headline, photo]] of PAGES.entries()) {
  const picture = `TodayNotice/news${i + 1}.png`;
  list[picture] = photo;
  // The headline's box covers 0.7 to 0.98 of the height, 210 to 294 of 300, which falls inside the
  // darkened foot that takes up the lower 0.42 of the photo.
  list[`TodayNotice/title${i + 1}.png`] = {
    size: SIZE,
    layers: [{ of: `module/${picture}` }, { word: headline, lined: true, at: [0.14, 0.7, 0.72, 0.28] }],
  };
}
export default list;
