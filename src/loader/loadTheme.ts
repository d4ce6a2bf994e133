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

/** The signs of the first screens come at once, rare ones follow when a text asks for them. */
async function loadFont(name: string): Promise<void> {
  const face = new FontFace(name, `url(${assetAddress(`assets/font/${name}.woff2`)})`);
  document.fonts.add(face);
  await face.load().catch(() => {});
}
