import type { Texture } from 'pixi.js';
import { BatchedMesh, BatchedShape } from './BatchedMesh';

const SIDE = 4;
/** Two triangles for each of the nine fields of a grid of four by four corners. */
const TRIANGLES = Uint32Array.from(
  Array.from({ length: 9 }, (_, field) => {
    const corner = Math.floor(field / 3) * SIDE + (field % 3);
    return [corner, corner + 1, corner + SIDE, corner + 1, corner + SIDE + 1, corner + SIDE];
  }).flat(),
);

/** A picture that is stretched in the middle while its corners keep their size. */
export class SliceMesh extends BatchedMesh<BatchedShape> {
  constructor(
    texture: Texture,
    private readonly margins: [left: number, top: number, right: number, bottom: number],
  ) {
    super(new BatchedShape(), texture);
    const { shape } = this;
    const [left, top, right, bottom] = margins;
    const { width, height } = texture;
    shape.indices = TRIANGLES;
    shape.positions = new Float32Array(2 * SIDE * SIDE);
    shape.uvs = new Float32Array(2 * SIDE * SIDE);
    fill(shape.uvs, [0, left / width, 1 - right / width, 1], [0, top / height, 1 - bottom / height, 1]);
  }

  resize(width: number, height: number): void {
    const [left, top, right, bottom] = this.margins;
    // with too little room the corners shrink, too
    const scale = Math.min(1, width / (left + right), height / (top + bottom));
    fill(
      this.shape.positions,
      [0, left * scale, width - right * scale, width],
      [0, top * scale, height - bottom * scale, height],
    );
    this.onViewUpdate();
  }
}

function fill(corners: Float32Array, xs: number[], ys: number[]): void {
  let at = 0;
  for (const y of ys) {
    for (const x of xs) {
      corners[at++] = x;
      corners[at++] = y;
    }
  }
}
