/*
 * Checks that the frame cuts a bust nowhere but at the bottom: along the top, left and right edges
 * of the stored picture, no pixel's alpha may rise above a fixed limit.
 */
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { photos } from './list';

const OPAQUE = 110;
/** Frames stand around these. */
const FRAMED = /FunctionPreview|Assistant/;

/**
 * Joining makes the match exact, so pictures that fade at left and right, or nowhere, are left
 * out.
 */
const busts = photos.filter(([address, { finish }]) => finish?.fades?.join() === 'bottom' && !FRAMED.test(address));

test.each(busts.map(([address]) => address))('%s shows all of the figure down to the hips', async (address) => {
  const picture = sharp(join(import.meta.dirname, '../files', address))
    .ensureAlpha()
    .extractChannel('alpha');
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true });
  const { width, height } = info;
  const edges = Array.from({ length: width }, (_, x) => data[x]!);
  // Of the bottom row only the two corners are read, since the figure may run out there.
  for (let y = 0; y < height; y++) edges.push(data[y * width]!, data[(y + 1) * width - 1]!);
  expect(edges.filter((alpha) => alpha > OPAQUE)).toEqual([]);
});
