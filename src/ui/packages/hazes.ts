import { BufferImageSource, Texture } from 'pixi.js';
import { loader } from '#engine/stage/Loader';

const FOLDER = 'assets/module/';
/** The colours of large pictures from top to bottom, four hexadecimal digits each: red, green, blue, opacity. */
let colours: Record<string, string> = {};
const made = new Map<string, Texture>();

export async function loadHazes(): Promise<void> {
  colours = (await loader.load<typeof colours>(`${FOLDER}hazes.data`, 'json')) ?? {};
}

/** What a large picture looks like from very far away. It stands in its place until the picture has come. */
export function hazeOf(url: string): Texture | undefined {
  const digits = url.startsWith(FOLDER) ? colours[url.slice(FOLDER.length)] : undefined;
  if (!digits) return undefined;
  let haze = made.get(digits);
  if (!haze) {
    const resource = Uint8Array.from(digits, (digit) => Number.parseInt(digit, 16) * 17);
    haze = new Texture({ source: new BufferImageSource({ resource, width: 1, height: resource.length / 4 }) });
    made.set(digits, haze);
  }
  return haze;
}
