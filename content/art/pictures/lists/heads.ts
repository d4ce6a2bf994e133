/** Heads of windows and pages that stand alone in their package. */
import { SECTION } from '../../geo/loft';
import { type Scenery, slab } from '../../maps/scenery';
import { room } from '../../props/places';
import { card } from '../../props/rewards';
import { put, rings } from '../../props/shapes';
import { chest, crate, lantern, parcel } from '../../props/things';
import { banner, bust, copy, sign, thing } from '../kinds';
import type { Photo, Pictures, Role } from '../Picture';

/**
 * A fixed triple, so that literals passed to ship and beam are checked for having exactly three
 * numbers.
 */
type Spot = [number, number, number];
/**
 * The turn comes last because it may be left out; 66 then applies, while the fleet in FastFight
 * passes 74 for each ship so that they fly in parallel.
 */
const ship = (who: string, at: Spot, size: number, turn = 66): Role => ({
  who,
  at,
  turn,
  size,
  lean: [3, -8],
  shadow: false,
});
/**
 * Takes the colours now and hands back the painter, which runs later on the picture's own p.
 * Leaving out the stars gives 60, but a 0 is kept, since a default replaces only undefined.
 */
const sky =
  (high: string, low: string, stars = 60): Photo['paint'] =>
  (p) =>
    p
      .sky([
        [0, high],
        [1, low],
      ])
      .stars(stars, 0.9);

/** A slip with scaffolds, sparks where somebody welds. */
function yard(s: Scenery): void {
  // Seven pairs of posts, one at the back and one in front, 0.56 apart: the first stands at x 0.2,
  // the last at 0.2 + 6 * 0.56 = 3.56. The ship in ChapterTask is placed at x 1.9, near the middle
  // between them.
  for (let i = 0; i < 7; i++) {
    const x = 0.2 + i * 0.56;
    for (const z of [-1, 0.7])
      s.column(
        [
          [x, 0, z],
          [x, 1.9, z],
        ],
        () => 0.035,
        { c: '#ffb04a', to: '#a8603a' },
        1,
      );
    // Rails reach back to the post before, so the first post, with i at 0, has none to draw. They
    // run along the back row only, at z -1, and leave the view of the ship open.
    if (i)
      for (const y of [0.7, 1.5])
        s.column(
          [
            [x - 0.56, y, -1],
            [x, y, -1],
          ],
          () => 0.03,
          { c: '#d8883a' },
          1,
        );
  }
  // Lies from x -0.4 to 4.2, past the posts at both ends, with its top at 0.16.
  s.put({ c: '#6a78a8', to: '#3f4a78' }, slab([1.9, 0.08, -0.1], [2.3, 0.08, 0.6], 0.03));
  crate(s, [0, 0, 0.9], 0.4);
}
/** Photographs of a long voyage on a wall. */
function gallery(s: Scenery): void {
  room(s, 6, '#5a4a78', '#6a5478', '#a890c0', -1.2);
  // Height and tilt repeat after three cards, size after two and colour after four, so the whole
  // pattern would repeat only after twelve and no two of the nine are alike. Card 5 hangs at x
  // 1.8, height 1.32, size 0.72, in the second colour, tilted by 4.
  for (let i = 0; i < 9; i++)
    card(
      s,
      [-0.6 + i * 0.48, 1.1 + (i % 3) * 0.16 - 0.1, -1],
      0.56 + (i % 2) * 0.16,
      ['#3a78e0', '#e8983a', '#3aa87a', '#c84a7a'][i % 4],
      [0, 0, (i % 3) * 4 - 4],
    );
  lantern(s, [1.4, 1.75, -0.7], 0.4);
}

const FAST: [number, number] = [616, 350];

/**
 * Actors come in three forms here: a role with a model's name, a role whose who is a drawing
 * function, and a bare function. Functions such as yard and gallery are handed over uncalled and
 * draw once they are given a scene.
 */
export default {
  'ChapterTask/chapterTaskBg.png': banner([616, 190], {
    mood: 'brass',
    actors: [yard, ship('monster_18', [1.9, -0.1, -0.1], 1.1)],
    paint: sky('#1c1a50', '#a86a78'),
    lamps: [{ at: [1.4, 0.9, 0.7], colour: '#a8e8ff', reach: 1.6, strength: 2 }, { at: [3, 1.4, 0.6] }],
    effects: [{ name: 'hit_cut', race: 'human', at: [1.4, 0.7, 0.5], age: 0.14, size: 0.3 }],
    finish: { motes: 24 },
  }),
  'CrossAward/banner.jpg': banner([574, 164], {
    mood: 'night',
    actors: [
      { who: 'lampWay', at: [0, 0.5, 0] },
      (s) => {
        // The row recedes as it goes right: z falls from 0.7 to 0.3 while x grows.
        for (const [x, z] of [
          [0.6, 0.7],
          [1.7, 0.5],
          [2.7, 0.3],
        ])
          crate(s, [x, 0, z], 0.3, '#c88a4a', 20);
      },
      {
        // The chest is drawn without a place of its own; wrapping it as a role lets place, turn
        // and size be set beside it.
        who: (s) => chest(s, { wood: '#b83a4a', band: '#ffc24a', jewel: '#4ac8ff' }),
        at: [1.9, 0.02, 0.9],
        turn: -24,
        size: 0.62,
      },
    ],
    paint: sky('#0c1038', '#5a3f98', 100),
    lamps: [{ at: [1.8, 0.9, 1.4] }],
  }),
  'CrossLadder/img_like.png': sign([28, 28], 'pink/hearts'),
  'FastFight/tip_bg.png': {
    size: FAST,
    mood: 'night',
    quality: 68,
    fog: [40, 80],
    actors: [
      ship('corvette', [0.5, -0.3, 0], 1.7, 74),
      ship('monster_24', [-2.3, 1.1, -1.6], 0.8, 74),
      ship('monster_24', [-2.5, 0.1, -1.6], 0.8, 74),
      ship('ravager', [-1.2, -0.4, 1], 0.6, 74),
    ],
    camera: { from: [0, 1.1, 8], look: [0, 0.9, 0], fov: 28 },
    finish: { streaks: { colours: ['#1a2f9a', '#2a52d8', '#3f2a98', '#a8dcff'], lean: -4 }, calm: 'bottom' },
  },
  'Voyage/buy_bg.png': {
    size: [616, 358],
    mood: 'dusk',
    quality: 68,
    fog: [14, 40],
    paint: sky('#141a5c', '#f08a9a', 90),
    actors: [{ who: 'lampWay', at: [-2.4, 0.4, -0.6], size: 1.4 }, ship('corvette', [1.3, 1.1, 0], 1.2, 70)],
    camera: { from: [0, 1.2, 8], look: [0, 1.1, 0], fov: 28 },
    finish: { calm: 'bottom', halo: [0.6, 0.4] },
  },
  'PlayerCareer/banner.png': banner([574, 184], {
    mood: 'brass',
    actors: [gallery],
    lamps: [{ at: [1.4, 1.8, 0], reach: 3, strength: 1.4 }],
  }),
  'ZhiNao/jianjieBg.png': {
    size: [616, 544],
    mood: 'night',
    quality: 66,
    fog: [9, 26],
    actors: [
      (s) => {
        room(s, 5, '#2f3a70', '#3a4070', '#4a5a98', -2.4);
        // The position also gives the place: taking off 2 centres the five tubes on x 0, at -2.5,
        // -1.25, 0, 1.25 and 2.5. A sixth colour would need a new offset to stay centred.
        for (const [i, c] of ['#3a8cf0', '#b05af0', '#2ac8c0', '#ffc03a', '#f0483a'].entries()) {
          const x = (i - 2) * 1.25;
          s.column(
            [
              [x, 0, -1.2],
              [x, 3.2, -1.2],
            ],
            () => 0.32,
            { c, to: '#1c2450', surface: 'gem' },
            5,
            SECTION.fine,
          );
          // A collar for each end of the tube. The lower one covers 0 to 0.24, the upper 3.0 to
          // 3.24, so both cut ends, at 0 and 3.2, are hidden. Their radius of 0.44 has to stay
          // above the tube's 0.32.
          for (const y of [0.1, 3.1])
            s.put(
              { c: '#c8d4ea', to: '#5a6890', surface: 'metal' },
              put(
                rings(18, [
                  [0.44, -0.1],
                  [0.44, 0.14],
                ]),
                [x, y, -1.2],
              ),
              30,
            );
          // A cable from the tube's foot towards the front. Shrinking x draws all five together:
          // the outermost goes from 2.5 over 1.75 to 0.5, the middle one runs straight. It starts
          // at z -1, inside the collar, so its end does not show.
          s.column(
            [
              [x, 0.1, -1],
              [x * 0.7, 0.06, 0],
              [x * 0.2, 0.04, 0.9],
            ],
            () => 0.05,
            { c: '#5a6aa8' },
            6,
            SECTION.fine,
          );
        }
      },
    ],
    lamps: [{ at: [0, 1.8, 0], colour: '#a8c8ff', reach: 5, strength: 0.9 }],
    camera: { from: [0, 1.9, 8], look: [0, 1.5, 0], fov: 30 },
    finish: { calm: 'bottom', halo: [0.5, 0.4] },
  },
  'HeroPlot/heroPlotBg.png': {
    size: [720, 1560],
    mood: 'night',
    quality: 60,
    ground: 'deck',
    fog: [8, 24],
    paint: sky('#0a0c28', '#23285a', 0),
    actors: [
      (s) => {
        crate(s, [-1.9, 0, -0.6], 0.9);
        crate(s, [-2.7, 0, 0.2], 0.7, '#9a6a4a', 24);
      },
    ],
    lamps: [{ at: [-0.7, 2, 0], colour: '#ffd08a', reach: 4.4, strength: 1.6 }],
    camera: { from: [0, 1.9, 8], look: [0, 1.13, 0], fov: 64.5 },
    finish: {
      rays: [{ from: [0.3, -0.06], colour: '#ffe0a0', strength: 0.8, towards: 84, wide: 26 }],
      motes: 36,
      corners: 0.6,
    },
  },
  'SpiritGodTemple/spiritGodFloor1.png': {
    size: [668, 180],
    mood: 'dusk',
    quality: 62,
    fog: [8, 22],
    actors: [
      (s) => {
        room(s, 7, '#6a5a98', '#7a6898', '#b8a0d0', -1.6);
        // Seven lanterns stand from -3.6 to 3.6 and the six heroes from -3 to 3, both in steps of
        // 1.2, so each hero is midway between two lamps: the third at -0.6, between -1.2 and 0.
        // Change one spacing and the other has to follow.
        for (let i = 0; i < 7; i++) lantern(s, [-3.6 + i * 1.2, 0, -0.7], 0.36);
      },
      ...['陆远', '晨曦', '苍雷', '月璃', '石磊', '炎曜'].map(
        (who, i): Role => ({ who, at: [-3 + i * 1.2, 0.1, -1.1], shadow: false, turn: 0 }),
      ),
    ],
    camera: { from: [0, 1.2, 6.6], look: [0, 0.9, 0], fov: 17 },
    finish: { grade: [0.3, 1.05] },
  },
  'HugeDiscountGift/hero.png': bust(
    [330, 410],
    {
      who: '银猫',
      turn: -14,
      bare: true,
      pose: { handR: [0.1, -0.36, 0.66], handL: [-0.05, -0.36, 0.66], head: [2, 0, 10] },
    },
    {
      actors: [
        {
          who: '银猫',
          turn: -14,
          bare: true,
          shadow: false,
          pose: { handR: [0.1, -0.36, 0.66], handL: [-0.05, -0.36, 0.66], head: [2, 0, 10] },
        },
        (s) => parcel(s, [-0.04, 0.52, 0.56], 0.3, '#ff9a2a', '#fff6d0', -10),
        (s) => crate(s, [0, -0.06, 0.56], 0.56, '#c88a4a', -14),
      ],
      camera: { on: 'head', from: [0, 0.1, 3.4], look: [0, -0.18, 0], fov: 26 },
      finish: { fades: ['bottom'] },
    },
  ),
  // shown while no companion is chosen
  'icon/hero/picture/default.png': copy([370, 450], 'module/PlayerOtherZone/nobody.png'),
  'PlayerOtherZone/nobody.png': thing(
    [370, 450],
    (s) => {
      const cloth = { c: '#2f52b0', to: '#1a2a68' } as const;
      // a coat stand: with the hat above the collar it would look like somebody without a head
      const wood = { c: '#d89a68', to: '#8a5a50' } as const;
      // Joins two points with a wooden bar of one thickness, so that the stand's pole and arms
      // match.
      const beam = (from: Spot, to: Spot): void => s.column([from, to], () => 0.04, wood, 2, SECTION.fine);
      beam([0, 0, 0], [0, 2.1, 0]);
      // The arms rise outwards from the pole to 1.92 at x 0.42 on either side; the hat further
      // down hangs on the left tip.
      for (const d of [-1, 1]) beam([0, 1.72, 0], [d * 0.42, 1.92, 0]);
      s.put(
        wood,
        rings(12, [
          [0.42, 0],
          [0.36, 0.07],
        ]),
        30,
      );
      // Body and sleeves go into one solid, so they are shaped together instead of as three
      // separate pieces. The body widens from 0.24 at the shoulders to 0.4 at the hem; the buttons
      // depend on this slope.
      s.solid(
        cloth,
        (b) =>
          b
            .cone([0, 1.36, 0], [0, 0.56, 0], 0.24, 0.4, 'root')
            .cone([-0.24, 1.38, 0], [-0.48, 0.76, 0.04], 0.13, 0.1, 'root')
            .cone([0.24, 1.38, 0], [0.48, 0.76, 0.04], 0.13, 0.1, 'root'),
        0.04,
        0.06,
      );
      // Two rows of four. The coat gets about 0.034 wider with each step of 0.17 down, so each
      // button also moves forward, by 0.045; with a fixed depth the lower ones would vanish in the
      // cloth.
      for (let i = 0; i < 4; i++)
        for (const d of [-1, 1])
          s.put(
            { c: '#ffc84a', surface: 'metal' },
            put(
              rings(8, [
                [0.035, 0],
                [0.02, 0.03],
              ]),
              [d * 0.1, 1.2 - i * 0.17, 0.25 + i * 0.045],
              [90, 0, 0],
            ),
          );
      // A band from 1.47 to 1.53 around the pole, above the top of the body, closing the neck.
      s.put(
        { c: '#ffc84a', to: '#d8802a', surface: 'metal' },
        put(
          rings(18, [
            [0.17, -0.03],
            [0.2, 0.03],
          ]),
          [0, 1.5, 0],
        ),
        30,
      );
      // The rings are the hat's outline from below: out to a brim of 0.3, in to 0.24, then almost
      // shut at 0.02 for the crown. Its place is close to the tip of the left arm at -0.42, 1.92,
      // and the tilt of 24 makes it look hung up.
      s.put(
        { c: '#2f52b0', to: '#1a2a68' },
        put(
          rings(18, [
            [0.22, 0],
            [0.3, 0.06],
            [0.24, 0.16],
            [0.02, 0.2],
          ]),
          [-0.44, 1.86, 0],
          [8, 0, 24],
        ),
        40,
      );
      lantern(s, [0.72, 0, 0.3], 0.7);
    },
    { dots: 1 },
  ),
  'Shop/1_1.png': copy([212, 276], 'module/Common/itemColor/color_0.png'),
  'Robot/img_star.png': sign([28, 28], 'gold/round-star'),
  'Robot/factoryCellBg.png': {
    size: [156, 190],
    dots: 1.5,
    mood: 'night',
    quality: 68,
    fog: [8, 22],
    actors: [
      (s) => {
        room(s, 3, '#2f3a68', '#3a4268', '#4f5f98', -1.4);
        // One pass for each arm, mirrored by the sign of x. The arm comes down from above and
        // bends inwards to end at height 1.9.
        for (const d of [-1, 1]) {
          s.column(
            [
              [d * 0.75, 3, -0.5],
              [d * 0.8, 2.3, -0.4],
              [d * 0.4, 1.9, -0.2],
            ],
            () => 0.09,
            { c: '#ffb04a', to: '#a8603a', surface: 'metal' },
            6,
            SECTION.fine,
          );
          // Set a little lower and further in than the arm's end, at 0.36 against 0.4, so that it
          // reads as the hand.
          s.put({ c: '#c8d4ea', surface: 'metal' }, slab([d * 0.36, 1.82, -0.18], [0.1, 0.08, 0.08], 0.03));
        }
        lantern(s, [0, 2.2, -1], 0.4);
      },
    ],
    lamps: [{ at: [0, 2, -0.3], reach: 2.6, strength: 1.2 }],
    camera: { from: [0, 1.4, 6.5], look: [0, 1.25, 0], fov: 24 },
    finish: { edge: '#6a9af0', calm: 'bottom' },
  },
  'HeroStory/HeroStory.png': {
    size: [720, 1022],
    mood: 'night',
    quality: 56,
    actors: [],
    camera: { from: [0, 0, 1], look: [0, 0, 0], fov: 40 },
    paint: (p) => {
      p.sky([
        [0, '#14205a'],
        [0.5, '#1c2f78'],
        [1, '#101a48'],
      ]);
      const gold = '#e8c070';
      // Each row is a middle and a radius, drawn as three circles around one point: 210 gives 210,
      // 151.2 and 92.4. The inner two take the dashes; some circles run over the edge on purpose
      // of their size, such as 640 + 260 in a width of 720.
      for (const [x, y, r] of [
        [90, 130, 210],
        [640, 240, 260],
        [120, 860, 280],
        [620, 900, 200],
      ])
        for (const k of [1, 0.72, 0.44])
          p.add(
            `<circle cx="${x}" cy="${y}" r="${r * k}" fill="none" stroke="${gold}" stroke-opacity=".34" stroke-width="1.6" stroke-dasharray="${k < 1 ? '2 9' : ''}"/>`,
          );
      p.add(
        `<path d="M20 300 Q160 210 330 120 T700 60 M30 720 Q90 560 60 400 M690 480 Q640 640 690 800 M60 980 Q260 900 420 960 T700 940" fill="none" stroke="${gold}" stroke-opacity=".55" stroke-width="2.4" stroke-dasharray="1 8" stroke-linecap="round"/>`,
      );
      p.stars(90, 1);
      // The frame is written for 720 by 1022: 14 + 692 + 14 and 14 + 994 + 14. Like the circles
      // and paths above, it has to be redrawn by hand if the picture's size changes.
      p.add(
        `<rect x="14" y="14" width="692" height="994" rx="8" fill="none" stroke="${gold}" stroke-opacity=".5" stroke-width="3"/>`,
      );
    },
    finish: { corners: 0.5 },
  },
} satisfies Pictures;
