/** Short ways to write the entries that come again and again. */
import { everybody } from '../cast/cast';
import { heroRows } from '../cast/rows';
import type { Race } from '../figure/hero';
import type { Layer, Recipe } from '../recipes/Recipe';
import { RACES, STREAKS } from './moods';
import type { Photo, Pictures, Role, Who } from './Picture';

type Size = [width: number, height: number];
type More = Partial<Omit<Photo, 'finish'>> & { finish?: Photo['finish'] };

const raceOf = (who: Who): Race => {
  if (typeof who === 'object') return who.race;
  const name = heroRows().find((row) => row.name === who)?.icon ?? String(who);
  return everybody[name]?.race ?? 'human';
};

/** Seen low, through a narrow lens; captions at the left. */
export const banner = (size: Size, { finish, ...rest }: More & Pick<Photo, 'mood' | 'actors'>): Photo => ({
  size,
  light: [-0.3, 0.8, 0.6],
  fog: [8, 22],
  camera: { from: [-0.6, 1.15, 6.3], look: [-0.6, 0.85, 0], fov: 18 },
  ...rest,
  finish: { calm: 'left', ...finish },
});

/** A thing, or several, cut out: turned aside and seen from a little above. */
export const thing = (size: Size, who: Who | (Who | Role)[], { finish, ...rest }: More = {}): Photo => ({
  size,
  dots: 1.5,
  quality: 64,
  mood: { fog: '#000000', key: '#fff6e4', shade: '#6a62a8', rim: '#9ad8ff' },
  actors: Array.isArray(who) ? who : [{ who, turn: -26 }],
  lamps: [{ at: [-1.6, 1.6, 2.2], colour: '#ffb870', reach: 4, strength: 0.7 }],
  camera: { from: [0, 2.1, 6.2], look: [0, 0.66, 0], fov: 40 },
  cut: true,
  ...rest,
  finish: { grade: [1.08, 1.06], ...finish },
});

/** A hero down to the hips, cut out; runs out below. */
export const bust = (size: Size, hero: Role, { finish, ...rest }: More = {}): Photo => ({
  size,
  quality: 62,
  mood: RACES[raceOf(hero.who)],
  light: [-0.35, 0.7, 0.8],
  fog: [400, 500],
  actors: [{ turn: 24, shadow: false, ...hero }],
  camera: { on: 'head', from: [0.12, 0.06, 3.2], look: [0, -0.14, 0], fov: 22 },
  ...rest,
  finish: { grade: [1.1, 1.06], fades: ['bottom'], ...finish },
});

/** Streaks of speed without a colour of their own. */
export const speed = (size: Size): Photo => ({
  size,
  mood: 'night',
  actors: [],
  camera: { from: [0, 0, 1], look: [0, 0, 0], fov: 42 },
  finish: { streaks: { colours: ['#585858', '#a0a0a0', '#101010', '#ffffff'], lean: -10 }, fades: ['left', 'right'] },
});
export const SPEED = 'Copy/speed.png';

/** A hero's face close before the camera, in the middle of a move; the client's build lays streaks of speed behind. */
export const closeup = (id: number | string, hero: Role, { finish, ...rest }: More = {}): Pictures => {
  const size: Size = [720, 400];
  const race = raceOf(hero.who);
  const alone = `Copy/closeup/${id}.png`;
  const photo: Photo = {
    size,
    mood: RACES[race],
    quality: 54,
    light: [0.35, 0.7, 0.8],
    fog: [400, 500],
    actors: [{ turn: 22, shadow: false, face: 'shout', ...hero }],
    camera: { on: 'head', from: [0.05, -0.26, 1.2], look: [0.08, 0.04, 0], fov: 42 },
    ...rest,
    finish: { grade: [1.12, 1.1], fades: ['left', 'right'], ...finish },
  };
  const layers = [{ of: `module/${SPEED}`, tint: STREAKS[race] }, { of: `module/${alone}` }];
  return { [alone]: photo, [`icon/hero/closeup/${id}.png`]: { size, layers } };
};

/** A line of golden letters. */
export const word = (size: Size, text: string, more: Partial<Recipe> = {}): Recipe => ({ size, word: text, ...more });

/** A small sign: `gold/trophy`. */
export const sign = (size: Size, name: string, more: Partial<Recipe> = {}): Recipe => ({ size, sign: name, ...more });

/** Several signs in one, each with its place, the lowest first. */
export const signs = (size: Size, ...parts: [name: string, at: NonNullable<Layer['at']>][]): Recipe => ({
  size,
  layers: parts.map(([name, at]) => ({ sign: name, at })),
});

/** The same picture under another address, or a part of it. */
export const copy = (size: Size, of: string, more: Partial<Recipe> = {}): Recipe => ({ size, of, ...more });
