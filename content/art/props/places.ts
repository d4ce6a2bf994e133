/** Rooms and small places to photograph. */
import { move, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';
import { gear, gem, heap, hoop, house, island, lampTower, puff, put, rings } from './shapes';
import { anvil, crate, lantern, pot, ringOf } from './things';

/** Floor and back wall of a cabin; `wide` to each side. */
export function room(s: Scenery, wide: number, wall: string, floor: string, trim: string, back = -2.6): void {
  // Tiles are 0.88 wide on a step of 0.9, which leaves a joint of 0.02, and their tops lie at y =
  // 0, the level on which the places set their things. Only whole tiles are laid, so the floor can
  // pass wide: with 4 it ends at 4.1.
  for (let x = -wide; x < wide; x += 0.9)
    for (let z = back; z < 3.4; z += 0.9)
      s.put({ c: shadeOf(floor, 0.9 + s.random() * 0.2) }, slab([x + 0.45, -0.05, z + 0.45], [0.44, 0.05, 0.44], 0.02));
  // A post stands at the left edge of each panel and covers the joint of 0.04. As with the floor,
  // the last panel may run past wide: 4 takes seven panels and ends at 4.4.
  for (let x = -wide; x < wide; x += 1.2) {
    const c = shadeOf(wall, 0.92 + s.random() * 0.16);
    s.put({ c: shadeOf(c, 0.8), to: c }, slab([x + 0.6, 1.5, back], [0.58, 1.5, 0.1], 0.05));
    s.put({ c: trim, to: shadeOf(trim, 0.6), surface: 'metal' }, slab([x, 1.5, back + 0.1], [0.09, 1.55, 0.12], 0.04));
  }
  s.put({ c: trim, surface: 'metal' }, slab([0, 0.12, back + 0.14], [wide, 0.12, 0.1], 0.04));
  // One box for the whole wall, not one for each panel.
  s.shadow([0, 1.5, back], [wide, 1.6, 0.1]);
}

/** The round door of the ship's treasury, ajar: light falls out. */
export function vaultDoor(s: Scenery, at: V3, r: number): void {
  // Sets a part of the frame in place. Shapes are modelled lying flat, so by default they are
  // turned to face the viewer; d is measured from the centre of the door opening, since at is
  // added last.
  const o = (t: Parameters<typeof put>[0], d: V3 = [0, 0, 0], turn: V3 = [90, 0, 0]): ReturnType<typeof put> =>
    put(put(t, d, turn), at);
  const steel = { c: '#93a4cc', to: '#4a5680', surface: 'metal' } as const;
  s.put(
    steel,
    o(
      rings(24, [
        [r * 1.22, 0],
        [r * 1.2, 0.2],
        [r * 1.02, 0.22],
        [r, 0.02],
      ]),
    ),
    30,
  );
  // The disc has the radius of the opening and lies almost level with the frame's inner edge, so
  // the light fills the hole completely.
  s.put(
    { c: '#ffcf5a', surface: 'glow' },
    o(
      rings(24, [
        [r, 0],
        [r * 0.98, 0.03],
      ]),
    ),
  );
  // Hangs a part on the door leaf. The order matters: the shift by r brings the leaf's left edge
  // to x = 0, the turn of -58 degrees then swings it about that edge, and the last move takes the
  // hinge to the left of the opening. Turned before the shift, the leaf would spin about its own
  // centre. All parts of the leaf must pass through here to stay together.
  const door = (t: Parameters<typeof put>[0]): ReturnType<typeof put> =>
    put(put(t, [r, 0, 0.2]), [at[0] - r * 1.02, at[1], at[2] + 0.16], [0, -58, 0]);
  s.put(
    { c: '#b4c2e4', to: '#5c6a98', surface: 'metal' },
    door(
      put(
        rings(24, [
          [r * 0.98, 0],
          [r, 0.06],
          [r * 0.97, 0.28],
          [r * 0.8, 0.32],
        ]),
        [0, 0, 0],
        [90, 0, 0],
      ),
    ),
    30,
  );
  s.put({ c: '#ffc24a', surface: 'metal' }, door(move(ringOf(r * 0.42, 0.05), (x, y, z) => [x, y, z + 0.46])), 40);
  // Each bar runs right across the wheel, so three of them at 0, 60 and 120 degrees make six
  // spokes. Their half length equals the wheel's radius, r * 0.42.
  for (let i = 0; i < 3; i++)
    s.put(
      { c: '#ffc24a', surface: 'metal' },
      door(put(slab([0, 0, 0.44], [r * 0.42, 0.035, 0.03], 0.01), [0, 0, 0], [0, 0, i * 60])),
    );
  // Each step sets two bolts at the same angle, one on the leaf at 0.86 r and one on the frame at
  // 1.12 r. The leaf's bolts go through door and swing with it; the frame's go through o and stay
  // put.
  for (let i = 0; i < 12; i++) {
    const a = (i / 12) * 6.283;
    // A depth of 0.3 matches the leaf's sloping edge, which rises from 0.28 to 0.32 around this
    // radius. A change to the leaf's profile has to be carried over here.
    s.put(
      { c: '#ffc24a', surface: 'metal' },
      door(
        put(
          rings(6, [
            [0.07, 0],
            [0.05, 0.05],
          ]),
          [Math.sin(a) * r * 0.86, Math.cos(a) * r * 0.86, 0.3],
          [90, 0, 0],
        ),
      ),
      20,
    );
    s.put(
      { c: '#ffc24a', surface: 'metal' },
      o(
        rings(6, [
          [0.07, 0],
          [0.05, 0.05],
        ]),
        [Math.sin(a) * r * 1.12, Math.cos(a) * r * 1.12, 0.2],
      ),
      20,
    );
  }
}

/**
 * Builders looked up by name; each adds its place to the scene it is given and returns nothing.
 * The type accepts any string as a key, so a misspelt name gives undefined when it runs. Builders
 * that draw from s.random, directly or through room, depend on the order of their draws.
 */
export const PLACES3D: Record<string, (s: Scenery) => void> = {
  vault: (s) => {
    room(s, 7, '#3a4678', '#4a5488', '#7a8cc0');
    // The back wall's face is at -2.5, so the door at -2.4 stands just in front of it. The frame
    // reaches 1.22 * 1.05 = 1.28 from its centre, which puts its lowest part slightly under the
    // floor.
    vaultDoor(s, [1.5, 1.15, -2.4], 1.05);
    heap(s, [2.1, 0, 0.1], 1.25, 0.95, 330, 'coin', 0.24);
    heap(s, [0.75, 0, 0.5], 0.7, 0.36, 120, 'coin', 0.24);
    heap(s, [4.1, 0, -0.5], 1.2, 0.7, 200, 'coin', 0.24);
    gem(s, [1.3, 0.42, 1.05], 0.34, '#e8306a', [20, 20, 10]);
    gem(s, [2.9, 0.55, 0.85], 0.3, '#2a66e8', [24, 0, -20]);
    gem(s, [0.85, 0.36, 1.0], 0.26, '#2fc87a', [10, 0, 20]);
    lantern(s, [0.2, 0, 0.9], 0.55);
  },
  /** The ship's kitchen: two hearths, and a line of chalk between them. */
  kitchen: (s) => {
    room(s, 4, '#a8684a', '#c8986a', '#ffc27a', -1.9);
    for (const d of [-1, 1]) {
      // The hearth's top is at 0.3 + 0.32 = 0.62, the height at which the pot is set below, and
      // its front is at z = -0.33, where the glowing slab begins. Resizing the block means moving
      // both.
      s.block([d * 1.05, 0.3, -0.75], [0.62, 0.32, 0.42], { c: '#c0604a', to: '#7a3440' }, 0.05);
      s.put({ c: '#ffb03a', surface: 'glow' }, slab([d * 1.05, 0.26, -0.32], [0.26, 0.14, 0.01], 0.004));
      pot(s, [d * 1.05, 0.62, -0.75], 0.85, d < 0 ? '#6a9ae0' : '#8a8fa8', d < 0 ? '#ffe08a' : '#ff7a4a');
      for (let i = 0; i < 4; i++) {
        // The pans hang at 0.45, 0.87, 1.29 and 1.71 from the middle, mirrored by d, so none hangs
        // over the chalk line.
        const x = d * (0.45 + i * 0.42);
        s.column(
          [
            [x, 2.15, -1.6],
            [x, 1.85, -1.6],
          ],
          () => 0.015,
          { c: '#5a4a5a' },
          1,
        );
        // The pan's centre is at 1.66 and its rim radius 0.2, so its top edge at 1.86 just meets
        // the hook, which ends at 1.85.
        s.put(
          { c: i % 2 ? '#c87a3a' : '#7a86a8', to: '#5a3a4a' },
          put(
            rings(14, [
              [0.17, 0],
              [0.2, 0.05],
              [0.18, 0.05],
              [0.16, 0.02],
            ]),
            [x, 1.66, -1.58],
            [90, 0, 0],
          ),
          30,
        );
      }
    }
    // The line's underside is 0.004 above the floor. At the same height the two surfaces would
    // flicker through each other.
    s.put({ c: '#ffffff' }, slab([0, 0.012, 0.6], [0.03, 0.008, 1.9], 0.003));
    // The rail for the hooks: at 2.17 with a radius of 0.03 it reaches down to 2.14, and the hooks
    // begin inside it at 2.15.
    s.column(
      [
        [-4, 2.17, -1.6],
        [4, 2.17, -1.6],
      ],
      () => 0.03,
      { c: '#7a5a5a', surface: 'metal' },
      1,
    );
    lantern(s, [0, 1.62, -0.9], 0.42);
  },
  /** A cabin to train in, with round targets of light. */
  training: (s) => {
    room(s, 6, '#2f5a78', '#3f6a88', '#7ac8d8', -2.2);
    // A target is four stacked discs. The smaller the share k, the deeper the disc: 0.03 for k = 1
    // and about 0.124 for k = 0.22. Each colour therefore stands in front of the larger one behind
    // it, and only the smallest disc glows.
    for (const [x, y, z, r] of [
      [0.3, 1.25, -1.7, 0.42],
      [3.9, 1.3, -1.4, 0.55],
      [3.0, 0.75, -1.9, 0.34],
    ] as const)
      for (const [k, c] of [
        [1, '#c8dcf0'],
        [0.74, '#e0503a'],
        [0.46, '#c8dcf0'],
        [0.22, '#ff7a4a'],
      ] as const)
        s.put(
          { c, surface: k < 0.3 ? 'glow' : 'matte' },
          put(
            rings(20, [
              [r * k, 0],
              [r * k, 0.03 + (1 - k) * 0.12],
            ]),
            [x, y, z],
            [90, 0, 0],
          ),
          30,
        );
    // The x values repeat those of the targets, so a target that is moved needs its post moved
    // here as well.
    for (const x of [0.3, 3.9, 3.0])
      s.column(
        [
          [x, 0, -1.9],
          [x, 1.2, -1.9],
        ],
        () => 0.05,
        { c: '#c4d4e8', surface: 'metal' },
        1,
      );
    // Lifted by 0.005 so that the ring of light doesn't share a plane with the floor.
    s.put({ c: '#8ae8ff', surface: 'glow' }, put(hoop(32, 0.95, 0.88, 0.02), [1.9, 0.005, 0.1]));
    for (const [x, z] of [
      [-0.3, 0.6],
      [0.05, 0.9],
    ] as const)
      s.put(
        { c: '#ffb04a', to: '#c8602a' },
        put(
          rings(12, [
            [0.16, 0],
            [0.2, 0.12],
            [0.16, 0.24],
          ]),
          [x, 0, z],
        ),
        40,
      );
  },
  /** Lamps that mark a way through the sky. */
  lampWay: (s) => {
    // Nine lamps from x = -1.4 to 5.4. The sine lets the row rise and dip by at most 0.06, and
    // every second lamp stands 0.15 nearer, so the row doesn't look ruled.
    for (let i = 0; i < 9; i++)
      lantern(s, [-1.4 + i * 0.85, 0.02 + Math.sin(i * 0.8) * 0.06, -1.1 + (i % 2) * 0.15], 0.34);
    for (const [x, y, z, w] of [
      [1, -0.5, 0.4, 1.5],
      [3.7, -0.45, 0, 1.4],
      [-1.6, -0.55, 0, 1.4],
    ] as const)
      puff(s, [x, y, z], w, 0.62, { c: '#d8d0ff', to: '#6a5ac0', edge: 0 }, 7);
  },
  /** An anvil on an open platform under the stars. */
  starForge: (s) => {
    // The platform's top is at y = 0, so the anvil and the crate can be set on it as on the floor
    // of a room.
    s.put(
      { c: '#5a6498', to: '#2f3664' },
      rings(28, [
        [3.4, -0.5],
        [3.5, -0.1],
        [3.35, 0],
      ]),
      30,
    );
    for (const r of [3.1, 1.3]) s.put({ c: '#ffc24a', surface: 'metal' }, hoop(40, r, r - 0.08, 0.02), 30);
    anvil(s);
    s.put({ c: '#ffe08a', surface: 'glow' }, slab([0.05, 1.07, 0], [0.34, 0.035, 0.07], 0.02));
    // The crate is 0.6 in size and the lantern after it has the same x and z at a height of 0.62,
    // so it stands on the lid. Move or resize the two together.
    crate(s, [-1.6, 0, -0.5], 0.6, '#8a6a5a', 20);
    lantern(s, [-1.6, 0.62, -0.5], 0.45);
    for (const [x, z] of [
      [1.6, -0.6],
      [1.95, -0.2],
    ] as const)
      s.put(
        { c: '#c4d0ea', to: '#7a86b0', surface: 'metal' },
        put(slab([0, 0, 0], [0.32, 0.08, 0.14], 0.03), [x, 0.09, z], [0, 30, 0]),
      );
  },
  /** A mine in a floating rock; runes glow in its walls. */
  mine: (s) => {
    for (let i = 0; i < 34; i++) {
      // The rocks spread over x from -6 to 6 and up to 2.6 high, all at z = -2.2 or further back.
      // This makes a closed wall behind the track instead of a free middle.
      const [x, y] = [(s.random() - 0.5) * 12, s.random() * 2.6];
      const r = 0.5 + s.random() * 0.7;
      s.put(
        { c: shadeOf('#6a5a9a', 0.8 + s.random() * 0.4), to: '#2f2858' },
        put(
          rings(
            7,
            [
              [r, -r],
              [r * 1.1, 0],
              [r * 0.6, r * 0.8],
            ],
            0.3,
            s.random,
          ),
          [x, y, -2.2 - s.random()],
          [60, s.random() * 90, 0],
        ),
        6,
      );
    }
    // The sleepers reach from z = -0.25 to 0.85, so they stick out 0.25 beyond the centre line of
    // each rail.
    for (let x = -6; x < 6; x += 0.5) s.put({ c: '#8a6a5c' }, slab([x, 0.0, 0.3], [0.14, 0.03, 0.55], 0.01));
    for (const z of [0, 0.6]) s.put({ c: '#a8b4d8', surface: 'metal' }, slab([0, 0.07, z], [6, 0.035, 0.035], 0.01));
    // The ground's top is at -0.02 and the sleepers' undersides at -0.03, so they are bedded
    // slightly into it.
    s.put({ c: '#4a3f7a' }, slab([0, -0.12, 0], [7, 0.1, 3], 0.02, 6));
    // the cart
    s.put(
      { c: '#c8784a', to: '#7a3f3c', surface: 'metal' },
      put(slab([0, 0, 0], [0.62, 0.3, 0.4], 0.05), [1.4, 0.56, 0.3]),
    );
    // The rim is 0.06 larger than the box on every side and overlaps its top edge at 0.86, so it
    // closes the cart's upper border.
    s.put({ c: '#ffc24a', surface: 'metal' }, put(slab([0, 0, 0], [0.68, 0.05, 0.46], 0.02), [1.4, 0.84, 0.3]));
    // Two wheels, both on the side towards +z; the far side has none.
    for (const d of [-0.4, 0.4])
      s.put(
        { c: '#5a6490', surface: 'metal' },
        put(
          rings(12, [
            [0.17, 0],
            [0.17, 0.07],
          ]),
          [1.4 + d, 0.2, 0.68],
          [90, 0, 0],
        ),
        30,
      );
    // The centres stay within 0.45 of the cart's middle in x and 0.25 in z, inside its half sizes
    // of 0.62 and 0.4, so the heap doesn't spill over. Heights begin at 0.92, just above the rim,
    // and the four colours take turns.
    for (let i = 0; i < 22; i++)
      gem(
        s,
        [1.4 + (s.random() - 0.5) * 0.9, 0.92 + s.random() * 0.24, 0.3 + (s.random() - 0.5) * 0.5],
        0.3,
        ['#2a8cf0', '#b04af0', '#2ac88a', '#f0902a'][i % 4],
        [s.random() * 60, s.random() * 90, s.random() * 60],
      );
    // Each place gets a bunch of three, and r is both the tilt in degrees and the measure for
    // offset and size. At r = 30 a gem moves 0.18 sideways and 0.18 down and shrinks from 0.42 to
    // 0.30, so the straight one in the middle is the largest.
    for (const [x, y, c] of [
      [2.9, 1.1, '#5ae8ff'],
      [0.1, 1.3, '#c87aff'],
      [3.9, 0.8, '#ffb84a'],
      [-1.4, 0.9, '#5ae8ff'],
    ] as const)
      for (const r of [0, 30, -34])
        gem(s, [x + r * 0.006, y - Math.abs(r) * 0.006, -1.35], 0.42 - Math.abs(r) * 0.004, c, [180, 0, r]);
    lantern(s, [0.45, 0, 0.95], 0.5);
  },
  /** Clouds before a thunderstorm. */
  storm: (s) => {
    // Three clouds lie low and three hang at 3.7 or higher, which leaves a free band between them.
    for (const [x, y, z, w, c] of [
      [-1.6, 0.1, 0, 1.5, '#7a8ae0'],
      [1.5, 0, 0.2, 1.6, '#8a9af0'],
      [0, -0.3, 0.9, 1.5, '#6a7ad8'],
      [-1.7, 3.7, -0.4, 1.5, '#5a6ac8'],
      [1.5, 3.9, -0.3, 1.7, '#6a7ad8'],
      [0, 4.2, 0.3, 1.4, '#5a6ac8'],
    ] as const)
      puff(s, [x, y, z], w, w * 0.7, { c, to: shadeOf(c, 0.4), edge: 0 }, 6);
  },
  /** Masts, ropes and lamps of the home harbour. */
  masts: (s) => {
    for (const [x, z, h] of [
      [-2.6, -1.5, 4.6],
      [2.5, -1.2, 5],
      [-0.9, -4, 4.2],
      [1.4, -4.4, 4.4],
      [-4.2, -3.4, 4.6],
      [4.4, -3.8, 4.4],
    ] as const) {
      // The mast thins from 0.13 at the foot to 0.07 at the top.
      s.column(
        [
          [x, -1, z],
          [x, h, z],
        ],
        (t) => 0.13 - t * 0.06,
        { c: '#b07a5a', to: '#6a4a5c' },
        3,
        SECTION.fine,
      );
      // The yards hang at fixed shares of the mast's height, with w as half their length: a mast
      // of 5 carries them at 2.25 and 3.6.
      for (const [y, w] of [
        [h * 0.45, 1.3],
        [h * 0.72, 0.95],
      ] as const) {
        s.column(
          [
            [x - w, y, z],
            [x + w, y, z],
          ],
          () => 0.05,
          { c: '#a8704e' },
          2,
        );
        // A rolled sail, modelled upright and laid along the yard. The turn of 90 degrees about z
        // sends its length towards -x, which is why it starts at x + 0.85 w: with w = 1.3 it is
        // 2.21 long and runs from 1.105 to -1.105 around the mast.
        s.put(
          { c: '#ffe8c8', to: '#d89a9a' },
          put(
            rings(10, [
              [w * 0.14, 0],
              [w * 0.12, w * 1.7],
            ]),
            [x + w * 0.85, y + 0.07, z],
            [0, 0, 90],
          ),
          40,
        );
        for (const d of [-1, 1]) lantern(s, [x + d * w * 0.9, y - 0.52, z], 0.42);
      }
      // Two ropes run from just below the masthead down to both sides, slightly forward so that
      // they pass in front of the yards' plane.
      for (const d of [-1, 1])
        s.column(
          [
            [x, h * 0.98, z],
            [x + d * 2.1, -0.6, z + 0.3],
          ],
          () => 0.014,
          { c: '#5a4460' },
          1,
        );
    }
  },
  /** The first of the seven seas: harbour islands. */
  harbour: (s) => {
    island(s, [0, 0, 0], 2.5, '#5fb45c', '#8a74b0');
    island(s, [-3.25, -0.7, -0.9], 1.0, '#5fb45c', '#8a74b0');
    island(s, [3.2, -0.5, 0.5], 1.05, '#5fb45c', '#8a74b0');
    // quay
    s.put(
      { c: '#c8a88a', to: '#907068' },
      put(
        rings(9, [
          [1.6, 0],
          [1.6, 0.12],
          [1.5, 0.15],
        ]),
        [0.2, 0.06, 0.5],
      ),
      20,
    );
    lampTower(s, [-0.85, 0.1, -0.9], 3.3);
    // There are five colours for the six houses of the loop below, so the index wraps and the
    // sixth gets the first colour again.
    const roofs = ['#e0603a', '#3a78d8', '#e8a03a', '#b04a8a', '#3aa88a'];
    for (const [i, [x, z, w, h, t]] of (
      [
        [0.5, -0.7, 0.7, 0.62, 10],
        [1.35, -0.15, 0.62, 0.5, -24],
        [0.05, 0.35, 0.56, 0.42, 20],
        [1.05, 0.85, 0.5, 0.4, -8],
        [-1.55, 0.35, 0.6, 0.5, 34],
        [-0.75, 1.1, 0.5, 0.36, 16],
      ] as const
    ).entries())
      house(s, [x, 0.12, z], [w, h, w * 0.8], '#f4e0c4', roofs[i % 5], t);
    // The small islands lie at -0.7 and -0.5, and what stands on them is placed about 0.05 higher.
    // These heights are written out by hand, so raising an island means raising its house and
    // tower too.
    house(s, [-3.25, -0.64, -0.9], [0.6, 0.5, 0.5], '#f4e0c4', roofs[1], 20);
    lampTower(s, [3.35, -0.45, 0.3], 1.5, '#f4dcd0');
    house(s, [2.9, -0.45, 0.8], [0.46, 0.36, 0.4], '#f4e0c4', roofs[0], -20);
    // crane
    const iron = { c: '#ffb03a', to: '#d8702a', surface: 'metal' } as const;
    s.column(
      [
        [2.0, 0, 1.0],
        [2.0, 1.5, 1.0],
      ],
      () => 0.07,
      iron,
      2,
      SECTION.square,
    );
    // The boom passes through the crane's post: at x = 2.0 it is about 1.46 high and at z = 1.0,
    // just under the post's top at 1.5.
    s.column(
      [
        [1.5, 1.35, 0.85],
        [3.3, 1.75, 1.4],
      ],
      () => 0.06,
      iron,
      2,
      SECTION.square,
    );
    // The rope starts on the boom, which is about 1.71 high at x = 3.1, and ends at 0.9. The crate
    // below it has its foot at 0.56 and a size of 0.34, so its top meets the rope's end.
    s.column(
      [
        [3.1, 1.7, 1.35],
        [3.1, 0.9, 1.35],
      ],
      () => 0.018,
      { c: '#40384a' },
      1,
    );
    crate(s, [3.1, 0.56, 1.35], 0.34);
    // Passing undefined keeps crate's default colour while still giving the turn of 20.
    for (const [x, z] of [
      [1.75, 1.55],
      [1.45, 1.85],
    ] as const)
      crate(s, [x, 0.08, z], 0.3, undefined, 20);
    // trees
    for (const [x, y, z, r] of [
      [-1.9, 0.1, -0.3, 0.36],
      [-1.5, 0.1, 1.25, 0.3],
      [1.9, 0.1, -1.0, 0.4],
      [-3.7, -0.6, -0.5, 0.26],
      [3.75, -0.42, 0.9, 0.22],
      [0.3, 0.1, 1.9, 0.26],
    ] as const) {
      // Trunk and crown both scale with r. The crown begins at 0.7 r and the trunk ends at r, so
      // the trunk's top is hidden in the leaves.
      s.column(
        [
          [x, y, z],
          [x, y + r, z],
        ],
        () => r * 0.14,
        { c: '#8a5a44' },
        1,
      );
      puff(s, [x, y + r * 0.7, z], r * 0.9, r * 1.5, { c: '#5ac86a', to: '#2a7a6a' }, 4);
    }
    // These clouds lie below the islands, between -1.5 and -2.2.
    for (const [x, y, z, w] of [
      [-2.4, -1.5, 1.2, 1.1],
      [2.2, -1.7, 1.4, 1.3],
      [0.2, -2.2, 0.8, 0.9],
      [3.7, -1.6, -0.2, 0.7],
      [-3.5, -1.75, 0, 0.7],
    ] as const)
      puff(s, [x, y, z], w, w * 0.62, { c: '#ffffff', to: '#b0c4f4', edge: 0 }, 6);
  },
  /** The inside of a huge clockwork, half of its wheels stand still. */
  clockwork: (s) => {
    const brass = { c: '#f0b04a', to: '#a8603a', surface: 'metal' } as const;
    const copper = { c: '#d87a4a', to: '#7a3a3c', surface: 'metal' } as const;
    const steel = { c: '#8aa0d0', to: '#44507c', surface: 'metal' } as const;
    for (const [x, y, z, r, n, paint, turn] of [
      [0, 6.6, -7.5, 4.1, 22, copper, 0.1],
      [-5.2, 3.4, -6.2, 2.9, 16, steel, 0.2],
      [5.4, 3.0, -6.4, 3.0, 16, brass, 0.4],
      [-4.3, 8.6, -4.8, 2.3, 14, brass, 0],
      [4.4, 9.4, -4.6, 2.5, 14, steel, 0.1],
      [-3.9, 0.9, -3.2, 1.4, 11, brass, 0.2],
      [4.0, 0.8, -3.0, 1.3, 10, copper, 0.1],
      [-2.6, 12.2, -6, 2.2, 13, steel, 0.3],
      [2.2, 12.8, -6.5, 2.6, 14, copper, 0.2],
    ] as const) {
      gear(s, [x, y, z], r, n, paint, turn, 0.4);
      // Every wheel has an axle that runs 3 back from its centre. Its radius follows the wheel's,
      // about 0.49 for the largest, and it is steel whatever the wheel is made of.
      s.column(
        [
          [x, y, z - 3],
          [x, y, z],
        ],
        () => r * 0.12,
        steel,
        1,
        SECTION.fine,
      );
    }
    // a round platform of brass
    s.put(
      { c: '#7a88b8', to: '#3f4a74', surface: 'metal' },
      rings(32, [
        [3.2, -0.5],
        [3.3, -0.12],
        [3.1, 0],
      ]),
      30,
    );
    for (const [r, h] of [
      [2.9, 0.03],
      [1.7, 0.04],
    ] as const)
      s.put(brass, hoop(40, r, r - 0.14, h), 30);
    // At this height the platform's side is about 3.25 from the centre. The hoop's inner edge at
    // 3.2 sinks into it and the outer one at 3.34 stands out, so the light forms a closed band
    // around it.
    s.put({ c: '#ffd27a', surface: 'glow' }, put(hoop(40, 3.34, 3.2, 0.07), [0, -0.3, 0]), 30);
    for (let i = 0; i < 12; i++) {
      const a = (i / 12) * 6.283;
      // Marks like those on a dial, between the two brass rings. The last argument turns each long
      // side outwards and takes a in radians, unlike the degrees of put. A mark covers radii 2.08
      // to 2.52.
      s.put(
        { c: '#ffe0a0', surface: 'glow' },
        slab([Math.sin(a) * 2.3, 0.01, Math.cos(a) * 2.3], [0.05, 0.02, 0.22], 0.01, 1, a),
      );
    }
    // The pillar starts inside the platform, whose underside is at -0.5, and widens from 1 to 2 on
    // its way down.
    s.column(
      [
        [0, -0.4, 0],
        [0, -8, 0],
      ],
      (t) => 1 + t,
      steel,
      2,
      SECTION.fine,
    );
    for (const d of [1, -1]) {
      s.column(
        [
          [d * 3.6, -6, -2],
          [d * 3.6, 16, -2.6],
        ],
        () => 0.26,
        { c: '#56649a', to: '#2c3560', surface: 'metal' },
        8,
        SECTION.fine,
      );
      for (const y of [1.9, 6, 10])
        s.put(
          brass,
          put(
            rings(12, [
              [0.34, -0.12],
              [0.34, 0.12],
            ]),
            [d * 3.6, y, -2.2],
          ),
          30,
        );
      // The lantern stands about 2.95 from the centre, still on the platform, whose flat top ends
      // at 3.1.
      lantern(s, [d * 2.7, 0, 1.2], 0.55);
    }
  },
};
