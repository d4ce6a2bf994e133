/** The picture behind loading and sign-in: the flagship sets out for the first of the dark lamps. */
import { Painting } from '../maps/Painting';
import type { Actor, SceneShot } from '../studio/scene';

export const WIDTH = 720;
export const HEIGHT = 1560;

export function keyPainting(): Buffer {
  const p = new Painting(WIDTH, HEIGHT, 77);
  p.sky([
    [0, '#0a0c30'],
    [0.24, '#231a64'],
    [0.44, '#5a359c'],
    [0.58, '#c8609c'],
    [0.68, '#ffa878'],
    [0.76, '#ffe0a8'],
  ]);
  p.mist('#3f6af0', 120, 250, 330, 150, 0.5)
    .mist('#c050d8', 560, 420, 330, 130, 0.5)
    .mist('#ff7aa8', 200, 700, 420, 120, 0.55);
  p.stars(330, 0.5);
  p.planet(575, 560, 176, ['#ffeccc', '#f08a8a', '#4a2a7c'], '#ffe4c8');
  p.mist('#fff0c0', 300, 1010, 520, 150, 0.95);
  p.clouds('#ffd8d0', 16, 700, 940, 260);
  // the chain of lamps, the nearest still dark
  p.lamp(428, 1010, 0.26, '#a8689c', 0.4).lamp(330, 1040, 0.4, '#8a5494', 0.5);
  p.cloudSea('#f0a898', 1030, 130);
  p.lamp(156, 1120, 0.78, '#5a3a7c', 0.55);
  p.cloudSea('#d88a9c', 1085, 180)
    .cloudSea('#a8689c', 1150, 230)
    .cloudSea('#6f4a90', 1230, 290)
    .cloudSea('#40306e', 1330, 360);
  p.add(
    `<rect y="1250" width="${WIDTH}" height="310" fill="${p.down([
      [0, '#1a164400'],
      [1, '#14103aff'],
    ])}"/>`,
  );
  return p.finish();
}

/** Ships face +z: the flagship comes out of the light towards us, its escort holds to both sides. */
const FLEET: Actor[] = [
  { url: '/corvette.glb', at: [1.15, 2.74, -9], turn: 42, lean: [8, -12], size: 1.35 },
  { url: '/monster_6.glb', at: [-3.3, 1.58, -16], turn: 40, lean: [4, -8], size: 1 },
  { url: '/monster_24.glb', at: [3.1, 3.37, -20], turn: 36, lean: [4, -6], size: 1 },
  { url: '/monster_6.glb', at: [-2.6, 2.93, -26], turn: 40, lean: [2, -4], size: 1 },
];

export const KEY_SHOT: SceneShot = {
  width: WIDTH,
  height: HEIGHT,
  back: '/key.png',
  ground: { url: '/prow.glb', length: 1, from: 0, to: 0 },
  air: { fog: '#c878a8', key: '#fff0dc', shade: '#7a68b8', rim: '#ffc890' },
  light: [0.5, 0.8, 0.6],
  fog: [9, 40],
  actors: FLEET.map((actor) => ({ ...actor, shadow: false })),
  camera: { from: [0, 2.1, 11], look: [0, 1.5, 0], fov: 44 },
};

/** Where the three who welcome the player stand, and how wide: their feet darken the deck. */
const FEET = [
  [138, 1049, 70],
  [582, 1049, 70],
  [360, 1129, 96],
] as const;

export function footShadows(): Buffer {
  const spots = FEET.map(([x, y, wide]) => {
    const spot = (size: number, dark: number): string =>
      `<ellipse cx="${x}" cy="${y - 4}" rx="${wide * size}" ry="${wide * size * 0.2}" fill="#160e3a" opacity="${dark}"/>`;
    return spot(1, 0.45) + spot(0.62, 0.5);
  });
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}"><filter id="b" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="7"/></filter><g filter="url(#b)">${spots.join('')}</g></svg>`,
  );
}

/** Small and quick: it is shown while the first script loads. */
export function splash(): Buffer {
  const p = new Painting(360, 780, 3);
  p.sky([
    [0, '#0a0c30'],
    [0.5, '#231a64'],
    [1, '#5a359c'],
  ])
    .mist('#3f6af0', 180, 330, 150, 90, 0.6)
    .stars(90, 1);
  return p.finish();
}
