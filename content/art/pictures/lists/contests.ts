/** Matches, their players and results, and the red packets of a guild. */
import { type Scenery, slab } from '../../maps/scenery';
import { BADGES, badge } from '../../props/emblems';
import { flag } from '../../props/features';
import { coin, lampTower, put, rings } from '../../props/shapes';
import { armoury } from '../../props/ship';
import { copy, thing, word } from '../kinds';
import type { Photo, Pictures } from '../Picture';

/**
 * Shared by both player grounds, as the second is a mirrored copy of the first and should keep its
 * proportions.
 */
const PLAYER: [number, number] = [344, 546];
const GOLD = { c: '#ffc84a', to: '#d8802a', surface: 'metal' } as const;
const RED = { c: '#c8202e', to: '#8a1426' } as const;

/** A red packet, upright, a golden tower on its flap. */
function packet(s: Scenery): void {
  // A slab takes its middle and its half sizes, so the body stands from 0 to 2.8 with its front at
  // z 0.05. The parts below are stacked forward from there.
  s.put(RED, slab([0, 1.4, 0], [1.05, 1.4, 0.05], 0.03, 3));
  // Four sides turn the ring into a square plate. The turn of 90 about x stands it upright, its
  // thickness pointing to the viewer. Its middle lies on the packet's top edge, so the lower half
  // covers the front as a flap.
  s.put(
    { c: '#e0303a', to: '#a81c2c' },
    put(
      rings(4, [
        [1.5, 0],
        [1.46, 0.03],
      ]),
      [0, 2.8, 0.05],
      [90, 0, 0],
    ),
    20,
  );
  // Begins at z 0.08, where the flap ends (0.05 + 0.03). Set further back, the seal would sink
  // into it.
  s.put(
    GOLD,
    put(
      rings(30, [
        [0.36, 0],
        [0.33, 0.07],
      ]),
      [0, 1.9, 0.08],
      [90, 0, 0],
    ),
    30,
  );
  // Stands at z 0.18, just clear of the seal's front at 0.15 (0.08 + 0.07).
  lampTower(s, [0, 1.68, 0.18], 0.46, '#ffd86a');
}
/**
 * Both outcomes share badge, size and camera, so the two pictures line up when one takes the
 * other's place. The flag picks the colours and laurels, and a loss also gets a tilt and its own
 * grade.
 */
const result = (won: boolean): Photo =>
  thing(
    [240, 130],
    [
      {
        who: (s) => {
          const metal = won ? '#ffc03a' : '#7a90b8';
          // The preset is spread first so that the fields after it win; put last, it would undo
          // the colours chosen here.
          badge(s, { ...BADGES.badge4, metal, field: won ? '#c03a5a' : '#3a4a70', wings: 7, laurels: won, star: true });
        },
        lean: won ? undefined : [0, -8],
      },
    ],
    {
      camera: { from: [0, 1.35, 7], look: [0, 1.05, 0], fov: 32 },
      finish: won ? {} : { grade: [0.5, 1.1, 0.85] },
    },
  );

/**
 * Where an entry copies another, the path after module/ has to match the source's key: the second
 * player ground follows Champion/bg0.png, and renaming that key means changing both places.
 */
export default {
  'Champion/title.png': word([420, 80], '竞技决赛', { lined: true }),
  'Champion/bg0.png': {
    size: PLAYER,
    mood: 'night',
    quality: 58,
    fog: [10, 26],
    actors: [{ who: armoury, at: [0.9, -0.6, 0], size: 2.1 }],
    lamps: [{ at: [0, 4.4, 1.4], colour: '#6aa8ff', reach: 5, strength: 1 }],
    camera: { from: [0, 2.4, 8], look: [0, 2.4, 0], fov: 34 },
    finish: { blur: 0.003, edge: '#8ac8ff', grade: [1, 1, 0.8] },
  },
  'Champion/bg1.png': copy(PLAYER, 'module/Champion/bg0.png', {
    tint: ['#240a16', '#7a1c30', '#f05a4a', '#ffe0c8'],
    mirror: true,
  }),
  'FightResult/suc.png': result(true),
  'FightResult/fail.png': result(false),
  'AllianceParty/title.png': word([380, 110], '见者有份', { lined: true }),
  'AllianceParty/giveBg.png': {
    size: [420, 560],
    mood: 'hearth',
    quality: 62,
    actors: [packet],
    light: [0, 0.5, 1],
    lamps: [{ at: [0, 2.2, 1.2], colour: '#ffc06a', reach: 2.4, strength: 0.5 }],
    camera: { from: [0, 1.4, 9], look: [0, 1.4, 0], fov: 17 },
    finish: { edge: '#ffc86a', grade: [1.1, 1.05] },
  },
  // light and coins rise out of it
  'AllianceParty/detailBg.png': {
    size: [580, 250],
    mood: 'hearth',
    quality: 62,
    paint: (p) =>
      p.sky([
        [0, '#c8202e'],
        [1, '#8a1426'],
      ]),
    actors: [
      (s) => {
        s.put({ c: '#a81828', to: '#6a0f20' }, slab([0, 0, 0.6], [4, 0.5, 0.05], 0.03));
        s.put(GOLD, slab([0, 0.5, 0.62], [4, 0.03, 0.06], 0.01));
        // Each row is x, height and turn. The coins keep at least 1.7 away from the middle on
        // either side, which leaves the centre to the halo.
        for (const [x, y, t] of [
          [-2.3, 1.3, 30],
          [-1.7, 0.9, -20],
          [1.8, 1.2, 50],
          [2.4, 0.86, 10],
          [-2.8, 0.84, 70],
          [2.9, 1.5, -40],
        ])
          coin(s, [x, y, 0.3], 0.36, [60, t, 0]);
      },
    ],
    camera: { from: [0, 1, 8], look: [0, 1, 0], fov: 17 },
    finish: { halo: [{ at: [0.5, 0.86], colour: '#ffd88a', size: 0.3, strength: 0.7 }], grade: [1.1, 1.05] },
  },
  // a podium in the arena
  'LimitActivitie/targetRankBg.png': {
    size: [634, 314],
    mood: 'arena',
    quality: 66,
    ground: 'arena',
    paint: (p) =>
      p
        .sky([
          [0, '#1c1040'],
          [1, '#c8608a'],
        ])
        .stars(50, 0.5),
    actors: [
      (s) => {
        // Each row is x and height, the tallest block in the middle. Half the height serves as
        // both middle and half size, so a block of 0.7 stands from 0 to 0.7. Blocks 1.4 apart and
        // 1.36 wide leave a gap of 0.04, which the gold edges, 1.4 wide, close exactly.
        for (const [x, h] of [
          [-1.4, 0.4],
          [0, 0.7],
          [1.4, 0.26],
        ]) {
          s.put({ c: '#9a90c8', to: '#5a5098' }, slab([x, h / 2, 0], [0.68, h / 2, 0.6], 0.05));
          s.put(GOLD, slab([x, h, 0.56], [0.7, 0.04, 0.06], 0.015));
        }
        // The const assertion keeps each pair a number and a colour; without it both would widen
        // to a union and fail as arguments. The flags stand at z -0.9, behind the blocks, whose
        // backs are at -0.6.
        for (const [x, c] of [
          [-3, '#3a78e8'],
          [-2.35, '#e8a03a'],
          [1.9, '#3ab08a'],
          [2.7, '#e84a3a'],
        ] as const)
          flag(s, [x, 0, -0.9], 2.2, c, 0.6);
      },
    ],
    lamps: [{ at: [0, 2, 1], reach: 3.4, strength: 0.9 }],
    camera: { from: [0, 1.4, 8], look: [0, 1.15, 0], fov: 23 },
  },
  // the blackboard of the lecture room
  'Training/zhiyinBg.png': {
    size: [616, 904],
    mood: 'night',
    quality: 58,
    fog: [20, 40],
    light: [0, 0.4, 1],
    actors: [
      (s) => {
        s.put({ c: '#24483f', to: '#1c3a38' }, slab([0, 2, 0], [1.38, 2.04, 0.03], 0.01, 3));
        const wood = { c: '#c88a5a', to: '#8a5444' } as const;
        // Each pass lays one post and one rail: -1 gives the left post and the lower rail, 1 the
        // right post and the upper. They overlap the board's rim, the posts covering x from 1.34
        // to 1.46 where the board ends at 1.38.
        for (const d of [-1, 1]) {
          s.put(wood, slab([d * 1.4, 2, 0.06], [0.06, 2.1, 0.07], 0.03));
          s.put(wood, slab([0, 2 + d * 2.06, 0.06], [1.46, 0.06, 0.07], 0.03));
        }
        // The ledge's top is at 0.05 (0.02 + 0.03), and what lies on it is placed by that height.
        // Moving the ledge means moving the chalks and the block beside them.
        s.put(wood, slab([0, 0.02, 0.2], [1.3, 0.03, 0.12], 0.015));
        for (const [x, c] of [
          [-0.9, '#ffffff'],
          [-0.7, '#ffd86a'],
          [-0.5, '#8ac8ff'],
        ] as const)
          s.put({ c }, slab([x, 0.075, 0.24], [0.075, 0.02, 0.02], 0.01));
        s.put({ c: '#f0c86a', to: '#c8984a' }, slab([0.8, 0.1, 0.22], [0.17, 0.05, 0.08], 0.02));
      },
    ],
    camera: { from: [0, 2, 12], look: [0, 2, 0], fov: 20.2 },
    finish: { grade: [1, 1], corners: 0.3 },
  },
} satisfies Pictures;
