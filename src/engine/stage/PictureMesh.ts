import { Texture } from 'pixi.js';
import { BatchedMesh, BatchedShape } from './BatchedMesh';

export type Margins = readonly [left: number, top: number, right: number, bottom: number];

/** The whole picture, as two triangles. */
const WHOLE = [0, 0, 1, 0, 1, 1, 0, 1];
const HALVES = Uint32Array.of(0, 1, 2, 0, 2, 3);

const SIDE = 4;
/** Two triangles for each of the nine fields of a grid of four by four corners. */
const FIELDS = Uint32Array.from(
  Array.from({ length: 9 }, (_, field) => {
    const corner = Math.floor(field / 3) * SIDE + (field % 3);
    return [corner, corner + 1, corner + SIDE, corner + 1, corner + SIDE + 1, corner + SIDE];
  }).flat(),
);
/** Where the corners lie on the picture; all frames of one look share them. */
const cuts = new WeakMap<Margins, number[]>();

/** A picture in any size. With margins it is stretched in the middle while its corners keep their size. */
export class PictureMesh extends BatchedMesh<BatchedShape> {
  private margins?: Margins;

  constructor() {
    super(new BatchedShape(), Texture.EMPTY);
  }

  show(texture = Texture.EMPTY, margins?: Margins): void {
    const { shape } = this;
    this._texture = texture;
    this.margins = margins;
    shape.uvs = margins ? cutsOf(margins, texture) : WHOLE;
    shape.indices = margins ? FIELDS : HALVES;
  }

  resize(width: number, height: number): void {
    const { shape, margins } = this;
    if (margins) {
      const [left, top, right, bottom] = margins;
      // with too little room the corners shrink, too
      const scale = Math.min(1, width / (left + right), height / (top + bottom));
      shape.positions = grid(
        [0, left * scale, width - right * scale, width],
        [0, top * scale, height - bottom * scale, height],
      );
    } else shape.positions = [0, 0, width, 0, width, height, 0, height];
    this.onViewUpdate();
  }
}

function cutsOf(margins: Margins, { width, height }: Texture): number[] {
  const known = cuts.get(margins);
  if (known) return known;
  const [left, top, right, bottom] = margins;
  const made = grid([0, left / width, 1 - right / width, 1], [0, top / height, 1 - bottom / height, 1]);
  cuts.set(margins, made);
  return made;
}

function grid(xs: number[], ys: number[]): number[] {
  const [a, b, c, d] = xs as [number, number, number, number];
  const [e, f, g, h] = ys as [number, number, number, number];
  return [a, e, b, e, c, e, d, e, a, f, b, f, c, f, d, f, a, g, b, g, c, g, d, g, a, h, b, h, c, h, d, h];
}
