/** Gives every screen its own copy of the background or banner that it shares with others. */
import { copyFileSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';

const ART = 'content/art/files/screen';
const OUT = 'build/assets/module';

export async function spreadScreens(): Promise<void> {
  const shown = JSON.parse(readFileSync(join(ART, 'shown.json'), 'utf8')) as Record<string, string>;
  rmSync(OUT, { recursive: true, force: true });
  for (const [address, picture] of Object.entries(shown)) {
    const file = join(OUT, address);
    mkdirSync(dirname(file), { recursive: true });
    copyFileSync(join(ART, `${picture}.webp`), file);
  }
}
