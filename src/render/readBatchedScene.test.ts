/*
 * Loads a tiny scene through the ordinary loader and checks that its still meshes come out as one.
 * Meshes and materials come from loaders registered in the test, and the scene text from a stubbed
 * `fetch`, so no real files or network are needed. The batching reader is not called directly: the
 * test asks WorldLoader for a scene address after the particle package has been initialised, and
 * looks only at the resulting children. The parameter and the stubbed global outlive a single
 * test, so both are put back afterwards.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Paramas } from '#core/run/Paramas';
import { Mesh } from '#engine/world/drawing/Mesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { StaticMesh3D } from '#engine/world/scene/StaticMesh3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { NewParticlePackage } from './NewParticlePackage';
import '#engine/world/files/readers';

// Runs after a failed test as well, so a broken expectation does not leave the fake `fetch` or the
// parameter behind for the next one.
afterEach(() => {
  vi.unstubAllGlobals();
  Paramas.setParam('disableNxParticle', undefined);
});

it('still things of a scene are merged', async () => {
  // Set before `init`, so that the value is already there for whatever reads it from then on.
  Paramas.setParam('disableNxParticle', true);
  NewParticlePackage.init();
  const place = new VertexDeclaration([[VertexMesh.MESH_POSITION0, 3]]);
  // One triangle: 36 zero bytes are three corners of three 4-byte floats each, 3 * 3 * 4 = 36, and
  // the indices 0, 1, 2 join them. The position is the only thing declared, so the byte count has
  // to change with the declaration.
  WorldLoader.register('MESH', async () => new Mesh(place, new Uint8Array(36), Uint16Array.of(0, 1, 2)));
  WorldLoader.register('MATERIAL', async () => new UnlitMaterial());
  const rock = {
    type: 'MeshSprite3D',
    props: { isStatic: true, meshPath: 'rock.lm', materials: [{ path: 'rock.lmat' }] },
  };
  // Takes over the mesh and material of the rock, so `isStatic` is the only difference and the
  // only reason for the bird to stay out of the merge.
  const bird = { type: 'MeshSprite3D', props: { ...rock.props, isStatic: false } };
  // The rock stands here twice because a merge needs at least two still meshes to show in the
  // count. As the data passes through JSON, the two become separate objects although they are one
  // here.
  const data = { type: 'Scene3D', props: {}, child: [rock, rock, bird] };
  // Answers every address with the same scene text. The response is built anew for each call,
  // since the body of a `Response` can be read only once.
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ version: 'SCENE3D:02', data })));

  const scene = await WorldLoader.load<Scene3D>('1.ls');
  // Three children go in: the two rocks become one and the bird is left, which makes 2.
  expect(scene.numChildren).toBe(2);
  // The merged mesh comes after the bird, which has moved up to index 0 now that the rocks are
  // gone.
  expect(scene.getChildAt(1)).toBeInstanceOf(StaticMesh3D);
});
