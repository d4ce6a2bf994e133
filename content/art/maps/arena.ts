/*
 * Builds a hall from simple shapes, putting each into the scenery with its colour and surface.
 * Everything shares one frame: x runs across the way, y up and z along it, with the middle at 0.
 * The floor and its star come first; then one loop, with d as 1 and -1, sets up both sides,
 * drawing the crowd afresh for each.
 */
import { move, plate, SECTION } from '../geo/loft';
import { type Scenery, shadeOf, slab, TILE } from './scenery';

const CROWD = ['#e86a5a', '#5ab0f0', '#f0c04a', '#8ad070', '#c88af0', '#f0f0f8'];

/** The great arena at night: inlaid floor, full ranks and banners. */
export function arena(s: Scenery): void {
  const { length: L, width: W } = TILE;
  const size = 2;
  for (let z = 0; z < L / size; z++) {
    for (let x = -2; x <= 2; x++) {
      // Left of the middle the remainder can be -1, which is still truthy, so the chequer runs on
      // unbroken.
      const tone = (x + z) % 2 ? '#5b4f7c' : '#675a8a';
      const centre = [x * size, -0.1, (z + 0.5) * size - L / 2] as const;
      s.put(
        { c: shadeOf(tone, 0.95 + s.random() * 0.1) },
        slab([...centre], [size / 2 - 0.015, 0.1, size / 2 - 0.015], 0.04, 3),
      );
    }
  }
  // a golden star in the middle
  for (let i = 0; i < 8; i++) {
    const a = (i / 8) * Math.PI * 2;
    const long = i % 2 ? 1.1 : 1.9;
    const ray: [number, number][] = [
      [0, 0],
      [0.2, 0.42],
      [0, long],
      [-0.2, 0.42],
    ];
    // Turns the ray about the centre in steps of 45 degrees: i = 2 takes the tip from (0, 1.9) to
    // (-1.9, 0).
    const turned = ray.map(([x, y]): [number, number] => [
      x * Math.cos(a) - y * Math.sin(a),
      x * Math.sin(a) + y * Math.cos(a),
    ]);
    s.put(
      { c: i % 2 ? '#b88a4a' : '#e8bc62' },
      move(plate(turned, 0.012, 0.002), (x, y, z) => [x, 0.008 + z, y]),
    );
  }
  for (const d of [1, -1]) {
    s.put({ c: '#e8bc62', surface: 'metal' }, slab([d * 4.55, 0.01, 0], [0.06, 0.02, L / 2], 0.01));
    s.block([d * 5.35, 0.32, 0], [0.22, 0.34, L / 2], { c: '#8a78b4', to: '#4a3f6a' }, 0.06);
    s.put({ c: '#ffc85a', surface: 'glow' }, slab([d * 5.12, 0.46, 0], [0.02, 0.035, L / 2], 0.008));
    for (let row = 0; row < 3; row++) {
      const x = d * (6 + row * 0.72);
      const y = 0.35 + row * 0.45;
      s.put({ c: shadeOf('#54487a', 1 - row * 0.12), to: '#2c2448' }, slab([x, y - 0.35, 0], [0.36, 0.4, L / 2], 0.04));
      for (let i = 0; i < 13; i++) {
        if (s.random() < 0.16) continue;
        // The jitter keeps each figure within the middle 40 percent of its slot, so neighbours
        // stay at least 0.6 of a slot apart.
        const z = -L / 2 + (i + 0.3 + s.random() * 0.4) * (L / 13);
        const coat = CROWD[Math.floor(s.random() * CROWD.length)];
        const up = s.random() * 0.12;
        s.put({ c: shadeOf(coat, 0.72), to: shadeOf(coat, 0.4) }, slab([x, y + 0.22 + up, z], [0.12, 0.2, 0.16], 0.06));
        s.put({ c: shadeOf('#e8b890', 0.6 + s.random() * 0.3) }, slab([x, y + 0.54 + up, z], [0.1, 0.1, 0.1], 0.05));
      }
    }
    for (const [z, cloth] of [
      [-3, '#d8453a'],
      [3, '#2f7ad0'],
    ] as const) {
      const x = d * 5.36;
      s.column(
        [
          [x, 0.6, z],
          [x, 3.5, z],
        ],
        () => 0.06,
        { c: '#e8bc62', surface: 'metal' },
        1,
        SECTION.hexa,
      );
      s.put({ c: '#ffe9a0', surface: 'glow' }, slab([x, 3.6, z], [0.11, 0.11, 0.11], 0.05));
      const flag: [number, number][] = [
        [-0.42, 0],
        [0.42, 0],
        [0.42, -1.5],
        [0, -1.2],
        [-0.42, -1.5],
      ];
      // Turns the plate to face the floor: its width runs along z and its thickness towards the
      // middle on either side. The offset of 0.09 clears the pole, whose radius is 0.06.
      s.put(
        { c: cloth, to: shadeOf(cloth, 0.6) },
        move(plate(flag, 0.03, 0.006), (px, py, pz) => [x - d * (0.09 + pz), 3.3 + py, z + px]),
      );
      const sign: [number, number][] = [
        [0, 0.2],
        [0.14, 0],
        [0, -0.2],
        [-0.14, 0],
      ];
      // Lies 0.01 further in than the cloth, so the sign is not buried in it.
      s.put(
        { c: '#ffe08a', surface: 'glow' },
        move(plate(sign, 0.036, 0.006), (px, py, pz) => [x - d * (0.1 + pz), 2.75 + py, z + px]),
      );
    }
  }
  s.put({ c: '#2c2448' }, slab([0, -0.24, 0], [W / 2 + 1, 0.06, L / 2], 0.001));
}
