import { device } from './Device';
import { BufferUsage, GraphicsBuffer } from './GraphicsBuffer';
import type { VertexDeclaration } from './VertexDeclaration';

const ARRAY_BUFFER = 0x8892;

/** Corners of triangles, and what is known of each. */
export class VertexBuffer3D extends GraphicsBuffer<Uint8Array<ArrayBuffer>> {
  constructor(
    readonly vertexDeclaration: VertexDeclaration,
    data: Uint8Array<ArrayBuffer>,
    usage = BufferUsage.Static,
  ) {
    super(ARRAY_BUFFER, data, usage);
  }

  get vertexCount(): number {
    return this.data.byteLength / this.vertexDeclaration.vertexStride;
  }

  /** Sends the first bytes again after `data` was changed. */
  upload(bytes = this.data.byteLength): void {
    if (this.generation !== device.generation) return; // the first drawing sends everything
    device.gl.bindBuffer(ARRAY_BUFFER, this.buffer);
    device.gl.bufferSubData(ARRAY_BUFFER, 0, this.data.subarray(0, bytes));
  }
}
