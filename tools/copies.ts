/** Gives each address of a picture or sound that several share its own copy. */
import { copyFileSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';

const ART = 'content/art/files';
const OUT = 'build/assets';

export async function writeCopies(): Promise<void> {
  const copies = JSON.parse(readFileSync(join(ART, 'copies.json'), 'utf8')) as Record<string, string>;
  for (const folder of ['module', 'icon', 'audio', 'spineSmall'])
    rmSync(join(OUT, folder), { recursive: true, force: true });
  for (const [address, picture] of Object.entries(copies)) {
    const file = join(OUT, address);
    mkdirSync(dirname(file), { recursive: true });
    copyFileSync(join(ART, picture), file);
  }
}
