/** Compares pictures of the same size pixel by pixel. */

export const SIZE = 400;

export type Spot = (x: number, y: number) => boolean;
const everywhere: Spot = () => true;
export const circle =
  (radius: number): Spot =>
  (x, y) =>
    Math.hypot(x - 200, y - 200) < radius;
export const outside =
  (inner: Spot): Spot =>
  (x, y) =>
    !inner(x, y);

/** Whether a pixel's colour is visibly different. */
export const spotDiffers = (a: Buffer, b: Buffer, x: number, y: number): boolean => {
  const at = (y * SIZE + x) * 3;
  return [0, 1, 2].reduce((sum, k) => sum + Math.abs(a[at + k]! - b[at + k]!), 0) > 30;
};

/** The share of pixels, in percent, that look different. */
export function differs(a: Buffer, b: Buffer, where = everywhere): number {
  let all = 0;
  let other = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    if (!where(i % SIZE, Math.floor(i / SIZE))) continue;
    all++;
    if (spotDiffers(a, b, i % SIZE, Math.floor(i / SIZE))) other++;
  }
  return (other / all) * 100;
}

/** The share of pixels, in percent, with less than half of their light: a single shadow darkens less. */
export function twiceDark(picture: Buffer, ground: Buffer, where: Spot): number {
  let all = 0;
  let dark = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    if (!where(i % SIZE, Math.floor(i / SIZE))) continue;
    all++;
    if (picture[i * 3 + 2]! < ground[i * 3 + 2]! * 0.6) dark++;
  }
  return (dark / all) * 100;
}

/** The share of coloured pixels, in percent. */
export function coloured(picture: Buffer, where: Spot): number {
  let all = 0;
  let found = 0;
  for (let i = 0; i < SIZE * SIZE; i++) {
    if (!where(i % SIZE, Math.floor(i / SIZE))) continue;
    all++;
    const channels = [...picture.subarray(i * 3, i * 3 + 3)];
    if (Math.max(...channels) - Math.min(...channels) > 12) found++;
  }
  return (found / all) * 100;
}
