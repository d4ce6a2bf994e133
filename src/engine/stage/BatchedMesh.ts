import { Bounds, Mesh, type MeshGeometry, type Texture } from 'pixi.js';

/**
 * Corners, their places on the picture, and triangles, as PixiJS reads them from a geometry while it batches.
 * Geometries of its own also keep three buffers for the graphics card, which batched meshes never use and which cost
 * more than everything else about a text or a frame.
 */
export class BatchedShape {
  readonly topology = 'triangle-list';
  positions = new Float32Array(0);
  uvs = new Float32Array(0);
  indices = new Uint32Array(0);
  /** PixiJS turns places on a part of a sheet into places on the sheet, anew when this has changed. */
  readonly _updateID = 0;

  get bounds(): Bounds {
    const bounds = new Bounds();
    bounds.addVertexData(this.positions, 0, this.positions.length);
    return bounds;
  }
  /** PixiJS asks for the places on the picture in this way. */
  getBuffer(): this {
    return this;
  }
  get data(): Float32Array {
    return this.uvs;
  }
  on(): void {}
  off(): void {}
}

/** A mesh that always shares its draw calls with the pictures around it. */
export class BatchedMesh<Shape extends BatchedShape> extends Mesh {
  constructor(
    protected readonly shape: Shape,
    texture: Texture,
  ) {
    super({ geometry: shape as unknown as MeshGeometry, texture });
  }
  override get batched(): boolean {
    return true;
  }
}
