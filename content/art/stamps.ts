/** Tells whether the committed files are still what their sources give. */
import { createHash } from 'node:crypto';
import { readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { namesIn } from '../../tools/files';

/** For each step the hash of the sources from which its files were built. */
export const STAMPS = join(import.meta.dirname, 'stamps.json');

export function hashOf(sources: string[], facts?: unknown): string {
  const sum = createHash('sha256').update(JSON.stringify(facts ?? ''));
  const add = (path: string): void => {
    const file = join(import.meta.dirname, path);
    if (statSync(file).isDirectory()) for (const name of namesIn(file)) add(`${path}/${name}`);
    else if (!path.endsWith('.test.ts')) sum.update(path).update(readFileSync(file));
  };
  sources.forEach(add);
  return sum.digest('hex').slice(0, 16);
}
