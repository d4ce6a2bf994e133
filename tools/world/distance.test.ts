/*
 * Paints one sky and measures the highest row of its first colour channel.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { DISTANCES } from '../../content/art/maps/scenes';
import { paintDistance } from './distance';

test('no star stands in the highest row of the sky, which goes on upwards and in mirrors', async () => {
  const starry = sharp(await paintDistance(DISTANCES.chapter9!));
  const { data, info } = await starry.extractChannel(0).raw().toBuffer({ resolveWithObject: true });
  const row = [...data.subarray(0, info.width)];
  // Compares pixels eight columns apart: a star would stand out, while the gradual change of the
  // sky stays small.
  const steps = row.slice(8).map((bright, x) => Math.abs(bright - row[x]!));
  expect(Math.max(...steps)).toBeLessThan(20);
});
