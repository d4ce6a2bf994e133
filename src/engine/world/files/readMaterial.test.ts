import { expect, it } from 'vitest';
import { ClassUtils } from '#engine/world/ClassUtils';
import { readMaterial } from './readMaterial';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';

it.each([
  [UnlitMaterial.RENDERMODE_OPAQUE, true],
  [UnlitMaterial.RENDERMODE_ADDTIVE, false],
])('without its picture, a material of mode %s is drawn: %s', (renderMode, isDrawn) => {
  ClassUtils.regClass('UnlitMaterial', UnlitMaterial);
  const textures = [{ name: 'albedoTexture', path: 'missing.png' }];
  const material = readMaterial({ version: 'MATERIAL:02', props: { type: 'UnlitMaterial', renderMode, textures } });
  expect(material.getRenderPass(0)).toBe(isDrawn);
});
