import type { RenderState } from '#engine/world/RenderState';
import { Shader3D } from '#engine/world/Shader3D';
import { type AttributeMap, type StateMap, SubShader, type UniformMap } from '#engine/world/SubShader';

interface Pass {
  vertex: string;
  fragment: string;
  /** States that the material decides about. */
  states?: StateMap;
  /** States that the pass keeps. */
  fixed?: Partial<RenderState>;
}
/** Names in the shader texts by the owner of their values. */
interface Values {
  custom?: readonly string[];
  sprite?: readonly string[];
  camera?: readonly string[];
  scene?: readonly string[];
  material?: readonly string[];
}

/** Adds a shader with one sub-shader and its passes, in the order in which they are drawn. */
export function registerShader(name: string, attributes: AttributeMap, values: Values, passes: readonly Pass[]): void {
  const uniforms: Record<string, number> = {};
  const list = (period: number, names: readonly string[] = []): void => {
    for (const uniform of names) uniforms[uniform] = period;
  };
  list(Shader3D.PERIOD_CUSTOM, values.custom);
  list(Shader3D.PERIOD_SPRITE, values.sprite);
  list(Shader3D.PERIOD_CAMERA, values.camera);
  list(Shader3D.PERIOD_SCENE, values.scene);
  list(Shader3D.PERIOD_MATERIAL, values.material);
  const subShader = new SubShader(attributes, uniforms as UniformMap);
  Shader3D.add(name, null, null, true).addSubShader(subShader);
  for (const { vertex, fragment, states, fixed } of passes) {
    Object.assign(subShader.addShaderPass(vertex, fragment, states).renderState, fixed);
  }
}
