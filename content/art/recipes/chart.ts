/** The map of a chapter: stepping islands along the way, and between them what the place is known for. */
import { CHAPTERS } from '../maps/chapters';
import { Painting } from '../maps/Painting';
import { SHAPES } from '../maps/shapes';

export interface Chart {
  /** Counted through all areas. */
  chapter: number;
  /** Places of the checkpoints' buttons. */
  way: [x: number, y: number][];
}

/** Buttons are placed by their corner. */
const BUTTON = 30;

/**
 * Mixes each channel by itself and pads it to two digits; half way from #000000 to #ffffff gives
 * #808080. It reads six digits, so both colours must be written in full.
 */
const mix = (a: string, b: string, share: number): string =>
  `#${[1, 3, 5]
    .map((i) => {
      const [from, to] = [a, b].map((c) => Number.parseInt(c.slice(i, i + 2), 16));
      return Math.round(from! + (to! - from!) * share)
        .toString(16)
        .padStart(2, '0');
    })
    .join('')}`;

export function chart({ chapter, way }: Chart, width: number, height: number): Buffer {
  // Chapters count from 1 and start over after the last style. The Painting below still gets a
  // number from the chapter itself, 18 for the first and 31 for the second, so chapters that share
  // a style differ there.
  const { air, sky, things, stars } = CHAPTERS[(chapter - 1) % CHAPTERS.length]!;
  const [fog, key, shade, rim] = air;
  const p = new Painting(width, height, chapter * 13 + 5);
  const { random: r } = p;
  const [deep, mid] = [mix(sky[0], fog, 0.25), mix(sky[1], fog, 0.5)];
  p.sky([
    [0, deep],
    [0.3, mid],
    [0.75, mid],
    [1, deep],
  ]).stars(stars ?? 60, 0.3);
  for (let i = 0; i < 7; i++)
    p.mist(sky[2 + (i % 2)]!, r() * width, 240 + r() * (height - 480), 260 + r() * 260, 70 + r() * 60, 0.25);
  // currents that run along the way
  for (let i = 0; i < 9; i++) {
    // The currents start 200 to 260 down and follow in steps of 140 whatever the height, so the
    // last lies between 1320 and 1380 and falls outside a lower picture.
    const y = 200 + i * 140 + r() * 60;
    p.add(
      `<path d="M-20 ${y} Q${width * 0.25} ${y - 70 + r() * 140} ${width * 0.5} ${y} T${width + 20} ${y}" fill="none" stroke="${mix(sky[2], key, 0.3)}" stroke-width="${2 + r() * 4}" opacity=".16"/>`,
    );
  }

  const land = mix(mix(fog, sky[2], 0.5), key, 0.32);
  const drawn: [y: number, svg: string][] = [];
  // Only queues an island. Its outline has 14 corners on a flattened ellipse, each moved to
  // between 0.86 and 1.14 of the radius. The `rim` in here is that outline and hides the colour of
  // the same name, which `place` uses.
  const island = (x: number, y: number, wide: number): void => {
    const [w, h] = [wide, wide * 0.42];
    const rim = Array.from({ length: 14 }, (_, i) => {
      const a = (i / 14) * Math.PI * 2;
      const far = 0.86 + r() * 0.28;
      return `${(x + Math.cos(a) * w * far).toFixed(0)},${(y + Math.sin(a) * h * far).toFixed(0)}`;
    }).join(' ');
    const round = (colour: string): string =>
      `fill="${colour}" stroke="${colour}" stroke-width="${w * 0.16}" stroke-linejoin="round"`;
    // The same outline is laid down four times, from the lowest, a faint shadow, up to the top
    // face, which gives the island its thickness. Sorting 400 higher than it lies puts it below
    // the things near it: an island at 900 sorts as 500, before a thing at 880.
    drawn.push([
      y - 400,
      `<polygon points="${rim}" transform="translate(0 ${h * 0.95})" ${round(mix(deep, '#000000', 0.25))} opacity=".3"/><polygon points="${rim}" transform="translate(0 ${h * 0.5})" ${round(mix(land, shade, 0.75))}/><polygon points="${rim}" transform="translate(0 ${h * 0.22})" ${round(mix(land, shade, 0.4))}/><polygon points="${rim}" ${round(land)}/><ellipse cx="${x - w * 0.12}" cy="${y - h * 0.16}" rx="${w * 0.62}" ry="${h * 0.5}" fill="${mix(land, key, 0.45)}" opacity=".5"/>`,
    ]);
  };
  const place = (x: number, y: number, size: number, k: number): void => {
    const colour = mix(mix(land, shade, 0.8), deep, 0.45 + r() * 0.2);
    const turned = r() < 0.5 ? -1 : 1;
    const at = `translate(${x.toFixed(0)} ${(y - 60 * size).toFixed(0)}) scale(${(size * turned).toFixed(2)} ${size.toFixed(2)})`;
    drawn.push([
      y,
      `<ellipse cx="${x}" cy="${y}" rx="${62 * size}" ry="${15 * size}" fill="${deep}" opacity=".35"/><g transform="${at}"><g fill="${colour}">${SHAPES[things[k % things.length]!]}</g><g fill="${rim}" opacity=".3" transform="translate(-6 -5) scale(.88)">${SHAPES[things[k % things.length]!]}</g></g>`,
    ]);
  };
  way.forEach(([left, top], i) => {
    const [x, y] = [left + BUTTON, top + BUTTON];
    island(x, y + 12, i % 5 === 4 ? 118 : 88);
  });
  // beside the way, never on it; every third has a lamp
  const taken = way.map(([left, top]): [number, number] => [left + BUTTON, top + BUTTON]);
  // `i` counts only what found room, and after 400 tries the loop ends with fewer than 24. Height
  // counts 1.2 times, so neighbours side by side need 185 between them, but one above the other
  // about 154. Placed things join `taken` and keep the next ones away too.
  for (let i = 0, tries = 0; i < 24 && tries < 400; tries++) {
    const [x, y] = [40 + r() * (width - 80), 190 + r() * (height - 420)];
    if (taken.some(([left, top]) => Math.hypot(left - x, (top - y) * 1.2) < 185)) continue;
    taken.push([x, y]);
    const size = 0.65 + r() * 0.75;
    island(x, y, 74 * size);
    place(x, y, size, i++);
    // `i` has already moved on, so the lamps come with the third, sixth and ninth thing.
    if (i % 3) continue;
    const [lx, ly] = [x + 58 * size, y + 4];
    const glow = p.round([
      [0, '#fff2c0ff'],
      [0.3, '#ffcf7a90'],
      [1, '#ffb85a00'],
    ]);
    drawn.push([
      y + 1,
      `<circle cx="${lx}" cy="${ly - 40}" r="70" fill="${glow}"/><path d="M${lx - 4} ${ly} V${ly - 34} h8 V${ly} Z" fill="${deep}"/><circle cx="${lx}" cy="${ly - 40}" r="9" fill="#fff4cc"/>`,
    ]);
  }
  // From the top down, so that what stands lower covers what is behind it; a lamp, queued at y +
  // 1, follows its own thing.
  for (const [, svg] of drawn.sort(([a], [b]) => a - b)) p.add(svg);
  for (let i = 0; i < 12; i++)
    p.mist(mix(sky[3], key, 0.4), r() * width, r() < 0.5 ? r() * 160 : height - r() * 260, 200 + r() * 200, 50, 0.35);
  return p.finish();
}
