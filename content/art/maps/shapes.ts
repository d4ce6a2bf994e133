/** Silhouettes for painted distances. They stand on the line y = 60, about a hundred high; flying ones have their middle at 0. */
import type { Painting } from './Painting';

/**
 * Joins copies of a fragment at equal angles in degrees. With a count of 10 they stand at 0, 36
 * and so on to 324; 360 is left out, as it would double the first.
 */
const round = (count: number, each: (turn: number) => string): string =>
  Array.from({ length: count }, (_, i) => each((i / count) * 360)).join('');

/**
 * Parts without a fill take the colour of the group they are put in, while parts with their own
 * fill, such as the door of isle, keep it in any colour. The evenodd rule is what leaves the holes
 * in wheel and hall open.
 */
export const SHAPES = {
  boulder: '<path d="M-60 0 L-48 -38 L-10 -56 L34 -46 L62 -8 L40 30 L-6 42 L-44 28 Z"/>',
  wheel: `<path fill-rule="evenodd" d="M0 -52 a52 52 0 1 0 .1 0 Z M0 -24 a24 24 0 1 1 -.1 0 Z"/>${round(10, (turn) => `<rect x="-9" y="-66" width="18" height="22" transform="rotate(${turn})"/>`)}`,
  ship: '<path d="M-96 20 Q0 46 104 12 L76 60 H-70 Z M-4 24 V-130 H4 V24 Z M8 -122 Q84 -70 8 -4 Z M-8 -104 Q-64 -60 -8 -4 Z"/>',
  shard:
    '<path d="M-24 60 L-38 -30 L-8 -110 L20 -40 L30 60 Z M24 60 L34 0 L54 -46 L70 4 L62 60 Z M-66 60 L-58 10 L-40 -14 L-30 60 Z"/>',
  tent: '<path d="M-74 60 Q-62 4 0 -34 Q62 4 74 60 Z M-2 -34 V-66 L26 -56 L2 -46 Z"/>',
  wave: '<path d="M-150 60 Q-120 -50 0 -86 Q60 -100 96 -60 Q40 -74 24 -34 Q14 16 110 60 Z"/>',
  whale:
    '<path d="M-150 0 Q-80 -64 40 -50 Q112 -36 146 -6 L196 -40 L186 8 L206 40 L146 12 Q60 50 -60 38 Q-130 30 -150 0 Z M-30 36 L-6 78 L24 34 Z"/>',
  tree: '<path d="M-8 60 Q-2 0 -6 -40 H8 Q4 0 12 60 Z"/><ellipse cy="-62" rx="58" ry="42"/><ellipse cx="-44" cy="-38" rx="36" ry="26"/><ellipse cx="46" cy="-40" rx="38" ry="26"/>',
  hall: '<path fill-rule="evenodd" d="M-56 60 V-90 L0 -124 L56 -90 V60 Z M-34 60 V-40 Q0 -84 34 -40 V60 Z"/>',
  seat: '<path d="M-34 60 V4 H-24 V-70 Q0 -104 24 -70 V4 H34 V60 H22 V26 H-22 V60 Z"/>',
  letter:
    '<path d="M-44 -28 H44 V28 H-44 Z"/><path d="M-44 -28 L0 8 L44 -28" fill="none" stroke="#8a6a5a" stroke-width="5"/>',
  clock:
    '<circle r="58"/><circle r="46" fill="#fff0c0" opacity=".55"/><path d="M-4 4 V-36 H4 V0 H28 V8 H-4 Z" fill="#3c2c34"/>',
  isle: '<path d="M-90 0 H92 L60 34 L30 44 L8 88 L-12 50 L-50 36 Z"/><path d="M-34 0 V-44 H34 V0 Z M-58 -42 Q-30 -52 0 -78 Q30 -52 58 -42 L44 -38 H-44 Z"/><rect x="-8" y="-28" width="16" height="28" fill="#ffd08a"/>',
  gate: '<path d="M-96 -100 Q0 -78 96 -100 L92 -80 Q0 -62 -92 -80 Z M-72 -84 h16 V60 h-16 Z M56 -84 h16 V60 h-16 Z M-70 -52 h140 v12 h-140 Z"/>',
  moon: '<path d="M-14 -44 A44 44 0 1 0 30 32 A36 36 0 1 1 -14 -44 Z"/>',
};

interface Where {
  count: number;
  /** Heights between which they are. */
  from: number;
  /**
   * The two are y values in the painting, which grow downwards; from itself can occur, to is never
   * quite reached.
   */
  to: number;
  size: number;
}

/** Lays a shape out along the whole width, each a little larger or smaller and some of them turned round. */
export function scatter(p: Painting, shape: string, colour: string, { count, from, to, size }: Where): void {
  for (let i = 0; i < count; i++) {
    // Each copy keeps to the middle 60 % of its own slot, so the row looks loose without leaving
    // big holes. With 4 copies on a width of 2048, the first lies between about 102 and 410.
    const x = ((i + 0.2 + p.random() * 0.6) / count) * p.width;
    const y = from + p.random() * (to - from);
    // Ranges from 0.7 to 1.3 times the given size.
    const scale = size * (0.7 + p.random() * 0.6);
    const turned = p.random() < 0.5 ? -1 : 1;
    // Scaling happens before the shift, so y is where the shape's own zero line lands, not its
    // foot. A shape standing on 60, drawn at y 400 with scale 0.5, has its foot at 430. The sign
    // goes to the x scale alone, which mirrors the shape without turning it upside down.
    p.add(
      `<g transform="translate(${x.toFixed(0)} ${y.toFixed(0)}) scale(${(scale * turned).toFixed(2)} ${scale.toFixed(2)})" fill="${colour}">${shape}</g>`,
    );
  }
}
