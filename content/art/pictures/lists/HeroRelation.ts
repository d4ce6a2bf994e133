/*
 * Stages small scenes of heroes who share a bond, one picture per entry of `STORIES`. `happy` and
 * `calm` describe a friend without a place; `story` then puts the friends side by side in front of
 * a setting, turns them towards the middle, and adds light and camera. Whatever a scene passes as
 * `more` replaces these defaults, except `finish`, which is merged. The place in `STORIES` gives
 * the file number.
 */
import { BONDS } from '../../props/bonds';
import type { Photo, Pictures, Role } from '../Picture';

/**
 * Place and turn are left out because `story` works them out from the number of friends.
 */
type Friend = Omit<Role, 'at' | 'turn'>;
/**
 * Both hands mirror each other in front of the body; `up` sets their height.
 */
const hands = (up = -0.4): Role['pose'] => ({ handR: [-0.2, up, 0.55], handL: [0.2, up, 0.55] });
/**
 * `more` is spread last, so it can replace the face or the whole pose.
 */
const happy = (who: string, more: Partial<Role> = {}): Friend => ({
  who,
  face: 'shout',
  bare: true,
  pose: hands(),
  ...more,
});
/**
 * The hands rest a little lower than those of `happy`, at -0.5 instead of -0.4, and the face is
 * left unset.
 */
const calm = (who: string, more: Partial<Role> = {}): Friend => ({ who, bare: true, pose: hands(-0.5), ...more });

/** Two or three who look at each other. */
const story = (place: Photo['actors'][number], friends: Friend[], more: Partial<Photo> = {}): Photo => {
  // Made for two or three friends; a fourth would find no place. The turn is the place times -50:
  // two friends at -0.62 and 0.62 turn 31 and -31 and so face each other. With three, the middle
  // one at 0 looks straight ahead and stands back at -0.35 instead of -0.1.
  const places = friends.length === 2 ? [-0.62, 0.62] : [-0.88, 0, 0.88];
  return {
    size: [200, 130],
    // the story shows it three times as large
    dots: 2.5,
    mood: 'hearth',
    light: [0.1, 0.8, 0.6],
    fog: [9, 20],
    actors: [
      place,
      ...friends.map(
        (friend, i): Role => ({ at: [places[i], 0, places[i] ? -0.1 : -0.35], turn: places[i] * -50, ...friend }),
      ),
    ],
    lamps: [{ at: [0, 1.1, 0.9], colour: '#ffd890', reach: 1.9, strength: 0.8 }],
    camera: { from: [0, 1.25, 4.6], look: [0, 0.96, 0], fov: friends.length === 2 ? 19 : 21 },
    quality: 64,
    ...more,
    finish: { corners: 0.4, ...more.finish },
  };
};
/**
 * `as const` keeps `at` a tuple of three numbers; without it the type would widen to `number[]`,
 * which doesn't fit a position.
 */
const warm = [{ at: [0, 1.2, 0.8] as const, colour: '#ffb86a', reach: 2.4, strength: 1 }];
const sky =
  (high: string, low: string): Photo['paint'] =>
  (p) =>
    p
      .sky([
        [0, high],
        [1, low],
      ])
      .stars(26, 0.6);

/**
 * Add new scenes at the end, or later ones change their numbers. The scene in the gym passes no
 * friends and gives its own `actors`, because the heroes stand on top of one another at heights 0,
 * 1.02 and 1.86. It therefore has to name the setting again, and it brings its own camera, farther
 * back and aimed higher.
 */
const STORIES: Photo[] = [
  story(BONDS.bridge, [calm('石磊'), happy('陆远'), calm('白苓')], { mood: 'night', lamps: [...warm] }),
  story(
    'kitchen',
    [happy('马三顿'), happy('炉骨')].map((f) => ({ ...f })),
    {
      lamps: [
        { at: [-0.42, 1, 0.9], colour: '#ffd890', reach: 1.5, strength: 1 },
        { at: [0.42, 1, 0.9], colour: '#ff8a4a', reach: 1.5, strength: 1 },
        { at: [0, 2, 0.3], colour: '#ffd890', reach: 2.4, strength: 0.6 },
      ],
    },
  ),
  story(BONDS.workshop, [happy('螺丝'), { who: '柒号' }], { mood: 'brass' }),
  story(BONDS.bedroom, [happy('晨曦'), calm('苏眠', { face: 'shut' })], {
    mood: 'dusk',
    lamps: [{ at: [0, 1.5, -0.7], colour: '#ffe8a8', reach: 2.8, strength: 1 }],
  }),
  story(BONDS.reading, [calm('澄一'), calm('青简', { face: 'shut' })], { mood: 'brass' }),
  story(BONDS.laundry, [happy('苍雷'), calm('清和')], {
    mood: 'day',
    paint: sky('#3a6ad8', '#c8e0ff'),
    lamps: [{ at: [0, 0.8, 0.9], colour: '#a8e8ff', reach: 1.6, strength: 1 }],
  }),
  story(BONDS.mirror, [happy('绯夜'), calm('夜鸢'), happy('琉光')], { mood: 'arena' }),
  story(BONDS.night, [{ who: '玖镰' }, calm('小灯')], {
    mood: 'night',
    lamps: [
      { at: [-0.6, 1.1, 0.7], colour: '#ff4a3a', reach: 1.8, strength: 1.2 },
      { at: [0.6, 1.0, 0.7], colour: '#ffe08a', reach: 1.8, strength: 1.4 },
    ],
  }),
  story(BONDS.quay, [happy('小七'), calm('秦山'), happy('凌雀')], { mood: 'dusk', paint: sky('#3a3a98', '#ffb088') }),
  story(BONDS.hold, [calm('石灶'), happy('芽生'), calm('萤火')], { mood: 'brass' }),
  story(BONDS.lookout, [calm('青鹿'), happy('橘晴'), calm('远歌')], {
    mood: 'dusk',
    paint: sky('#1c1f68', '#f0908a'),
    lamps: [{ at: [0.6, 1.6, 0.6], colour: '#ffa04a', reach: 2.4, strength: 0.8 }],
  }),
  // each lifts the next
  story(BONDS.gym, [], {
    actors: [
      BONDS.gym,
      { who: '铜锤', at: [0, 0, 0], bare: true, pose: { handR: [-0.35, 0.9, 0.2], handL: [0.35, 0.9, 0.2] } },
      {
        who: '铁牛',
        at: [0, 1.02, -0.1],
        size: 0.82,
        bare: true,
        pose: { handR: [-0.35, 0.9, 0.2], handL: [0.35, 0.9, 0.2] },
      },
      {
        who: '墩子',
        at: [0, 1.86, -0.1],
        size: 0.68,
        bare: true,
        pose: { handR: [-0.3, 0.9, 0.2], handL: [0.5, 0.6, 0.3] },
      },
    ],
    mood: 'brass',
    camera: { from: [0, 1.7, 7.6], look: [0, 1.62, 0], fov: 26 },
  }),
  story(BONDS.hearth, [calm('烬川'), calm('幽荧')], {
    lamps: [{ at: [0, 0.9, -0.4], colour: '#ff9a4a', reach: 2.8, strength: 1.4 }],
  }),
  story(BONDS.shop, [happy('剪刀'), happy('螺丝'), happy('泡泡')], { mood: 'day' }),
  story(BONDS.door, [calm('月璃'), happy('陆远')], {
    mood: 'dusk',
    lamps: [{ at: [0, 1.2, -0.6], colour: '#ffe0a8', reach: 2.8, strength: 0.9 }],
  }),
  story(BONDS.sweets, [happy('糖霜'), calm('苔苔', { face: 'pain' }), happy('铃兰')], { mood: 'dusk' }),
];

export default Object.fromEntries(STORIES.map((photo, i) => [`HeroRelation/${i + 1}.png`, photo])) satisfies Pictures;
