import type { Shader3D } from './Shader3D';
import { ShaderPass } from './ShaderPass';

/** Name in the shader text to vertex meaning. */
export type AttributeMap = Readonly<Record<string, number>>;
/** Name in the shader text to the owner of its value (`Shader3D.PERIOD_...`). */
export type UniformMap = Readonly<Record<string, number>>;
/** Property of the material to the render state it sets. */
export type StateMap = Readonly<Record<string, number>>;

/** The passes of a shader, drawn one after another over the same triangles. */
export class SubShader {
  private static lastId = 0;

  readonly id = ++SubShader.lastId;
  readonly _passes: ShaderPass[] = [];
  _owner?: Shader3D;

  constructor(
    readonly _attributeMap: AttributeMap,
    readonly _uniformMap: UniformMap,
  ) {}

  /** Without a state map the pass uses the states in its own `renderState`. */
  addShaderPass(vertex: string, fragment: string, stateMap: StateMap = {}): ShaderPass {
    const pass = new ShaderPass(this, this._passes.length, vertex, fragment, stateMap);
    this._passes.push(pass);
    return pass;
  }
}
