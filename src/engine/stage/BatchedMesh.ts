import { Bounds, extensions, MeshPipe, type Texture, ViewContainer } from 'pixi.js';

// otherwise it only comes with PixiJS's own meshes, and without it pictures stay unseen
extensions.add(MeshPipe);

/**
 * Corners, their places on the picture, and triangles, as PixiJS reads them from a geometry while it batches.
 * Geometries of its own also keep three buffers for the graphics card, which batched meshes never use and which cost
 * more than everything else about a text or a frame. Small plain arrays are made much faster than typed ones.
 */
export class BatchedShape {
  readonly topology = 'triangle-list';
  /** PixiJS turns places on a part of a sheet into places on the sheet, anew when this has changed. */
  readonly _updateID = 0;

  constructor(
    public positions: number[] = [],
    public uvs: readonly number[] = [],
    public indices = new Uint32Array(0),
  ) {}

  /** PixiJS asks for the places on the picture in this way. */
  getBuffer(): this {
    return this;
  }
  get data(): readonly number[] {
    return this.uvs;
  }
}

/** A mesh that always shares its draw calls with the pictures around it. PixiJS draws it as one of its own. */
export class BatchedMesh<Shape extends BatchedShape> extends ViewContainer {
  override readonly renderPipeId = 'mesh';
  readonly batched = true;
  readonly _geometry: Shape;
  _texture: Texture;

  constructor(
    protected readonly shape: Shape,
    texture: Texture,
  ) {
    super({});
    this._geometry = shape;
    this._texture = texture;
  }

  protected updateBounds(): void {
    const { positions } = this.shape;
    this._bounds = new Bounds();
    this._bounds.addVertexData(positions as unknown as Float32Array, 0, positions.length);
  }
}
