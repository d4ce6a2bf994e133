import '#engine/world/effects/BloomEffect';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { MATERIALS } from './materials/materials';
import { NewParticlePackage } from './NewParticlePackage';
import { NewParticleFS, NewParticleMeshVS, NewParticleVS } from './shaders/particles';

type Variant = [shader: string, pass: number, ...defines: string[]];

/** Would otherwise be compiled when the home screen opens or in the middle of the first fight. */
const FIRST_NEEDED: readonly Variant[] = [
  ['Toon', 0, 'PAINTED', 'BONE'],
  ['Toon', 1, 'PAINTED', 'BONE'],
  ['Halo', 0, 'BONE'],
  ['Toon', 0, 'PAINTED', 'FOG'],
  ['Toon', 0, 'PAINTED', 'FOG', 'BONE'],
  ['Toon', 1, 'PAINTED', 'FOG', 'BONE'],
  ['Toon', 2, 'BONE'],
  ['Toon', 2, 'PAINTED', 'FOG', 'BONE'],
  ['UnlitNoFog', 0],
  ['Weather', 0],
  ['UnlitNoFog', 0, 'ALBEDOTEXTURE'],
  ['EffectMask', 0, 'EFFECTMASKADD', 'EFFECTMASKMASK', 'EFFECTMASKNIUQU', 'EFFECTMASKMAINTEXTURE'],
  ['kelpaShader', 0, 'BONE', 'REFLECTTEX'],
  ['kelpaShader', 0, 'BONE'],
  ['wren5main', 0, 'BONE', 'SPECANDAOTEX'],
  ['wren5main', 0, 'BONE'],
  ['wren5main', 0, 'BONE', 'REFLECTTEX', 'SPECANDAOTEX'],
  ['BloomBright', 0],
  ['BloomSmaller', 0],
  ['BloomLarger', 0],
  ['BloomShow', 0],
];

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
    for (const [shader, pass, ...defines] of FIRST_NEEDED) NxShaderInit3D.addPreComplie(shader, 0, pass, defines);
  }

  /** A shader that isn't registered is passed over. */
  static addPreComplie(shaderName: string, subShaderIndex: number, passIndex: number, defineNames: string[]): void {
    Shader3D.compileShaderByDefineNames(shaderName, subShaderIndex, passIndex, defineNames);
  }
}
