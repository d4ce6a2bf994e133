/** Fails on an import that runs up the floors of `src`, and on a feature that imports another one's views. */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';

/** From the ground up: a folder may import from its own floor and from those below. */
const FLOORS = [
  ['engine'],
  ['core', 'net'],
  ['protocol'],
  ['ui', 'render', 'anim'],
  ['rules'],
  ['widgets', 'scene'],
  ['battle'],
  ['features', 'devtools'],
  ['boot', 'loader', 'game'],
];

const source = resolve('src');
const floorOf = (folder: string) => FLOORS.findIndex((names) => names.includes(folder));
const IMPORT = /^(?:import|export)\s+(?!type\s)(?:[^'";]*?\sfrom\s+)?'([^']+)'/gm;

/** The folder path below `src` that a specifier names, or nothing for packages. */
function target(file: string, specifier: string): string | undefined {
  if (specifier.startsWith('#')) return specifier.slice(1);
  if (specifier.startsWith('.')) return relative(source, join(dirname(file), specifier));
  return undefined;
}

const complaints: string[] = [];
for (const name of readdirSync(source, { recursive: true, encoding: 'utf8' })) {
  if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
  const from = name.split('/');
  if (from.length < 2) continue;
  const floor = floorOf(from[0]!);
  if (floor < 0) complaints.push(`src/${name}: the folder ${from[0]} stands on no floor`);
  for (const [, specifier] of readFileSync(join(source, name), 'utf8').matchAll(IMPORT)) {
    const to = target(join(source, name), specifier!)?.split('/');
    if (!to) continue;
    const up = to[0] === '..' || floorOf(to[0]!) > floor;
    const strangersView = from[0] === 'features' && to[0] === 'features' && from[1] !== to[1] && to.includes('views');
    if (up) complaints.push(`src/${name}: imports up, from ${specifier}`);
    if (strangersView) complaints.push(`src/${name}: imports another family's view, ${specifier}`);
  }
}
if (complaints.length) {
  console.error(complaints.join('\n'));
  process.exitCode = 1;
}
