/** Moving figures and particles, by the names that effect files use and for whoever looks them up. */
import { NxModule } from '#core/run/NxModule';
import { AnimatorState } from '#engine/world/animation/AnimatorState';
import { AnimatorStateScript } from '#engine/world/animation/AnimatorStateScript';
import { KeyframeNodeOwner } from '#engine/world/animation/KeyframeNodeOwner';
import { ClassUtils } from '#engine/world/ClassUtils';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Transform3D } from '#engine/world/scene/Transform3D';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { AnimationClip2 } from './AnimationClip2';
import { Animator2 } from './Animator2';
import { AnimatorBone } from './AnimatorBone';
import { AnimatorControllerLayer2 } from './AnimatorControllerLayer2';
import { AnimatorPlayState2 } from './AnimatorPlayState2';
import { Avatar2 } from './Avatar2';
import { ColorOverLifetime2 } from './particles/modules';
import { ParticleBatchRender } from './particles/ParticleBatchRender';
import { ParticleBatchRenderElement } from './particles/ParticleBatchRenderElement';
import { ParticleDynamicBatchManager } from './particles/ParticleDynamicBatchManager';
import { ParticleMeshBatchGeometry } from './particles/ParticleMeshBatchGeometry';
import { ParticleRenderElement } from './particles/ParticleRenderElement';
import { ShuriKenParticle3D2 } from './particles/ShuriKenParticle3D2';
import { ShurikenParticleData2 } from './particles/ShurikenParticleData2';
import { ShurikenParticleMaterial2 } from './particles/ShurikenParticleMaterial2';
import { ShurikenParticleRenderer2 } from './particles/ShurikenParticleRenderer2';
import { ShurikenParticleSystem2 } from './particles/ShurikenParticleSystem2';
import {
  VertexShuriKenParticle2,
  VertexShurikenParticleBillboard2,
} from './particles/VertexShurikenParticleBillboard2';
import { SkinnedMeshRenderer2 } from './SkinnedMeshRenderer2';
import { SkinnedMeshSprite3D2 } from './SkinnedMeshSprite3D2';
import { startAnimator } from './startAnimator';

// Keys are the names under which others ask for a class, so renaming one breaks the lookup even if
// the code still compiles. Names and classes don't match one to one: KeyframeNodeOwner2,
// AnimatorStateScript2, AnimatorState2, AnimationNode2 and AnimationTransform3D2 stand for the
// engine's own classes. A change to one of those reaches the whole engine, not just the figures
// here.
NxModule.offer({
  Animator2,
  AnimationClip2,
  SkinnedMeshSprite3D2,
  SkinnedMeshRenderer2,
  AnimatorPlayState2,
  AnimatorControllerLayer2,
  KeyframeNodeOwner2: KeyframeNodeOwner,
  AnimatorStateScript2: AnimatorStateScript,
  AnimatorState2: AnimatorState,
  Avatar2,
  AnimationNode2: Sprite3D,
  AnimationTransform3D2: Transform3D,
  AnimatorBone,
  ShurikenParticleRenderer2,
  ShuriKenParticle3D2,
  ShurikenParticleSystem2,
  ShurikenParticleData2,
  VertexShuriKenParticle2,
  VertexShurikenParticleBillboard2,
  ColorOverLifetime2,
  ShurikenParticleMaterial2,
  ParticleBatchRender,
  ParticleRenderElement,
  ParticleBatchRenderElement,
  ParticleMeshBatchGeometry,
  ParticleDynamicBatchManager,
});

// Only hands over two callbacks; nothing in them runs until the package calls them.
NewParticlePackage.offer({
  // With a false argument nothing happens at all: this doesn't stop or undo an earlier start.
  startAnimator(isWanted) {
    if (isWanted) startAnimator();
  },
  // The program texts come in as arguments, so the shaders can't be set up when the module loads.
  // Both classes are registered without the 2 in their names, unlike in the list above, so
  // whatever is looked up as ShuriKenParticle3D from then on is the variant of this folder.
  // Material and particle go together and should be registered together.
  startParticles({ vertex, fragment, meshVertex }) {
    ShurikenParticleMaterial2.initShader(vertex, fragment, meshVertex);
    ClassUtils.regClass('ShurikenParticleMaterial', ShurikenParticleMaterial2);
    ClassUtils.regClass('ShuriKenParticle3D', ShuriKenParticle3D2);
  },
});
