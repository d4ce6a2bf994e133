import { plate, SECTION } from '../../geo/loft';
import { gem, hoop, put, rings } from '../../props/shapes';
import { sign, thing } from '../kinds';
import { MOODS } from '../moods';
import type { Pictures } from '../Picture';

export default {
  // curtains at both sides, a carpet; the hero stands between them
  'LimitActivitie/skinBg2.png': {
    size: [720, 954],
    mood: { ...MOODS.dusk, rim: '#5a3a80' },
    quality: 58,
    fog: [400, 500],
    actors: [
      (s) => {
        for (const d of [-1, 1])
          for (let i = 0; i < 6; i++)
            s.column(
              [
                [d * (1.55 + i * 0.26), 4.8, -0.4 - (i % 2) * 0.1],
                [d * (1.6 + i * 0.26), 2.2, -0.4 - (i % 2) * 0.1],
                [d * (1.95 + i * 0.2), 1.2, -0.35],
                [d * (1.7 + i * 0.26), -0.4, -0.4],
              ],
              () => 0.17,
              { c: i % 2 ? '#8a5ad0' : '#7a4ac0', to: '#3a2078' },
              16,
              SECTION.fine,
            );
        s.put(
          { c: '#8a3a78', to: '#5a2458' },
          put(
            rings(40, [
              [1.75, 0],
              [1.72, 0.05],
            ]),
            [0, -0.3, 0.4],
          ),
          30,
        );
        s.put({ c: '#ffc84a', surface: 'metal' }, put(hoop(44, 1.72, 1.6, 0.03), [0, -0.26, 0.4]), 30);
      },
    ],
    lamps: [{ at: [0, 3.2, 1.4], colour: '#ffd8a8', reach: 5, strength: 0.6 }],
    camera: { from: [0, 2.4, 9], look: [0, 2, 0], fov: 34 },
    finish: { fades: ['left', 'right'] },
  },
  'LimitActivitie/skin/skinHeroTran1.png': thing(
    [150, 60],
    [
      {
        who: (s) => {
          const silver = { c: '#e8f0ff', to: '#8a9cc8', surface: 'metal' } as const;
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
          for (const d of [-1, 1])
            for (let i = 0; i < 5; i++) {
              const long = 1.05 - i * 0.14;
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
