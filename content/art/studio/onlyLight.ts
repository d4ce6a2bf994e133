/** What is black becomes clear: it must not darken what will lie behind the picture. */
export function onlyLight(source: HTMLCanvasElement, width: number, height: number): HTMLCanvasElement {
  const out = document.createElement('canvas');
  out.width = width;
  out.height = height;
  const c = out.getContext('2d')!;
  c.drawImage(source, 0, 0, width, height);
  const picture = c.getImageData(0, 0, width, height);
  const { data } = picture;
  for (let i = 0; i < data.length; i += 4) {
    const strongest = Math.max(data[i], data[i + 1], data[i + 2]);
    for (let k = 0; k < 3 && strongest; k++) data[i + k] *= 255 / strongest;
    data[i + 3] *= strongest / 255;
  }
  c.putImageData(picture, 0, 0);
  return out;
}
