/*
 * Lays pictures out in a grid, six to a row, each under a caption, and writes them as one PNG.
 */
import sharp from 'sharp';

const WIDTH = 270;
const HEIGHT = 540;
const CAPTION = 26;
const ACROSS = 6;
const GROUND = '#222';

export interface Named {
  name: string;
  /** Where it lies, or the file itself. */
  picture: string | Buffer;
}

/** Pictures beside each other, with their names. */
export async function writeSheet(path: string, pictures: readonly Named[]): Promise<void> {
  const tiles = await Promise.all(
    pictures.map(async ({ name, picture }, i) => {
      // With eight pictures the last has i = 7: column 1, row 1, so left is 278 and top is 574.
      const left = (i % ACROSS) * (WIDTH + 8);
      const top = Math.floor(i / ACROSS) * (HEIGHT + CAPTION + 8);
      const caption = `<svg width="${WIDTH}" height="${CAPTION}"><text x="4" y="18" font-size="15" font-family="sans-serif" fill="#fff">${name}</text></svg>`;
      return [
        { input: Buffer.from(caption), left, top },
        {
          input: await sharp(picture).resize(WIDTH, HEIGHT, { fit: 'contain', background: GROUND }).toBuffer(),
          left,
          top: top + CAPTION,
        },
      ];
    }),
  );
  // A sheet with fewer than six pictures is only as wide as they need; eight make 1668 by 1148.
  const width = Math.min(ACROSS, pictures.length) * (WIDTH + 8);
  const height = Math.ceil(pictures.length / ACROSS) * (HEIGHT + CAPTION + 8);
  await sharp({ create: { width, height, channels: 3, background: GROUND } })
    .composite(tiles.flat())
    .png()
    .toFile(path);
}
