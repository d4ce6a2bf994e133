/** All pictures of the lists, by full address. */
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { namesIn } from '../../../tools/files';
import type { Recipe } from '../recipes/Recipe';
import type { Photo, Pictures } from './Picture';

const FOLDER = join(import.meta.dirname, 'lists');

/**
 * `Copy/speed.png` becomes `module/Copy/speed.png`, while `icon/hero/closeup/10501.png` stays as
 * it is.
 */
export const addressOf = (name: string): string => (/^(icon|spine)\//.test(name) ? name : `module/${name}`);

async function read(): Promise<[address: string, picture: Photo | Recipe][]> {
  const lists = await Promise.all(
    namesIn(FOLDER).map(async (file) => {
      // A dynamic import wants a file URL here: the drive letter of a Windows path would be taken
      // for a URL scheme.
      const module = (await import(pathToFileURL(join(FOLDER, file)).href)) as { default: Pictures };
      return Object.entries(module.default);
    }),
  );
  // The entries stay pairs, so an address given in two lists appears twice instead of one
  // replacing the other.
  return lists.flat().map(([name, picture]) => [addressOf(name), picture]);
}

/**
 * Importers wait here until the lists have loaded, and a list that throws fails them too.
 */
const all = await read();

/** Taken by the photographer and stored. */
export const photos = all.filter((entry): entry is [string, Photo] => 'camera' in entry[1]);
/** Made by the client's build. */
export const recipes = all.filter((entry): entry is [string, Recipe] => !('camera' in entry[1]));
