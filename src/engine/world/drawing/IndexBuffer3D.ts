/*
 * Hands 16-bit vertex numbers to the shared buffer code, so no index can go beyond 65535.
 */
import { BufferUsage, GraphicsBuffer } from './GraphicsBuffer';

const ELEMENT_ARRAY_BUFFER = 0x8893;

/** The order in which vertices make triangles. */
export class IndexBuffer3D extends GraphicsBuffer<Uint16Array<ArrayBuffer>> {
  constructor(data: Uint16Array<ArrayBuffer>) {
    super(ELEMENT_ARRAY_BUFFER, data, BufferUsage.Static);
  }

  get indexCount(): number {
    return this.data.length;
  }
}
