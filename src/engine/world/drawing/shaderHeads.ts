/** Shaders are written for WebGL 1; these first lines let the same text run on WebGL 2 and on weaker phones. */
interface Context {
  gl: WebGLRenderingContext;
  isWebGL2: boolean;
}

const PRECISION =
  '#ifdef GL_FRAGMENT_PRECISION_HIGH\nprecision highp float;\n#else\nprecision mediump float;\n#endif\n';

const VERTEX_2 = `#version 300 es
#define attribute in
#define varying out
#define texture2D texture
`;
const FRAGMENT_2 = `#version 300 es
#define varying in
out highp vec4 pc_fragColor;
#define gl_FragColor pc_fragColor
#define gl_FragDepthEXT gl_FragDepth
#define texture2D texture
#define textureCube texture
#define texture2DProj textureProj
#define texture2DLodEXT textureLod
#define texture2DProjLodEXT textureProjLod
#define textureCubeLodEXT textureLod
#define texture2DGradEXT textureGrad
#define texture2DProjGradEXT textureProjGrad
#define textureCubeGradEXT textureGrad
`;
const WITHOUT_LOD = `#define texture2DLodEXT(picture, at, level) texture2D(picture, at)
#define texture2DProjLodEXT(picture, at, level) texture2DProj(picture, at)
#define textureCubeLodEXT(picture, at, level) textureCube(picture, at)
`;

/** What the texts may ask about: a scene's lamps, of which one of each kind shines everywhere, and the card's level. */
export const limits = ({ isWebGL2 }: Context): string => `#define MAX_LIGHT_COUNT 1
#define MAX_LIGHT_COUNT_PER_CLUSTER 1
#define CLUSTER_X_COUNT 1
#define CLUSTER_Y_COUNT 1
#define CLUSTER_Z_COUNT 1
#define SHADER_CAPAILITY_LEVEL ${isWebGL2 ? 2 : 1}
`;

export const vertexHead = (context: Context): string => (context.isWebGL2 ? VERTEX_2 : '') + 'precision highp float;\n';

export function fragmentHead({ gl, isWebGL2 }: Context): string {
  if (isWebGL2) return FRAGMENT_2 + PRECISION;
  const lod = gl.getExtension('EXT_shader_texture_lod');
  return (lod ? '#extension GL_EXT_shader_texture_lod : enable\n' : WITHOUT_LOD) + PRECISION;
}
