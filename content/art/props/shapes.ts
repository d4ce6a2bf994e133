/** Shapes that many things are made of. */
import type { Paint } from '../figure/figure';
import { move, plate, SECTION } from '../geo/loft';
import type { Tri } from '../geo/mesh';
import type { V3 } from '../geo/solid';
import { type Scenery, shadeOf, slab } from '../maps/scenery';

const TURN = Math.PI * 2;

/** Rings of points one above the other, joined by flat faces: [radius, height], and how uneven they are. */
export function rings(parts: number, profile: [radius: number, y: number][], uneven = 0, random = Math.random): Tri {
  // Points are stored row by row, `parts` to a row, so corner i of a row has index row * parts +
  // i; the faces below rely on it. The profile must run from the bottom up over the outside to the
  // top: the winding then turns the faces outwards, and a reversed list would turn them inwards.
  const pos: number[] = [];
  const idx: number[] = [];
  for (const [radius, y] of profile) {
    for (let i = 0; i < parts; i++) {
      // With `uneven` at 0.16 the radius varies by up to 8 percent either way and the height by up
      // to 0.032 of the radius. Two numbers are drawn for a point even when `uneven` is 0.
      const r = radius * (1 + (random() - 0.5) * uneven);
      const a = (i / parts) * TURN;
      pos.push(Math.sin(a) * r, y + (random() - 0.5) * uneven * radius * 0.4, Math.cos(a) * r);
    }
  }
  for (let row = 0; row < profile.length - 1; row++) {
    for (let i = 0; i < parts; i++) {
      const [a, b] = [row * parts + i, row * parts + ((i + 1) % parts)];
      const [c, d] = [a + parts, b + parts];
      idx.push(a, b, d, a, d, c);
    }
  }
  // Both ends are closed by a fan round a middle point, wound the other way at the bottom so that
  // it looks down.
  for (const [row, up] of [
    [0, false],
    [profile.length - 1, true],
  ] as const) {
    const middle = pos.length / 3;
    pos.push(0, profile[row][1], 0);
    for (let i = 0; i < parts; i++) {
      const [a, b] = [row * parts + i, row * parts + ((i + 1) % parts)];
      idx.push(...(up ? [middle, a, b] : [middle, b, a]));
    }
  }
  return { pos, nor: [], idx };
}

/** A flat ring: outer and inner radius, height. */
export function hoop(parts: number, outer: number, inner: number, h: number): Tri {
  // Four corners to a part, in this order: outer bottom, outer top, inner top, inner bottom.
  const pos: number[] = [];
  const idx: number[] = [];
  for (let i = 0; i < parts; i++) {
    const a = (i / parts) * TURN;
    for (const [r, y] of [
      [outer, 0],
      [outer, h],
      [inner, h],
      [inner, 0],
    ])
      pos.push(Math.sin(a) * r, y, Math.cos(a) * r);
  }
  for (let i = 0; i < parts; i++) {
    const [a, b] = [i * 4, ((i + 1) % parts) * 4];
    // Three strips: outer wall, top and inner wall. The underside is not built, so a hoop should
    // be placed with that side away from view.
    for (let k = 0; k < 3; k++) idx.push(a + k, b + k, b + k + 1, a + k, b + k + 1, a + k + 1);
  }
  return { pos, nor: [], idx };
}

/** Turns by degrees about x, y and z, grows, and moves. */
export function put(t: Tri, at: V3, turn: V3 = [0, 0, 0], size = 1): Tri {
  const [a, b, c] = turn.map((d) => (d / 360) * TURN);
  // The order is x, y, z, then size, then `at`, which is not scaled. The right side of each turn
  // is worked out before either name is written, so both results use the old values. [90, 0, 0]
  // sends (0, 1, 0) to (0, 0, 1): what faced up faces forwards.
  return move(t, (x, y, z) => {
    [y, z] = [y * Math.cos(a) - z * Math.sin(a), y * Math.sin(a) + z * Math.cos(a)];
    [x, z] = [x * Math.cos(b) + z * Math.sin(b), -x * Math.sin(b) + z * Math.cos(b)];
    [x, y] = [x * Math.cos(c) - y * Math.sin(c), x * Math.sin(c) + y * Math.cos(c)];
    return [at[0] + x * size, at[1] + y * size, at[2] + z * size];
  });
}

/** How light the facets of a cut stone are, from its point to its table; neighbours differ, as they do in real ones. */
const CUT: [radius: number, y: number][] = [
  [0.03, -0.62],
  [0.62, 0.02],
  [0.6, 0.1],
  [0.34, 0.34],
];
/**
 * One row for each band between the four rings of CUT, eight tones round it; another ring in CUT
 * needs another row here. The 1.75 and 1.9 are above 1.6 and so take the fixed pale colour in gem,
 * whatever the stone's own.
 */
const TONES = [
  [0.62, 1.15, 0.8, 0.5, 1.35, 0.7, 0.95, 0.55],
  [1.5, 1.2, 1.4, 1.1, 1.5, 1.25, 1.4, 1.15],
  [1.1, 1.75, 0.95, 1.5, 1.2, 1.9, 1, 1.45],
];

/** A cut stone, its table upwards. */
export function gem(s: Scenery, at: V3, size: number, colour = '#2a66e8', turn: V3 = [0, 0, 0]): void {
  // i = 8 falls on i = 0 again after a full turn, so the last facet needs no wrap.
  const corner = (row: number, i: number): V3 => {
    const [r, y] = CUT[row];
    const a = (i / 8) * TURN;
    return [Math.sin(a) * r, y, Math.cos(a) * r];
  };
  // A fan from the first corner: four corners give triangles 0 1 2 and 0 2 3, the table's eight
  // give six triangles. A facet is put on its own because it has its own tone, which makes 25 puts
  // to a gem.
  const facet = (corners: V3[], tone: number): void => {
    const idx = corners.slice(2).flatMap((_, i) => [0, i + 1, i + 2]);
    const c = tone > 1.6 ? '#e8fbff' : shadeOf(colour, tone);
    s.put({ c, surface: 'gem' }, put({ pos: corners.flat(), nor: [], idx }, at, turn, size), 1);
  };
  for (const [row, tones] of TONES.entries())
    for (const [i, tone] of tones.entries())
      facet([corner(row, i), corner(row, i + 1), corner(row + 1, i + 1), corner(row + 1, i)], tone);
  facet(
    Array.from({ length: 8 }, (_, i) => corner(3, i)),
    1.55,
  );
}

/**
 * The coin lies flat with its face up. The profile climbs the outer wall, goes inwards over the
 * rim and down to 0.035, and the cap that rings adds there is the sunken face.
 */
export function coin(s: Scenery, at: V3, size: number, turn: V3 = [0, 0, 0]): void {
  const rim = rings(16, [
    [0.5, -0.06],
    [0.5, 0.06],
    [0.42, 0.06],
    [0.41, 0.035],
  ]);
  s.put({ c: '#ffc23a', to: '#e88a1a', surface: 'metal' }, put(rim, at, turn, size), 30);
  const mark = plate(
    [
      [0, 0.24],
      [0.07, 0.07],
      [0.24, 0],
      [0.07, -0.07],
      [0, -0.24],
      [-0.07, -0.07],
      [-0.24, 0],
      [-0.07, 0.07],
    ],
    0.04,
    0.008,
  );
  s.put({ c: '#fff0a0', surface: 'metal' }, put(put(mark, [0, 0.05, 0], [90, 0, 0]), at, turn, size));
}

/** A heap of coins or stones: half width, height, how many. */
export function heap(
  s: Scenery,
  at: V3,
  wide: number,
  tall: number,
  count: number,
  of: 'coin' | 'gem',
  size = 0.24,
  colour?: string,
): void {
  // Height at a share of the half width: `tall` in the middle, about 0.77 of it at 0.5, 0 at the
  // edge. `far` must not pass 1, where the power of a negative number gives NaN.
  const slope = (far: number): number => tall * (1 - far * far) ** 0.9;
  // The mound lies size * 0.1 under the slope that the pieces follow, and fills the gaps between
  // them. Its shares run inwards so that the heights rise, as rings needs.
  s.put(
    of === 'coin' ? { c: '#d88a1e', to: '#8a4a1a' } : { c: shadeOf(colour ?? '#2a66e8', 0.6), surface: 'gem' },
    put(
      rings(
        16,
        [0.97, 0.85, 0.7, 0.5, 0.25].map((far): [number, number] => [wide * far, slope(far) - size * 0.1]),
      ),
      at,
    ),
    60,
  );
  for (let i = 0; i < count; i++) {
    // evenly all over, in a spiral, so that no bare spot stays
    const far = Math.sqrt((i + 0.5) / count);
    // Steps of about 137.5 degrees. With the square root above, equal numbers of pieces cover
    // equal areas: of 100, the first 25 lie within half the width.
    const a = i * 2.39996 + s.random() * 0.3;
    const place: V3 = [
      at[0] + Math.sin(a) * far * wide,
      at[1] + slope(far) + size * 0.04,
      at[2] + Math.cos(a) * far * wide,
    ];
    // leaning down the slope, some standing on edge
    const steep = Math.min(50, (far * tall * 62) / wide) + (s.random() - 0.4) * 34;
    // Turning about x by the cosine and about z by minus the sine tips the piece outwards, away
    // from the middle. The spin between them is used for gems; coins pass 0 instead.
    const tilt: V3 = [Math.cos(a) * steep, s.random() * 360, -Math.sin(a) * steep];
    if (of === 'coin') coin(s, place, size, [tilt[0], 0, tilt[2]]);
    else gem(s, [place[0], place[1] + size * 0.2, place[2]], size * (0.75 + s.random() * 0.6), colour, tilt);
  }
}

/** A wheel with teeth, upright; its face looks forward. */
export function gear(s: Scenery, at: V3, r: number, teeth: number, paint: Paint, turn = 0, thick = 0.24): void {
  const outline: [number, number][] = [];
  for (let i = 0; i < teeth; i++) {
    for (const [share, far] of [
      [0, 0.84],
      [0.16, 1],
      [0.46, 1],
      [0.62, 0.84],
    ]) {
      // Here `turn` is in radians, unlike the degrees of put. Four corners make a tooth: with ten
      // teeth one takes 36 degrees, and its tip, from 0.16 to 0.46, spans nearly 11 of them.
      const a = ((i + share) / teeth) * TURN + turn;
      outline.push([Math.sin(a) * r * far, Math.cos(a) * r * far]);
    }
  }
  s.put(
    paint,
    move(plate(outline, thick, 0.03 * r), (x, y, z) => [at[0] + x, at[1] + y, at[2] + z]),
  );
  // spokes seen as dark hollows, a hub in the middle
  const dark = { c: shadeOf(paint.c, 0.3) };
  for (let i = 0; i < 5; i++) {
    const hollow: [number, number][] = [];
    const [from, to] = [(i + 0.12) / 5, (i + 0.88) / 5];
    for (let k = 0; k <= 6; k++) {
      const a = (from + ((to - from) * k) / 6) * TURN + turn;
      hollow.push([Math.sin(a) * r * 0.7, Math.cos(a) * r * 0.7]);
    }
    // The inner arc goes back the other way, so that the outline closes without crossing itself.
    for (let k = 6; k >= 0; k--) {
      const a = (from + ((to - from) * k) / 6) * TURN + turn;
      hollow.push([Math.sin(a) * r * 0.34, Math.cos(a) * r * 0.34]);
    }
    s.put(
      dark,
      move(plate(hollow, 0.02, 0.004), (x, y, z) => [at[0] + x, at[1] + y, at[2] + z + thick / 2]),
    );
  }
  // a raised ring with bolts
  const ridge = (outer: number, inner: number): Tri =>
    put(hoop(36, outer, inner, thick * 0.16), [at[0], at[1], at[2] + thick / 2], [90, 0, 0]);
  s.put({ ...paint, c: shadeOf(paint.c, 1.25) }, ridge(r * 0.8, r * 0.745), 30);
  s.put({ ...paint, c: shadeOf(paint.c, 1.25) }, ridge(r * 0.33, r * 0.29), 30);
  for (let i = 0; i < 10; i++) {
    const a = ((i + 0.5) / 10) * TURN + turn;
    const bolt = put(
      rings(6, [
        [r * 0.035, 0],
        [r * 0.025, r * 0.03],
      ]),
      [at[0] + Math.sin(a) * r * 0.715, at[1] + Math.cos(a) * r * 0.715, at[2] + thick / 2],
      [90, 0, 0],
    );
    s.put({ ...paint, c: shadeOf(paint.c, 1.35) }, bolt, 20);
  }
  const hub = put(
    rings(12, [
      [r * 0.22, 0],
      [r * 0.2, thick * 0.4],
      [r * 0.1, thick * 0.5],
    ]),
    [at[0], at[1], at[2] + thick / 2],
    [90, 0, 0],
  );
  s.put({ ...paint, c: shadeOf(paint.c, 1.2) }, hub, 30);
}

/** Ground that floats: grass or sand above, rock below. `r` is its half width. */
export function island(s: Scenery, at: V3, r: number, top = '#7ac86a', rock = '#8a6a8c'): void {
  const uneven = 0.16;
  // The rock ends at -0.03 r and the turf starts at -0.1 r, so they overlap and hide the seam. The
  // flat middle lies about 0.045 r above `at`; what stands on an island needs a height near that.
  s.put(
    { c: shadeOf(rock, 1.1), to: shadeOf(rock, 0.45) },
    put(
      rings(
        13,
        [
          [r * 0.1, -r * 1.15],
          [r * 0.4, -r * 0.74],
          [r * 0.66, -r * 0.46],
          [r * 0.95, -r * 0.14],
          [r * 0.98, -r * 0.03],
        ],
        uneven,
        s.random,
      ),
      at,
    ),
    8,
  );
  s.put(
    { c: shadeOf(top, 1.12), to: shadeOf(top, 0.72) },
    put(
      rings(
        18,
        [
          [r * 0.98, -r * 0.1],
          [r * 1.03, -r * 0.02],
          [r * 0.93, r * 0.03],
          [r * 0.5, r * 0.045],
        ],
        0.05,
        s.random,
      ),
      at,
    ),
    40,
  );
  // turf that hangs over the edge, and stones
  for (let i = 0; i < 22; i++) {
    const a = (i / 22) * TURN + s.random() * 0.2;
    const drop = r * (0.05 + s.random() * 0.09);
    const blob = rings(
      6,
      [
        [r * 0.09, -drop],
        [r * 0.13, -drop * 0.4],
        [r * 0.12, r * 0.01],
      ],
      0.2,
      s.random,
    );
    s.put(
      { c: shadeOf(top, 0.95), to: shadeOf(top, 0.6) },
      put(blob, [at[0] + Math.sin(a) * r * 0.95, at[1], at[2] + Math.cos(a) * r * 0.95]),
      40,
    );
  }
  for (let i = 0; i < 10; i++) {
    const [a, far, size] = [s.random() * TURN, r * (0.72 + s.random() * 0.2), r * (0.03 + s.random() * 0.04)];
    const stone = rings(
      6,
      [
        [size, 0],
        [size * 0.9, size * 0.7],
        [size * 0.4, size],
      ],
      0.3,
      s.random,
    );
    s.put(
      { c: '#d8d0e4', to: '#9488b0' },
      put(stone, [at[0] + Math.sin(a) * far, at[1] + r * 0.03, at[2] + Math.cos(a) * far]),
      8,
    );
  }
  for (let i = 0; i < 26; i++) {
    // Flowers keep between 0.55 and 0.93 of the radius, which leaves the middle free. Their number
    // is fixed, so a larger island gets larger flowers, not more.
    const [a, far] = [s.random() * TURN, r * (0.55 + s.random() * 0.38)];
    const flower = rings(5, [
      [r * 0.012, 0],
      [r * 0.02, r * 0.025],
    ]);
    s.put(
      { c: ['#ffffff', '#ffb0d0', '#fff08a'][i % 3] },
      put(flower, [at[0] + Math.sin(a) * far, at[1] + r * 0.035, at[2] + Math.cos(a) * far]),
      40,
    );
  }
}

/** A heap of soft balls: a cloud, the crown of a tree, smoke. */
export function puff(s: Scenery, at: V3, wide: number, tall: number, paint: Paint, balls = 7): void {
  s.solid(
    paint,
    (body) => {
      for (let i = 0; i < balls; i++) {
        // x goes from near -1 to near 1, and 1 - x * x lets the middle balls grow largest. Centres
        // lie 0.7 r above `at`, so the undersides dip 0.3 r below it.
        const x = ((i + 0.5) / balls - 0.5) * 2;
        const r = tall * (0.2 + (1 - x * x) * 0.26 + s.random() * 0.14);
        body.ball([at[0] + x * wide * 0.86, at[1] + r * 0.7, at[2] + (s.random() - 0.5) * tall * 0.5], r, 'root');
        if (i % 2) body.ball([at[0] + x * wide * 0.5, at[1] + tall * (0.5 + s.random() * 0.2), at[2]], r * 0.8, 'root');
      }
    },
    tall * 0.05,
    tall * 0.05,
  );
}

/** One of the Long Lamps: a tower with a light; `tall` in metres. */
export function lampTower(s: Scenery, at: V3, tall: number, colour = '#e8ecf8', lit = true): void {
  const [x, y, z] = at;
  const w = tall * 0.12;
  // Shares of the height, 0 at the foot and 1 at the top. Since `w` also comes from `tall`, the
  // tower keeps its proportions whatever its size. The shaft starts at 0.05, inside the foot that
  // ends at 0.07, so no gap opens.
  const line = (from: number, to: number): V3[] => [
    [x, y + tall * from, z],
    [x, y + tall * to, z],
  ];
  s.column(line(0, 0.07), (t) => w * (1.75 - t * 0.35), { c: shadeOf(colour, 0.7) }, 2, SECTION.fine);
  s.column(line(0.05, 0.68), (t) => w * (1.2 - t * 0.5), { c: colour, to: shadeOf(colour, 0.66) }, 8, SECTION.fine);
  for (const [from, c] of [
    [0.2, '#3f6ad0'],
    [0.42, '#3f6ad0'],
  ] as const)
    s.column(line(from, from + 0.07), () => w * (1.215 - from * 0.75), { c }, 1, SECTION.fine);
  s.column(line(0.67, 0.7), () => w * 1.15, { c: '#ffc85a', surface: 'metal' }, 1, SECTION.fine);
  s.column(
    line(0.7, 0.82),
    () => w * 0.52,
    { c: lit ? '#fff0b8' : '#4a5680', surface: lit ? 'glow' : 'matte' },
    1,
    SECTION.fine,
  );
  for (let i = 0; i < 6; i++) {
    const [dx, dz] = [Math.sin((i / 6) * TURN) * w * 0.68, Math.cos((i / 6) * TURN) * w * 0.68];
    s.column(
      line(0.7, 0.82).map(([a, b, c]): V3 => [a + dx, b, c + dz]),
      () => w * 0.07,
      { c: '#ffc85a', surface: 'metal' },
      1,
      SECTION.hexa,
    );
  }
  s.column(line(0.82, 0.95), (t) => w * (0.98 - t * 0.9), { c: '#4a78e0', to: '#2f4fa8' }, 4, SECTION.fine);
  s.column(line(0.95, 1), () => w * 0.08, { c: '#ffc85a', surface: 'metal' }, 1, SECTION.hexa);
  for (const [up, a] of [
    [0.14, 0.5],
    [0.34, -0.2],
    [0.56, 0.3],
  ])
    s.put(
      { c: '#ffe08a', surface: 'glow' },
      slab(
        [x + Math.sin(a) * w * (1.16 - up * 0.72), y + tall * up, z + Math.cos(a) * w * (1.16 - up * 0.72)],
        [w * 0.13, w * 0.2, w * 0.05],
        w * 0.04,
        1,
        a,
      ),
    );
}

/** A house of the harbour: walls, a roof, a lit window and a door. */
export function house(s: Scenery, at: V3, [w, h, d]: V3, wall: string, roof: string, turn = 0): void {
  // Parts are built facing +z with their foot at 0, then turned together about y, in degrees. slab
  // takes half sizes, hence the halves below.
  const place = (t: Tri): Tri => put(t, at, [0, turn, 0]);
  s.put({ c: wall, to: shadeOf(wall, 0.66) }, place(slab([0, h / 2, 0], [w / 2, h / 2, d / 2], 0.03)));
  s.shadow([at[0], at[1] + h / 2, at[2]], [w / 2, h / 2, d / 2]);
  // The eaves reach 0.14 w past the walls, and a lip of 0.06 h comes down over their top. The
  // ridge ends at 1.62 h; the chimney goes from 1.2 h to 1.64 h, so it starts inside the roof and
  // just clears the ridge.
  const gable = plate(
    [
      [-w * 0.64, 0],
      [0, h * 0.62],
      [w * 0.64, 0],
      [w * 0.5, -h * 0.06],
      [-w * 0.5, -h * 0.06],
    ],
    d * 1.24,
    0.02,
  );
  s.put({ c: shadeOf(roof, 1.1), to: shadeOf(roof, 0.74) }, place(put(gable, [0, h, 0])), 20);
  s.put(
    { c: '#b8a0b0', to: '#8a6a88' },
    place(slab([w * 0.3, h * 1.42, -d * 0.2], [w * 0.07, h * 0.22, w * 0.07], 0.01)),
  );
  s.put({ c: shadeOf(roof, 0.62) }, place(slab([0, 0.02, 0], [w / 2 + 0.02, 0.03, d / 2 + 0.02], 0.01)));
  const glow: Paint = { c: '#ffdc7a', surface: 'glow' };
  // Centred on the front wall's face, so half of the pane's 0.024 depth stands out.
  s.put(glow, place(slab([-w * 0.22, h * 0.6, d / 2], [w * 0.1, h * 0.13, 0.012], 0.004)));
  s.put(glow, place(slab([w * 0.22, h * 0.6, d / 2], [w * 0.1, h * 0.13, 0.012], 0.004)));
  s.put({ c: shadeOf(roof, 0.5) }, place(slab([0, h * 0.2, d / 2], [w * 0.11, h * 0.2, 0.02], 0.006)));
}
