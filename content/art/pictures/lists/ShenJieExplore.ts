/*
 * Describes the pictures of an exploration game: a guide, a garden grid, a backdrop for a hand
 * game, five event icons and six hands. Most subjects are Build functions that draw into a scene
 * they are handed. The list starts with the three pictures written out in full, and two loops then
 * add the icons from EVENTS and the hands from hand. Coordinates run with x to the right, y up and
 * z towards the viewer, which is why small details carry the larger z.
 */
import { SECTION } from '../../geo/loft';
import type { V3 } from '../../geo/solid';
import { type Scenery, shadeOf, slab } from '../../maps/scenery';
import { puff, put, rings } from '../../props/shapes';
import { chest, lantern } from '../../props/things';
import { thing } from '../kinds';
import { FLAT } from '../moods';
import type { Photo, Pictures } from '../Picture';

const WOOD = { c: '#b8805a', to: '#6a4448' } as const;
/**
 * The const assertion keeps surface a literal, so the object can be shared by several put calls.
 */
const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
type Build = (s: Scenery) => void;

/** Stone, cloth or scissors, pointing to the right. */
function hand(shape: 1 | 2 | 3, glove: string, sleeve: string, trim: string): Build {
  // Returns the drawing function, so that one set of parameters can be shown at any turn.
  return (s) => {
    const skin = { c: glove, to: shadeOf(glove, 0.62) };
    // One row per shape, with 1 for a stretched finger and 0 for a folded one, from the top down.
    // Row 0 is empty because shapes count from 1.
    const long = [[], [0, 0, 0, 0], [1, 1, 1, 1], [1, 1, 0, 0]][shape];
    s.solid(
      skin,
      (b) => {
        b.ball([0.1, 0.8, 0], [0.36, 0.33, 0.2], 'root');
        b.cone([-0.5, 0.78, 0], [-0.1, 0.8, 0], 0.2, 0.24, 'root');
        for (const [i, out] of long.entries()) {
          // The four fingers sit 0.15 apart, from 1.02 down to 0.57. A stretched one is a single
          // cone, with the outer two 0.1 shorter; a folded one goes forward and then back towards
          // the palm.
          const y = 1.02 - i * 0.15;
          // Scissors have only two values because their other two fingers are folded and never use
          // spread. An open hand gets 0.18, 0.06, -0.06 and -0.18, fanning out evenly.
          const spread = shape === 3 ? [0.3, -0.12][i] : (1.5 - i) * 0.12;
          const knuckle: V3 = [0.34, y, 0.02];
          if (out)
            b.cone(knuckle, [1.02 - (i === 0 || i === 3 ? 0.1 : 0), y + spread, 0.02], 0.095, 0.08, 'root', {
              k: 0.02,
            });
          else
            b.cone([0.36, y, 0.06], [0.4, y, 0.2], 0.1, 0.1, 'root', { k: 0.02 }).cone(
              [0.4, y, 0.2],
              [0.18, y, 0.24],
              0.09,
              0.08,
              'root',
              { k: 0.02 },
            );
        }
        // The thumb stands up for cloth. For the other two shapes it lies across the front, at z =
        // 0.3, before the folded fingers.
        if (shape === 2) b.cone([0.0, 1.02, 0.06], [0.3, 1.4, 0.08], 0.11, 0.085, 'root', { k: 0.03 });
        else b.cone([-0.02, 0.98, 0.14], [0.3, 0.86, 0.3], 0.11, 0.09, 'root', { k: 0.02 });
      },
      0.026,
      0.05,
    );
    s.column(
      [
        [-1.1, 0.76, 0],
        [-0.42, 0.78, 0],
      ],
      (t) => 0.34 - t * 0.05,
      { c: sleeve, to: shadeOf(sleeve, 0.6) },
      4,
      SECTION.fine,
    );
    // At this spot the sleeve has narrowed to about 0.3, so a band of 0.33 stands out as a cuff.
    s.column(
      [
        [-0.5, 0.78, 0],
        [-0.38, 0.78, 0],
      ],
      () => 0.33,
      { c: trim, surface: 'metal' },
      1,
      SECTION.fine,
    );
  };
}

/**
 * The key becomes part of the file name, so renaming an event renames its picture.
 */
const EVENTS: Record<string, Build> = {
  grayBox: (s) => {
    puff(s, [0, 0, 0], 0.62, 0.8, { c: '#a8b0c8', to: '#6a7290', edge: 0 }, 5);
    puff(s, [0.1, 0.34, 0.2], 0.42, 0.6, { c: '#c0c8dc', to: '#7a82a0', edge: 0 }, 4);
  },
  answer: (s) => {
    // The scene's random source roughens the seven-sided stone, so it doesn't look turned on a
    // lathe.
    s.put(
      { c: '#8a90c0', to: '#4a4f88' },
      put(
        rings(
          7,
          [
            [0.56, 0],
            [0.62, 0.5],
            [0.5, 1.3],
            [0.2, 1.55],
          ],
          0.1,
          s.random,
        ),
        [0, 0, 0],
        [0, 12, 0],
      ),
      10,
    );
    // The stroke of a question mark. Its z grows from 0.6 at the top to 0.68 at the bottom because
    // the stone widens downwards; with one fixed depth, part of the stroke could sink into it.
    const mark: V3[] = [
      [-0.2, 1.12, 0.62],
      [-0.1, 1.28, 0.6],
      [0.1, 1.28, 0.6],
      [0.2, 1.1, 0.62],
      [0.04, 0.92, 0.66],
      [0, 0.76, 0.68],
    ];
    s.column(mark, () => 0.055, { c: '#a8f4ff', surface: 'glow' }, 18, SECTION.fine);
    s.solid({ c: '#a8f4ff', surface: 'glow' }, (b) => b.ball([0, 0.56, 0.7], 0.075, 'root'), 0.02);
  },
  finger: (s) => {
    s.put({ c: '#e8483a', to: '#a02438' }, slab([0, 0.78, 0], [0.85, 0.05, 0.5], 0.03));
    // The front cloth reaches from 0.22 up to 0.78, into the table top, which spans 0.73 to 0.83.
    // The sizes given to slab count from the centre to each side.
    s.put({ c: '#e8483a', to: '#a02438' }, slab([0, 0.5, 0.5], [0.85, 0.28, 0.02], 0.01));
    // Four legs, ending at 0.76 inside the table top so that no gap shows.
    for (const x of [-0.75, 0.75])
      for (const z of [-0.4, 0.4])
        s.column(
          [
            [x, 0, z],
            [x, 0.76, z],
          ],
          () => 0.05,
          WOOD,
          1,
        );
    // Turned by 90 to face the viewer and set at z = 0.52, the front surface of the cloth.
    s.put(
      { c: '#fff0c8' },
      put(
        rings(20, [
          [0.23, 0],
          [0.22, 0.02],
        ]),
        [0, 0.5, 0.52],
        [90, 0, 0],
      ),
      30,
    );
    // Four fingers for the palm below. Each is 0.056 wide at steps of 0.068, which leaves narrow
    // gaps, and their backs touch the disc's face at z = 0.54.
    for (let i = 0; i < 4; i++)
      s.put({ c: '#c8783a' }, slab([-0.1 + i * 0.068, 0.54, 0.55], [0.028, 0.08, 0.01], 0.006));
    s.put({ c: '#c8783a' }, slab([0, 0.42, 0.55], [0.13, 0.05, 0.01], 0.01));
    lantern(s, [0.55, 0.84, 0], 0.44);
  },
  mystery: (s) => {
    s.solid(
      { c: '#a8683a', to: '#5a3038' },
      (b) => b.ball([0, 1.05, -0.2], [0.74, 0.7, 0.5], 'root').ball([0, 1.6, -0.16], [0.4, 0.26, 0.34], 'root'),
      0.05,
      0.1,
    );
    s.solid(
      { c: '#3f3a78', to: '#1c1a40' },
      (b) => b.cone([0, 0.1, 0.25], [0, 0.7, 0.25], 0.42, 0.3, 'root').ball([0, 0.8, 0.3], 0.34, 'root'),
      0.04,
      0.06,
    );
    // The eyes are centred almost exactly on the surface of the head, so about half of each one
    // shows.
    for (const d of [-1, 1])
      s.solid({ c: '#ffe87a', surface: 'glow' }, (b) => b.ball([d * 0.12, 0.84, 0.62], 0.06, 'root'), 0.02);
    s.put(GOLD, slab([0, 1.0, 0.3], [0.3, 0.05, 0.03], 0.01));
    lantern(s, [0.74, 0.5, 0.25], 0.4);
  },
  box: (s) => {
    chest(s, { wood: '#7a4ab8', band: '#ffc24a', jewel: '#ffd04a' });
    // A dark slit across the chest's front.
    s.put({ c: '#2a1430' }, slab([0, 0.84, 0.1], [0.16, 0.02, 0.03], 0.006));
  },
};

const list: Pictures = {
  'ShenJieExplore/img_npc.png': thing(
    [96, 96],
    [
      { who: '石灶', turn: 14, shadow: false, face: 'shout' },
      { who: (s) => lantern(s, [0, -0.3, 0], 0.34), held: 'gripL', turn: 0 },
    ],
    {
      camera: { from: [0, 1.3, 7], look: [0, 0.8, 0], fov: 24 },
    },
  ),
  // a terrace in the garden; the cells cover its inside
  'ShenJieExplore/shenjieGridBg.png': {
    size: [690, 690],
    mood: { ...FLAT, fog: '#7aa88a' },
    quality: 58,
    fog: [100, 200],
    actors: [
      (s) => {
        // The top of the slab is at y = 0, the level from which stones, moss and lanterns are
        // measured.
        s.put({ c: '#7a789a', to: '#5a587a' }, slab([0, -0.2, 0], [3.4, 0.2, 3.4], 0.12, 4));
        for (const d of [-1, 1])
          for (let i = -6; i <= 6; i++) {
            // One stone on an edge along x and one on an edge along z. With 13 steps and both
            // signs of d, that makes 52 stones around the terrace.
            for (const [x, z] of [
              [i * 0.53, d * 3.3],
              [d * 3.3, i * 0.53],
            ]) {
              // The random factor lies between 0.9 and 1.1, so neighbouring stones differ slightly
              // in brightness.
              s.put(
                { c: shadeOf('#a8a4c8', 0.9 + s.random() * 0.2), to: '#6a688a' },
                slab([x, 0.06, z], [0.25, 0.08, 0.13], 0.03),
              );
              // About seven stones in ten get moss. The draws come in sequence, so an extra one
              // added here changes what later stones receive.
              if (s.random() < 0.7) puff(s, [x, 0.08, z + 0.02], 0.16, 0.14, { c: '#5ab86a', to: '#2f7a58' }, 3);
            }
          }
        // The four lamps of this picture stand at 3.2, just beside these lanterns, and are written
        // out separately. Change both together.
        for (const x of [-3.25, 3.25]) for (const z of [-3.25, 3.25]) lantern(s, [x, 0.14, z], 0.42);
      },
    ],
    lamps: [
      [-3.2, -3.2],
      [3.2, -3.2],
      [-3.2, 3.2],
      [3.2, 3.2],
    ].map(([x, z]) => ({ at: [x, 0.7, z] as const, reach: 2, strength: 1.2 })),
    camera: { from: [0, 20, 0.6], look: [0, 0, 0], fov: 20 },
  },
  // two boards on a fair at dusk
  'ShenJieExplore/fingerBg.png': {
    size: [616, 340],
    mood: 'dusk',
    quality: 66,
    fog: [10, 26],
    paint: (p) =>
      p
        .sky([
          [0, '#2a1f68'],
          [1, '#e88a90'],
        ])
        .stars(50, 0.5),
    actors: [
      (s) => {
        for (const d of [-1, 1]) {
          s.put(
            GOLD,
            put(
              rings(30, [
                [0.92, 0],
                [0.9, 0.08],
              ]),
              [d * 1.7, 1.15, -0.4],
              [90, 0, 0],
            ),
            30,
          );
          // Starts at depth 0.08, where the gold disc ends, so the coloured face lies on it and
          // leaves a gold edge. Blue is on the left, red on the right.
          s.put(
            { c: d < 0 ? '#3a70d8' : '#d8405a', to: d < 0 ? '#26408a' : '#8a2440' },
            put(
              rings(30, [
                [0.8, 0.08],
                [0.78, 0.12],
              ]),
              [d * 1.7, 1.15, -0.4],
              [90, 0, 0],
            ),
            30,
          );
        }
        // The step of 0.46 is twice the half width of 0.23, so the striped awning closes without
        // gaps from about x = -3.2 to 3.2.
        for (let i = 0; i < 14; i++)
          s.put(
            { c: i % 2 ? '#fff0e0' : '#e8483a', to: i % 2 ? '#c8b0b8' : '#a02a38' },
            put(slab([0, 0, 0], [0.23, 0.02, 0.5], 0.01), [-3 + i * 0.46, 2.5, -0.1], [24, 0, 0]),
          );
        // Spaced evenly from -2.7 to 2.7, with every second one 0.1 higher.
        for (let i = 0; i < 7; i++) lantern(s, [-2.7 + i * 0.9, 1.86 + (i % 2) * 0.1, 0.5], 0.34);
        s.put(WOOD, slab([0, 0, 0.2], [3.6, 0.14, 0.5], 0.04));
      },
    ],
    camera: { from: [0, 1.4, 7.6], look: [0, 1.3, 0], fov: 24 },
    finish: { calm: 'bottom' },
  },
};
for (const [name, build] of Object.entries(EVENTS)) list[`ShenJieExplore/img_${name}.png`] = thing([96, 96], build);
/**
 * Both sets of hands share this camera and size, so a pair shown side by side matches in scale.
 */
const shown = (build: Build, turn: number): Photo =>
  thing([104, 104], [{ who: build, turn }], { camera: { from: [0, 1.0, 7], look: [0, 0.85, 0], fov: 26 } });
// The const assertion gives shape the type 1, 2 or 3 that hand demands, instead of number.
for (const shape of [1, 2, 3] as const) {
  // seen from behind, a hand that points to the right points to the left
  list[`ShenJieExplore/img_finger_${shape}.png`] = shown(hand(shape, '#a8b0c8', '#5a6080', '#c8d0e8'), 180);
  // Turn 0 keeps the hand pointing right, opposite its grey counterpart, and the warm glove sets
  // it apart.
  list[`ShenJieExplore/img_finger_select_${shape}.png`] = shown(hand(shape, '#ffd8b8', '#f4f0ff', '#ffc02a'), 0);
}
export default list;
