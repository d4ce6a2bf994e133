/*
 * Describes the pictures of the recharge pages: tab icons, hoards, ten level gifts, and a title
 * and picture for each of six packs. The upper part holds drawing functions in arrays, and the
 * loops at the end pick from them by index. PAPER goes with beside, and GOODS with PACKS, position
 * by position. An entry added, removed or moved in one array must be matched in its partner, and
 * it shifts the numbers in the file names.
 */
import type { Scenery } from '../../maps/scenery';
import { card } from '../../props/rewards';
import { gem, put, rings } from '../../props/shapes';
import { chest, letter, parcel } from '../../props/things';
import { copy, sign, thing, word } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/**
 * The position is the number in the file names, counted from 0: the crown becomes icon1 and item1.
 */
const TABS = ['blue/cut-diamond', 'gold/crown', 'red/tied-scroll', 'green/sprout'];
/**
 * Titles of the packs, in the order of GOODS; the file names count from 1.
 */
const PACKS = ['作战官', '圣殿通行', '舰上伙食', '召唤信', '老船票', '远航参谋'];

/** Parcels grow with the rank: grey, green, blue, violet, orange, at last a chest. */
const PAPER = ['#98a4b8', '#3fb86a', '#3fb86a', '#3a84e8', '#3a84e8', '#9450e8', '#9450e8', '#ff9428'];

/**
 * The twist comes from the place: x = 0.62 turns by 49.6 and x = 0.34 by 27.2, so fragments lying
 * together don't look like copies of each other.
 */
const fragment = (s: Scenery, x: number, z: number, colour: string): void =>
  gem(s, [x, 0.17, z], 0.42, colour, [30, x * 80, 20]);
/**
 * What lies in front of the parcel, one function for each of the first eight levels. The parcel
 * fills the origin, so these things keep to z = 0.58 and more.
 */
const beside: ((s: Scenery) => void)[] = [
  (s) => {
    // A small fan: each letter lies further right, higher and further back than the last, with
    // tilts of -12, 0 and 12.
    for (let i = 0; i < 3; i++)
      letter(s, [0.5 + i * 0.08, 0.3 + i * 0.03, 0.72 - i * 0.07], 0.5, [-14, 0, -12 + i * 12], '#e8ecf4', '#7a86a0');
  },
  (s) => letter(s, [0.56, 0.34, 0.74], 0.62, [-14, 0, -10], '#fff0d0', '#e8a01a'),
  (s) => {
    // Each piece is 0.1 tall and the step is 0.11, so the stack never cuts into itself. The extra
    // 12 degrees per layer make it look piled by hand.
    for (let i = 0; i < 3; i++)
      s.put(
        { c: '#b8d0f0', to: '#5a78a8', surface: 'metal' },
        put(
          rings(4, [
            [0.3, 0],
            [0.34, 0.05],
            [0.3, 0.1],
          ]),
          [0.6, i * 0.11, 0.66],
          [0, 45 + i * 12, 0],
        ),
        20,
      );
  },
  (s) => {
    s.put(
      { c: '#c83a5a', to: '#8a2440' },
      put(
        rings(4, [
          [0.34, 0],
          [0.34, 0.15],
        ]),
        [0.6, 0, 0.68],
        [0, 30, 0],
      ),
      20,
    );
    s.put(
      { c: '#fff0d8' },
      put(
        rings(4, [
          [0.315, 0.025],
          [0.315, 0.125],
        ]),
        [0.615, 0, 0.69],
        [0, 30, 0],
      ),
      20,
    );
  },
  (s) => fragment(s, 0.62, 0.7, '#e04ac0'),
  (s) => {
    for (const [x, z] of [
      [0.62, 0.6],
      [0.34, 0.86],
      [0.8, 0.9],
    ])
      fragment(s, x, z, '#a04af0');
  },
  (s) => {
    // One fragment more than the gift before. The next function uses the same four places, so
    // gifts 7 and 8 differ only in the colours of paper and fragments.
    for (const [x, z] of [
      [0.62, 0.6],
      [0.3, 0.84],
      [0.8, 0.88],
      [-0.1, 0.92],
    ])
      fragment(s, x, z, '#e04ac0');
  },
  (s) => {
    for (const [x, z] of [
      [0.62, 0.6],
      [0.3, 0.84],
      [0.8, 0.88],
      [-0.1, 0.92],
    ])
      fragment(s, x, z, '#ffa81a');
  },
];

const gift = (who: (s: Scenery) => void): Photo => thing([84, 84], who);
/** What a pack of privileges means. */
const GOODS: ((s: Scenery) => void)[] = [
  // whistle and map
  (s) => {
    s.put(
      { c: '#ffe4b8', to: '#d8a078' },
      put(
        rings(4, [
          [1.1, 0],
          [1.1, 0.06],
        ]),
        [0, 0, 0],
        [0, 45, 0],
      ),
      20,
    );
    // The marks begin at height 0.06, exactly the top of the sheet, and so lie on it.
    for (const [x, z] of [
      [-0.4, 0.3],
      [-0.1, 0.05],
      [0.2, 0.2],
      [0.45, -0.1],
    ])
      s.put(
        { c: '#e8483a' },
        put(
          rings(8, [
            [0.06, 0.06],
            [0.06, 0.08],
          ]),
          [x, 0, z],
        ),
        20,
      );
    // Shared by the whistle's two metal parts. The const assertion keeps surface as the literal
    // 'metal'; in a plain variable it would widen to string.
    const gold = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
    // The drum is laid on its side by the turn of 90. Its widest radius is 0.36 and its centre is
    // at 0.42, so it touches the sheet at 0.06.
    s.put(
      gold,
      put(
        rings(20, [
          [0.34, -0.16],
          [0.36, 0],
          [0.34, 0.16],
        ]),
        [-0.12, 0.42, 0.1],
        [90, 0, 0],
      ),
      40,
    );
    // The turn of -90 lays the mouthpiece along positive x. It starts at y = 0.6, inside the drum,
    // which hides the joint.
    s.put(
      gold,
      put(
        rings(4, [
          [0.15, 0],
          [0.13, 0.72],
        ]),
        [0.0, 0.6, 0.1],
        [0, 45, -90],
      ),
      20,
    );
    s.put(
      { c: '#3a2a40' },
      put(
        rings(4, [
          [0.09, 0],
          [0.09, 0.04],
        ]),
        [0.2, 0.72, 0.1],
        [0, 45, 0],
      ),
      20,
    );
    s.put(
      { c: '#e8f0ff', to: '#8a9ac0', surface: 'metal' },
      put(
        rings(20, [
          [0.27, 0],
          [0.29, 0.08],
          [0.26, 0.12],
        ]),
        [0.66, 0.36, 0.42],
        [70, 0, 0],
      ),
      30,
    );
    // The dial has the same place and turn as its case and begins at 0.12, where the case ends.
    // Move or tilt both together.
    s.put(
      { c: '#ffffff' },
      put(
        rings(20, [
          [0.22, 0.12],
          [0.22, 0.125],
        ]),
        [0.66, 0.36, 0.42],
        [70, 0, 0],
      ),
      30,
    );
  },
  // the temple's token
  (s) => {
    s.put(
      { c: '#b8b0e0', to: '#5a5298' },
      put(
        rings(8, [
          [0.66, -0.1],
          [0.72, 0],
          [0.66, 0.1],
        ]),
        [0, 0.74, 0],
        [78, 0, 0],
      ),
      20,
    );
    // The ring starts at 0.1, where the token's outline ends, and repeats its place and its turn
    // of 78, so it lies on the token's face.
    s.put(
      { c: '#ffc84a', to: '#d8802a', surface: 'metal' },
      put(
        rings(8, [
          [0.52, 0.1],
          [0.5, 0.14],
        ]),
        [0, 0.74, 0],
        [78, 0, 0],
      ),
      20,
    );
    gem(s, [0, 0.78, 0.18], 0.62, '#2ac8f0', [78, 0, 0]);
  },
  // noodles on a tray
  (s) => {
    s.put(
      { c: '#c87a4a', to: '#7a443c' },
      rings(24, [
        [1.0, 0],
        [1.06, 0.06],
        [1.0, 0.08],
        [0.94, 0.04],
      ]),
      30,
    );
    // The outline climbs to radius 0.56 and returns to 0.5 at the same height, which gives the
    // bowl a rim with some width.
    s.put(
      { c: '#f4f0ff', to: '#a8a0c8' },
      put(
        rings(20, [
          [0.26, 0.04],
          [0.5, 0.3],
          [0.56, 0.46],
          [0.5, 0.46],
        ]),
        [-0.2, 0, 0],
      ),
      50,
    );
    // The noodles start at radius 0.5 and height 0.4, below the rim at 0.46, and rise to 0.54 in
    // the middle, so no gap shows at the edge.
    s.put(
      { c: '#ffd07a', to: '#e89a3a' },
      put(
        rings(20, [
          [0.5, 0.4],
          [0.36, 0.5],
          [0.1, 0.54],
        ]),
        [-0.2, 0, 0],
      ),
      30,
    );
    s.solid({ c: '#fff4e8', to: '#d8b8a8' }, (b) => b.ball([0.58, 0.2, 0.34], [0.3, 0.22, 0.3], 'root'), 0.04);
    // Two parallel sticks, 0.1 apart, whose lower ends touch the noodles at height 0.5.
    for (const d of [0, 0.1])
      s.column(
        [
          [-0.1 + d, 0.5, 0.1],
          [0.5 + d, 1.05, -0.3],
        ],
        () => 0.03,
        { c: '#e0483a' },
        1,
      );
  },
  // letters on a string
  (s) => {
    // The middle letter, i = 2, hangs highest at 0.62 and the outer ones at 0.52. Each is 0.09
    // nearer than the one before, so the overlapping letters don't cut through each other.
    for (let i = 0; i < 5; i++)
      letter(
        s,
        [(i - 2) * 0.17, 0.62 + Math.abs(i - 2) * -0.05, i * 0.09],
        0.92,
        [-8, 0, 24 - i * 12],
        i % 2 ? '#ffe8c0' : '#fff4e0',
        '#e8402a',
      );
  },
  // an old ticket beside a lamp
  (s) => {
    card(s, [-0.2, 0.62, 0], 1.25, '#c8843a', [-10, 8, 14]);
    parcel(s, [0.62, 0, 0.4], 0.5, '#ffb83a', '#fff6d0', 20);
  },
  // a star chart
  (s) => {
    s.put(
      { c: '#2a3f98', to: '#141c58' },
      put(
        rings(4, [
          [1.15, 0],
          [1.15, 0.07],
        ]),
        [0, 0, 0],
        [0, 45, 0],
      ),
      20,
    );
    // Steps of 2.4 radians, close to the golden angle, with a radius that grows by the square root
    // spread the stars evenly without rows. The first sits in the centre, the ninth about 0.6
    // away.
    for (let i = 0; i < 9; i++)
      s.put(
        { c: '#fff0a8', surface: 'glow' },
        put(
          rings(6, [
            [0.03 + (i % 3) * 0.02, 0.07],
            [0.02, 0.1],
          ]),
          [Math.sin(i * 2.4) * 0.2 * Math.sqrt(i), 0, Math.cos(i * 2.4) * 0.22 * Math.sqrt(i)],
        ),
        20,
      );
  },
];

const list: Pictures = {};
for (const [i, name] of TABS.entries()) {
  list[`Recharge/icon${i}.png`] = sign([38, 38], name);
  // Refers to the icon above by its path under module/, so a change of name must be made in both
  // lines.
  list[`Recharge/item${i}.png`] = copy([60, 60], `module/Recharge/icon${i}.png`);
}
for (let i = 1; i <= 8; i++) list[`Recharge/rechargeIcon${i}.png`] = thing([130, 122], `hoard${i}`);
for (const [i, more] of beside.entries())
  list[`Recharge/vipLevelGift${i + 1}.png`] = gift((s) => {
    // The size is 1 for all eight. Rank shows in the paper, in the ribbon, which turns to gold
    // from the fourth gift on, and in what lies beside it.
    parcel(s, [0, 0, 0], 1, PAPER[i], i < 3 ? '#fff0d0' : '#ffd04a');
    more(s);
  });
// Three gems lie high up among the chest's coins, two on the floor in front of it.
list['Recharge/vipLevelGift9.png'] = gift((s) => {
  chest(s, { wood: '#f08428', band: '#ffd05a', open: 105, full: 'coin' });
  for (const [x, y, z] of [
    [-0.3, 0.78, 0.1],
    [0.1, 0.86, 0],
    [0.4, 0.78, 0.14],
    [-0.6, 0.16, 0.78],
    [0.66, 0.16, 0.8],
  ])
    gem(s, [x, y, z], 0.34, '#ffa81a', [20, x * 90, 20]);
});
list['Recharge/vipLevelGift10.png'] = gift((s) => {
  chest(s, { wood: '#ffb42a', band: '#fff0a8', open: 105, full: 'coin', jewel: '#e8305a' });
  for (let i = 0; i < 5; i++) {
    // Angles from -0.96 to 0.96 radians, measured from straight up. The middle gem is larger and
    // stands at y = 1.62, the outer two at about 1.31.
    const a = (i - 2) * 0.48;
    gem(
      s,
      [Math.sin(a) * 0.86, 0.9 + Math.cos(a) * 0.72, 0.1],
      i === 2 ? 0.42 : 0.32,
      ['#ff5a8a', '#5ac8ff', '#fff0a0', '#7aff9a', '#c88aff'][i],
      [90, 0, 0],
    );
  }
});
for (const [i, name] of PACKS.entries()) {
  list[`Recharge/title${i + 1}.png`] = word([150, 32], name, { left: true });
  // The last pack needs two actors, a ship above the star chart with a turn of its own. The other
  // five pass their function directly.
  list[`Recharge/gift${i + 1}.png`] =
    i === 5
      ? thing(
          [124, 124],
          [
            { who: GOODS[5], turn: -26 },
            { who: 'corvette', at: [0.05, 0.4, 0.1], turn: 40, size: 0.72, shadow: false },
          ],
        )
      : thing([124, 124], GOODS[i]);
}
export default list;
