/*
 * Checks the byte layout of merged scenery and the start-up path without particles.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Paramas } from '#core/run/Paramas';
import { NewParticlePackage } from './NewParticlePackage';

// Run parameters are shared, so a switch left on would leak into the next test.
afterEach(() => Paramas.setParam('disableNxParticle', undefined));

it('the vertices of merged scenery lie as their names are listed', () => {
  const scenery = NewParticlePackage.getStaticVertexDeclaration('POSITION,HEIGHT,NORMAL,COLOR,UV,UV1,TANGENT');
  // Each value takes 4 bytes: POSITION has 3, so HEIGHT starts at 12 and, with 1 value, NORMAL at
  // 16.
  expect(scenery.vertexElements.map(({ offset }) => offset)).toEqual([0, 12, 16, 28, 44, 52, 60]);
  expect(scenery.vertexStride).toBe(76);
  expect(() => NewParticlePackage.getStaticVertexDeclaration('POSITION,BONE')).toThrow(
    'VertexMesh: unknown vertex flag.',
  );
});

it('is ready at once when particles are turned off', () => {
  Paramas.setParam('disableNxParticle', true);
  const ready = vi.fn();
  NewParticlePackage.init('', null, ready);
  expect(ready).toHaveBeenCalledOnce();
});
