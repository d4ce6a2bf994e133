/** Moving figures and particles, by the names that effect files use. */
import { ClassUtils } from '#engine/world/ClassUtils';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { ShuriKenParticle3D2 } from './particles/ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from './particles/ShurikenParticleMaterial2';
import { startAnimator } from './startAnimator';

NewParticlePackage.offer({
  startAnimator(isWanted) {
    if (isWanted) startAnimator();
  },
  startParticles({ vertex, fragment, meshVertex }) {
    ShurikenParticleMaterial2.initShader(vertex, fragment, meshVertex);
    ClassUtils.regClass('ShurikenParticleMaterial', ShurikenParticleMaterial2);
    ClassUtils.regClass('ShuriKenParticle3D', ShuriKenParticle3D2);
  },
});
