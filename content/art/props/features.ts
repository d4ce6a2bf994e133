/** Places that stand for a part of the game; each looks good from the front, its middle left free for words. */
import { plate, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { room } from './places';
import { summonGate } from './rewards';
import { gem, hoop, island, lampTower, puff, put, rings } from './shapes';
import { lantern } from './things';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const WOOD = { c: '#b07a50', to: '#6a4440' } as const;

/** A flag on its pole, blown to the right; `at` is the foot. */
export function flag(s: Scenery, at: V3, tall: number, colour: string, wide = tall * 0.42): void {
  const [x, y, z] = at;
  // The pole stands on y itself, so a flag can be planted at any height.
  s.column(
    [
      [x, y, z],
      [x, y + tall, z],
    ],
    () => 0.03,
    GOLD,
    2,
  );
  gem(s, [x, y + tall + 0.05, z], 0.14, colour);
  // The cloth is six flat strips side by side. The right edge of strip i is worked out exactly
  // like the left edge of strip i + 1, so the strips join without a gap.
  for (let i = 0; i < 6; i++) {
    // Zero at k = 0, so the cloth meets the pole without an offset and waves from there on.
    const sway = (k: number): number => Math.sin(k * 1.1) * 0.09;
    const [a, b] = [i / 6, (i + 1) / 6];
    const top = y + tall * 0.97;
    // Height of the cloth at the pole. Towards the free end it shrinks by 16 percent: a pole of
    // 2.1 gives 0.71, narrowing to 0.60.
    const drop = tall * 0.34;
    // The corners go round in order: top left, top right, bottom right, bottom left.
    const strip: [number, number][] = [
      [x + a * wide, top - sway(i)],
      [x + b * wide, top - sway(i + 1)],
      [x + b * wide, top - drop * (1 - b * 0.16) - sway(i + 1)],
      [x + a * wide, top - drop * (1 - a * 0.16) - sway(i)],
    ];
    // Alternating light and dark strips make the waves readable as folds.
    s.put(
      { c: shadeOf(colour, i % 2 ? 1.12 : 0.92), to: shadeOf(colour, 0.62) },
      put(plate(strip, 0.025, 0.006), [0, 0, z]),
      10,
    );
  }
}

/**
 * Each entry adds its pieces to the scene passed in. As any string is allowed as a key, a wrong
 * name is not caught by the compiler and yields undefined.
 */
export const FEATURES: Record<string, (s: Scenery) => void> = {
  /** Two flags on the rim of the arena. */
  arena: (s) => {
    // Both flags blow to the right with a width of 1.1, so they cover -3.0 to -1.9 and 2.1 to 3.2.
    // The feet are uneven so that the cloths come out nearly balanced about the middle.
    for (const [x, c] of [
      [-3.0, '#3a78e8'],
      [2.1, '#e84a3a'],
    ] as const)
      flag(s, [x, 0, -0.4], 2.1, c, 1.1);
  },
  /** A hall of small lamps, joined by lines of light. */
  guild: (s) => {
    // Height and depth swing at different rates, 2.1 and 1.7, so the chain wanders instead of
    // repeating a plain wave.
    const spots: V3[] = Array.from(
      { length: 15 },
      (_, i): V3 => [-3.4 + i * 0.5, 0.9 + Math.sin(i * 2.1) * 0.55, -1.2 + Math.cos(i * 1.7) * 0.6],
    );
    // Each lamp is joined to the one before it; the first has no predecessor, which is what the
    // test on i is for. The lamps come in three sizes: 0.36, 0.44 and 0.52.
    for (const [i, at] of spots.entries()) {
      lantern(s, [at[0], at[1] - 0.2, at[2]], 0.36 + (i % 3) * 0.08);
      if (i) s.column([spots[i - 1], at], () => 0.012, { c: '#ffe0a0', surface: 'glow' }, 2);
    }
  },
  /** Steps that climb out of the picture. */
  trial: (s) => {
    // Each step goes 0.36 to the right, 0.17 up and 0.14 back. A step is 0.48 wide, so neighbours
    // overlap and no gap opens. The last one stands at 4.28, 2.11, and the tone falls from 1 to
    // 0.74 on the way.
    for (let i = 0; i < 14; i++)
      s.put(
        { c: shadeOf('#c8c0f0', 1 - i * 0.02), to: '#6a5ab0' },
        slab([-0.4 + i * 0.36, -0.1 + i * 0.17, 0.2 - i * 0.14], [0.24, 0.08, 0.7], 0.03),
      );
    for (const [x, y, z, w] of [
      [-2.6, -0.3, 0, 1.5],
      [2.2, 0.1, 0.6, 1.2],
      [3.6, 1.1, -1, 1.2],
      [0.4, -0.4, 1.0, 1.0],
    ] as const)
      puff(s, [x, y, z], w, w * 0.55, { c: '#e8e0ff', to: '#8a80d0', edge: 0 }, 6);
    lantern(s, [1.9, 1.05, -0.1], 0.4);
  },
  tower: (s) => {
    lampTower(s, [2.2, -0.3, -0.4], 2.9, '#f0f0ff');
    // These lie at z 0.4, in front of the tower at -0.4, and veil its foot.
    for (const [x, y, w] of [
      [-2.8, -0.35, 1.4],
      [1.5, -0.4, 1.1],
      [3.2, -0.35, 1.2],
    ] as const)
      puff(s, [x, y, 0.4], w, w * 0.5, { c: '#8a90d8', to: '#4a4a98', edge: 0 }, 6);
  },
  /** Two rings of rock. */
  rings: (s) => {
    // Centre, radius, number of rocks and lean of each ring; the leans have opposite signs, so the
    // two rings tip different ways.
    for (const [x, y, r, n, lean] of [
      [1.9, 1.0, 1.25, 17, 24],
      [-2.7, 0.8, 0.95, 13, -20],
    ] as const)
      for (let i = 0; i < n; i++) {
        // The rocks sit on a flattened circle: 0.9 of the radius across, 0.5 up and 0.8 in depth.
        // The lean adds height in proportion to the sideways position; 24 * 0.012 lifts the right
        // end of the first ring by 0.29 and lowers the left by as much.
        const a = (i / n) * 6.283;
        // Size, tone and shape of a rock draw from s.random in this order. An extra draw in
        // between would change the rocks that follow.
        const w = 0.12 + s.random() * 0.12;
        s.put(
          { c: shadeOf('#b08ac0', 0.8 + s.random() * 0.4), to: '#4a3a78' },
          put(
            rings(
              7,
              [
                [w, -w],
                [w * 1.2, 0],
                [w * 0.6, w],
              ],
              0.3,
              s.random,
            ),
            [x + Math.sin(a) * r * 0.9, y + Math.cos(a) * r * 0.5 + Math.sin(a) * lean * 0.012, Math.cos(a) * -r * 0.8],
          ),
          6,
        );
      }
  },
  /** A tree of stars whose branches carry books. */
  talent: (s) => {
    // Tapers from 0.17 at the root to 0.08 at the top.
    s.column(
      [
        [2.1, -0.2, 0],
        [2.0, 0.7, 0],
        [2.15, 1.5, 0],
      ],
      (t) => 0.17 - t * 0.09,
      { c: '#8a6ad8', to: '#4a3a98' },
      6,
      SECTION.fine,
    );
    // The index picks both the colour of a book and the height at which its branch leaves the
    // trunk, so a further place here needs a further colour below.
    for (const [i, [x, y]] of (
      [
        [1.2, 1.1],
        [2.9, 1.2],
        [1.5, 1.6],
        [2.7, 1.7],
        [3.4, 0.75],
        [0.75, 0.62],
      ] as const
    ).entries()) {
      // Starts at one of three heights on the trunk, 0.5, 0.78 or 1.06, bends halfway, and ends
      // 0.1 under the book it carries.
      s.column(
        [
          [2.06, 0.5 + (i % 3) * 0.28, 0],
          [(x + 2.06) / 2, y - 0.02, 0.05],
          [x, y - 0.1, 0.1],
        ],
        (t) => 0.06 - t * 0.035,
        { c: '#9a7ae0' },
        5,
      );
      const c = ['#e85a4a', '#3a8ae0', '#e8a83a', '#3ab08a', '#c85ad0', '#4a6ae8'][i];
      // Left and right half of an open book. Each is shifted before the turn so that it hinges at
      // the spine.
      for (const d of [-1, 1]) {
        s.put(
          { c, to: shadeOf(c, 0.7) },
          put(slab([d * 0.15, 0, 0], [0.15, 0.02, 0.12], 0.008), [x, y, 0.12], [30, 0, d * 14]),
        );
        // The pages share place and turn with the cover but lie 0.03 higher and are a little
        // smaller, so a coloured edge shows round them.
        s.put(
          { c: '#fff4dc' },
          put(slab([d * 0.14, 0.03, 0], [0.13, 0.015, 0.105], 0.006), [x, y, 0.12], [30, 0, d * 14]),
        );
      }
      s.solid({ c: '#fff0b0', surface: 'glow' }, (b) => b.ball([x, y + 0.26, 0.1], 0.05, 'root'), 0.02);
    }
  },
  /** Thunder clouds and the way across them. */
  thunder: (s) => {
    // Three clouds lie low in front and two hang high at the back, which leaves the band between
    // them open.
    for (const [x, y, z, w] of [
      [-2.8, -0.2, 0, 1.5],
      [0.2, -0.4, 0.4, 1.6],
      [2.9, -0.2, 0, 1.5],
      [-1.6, 1.7, -1.4, 1.3],
      [2.4, 1.75, -1.2, 1.5],
    ] as const)
      puff(s, [x, y, z], w, w * 0.6, { c: '#7a8ae0', to: '#34388c', edge: 0 }, 6);
    // The lights at 0, 4 and 8 are golden and larger, so the way begins, pauses and ends on one of
    // them.
    for (let i = 0; i < 9; i++)
      s.solid(
        { c: i % 4 ? '#8ae8ff' : '#ffd86a', surface: 'glow' },
        (b) => b.ball([-3 + i * 0.76, 0.72 + Math.sin(i * 1.3) * 0.2, 0.9], i % 4 ? 0.05 : 0.09, 'root'),
        0.02,
      );
    // The factor 1.1 - t narrows the bolt from 0.066 to 0.006 and keeps it from reaching zero at
    // the tip.
    s.column(
      [
        [2.5, 1.9, -0.6],
        [2.25, 1.4, -0.5],
        [2.55, 1.15, -0.5],
        [2.2, 0.6, -0.4],
      ],
      (t) => 0.06 * (1.1 - t),
      { c: '#c8f8ff', surface: 'glow' },
      6,
    );
  },
  /** Four plates of armour in the light of a workshop. */
  suits: (s) => {
    room(s, 6, '#4a4a80', '#5a5488', '#8a90c8');
    // One suit stands far left and three stand right, leaving the middle free. Both colour lists
    // below are read with the same index and must be as long as this list.
    for (const [i, x] of [-3.1, 1.2, 2.2, 3.2].entries()) {
      const c = ['#4a8ae8', '#f0f0ff', '#5ac88a', '#a86af0'][i];
      // The cord ends at 1.5, just above the shoulders of the plate, which reach 1.05 + 0.42 =
      // 1.47.
      s.column(
        [
          [x, 1.5, 0],
          [x, 3, 0],
        ],
        () => 0.014,
        { c: '#c8d0e8', surface: 'metal' },
        1,
      );
      s.put(
        { c: shadeOf(c, 1.1), to: shadeOf(c, 0.6), surface: 'metal' },
        put(
          plate(
            [
              [-0.36, 0.42],
              [-0.12, 0.3],
              [0.12, 0.3],
              [0.36, 0.42],
              [0.42, 0.05],
              [0.26, -0.42],
              [0, -0.52],
              [-0.26, -0.42],
              [-0.42, 0.05],
            ],
            0.2,
            0.08,
          ),
          [x, 1.05, 0],
          [0, -14, 0],
        ),
      );
      gem(s, [x, 1.1, 0.14], 0.2, ['#5ad8ff', '#ffc83a', '#c8ff6a', '#2a2050'][i], [90, 0, 0]);
    }
  },
  /** A shelf of eggs with lights inside. */
  eggs: (s) => {
    room(s, 6, '#3a4a78', '#4a5488', '#6a80b8');
    // The boards are 0.05 thick to each side of their middle, so their tops are at 0.33 and 1.20,
    // the heights used for the eggs.
    for (const y of [0.28, 1.15]) s.put(WOOD, slab([0, y, -0.3], [4.2, 0.05, 0.34], 0.02));
    // The first nine go on the lower board and the other nine above, from -3.6 to 3.6.
    for (let i = 0; i < 18; i++) {
      const [x, y] = [-3.6 + (i % 9) * 0.9, i < 9 ? 0.33 : 1.2];
      // Doubling the index walks the five colours in the order 0, 2, 4, 1, 3. Eggs above each
      // other are nine apart and so differ in colour too.
      const c = ['#ffb04a', '#5ad0ff', '#b07aff', '#7ae88a', '#ff8aa8'][(i * 2) % 5];
      // The eggs 1, 5, 9, 13 and 17 glow; the others get the gem surface.
      s.put(
        { c: shadeOf(c, 0.95), to: shadeOf(c, 0.6), surface: i % 4 === 1 ? 'glow' : 'gem' },
        put(
          rings(14, [
            [0.1, 0],
            [0.22, 0.14],
            [0.24, 0.28],
            [0.17, 0.46],
            [0.06, 0.56],
          ]),
          [x, y, -0.24],
        ),
        50,
      );
    }
  },
  /** A dark stele with five glowing hollows. */
  stele: (s) => {
    // The outline has its foot at height 0, so the position given to put is where the stele
    // stands.
    s.put(
      { c: '#5a5a98', to: '#26265a' },
      put(
        plate(
          [
            [-0.62, 0],
            [-0.7, 1.7],
            [-0.3, 2.1],
            [0.3, 2.1],
            [0.7, 1.7],
            [0.62, 0],
          ],
          0.4,
          0.06,
        ),
        [2.2, -0.2, -0.2],
        [0, -16, 0],
      ),
      20,
    );
    // These places are measured on the stele itself. The inner put stands each disc on the front
    // face, 0.2 being half the thickness; the outer one repeats the position and turn of the
    // stele, so a change to one must be made to the other.
    for (const [i, [x, y]] of (
      [
        [0, 1.62],
        [0.36, 1.2],
        [0.24, 0.66],
        [-0.24, 0.66],
        [-0.36, 1.2],
      ] as const
    ).entries())
      s.put(
        { c: ['#ffc83a', '#ff6a5a', '#5ad8ff', '#6aff9a', '#c07aff'][i], surface: 'glow' },
        put(
          put(
            rings(14, [
              [0.13, 0],
              [0.11, 0.03],
            ]),
            [x, y, 0.2],
            [90, 0, 0],
          ),
          [2.2, -0.2, -0.2],
          [0, -16, 0],
        ),
      );
    for (const x of [-3.2, -2.4, 1.1, 3.4])
      s.put(
        { c: '#6a6aa8', to: '#3a3a70' },
        put(
          rings(
            7,
            [
              [0.3, -0.2],
              [0.26, 0.1],
              [0.1, 0.26],
            ],
            0.3,
            s.random,
          ),
          [x, 0, 0.3],
        ),
        6,
      );
  },
  /** A ladder of lights between two harbours. */
  ladder: (s) => {
    // The third number is the size of the tower; island and tower share x and y, so they move as
    // one.
    for (const [x, y, t] of [
      [-2.8, 0.1, 1.3],
      [2.9, 0.7, 1.2],
    ] as const) {
      island(s, [x, y, -0.4], 0.85, '#6ac07a', '#7a6ab0');
      lampTower(s, [x, y, -0.5], t);
    }
    // Eleven uprights of 0.32, each 0.4 further right and 0.06 higher than the last.
    for (let i = 0; i < 11; i++) {
      const x = -1.9 + i * 0.4;
      s.column(
        [
          [x, 0.28 + i * 0.06, -0.2],
          [x, 0.6 + i * 0.06, -0.2],
        ],
        () => 0.025,
        { c: '#ffe08a', surface: 'glow' },
        1,
      );
    }
    // The lines climb 0.66 over a length of 4.4, the same slope as 0.06 over 0.4. At x = -1.9 they
    // are exactly at dy, so they run through the lower and upper ends of the uprights.
    for (const dy of [0.28, 0.6])
      s.column(
        [
          [-2.1, dy - 0.03, -0.2],
          [2.3, dy + 0.63, -0.2],
        ],
        () => 0.014,
        { c: '#8ac8ff', surface: 'glow' },
        3,
      );
  },
  /** A garden of the gods, its floor a chessboard. */
  garden: (s) => {
    // Sixteen by eight tiles; the shift of 0.3 centres them on x = 0. For negative odd sums the
    // remainder is -1, which still counts as true, so the pattern carries on unbroken across zero.
    // The tops lie at 0.
    for (let x = -8; x < 8; x++)
      for (let z = -5; z < 3; z++)
        s.put(
          { c: (x + z) % 2 ? '#f0e8ff' : '#8a80c8' },
          slab([x * 0.6 + 0.3, -0.06, z * 0.6], [0.29, 0.06, 0.29], 0.015),
        );
    for (const [x, z, h] of [
      [-3.3, -1, 1.5],
      [1.5, -1.4, 1.5],
      [3.1, -1, 1.5],
    ] as const) {
      s.column(
        [
          [x, 0, z],
          [x, h, z],
        ],
        () => 0.14,
        { c: '#fff4e4', to: '#a898c8' },
        3,
        SECTION.fine,
      );
      // One collar near the foot and one at the top, wider than the pillar, 0.22 against 0.14, so
      // they stand out from it.
      for (const y of [0.05, h])
        s.put(
          GOLD,
          put(
            rings(16, [
              [0.22, 0],
              [0.22, 0.1],
            ]),
            [x, y, z],
          ),
          30,
        );
    }
    for (const [x, z, r, c] of [
      [2.3, -0.5, 0.5, '#ff9ac0'],
      [-2.5, -0.9, 0.44, '#8ae0a0'],
    ] as const) {
      s.column(
        [
          [x, 0, z],
          [x, 0.8, z],
        ],
        () => 0.06,
        WOOD,
        1,
      );
      // The crown is centred at 0.7, below the end of the trunk at 0.8, so the tip of the trunk is
      // hidden in it.
      puff(s, [x, 0.7, z], r * 0.9, r * 1.5, { c, to: shadeOf(c, 0.6) }, 4);
    }
    // a piece that nobody moved
    s.put(
      GOLD,
      put(
        rings(14, [
          [0.2, 0],
          [0.2, 0.08],
          [0.09, 0.16],
          [0.08, 0.42],
          [0.15, 0.5],
          [0.13, 0.62],
          [0.02, 0.7],
        ]),
        [1.2, 0, 0.6],
      ),
      40,
    );
  },
  /** Three gates beside each other. */
  gates: (s) => {
    // Three stand together on the right with the largest in their middle; a fourth stands alone on
    // the left, which keeps the centre open.
    for (const [x, r] of [
      [0.9, 0.62],
      [2.2, 0.78],
      [3.5, 0.62],
      [-3.1, 0.66],
    ] as const)
      summonGate(s, [x, 0, -0.6], r);
    // Its upper side is at height 0, where the gates stand.
    s.put({ c: '#5a5a98', to: '#2f2f68' }, slab([0, -0.1, 0], [6, 0.1, 2], 0.03, 4));
    // A thin ring on the floor, centred at 1.8 and thus round the group on the right, not round
    // the whole scene.
    s.put(GOLD, put(hoop(40, 2.6, 2.54, 0.02), [1.8, 0, 0.2]), 30);
  },
};
