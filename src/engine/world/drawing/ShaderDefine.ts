/** A switch that the shader texts ask about with `#ifdef`: one bit in one word of a `DefineDatas`. */
export class ShaderDefine {
  constructor(
    readonly name: string,
    readonly word: number,
    readonly bit: number,
  ) {}
}
