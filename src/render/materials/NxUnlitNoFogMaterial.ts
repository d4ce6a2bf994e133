/*
 * Draws a picture without fog by pairing the unlit material's own vertex shader with a fragment
 * shader that leaves fog out.
 */
import { registerShader } from '#engine/world/drawing/registerShader';
import { MAIN_STATES } from '#engine/world/materials/stateMaps';
import { UNLIT_NO_FOG_FRAGMENT, UNLIT_VERTEX, UnlitMaterial } from '#engine/world/materials/UnlitMaterial';

/** A plain picture that keeps its colours at any distance. */
export class NxUnlitNoFogMaterial extends UnlitMaterial {
  constructor() {
    super();
    // Set after super, so that this name is the one that stays.
    this.setShaderName('UnlitNoFog');
  }

  static __initDefine__(): void {
    registerShader('UnlitNoFog', { vertex: UNLIT_VERTEX, fragment: UNLIT_NO_FOG_FRAGMENT, states: MAIN_STATES });
  }
}
