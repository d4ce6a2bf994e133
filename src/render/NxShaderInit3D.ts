import '#engine/world/effects/BloomEffect';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import firstNeeded from './firstNeeded.json';
import { MATERIALS } from './materials/materials';
import { NewParticlePackage } from './NewParticlePackage';
import { NewParticleFS, NewParticleMeshVS, NewParticleVS } from './shaders/particles';

type Variant = [shader: string, subShader: number, pass: number, ...defines: string[]];

/**
 * Shader variants that are compiled in advance, or they would delay the home screen or the first fight. The editor
 * saves this list.
 */
const FIRST_NEEDED = firstNeeded as Variant[];

/** Registers the game's 3D shaders, and compiles those that will be needed soon. */
export class NxShaderInit3D {
  static readonly NewParticleVS = NewParticleVS;
  static readonly NewParticleFS = NewParticleFS;
  static readonly NewParticleMeshVS = NewParticleMeshVS;

  static init(): void {
    for (const type of Object.values(MATERIALS)) {
      if ('__init__' in type) type.__init__();
      else type.__initDefine__();
    }
  }

  static preCompileShader(): void {
    const particles = NewParticlePackage.maxTypeParticle > 1 ? ['ISWEBGL2'] : [];
    console.log('开始预编译shader', particles);
    NxShaderInit3D.addPreComplie('NewPARTICLE', 0, 0, particles);
    NxShaderInit3D.addPreComplie('NewPARTICLEMESH', 0, 0, particles);
    for (const [shader, subShader, pass, ...defines] of FIRST_NEEDED)
      NxShaderInit3D.addPreComplie(shader, subShader, pass, defines);
  }

  /** Compiles a variant; unknown shaders are skipped. */
  static addPreComplie(shaderName: string, subShaderIndex: number, passIndex: number, defineNames: string[]): void {
    Shader3D.compileShaderByDefineNames(shaderName, subShaderIndex, passIndex, defineNames);
  }
}
