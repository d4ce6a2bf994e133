/*
 * Checks that a texture keeps one grey picture, which is destroyed along with it.
 */
import { Texture, TextureSource } from 'pixi.js';
import { expect, test } from 'vitest';
import { GreyTwins } from './GreyTwins';

test('a picture turns grey again and again without new textures on its sheet', () => {
  // Only `draw` uses the renderer, and not before `upload`, so an empty object will do.
  GreyTwins.renderer = {} as never;
  const texture = new Texture({ source: new TextureSource({ width: 8, height: 8 }) });
  const grey = GreyTwins.of(texture);
  expect(grey).not.toBe(texture);
  expect(GreyTwins.of(texture)).toBe(grey);
  texture.destroy();
  expect(grey.destroyed).toBe(true);
});
