/*
 * Records the vertex layout and index buffer in a vertex array at the first `bind`, so later ones
 * only have to select it. After a lost context the generation differs and the next `bind` records
 * everything anew.
 */
import { device } from './Device';
import type { IndexBuffer3D } from './IndexBuffer3D';
import type { VertexBuffer3D } from './VertexBuffer3D';
import type { VertexFormat } from './VertexDeclaration';

/**
 * WebGL's own constants, written out so that the table needs no context.
 */
const GL_TYPES: Record<VertexFormat, number> = {
  byte: 0x1400,
  ubyte: 0x1401,
  short: 0x1402,
  ushort: 0x1403,
  float: 0x1406,
};

/** Its own buffers and the places of their values, bound for drawing in one call. */
export class BufferState {
  private vertexArray: WebGLVertexArrayObject | null = null;
  /**
   * Matches no generation of the device, which counts up from 0.
   */
  private generation = -1;

  constructor(
    readonly vertexBuffer: VertexBuffer3D,
    readonly indexBuffer: IndexBuffer3D,
  ) {}

  bind(): void {
    const { gl } = device;
    const isNew = this.generation !== device.generation;
    if (isNew) this.vertexArray = gl.createVertexArray();
    if (device.state.takeVertexArray(this.vertexArray!)) gl.bindVertexArray(this.vertexArray);
    if (!isNew) return;
    this.generation = device.generation;
    // Must precede the loop: `vertexAttribPointer` ties each attribute to the buffer bound at that
    // moment.
    this.vertexBuffer._bind();
    const { vertexElements, vertexStride } = this.vertexBuffer.vertexDeclaration;
    for (const { usage, count, format, normalized, offset } of vertexElements) {
      // `usage` serves directly as the attribute's location.
      gl.enableVertexAttribArray(usage);
      gl.vertexAttribPointer(usage, count, GL_TYPES[format], normalized, vertexStride, offset);
    }
    this.indexBuffer._bind();
  }

  destroy(): void {
    // An array from a lost context is gone already.
    if (this.generation === device.generation) device.gl.deleteVertexArray(this.vertexArray);
    this.generation = -1;
    this.vertexBuffer.destroy();
    this.indexBuffer.destroy();
  }
}
