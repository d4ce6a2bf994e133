import type { ShaderDefine } from './ShaderDefine';

/** A set of shader switches. Sets are joined and compared for every draw, hence bits and not names. */
export class DefineDatas {
  readonly mask: number[] = [];

  add(define: ShaderDefine): void {
    while (this.mask.length <= define.word) this.mask.push(0);
    this.mask[define.word]! |= define.bit;
  }

  remove(define: ShaderDefine): void {
    if (define.word < this.mask.length) this.mask[define.word]! &= ~define.bit;
  }

  has(define: ShaderDefine): boolean {
    return ((this.mask[define.word] ?? 0) & define.bit) !== 0;
  }

  addDefineDatas(other: DefineDatas): void {
    const { mask } = other;
    for (let i = 0; i < mask.length; i++) this.mask[i] = (this.mask[i] ?? 0) | mask[i]!;
  }

  intersectionDefineDatas(other: DefineDatas): void {
    for (let i = 0; i < this.mask.length; i++) this.mask[i]! &= other.mask[i] ?? 0;
  }

  cloneTo(other: DefineDatas): void {
    // overwritten in place: emptying the array first would allocate memory at every draw
    const { mask } = other;
    for (let i = 0; i < this.mask.length; i++) mask[i] = this.mask[i]!;
    mask.fill(0, this.mask.length);
  }
}
