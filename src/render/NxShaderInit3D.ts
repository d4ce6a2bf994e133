import { RenderState } from '#engine/world/RenderState';
import { VertexMesh } from '#engine/world/VertexMesh';
import { addIncludes } from './shaders/includes';
import { PAINTED_SCENE_VALUES } from './shaders/painted';
import { registerShader } from './shaders/registerShader';
import { ShadowFS, ShadowVS } from './shaders/shadow';
import { MAIN_STATES_WITH_STENCIL } from './shaders/stateMaps';
import { OutlineFS, OutlineVS, ToonFS, ToonVS } from './shaders/toon';

/** Registers the game's 3D shaders. */
export class NxShaderInit3D {
  static init(): void {
    addIncludes();
    registerShader(
      'Toon',
      {
        a_Position: VertexMesh.MESH_POSITION0,
        a_Texcoord: VertexMesh.MESH_TEXTURECOORDINATE0,
        a_Color: VertexMesh.MESH_COLOR0,
        a_Normal: VertexMesh.MESH_NORMAL0,
        a_BoneWeights: VertexMesh.MESH_BLENDWEIGHT0,
        a_BoneIndices: VertexMesh.MESH_BLENDINDICES0,
        a_WorldMat: VertexMesh.MESH_WORLDMATRIX_ROW0,
        a_MvpMatrix: VertexMesh.MESH_MVPMATRIX_ROW0,
      },
      {
        custom: ['u_Bones'],
        sprite: ['u_MvpMatrix', 'u_WorldMat', 'u_FigureState'],
        camera: ['u_View', 'u_Projection', 'u_CameraPos', 'u_ViewProjection'],
        scene: PAINTED_SCENE_VALUES,
        material: [
          'u_MainTex',
          'u_LightMapTex',
          'u_SecondShadow',
          'u_FirstShadowMultColor',
          'u_SecondShadowMultColor',
          'u_LightArea',
          'u_Shininess',
          'u_LightSpecColor',
          'u_SpecMulti',
          'u_BloomFactor',
          'u_Color',
          'u_OutlineWidth',
          'u_OutlineColor',
          'u_LightDir',
        ],
      },
      [
        { vertex: ToonVS, fragment: ToonFS, fixed: { depthTest: RenderState.DEPTHTEST_LESS } },
        { vertex: OutlineVS, fragment: OutlineFS, fixed: { cull: RenderState.CULL_FRONT } },
        { vertex: ShadowVS, fragment: ShadowFS, states: MAIN_STATES_WITH_STENCIL },
      ],
    );
  }
}
