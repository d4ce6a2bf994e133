/*
 * Lays pictures out in a grid, row by row from the top left, and writes them as one PNG. The first
 * picture's size sets every cell, so the list must not be empty.
 */
import sharp from 'sharp';

/** Pictures of one size side by side. */
export async function contactSheet(file: string, pictures: Buffer[], columns: number): Promise<void> {
  const gap = 6;
  const { width, height } = await sharp(pictures[0]).metadata();
  // With 4 columns, picture 5 lands in column 1 of row 1.
  const cells = pictures.map((input, i) => ({
    input,
    left: gap + (i % columns) * (width + gap),
    top: gap + Math.floor(i / columns) * (height + gap),
  }));
  const rows = Math.ceil(pictures.length / columns);
  const size = { width: (width + gap) * columns + gap, height: (height + gap) * rows + gap };
  await sharp({ create: { ...size, channels: 3, background: '#10121c' } })
    .composite(cells)
    .png()
    .toFile(file);
}
