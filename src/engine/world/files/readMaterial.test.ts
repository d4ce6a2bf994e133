/*
 * Covers what becomes of a material when a picture is missing or its version is unknown. The first
 * test hands a document straight to readMaterial, so no picture is loaded. The second goes through
 * WorldLoader, which knows the ending 'lmat' through the bare import of './readers'.
 */
import { expect, it, vi } from 'vitest';
import { ClassUtils } from '#engine/world/ClassUtils';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { WorldLoader } from '#engine/world/WorldLoader';
import { readMaterial } from './readMaterial';
import './readers';

it.each([
  [UnlitMaterial.RENDERMODE_OPAQUE, true],
  [UnlitMaterial.RENDERMODE_ADDTIVE, false],
])('without its picture, a material of mode %s is drawn: %s', (renderMode, isDrawn) => {
  ClassUtils.regClass('UnlitMaterial', UnlitMaterial);
  const textures = [{ name: 'albedoTexture', path: 'missing.png' }];
  const material = readMaterial({ version: 'MATERIAL:02', props: { type: 'UnlitMaterial', renderMode, textures } });
  expect(material.getRenderPass(0)).toBe(isDrawn);
});

it('a material of another version is refused before its pictures are asked for', async () => {
  const textures = [{ name: 'albedoTexture', path: 'rock.png' }];
  const file = JSON.stringify({ version: 'MATERIAL:03', props: { type: 'UnlitMaterial', textures } });
  const fetch = vi.fn(async () => new Response(file));
  vi.stubGlobal('fetch', fetch);
  await expect(WorldLoader.load('rock.lmat')).rejects.toThrow('unknown material version MATERIAL:03');
  // A second call would mean that rock.png had been requested too.
  expect(fetch).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});
