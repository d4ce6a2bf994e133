/** Gates over the way of the march. They are hidden in fights, where they would cover the fighters. */
import { Euler } from 'three/src/math/Euler.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { V3 } from '../../content/art/geo/solid';
import type { Ground } from '../../content/art/maps/grounds';
import { EYES, paintedMesh, rgb, SIDES } from './paintedMesh';

/** Kinds of surface, as the painted look knows them. */
const PLAIN = 1;
const METAL = 0.62;
/**
 * The kind follows the colour in each corner. The styles use this one for `light`, and `PLAIN` or
 * `METAL` for `post` and `beam`.
 */
const GLOW = 0.16;

export interface Colours {
  post: string;
  beam: string;
  light: string;
}
/**
 * A new name also needs a builder in `STYLES`, because the record there must have them all.
 */
type Style = 'gantry' | 'torii' | 'ring' | 'pylons' | 'lanterns' | 'ribs';
/** Each ground has two kinds of gates. */
const GATES: Record<Ground, [Style, Style, Colours]> = {
  deck: ['gantry', 'pylons', { post: '#5a6a8c', beam: '#c87a3c', light: '#ffc86a' }],
  scrap: ['gantry', 'ribs', { post: '#8a5a40', beam: '#c89048', light: '#ffb45a' }],
  forge: ['gantry', 'pylons', { post: '#5a3640', beam: '#8a4a3a', light: '#ff8a3a' }],
  storm: ['gantry', 'lanterns', { post: '#4a5878', beam: '#8a9ab8', light: '#8ae0ff' }],
  market: ['torii', 'lanterns', { post: '#7a3a5c', beam: '#c8506a', light: '#ffc060' }],
  shrine: ['torii', 'lanterns', { post: '#c8543c', beam: '#a83c34', light: '#ffd27a' }],
  dream: ['torii', 'ring', { post: '#8a78d8', beam: '#c8a0f0', light: '#fff0c8' }],
  front: ['ring', 'ribs', { post: '#3c3468', beam: '#5a4a98', light: '#b08aff' }],
  home: ['torii', 'pylons', { post: '#d8e0f0', beam: '#6a90d0', light: '#ffe8b0' }],
  mirror: ['ring', 'pylons', { post: '#8ab8e8', beam: '#b8dcf8', light: '#e8fbff' }],
  rocks: ['ring', 'ribs', { post: '#6a7098', beam: '#8088b0', light: '#8ae0ff' }],
  garden: ['ring', 'ribs', { post: '#3f8a70', beam: '#58b890', light: '#c8ffb0' }],
  tower: ['ring', 'pylons', { post: '#d8e4d8', beam: '#7aa8b8', light: '#fff0c0' }],
  arena: ['ring', 'lanterns', { post: '#8a78b4', beam: '#e8bc62', light: '#ffd27a' }],
};

/**
 * Collects the corners of blocks until `finish` joins them into one mesh. Both methods rely on the
 * same order: four corners in a row make one side.
 */
class Blocks {
  /**
   * Place, normal, colour and kind of a corner, in this order.
   */
  private readonly corners: number[][] = [];

  /** A block of half sizes, turned about the way and narrower at its upper end. */
  add(centre: V3, half: V3, colour: string, kind = PLAIN, turn = 0, top = 1): this {
    // Holds only turn and shift. Sizes are applied to the corners beforehand, so the normals can
    // go through the same matrix without being bent.
    const matrix = new Matrix4().compose(
      new Vector3(...centre),
      new Quaternion().setFromEuler(new Euler(0, 0, turn)),
      new Vector3(1, 1, 1),
    );
    // The order of the four corners matters, as `finish` builds its triangles from their
    // positions.
    for (const [normal, right, up] of SIDES)
      for (const [u, v] of [
        [-1, -1],
        [1, -1],
        [-1, 1],
        [1, 1],
      ] as const) {
        const place = new Vector3(...normal)
          .addScaledVector(new Vector3(...right), u)
          .addScaledVector(new Vector3(...up), v);
        // Decided before the block is turned, so the upper end is the block's own. A post of half
        // width 0.42 with a `top` of 0.7 ends at 0.294.
        const width = place.y > 0 ? top : 1;
        place.multiply(new Vector3(half[0] * width, half[1], half[2] * width)).applyMatrix4(matrix);
        const turned = new Vector3(...normal).transformDirection(matrix);
        this.corners.push([...place.toArray(), ...turned.toArray(), ...rgb(colour), kind]);
      }
    return this;
  }

  finish(): Uint8Array {
    // The first corner of each side. The side that starts at 4 becomes the triangles 4, 5, 6 and
    // 6, 5, 7.
    const faces = Array.from({ length: this.corners.length / 4 }, (_, i) => i * 4);
    return paintedMesh(
      this.corners,
      faces.flatMap((first) => [0, 1, 2, 2, 1, 3].map((k) => first + k)),
      EYES.march,
    );
  }
}

/**
 * Distance of the posts from the middle of the way, which lies at x = 0.
 */
const WIDE = 5.4;
/** The camera walks 5.4 metres up: lower beams would fill the picture. */
const HIGH = 7.4;
const TALL = HIGH + 0.7;
/** Pillars below a ring. */
const LIFT = 1.4;

/**
 * x runs across the way and y upwards. `d` mirrors a part to the other side, and its turn has to
 * be multiplied by `d` too. A positive turn moves the upper end towards negative x, so `d` times a
 * positive turn leans upright parts inwards.
 */
const STYLES: Record<Style, (blocks: Blocks, colours: Colours) => void> = {
  /** Steel posts with a truss, from which lamps hang. */
  gantry(blocks, { post, beam, light }) {
    for (const d of [-1, 1]) {
      blocks.add([d * WIDE, HIGH / 2, 0], [0.42, HIGH / 2, 0.42], post, METAL, 0, 0.7);
      blocks.add([d * WIDE, 0.35, 0], [0.7, 0.4, 0.7], beam);
      blocks.add([d * (WIDE - 0.45), 2.6, 0], [0.05, 0.9, 0.12], light, GLOW);
      blocks.add([d * (WIDE - 1.1), HIGH - 0.9, 0], [0.14, 1.2, 0.2], post, METAL, d * 0.8);
    }
    blocks.add([0, HIGH + 0.35, 0], [WIDE + 0.7, 0.16, 0.34], beam);
    blocks.add([0, HIGH - 0.45, 0], [WIDE, 0.12, 0.26], post, METAL);
    // The struts lean to alternate sides and form a zigzag. `i % 2` is -1 for negative odd
    // numbers, which counts as true as well.
    for (let i = -4; i <= 4; i++) blocks.add([i * 1.15, HIGH, 0], [0.09, 0.5, 0.1], post, METAL, i % 2 ? 0.7 : -0.7);
    for (const x of [-2.6, 0, 2.6]) {
      blocks.add([x, HIGH - 0.8, 0], [0.04, 0.3, 0.04], post);
      // The lamp at x = 0 hangs right over the way: its lower end is at 7.4 - 1.25 - 0.2 = 5.95,
      // so little room is left to lower it.
      blocks.add([x, HIGH - 1.25, 0], [0.3, 0.2, 0.3], light, GLOW, 0, 0.6);
    }
  },
  /** Two leaning posts under a roof beam that rises at its ends. */
  torii(blocks, { post, beam, light }) {
    for (const d of [-1, 1]) {
      blocks.add([d * (WIDE - 0.15), TALL / 2, 0], [0.36, TALL / 2 + 0.1, 0.36], post, PLAIN, d * 0.045, 0.8);
      blocks.add([d * WIDE, 0.25, 0], [0.56, 0.3, 0.56], '#4a4456');
      blocks.add([d * (WIDE + 0.2), TALL + 0.72, 0], [1.5, 0.2, 0.5], beam, PLAIN, d * 0.16);
      blocks.add([d * (WIDE + 0.2), TALL + 0.98, 0], [1.6, 0.09, 0.62], '#3a3450', PLAIN, d * 0.16);
      blocks.add([d * 3.1, TALL - 1.5, 0], [0.03, 0.25, 0.03], '#3a3450');
      // These reach down to 5.69, below the lamps of the gantry, but hang 3.1 to either side of
      // the middle.
      blocks.add([d * 3.1, TALL - 2.05, 0], [0.3, 0.36, 0.3], light, GLOW, 0, 0.8);
    }
    blocks.add([0, TALL + 0.56, 0], [WIDE - 0.9, 0.2, 0.5], beam);
    blocks.add([0, TALL + 0.8, 0], [WIDE - 0.8, 0.09, 0.62], '#3a3450');
    blocks.add([0, TALL - 0.95, 0], [WIDE + 0.5, 0.2, 0.24], post);
    blocks.add([0, TALL - 0.2, 0], [0.6, 0.6, 0.16], beam);
    blocks.add([0, TALL - 0.2, -0.18], [0.4, 0.4, 0.04], light, GLOW);
  },
  /** Half a ring of stones with light at its inner edge. */
  ring(blocks, { post, beam, light }) {
    const count = 13;
    for (let i = 0; i < count; i++) {
      // The half step puts the middle of a stone here and keeps both sides alike: with 13 stones,
      // the one at `i` = 6 sits exactly on top.
      const angle = ((i + 0.5) / count) * Math.PI;
      const at = (r: number): V3 => [Math.cos(angle) * r, Math.sin(angle) * r * 1.12 + LIFT, 0];
      // Half the length of a stone, because `add` takes half sizes: an arc of radius 5.6 shared by
      // 13 stones gives about 0.68.
      const half = (Math.PI * (WIDE + 0.2)) / count / 2;
      // Blocks are long in x, so they are turned a quarter less than their angle to follow the
      // ring. The top stone lies level.
      blocks.add(at(WIDE + 0.3), [half * 1.04, 0.5, 0.5], i % 2 ? post : beam, PLAIN, angle - Math.PI / 2);
      blocks.add(at(WIDE - 0.24), [half * 0.8, 0.05, 0.16], light, GLOW, angle - Math.PI / 2);
    }
    for (const d of [-1, 1])
      blocks.add([d * (WIDE + 0.3), 0.4 + LIFT / 2, 0], [0.85, 0.6 + LIFT / 2, 0.85], post, PLAIN, 0, 0.8);
    // The stones reach to -0.5 in depth. At -0.55 the light stands out of them instead of
    // vanishing inside.
    blocks.add([0, (WIDE + 0.3) * 1.12 + LIFT, -0.55], [0.34, 0.34, 0.08], light, GLOW, Math.PI / 4);
  },
  /** Two towers that hold a light between them; the sky above the way is free. */
  pylons(blocks, { post, beam, light }) {
    for (const d of [-1, 1]) {
      blocks.add([d * WIDE, 4.7, 0], [0.7, 4.8, 0.6], post, METAL, d * 0.05, 0.5);
      blocks.add([d * WIDE, 0.4, 0], [1, 0.5, 0.9], beam);
      blocks.add([d * (WIDE - 0.2), 6.4, 0], [0.72, 0.16, 0.7], beam, PLAIN, d * 0.05);
      for (const y of [2.2, 4.2, 7.6])
        blocks.add([d * (WIDE - y * 0.04), y, -0.5], [0.16, 0.6, 0.12], light, GLOW, d * 0.05);
      blocks.add([d * 3.4, 9.15, 0], [1.9, 0.09, 0.1], beam, METAL, d * 0.12);
    }
    blocks.add([0, 9, 0], [0.62, 0.62, 0.3], light, GLOW, Math.PI / 4);
    // Wider than the light but thinner, so it shows as a rim around it while the light stands out
    // on both faces.
    blocks.add([0, 9, 0.1], [0.86, 0.86, 0.16], post, METAL, Math.PI / 4);
  },
  /** Lanterns on a rope between two masts. */
  lanterns(blocks, { post, beam, light }) {
    for (const d of [-1, 1]) {
      blocks.add([d * WIDE, 4.6, 0], [0.2, 4.8, 0.2], post, PLAIN, d * 0.06, 0.7);
      blocks.add([d * WIDE, 0.3, 0], [0.6, 0.4, 0.6], beam);
      blocks.add([d * (WIDE - 0.95), 7.2, 0.1], [0.5, 1.5, 0.04], beam, PLAIN, d * 0.03);
    }
    // Sags to 7.9 in the middle and rises to 9.1 at the masts.
    const rope = (x: number): number => 7.9 + (x / WIDE) ** 2 * 1.2;
    for (let i = -4; i <= 4; i++) {
      const x = i * 1.12;
      // The slope of `rope` is 2 * 1.2 * x / WIDE ** 2, and its arc tangent tilts the piece along
      // the curve. Change both together.
      blocks.add([x, rope(x), 0], [0.58, 0.035, 0.035], post, PLAIN, Math.atan((x * 2.4) / WIDE ** 2));
      // Lanterns hang at even places only. Those at -2 and 2 glow, while those at -4, 0 and 4 are
      // plain, as 4 divides them.
      if (i % 2) continue;
      blocks.add([x, rope(x) - 0.75, 0], [0.34, 0.42, 0.34], i % 4 ? light : beam, i % 4 ? GLOW : PLAIN, 0, 0.75);
      blocks.add([x, rope(x) - 0.3, 0], [0.2, 0.07, 0.2], post);
    }
  },
  /** Horns that grow from both sides and don't meet. */
  ribs(blocks, { post, beam, light }) {
    for (const d of [-1, 1])
      for (let i = 0; i < 7; i++) {
        // From 0.1 to 1.3, short of a quarter turn. The last pieces are centred about 2.2 from the
        // middle, which leaves the gap between the horns.
        const angle = 0.1 + i * 0.2;
        const thick = 0.72 - i * 0.085;
        const at: V3 = [d * (0.6 + Math.cos(angle) * 5.9), Math.sin(angle) * 9.6 - 0.4, 0];
        blocks.add(at, [thick, 1.05, thick], i % 2 ? beam : post, PLAIN, d * angle * 0.72, 0.86);
        // Shifted by `thick` towards the middle, so the light sits on the inner face of the horn.
        if (i % 2) blocks.add([at[0] - d * thick, at[1], -0.1], [0.1, 0.4, 0.14], light, GLOW, d * angle * 0.72);
      }
  },
};

export const coloursOf = (ground: Ground): Colours => GATES[ground][2];

/**
 * `kind` is the place of the style in the ground's entry, where the colours come third: `market`
 * with 1 gives lanterns. Each call starts with blocks of its own, so no corners carry over from
 * another gate.
 */
export function gateMesh(ground: Ground, kind: 0 | 1): Uint8Array {
  const blocks = new Blocks();
  STYLES[GATES[ground][kind]](blocks, coloursOf(ground));
  return blocks.finish();
}
