/*
 * Turns a table of rows into three pictures per row: a wide ground, a bust of the row's heroes,
 * and the title drawn as words. The ground comes from `ground`, which lays the row's settings over
 * shared defaults. The bust gets the first hero on its own and the whole cast as actors. A row's
 * place in the table gives the number in all three file names, so the order of rows is part of the
 * data.
 */
import { FEATURES } from '../../props/features';
import { banner, openBook, telescope, wrench } from '../../props/held';
import { lantern } from '../../props/things';
import { bust, word } from '../kinds';
import type { Photo, Pictures, Role } from '../Picture';

/**
 * Leaves `size` out, so a row can change anything about a photo but its size, which the helpers
 * below fix.
 */
type More = Partial<Omit<Photo, 'size'>>;
/**
 * `heroes` must hold at least one role, for the loop below hands `heroes[0]` to `bust`. A thing in
 * a hand follows as a role of its own with `held`. `view` is for a bust that the common settings
 * don't suit.
 */
interface Row {
  title: string;
  ground: More;
  heroes: Role[];
  view?: More;
}

/**
 * Returns a painter instead of painting at once, since `p` exists only when `paint` is called. The
 * colours are the two ends of the sky; without a third argument the star count is 0, as for '联盟'.
 */
const sky =
  (high: string, low: string, stars = 0): Photo['paint'] =>
  (p) =>
    p
      .sky([
        [0, high],
        [1, low],
      ])
      .stars(stars, 0.9);

/**
 * One ship for several grounds, with turn and lean fixed and depth at 0: `ship(0.6, 1.7, 0.8)` is
 * a small one, 1.7 to the side and 0.8 up.
 */
const ship = (size: number, x: number, y: number): Role => ({
  who: 'corvette',
  at: [x, y, 0],
  turn: 66,
  lean: [3, -8],
  size,
  shadow: false,
});

/**
 * Add new rows at the end, for one put in between shifts the numbers of the rows after it. The
 * sixth row becomes itemBg6.png, for example, and LimitActivitie.ts cuts the ground of a tab out
 * of that picture. Where a prop hangs on 'gripR' or 'gripL', the hero's pose for that hand also
 * decides where the prop ends up.
 */
const ROWS: Row[] = [
  {
    title: '竞技场',
    ground: { mood: 'arena', ground: 'arena', actors: [FEATURES.arena], paint: sky('#1c1040', '#c8608a', 40) },
    heroes: [{ who: '雷虎', face: 'shout', clip: 'idle', time: 0.3 }],
  },
  {
    title: '联盟',
    ground: { mood: 'hearth', actors: [FEATURES.guild], paint: sky('#2a1230', '#7a3a4a') },
    heroes: [
      {
        who: '墩子',
        bare: true,
        pose: { handR: [-0.45, -0.1, 0.5], aimR: [-0.1, 1, 0.05], handL: [0.5, -0.4, 0.4], head: [0, 8, 6] },
      },
      { who: banner, held: 'gripR' },
    ],
    view: { camera: { on: 'head', from: [0, 0.1, 3.4], look: [-0.14, 0.02, 0], fov: 27 } },
  },
  {
    title: '无尽试炼',
    ground: { mood: 'dusk', actors: [FEATURES.trial], paint: sky('#3a2f90', '#f0a0a8', 30) },
    heroes: [{ who: '剪刀', clip: 'run', time: 0.16, turn: 52 }],
  },
  {
    title: '试炼之塔',
    ground: { mood: 'night', actors: [FEATURES.tower], paint: sky('#0c1038', '#3a3a8c', 90) },
    heroes: [{ who: '钟伯' }, { who: (s) => lantern(s, [-0.32, 0.6, 0.5], 0.36) }],
  },
  {
    title: '战舰',
    ground: { mood: 'dusk', actors: [ship(1.5, 2.0, -0.45)], paint: sky('#1a1f68', '#f08a8a', 50) },
    heroes: [
      { who: '豆丁', face: 'shout', pose: { handR: [0.1, -0.1, 0.34], aimR: [0.55, 0.1, 0.84], head: [0, 14, -6] } },
    ],
  },
  {
    title: '星际探索',
    ground: { mood: 'night', actors: [FEATURES.rings, ship(0.6, 1.7, 0.8)], paint: sky('#140f40', '#6a3f90', 110) },
    heroes: [
      {
        who: '阿布',
        bare: true,
        pose: { handR: [0.1, 0.3, 0.55], aimR: [0.5, 0.1, 0.85], handL: [0.3, -0.3, 0.6], head: [-2, 24, 0] },
      },
      { who: telescope, held: 'gripR' },
    ],
  },
  {
    title: '英雄天赋',
    ground: { mood: 'night', actors: [FEATURES.talent], paint: sky('#141040', '#5a3aa0', 110) },
    heroes: [
      {
        who: '青简',
        bare: true,
        pose: { handR: [-0.3, -0.5, 0.45], handL: [0.2, -0.3, 0.65], aimL: [0.1, 0.35, 0.9], head: [8, 14, 0] },
      },
      { who: openBook, held: 'gripL', turn: 180, size: 0.8 },
    ],
  },
  {
    title: '雷霆之境',
    ground: { mood: 'night', actors: [FEATURES.thunder], paint: sky('#0c0f3a', '#2f3f90') },
    heroes: [
      {
        who: '苍雷',
        face: 'shout',
        pose: { handR: [-0.35, 0, 0.55], aimR: [0.1, 1, 0], both: 0, handL: [0.6, 0, 0.5], wind: 50 },
      },
    ],
  },
  {
    title: '机甲',
    ground: { mood: 'brass', actors: [FEATURES.suits] },
    heroes: [
      {
        who: '螺丝',
        bare: true,
        pose: { handR: [-0.3, -0.1, 0.55], aimR: [0.2, 0.95, 0.1], handL: [0.5, -0.5, 0.4], head: [-4, 6, -8] },
      },
      { who: wrench, held: 'gripR' },
    ],
  },
  {
    title: '机兵',
    ground: { mood: 'night', actors: [FEATURES.eggs] },
    heroes: [
      { who: '泡泡', bare: true, pose: { handR: [0.1, -0.42, 0.62], handL: [-0.05, -0.42, 0.66], head: [12, 0, 6] } },
      { who: '小灯', bare: true, at: [0.06, 0.4, 0.42], size: 0.36, turn: 10, shadow: false },
    ],
  },
  {
    title: '共鸣晶碑',
    ground: { mood: 'night', actors: [FEATURES.stele], paint: sky('#0f0c38', '#4a3a98', 70) },
    heroes: [
      {
        who: '月璃',
        pose: { handL: [0.5, 0.1, 0.75], handR: [-0.4, -0.4, 0.4], aimR: [-0.1, 1, 0], head: [2, 16, 0], wind: 24 },
      },
    ],
  },
  {
    title: '跨服排位赛',
    ground: { mood: 'dusk', actors: [FEATURES.ladder], paint: sky('#1c1a60', '#a86ab0', 80) },
    heroes: [
      {
        who: '琉光',
        bare: true,
        pose: { handL: [0.3, 0.8, 0.4], handR: [-0.3, -0.3, 0.5], head: [-10, 14, 0], wind: 20 },
      },
    ],
  },
  {
    title: '神界探索',
    ground: { mood: 'day', actors: [FEATURES.garden], paint: sky('#5a6ac8', '#ffd8b0') },
    heroes: [
      {
        who: '正午',
        pose: { handR: [-0.1, -0.2, 0.55], aimR: [-0.3, 1, 0.1], both: 0, handL: [0.6, -0.2, 0.55], head: [-2, 10, 0] },
      },
    ],
  },
  {
    title: '跨服竞技场',
    ground: { mood: 'arena', actors: [FEATURES.gates, ship(0.5, 3.0, 1.6)], paint: sky('#1c1040', '#8a4a98', 70) },
    heroes: [
      {
        who: '陆远',
        face: 'shout',
        pose: { handR: [-0.4, -0.2, 0.5], aimR: [-0.2, 1, 0], both: 0, handL: [0.6, 0, 0.6], wind: 30 },
      },
      { who: '橘晴', at: [-0.56, 0, -1.3], shadow: false },
      { who: '石磊', at: [0.62, 0, -1.3], shadow: false },
    ],
  },
];

/** Darkest in the middle, where the words stand. */
const ground = ({ finish, mood = 'night', ...rest }: More): Photo => ({
  size: [682, 208],
  quality: 66,
  mood,
  light: [-0.3, 0.8, 0.6],
  fog: [8, 24],
  actors: [],
  camera: { from: [0, 1.1, 6.6], look: [0, 0.86, 0], fov: 17.5 },
  ...rest,
  finish: {
    grade: [1.06, 1.05, 0.74],
    calm: [{ side: 'middle', reach: 0.8, colour: '#0d1230', strength: 0.82 }],
    ...finish,
  },
});

const list: Pictures = {};
// `entries()` counts from 0, so 1 is added for the names. The row's `ground` is renamed to
// `place`, or it would hide the function `ground` called in the loop.
for (const [i, { title, ground: place, heroes, view }] of ROWS.entries()) {
  // What the row names replaces the default whole, so its `actors` take the place of the empty
  // list. Only `finish` is merged field by field.
  list[`FunctionPreview/itemBg${i + 1}.png`] = ground(place);
  // `...hero` comes last, so a role's own turn wins: '剪刀' keeps 52 and the open book 180. Others
  // get 24, but held things 0, as they go with the hand. `...view` replaces `camera` whole, so
  // '联盟' has to repeat `on: 'head'` beside its wider fov of 27.
  list[`FunctionPreview/heroImg${i + 1}.png`] = bust([190, 206], heroes[0], {
    dots: 1.5,
    actors: heroes.map((hero) => ({ turn: hero.held ? 0 : 24, shadow: false, ...hero })),
    camera: { on: 'head', from: [0.1, 0.04, 3.2], look: [0.05, -0.06, 0], fov: 19 },
    ...view,
  });
  list[`FunctionPreview/itemTitle${i + 1}.png`] = word([210, 44], title, { left: true });
}
export default list;
