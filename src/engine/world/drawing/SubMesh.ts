/*
 * Draws one slice of a mesh's indices, using the buffers that the mesh binds first.
 */
import { device } from './Device';
import { GeometryElement } from './GeometryElement';
import type { Mesh, MeshPart } from './Mesh';

/** The part of a mesh that is drawn with one material. */
export class SubMesh extends GeometryElement {
  constructor(
    readonly _mesh: Mesh,
    readonly part: MeshPart,
  ) {
    super();
  }

  override get _rough(): SubMesh | undefined {
    return this._mesh._rough;
  }

  override _render(): void {
    const { gl } = device;
    this._mesh._bufferState.bind();
    // Indices take two bytes each, so a part starting at index 300 begins at byte 600.
    gl.drawElements(gl.TRIANGLES, this.part.indexCount, gl.UNSIGNED_SHORT, this.part.indexStart * 2);
  }
}
