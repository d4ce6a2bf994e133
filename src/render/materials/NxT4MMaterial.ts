/*
 * Blends four ground pictures by the four channels of a control picture, then applies the light
 * map and fog. The vertex shader works out the coordinates and packs them in pairs. The fragment
 * shader unpacks them in the same order, so both have to change together.
 */
import { registerShader } from '#engine/world/drawing/registerShader';
import { SOLID } from '../shaders/fixedStates';
import { FixedMaterial } from './FixedMaterial';
import { MatGFun } from './MatGFun';

/**
 * Two pairs of coordinates share each vec4, which spares varyings, whose number is limited in
 * WebGL.
 */
const T4MVS = /* glsl */ `
attribute vec4 in_POSITION0;
attribute vec3 in_NORMAL0;
attribute vec2 in_TEXCOORD0, in_TEXCOORD1;
uniform mat4 u_WorldMat, u_MvpMatrix;
uniform vec4 _Control_ST, _Splat0_ST, _Splat1_ST, _Splat2_ST;
varying vec4 v_ControlAndFirst, v_SecondAndThird;
varying vec2 v_LightMapUV;
varying vec3 v_Normal;
#include "Lighting.glsl"
#include "LightmapPlace.glsl"
void main() {
  v_Normal = normalize(in_NORMAL0 * inverseMat(mat3(u_WorldMat)));
  v_ControlAndFirst = vec4(transformUV(in_TEXCOORD0, _Control_ST), transformUV(in_TEXCOORD0, _Splat0_ST));
  v_SecondAndThird = vec4(transformUV(in_TEXCOORD0, _Splat1_ST), transformUV(in_TEXCOORD0, _Splat2_ST));
  v_LightMapUV = lightmapPlace(in_TEXCOORD0, in_TEXCOORD1);
  gl_Position = remapGLPositionZ(u_MvpMatrix * in_POSITION0);
}`;

/**
 * The shares are used as they come: (0.5, 0.5, 0, 0) mixes the first two pictures evenly, while a
 * sum above 1 brightens the ground. _Splat3 reads the coordinates of _Splat2, so these two repeat
 * alike and only four _ST values are needed.
 */
const T4MFS = /* glsl */ `
varying vec4 v_ControlAndFirst, v_SecondAndThird;
varying vec2 v_LightMapUV;
varying vec3 v_Normal;
uniform sampler2D _Control, _Splat0, _Splat1, _Splat2, _Splat3;
#include "Lighting.glsl"
#include "GlobalIllumination.glsl"
#include "Fog.glsl"
void main() {
  vec4 shares = texture2D(_Control, v_ControlAndFirst.xy);
  vec4 ground = texture2D(_Splat0, v_ControlAndFirst.zw) * shares.r + texture2D(_Splat1, v_SecondAndThird.xy) * shares.g
    + texture2D(_Splat2, v_SecondAndThird.zw) * shares.b + texture2D(_Splat3, v_SecondAndThird.zw) * shares.a;
  gl_FragColor = vec4(withFog(ground.rgb * giDiffuse(v_LightMapUV, 1.0, v_Normal)), 0.0);
}`;

/** Ground of four materials that run into each other. */
export class NxT4MMaterial extends FixedMaterial {
  constructor() {
    super('T4MShader');
  }

  static __initDefine__(): void {
    registerShader('T4MShader', { vertex: T4MVS, fragment: T4MFS, fixed: SOLID });
  }
}
MatGFun.addMembers(NxT4MMaterial, {
  texture: '_Control _Splat0 _Splat1 _Splat2 _Splat3',
  vector4: '_Control_ST _Splat0_ST _Splat1_ST _Splat2_ST',
});
