import { Vector3 } from 'three/src/math/Vector3.js';
import { RenderState } from '#engine/world/RenderState';
import { Shader3D } from '#engine/world/Shader3D';
import type { Texture2D } from '#engine/world/Texture2D';
import { StateMaterial } from './StateMaterial';
import { ONCE, SCENE_MODES, SHADOW } from './sceneModes';
import { defineTextures, defineValues } from './shaderValues';

const PAINTED = Shader3D.getDefineByName('PAINTED');

/** Figures in flat bands of light, with an outline and a flat shadow. */
export class NxToonMaterial extends StateMaterial {
  static readonly RENDERMODE_OPAQUE = 0;
  static readonly RENDERMODE_CUTOUT = 1;
  static readonly RENDERMODE_TRANSPARENT = 2;
  static readonly RENDERMODE_ADDTIVE = 3;
  static readonly BODY_PASS = 0;
  static readonly OUTLINE_PASS = 1;
  static readonly SHADOW_PASS = 2;

  declare mainTexture: Texture2D | undefined;
  /** Strength of highlights, bias of the shade, threshold of highlights. */
  declare lightMapTexture: Texture2D | undefined;
  declare secondShadow: number;
  declare firstShadowMultColor: Vector3;
  declare secondShadowMultColor: Vector3;
  declare lightArea: number;
  declare shininess: number;
  declare lightSpecColor: Vector3;
  declare specMulti: number;
  declare bloomFactor: number;
  declare color: Vector3;
  declare outlineWidth: number;
  /** Towards the light. */
  declare lightDir: Vector3;

  constructor() {
    super();
    this.setShaderName('Toon');
    this.secondShadow = 0.3;
    this.firstShadowMultColor = new Vector3(0.78, 0.72, 0.85);
    this.secondShadowMultColor = new Vector3(0.6, 0.54, 0.72);
    this.lightArea = 0.51;
    this.shininess = 10;
    this.lightSpecColor = new Vector3(1, 1, 1);
    this.specMulti = 0.2;
    this.bloomFactor = 1;
    this.color = new Vector3(1, 1, 1);
    this.outlineWidth = 0.0042;
    this.lightDir = new Vector3(0.45, 0.75, 0.6);
    // body and outline have fixed states: these are the shadow's
    Object.assign(this, SHADOW, { cull: RenderState.CULL_BACK });
    this.setStencilTest(ONCE);
  }

  /** The mesh carries its colours and kinds of surface itself. */
  get painted(): boolean {
    return this._shaderValues.hasDefine(PAINTED);
  }
  set painted(on: boolean) {
    if (on) this._shaderValues.addDefine(PAINTED);
    else this._shaderValues.removeDefine(PAINTED);
  }

  set renderMode(value: number) {
    const mode = SCENE_MODES[value];
    if (!mode) throw new Error('NxToonMaterial : renderMode value error.');
    this.renderQueue = mode.renderQueue;
    this.alphaTest = mode.alphaTest;
  }
}
defineTextures(NxToonMaterial, { mainTexture: ['u_MainTex'], lightMapTexture: ['u_LightMapTex'] });
defineValues(NxToonMaterial, {
  secondShadow: 'u_SecondShadow',
  firstShadowMultColor: 'u_FirstShadowMultColor',
  secondShadowMultColor: 'u_SecondShadowMultColor',
  lightArea: 'u_LightArea',
  shininess: 'u_Shininess',
  lightSpecColor: 'u_LightSpecColor',
  specMulti: 'u_SpecMulti',
  bloomFactor: 'u_BloomFactor',
  color: 'u_Color',
  outlineWidth: 'u_OutlineWidth',
  lightDir: 'u_LightDir',
});
