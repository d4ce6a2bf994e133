import { theme } from '#engine/interface/theme';
import { Glyphs } from '#engine/stage/Glyphs';
import { loader } from '#engine/stage/Loader';
import { fonts } from '#engine/stage/textLayout';
import { assetAddress } from './assetAddress';

const FONTS = ['ruizi', 'hy'];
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
    ...[...FONTS, NUMBERS].map((name) => loadFont(name)),
  ]);
  if (!built) return false;
  Object.assign(fonts, built.fonts);
  Glyphs.gradients = built.gradients;
  theme.surfaceInks = built.surfaceInks;
  return true;
}

async function loadFont(name: string, part = ''): Promise<void> {
  const face = new FontFace(name, `url(${assetAddress(`assets/font/${name}${part}.woff2`)})`);
  document.fonts.add(face);
  await face.load().catch(() => {});
}

/** Loads fonts in parts: characters of the sign-in screen first, then those of the first screens, rare ones later. */
export async function loadSigns(part: 'first' | 'rest'): Promise<void> {
  const [signs] = await Promise.all([
    loader.load<string>(`assets/font/${part}.txt`, 'text'),
    ...FONTS.map((name) => loadFont(name, `-${part}`)),
  ]);
  if (signs) Glyphs.redraw(new Set(signs));
}
