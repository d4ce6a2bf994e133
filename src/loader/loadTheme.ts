import { theme } from '#engine/interface/theme';
import { Glyphs } from '#engine/stage/Glyphs';
import { loader } from '#engine/stage/Loader';
import { fonts } from '#engine/stage/textLayout';
import { assetAddress } from './assetAddress';

const FONTS = ['ruizi', 'hy'];

interface BuiltTheme {
  fonts: typeof fonts;
  gradients: typeof Glyphs.gradients;
  surfaceInks: typeof theme.surfaceInks;
}

/** What every panel is drawn with: typefaces, inks, gradients. */
export async function loadTheme(): Promise<void> {
  const [built] = await Promise.all([
    loader.load<BuiltTheme>('assets/fui/theme.json', 'json', 0),
    ...FONTS.map((name) => loadFont(name)),
  ]);
  if (!built) return;
  Object.assign(fonts, built.fonts);
  Glyphs.gradients = built.gradients;
  theme.surfaceInks = built.surfaceInks;
}

async function loadFont(name: string, part = ''): Promise<void> {
  const face = new FontFace(name, `url(${assetAddress(`assets/font/${name}${part}.woff2`)})`);
  document.fonts.add(face);
  await face.load().catch(() => {});
}

/** The signs of the first screens come at once, all others when the game has begun. */
export async function loadRareSigns(): Promise<void> {
  await Promise.all(FONTS.map((name) => loadFont(name, '-rest')));
  // what was drawn meanwhile came from a font of the system
  Glyphs.reset(Glyphs.resolution);
}
