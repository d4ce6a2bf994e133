export type VertexFormat = 'float' | 'byte' | 'ubyte' | 'short' | 'ushort';

const BYTES: Record<VertexFormat, number> = { float: 4, byte: 1, ubyte: 1, short: 2, ushort: 2 };
const LISTS = { float: Float32Array, byte: Int8Array, ubyte: Uint8Array, short: Int16Array, ushort: Uint16Array };
/** Integers that stand for 0 to 1 or -1 to 1 are divided by these. */
const FULL: Record<VertexFormat, number> = { float: 1, byte: 127, ubyte: 255, short: 32767, ushort: 65535 };

export interface VertexElement {
  /** A constant of `VertexMesh`, or of the particle vertices. */
  usage: number;
  count: number;
  format: VertexFormat;
  normalized: boolean;
  offset: number;
}

type Part = [usage: number, count: number, format?: VertexFormat, normalized?: boolean];

/** How the values of one vertex lie behind each other. */
export class VertexDeclaration {
  readonly vertexElements: VertexElement[] = [];
  vertexStride = 0;

  constructor(parts: readonly Part[] = []) {
    for (const part of parts) this.addVertexElement(...part);
  }

  addVertexElement(usage: number, count: number, format: VertexFormat = 'float', normalized = false): this {
    this.vertexElements.push({ usage, count, format, normalized, offset: this.vertexStride });
    // graphics cards want every value to start at a multiple of four bytes
    this.vertexStride += Math.ceil((count * BYTES[format]) / 4) * 4;
    return this;
  }

  getVertexElementByUsage(usage: number): VertexElement | undefined {
    return this.vertexElements.find((element) => element.usage === usage);
  }

  /** Copies one value of every vertex out as plain numbers; undefined when the vertices have none. */
  read(vertices: Uint8Array, usage: number): Float32Array | undefined {
    const element = this.getVertexElementByUsage(usage);
    if (!element) return undefined;
    const { count, format, offset } = element;
    const size = BYTES[format];
    // typed arrays must start at a multiple of their number size
    const own = vertices.byteOffset % size ? vertices.slice() : vertices;
    const numbers = new LISTS[format](own.buffer as ArrayBuffer, own.byteOffset, Math.floor(own.byteLength / size));
    const total = vertices.byteLength / this.vertexStride;
    const out = new Float32Array(total * count);
    const share = element.normalized ? 1 / FULL[format] : 1;
    const stride = this.vertexStride / size;
    for (let vertex = 0, at = 0; vertex < total; vertex++) {
      const from = vertex * stride + offset / size;
      for (let k = 0; k < count; k++) out[at++] = numbers[from + k]! * share;
    }
    return out;
  }

  /** Writes one number of one vertex, turned into the element's format. */
  write(view: DataView, vertex: number, element: VertexElement, k: number, value: number): void {
    const { format } = element;
    const at = vertex * this.vertexStride + element.offset + k * BYTES[format];
    const whole = Math.round(element.normalized ? value * FULL[format] : value);
    if (format === 'float') view.setFloat32(at, value, true);
    else if (format === 'byte') view.setInt8(at, whole);
    else if (format === 'ubyte') view.setUint8(at, whole);
    else if (format === 'short') view.setInt16(at, whole, true);
    else view.setUint16(at, whole, true);
  }
}
