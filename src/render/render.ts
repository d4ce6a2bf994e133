/** The game's materials and the start-up of the 3D library, by name for whoever looks them up. */

import { NxModule } from '#core/run/NxModule';
import { CompressedTexture } from '#engine/world/drawing/CompressedTexture';
import { StaticBatchManager } from '#engine/world/scene/StaticBatchManager';
import { MATERIALS } from './materials/materials';
import { NewParticlePackage } from './NewParticlePackage';
import { NxLib } from './NxLib';
import { NxShaderInit3D } from './NxShaderInit3D';
import { Render3d_2d } from './Render3d_2d';

NxModule.offer({
  NxShaderInit3D,
  ...MATERIALS,
  Render3d_2d,
  NewParticlePackage,
  StaticBatchManager2: StaticBatchManager,
  NxLib,
  NXTexture2D: CompressedTexture,
});
