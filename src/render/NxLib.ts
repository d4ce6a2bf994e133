import '#engine/world/files/readers';
import { setUsualMood } from './Mood';
import { NewParticlePackage } from './NewParticlePackage';
import { NxShaderInit3D } from './NxShaderInit3D';

/** Start-up of the 3D library, once the page has its graphics context. */
export class NxLib {
  static init(): void {
    const { NewParticleVS, NewParticleFS, NewParticleMeshVS } = NxShaderInit3D;
    NewParticlePackage.init(null, null, null, NewParticleVS, NewParticleFS, NewParticleMeshVS);
    NxShaderInit3D.init();
    setUsualMood();
  }
}
