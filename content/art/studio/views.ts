/** How the pictures of screens are taken: on which ground, from where, and who stands there. */
import type { Ground } from '../maps/grounds';
import type { Actor, SceneShot } from './scene';

/**
 * The key in VIEWS need not be the name of the ground: scrap and works photograph the same ground
 * through different cameras.
 */
export interface View {
  ground: Ground;
  /** Which part of the skyline is seen, 0 left to 1 right. */
  sky: number;
  /**
   * Share of the height counted from the top, so 0.5 in a picture 1280 high lies at row 640. It is
   * set by hand and not worked out from the camera, so a changed camera may need a new value here.
   */
  horizon: number;
  width: number;
  height: number;
  camera: SceneShot['camera'];
  actors: Actor[];
}

/**
 * Spreading copies only the top level, so all views built from this share one actors array. Give a
 * view its own array instead of pushing into this one, or the figure turns up in every other tall
 * view.
 */
const tall = { width: 720, height: 1280, horizon: 0.5, actors: [] };
/**
 * The look point lies above the camera, 2.6 against 2.1, so the view tilts slightly upwards and
 * leaves room for the sky.
 */
const front: SceneShot['camera'] = { from: [0.6, 2.1, 9], look: [0, 2.6, 0], fov: 54 };
const aside: SceneShot['camera'] = { from: [-3.4, 2, 7], look: [2.2, 2.5, -3], fov: 54 };

/**
 * Has no actors, unlike the tall base: a banner that spreads this must bring its own, or it does
 * not satisfy View.
 */
const wide = { width: 720, height: 300, horizon: 0.62 };
const close: SceneShot['camera'] = { from: [0, 1.5, 6.2], look: [0, 1.05, 0], fov: 25 };
/**
 * Sets the names out from left to right as a shallow arc around x = 0, with the middle one nearest
 * to the camera. An empty list gives no actors.
 */
const crew = (names: string[]): Actor[] =>
  names.map((name, i) => {
    // Subtracting half of the last index centres the row for any number of names: five stand at
    // -2.64, -1.32, 0, 1.32 and 2.64, while four would leave the middle free.
    const x = (i - (names.length - 1) / 2) * 1.32;
    // The outer figures stand further back and turn by different amounts: at x = -2.64 z is -1.32
    // and the turn -7.44, at x = 2.64 the turn is -28.56. The time grows by 0.3 per figure, so no
    // two share a moment.
    return { url: `/${name}.glb`, at: [x, 0.02, -Math.abs(x) * 0.5], turn: -18 - x * 4, time: 0.4 + i * 0.3 };
  });

export const VIEWS: Record<string, View> = {
  home: { ...tall, ground: 'home', sky: 0.28, camera: front },
  homeSide: { ...tall, ground: 'home', sky: 0.72, camera: aside },
  deck: { ...tall, ground: 'deck', sky: 0.66, camera: front },
  deckSide: { ...tall, ground: 'deck', sky: 0.22, camera: aside },
  shrine: { ...tall, ground: 'shrine', sky: 0.48, camera: front },
  shrineSide: { ...tall, ground: 'shrine', sky: 0.82, camera: aside },
  arena: { ...tall, ground: 'arena', sky: 0.5, camera: front },
  arenaSide: { ...tall, ground: 'arena', sky: 0.3, camera: aside },
  tower: { ...tall, ground: 'tower', sky: 0.5, camera: front },
  towerSide: { ...tall, ground: 'tower', sky: 0.15, camera: aside },
  garden: { ...tall, ground: 'garden', sky: 0.4, camera: front },
  gardenSide: { ...tall, ground: 'garden', sky: 0.8, camera: aside },
  forge: { ...tall, ground: 'forge', sky: 0.58, camera: front },
  forgeSide: { ...tall, ground: 'forge', sky: 0.2, camera: aside },
  rocks: { ...tall, ground: 'rocks', sky: 0.4, camera: front },
  scrap: { ...tall, ground: 'scrap', sky: 0.5, camera: aside },
  works: { ...tall, ground: 'scrap', sky: 0.5, camera: front },
  dream: { ...tall, ground: 'dream', sky: 0.5, camera: front },
  storm: { ...tall, ground: 'storm', sky: 0.5, camera: aside },
  mirror: { ...tall, ground: 'mirror', sky: 0.7, camera: front },
  market: { ...tall, ground: 'market', sky: 0.5, camera: aside },
  front: { ...tall, ground: 'front', sky: 0.2, camera: front },
  // empty: the keeper of the stores stands before it
  bannerHold: { width: 720, height: 420, horizon: 0.6, ground: 'deck', sky: 0.62, camera: aside, actors: [] },
  bannerCrew: {
    ...wide,
    ground: 'home',
    sky: 0.5,
    camera: close,
    actors: crew(['sniper', 'warden', 'captain', 'medic', 'brawler']),
  },
  bannerGods: {
    ...wide,
    ground: 'shrine',
    sky: 0.5,
    camera: close,
    actors: crew(['huntress', 'stormking', 'seraph', 'sunlord', 'oracle']),
  },
  bannerDemons: {
    ...wide,
    ground: 'forge',
    sky: 0.5,
    camera: close,
    actors: crew(['hexer', 'ashblade', 'succubus', 'butcher', 'hero_5']),
  },
  bannerMachines: {
    ...wide,
    ground: 'deck',
    sky: 0.6,
    camera: close,
    actors: crew(['tinker', 'reaper9', 'unit7', 'vanguard', 'hero_3']),
  },
};

/** Light behind a victory or a defeat. */
export function rays(colour: string): Buffer {
  // An even number of beams keeps the two opacities alternating where the circle closes, from beam
  // 27 back to beam 0.
  const beams = Array.from({ length: 28 }, (_, i) => {
    // The half width runs through 0.05, 0.075 and 0.1 radians. Beams are about 0.224 apart, so
    // even the widest, 0.2 across, leaves a gap to its neighbours; more beams would need narrower
    // ones.
    const [a, half] = [(i / 28) * Math.PI * 2, 0.05 + (i % 3) * 0.025];
    const point = (angle: number): string =>
      `${(360 + Math.cos(angle) * 420).toFixed(0)} ${(220 + Math.sin(angle) * 420).toFixed(0)}`;
    return `<path d="M360 220 L${point(a - half)} L${point(a + half)} Z" opacity="${i % 2 ? 0.55 : 0.3}"/>`;
  }).join('');
  // The scale flattens the gradient and the translate brings its centre back to the middle, 84 +
  // 220 * 0.62 = 220.4. It fades out 350 to the sides and 217 up and down, just inside the edges,
  // so the beams show no hard ends although they are 420 long. The colour goes into the markup as
  // it is and must be one that SVG understands.
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="720" height="440"><defs>
    <radialGradient id="f" gradientUnits="userSpaceOnUse" cx="360" cy="220" r="350" gradientTransform="translate(0 84) scale(1 .62)"><stop offset="0" stop-color="#fff"/><stop offset=".35" stop-color="${colour}" stop-opacity=".8"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient></defs>
    <ellipse cx="360" cy="220" rx="350" ry="215" fill="url(#f)" opacity=".5"/><g fill="url(#f)">${beams}</g>
    <path d="M0 220 Q360 196 720 220 Q360 244 0 220 Z" fill="url(#f)"/></svg>`);
}

/** The deck under the home screen's hero; a little wider than the screen, for it follows the phone's tilt. */
export const DECK: SceneShot = {
  width: 920,
  height: 1560,
  ground: { url: '/prow.glb', length: 1, from: 0, to: 0 },
  air: { fog: '#a8c4f4', key: '#fff4e0', shade: '#7f8cd0', rim: '#ffe8b0' },
  actors: [],
  camera: { from: [0, 2.1, 11], look: [0, 1, 0], fov: 44 },
};
