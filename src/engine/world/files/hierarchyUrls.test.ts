/*
 * Checks how paths inside a document become full addresses, and which files a model tree yields,
 * in what order and with which types.
 */
import { expect, it } from 'vitest';
import { hierarchyUrls, innerUrl } from './hierarchyUrls';
import type { NodeData } from './Scene3DUtils';

it.each([
  ['tex/body.pvr', 'assets/m/tex/body.pvr?v=7'],
  ['../face.webp', 'assets/face.webp?v=7'],
  ['./a/../b.lm', 'assets/m/b.lm?v=7'],
])('%s counts from the document that names it', (path, url) => {
  expect(innerUrl('assets/m/hero.lhdata?v=7', path)).toBe(url);
});

it('finds every file of a model, and puts the full addresses into the document', () => {
  // The empty state must be passed over. The empty main is still truthy, so the particle's
  // material is looked up under renderer.resources.
  const model: NodeData = {
    type: 'Sprite3D',
    props: {},
    components: [{ type: 'Animator2', layers: [{ states: [{ clipPath: 'run.lani' }, {}] }] }],
    child: [
      {
        type: 'SkinnedMeshSprite3D2',
        props: { meshPath: 'a.lm', materials: [{ path: 'a.lmatdata' }, { path: 'b.lmat' }] },
      },
      { type: 'ShuriKenParticle3D', props: { main: {}, renderer: { resources: { material: 'fire.lmat' } } } },
    ],
  };
  const found = hierarchyUrls(model, 'm/x.lhdata').map(({ url, type }) => [url, type]);
  // A node's components come before its children, so the clip leads the list. The ending of
  // a.lmatdata overrules the type MATERIAL.
  expect(found).toEqual([
    ['m/run.lani', 'ANIMATIONCLIP2'],
    ['m/a.lm', 'MESH'],
    ['m/a.lmatdata', 'LMAT_DATA'],
    ['m/b.lmat', 'MATERIAL'],
    ['m/fire.lmat', 'MATERIAL'],
  ]);
  expect(model.child![0]!.props.meshPath).toBe('m/a.lm');
});
