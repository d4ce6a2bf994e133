/** Bundles the page's scripts and writes the page beside them. */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { build, type Rolldown } from 'vite';

/** The scripts that run before the player sees anything, in their order. */
const FIRST = ['index.js', 'libs/libCode_debug.js', 'libs/nxlib.js', 'libs/interface.js', 'libs/LoadingRoot.js'];

/** Everything that these scripts import, and what that imports in turn. */
function partsOf(scripts: string[], bundle: Rolldown.RolldownOutput): string[] {
  const parts = new Set<string>();
  const add = (name: string): void => {
    const chunk = bundle.output.find((file) => file.fileName === name);
    for (const part of chunk?.type === 'chunk' ? [...chunk.imports, ...chunk.dynamicImports] : []) {
      if (parts.has(part)) continue;
      parts.add(part);
      add(part);
    }
  };
  scripts.forEach(add);
  return [...parts];
}

export async function buildPage(folder: string): Promise<void> {
  const bundle = await build({ logLevel: 'warn', build: { outDir: folder, emptyOutDir: true } });
  // they would be found one after another, each a journey to the server later than the last
  const links = partsOf(FIRST, bundle as Rolldown.RolldownOutput).map(
    (part) => `    <link rel="modulepreload" href="${part}" />\n`,
  );
  const page = readFileSync('index.html', 'utf8').replace('  </head>', `${links.join('')}  </head>`);
  writeFileSync(join(folder, 'index.html'), page);
}
