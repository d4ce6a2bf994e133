import { theme } from '#engine/interface/theme';
import { Glyphs } from '#engine/stage/Glyphs';
import { loader } from '#engine/stage/Loader';
import { fonts } from '#engine/stage/textLayout';
import { scriptAddress } from './assetAddress';

const READING = 'ruizi';
const TITLES = 'hy';
const NUMBERS = 'num';

interface BuiltTheme {
  fonts: typeof fonts;
  gradients: typeof Glyphs.gradients;
  surfaceInks: typeof theme.surfaceInks;
}

/** Loads fonts, colours and gradients, which every panel needs; false when that fails. */
export async function loadTheme(): Promise<boolean> {
  const [built] = await Promise.all([
    loader.load<BuiltTheme>('assets/fui/theme.json', 'json', 0),
    ...[READING, TITLES, NUMBERS].map((name) => loadFont(name)),
  ]);
  if (!built) return false;
  Object.assign(fonts, built.fonts);
  Glyphs.gradients = built.gradients;
  theme.surfaceInks = built.surfaceInks;
  return true;
}

/** Answers whether it came. */
async function loadFont(name: string, part = ''): Promise<boolean> {
  // the browser takes the first that it can have
  const places = loader.placesOf(`assets/font/${name}${part}.woff2`).map((address) => `url(${address})`);
  const face = new FontFace(name, places.join());
  document.fonts.add(face);
  return face.load().then(
    () => true,
    () => {
      document.fonts.delete(face);
      return false;
    },
  );
}

/** The signs of each part that follows those of the sign-in screen. */
let parts: Set<string>[] = [];
/** Parts that have come or are on their way. */
const asked = new Set<string>();

async function loadPart(font: string, part: number): Promise<void> {
  const key = `${font}-${part}`;
  if (asked.has(key)) return;
  asked.add(key);
  if (await loadFont(font, `-${part}`)) Glyphs.redraw(parts[part]!);
  // asked for again with the next sign
  else asked.delete(key);
}

const PARTS = 'assets/font/parts.txt';

/** Loads what the first screens show. From then on a new sign brings its part along. */
export async function loadSigns(address = PARTS): Promise<void> {
  const list = await loader.load<string>(address, 'text', 0);
  if (!list) return;
  const lines = list.split('\n');
  // an empty line stands after the parts that are needed up to the first fight
  const early = lines.indexOf('');
  parts = lines.filter(Boolean).map((signs) => new Set(signs));
  Glyphs.onNew = (font, sign) => {
    const part = parts.findIndex((signs) => signs.has(sign));
    if (part >= 0) void loadPart(font === TITLES ? font : READING, part);
  };
  // few titles are seen so early
  await Promise.all([loadPart(TITLES, 0), ...parts.slice(0, early).map((_, part) => loadPart(READING, part))]);
}
/** A silent content server would keep them for half a minute, with holes in all texts: they lie beside the page, too. */
export async function loadMissingSigns(): Promise<void> {
  if (!parts.length) await loadSigns(scriptAddress(PARTS));
}
/** Loads all others while nothing else is on its way, so that texts which nobody knows beforehand find them there. */
export async function loadRareSigns(): Promise<void> {
  for (const font of [READING, TITLES]) {
    for (const part of parts.keys()) {
      await loader.rest();
      await loadPart(font, part);
    }
  }
}
