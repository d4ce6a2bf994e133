/** Gives each address of a picture or sound that several share its own copy, draws what isn't stored, and makes a small picture of each hero for cards. */
import { copyFileSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import sharp from 'sharp';
import { type Copies, Draughtsman } from '../content/art/recipes/draw';

const ART = 'content/art/files';
const OUT = 'build/assets';
const PICTURES = 'icon/hero/picture/';
const CARDS = 'icon/hero/card/';
/** A list shows twenty cards at once: each is as wide as the finest phone draws it, and no wider. */
const CARD = { width: 240, quality: 85 };

export async function writeCopies(): Promise<void> {
  const copies = JSON.parse(readFileSync(join(ART, 'copies.json'), 'utf8')) as Copies;
  for (const folder of ['module', 'icon', 'audio', 'audioBg', 'spineSmall'])
    rmSync(join(OUT, folder), { recursive: true, force: true });
  const draughtsman = await Draughtsman.open(ART, copies);
  const shared: Record<string, string> = {};
  await Promise.all(
    Object.entries(copies).map(async ([address, made]) => {
      const file = join(OUT, address);
      mkdirSync(dirname(file), { recursive: true });
      if (typeof made === 'object') return writeFileSync(file, await draughtsman.draw(made));
      shared[address] = made;
      copyFileSync(join(ART, made), file);
    }),
  );
  await writeCards(shared);
}

async function writeCards(copies: Record<string, string>): Promise<void> {
  mkdirSync(join(OUT, CARDS), { recursive: true });
  const drawn = new Map<string, Promise<Buffer>>();
  const cardOf = (picture: string): Promise<Buffer> => {
    let card = drawn.get(picture);
    if (!card) {
      card = sharp(join(ART, picture)).resize({ width: CARD.width }).webp({ quality: CARD.quality }).toBuffer();
      drawn.set(picture, card);
    }
    return card;
  };
  const own = readdirSync(join(ART, PICTURES)).map((name) => [PICTURES + name, PICTURES + name]);
  const shared = Object.entries(copies).filter(([address]) => address.startsWith(PICTURES));
  await Promise.all(
    [...own, ...shared].map(async ([address, picture]) =>
      writeFileSync(join(OUT, address!.replace(PICTURES, CARDS)), await cardOf(picture!)),
    ),
  );
}
