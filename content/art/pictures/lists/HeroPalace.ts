/*
 * Draws the glass dishes, the glass dome and the emblems of the hero palace. The dishes are
 * modelled in three dimensions by `dish` and photographed from above through `glass`; the dome is
 * flat vector drawing without actors. The emblems lay a small sign over a corner of a large one.
 */
import type { Scenery } from '../../maps/scenery';
import { hoop, put, rings } from '../../props/shapes';
import { copy, signs, thing } from '../kinds';
import { FLAT } from '../moods';
import type { Photo, Pictures } from '../Picture';

const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;

/** A round dish with a little glowing liquid. */
function dish(s: Scenery, clock: boolean): void {
  s.put(
    { c: '#8ab8e8', to: '#3a5a98', surface: 'gem' },
    rings(40, [
      [1.3, 0],
      [1.6, 0.2],
      [1.66, 0.42],
      [1.56, 0.42],
      [1.5, 0.3],
    ]),
    50,
  );
  s.put(GOLD, put(hoop(44, 1.74, 1.56, 0.1), [0, 0.38, 0]), 30);
  s.put(
    { c: '#2ab8c8', to: '#1a6a98', surface: 'gem' },
    put(
      rings(40, [
        [1.55, 0],
        [1.53, 0.03],
      ]),
      [0, 0.34, 0],
    ),
    50,
  );
  s.put({ c: '#a8fff0', surface: 'glow' }, put(hoop(44, 1.46, 1.4, 0.02), [0, 0.38, 0]));
  // The plain dish ends here; what follows turns the same dish into a clock.
  if (!clock) return;
  for (let i = 0; i < 12; i++) {
    // Twelve steps of about 0.52 radians, or 30 degrees. Sine gives x and cosine z, so mark 0 lies
    // at the front, towards the camera.
    const a = (i / 12) * 6.283;
    // Every third mark, at 0, 3, 6 and 9, has a radius of 0.09 instead of 0.05.
    s.put(
      { c: '#fff4c8', surface: 'glow' },
      put(
        rings(6, [
          [i % 3 ? 0.05 : 0.09, 0],
          [0.04, 0.03],
        ]),
        [Math.sin(a) * 1.2, 0.38, Math.cos(a) * 1.2],
      ),
    );
  }
  // This hand reaches about 0.86 from the middle, the next one about 0.61 and is thicker. Both lie
  // at 0.42, just above the marks, which end at 0.41.
  s.column(
    [
      [0, 0.42, 0],
      [-0.7, 0.42, 0.5],
    ],
    () => 0.04,
    GOLD,
    1,
  );
  s.column(
    [
      [0, 0.42, 0],
      [0.1, 0.42, -0.6],
    ],
    () => 0.05,
    GOLD,
    1,
  );
}
const glass = (size: [number, number], clock: boolean): Photo =>
  thing(size, [{ who: (s) => dish(s, clock) }], {
    mood: FLAT,
    dots: 1,
    camera: { from: [0, 3.2, 8], look: [0, 0.3, 0], fov: 30 },
  });

/**
 * Large sign first, small one second; the place of the pair gives the number in the name.
 */
const EMBLEMS: [string, string][] = [
  ['anchor', 'lighthouse'],
  ['eye-target', 'big-wave'],
  ['big-gear', 'robot-antennas'],
  ['temple-gate', 'lantern-flame'],
  ['bull-horns', 'flame'],
];
const DOME: [number, number] = [420, 420];

export default {
  'HeroPalace/petriDish_bg.png': glass([300, 120], false),
  'HeroPalace/petriDish2_bg.png': glass([420, 160], true),
  // only rims and two glints: a hero stands inside
  'HeroPalace/petriMask2_bg.png': {
    size: DOME,
    mood: 'night',
    actors: [],
    camera: { from: [0, 0, 1], look: [0, 0, 0], fov: 40 },
    paint: (p) => {
      // The last two digits of each colour are its opacity, so the rim fades from about 88% at the
      // top to 19% at the bottom.
      const edge = p.down([
        [0, '#dff6ffe0'],
        [0.5, '#8ad0ff90'],
        [1, '#8ad0ff30'],
      ]);
      // The arch spans x 14 to 406, twice its radius of 196, so its top is a true half circle. It
      // peaks at y 206 - 196 = 10, where the gold knob sits. These numbers belong to a picture 420
      // wide and must change with `DOME`.
      p.add(`<path d="M14 414 V206 A196 196 0 0 1 406 206 V414" fill="#8ad0ff" fill-opacity=".07" stroke="${edge}" stroke-width="6"/>
        <path d="M48 300 V206 A162 162 0 0 1 120 72" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="13" stroke-linecap="round"/>
        <path d="M372 250 V330" fill="none" stroke="#fff" stroke-opacity=".45" stroke-width="9" stroke-linecap="round"/>
        <circle cx="210" cy="10" r="8" fill="#ffd86a"/>`);
    },
    finish: { grade: [1, 1] },
  },
  'HeroPalace/petriMask_bg.png': copy([300, 330], 'module/HeroPalace/petriMask2_bg.png'),
  ...Object.fromEntries(
    EMBLEMS.map(([large, small], i) => [
      `HeroPalace/phyle_${i + 1}.png`,
      signs([380, 380], [`white/${large}`, [0.06, 0.02, 0.88, 0.88]], [`white/${small}`, [0.6, 0.6, 0.38, 0.38]]),
    ]),
  ),
} satisfies Pictures;
