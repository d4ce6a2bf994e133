/*
 * Poses heroes for close views of the face and adds the two pictures that go with them: the
 * streaks of speed and a copy of golden rays. Each closeup call returns two entries that are
 * spread into the list, a photo under `Copy/closeup/` and a layered icon. The icon lays the
 * streaks, tinted by the hero's race, below that photo, so the icons need the SPEED entry to stay
 * in the list. The id becomes part of both addresses; were one used twice, the later hero would
 * replace the earlier without an error.
 */
import { closeup, copy, SPEED, speed } from '../kinds';
import type { Pictures, Role } from '../Picture';

/** Whoever has more than one dress moves the same way in each. */
const POINTS: Role['pose'] = {
  handR: [-0.42, 0, 0.5],
  aimR: [-0.2, 1, -0.05],
  both: 0,
  handL: [0.75, 0, 0.55],
  head: [-2, 14, 0],
  wind: 50,
};
/**
 * A change here shows in three closeups at once: 晨曦, seraph_snow and seraph_dawn. They give no
 * turn, shadow or face of their own, so closeup's turn of 22, its missing shadow and its shouting
 * face apply to each of them.
 */
const BLESSES: Role['pose'] = {
  handR: [-0.45, 0.4, 0.5],
  aimR: [0.1, 1, 0],
  handL: [0.7, 0.1, 0.4],
  head: [-4, 6, 6],
  wings: 40,
  wind: 40,
};

/**
 * For 10501, closeup yields `Copy/closeup/10501.png` and `icon/hero/closeup/10501.png`. The loader
 * puts `module/` before the first only, and that is the very address the icon's layer asks for. An
 * entry without `face` shouts; `shut` and `calm` replace that. The tint follows from `who`: raceOf
 * looks for a hero row of that name, takes the text itself if there is none, and falls back to
 * human when the cast doesn't know it, so a misspelt name changes the tint instead of failing
 * there.
 */
export default {
  [SPEED]: speed([720, 400]),
  'Copy/openHero/guang.png': copy([620, 620], 'screen/raysGold.webp'),
  // claws spread, right before the viewer
  ...closeup(10501, {
    who: '凌雀',
    pose: {
      handR: [-0.55, 0.2, 0.62],
      aimR: [0.1, 0.6, 0.8],
      handL: [0.6, 0.1, 0.6],
      aimL: [-0.1, 0.7, 0.7],
      wind: 46,
    },
  }),
  ...closeup(10502, {
    who: '秦山',
    pose: {
      handL: [-0.05, -0.3, 0.7],
      aimL: [0, 1, 0.1],
      handR: [-0.5, -0.1, 0.3],
      aimR: [0.1, 0.9, 0.2],
      head: [2, -2, 0],
      wind: 20,
    },
  }),
  // humming over the orb
  ...closeup(10503, {
    who: '苏眠',
    face: 'shut',
    pose: { handR: [0.1, -0.5, 0.6], aimR: [0, 1, 0], handL: [0.2, -0.55, 0.6], head: [10, 4, -6], wind: 20 },
  }),
  ...closeup(10505, { who: '陆远', pose: POINTS }),
  ...closeup('captain_leave', { who: 'captain_leave', pose: POINTS }),
  ...closeup(10510, {
    who: '橘晴',
    face: 'calm',
    pose: { handR: [0.12, 0.16, 0.36], aimR: [0.55, 0.04, 0.84], elbowR: [-1, -0.5, 0], head: [2, 20, -10], wind: 34 },
  }),
  // both daggers crossed before the face
  ...closeup(20501, {
    who: '霜弦',
    pose: {
      handR: [0.3, -0.1, 0.6],
      aimR: [0.6, 0.8, 0.2],
      handL: [-0.2, -0.1, 0.66],
      aimL: [-0.6, 0.8, 0.2],
      wind: 30,
    },
  }),
  ...closeup(20502, {
    who: '澄一',
    pose: { handR: [0.1, -0.1, 0.6], aimR: [0.9, 0.5, 0.1], head: [4, 10, 0], wind: 40 },
  }),
  ...closeup(20503, {
    who: '墨岩',
    pose: {
      handL: [-0.05, -0.34, 0.7],
      aimL: [0, 1, 0.1],
      handR: [-0.6, 0.1, 0.4],
      aimR: [-0.3, 0.9, 0.2],
      head: [2, 6, 8],
      wind: 20,
    },
  }),
  ...closeup(20508, {
    who: '月璃',
    pose: { handR: [-0.5, 0.3, 0.5], aimR: [0.2, 1, 0.1], handL: [0.6, 0.1, 0.5], head: [-4, 8, 4], wind: 60 },
  }),
  ...closeup(30501, {
    who: '铜锤',
    pose: { handR: [0, -0.42, 0.62], aimR: [0.85, 0.55, 0.2], both: 0, handL: [0.5, -0.4, 0.5], head: [4, 10, 0] },
  }),
  ...closeup(30502, {
    who: '银猫',
    pose: {
      handR: [-0.4, 0.1, 0.7],
      aimR: [0.2, 0.5, 0.8],
      handL: [0.6, -0.2, 0.6],
      aimL: [0, 0.5, 0.8],
      head: [6, 0, 8],
    },
  }),
  // a huge fist towards the viewer
  ...closeup(30503, {
    who: '铁牛',
    pose: { handR: [0.1, -0.05, 1], handL: [0.4, -0.5, 0.3], head: [10, 6, 0], hipsTurn: [6, 10, 0] },
  }),
  ...closeup(30504, {
    who: '莉可',
    pose: { handR: [-0.4, 0.05, 0.6], aimR: [0.1, 1, 0.1], handL: [0.5, -0.1, 0.6], head: [2, 4, 10] },
  }),
  ...closeup(30510, {
    who: '柒号',
    pose: { handR: [-0.2, -0.1, 0.3], aimR: [0.6, 0.2, 0.8], head: [0, 10, 0], wings: 30 },
  }),
  ...closeup(40501, {
    who: '炎曜',
    pose: { handR: [-0.5, 0.5, 0.4], aimR: [0.1, 1, 0.1], handL: [-0.02, -0.42, 0.66], head: [0, 6, 0], wind: 30 },
  }),
  ...closeup(40502, {
    who: '苍雷',
    pose: { handR: [-0.4, 0.4, 0.5], aimR: [0.05, 1, 0], both: 0, handL: [0.6, 0, 0.5], head: [-6, 10, 0], wind: 60 },
  }),
  ...closeup(40503, {
    who: '秋刈',
    pose: { handR: [-0.2, 0.1, 0.5], aimR: [-0.4, 0.9, -0.1], head: [2, 16, 0], wind: 40 },
  }),
  ...closeup(40504, {
    who: '岳鸣',
    pose: {
      handR: [-0.45, 0.2, 0.55],
      aimR: [-0.2, 1, 0.1],
      handL: [0, -0.46, 0.66],
      head: [-4, 4, 0],
      wind: 30,
      wings: 30,
    },
  }),
  ...closeup(40508, { who: '晨曦', pose: BLESSES }),
  ...closeup('seraph_snow', { who: 'seraph_snow', pose: BLESSES }),
  ...closeup('seraph_dawn', { who: 'seraph_dawn', pose: BLESSES }),
  // a kiss that turns to fire
  ...closeup(50501, {
    who: '绯夜',
    face: 'shut',
    pose: {
      handL: [-0.1, 0.12, 0.55],
      aimL: [0, 0.6, 0.8],
      handR: [-0.6, 0, 0.55],
      head: [0, 8, 8],
      wings: 30,
      wind: 30,
    },
  }),
  ...closeup(50502, {
    who: '夜鸢',
    pose: {
      handR: [-0.42, 0.05, 0.6],
      aimR: [0.35, 0.95, 0.1],
      handL: [0.7, -0.1, 0.5],
      aimL: [0.5, 0.6, 0.6],
      head: [4, 4, -8],
      wind: 30,
    },
  }),
  ...closeup(50503, {
    who: '炉骨',
    pose: { handR: [-0.1, 0.1, 0.4], aimR: [-0.4, 0.7, -0.6], both: 0, handL: [0.5, -0.5, 0.4], head: [-4, 4, 6] },
  }),
  ...closeup(50504, {
    who: '烬川',
    pose: { handR: [0.2, 0, 0.6], aimR: [0.95, 0.2, 0.2], head: [12, 8, 0], wind: 40 },
  }),
  ...closeup(50507, {
    who: '幽荧',
    pose: { handR: [-0.5, -0.05, 0.6], aimR: [0, 1, 0], handL: [0.6, 0.1, 0.6], head: [4, 2, 6], wings: 30, wind: 20 },
  }),
} satisfies Pictures;
