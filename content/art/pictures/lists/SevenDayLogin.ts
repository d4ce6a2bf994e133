/*
 * Describes the pictures for seven login rewards: three large ones, a shared background, and a
 * small picture and a title for each reward. The small pictures and titles are numbered from 2 to
 * 8 and belong together by that number. The first and last small pictures are copies of the large
 * heroes, found by path, so a change to a hero's pose shows in both places.
 */
import { alloy, card, haste, hourglass, summonGate, ticket, wakingStones } from '../../props/rewards';
import { gem } from '../../props/shapes';
import { bust, copy, thing, word } from '../kinds';
import type { Pictures } from '../Picture';

/**
 * A ratio of 1.25. The crop for tip2 takes 0.88 of 420 by 0.63 of 470, about 370 by 296, which has
 * the same ratio and so avoids stretching the hero.
 */
const TIP: [number, number] = [300, 240];
/**
 * The index plus 2 gives the file number, so the order must follow tip2 to tip8.
 */
const TITLES = [
  '五星英雄 橘晴',
  '高级召唤 十连',
  '快速挂机卡',
  '觉醒石 二十枚',
  '进阶合金 六十块',
  '五百钻石',
  '五星英雄 秋刈',
];

export default {
  'SevenDayLogin/beijixing.png': bust(
    [420, 470],
    {
      who: '橘晴',
      turn: -14,
      pose: {
        handR: [-0.2, -0.1, 0.4],
        aimR: [-0.3, 0.95, -0.3],
        both: 0,
        handL: [0.5, -0.62, 0.3],
        head: [0, 10, 6],
        wind: 24,
      },
    },
    { finish: { glints: [{ at: [0.8, 0.2], size: 0.2 }] } },
  ),
  'SevenDayLogin/shilian.png': thing(
    [420, 470],
    [
      {
        who: (s) => {
          summonGate(s, [0, 0, -0.8], 1.15);
          for (let i = 0; i < 10; i++) {
            // The cards fly out of the gate in a spiral: a is the angle in radians, near runs from
            // 0 at the gate to 1 at the front. Radius, depth and size all grow with near.
            const [a, near] = [i * 2.4, i / 9];
            const [far, z] = [0.5 + near * 0.55, -0.3 + near * 2.1];
            // The tenth card leaves the spiral for a fixed place in front, larger and orange. Only
            // its first two tilts still come from the angle.
            const last = i === 9;
            card(
              s,
              last ? [0.2, 0.78, 2.2] : [Math.sin(a) * far, 1.15 + Math.cos(a) * far * 0.9, z],
              last ? 0.86 : 0.42 + near * 0.24,
              last ? '#ff9a1a' : ['#3a6ae0', '#8a4ae0', '#2aa8a0'][i % 3],
              [Math.cos(a) * 26, Math.sin(a) * 30, last ? -12 : Math.sin(a) * -32],
            );
          }
        },
        turn: -14,
      },
    ],
  ),
  'SevenDayLogin/shougeizhe.png': bust(
    [420, 470],
    {
      who: '秋刈',
      turn: 0,
      pose: {
        handR: [-0.4, -0.5, 0.4],
        aimR: [-0.05, 1, 0],
        both: 0,
        handL: [0.4, -0.5, 0.45],
        head: [0, 8, 4],
        wind: 30,
        wings: -70,
      },
    },
    { camera: { on: 'head', from: [0.12, 0.1, 3.4], look: [0, -0.06, 0], fov: 34 } },
  ),
  // the harbour at dawn
  'SevenDayLogin/tipBg.png': {
    size: [640, 420],
    mood: 'dusk',
    quality: 62,
    fog: [8, 20],
    paint: (p) =>
      p
        .sky([
          [0, '#1c1f68'],
          [0.5, '#a86ab0'],
          [1, '#ffc88a'],
        ])
        .mist('#ffe8b0', 320, 380, 300, 90, 0.9)
        .clouds('#ffd0c0', 10, 120, 340, 240),
    actors: ['masts'],
    light: [-0.5, 0.6, -0.2],
    camera: { from: [0, 1.7, 8], look: [0, 1.9, 0], fov: 32 },
    finish: { blur: 0.008, halo: [0.5, 0.86], calm: 'top' },
  },
  'SevenDayLogin/tip2.png': copy(TIP, 'module/SevenDayLogin/beijixing.png', { crop: [0.06, 0.02, 0.88, 0.63] }),
  'SevenDayLogin/tip3.png': thing(TIP, [
    {
      who: (s) => {
        for (let i = 0; i < 10; i++) {
          // Degrees from upright, running from -58 to 59, so the fan is almost symmetrical.
          const a = -58 + i * 13;
          // Sine and cosine need radians, while the ticket's own tilt below is given in degrees.
          const turn = (a / 180) * Math.PI;
          // The tilt of 90 - a points each ticket outwards from the fan's centre. The step of 0.05
          // in depth lays each one over the last.
          ticket(s, [Math.sin(turn) * 1.05, 0.2 + Math.cos(turn) * 1.05, i * 0.05], 1, [0, 0, 90 - a]);
        }
      },
      turn: -8,
    },
  ]),
  'SevenDayLogin/tip4.png': thing(TIP, (s) => {
    card(s, [-0.5, 0.72, -0.1], 1.35, '#2a7ae0', [-8, 10, 12]);
    card(s, [0.42, 0.76, 0], 1.35, '#2a9a8a', [-8, 0, -8]);
    // Stands in front of the second card at the same x, as the next line does for the first card.
    hourglass(s, [0.42, 0.3, 0.42], 0.74, [0, 0, -8]);
    haste(s, [-0.62, 0.62, 0.34], 0.62);
    // Undefined leaves the colour to gem and still allows a tilt to be given after it.
    gem(s, [1.05, 0.16, 0.7], 0.4, undefined, [24, 0, 20]);
    gem(s, [-1.05, 0.14, 0.7], 0.32, undefined, [20, 40, -20]);
  }),
  'SevenDayLogin/tip5.png': thing(TIP, wakingStones),
  'SevenDayLogin/tip6.png': thing(TIP, alloy),
  'SevenDayLogin/tip7.png': thing(TIP, 'hoard6'),
  'SevenDayLogin/tip8.png': copy([215, 240], 'module/SevenDayLogin/shougeizhe.png'),
  ...Object.fromEntries(TITLES.map((title, i) => [`SevenDayLogin/tipTxt${i + 2}.png`, word([420, 60], title)])),
} satisfies Pictures;
