/*
 * Collects three groups of pictures in one list: the ground of the equipment panel, five mech
 * suits, and a tall backdrop for each race. The backdrops pass through `home`, which lays a race's
 * own settings over common ones and merges `finish` separately, so the blur and the dark edges
 * stay unless a race replaces them. The suits pass through `suit`, which fills in the colours they
 * share. The list starts with the panel, and two loops add the rest before it is exported.
 */
import type { MechLook } from '../../figure/mech';
import { corridor, dreamSea, hotWorld, shrineGate } from '../../props/homes';
import { armoury } from '../../props/ship';
import { thing } from '../kinds';
import type { Photo, Pictures, Who } from '../Picture';

/** Behind a hero: out of focus, calm in the middle, dark where words stand. Short screens lose some of the sky. */
const home = (who: Who, photo: Pick<Photo, 'mood' | 'paint' | 'lamps'> & Partial<Photo>): Photo => ({
  size: [720, 1000],
  quality: 66,
  actors: [who],
  light: [-0.5, 0.6, 0.3],
  fog: [8, 17],
  camera: { from: [0, 3.7, 8], look: [0, 3.7, 0], fov: 60 },
  ...photo,
  finish: {
    blur: 0.003,
    grade: [1.1, 1.04],
    calm: [
      { side: 'top', reach: 0.42, colour: '#0d1230', strength: 0.8 },
      { side: 'bottom', reach: 0.16, colour: '#0d1230', strength: 0.6 },
    ],
    ...photo.finish,
  },
});

/** By race. */
const HOMES: Record<number, Photo> = {
  1: home('masts', {
    mood: 'dusk',
    light: [-0.5, 0.6, -0.2],
    // Painter and halo measure differently: the mist is placed in pixels of the 720 by 1000
    // picture, the halo in fractions of it. The halo's 0.5 and 0.72 come to 360 and 720, close to
    // the mist at 360, 740, so move the two together.
    paint: (p) =>
      p
        .sky([
          [0, '#232a78'],
          [0.45, '#8a5ab0'],
          [0.7, '#f08a8a'],
          [1, '#ffc88a'],
        ])
        .stars(40, 0.4)
        .mist('#ffe0a0', 360, 740, 260, 130, 0.9)
        .clouds('#ffd0c0', 16, 300, 800, 260),
    finish: { halo: [{ at: [0.5, 0.72], colour: '#ffd8a0', size: 0.3, strength: 0.6 }] },
  }),
  2: home(dreamSea, {
    actors: [dreamSea, { who: dreamSea, at: [0, 5.6, -2] }],
    mood: { fog: '#8a6ae0', key: '#fff0ff', shade: '#6a4ad0', rim: '#ffc0f0' },
    // The `actors` above replace the default list of `home`, so `dreamSea` has to be named there
    // again. The second copy sits 5.6 higher and 2 farther back.
    paint: (p) =>
      p
        .sky([
          [0, '#2a1a78'],
          [0.5, '#7a4ad0'],
          [1, '#d89af0'],
        ])
        .mist('#ffd0f8', 360, 680, 260, 180, 0.8)
        .stars(60, 0.6),
    lamps: [{ at: [0, 2.4, -1], colour: '#ffb0f0', reach: 4.4, strength: 0.7 }],
  }),
  3: home(corridor, {
    mood: { fog: '#1c5a78', key: '#d8f4ff', shade: '#2a5a88', rim: '#8affee' },
    // The sky is darkest at both ends and brightest halfway, and the two lamps mirror each other
    // at x -1.6 and 1.6. Change one side and the corridor is lit unevenly.
    paint: (p) =>
      p
        .sky([
          [0, '#0c2a48'],
          [0.5, '#1f7088'],
          [1, '#0c2a48'],
        ])
        .mist('#8af0ee', 360, 660, 230, 240, 0.7),
    lamps: [
      { at: [-1.6, 3, -2.4], colour: '#8afff0', reach: 3.4, strength: 1 },
      { at: [1.6, 3, -2.4], colour: '#8afff0', reach: 3.4, strength: 1 },
    ],
  }),
  4: home(shrineGate, {
    mood: { fog: '#f0b070', key: '#fff4dc', shade: '#a070b0', rim: '#ffe8a0' },
    fog: [9, 26],
    // The fog range above replaces the common 8 to 17. Ending at 26, it thickens more slowly, so
    // things farther back stay visible.
    paint: (p) =>
      p
        .sky([
          [0, '#5a6ac8'],
          [0.45, '#f0a8a0'],
          [0.75, '#ffd890'],
          [1, '#fff0c0'],
        ])
        .mist('#fff8d8', 360, 700, 230, 170, 0.9)
        .clouds('#fff0d8', 16, 160, 760, 260),
    lamps: [
      { at: [-3, 2.4, 0.4], colour: '#ffc46a', reach: 2.8, strength: 0.8 },
      { at: [3, 2.4, 0.4], colour: '#ffc46a', reach: 2.8, strength: 0.8 },
    ],
  }),
  5: home(hotWorld, {
    mood: { fog: '#8a2f3a', key: '#ffd0b8', shade: '#6a2f60', rim: '#ffa060' },
    // The `finish` of this race adds motes and keeps the blur, grade and calm from `home`. Naming
    // `calm` here would replace the whole array, so both dark edges would have to be listed again.
    paint: (p) =>
      p
        .sky([
          [0, '#2a0f30'],
          [0.5, '#a83a3a'],
          [0.8, '#ff9a4a'],
          [1, '#ffc070'],
        ])
        .mist('#ffc07a', 360, 740, 230, 170, 0.8),
    lamps: [
      { at: [-2.3, 1.4, 0.2], colour: '#ff8a3a', reach: 3.4, strength: 1.4 },
      { at: [2.3, 1.4, 0.2], colour: '#ff8a3a', reach: 3.4, strength: 1.4 },
    ],
    finish: { motes: { colour: '#ffb05a', count: 26, size: 0.7 } },
  }),
};

/**
 * The four colours are taken by position, and `trim` is the third although `metal` stands before
 * it in the result: the first suit gets '#f0b040' as trim. Metal and dark are the same for all
 * suits. `look` can't change `career`, for its type doesn't include it.
 */
const suit = (
  colours: [main: string, second: string, trim: string, glow: string],
  look: Pick<MechLook, 'arms' | 'pods' | 'head' | 'race'>,
): MechLook => ({
  career: 'tank',
  ...look,
  colours: {
    main: colours[0],
    second: colours[1],
    metal: '#a8b2c4',
    trim: colours[2],
    glow: colours[3],
    dark: '#2a3048',
  },
});
/** From the front, all alike in size, for a hero may wear quarters of several. */
const SUITS: MechLook[] = [
  suit(['#2f6ad0', '#e4e8f0', '#f0b040', '#5ad8ff'], { race: 'human', arms: 'fists', pods: 'missiles', head: 'slit' }),
  suit(['#f0f2f8', '#d8a848', '#ffc040', '#ffd86a'], { race: 'god', arms: 'fists', pods: 'cannons', head: 'dome' }),
  suit(['#2fa86a', '#e0f0d8', '#c8e8a0', '#a8ff8a'], { race: 'human', arms: 'fists', pods: 'fins', head: 'slit' }),
  suit(['#6a3fc0', '#2a2050', '#c0a0f0', '#e08aff'], { race: 'psionic', arms: 'fists', pods: 'fins', head: 'dome' }),
  suit(['#d03a34', '#3a2c3c', '#ffb04a', '#ff8a3a'], { race: 'demon', arms: 'fists', pods: 'cannons', head: 'horned' }),
];

/**
 * The camera stands 8 away from the origin and the fog starts at 12, so what is near the origin
 * stays clear of it.
 */
const list: Pictures = {
  // quiet, for seven pieces of equipment lie on it
  'Hero/panel_bg.png': {
    size: [720, 290],
    quality: 60,
    mood: 'night',
    fog: [12, 30],
    light: [0, 1, 0.4],
    actors: [armoury],
    lamps: [{ at: [0, 2.8, 1], colour: '#8aa8ff', reach: 5, strength: 0.7 }],
    camera: { from: [0, 1.3, 8], look: [0, 1.25, 0], fov: 18 },
    finish: { blur: 0.004, grade: [1, 1, 0.7], fades: ['left', 'right', 'top', 'bottom'] },
  },
};
// Camera, turn, clip and time are the same for every suit, so that quarters of different suits
// meet at the same places. Changing one of these for a single suit would break the joins. The
// place in `SUITS` plus 1 gives the file number.
for (const [i, look] of SUITS.entries())
  list[`Hero/suit_pan_${i + 1}.png`] = thing(
    [168, 168],
    [{ who: look, turn: 0, clip: 'idle', time: 0.1, shadow: false }],
    {
      mood: 'night',
      camera: { from: [0, 1.3, 7], look: [0, 0.95, 0], fov: 30 },
      lamps: [{ at: [0, 1.6, 2.4], colour: '#ffe8c8', reach: 4, strength: 0.9 }],
    },
  );

// These names start with 'icon/hero/bg/' and not with 'Hero/' like the others. The key of `HOMES`
// becomes the file name, so race 3 gets 3.png.
for (const [race, photo] of Object.entries(HOMES)) list[`icon/hero/bg/${race}.png`] = photo;
export default list;
