/** `content/interface/*.ui` to the packages that the game loads. */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import type { PackageDescription } from '#engine/interface/packageFormat';
import { packSheets, RESOLUTION, skinPicture } from './Atlas';
import { fontMetrics } from './fonts';
import { type Package, type Panels, readPanels, SHARED } from './Panels';
import { gradients, surfaceInks } from './theme/texts';

const PACKAGES = 'build/assets/fui';

/** Ids by which the game addresses some items; every other package takes one from its name. */
const IDS: Record<string, string> = {
  Common: 'a60u8lip',
  FightNum: '11a3pdu1',
  SevenDayTarget: 'atdkx3s7',
  Num: 'ndur8wcr',
};

type Files = Map<string, string | Buffer>;

/**
 * Everything is gathered in memory first. The keys of `files` then decide both what is deleted and
 * what is written, so each output has to be in the map before the folders are cleared.
 */
export async function buildInterface(): Promise<void> {
  const panels = readPanels();
  const files: Files = new Map([
    [`${PACKAGES}/theme.json`, JSON.stringify({ fonts: fontMetrics, gradients, surfaceInks })],
  ]);
  await Promise.all(panels.packages.map((each) => addFiles(files, each, panels)));
  for (const folder of [`${PACKAGES}/ui`, `${PACKAGES}/mc`]) {
    mkdirSync(folder, { recursive: true });
    // Removes what packages or sheets that no longer exist have left behind. `theme.json` lies
    // outside both folders and is not touched.
    for (const name of readdirSync(folder)) if (!files.has(`${folder}/${name}`)) rmSync(`${folder}/${name}`);
  }
  // only changed files are written, so that tools and open pages don't reload the others
  for (const [path, content] of files) {
    if (!existsSync(path) || !readFileSync(path).equals(Buffer.from(content))) writeFileSync(path, content);
  }
}

async function addFiles(files: Files, { name, items }: Package, panels: Panels): Promise<void> {
  const skins = panels.skinsIn(name);
  // Outside the shared packages every picture counts as early, so only `Common` and `Shared` can
  // get later sheets.
  const isEarly = (skin: string): boolean => !SHARED.has(name) || panels.isEarly(skin);
  const sheets = await packSheets(skins.filter(isEarly).map(skinPicture));
  // Has to be read before the later sheets are appended below, since it marks where they begin.
  const early = sheets.files.length;
  const shows = panels.laterIn(name);
  const later = await packSheets(skins.filter((skin) => !isEarly(skin)).map(skinPicture));
  // `a` is an index into the package's list of sheets. With two early sheets, a picture on later
  // sheet 0 moves to 2.
  for (const [skin, image] of Object.entries(later.images)) sheets.images[skin] = { ...image, a: image.a + early };
  sheets.files.push(...later.files);
  // The first sheet has no number: `Common_atlas0.png`, then `Common_atlas0_1.png`.
  const atlases = sheets.files.map((_, i) => `${name}_atlas0${i ? `_${i}` : ''}.png`);
  const description: PackageDescription = {
    id: IDS[name] ?? name.toLowerCase().padEnd(8, '0').slice(0, 8),
    name,
    res: RESOLUTION,
    atlases,
    ...(early < atlases.length && { early }),
    ...(shows.length && { shows }),
    items: { ...items, ...sheets.images },
  };
  const folder = `${PACKAGES}/${name.startsWith('MC') ? 'mc' : 'ui'}`;
  // Addresses are settled in the finished text, so those nested deep inside items are reached too.
  files.set(`${folder}/${name}.bin`, panels.settle(name, JSON.stringify(description)));
  for (const [i, file] of sheets.files.entries()) files.set(`${folder}/${atlases[i]}`, file);
}
