/** Sprites for all effects on one sheet of 4 x 4 cells. Effects colour them, so they are white. */
import sharp from 'sharp';
import { SPRITES, type Sprite } from './sprites';

const CELL = 256;
/** Spots looked at for each pixel, in both directions. */
const FINE = 2;

/** How much of the colour is seen at a place between -1 and 1, y counted downwards; and how light it is there. */
type Draw = (x: number, y: number) => number | [alpha: number, light: number];

const { abs, atan2, cos, exp, floor, hypot, max, min, PI, sin, sqrt } = Math;
const clamp = (value: number): number => max(0, min(1, value));
const mix = (a: number, b: number, share: number): number => a + (b - a) * share;
/** 0 before `from`, 1 behind `to`, soft between. */
function step(from: number, to: number, value: number): number {
  const t = clamp((value - from) / (to - from));
  return t * t * (3 - 2 * t);
}
const bell = (distance: number, width: number): number => exp(-((distance / width) ** 2));
/** A bright line in its own light. */
const lit = (distance: number, width: number): number => bell(distance, width) + 0.3 * bell(distance, width * 4);

function chance(x: number, y: number): number {
  const value = sin(x * 127.1 + y * 311.7) * 43758.5453;
  return value - floor(value);
}
function noise(x: number, y: number): number {
  const [column, row] = [floor(x), floor(y)];
  const [u, v] = [step(0, 1, x - column), step(0, 1, y - row)];
  const upper = mix(chance(column, row), chance(column + 1, row), u);
  return mix(upper, mix(chance(column, row + 1), chance(column + 1, row + 1), u), v);
}
const clouds = (x: number, y: number): number =>
  noise(x, y) * 0.55 + noise(x * 2.1, y * 2.1) * 0.3 + noise(x * 4.3, y * 4.3) * 0.15;

type Point = readonly [x: number, y: number];
function toLine(x: number, y: number, [ax, ay]: Point, [bx, by]: Point): number {
  const [dx, dy] = [bx - ax, by - ay];
  const along = clamp(((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy));
  return hypot(x - ax - dx * along, y - ay - dy * along);
}
const toPath = (x: number, y: number, path: readonly Point[]): number =>
  min(...path.slice(1).map((point, i) => toLine(x, y, path[i]!, point)));
const corners = (count: number, radius: number, turn = 0): Point[] =>
  Array.from({ length: count + 1 }, (_, i) => {
    const angle = turn + (i / count) * PI * 2;
    return [sin(angle) * radius, -cos(angle) * radius];
  });

const TRIANGLES = [corners(3, 0.72), corners(3, 0.72, PI)];
const LIGHTNING: readonly (readonly Point[])[] = [
  [
    [0.1, -0.92],
    [-0.16, -0.58],
    [0.14, -0.4],
    [-0.1, -0.06],
    [0.2, 0.14],
    [-0.06, 0.5],
    [0.04, 0.92],
  ],
  [
    [0.14, -0.4],
    [0.38, -0.22],
    [0.46, 0.06],
  ],
  [
    [-0.1, -0.06],
    [-0.36, 0.12],
    [-0.42, 0.4],
  ],
];

/** A streak between two points, thick in its middle and bent sideways. */
function cut(x: number, y: number, [ax, ay]: Point, [bx, by]: Point, width: number, bend: number): number {
  const length = hypot(bx - ax, by - ay);
  const [dx, dy] = [(bx - ax) / length, (by - ay) / length];
  const along = ((x - ax) * dx + (y - ay) * dy) / length;
  if (along <= 0 || along >= 1) return 0;
  const thick = sin(along * PI);
  const aside = abs((x - ax) * -dy + (y - ay) * dx - bend * thick) / (width * thick);
  return 1 - step(0.35, 1, aside) + 0.3 * bell(aside, 2) * thick;
}

const DRAW: Record<Sprite, Draw> = {
  glow(x, y) {
    const r = hypot(x, y);
    return 0.7 * bell(r, 0.42) + 0.5 * bell(r, 0.16);
  },
  /** A twinkle of four points. */
  spark(x, y) {
    const arm = (along: number, aside: number): number =>
      abs(along) < 0.95 ? bell(aside, 0.008 + 0.09 * (1 - abs(along)) ** 2) * (1 - abs(along)) : 0;
    return arm(x, y) + arm(y, x) + 0.5 * bell(hypot(x, y), 0.2);
  },
  smoke(x, y) {
    const puffs = 1 - hypot(x, y) * 1.1 - 0.5 * (clouds(x * 1.9 + 7, y * 1.9 + 3) - 0.4);
    return [step(0, 0.5, puffs), 0.7 + 0.3 * step(0.7, -0.7, y + x * 0.4 + clouds(x * 2.5, y * 2.5) - 0.5)];
  },
  /** A shock wave: sharp where it goes, soft behind. */
  ring(x, y) {
    const r = hypot(x, y);
    const streaks = 0.7 + 0.3 * noise((atan2(y, x) + PI) * 9, 3);
    return (r < 0.86 ? (r / 0.86) ** 9 * streaks : 1 - step(0.86, 0.92, r)) + 0.2 * bell(r - 0.84, 0.06);
  },
  /** The burst of a blow: uneven spikes around a white middle. */
  star(x, y) {
    const r = hypot(x, y);
    const turn = ((atan2(y, x) + PI) / (PI * 2)) * 11;
    const spike = abs((turn % 1) - 0.5) * 2;
    const reach = mix(0.3, 0.6 + 0.36 * chance(floor(turn) % 11, 5), spike ** 2.2);
    return step(reach, reach * 0.55, r) + 0.35 * bell(r, 0.4);
  },
  /** The way of a blade: brightest at its edge, with streaks behind it. */
  slash(x, y) {
    const [cx, cy] = [x + 0.19, y - 0.19];
    const r = hypot(cx, cy) / 0.84;
    const along = ((((atan2(cy, cx) + PI * 2.25) % (PI * 2)) + PI) % (PI * 2)) / (PI * 1.24) - 0.307;
    if (along <= 0 || along >= 1) return 0;
    const thick = 0.62 * sin(along * PI) ** 0.9;
    const behind = (1 - r) / max(0.001, thick);
    if (behind < 0 || behind > 1) return 0.25 * bell(r - 1, 0.05) * sin(along * PI);
    const streaks = 0.7 + 0.3 * noise(r * 22, along * 2);
    return step(0, 0.05, behind) * (1 - behind) ** 1.1 * streaks + bell(behind - 0.08, 0.1);
  },
  bolt: (x, y) =>
    LIGHTNING.reduce((sum, path, i) => max(sum, lit(toPath(x, y, path), i ? 0.022 : 0.04)), 0) *
    step(0.98, 0.8, abs(y)),
  rune(x, y) {
    const r = hypot(x, y);
    const turn = (atan2(y, x) + PI) / (PI * 2);
    const letters = step(0.5, 0.55, noise(turn * 96, 1)) * bell(r - 0.84, 0.035);
    const rings = lit(r - 0.93, 0.014) + lit(r - 0.75, 0.01) + lit(r - 0.34, 0.014) + 0.7 * letters;
    const lines = r < 0.74 ? max(...TRIANGLES.map((path) => lit(toPath(x, y, path), 0.012))) : 0;
    return (rings + lines + 0.12 * bell(r, 0.7)) * step(1, 0.96, r);
  },
  flame(x, y) {
    const height = (0.9 - y) / 1.8;
    if (height <= 0 || height >= 1) return 0;
    const wide = 0.56 * sin(height ** 0.62 * PI) ** 0.7;
    const sway = 0.2 * height * sin(height * 6 + 0.6);
    const torn = (0.25 + 0.9 * height) * (clouds(x * 3.4 + 2, y * 2.4 + 9) - 0.4);
    const inside = 1 - abs(x - sway) / max(0.001, wide) - torn * 1.6;
    return step(0, 0.55, inside) * step(0, 0.12, height) * (1 - 0.35 * height);
  },
  /** A crystal with a light side and a dark one. */
  shard(x, y) {
    const inside = 1 - abs(x) / 0.34 - abs(y + 0.08) / (y < -0.08 ? 0.84 : 0.98);
    return [step(0, 0.06, inside) * 0.95 + 0.25 * bell(hypot(x * 2, y), 0.6), x + y * 0.12 < 0 ? 1 : 0.72];
  },
  plus(x, y) {
    const arm = (along: number, aside: number): number => hypot(max(0, abs(along) - 0.5), max(0, abs(aside) - 0.12));
    const distance = min(arm(x, y), arm(y, x));
    return step(0.14, 0.08, distance) + 0.35 * bell(distance, 0.28);
  },
  /** Two arrows that point upwards. */
  wave(x, y) {
    const arrow = (at: number, width: number): number => lit(y - at - abs(x) * 0.62, width) * step(0.92, 0.5, abs(x));
    return (arrow(-0.62, 0.07) + 0.6 * arrow(-0.16, 0.05) + 0.3 * arrow(0.22, 0.04)) * step(0.98, 0.8, abs(y));
  },
  /** A shaft of light, brighter at its foot. */
  ray(x, y) {
    const streaks = 0.55 + 0.6 * noise(x * 9 + 4, 2);
    const along = step(1, 0.72, y) * step(-1, 0.5, y);
    return (bell(x, 0.34) * streaks + 0.4 * bell(x, 0.1)) * along * step(0.98, 0.6, abs(x));
  },
  /** A shield of hexagons, clearest at its rim. */
  bubble(x, y) {
    const r = hypot(x, y);
    const depth = sqrt(max(0.02, 1 - (r / 0.94) ** 2));
    const [u, v] = [(x / (0.4 + depth)) * 4, (y / (0.4 + depth)) * 4];
    const cells = [0, 1, 2].map((i) => abs(((u * cos((i * PI) / 3) + v * sin((i * PI) / 3) + 40) % 1) - 0.5));
    const web = bell(0.5 - max(...cells), 0.05) * 0.35;
    const light = 0.5 * bell(hypot(x + 0.36, (y + 0.5) * 1.6), 0.16);
    return r < 0.94 ? 0.06 + (r / 0.94) ** 5 * 0.6 + web * (0.25 + r) + light : 0.66 * bell(r - 0.94, 0.02);
  },
  feather(x, y) {
    const along = (y + 0.9) / 1.8;
    if (along <= 0 || along >= 1) return 0;
    const stem = 0.16 * sin(along * 2.2) - 0.08;
    const aside = (x - stem) / (0.3 * sin(along ** 0.7 * PI) + 0.015);
    const barbs = 0.92 + 0.08 * sin((y - abs(x - stem) * 1.2) * 60);
    return [step(1, 0.8, abs(aside)) * barbs, abs(x - stem) < 0.018 ? 0.7 : 1];
  },
  scratch: (x, y) =>
    max(
      cut(x, y, [-0.86, -0.6], [0.62, 0.9], 0.085, 0.1),
      cut(x, y, [-0.6, -0.9], [0.9, 0.62], 0.1, 0.1),
      cut(x, y, [-0.95, -0.12], [0.16, 0.95], 0.06, 0.08),
    ),
};

function paint(pixels: Buffer, draw: Draw, left: number, top: number): void {
  for (let i = 0; i < CELL * CELL; i++) {
    const [column, row] = [i % CELL, floor(i / CELL)];
    let [alpha, light] = [0, 0];
    for (let k = 0; k < FINE * FINE; k++) {
      const x = ((column + ((k % FINE) + 0.5) / FINE) / CELL) * 2 - 1;
      const y = ((row + (floor(k / FINE) + 0.5) / FINE) / CELL) * 2 - 1;
      const drawn = draw(x, y);
      const [seen, shade] = typeof drawn === 'number' ? [drawn, 1] : drawn;
      // neighbours must not shine through
      const own = clamp(seen) * step(1, 0.94, max(abs(x), abs(y)));
      alpha += own / FINE ** 2;
      light += shade / FINE ** 2;
    }
    const at = ((top + row) * CELL * 4 + left + column) * 4;
    pixels.fill(Math.round(clamp(light) * 255), at, at + 3);
    pixels[at + 3] = Math.round(alpha * 255);
  }
}

export function effectAtlas(): Promise<Buffer> {
  const side = CELL * 4;
  const pixels = Buffer.alloc(side * side * 4);
  SPRITES.forEach((sprite, i) => void paint(pixels, DRAW[sprite], (i % 4) * CELL, floor(i / 4) * CELL));
  return sharp(pixels, { raw: { width: side, height: side, channels: 4 } })
    .webp({ quality: 80, alphaQuality: 90, exact: true })
    .toBuffer();
}
