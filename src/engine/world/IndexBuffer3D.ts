/*
 * Uploads indices on first use and again whenever `device.generation` has changed, since the
 * handle kept from before no longer counts; `data` therefore stays in memory.
 */
import { device } from './Device';

/** The order in which vertices make triangles. */
export class IndexBuffer3D {
  private buffer: WebGLBuffer | null = null;
  private generation = -1;

  constructor(readonly data: Uint16Array<ArrayBuffer>) {}

  get indexCount(): number {
    return this.data.length;
  }

  /** The open vertex array remembers this buffer. */
  _bind(): void {
    const { gl } = device;
    if (this.generation !== device.generation) {
      this.generation = device.generation;
      this.buffer = gl.createBuffer();
      gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, this.buffer);
      gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, this.data, gl.STATIC_DRAW);
    } else gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, this.buffer);
  }

  destroy(): void {
    // A handle of an earlier generation is not passed to the present context. Resetting the
    // generation lets a later `_bind` upload anew.
    if (this.generation === device.generation) device.gl.deleteBuffer(this.buffer);
    this.generation = -1;
  }
}
