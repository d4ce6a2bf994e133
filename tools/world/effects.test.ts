/** Every effect that is written must be one that the client can show. */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ParticleDynamicBatchManager } from '#anim/particles/ParticleDynamicBatchManager';
import { ShuriKenParticle3D2 } from '#anim/particles/ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from '#anim/particles/ShurikenParticleMaterial2';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import { RenderQueue } from '#engine/world/scene/RenderQueue';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { effects, TINT } from '../../content/art/fx/effects';
import { particleNodes } from './effect';

beforeAll(() => ShurikenParticleMaterial2.initShader('', '', ''));
// Puts `console.warn` back after each effect, so calls counted for one can't fail the next.
afterEach(() => vi.restoreAllMocks());

test.each(Object.entries(effects(TINT.god)))(
  '%s has room in a batch of an old phone, and is over in time',
  (_, effect) => {
    // Has to be in place before the sprites are parsed and queued, because the check behind the
    // loop counts the warnings of both steps.
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const scene = new Scene3D();
    const manner = { materials: '', looping: false, scale: 1 };
    for (const node of particleNodes(effect, manner) as unknown as { props: ParticleProps }[]) {
      // The material is judged by its path alone and kept out of what `_parse` gets.
      const { material, ...props } = node.props;
      expect(material?.path).toMatch(/_(add|mix|front|cover)\.lmatdata$/);
      const sprite = scene.addChild(new ShuriKenParticle3D2());
      sprite._parse(props);
      // Queueing comes first, since the batch element taken from the system in the next line is
      // then drawn by hand. Without a batch, `batch!.render` throws and the case fails.
      sprite._render._renderElements[0]!.addToRenderQueue({} as RenderContext, new RenderQueue(true));
      const { batchRenderElement: batch, ...system } = sprite.particleSystem;
      batch!.render._renderUpdate({ renderElement: batch } as unknown as RenderContext);
      expect(system.duration).toBeLessThanOrEqual(2);
    }
    expect(warn).not.toHaveBeenCalled();
    expect(Math.max(...effect.parts.map(({ count }) => count))).toBeLessThanOrEqual(10);
    // The list belongs to a shared instance. Destroying the scene must empty it, or leftovers
    // would reach the next effect's case.
    scene.destroy();
    expect(ParticleDynamicBatchManager.instance.batchRenderList1).toHaveLength(0);
  },
);
