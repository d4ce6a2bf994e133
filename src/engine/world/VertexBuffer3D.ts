import { device } from './Device';
import type { VertexDeclaration } from './VertexDeclaration';

export enum BufferUsage {
  Static = 0x88e4,
  Dynamic = 0x88e8,
}

/** Vertices on the graphics card. The bytes also stay in memory: a lost context is filled from them again. */
export class VertexBuffer3D {
  private buffer: WebGLBuffer | null = null;
  private generation = -1;

  constructor(
    readonly vertexDeclaration: VertexDeclaration,
    readonly data: Uint8Array<ArrayBuffer>,
    readonly usage: BufferUsage = BufferUsage.Static,
  ) {}

  get vertexCount(): number {
    return this.data.byteLength / this.vertexDeclaration.vertexStride;
  }

  /** Sends the first bytes again after `data` was changed. */
  upload(bytes = this.data.byteLength): void {
    if (this.generation !== device.generation) return; // the first drawing sends everything
    device.gl.bindBuffer(device.gl.ARRAY_BUFFER, this.buffer);
    device.gl.bufferSubData(device.gl.ARRAY_BUFFER, 0, this.data.subarray(0, bytes));
  }

  _bind(): void {
    const { gl } = device;
    if (this.generation !== device.generation) {
      this.generation = device.generation;
      this.buffer = gl.createBuffer();
      gl.bindBuffer(gl.ARRAY_BUFFER, this.buffer);
      gl.bufferData(gl.ARRAY_BUFFER, this.data, this.usage);
    } else gl.bindBuffer(gl.ARRAY_BUFFER, this.buffer);
  }

  destroy(): void {
    if (this.generation === device.generation) device.gl.deleteBuffer(this.buffer);
    this.generation = -1;
  }
}
