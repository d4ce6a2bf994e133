/** Compares pictures of one size, spot by spot. */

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

/** Visibly another colour. */
export const spotDiffers = (a: Buffer, b: Buffer, x: number, y: number): boolean => {
  const at = (y * SIZE + x) * 3;
  return [0, 1, 2].reduce((sum, k) => sum + Math.abs(a[at + k]! - b[at + k]!), 0) > 30;
};

/** Share of the spots, in per cent, that look different. */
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

/** Share of the spots, in per cent, with less than half of their light: a single shadow leaves more. */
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

/** Share of coloured spots, in per cent. */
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
