/** Gives each address of a picture or sound that several share its own copy, draws what isn't stored, and makes a small picture of each hero for cards. */
import { copyFileSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import sharp from 'sharp';
import { type Copies, Draughtsman } from '../content/art/recipes/draw';
import { filesIn, namesIn } from './files';

const ART = 'content/art/files';
const OUT = 'build/assets';
const PICTURES = 'icon/hero/picture/';
const CARDS = 'icon/hero/card/';
const FOLDERS = ['module', 'icon', 'style', 'audio', 'audioOgg', 'audioBg', 'spineSmall'];
/** A list shows twenty cards at once: each is as wide as the finest phone draws it, and no wider. */
const CARD = { width: 240, quality: 85 };

/** From this size on a picture is a ground: whole screens would stay empty until it has come. */
const GROUND = [700, 1000] as const;
/** So many colours tell what it looks like. */
const STRIPES = 6;

const oggOf = (sound: string): string => sound.replace(/^audio\/(.+)\.mp3$/, 'audioOgg/$1.ogg');

export async function writeCopies(): Promise<void> {
  const copies = JSON.parse(readFileSync(join(ART, 'copies.json'), 'utf8')) as Copies;
  const draughtsman = await Draughtsman.open(ART, copies);
  const shared: Record<string, string> = {};
  const written = new Set<string>();
  /** Where the file of an address belongs. */
  const placeOf = (address: string): string => {
    const file = join(OUT, address);
    mkdirSync(dirname(file), { recursive: true });
    written.add(file);
    return file;
  };
  await Promise.all(
    Object.entries(copies).map(async ([address, made]) => {
      const file = placeOf(address);
      if (typeof made === 'object') return writeFileSync(file, await draughtsman.draw(made));
      shared[address] = made;
      copyFileSync(join(ART, made), file);
      // the native shell has its own format
      if (address.startsWith('audio/')) copyFileSync(join(ART, oggOf(made)), placeOf(oggOf(address)));
    }),
  );
  // weak phones get the same figures
  for (const name of namesIn(join(ART, 'spine'))) copyFileSync(join(ART, 'spine', name), placeOf(`spineSmall/${name}`));
  await writeCards(shared, placeOf);
  writeFileSync(placeOf('module/hazes.data'), JSON.stringify(await hazes()));
  // others go last: a page that is open meanwhile finds all that it asks for
  for (const folder of FOLDERS)
    for (const name of filesIn(join(OUT, folder))) {
      const file = join(OUT, folder, name);
      if (!written.has(file) && statSync(file).isFile()) rmSync(file);
    }
}

async function writeCards(copies: Record<string, string>, placeOf: (address: string) => string): Promise<void> {
  const drawn = new Map<string, Promise<Buffer>>();
  const cardOf = (picture: string): Promise<Buffer> => {
    let card = drawn.get(picture);
    if (!card) {
      card = sharp(join(ART, picture)).resize({ width: CARD.width }).webp({ quality: CARD.quality }).toBuffer();
      drawn.set(picture, card);
    }
    return card;
  };
  const own = namesIn(join(ART, PICTURES)).map((name) => [PICTURES + name, PICTURES + name]);
  const shared = Object.entries(copies).filter(([address]) => address.startsWith(PICTURES));
  await Promise.all(
    [...own, ...shared].map(async ([address, picture]) =>
      writeFileSync(placeOf(address!.replace(PICTURES, CARDS)), await cardOf(picture!)),
    ),
  );
}

/** The colours of all grounds from top to bottom. */
async function hazes(): Promise<Record<string, string>> {
  const known = new Map<string, Promise<string>>();
  const read = async (file: Buffer): Promise<string> => {
    const picture = sharp(file);
    const { width = 0, height = 0 } = await picture.metadata();
    if (width < GROUND[0] || height < GROUND[1]) return '';
    const colours = await picture.ensureAlpha().resize(1, STRIPES, { fit: 'fill' }).raw().toBuffer();
    return Array.from(colours, (value) => Math.round(value / 17).toString(16)).join('');
  };
  const pictures = [ART, OUT].flatMap((root) =>
    filesIn(join(root, 'module'))
      .filter((name) => /\.(jpg|png)$/.test(name))
      .sort()
      .map((name) => [name, join(root, 'module', name)] as const),
  );
  const all = await Promise.all(
    pictures.map(async ([name, path]) => {
      const file = readFileSync(path);
      const key = file.toString('latin1');
      if (!known.has(key)) known.set(key, read(file));
      return [name, await known.get(key)!] as const;
    }),
  );
  return Object.fromEntries(all.filter(([, colours]) => colours));
}
