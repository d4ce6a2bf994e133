/*
 * Models a tall stage and a small winged clothes hanger out of columns, stacked rings and plates,
 * and takes a needle from the stock signs. In both models the paired parts are drawn by a loop
 * over -1 and 1 that multiplies x, so the sides stay mirrored. The stage's steps, edges, glow and
 * footlights are placed by one another's heights and radii and have to be moved together.
 */
import { plate, SECTION } from '../../geo/loft';
import { gem, hoop, put, rings } from '../../props/shapes';
import { sign, thing } from '../kinds';
import { FLAT } from '../moods';
import type { Pictures } from '../Picture';

export default {
  // a round stage with steps and footlights between curtains; the hero stands on it, whatever the phone cuts off above
  // and below
  'LimitActivitie/skinBg2.png': {
    size: [720, 1560],
    mood: { ...FLAT, key: '#ffe8d8', shade: '#4a3a90' },
    quality: 62,
    fog: [400, 500],
    actors: [
      (s) => {
        // The folds alternate between the two velvets, and the same i % 2 sets every second fold
        // further back, so colour and depth change together and the curtain looks pleated.
        const velvet = [
          { c: '#8a2a62', to: '#2c1450' },
          { c: '#a8386e', to: '#3a1a5c' },
        ];
        const gold = { c: '#ffc84a', surface: 'metal' } as const;
        for (const d of [-1, 1]) {
          // folds fall from the top, are gathered by a cord and spread again
          for (let i = 0; i < 7; i++)
            s.column(
              [
                [d * (1.3 + i * 0.16), 8.6, -0.5 - (i % 2) * 0.14],
                [d * (1.62 + i * 0.13), 3.4, -0.45 - (i % 2) * 0.12],
                [d * (1.98 + i * 0.05), 1.5, -0.3 - (i % 2) * 0.05],
                [d * (1.86 + i * 0.1), 0, -0.4 - (i % 2) * 0.1],
                [d * (1.8 + i * 0.12), -4, -0.45 - (i % 2) * 0.12],
              ],
              () => 0.13,
              velvet[i % 2]!,
              22,
              SECTION.fine,
            );
          // Sits where the seven folds are drawn closest, spanning 0.3 at height 1.5 against 0.96
          // at the top, and lies in front of them.
          s.column(
            [
              [d * 1.82, 1.56, -0.1],
              [d * 2, 1.44, 0],
              [d * 2.3, 1.5, -0.1],
            ],
            () => 0.05,
            gold,
            12,
            SECTION.fine,
          );
        }
        // three steps, each with a golden edge
        for (const [radius, y] of [
          [2.05, -0.62],
          [1.78, -0.4],
          [1.5, -0.18],
        ] as const) {
          // Each step is 0.2 high and drawn from its lower edge, so the tops come to -0.42, -0.2
          // and 0.02. The highest is almost level with 0, where the hero's feet belong.
          s.put(
            { c: '#4a3a8e', to: '#1c1648' },
            put(
              rings(56, [
                [radius, 0],
                [radius, 0.2],
              ]),
              [0, y, 0.2],
            ),
            30,
          );
          // Reaches 0.02 beyond the step and starts 0.01 below its top, so the gold shows from the
          // front as well as from above.
          s.put(gold, put(hoop(56, radius + 0.02, radius - 0.06, 0.03), [0, y + 0.19, 0.2]), 30);
        }
        s.put({ c: '#ffb8e8', surface: 'glow' }, put(hoop(56, 1.1, 1.04, 0.012), [0, 0.03, 0.2]), 30);
        // footlights
        for (let i = -3; i <= 3; i++) {
          // Seven lights, 24 degrees apart, from -72 to 72, with the middle one nearest the
          // viewer. The radius of 1.92 lies between the lowest step's 2.05 and the next one's
          // 1.78, and the height of -0.42 is the lowest step's top, so they stand on its free rim.
          const turn = (i * 24 * Math.PI) / 180;
          s.put(
            { c: '#ffe9a0', surface: 'glow' },
            put(
              rings(12, [
                [0.07, 0],
                [0.05, 0.09],
              ]),
              [Math.sin(turn) * 1.92, -0.42, 0.2 + Math.cos(turn) * 1.92],
            ),
            20,
          );
        }
      },
    ],
    lamps: [
      { at: [0, 2.6, 1], colour: '#ffd8b8', reach: 4.2, strength: 0.8 },
      { at: [0, -0.1, 2.4], colour: '#ffb84a', reach: 2, strength: 0.8 },
    ],
    camera: { from: [0, 3.4, 9.6], look: [0, 2.6, 0], fov: 50 },
  },
  'LimitActivitie/skin/skinHeroTran1.png': thing(
    [150, 60],
    [
      {
        who: (s) => {
          const silver = { c: '#e8f0ff', to: '#8a9cc8', surface: 'metal' } as const;
          // The first point is repeated at the end to close the triangle.
          s.column(
            [
              [-0.7, 0.4, 0],
              [0, 0.78, 0],
              [0.7, 0.4, 0],
              [-0.7, 0.4, 0],
            ],
            () => 0.06,
            silver,
            24,
            SECTION.fine,
          );
          // The hook starts at the triangle's tip, 0.78, so that the two wires join without a gap.
          s.column(
            [
              [0, 0.78, 0],
              [0, 0.96, 0],
              [0.12, 1.04, 0],
              [0.02, 1.14, 0],
              [-0.1, 1.06, 0],
            ],
            () => 0.045,
            silver,
            16,
            SECTION.fine,
          );
          // Five feathers a side, each shorter, lower and further back than the last: the length
          // goes from 1.05 to 0.49 and the angle from 24 to -28, which opens the fan downwards.
          for (const d of [-1, 1])
            for (let i = 0; i < 5; i++) {
              const long = 1.05 - i * 0.14;
              // The outline is mirrored point by point, and the angle takes the same sign when the
              // plate is placed; changing one without the other would twist the left wing.
              const feather = [
                [0, -0.06],
                [long * 0.7, -0.09],
                [long, 0.02],
                [long * 0.6, 0.1],
                [0, 0.08],
              ].map(([x, y]): [number, number] => [x * d, y]);
              s.put(
                silver,
                put(plate(feather, 0.05, 0.015), [d * 0.74, 0.78 - i * 0.1, -0.02 * i], [0, 0, d * (24 - i * 13)]),
                20,
              );
            }
          gem(s, [0, 0.56, 0.06], 0.26, '#b04af0', [90, 0, 0]);
        },
        turn: 0,
      },
    ],
  ),
  'LimitActivitie/skin/SkinHeroName1.png': sign([40, 40], 'gold/sewing-needle'),
} satisfies Pictures;
