/** Small rooms for two or three who know each other well: a wall, a floor, and one thing between them. */
import { SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { room } from './places';
import { gem, island, lampTower, put, rings } from './shapes';
import { crate, lantern, pot } from './things';

/**
 * The const assertion keeps surface as the literal 'metal' instead of a plain string and makes the
 * fields readonly, so several pieces can share this one paint.
 */
const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const WOOD = { c: '#b8805a', to: '#6a4448' } as const;

/**
 * slab takes a centre and half sizes, so high is the middle of the board and not its top. With the
 * defaults the board reaches 0.62 + 0.035 = 0.655, which is the height at which things must be set
 * down on it.
 */
const table = (s: Scenery, wide = 0.5, high = 0.62): void => {
  s.put(WOOD, slab([0, high, 0.55], [wide, 0.035, 0.3], 0.02));
  // Each leg is a panel centred at high / 2 with that same half height, so it runs from the floor
  // at 0 up into the middle of the board. Its x follows wide, which keeps the legs under the ends
  // of a longer table.
  for (const x of [-1, 1]) s.put(WOOD, slab([x * wide * 0.84, high / 2, 0.55], [0.04, high / 2, 0.22], 0.015));
};
/**
 * The pairs are radius and height, from the foot upwards. The last two share the height 0.13 and
 * step inwards, which gives the rim its flat edge. y is the height of the foot, not of the middle.
 */
const bowl = (s: Scenery, x: number, y: number, z: number, c: string, size = 1): void => {
  s.put(
    { c, to: shadeOf(c, 0.6) },
    put(
      rings(16, [
        [0.05, 0],
        [0.11, 0.08],
        [0.12, 0.13],
        [0.1, 0.13],
      ]),
      [x, y, z],
      [0, 0, 0],
      size,
    ),
    40,
  );
  // The filling has a radius of 0.1 like the opening of the rim, and ends at 0.12, just below the
  // rim at 0.13. It must take the same place and size as the bowl or it would float or poke
  // through.
  s.put(
    { c: '#d8883a' },
    put(
      rings(14, [
        [0.1, 0.115],
        [0.095, 0.12],
      ]),
      [x, y, z],
      [0, 0, 0],
      size,
    ),
  );
};

/**
 * Each entry builds straight into the scene it is given and returns nothing. Since the key type is
 * any string, a misspelt name still compiles and gives undefined at run time.
 */
export const BONDS: Record<string, (s: Scenery) => void> = {
  bridge: (s) => {
    room(s, 4, '#3a4a88', '#4a5488', '#7a90c8', -1.6);
    table(s);
    // 0.655 is the top of a table with the default height; if the table changes, the bowls have to
    // move with it. The const assertion keeps each pair a tuple, so x stays a number and c a
    // string.
    for (const [x, c] of [
      [-0.28, '#ffffff'],
      [0, '#ffd0a0'],
      [0.28, '#a8d0ff'],
    ] as const)
      bowl(s, x, 0.655, 0.6, c);
    // Half a metre of half width at steps of 1.5 leaves a gap of 0.5 between neighbouring panels.
    for (const x of [-1.5, 0, 1.5])
      s.put({ c: '#6ab8ff', surface: 'gem' }, slab([x, 1.75, -1.46], [0.5, 0.34, 0.02], 0.01));
  },
  workshop: (s) => {
    room(s, 4, '#4a5a78', '#5a6080', '#88a0b8', -1.6);
    for (let i = 0; i < 6; i++) lantern(s, [-1.5 + i * 0.6, 1.75, -1.3], 0.36);
  },
  bedroom: (s) => {
    room(s, 4, '#5a4a90', '#6a5490', '#a890d0', -1.6);
    // The lit strip ends at 0.16 to each side, short of the first fold at 0.26, so the curtains
    // frame it and do not cover it.
    s.put({ c: '#ffe8a8', surface: 'glow' }, slab([0, 1.5, -1.46], [0.16, 0.7, 0.02], 0.01));
    // d mirrors the folds about the middle. On each side their centres run from 0.26 to 0.74 in
    // steps of 0.16, and two tones take turns so that single folds can be told apart.
    for (const d of [-1, 1])
      for (let i = 0; i < 4; i++)
        s.column(
          [
            [d * (0.26 + i * 0.16), 2.2, -1.36],
            [d * (0.26 + i * 0.16), 0.75, -1.36],
          ],
          () => 0.09,
          { c: i % 2 ? '#e86a8a' : '#d0527a', to: '#7a2f5a' },
          2,
          SECTION.fine,
        );
  },
  reading: (s) => {
    room(s, 4, '#6a4a5a', '#8a6058', '#c89a6a', -1.6);
    table(s);
    // Each half of the open book is shifted by its own half width, so its inner edge lies at x =
    // 0. put turns before it moves, so both halves hinge on that shared spine and their outer
    // edges rise.
    for (const d of [-1, 1]) {
      s.put(
        { c: '#fff4dc', to: '#e0c8b0' },
        put(slab([d * 0.12, 0, 0], [0.12, 0.02, 0.15], 0.008), [0, 0.68, 0.6], [14, 0, d * 10]),
      );
      s.put({ c: '#c8384a' }, slab([0.02, 0.7, 0.76], [0.02, 0.006, 0.07], 0.002));
    }
    // The middle and the half height grow by the same 0.03, so the books differ in height but
    // their feet stay at 1.36, the top of the shelf below. For i % 3 = 2 the middle is 1.68 and
    // the half height 0.32: again 1.36, with the top at 2.00.
    for (let i = 0; i < 16; i++)
      s.put(
        { c: ['#c8483a', '#3a70c8', '#e8a83a', '#3a9a78'][i % 4], to: '#3a2a40' },
        slab([-1.5 + i * 0.2, 1.62 + (i % 3) * 0.03, -1.36], [0.08, 0.26 + (i % 3) * 0.03, 0.1], 0.015),
      );
    s.put(WOOD, slab([0, 1.32, -1.36], [1.9, 0.04, 0.16], 0.015));
  },
  laundry: (s) => {
    island(s, [0, -0.02, 0], 3.4, '#6ac07a', '#7a6ab0');
    s.column(
      [
        [-3, 1.8, -0.9],
        [3, 1.8, -0.9],
      ],
      () => 0.015,
      { c: '#8a6a5a' },
      2,
    );
    // Its middle at 1.4 plus the half height 0.4 gives 1.8, so the upper edge hangs exactly on the
    // line.
    s.put({ c: '#fff8f0', to: '#d0c0d0' }, slab([0.05, 1.4, -0.9], [0.52, 0.4, 0.012], 0.006));
    // The disc is turned upright and lies just in front of the cloth, whose face is at -0.888; any
    // further back and the cloth would swallow it.
    s.put(
      { c: '#5a4048' },
      put(
        rings(
          9,
          [
            [0.13, 0],
            [0.13, 0.01],
          ],
          0.3,
          s.random,
        ),
        [0.46, 1.08, -0.88],
        [90, 0, 0],
      ),
      20,
    );
    pot(s, [0, 0, 0.6], 0.5, '#5a8ae0', '#bfe8ff');
    for (const x of [-0.06, 0.08])
      s.column(
        [
          [x, 0.9, 0.6],
          [x + 0.07, 0.7, 0.6],
          [x - 0.03, 0.6, 0.6],
          [x + 0.03, 0.36, 0.6],
        ],
        () => 0.018,
        { c: '#c8f4ff', surface: 'glow' },
        6,
      );
  },
  mirror: (s) => {
    room(s, 4, '#6a2f5a', '#7a3f5a', '#d08ab0', -1.6);
    // A quarter turn about x makes the heights of the profile point towards the viewer, so the
    // frame reaches from -1.46 to -1.36.
    s.put(
      GOLD,
      put(
        rings(28, [
          [0.95, 0],
          [0.9, 0.1],
        ]),
        [0, 1.35, -1.46],
        [90, 0, 0],
      ),
      30,
    );
    // Same place and turn as the frame, but its profile starts at 0.1, where the frame ends. The
    // glass therefore lies on the front of the frame, at -1.36 to -1.35.
    s.put(
      { c: '#8ab0e8', to: '#3a4a98', surface: 'gem' },
      put(
        rings(28, [
          [0.8, 0.1],
          [0.8, 0.11],
        ]),
        [0, 1.35, -1.46],
        [90, 0, 0],
      ),
    );
    // The gleam sits at -1.33, in front of the glass, and its far corner is about 0.72 from the
    // centre, still within the radius of 0.8.
    s.put({ c: '#ffe0a0', surface: 'glow' }, slab([0.32, 1.8, -1.33], [0.1, 0.13, 0.01], 0.004));
  },
  night: (s) => {
    room(s, 4, '#23284a', '#2a3054', '#3f4a78', -1.6);
    // a shadow like a cat
    s.put(
      { c: '#0c0f24' },
      put(
        rings(14, [
          [0.3, 0],
          [0.3, 0.01],
        ]),
        [0.1, 0.86, -1.42],
        [90, 0, 0],
      ),
    );
    // Rings with three sides are triangles. They overlap the round head, and having the same
    // colour and depth they melt into one outline with it.
    for (const d of [-1, 1])
      s.put(
        { c: '#0c0f24' },
        put(
          rings(3, [
            [0.13, 0],
            [0.13, 0.01],
          ]),
          [0.1 + d * 0.19, 1.15, -1.42],
          [90, 0, 0],
        ),
      );
  },
  quay: (s) => {
    // Planks 0.66 wide at steps of 0.7 leave narrow gaps of 0.04. Their tops lie at 0, so the
    // crate can stand on them at height 0.
    for (let x = -5; x < 5; x++)
      s.put(
        { c: shadeOf('#b08a78', 0.9 + s.random() * 0.2), to: '#6a5060' },
        slab([x * 0.7, -0.08, 0.3], [0.33, 0.08, 1.2], 0.03),
      );
    lampTower(s, [1.9, -0.2, -2.6], 1.6);
    crate(s, [-1.5, 0, -0.2], 0.5);
  },
  hold: (s) => {
    room(s, 4, '#6a5a78', '#7a6070', '#b898a0', -1.6);
    // The upper two stand at 0.62, the size of a crate, and near the middle of the pair beneath.
    // The space between -0.9 and 1.0 stays free for the crate in front.
    for (const [x, y] of [
      [-1.6, 0],
      [-0.9, 0],
      [1.0, 0],
      [1.7, 0],
      [-1.3, 0.62],
      [1.4, 0.62],
    ])
      crate(s, [x, y, -1.0], 0.62);
    crate(s, [0, 0, 0.6], 0.42);
    lantern(s, [0, 0.43, 0.6], 0.4);
  },
  lookout: (s) => {
    s.column(
      [
        [-3, 0.52, 0.75],
        [3, 0.52, 0.75],
      ],
      () => 0.045,
      WOOD,
      2,
      SECTION.fine,
    );
    // Seven posts from -2.4 to 2.4, each ending at 0.52, the middle line of the rail.
    for (let i = 0; i < 7; i++)
      s.column(
        [
          [-2.4 + i * 0.8, 0, 0.75],
          [-2.4 + i * 0.8, 0.52, 0.75],
        ],
        () => 0.03,
        WOOD,
        1,
      );
    s.put(WOOD, slab([0, -0.06, 0.3], [3, 0.06, 0.8], 0.02));
    s.solid({ c: '#ffa04a', surface: 'glow' }, (b) => b.ball([1.2, 2.15, -1.6], 0.11, 'root'), 0.03);
    // The tail starts inside the ball, so no gap shows, and thins from 0.035 to 0.005 without ever
    // reaching zero.
    s.column(
      [
        [1.2, 2.1, -1.6],
        [1.05, 1.3, -1.7],
      ],
      (t) => 0.035 - t * 0.03,
      { c: '#ffd08a', surface: 'glow' },
      3,
    );
  },
  gym: (s) => room(s, 4, '#4a4a78', '#5a5a88', '#8a8ac0', -1.6),
  hearth: (s) => {
    room(s, 4, '#6a3038', '#7a4038', '#c87a4a', -1.6);
    s.put({ c: '#8a5048', to: '#4a2830' }, slab([0, 0.8, -1.35], [0.95, 0.8, 0.16], 0.06));
    // The front of the chimney block is at -1.35 + 0.16 = -1.19, and the fire begins right there;
    // moved back, it would vanish inside the block.
    s.put({ c: '#ff9a3a', surface: 'glow' }, slab([0, 0.5, -1.18], [0.55, 0.42, 0.01], 0.005));
    s.column(
      [
        [-0.5, 0.32, 0.72],
        [0.5, 0.5, 0.66],
      ],
      () => 0.035,
      { c: '#d8e0f0', surface: 'metal' },
      2,
    );
    // Starts at the very point where the metal rod ends, so the two must be moved together.
    s.column(
      [
        [0.5, 0.5, 0.66],
        [0.78, 0.55, 0.65],
      ],
      () => 0.045,
      { c: '#4a2a38' },
      1,
    );
  },
  shop: (s) => {
    room(s, 4, '#3f7a78', '#4a7078', '#8ac8b8', -1.6);
    s.put({ c: '#e8a05a', to: '#a8603a' }, slab([0, 0.26, 0.85], [1.5, 0.26, 0.2], 0.04));
    // The board spans 0.50 to 0.58: it sinks a little into the counter, which ends at 0.52, and
    // goods rest on it at 0.58.
    s.put({ c: '#f8d090' }, slab([0, 0.54, 0.85], [1.6, 0.04, 0.26], 0.02));
    s.put(
      { c: '#e8483a', to: '#a82a3a' },
      put(
        rings(14, [
          [0.16, 0],
          [0.14, 0.08],
          [0.04, 0.14],
        ]),
        [0.6, 0.58, 0.9],
      ),
      40,
    );
    s.put({ c: '#ffd84a' }, put(slab([0, 0, 0], [0.15, 0.01, 0.03], 0.004), [0.6, 0.75, 0.9], [0, 24, 0]));
    // Nine stripes, each 0.4 wide at steps of 0.4, meet edge to edge. The odd count puts red at
    // both ends, and the tilt lowers the front edge.
    for (let i = 0; i < 9; i++)
      s.put(
        { c: i % 2 ? '#ffffff' : '#e8503a', to: i % 2 ? '#d0c8d8' : '#a83030' },
        put(slab([0, 0, 0], [0.2, 0.02, 0.3], 0.01), [-1.6 + i * 0.4, 1.92, 0.1], [24, 0, 0]),
      );
  },
  door: (s) => {
    room(s, 4, '#7a6a98', '#8a7090', '#d0b0d8', -1.6);
    s.put({ c: '#ffe8b8', surface: 'glow' }, slab([0, 1.05, -1.46], [0.42, 0.95, 0.02], 0.01));
    s.put(
      GOLD,
      put(
        rings(20, [
          [0.28, 0],
          [0.3, 0.03],
        ]),
        [0, 0.62, 0.62],
      ),
      30,
    );
    // The profile begins at 0.03, the height where the golden plate ends, so both can share one
    // position.
    s.put(
      { c: '#fff0d8', to: '#e8b0a0' },
      put(
        rings(18, [
          [0.2, 0.03],
          [0.2, 0.15],
        ]),
        [0, 0.62, 0.62],
      ),
      30,
    );
    gem(s, [0, 0.82, 0.62], 0.08, '#e8305a');
  },
  sweets: (s) => {
    room(s, 4, '#a85a78', '#b86a78', '#ffc0c8', -1.6);
    // A turn of 2.4 radians is close to the golden angle, and the square root spreads the balls
    // evenly over the area, so no rows form. The heap falls from 0.48 in the middle to about 0.09
    // at the edge, where a ball of radius 0.085 just rests on the ground.
    for (let i = 0; i < 34; i++) {
      const [a, far] = [i * 2.4, Math.sqrt(i / 34) * 0.5];
      s.solid(
        { c: i % 5 ? '#f0304a' : '#ffd04a', to: '#8a1a3a', surface: 'gem' },
        (b) => b.ball([Math.sin(a) * far, 0.08 + (0.5 - far) * 0.8, 0.72 + Math.cos(a) * far * 0.7], 0.085, 'root'),
        0.03,
      );
    }
  },
};
