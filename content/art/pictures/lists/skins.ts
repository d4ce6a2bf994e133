/** Other clothes for heroes, and the changing room. */
import { everybody } from '../../cast/cast';
import { heroRows } from '../../cast/rows';
import type { Look } from '../../figure/hero';
import { plate, SECTION } from '../../geo/loft';
import type { V3 } from '../../geo/solid';
import type { Scenery } from '../../maps/scenery';
import { gem, hoop, put, rings } from '../../props/shapes';
import { bust, sign, thing } from '../kinds';
import { MOODS } from '../moods';
import type { Pictures, Role } from '../Picture';

const lookOf = (name: string): Look => everybody[heroRows().find((row) => row.name === name)!.icon] as Look;
const dressed = (name: string, change: Partial<Look>): Look => {
  const look = lookOf(name);
  return { ...look, ...change, colours: { ...look.colours, ...change.colours } };
};
const dye = (main: string, second: string, trim: string, glow: string, dark: string): Look['colours'] => ({
  main,
  second,
  metal: '#e8f0fa',
  trim,
  glow,
  dark,
});

/** Fairy lights, wound around somebody small. */
function fairyLights(s: Scenery): void {
  const line: V3[] = Array.from({ length: 40 }, (_, i) => {
    const a = i * 0.55;
    const y = 0.16 + i * 0.0155;
    return [Math.sin(a) * (0.3 - y * 0.08), y, Math.cos(a) * (0.27 - y * 0.08)];
  });
  s.column(line, () => 0.009, { c: '#2a6a4a' }, 120);
  for (const [i, at] of line.entries())
    if (i % 2)
      s.solid(
        { c: ['#ff5a5a', '#ffd04a', '#5ac8ff', '#7aff8a', '#ff8ae0'][i % 5], surface: 'glow' },
        (b) => b.ball(at, 0.027, 'root'),
        0.012,
      );
}

const SKINS: { look: Look; more?: Role; pose: Role['pose']; tall: number }[] = [
  {
    look: dressed('晨曦', {
      colours: dye('#f4faff', '#8ac8f8', '#c8e0f8', '#a8ecff', '#4a78b8'),
      shoulder: 'fur',
      headgear: 'circlet',
      hairColour: '#e8f4ff',
      lower: 'gown',
    }),
    pose: { handR: [-0.4, -0.1, 0.5], aimR: [0, 1, 0], handL: [0.5, -0.1, 0.6], head: [0, 6, 6], wings: 20, wind: 24 },
    tall: 0.92,
  },
  {
    look: dressed('陆远', {
      colours: dye('#fff2d8', '#2ab0d0', '#f0b850', '#6affe0', '#c8a068'),
      headgear: 'wizard',
      chest: 'coat',
      shoulder: 'none',
      lower: 'belt',
      back: 'none',
      weapon: 'none',
    }),
    pose: { handR: [-0.3, 0.5, 0.35], handL: [0.5, -0.5, 0.4], head: [-2, 8, -8] },
    tall: 0.84,
  },
  {
    look: dressed('糖霜', {
      colours: dye('#ff9ac8', '#fff4ec', '#ffd86a', '#fff0a0', '#e0589a'),
      headgear: 'crown',
      chest: 'robe',
      shoulder: 'dome',
      lower: 'gown',
      hairColour: '#fff0e0',
    }),
    pose: { handR: [-0.45, -0.05, 0.5], aimR: [0, 1, 0], handL: [0.5, -0.1, 0.55], head: [0, 4, 10], wings: 10 },
    tall: 0.8,
  },
  {
    look: dressed('小灯', { colours: dye('#f8f0e0', '#e84a4a', '#3aa86a', '#ffe68a', '#2a5a4a'), weapon: 'none' }),
    more: { who: fairyLights, turn: 0 },
    pose: { handR: [-0.7, 0.2, 0.4], handL: [0.7, 0.2, 0.4], head: [0, 0, 8] },
    tall: 0.66,
  },
];

const list: Pictures = {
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
};
for (const [i, { look, more, pose, tall }] of SKINS.entries()) {
  const hero: Role = { who: look, turn: -12, pose, shadow: false };
  const actors = more ? [hero, { ...more, shadow: false }] : [hero];
  list[`LimitActivitie/skin/skinHero${i + 1}.png`] = bust([470, 560], hero, {
    actors,
    camera: { from: [0, 1, 6], look: [0, tall, 0], fov: 10 + tall * 12 },
    finish: { fades: [] },
  });
  list[`LimitActivitie/skin/skinLittleHero${i + 1}.png`] = bust([76, 76], hero, {
    dots: 2,
    actors,
    camera: { on: 'head', from: [0, 0.16, 3], look: [0, 0.16, 0], fov: 13 },
    finish: { fades: [] },
  });
}
export default list;
