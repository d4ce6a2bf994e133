/*
 * Turns shader texts into a registered shader. The uniforms declared in all passes are gathered
 * first, and each gets an owner from a fixed table or else falls to the material. One sub-shader
 * then takes the shared attribute and uniform maps, and the passes are added to it in turn.
 */
import type { RenderState } from './RenderState';
import { Shader3D } from './Shader3D';
import { type StateMap, SubShader } from './SubShader';
import { VertexMesh } from './VertexMesh';

/** How vertex values are called in the shader texts: by us, and by the exporter that some materials come from. */
const ATTRIBUTES = {
  a_Position: VertexMesh.MESH_POSITION0,
  a_Normal: VertexMesh.MESH_NORMAL0,
  a_Tangent0: VertexMesh.MESH_TANGENT0,
  a_Color: VertexMesh.MESH_COLOR0,
  a_Texcoord: VertexMesh.MESH_TEXTURECOORDINATE0,
  a_Texcoord0: VertexMesh.MESH_TEXTURECOORDINATE0,
  a_Texcoord1: VertexMesh.MESH_TEXTURECOORDINATE1,
  a_BoneWeights: VertexMesh.MESH_BLENDWEIGHT0,
  a_BoneIndices: VertexMesh.MESH_BLENDINDICES0,
  a_WorldMat: VertexMesh.MESH_WORLDMATRIX_ROW0,
  a_MvpMatrix: VertexMesh.MESH_MVPMATRIX_ROW0,
  in_POSITION0: VertexMesh.MESH_POSITION0,
  in_NORMAL0: VertexMesh.MESH_NORMAL0,
  in_TANGENT0: VertexMesh.MESH_TANGENT0,
  in_TEXCOORD0: VertexMesh.MESH_TEXTURECOORDINATE0,
  in_TEXCOORD1: VertexMesh.MESH_TEXTURECOORDINATE1,
};

/** Values that don't come from the material. */
const OWNERS: Readonly<Record<string, number>> = {
  u_Bones: Shader3D.PERIOD_CUSTOM,
  ...owned(Shader3D.PERIOD_SPRITE, 'u_MvpMatrix u_WorldMat u_LightMap u_LightmapScaleOffset u_FigureState u_FigureRim'),
  ...owned(Shader3D.PERIOD_CAMERA, 'u_CameraPos u_CameraDirection u_CameraUp u_View u_Projection u_ViewProjection'),
  ...owned(Shader3D.PERIOD_SCENE, 'u_Time u_FogStart u_FogRange u_FogColor u_AmbientColor'),
  ...owned(Shader3D.PERIOD_SCENE, 'u_ReflectTexture u_ReflectIntensity'),
  ...owned(Shader3D.PERIOD_SCENE, 'u_DirectionLightDirection u_DirectionLightColor'),
  ...owned(Shader3D.PERIOD_SCENE, 'u_PointLightPosition u_PointLightRange u_PointLightColor'),
  ...owned(
    Shader3D.PERIOD_SCENE,
    'u_SpotLightPosition u_SpotLightDirection u_SpotLightRange u_SpotLightSpot u_SpotLightColor',
  ),
  ...owned(Shader3D.PERIOD_SCENE, 'u_SunDirection u_SunColor u_ShadeColor u_RimLightColor u_RimLightDirection'),
};

function owned(period: number, names: string): Record<string, number> {
  // Names must be parted by exactly one space, since a double space would yield an empty name.
  return Object.fromEntries(names.split(' ').map((name) => [name, period]));
}

export interface PassText {
  vertex: string;
  fragment: string;
  /** States that the material decides about. */
  states?: StateMap;
  /** States that the pass keeps. */
  fixed?: Partial<RenderState>;
}

/** Adds a shader and its passes, in the order in which they are drawn. */
export function registerShader(name: string, ...passes: readonly PassText[]): void {
  // One map serves all passes, so a uniform declared in several of them has a single owner.
  const uniforms: Record<string, number> = {};
  for (const { vertex, fragment } of passes) {
    for (const uniform of uniformsIn(vertex + fragment)) {
      // A uniform missing from `OWNERS` counts as the material's, so a new scene, camera or sprite
      // value has to be listed there too.
      uniforms[uniform] = OWNERS[uniform] ?? Shader3D.PERIOD_MATERIAL;
    }
  }
  const subShader = new SubShader(ATTRIBUTES, uniforms);
  Shader3D.add(name).addSubShader(subShader);
  for (const { vertex, fragment, states, fixed } of passes) {
    // Assigning `fixed` changes just the states it names; when it is undefined, the pass's render
    // state stays as it was.
    Object.assign(subShader.addShaderPass(vertex, fragment, states).renderState, fixed);
  }
}

function uniformsIn(source: string): string[] {
  // The search runs after includes are expanded, so uniforms from shared texts are found. It
  // ignores `#ifdef`, so those in inactive branches count as well. A declaration must read as
  // `uniform`, one word for the type, then the names.
  const declarations = Shader3D.withIncludes(source).matchAll(/\buniform\s+\w+\s+([^;]+);/g);
  // One declaration may hold several names, and array sizes are cut off: `u_Bones[24]` becomes
  // `u_Bones`.
  return [...declarations].flatMap(([, names]) => names!.split(',').map((name) => name.replace(/\[.*/, '').trim()));
}
