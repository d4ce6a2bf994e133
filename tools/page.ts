/** Bundles the page's scripts and writes the page beside them. */
import { copyFileSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'vite';

export async function buildPage(folder: string): Promise<void> {
  await build({ logLevel: 'warn', build: { outDir: folder, emptyOutDir: true } });
  copyFileSync('index.html', join(folder, 'index.html'));
}
