/*
 * Models the small festival signs in code and lists the pictures of the festival pages. A builder
 * puts shapes into the scene it is given, and a loop after the list turns each entry of ICONS into
 * a small cut-out picture. The large scenes share `dusk` and `fireworks` for their skies. The last
 * loops add copies, tinted or plain, that refer to pictures of this same list by full address, so
 * those originals must keep their names.
 */
import { SECTION } from '../../geo/loft';
import type { Painting } from '../../maps/Painting';
import { type Scenery, slab } from '../../maps/scenery';
import { card, summonGate } from '../../props/rewards';
import { gem, hoop, put, rings } from '../../props/shapes';
import { lantern, letter, parcel } from '../../props/things';
import { bust, copy, thing } from '../kinds';
import type { Pictures } from '../Picture';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const RED = { c: '#e8383a', to: '#a01c30' } as const;
type Build = (s: Scenery) => void;

/** A red bag with a golden paw. */
const luckyBag: Build = (s) => {
  s.solid(
    RED,
    (b) => b.ball([0, 0.5, 0], [0.72, 0.54, 0.56], 'root').cone([0, 0.9, 0], [0, 1.26, 0], 0.26, 0.42, 'root'),
    0.04,
    0.1,
  );
  s.put(
    GOLD,
    put(
      rings(16, [
        [0.33, -0.05],
        [0.36, 0],
        [0.33, 0.05],
      ]),
      [0, 0.98, 0],
    ),
    40,
  );
  // The pad of the paw. The ring is built around the upright axis, so a turn of 86 degrees makes
  // it face the viewer.
  s.put(
    GOLD,
    put(
      rings(16, [
        [0.2, 0],
        [0.17, 0.05],
      ]),
      [0, 0.46, 0.53],
      [86, 0, 0],
    ),
    30,
  );
  // Four toes in an arc, the inner two higher. They tip by 78 degrees rather than 86 and sit
  // slightly farther back than the pad, because the bag curves away up there.
  for (const [x, y] of [
    [-0.26, 0.66],
    [-0.09, 0.78],
    [0.09, 0.78],
    [0.26, 0.66],
  ])
    s.put(
      GOLD,
      put(
        rings(12, [
          [0.085, 0],
          [0.07, 0.04],
        ]),
        [x, y, 0.51],
        [78, 0, 0],
      ),
      30,
    );
};
/**
 * The key becomes part of the address: `FestivalSignWindow` gives
 * `Festival/icon_FestivalSignWindow.png`. Renaming a key renames its picture.
 */
const ICONS: Record<string, Build> = {
  FestivalPartGiftWindow: (s) => {
    parcel(s, [0, 0, 0], 1.1, '#ff5a7a', '#fff0a0');
    for (const [i, c] of ['#5ac8ff', '#ffd04a', '#7ae07a', '#ff8ad0'].entries()) {
      // Four ribbons spread evenly around the middle, from -0.63 to 0.63. The factors on x below
      // make them sway outwards as they rise.
      const x = (i - 1.5) * 0.42;
      s.column(
        [
          [x, 0.95, 0.2],
          [x * 1.5, 1.35, 0.1],
          [x * 1.3, 1.6, 0.3],
          [x * 2, 1.85, 0.1],
        ],
        () => 0.04,
        { c },
        12,
      );
    }
  },
  FestivalLuckDogGiftWindow: luckyBag,
  FestivalRechargeWindow: (s) => {
    // A pyramid of ten gems, four in the lowest row and one on top. `(3 - row) / 2` centres each
    // row: the lowest begins at x -0.69, and the single top gem sits at 0, at a height of 1.44.
    for (let row = 0; row < 4; row++)
      for (let i = 0; i < 4 - row; i++)
        gem(s, [(i - (3 - row) / 2) * 0.46, 0.24 + row * 0.4, 0], 0.46, undefined, [14, i * 40, 8]);
    for (let i = 0; i < 12; i++) {
      // 6.283 is close to a full turn in radians, so the twelve rays stand 30 degrees apart.
      const a = (i / 12) * 6.283;
      s.column(
        [
          [Math.sin(a) * 0.14, 2.15 + Math.cos(a) * 0.14, 0],
          [Math.sin(a) * 0.48, 2.15 + Math.cos(a) * 0.48, 0],
        ],
        (t) => 0.035 - t * 0.02,
        { c: ['#ff9ad0', '#ffe08a', '#8ae8ff'][i % 3], surface: 'glow' },
        1,
      );
    }
  },
  FestivalSignWindow: (s) => {
    // Each pair is a radius and a height: the body widens from 0.3 at 0.62 to 0.68 at 1.2 and
    // narrows again to 0.3 at 1.5.
    s.put(
      { c: '#e8503a', to: '#a82a3a' },
      put(
        rings(16, [
          [0.3, 0.62],
          [0.64, 0.86],
          [0.68, 1.2],
          [0.3, 1.5],
        ]),
        [0, 0, 0],
      ),
      50,
    );
    // Slightly wider than the body's ends, these two bands cover its rims at 0.62 and 1.5.
    for (const y of [0.58, 1.48])
      s.put(
        GOLD,
        put(
          rings(14, [
            [0.32, 0],
            [0.32, 0.1],
          ]),
          [0, y, 0],
        ),
        30,
      );
    s.put(GOLD, put(hoop(14, 0.13, 0.08, 0.05), [0, 1.72, 0], [90, 0, 0]), 30);
    // The colours are read by the same index, so their number must match the seven tassels.
    for (let i = 0; i < 7; i++)
      s.column(
        [
          [(i - 3) * 0.09, 0.58, 0.05],
          [(i - 3) * 0.13, 0.3, 0.08],
          [(i - 3) * 0.12, 0, 0.05],
        ],
        () => 0.03,
        { c: ['#ff6a6a', '#ffb04a', '#ffe86a', '#6ae08a', '#5ac0ff', '#7a7aff', '#c87aff'][i] },
        6,
      );
  },
  FestivalHeroWindow: (s) => {
    for (let i = 0; i < 11; i++) {
      // Runs from -1.9 to 1.9 radians, about 109 degrees to either side of straight up, which
      // leaves a gap below the chin.
      const a = ((i - 5) / 5) * 1.9;
      const c = i % 2 ? '#ff7a2a' : '#ffc03a';
      // Each blade is built upright and then turned to point away from the face. The minus is
      // needed because a positive turn about z leans to the left, while `a` grows towards the
      // right.
      s.put(
        { c, to: '#d8382a', surface: 'metal' },
        put(
          rings(7, [
            [0.2, 0],
            [0.24, 0.3],
            [0.01, 0.95],
          ]),
          [Math.sin(a) * 0.6, 0.85 + Math.cos(a) * 0.55, -0.2],
          [0, 0, (-a * 180) / Math.PI],
        ),
        30,
      );
    }
    s.solid({ c: '#fff0e8', to: '#c8a8b8' }, (b) => b.ball([0, 0.86, 0], [0.62, 0.74, 0.26], 'root'), 0.04);
    // `d` mirrors the x values, so one line of points serves both eyes. The middle point lies
    // lowest, which draws them closed.
    for (const d of [-1, 1])
      s.column(
        [
          [d * 0.4, 0.98, 0.24],
          [d * 0.24, 0.9, 0.29],
          [d * 0.1, 0.97, 0.29],
        ],
        () => 0.04,
        { c: '#5a2440' },
        6,
        SECTION.fine,
      );
    // The middle lies 0.04 lower than the ends, which bends the line into a smile.
    s.column(
      [
        [-0.14, 0.56, 0.27],
        [0, 0.52, 0.28],
        [0.14, 0.56, 0.27],
      ],
      () => 0.03,
      { c: '#c8384a' },
      6,
      SECTION.fine,
    );
    s.put(
      GOLD,
      put(
        rings(4, [
          [0.13, 0],
          [0.1, 0.05],
        ]),
        [0, 1.26, 0.22],
        [80, 0, 0],
      ),
      20,
    );
  },
  FestivalEvocationWindow: (s) => {
    letter(s, [0, 0.8, 0], 1.35, [-8, 0, -8]);
    // `as const` keeps each row a tuple; without it x, y and c would all be typed as number or
    // string.
    for (const [x, y, c] of [
      [-0.75, 1.55, '#ffd04a'],
      [0.7, 1.62, '#5ad0ff'],
      [0.98, 0.5, '#ff8ad0'],
      [-0.95, 0.3, '#8aff9a'],
    ] as const)
      gem(s, [x, y, 0.2], 0.32, c, [90, 0, 0]);
  },
  WeekCardWindow: (s) => {
    card(s, [0, 0.85, 0], 1.75, '#3a5ae0', [-8, 0, -6]);
    for (let i = 0; i < 7; i++) lantern(s, [(i - 3) * 0.27, 0.02, 0.45], 0.26);
  },
  FestivalEvocationTargetWindow: (s) => {
    summonGate(s, [0, 0, -0.4], 0.85);
    s.put(
      { c: '#ff5a4a', to: '#a82a3a', surface: 'metal' },
      put(hoop(36, 0.72, 0.62, 0.08), [0, 0.9, 0.3], [90, 0, 0]),
      30,
    );
    // The bar is built 0.72 away from the origin, so turning it there carries it round to the four
    // quarters. The outer `put` then lifts it to the hoop's centre at 0.9.
    for (const r of [0, 90, 180, 270])
      s.put(
        { c: '#ff5a4a', to: '#a82a3a', surface: 'metal' },
        put(put(slab([0, 0.72, 0], [0.05, 0.2, 0.04], 0.015), [0, 0, 0], [0, 0, r]), [0, 0.9, 0.36]),
        20,
      );
  },
};

/**
 * One row for each further bag, its four colours going from dark to bright.
 */
const TINTS: [string, string, string, string][] = [
  ['#1c0a34', '#5a2098', '#a858e8', '#f8d8ff'],
  ['#0a1640', '#1c4aa8', '#4a98f0', '#d8f4ff'],
  ['#2a140c', '#98501a', '#f0a02a', '#fff4c0'],
];
const GROUND: [number, number] = [720, 1560];
/**
 * Paints straight into the given painting, so callers may ignore what it returns.
 */
const dusk = (p: Painting): Painting =>
  p
    .sky([
      [0, '#0c0f38'],
      [0.6, '#4a2f88'],
      [1, '#c85a7a'],
    ])
    .stars(120, 0.7);
/**
 * Each burst is 22 strokes that begin at 0.3 of the radius and leave the centre empty. With r at
 * 120 they run from 36 to 120.
 */
function fireworks(p: Painting, bursts: readonly (readonly [x: number, y: number, r: number, c: string])[]): void {
  for (const [x, y, r, c] of bursts)
    for (let i = 0; i < 22; i++) {
      const a = (i / 22) * 6.283;
      // At r 120 the stroke is 84 long: a dash of 36, a gap of 8, a spark of 3, a gap of 9, then
      // the start of a second dash.
      p.add(
        `<path d="M${x + Math.sin(a) * r * 0.3} ${y + Math.cos(a) * r * 0.3} L${x + Math.sin(a) * r} ${y + Math.cos(a) * r}" stroke="${c}" stroke-width="3.4" stroke-linecap="round" stroke-dasharray="${r * 0.3} 8 3 9"/>`,
      );
    }
}
const PACK: [number, number] = [330, 380];
const HALO: [number, number] = [230, 230];

/**
 * Typed as Pictures instead of checked with `satisfies`, since the loops below add entries under
 * names put together at run time.
 */
const list: Pictures = {
  // red paper with plum blossoms
  'Festival/luckDogItemBg1.png': {
    size: PACK,
    mood: 'hearth',
    quality: 60,
    actors: [],
    camera: { from: [0, 0, 1], look: [0, 0, 0], fov: 40 },
    paint: (p) => {
      p.sky([
        [0, '#c82a34'],
        [0.5, '#8a1828'],
        [1, '#b02430'],
      ]);
      // Centre and radius of each blossom, all near the corners, so the middle of the paper stays
      // free.
      for (const [x, y, r] of [
        [46, 52, 26],
        [92, 24, 16],
        [24, 104, 14],
        [286, 330, 28],
        [240, 356, 16],
        [308, 276, 15],
        [296, 50, 14],
        [34, 340, 16],
      ])
        for (let i = 0; i < 5; i++) {
          // Five petals, 72 degrees apart. For r 26 they are circles of radius 13 set 15.6 from
          // the centre, so neighbours overlap, and being half clear they show stronger there.
          const a = (i / 5) * 6.283;
          p.add(
            `<circle cx="${x + Math.sin(a) * r * 0.6}" cy="${y + Math.cos(a) * r * 0.6}" r="${r * 0.5}" fill="#ff9a8a" opacity=".42"/>`,
          );
        }
    },
    finish: { edge: '#ffc06a' },
  },
  'Festival/luckDogItemHalo1.png': thing(HALO, luckyBag, { dots: 1, finish: { grade: [0.9, 0.8, 1.1] }, cut: 0.7 }),
  // fireworks over the lamp tower
  'Festival/FestivalPropagat_bg.png': {
    size: [720, 1000],
    mood: 'night',
    quality: 62,
    fog: [12, 34],
    paint: (p) => {
      dusk(p);
      fireworks(p, [
        [130, 130, 120, '#ffb04a'],
        [590, 100, 130, '#ff7ab0'],
        [360, 60, 90, '#7ad8ff'],
        [650, 320, 80, '#a8ff8a'],
        [60, 360, 80, '#c890ff'],
      ]);
    },
    actors: [
      { who: 'harbour', at: [0, -0.6, -3], size: 1.1 },
      (s) => {
        // A string of six lanterns at each side, from height -1.2 up to 4.05; every other one
        // hangs 0.25 farther out.
        for (let i = 0; i < 6; i++)
          for (const d of [-1, 1]) lantern(s, [d * (2.75 + (i % 2) * 0.25), -1.2 + i * 1.05, 1], 0.56);
      },
    ],
    lamps: [{ at: [-1, 2.6, -2.4], reach: 3, strength: 0.8 }],
    camera: { from: [0, 2.6, 12], look: [0, 1.7, 0], fov: 36 },
  },
  // the same evening from farther away: cards and lists leave only the sky free
  'Festival/moduleBg.jpg': {
    size: GROUND,
    mood: 'night',
    quality: 58,
    fog: [14, 40],
    paint: (p) => {
      dusk(p);
      fireworks(p, [
        [70, 210, 110, '#ffb04a'],
        [640, 250, 120, '#ff7ab0'],
        [370, 60, 70, '#7ad8ff'],
        [560, 470, 80, '#a8ff8a'],
        [150, 480, 90, '#c890ff'],
      ]);
    },
    actors: [{ who: 'harbour', at: [0, -2.2, -3], size: 1.2 }],
    lamps: [{ at: [-1, 1.6, -2.4], reach: 3, strength: 0.8 }],
    camera: { from: [0, 2.6, 14], look: [0, 1.9, 0], fov: 46 },
  },
  // the wish comes through this gate
  'Festival/evocation_bg.jpg': {
    size: GROUND,
    mood: 'night',
    quality: 58,
    fog: [9, 26],
    paint: (p) => {
      dusk(p);
      fireworks(p, [
        [60, 330, 80, '#ffb04a'],
        [670, 300, 90, '#ff7ab0'],
      ]);
    },
    actors: [
      (s) => {
        summonGate(s, [0, 0.1, -0.6], 1.55);
        // its light would outshine whoever stands before it
        s.put(
          { c: '#3a7af0', to: '#101c68' },
          put(
            rings(40, [
              [1.2, 0],
              [1.1, 0.06],
            ]),
            [0, 1.65, -0.42],
            [90, 0, 0],
          ),
          40,
        );
        // A round step whose top lies at height 0, where the lanterns below stand.
        s.put(
          { c: '#7a88c8', to: '#2a3068' },
          put(
            rings(40, [
              [2.6, -0.5],
              [2.5, -0.1],
              [2.3, 0],
            ]),
            [0, 0, 0.4],
          ),
          40,
        );
        // From one lantern to the next they move outwards and forwards and grow from 0.5 to 0.7,
        // forming a lane that opens towards the viewer.
        for (const d of [-1, 1])
          for (let i = 0; i < 3; i++) lantern(s, [d * (1.75 + i * 0.22), 0, 0.6 + i * 0.7], 0.5 + i * 0.1);
      },
    ],
    lamps: [
      { at: [0, 0.7, 2.2], colour: '#6ab8ff', reach: 1.8, strength: 0.6 },
      { at: [-1.9, 0.5, 1.4], reach: 1.8, strength: 0.9 },
      { at: [1.9, 0.5, 1.4], reach: 1.8, strength: 0.9 },
    ],
    camera: { from: [0, 2.5, 11.6], look: [0, 0.2, 0], fov: 42 },
    finish: { calm: 'bottom' },
  },
  // out of a burst of sparks
  'Festival/FestivalPropagat_hero.png': bust(
    [560, 620],
    {
      who: '烬川',
      turn: -14,
      face: 'shout',
      pose: {
        handR: [-0.3, 0.5, 0.4],
        aimR: [0.3, 0.9, 0.1],
        both: 0,
        handL: [0.7, -0.1, 0.4],
        head: [2, 6, 0],
        wind: 70,
        footR: [-0.1, 0.3, -0.3],
        footL: [0.1, 0, 0.4],
      },
    },
    {
      camera: { from: [0.1, 0.7, 5], look: [0, 0.86, 0], fov: 24 },
      lamps: [{ at: [-0.4, 0.6, 1], colour: '#ff9a4a', reach: 2.2, strength: 1.2 }],
      finish: { fades: [], motes: { colour: '#ffb04a', count: 40, size: 0.9 } },
    },
  ),
};
// A builder passed alone is turned by -26 degrees in thing() and seen by its default camera, so a
// new one has to fit the same space around the origin.
for (const [name, build] of Object.entries(ICONS)) list[`Festival/icon_${name}.png`] = thing([128, 128], build);
// the pages of these two show them large
list['Festival/partGift.png'] = thing([260, 260], ICONS.FestivalPartGiftWindow!);
// The exclamation mark only satisfies the type check; the key has to exist in ICONS.
list['Festival/weekCard.png'] = thing([260, 260], ICONS.WeekCardWindow!);
for (const [i, tint] of TINTS.entries()) {
  // Number 1 is the red original, so the three tints become 2, 3 and 4, for the bags and for their
  // halos alike.
  list[`Festival/luckDogItemBg${i + 2}.png`] = copy(PACK, 'module/Festival/luckDogItemBg1.png', { tint });
  list[`Festival/luckDogItemHalo${i + 2}.png`] = copy(HALO, 'module/Festival/luckDogItemHalo1.png', { tint });
}
// Five pages share one ground under addresses of their own, so a page can get its own picture
// later without a change to its address.
for (const page of ['heroPanelBg', 'signPanelBg', 'rechargePanelBg', 'evocationTargetPanel', 'partBg'])
  list[`Festival/${page}.jpg`] = copy(GROUND, 'module/Festival/moduleBg.jpg');
export default list;
