/** The game's materials and the start-up calls of the 3D library. */
import './materials/materials';

export { NewParticlePackage } from './NewParticlePackage';
export { NxLib } from './NxLib';
