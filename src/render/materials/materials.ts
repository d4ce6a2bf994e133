/** Every material that files may name. */
import { ClassUtils } from '#engine/world/ClassUtils';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { BuildingPBRMaterial } from './BuildingPBRMaterial';
import { EffectDissolutionMaterial } from './EffectDissolutionMaterial';
import { EffectMaskMaterial } from './EffectMaskMaterial';
import { HaloMaterial } from './HaloMaterial';
import { NxBlinkSeeMaterial } from './NxBlinkSeeMaterial';
import { NxHairMaterial } from './NxHairMaterial';
import { NxKelpaMaterial } from './NxKelpaMaterial';
import { NxPBRStanderMaterial } from './NxPBRStanderMaterial';
import { NxPlayerSceneMaterial } from './NxPlayerSceneMaterial';
import { NxReflectionMaterial } from './NxReflectionMaterial';
import { NxRimMaterial } from './NxRimMaterial';
import { NxT4MMaterial } from './NxT4MMaterial';
import { NxToonMaterial } from './NxToonMaterial';
import { NxTouFaMaterial } from './NxTouFaMaterial';
import { NxUnlitNoFogMaterial } from './NxUnlitNoFogMaterial';
import { NxWren5MainMaterial } from './NxWren5MainMaterial';
import { NxWrn5AutoSpecularMaterial } from './NxWrn5AutoSpecularMaterial';
import { ShadowMaterial } from './ShadowMaterial';
import { WeatherMaterial } from './WeatherMaterial';

/**
 * The keys are shorthand, so each class is known to files and to the rest of the game by exactly
 * the name it is imported under. An entry added here takes effect twice: the loop below registers
 * it for files, and render.ts spreads the whole object into what it offers by name. Renaming an
 * import therefore renames the material for both.
 */
export const MATERIALS = {
  EffectMaskMaterial,
  EffectDissolutionMaterial,
  BuildingPBRMaterial,
  ShadowMaterial,
  NxPBRStanderMaterial,
  NxKelpaMaterial,
  NxWren5MainMaterial,
  NxUnlitNoFogMaterial,
  NxWrn5AutoSpecularMaterial,
  NxT4MMaterial,
  NxBlinkSeeMaterial,
  NxReflectionMaterial,
  NxHairMaterial,
  NxTouFaMaterial,
  NxToonMaterial,
  NxRimMaterial,
  NxPlayerSceneMaterial,
};

// Registration happens as a side effect of importing the module, so the import has to run before a
// file that names one of these classes is read. The three extra classes can be named by files too,
// but stay out of MATERIALS and so out of the spread in render.ts. The name comes from the key and
// not from `type.name`, which a bundler may shorten.
for (const [name, type] of Object.entries({ ...MATERIALS, UnlitMaterial, HaloMaterial, WeatherMaterial }))
  ClassUtils.regClass(name, type);
