/*
 * Gives a camera its settings in file form, clones it and compares the clone with them, then
 * checks that an unknown clear flag is refused with an error.
 */
import { expect, it } from 'vitest';
import { Camera, CameraClearFlags } from './Camera';
import { Sprite3D } from './Sprite3D';

it('cameras see as their file says, and so do their copies', () => {
  const camera = new Camera();
  camera._parse({ fieldOfView: 30, clearFlag: CameraClearFlags.DepthOnly, viewport: [0, 0.5, 1, 0.5] });
  const copy = Sprite3D.instantiate(camera) as Camera;
  expect(copy).toMatchObject({ fieldOfView: 30, clearFlag: CameraClearFlags.DepthOnly, farPlane: 1000 });
  expect(copy.normalizedViewport.toArray()).toEqual([0, 0.5, 1, 0.5]);
  expect(() => camera._parse({ clearFlag: 7 as CameraClearFlags })).toThrow('Scene3D:camera clearFlag invalid.');
});
