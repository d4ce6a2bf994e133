/*
 * Builds an SVG picture as a list of text fragments in painting order, so what is added later
 * covers what came before. The layer methods compute their shapes, push them with add and return
 * the painting, so that calls can be chained; finish joins the list into one document. Gradients
 * and filters go into the same list through define, which hands back the reference for the shape
 * that follows. Chance comes from one generator made from the seed, so an extra draw in one layer
 * shifts the numbers of the layers after it.
 */
import { dice } from '../geo/dice';

const n = (value: number): string => value.toFixed(1);
type Stops = [offset: number, colour: string][];

/** A landscape painted in layers, from the sky to the foreground. */
export class Painting {
  readonly random: () => number;
  /** In a scene, lightning comes and goes by itself; only pictures show it always. */
  isStill = true;
  private readonly parts: string[] = [];
  private ids = 0;

  constructor(
    readonly width: number,
    readonly height: number,
    seed: number,
  ) {
    this.random = dice(seed);
  }

  add(svg: string): this {
    this.parts.push(svg);
    return this;
  }

  /** Defines a colour run or a blur and gives the value that refers to it. */
  private define(svg: (id: string) => string): string {
    const id = `d${this.ids++}`;
    // Pushed at once, while the caller is still building the text of its own shape, so the
    // definition lands in the list ahead of the shape that uses it.
    this.add(`<defs>${svg(id)}</defs>`);
    return `url(#${id})`;
  }
  /**
   * The first seven characters are the colour and two more the alpha: '#ffe7a0c0' gives #ffe7a0
   * with an opacity of 192 / 255, about 0.75. Without alpha digits the stop is opaque.
   */
  private readonly stops = (stops: Stops): string =>
    stops
      .map(
        ([at, c]) =>
          `<stop offset="${at}" stop-color="${c.slice(0, 7)}" stop-opacity="${c.length > 7 ? parseInt(c.slice(7), 16) / 255 : 1}"/>`,
      )
      .join('');
  /**
   * The coordinates are shares of the filled shape's own box, so the first colour sits at its top
   * edge and the last at its bottom, whatever its size.
   */
  down(stops: Stops): string {
    return this.define(
      (id) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${this.stops(stops)}</linearGradient>`,
    );
  }
  round(stops: Stops, x = 0.5, y = 0.5, r = 0.5): string {
    return this.define(
      (id) => `<radialGradient id="${id}" cx="${x}" cy="${y}" r="${r}">${this.stops(stops)}</radialGradient>`,
    );
  }
  blur(size: number): string {
    return this.define(
      (id) =>
        `<filter id="${id}" x="-.5" y="-.5" width="2" height="2"><feGaussianBlur stdDeviation="${size}"/></filter>`,
    );
  }

  sky(stops: Stops): this {
    return this.add(`<rect width="${this.width}" height="${this.height}" fill="${this.down(stops)}"/>`);
  }

  stars(count: number, low = 0.85): this {
    for (let i = 0; i < count; i++) {
      const [x, y] = [this.random() * this.width, this.random() * this.height * low];
      // The fourth power keeps large stars rare: a draw of 0.5 adds only 0.0625 * 2.6 to the
      // radius, and the largest is 3.1.
      this.add(
        `<circle cx="${n(x)}" cy="${n(y)}" r="${n(0.5 + this.random() ** 4 * 2.6)}" fill="#fff" opacity="${n(0.3 + this.random() * 0.7)}"/>`,
      );
    }
    return this;
  }

  /** Small lights that drift through the air. */
  sparks(colour: string, count: number, from = 60): this {
    for (let i = 0; i < count; i++) {
      const [x, y] = [this.random() * this.width, from + this.random() * (560 - from)];
      this.add(
        `<circle cx="${n(x)}" cy="${n(y)}" r="${n(1 + this.random() * 2.2)}" fill="${colour}" opacity="${n(0.3 + this.random() * 0.7)}"/>`,
      );
    }
    return this;
  }

  /** Coloured mist: middle, half width and height. */
  mist(colour: string, x: number, y: number, rx: number, ry: number, opacity = 0.42): this {
    // Alpha digits are appended here, so the colour must come as plain #rrggbb.
    const soft = this.round([
      [0, `${colour}ff`],
      [0.5, `${colour}80`],
      [1, `${colour}00`],
    ]);
    // Drawn larger than asked because the gradient fades to nothing at the rim: for rx 700 the
    // ellipse reaches 1050, and at 700 the colour still has about a third of its strength.
    return this.add(
      `<ellipse cx="${x}" cy="${y}" rx="${rx * 1.5}" ry="${ry * 1.8}" fill="${soft}" opacity="${opacity}"/>`,
    );
  }

  /** A world with its light from the upper left. */
  planet(x: number, y: number, r: number, [light, mid, dark]: [string, string, string], ring?: string): this {
    const body = this.round(
      [
        [0, light],
        [0.35, mid],
        [0.8, dark],
        [1, dark],
      ],
      0.34,
      0.3,
      0.85,
    );
    this.mist(mid, x, y, r * 0.95, r * 0.8, 0.5);
    const turn = `transform="rotate(-16 ${x} ${y})"`;
    // The ends lie one full diameter of the ellipse apart, so each call draws exactly half of it.
    // The side is SVG's sweep flag: 1 goes over the top, 0 underneath.
    const half = (side: 0 | 1): string =>
      `<path d="M${x - r * 1.75} ${y} A${r * 1.75} ${r * 0.3} 0 0 ${side} ${x + r * 1.75} ${y}" ${turn} fill="none" stroke="${ring}" stroke-width="${r * 0.08}" opacity=".65"/>`;
    // The far half goes in before the disc and the near half after it, so the ring seems to pass
    // around the planet.
    if (ring) this.add(half(1));
    this.add(`<circle cx="${x}" cy="${y}" r="${r}" fill="${body}"/>`);
    return ring ? this.add(half(0)) : this;
  }

  /** Mountains: height of their feet, how high they rise, width of one. */
  range(colour: string, y: number, rise: number, step: number): this {
    let line = `M0 ${this.height} L0 ${y}`;
    // Runs past the right edge so that the ridge does not break off inside the picture. The step
    // must be above zero, or the loop never ends.
    for (let x = 0; x <= this.width + step; x += step) {
      // Odd points get half the rise on top, which keeps the line jagged: with y 480 and rise 80,
      // even points lie between 400 and 480, odd ones between 360 and 440.
      line += ` L${n(x)} ${n(y - this.random() * rise - (Math.floor(x / step) % 2) * rise * 0.5)}`;
    }
    return this.add(`<path d="${line} L${this.width} ${this.height} Z" fill="${colour}"/>`);
  }

  /** Towers with lit windows. */
  city(colour: string, y: number, rise: number, lit: number, windows = ['#7ae0ff', '#ffc46a']): this {
    const r = this.random;
    for (let x = -20; x < this.width; ) {
      const w = 34 + r() * 90;
      const h = 30 + r() ** 2 * rise;
      this.add(
        `<path d="M${n(x)} ${this.height} V${n(y - h)} l${n(w * 0.2)} -${n(r() * 24)} h${n(w * 0.6)} l${n(w * 0.2)} ${n(r() * 18)} V${this.height} Z" fill="${colour}"/>`,
      );
      if (r() < 0.3) {
        const [mast, top] = [n(x + w / 2), n(y - h - 70)];
        this.add(
          `<rect x="${mast}" y="${top}" width="4" height="80" fill="${colour}"/><circle cx="${mast}" cy="${top}" r="4" fill="#ff6a5a"/>`,
        );
      }
      // One try for every 420 square units of wall: a tower 60 by 70 gets 10, of which a lit of
      // 0.35 leaves three or four bright.
      for (let k = 0; k < (w * h) / 420; k++) {
        if (r() >= lit) continue;
        // Takes the first colour in 70 percent of cases and the second otherwise, so the list
        // needs two entries.
        this.add(
          `<rect x="${n(x + 8 + r() * (w - 18))}" y="${n(y - h + 14 + r() * (h + 20))}" width="${n(3 + r() * 9)}" height="3" fill="${windows[r() < 0.7 ? 0 : 1]}" opacity="${n(0.5 + r() * 0.5)}"/>`,
        );
      }
      x += w + r() * 16;
    }
    return this;
  }

  /** Long flat clouds. */
  clouds(colour: string, count: number, from: number, to: number, wide = 200): this {
    const r = this.random;
    for (let i = 0; i < count; i++) {
      const [x, y, w] = [r() * this.width, from + r() * (to - from), wide * (0.4 + r())];
      this.add(
        `<path d="M${n(x)} ${n(y)} q${n(w * 0.25)} -${n(16 + r() * 18)} ${n(w * 0.5)} -4 q${n(w * 0.25)} -${n(r() * 16)} ${n(w * 0.5)} 6 z" fill="${colour}" opacity="${n(0.25 + r() * 0.35)}"/>`,
      );
    }
    return this;
  }

  /** A bank of round clouds, lit from above. */
  cloudSea(colour: string, y: number, size: number): this {
    const r = this.random;
    // Set in picture coordinates so that all the puffs share one gradient; otherwise each circle
    // would get a white top of its own. With y 470 and size 130 it runs from 418 to 561.
    const fill = this.define(
      (id) =>
        `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="${y - size * 0.4}" x2="0" y2="${y + size * 0.7}">${this.stops(
          [
            [0, '#ffffff'],
            [0.2, colour],
            [1, colour],
          ],
        )}</linearGradient>`,
    );
    const heap: string[] = [];
    for (let x = -size * 0.3; x < this.width + size * 0.3; x += size * (0.18 + r() * 0.2)) {
      const radius = size * (0.14 + r() ** 2 * 0.3);
      heap.push(`<circle cx="${n(x)}" cy="${n(y + size * 0.22 - r() * size * 0.12)}" r="${n(radius)}"/>`);
    }
    const floor = y + size * 0.2;
    return this.add(
      `<g fill="${fill}">${heap.join('')}<rect y="${floor}" width="${this.width}" height="${this.height - floor}"/></g>`,
    );
  }

  /** One of the great lamps that keep the ways open, with its beams. */
  lamp(x: number, foot: number, scale: number, colour: string, beams = 0.3): this {
    const light = this.round([
      [0, '#fffbe6ff'],
      [0.25, '#ffe7a0c0'],
      [1, '#ffd06a00'],
    ]);
    const beam = this.define(
      (id) =>
        `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="0" cy="-298" r="880">${this.stops([
          [0, '#fff4d0ff'],
          [0.4, '#ffe9a880'],
          [1, '#ffe9a800'],
        ])}</radialGradient>`,
    );
    // This group stays open until the last add of the method closes it. In its units the foot is
    // at 0 and the tip of the roof at -392, so a scale of 0.5 gives a lamp 196 high.
    this.add(`<g transform="translate(${x} ${foot}) scale(${scale})">`);
    if (beams)
      this.add(
        `<g opacity="${beams}"><path d="M0 -298 L-900 -420 V-270 Z" fill="${beam}"/><path d="M0 -298 L900 -360 V-210 Z" fill="${beam}"/></g>`,
      );
    this.add(
      `<path d="M-34 0 L-18 -230 H18 L34 0 Z M-42 -228 H42 L30 -250 H-30 Z M-40 -342 H40 L0 -392 Z M-26 -250 h6 v-94 h-6 Z M20 -250 h6 v-94 h-6 Z M-50 0 H50 L58 40 H-58 Z" fill="${colour}"/>`,
    );
    return this.add(`<circle cy="-298" r="120" fill="${light}"/><circle cy="-298" r="17" fill="#fffdf0"/></g>`);
  }

  /** Haze at the foot of the picture, into which the ground runs. */
  haze(colour: string, from = 0.62): this {
    const top = this.height * from;
    return this.add(
      `<rect y="${top}" width="${this.width}" height="${this.height - top}" fill="${this.down([
        [0, `${colour}00`],
        [0.7, `${colour}ff`],
        [1, `${colour}ff`],
      ])}"/>`,
    );
  }

  finish(): Buffer {
    return Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${this.width}" height="${this.height}">${this.parts.join('')}</svg>`,
    );
  }
}
