import { device } from './Device';

export enum BufferUsage {
  Static = 0x88e4,
  Dynamic = 0x88e8,
}

/** Numbers on the graphics card. They also stay in memory: a lost context is filled from them again. */
export abstract class GraphicsBuffer<T extends Uint8Array<ArrayBuffer> | Uint16Array<ArrayBuffer>> {
  protected buffer: WebGLBuffer | null = null;
  protected generation = -1;

  constructor(
    /** Which of the card's two kinds it is. */
    private readonly target: number,
    readonly data: T,
    private readonly usage: BufferUsage,
  ) {}

  _bind(): void {
    const { gl } = device;
    const isNew = this.generation !== device.generation;
    if (isNew) this.buffer = gl.createBuffer();
    gl.bindBuffer(this.target, this.buffer);
    if (isNew) gl.bufferData(this.target, this.data, this.usage);
    this.generation = device.generation;
  }

  destroy(): void {
    if (this.generation === device.generation) device.gl.deleteBuffer(this.buffer);
    this.generation = -1;
  }
}
