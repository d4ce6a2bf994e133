/** Fails on an import that runs up the floors of `src` or the rooms of the sandbox, and on a feature that imports another one. */
import { readFileSync } from 'node:fs';
import { posix } from 'node:path';
import { filesIn } from '../files';

/** From the bottom up: a folder may import from its own floor and those below. */
const FLOORS = [
  ['engine'],
  ['core', 'net'],
  ['protocol'],
  ['rules'],
  ['ui', 'render', 'anim'],
  ['widgets', 'scene'],
  ['battle'],
  ['features'],
  ['boot', 'loader', 'game'],
];

const floorOf = (folder: string) => FLOORS.findIndex((names) => names.includes(folder));
/** The sandbox uses the client's rules, but none of its screens. */
const SANDBOX = floorOf('rules');
/** The rooms of `sandbox/game`: each uses only those before it. */
const ROOMS = ['time', 'people', 'goods', 'fights', 'ranks', 'rules'];
const IMPORT = /^(?:import|export)\s+(?!type\s)(?:[^'";]*?\sfrom\s+)?'([^']+)'/gm;

/** The folder path below `src` that a specifier names, or nothing for packages and mere texts. */
function target(file: string, specifier: string): string | undefined {
  if (specifier.endsWith('?raw')) return undefined;
  if (specifier.startsWith('#')) return specifier.slice(1);
  if (specifier.startsWith('.')) return posix.relative('src', posix.join(posix.dirname(file), specifier));
  return undefined;
}

const complaints: string[] = [];
function* importsIn(folder: string): Generator<[file: string, specifier: string, to: string[]]> {
  for (const name of filesIn(folder)) {
    if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
    const file = `${folder}/${name}`;
    for (const [, specifier] of readFileSync(file, 'utf8').matchAll(IMPORT)) {
      const to = target(file, specifier!)?.split('/');
      if (to) yield [name, specifier!, to];
    }
  }
}

for (const [name, specifier, to] of importsIn('src')) {
  const from = name.split('/');
  if (from.length < 2) continue;
  const floor = floorOf(from[0]!);
  if (floor < 0) complaints.push(`src/${name}: the folder ${from[0]} stands on no floor`);
  const up = to[0] === '..' || floorOf(to[0]!) > floor;
  const isStranger = from[0] === 'features' && to[0] === 'features' && from[1] !== to[1];
  if (up) complaints.push(`src/${name}: imports up, from ${specifier}`);
  if (isStranger) complaints.push(`src/${name}: imports another family, ${specifier}; only its types may be`);
}
for (const [name, specifier, to] of importsIn('sandbox')) {
  if (floorOf(to[0]!) > SANDBOX)
    complaints.push(`sandbox/${name}: the rules are as far up as it may reach, not ${specifier}`);
  const room = ROOMS.indexOf(name.split('/')[1]!);
  if (room >= 0 && to[1] === 'sandbox' && ROOMS.indexOf(to[3]!) > room)
    complaints.push(`sandbox/${name}: ${specifier} lies in a later room`);
}
if (complaints.length) {
  console.error(complaints.join('\n'));
  process.exitCode = 1;
}
