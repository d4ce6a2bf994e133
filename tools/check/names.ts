/**
 * Fails on classes that share a name, since panels and records find them by it, on pictures that aren't there, and on
 * features that `t_open` doesn't know: they would always be open.
 */
import { existsSync, readFileSync } from 'node:fs';
import { filesIn } from '../files';
import { readTables } from '../tables/schema';

/** Their classes are offered to the game by name. */
const OFFERED = /^src\/(?:features|widgets|battle)\//;
const CLASS = /^export (?:abstract )?class (\w+)/gm;
const PICTURE = /\bgetImgUrl\('([^']+)', PackNameEnum\.(\w+)\)/g;
const FEATURE = /\bOpenConfig\.\w+\('(\w+)'/g;
/** Pictures of the game are drawn files, or made from them as a list says. */
const ART = 'content/art/files';
const copies = JSON.parse(readFileSync(`${ART}/copies.json`, 'utf8')) as Record<string, unknown>;

const features = readTables()
  .find(({ name }) => name === 't_open')!
  .rows.map(({ openKey }) => openKey);

const complaints: string[] = [];
const classes = new Map<string, string>();
for (const name of filesIn('src')) {
  if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
  const file = `src/${name}`;
  const text = readFileSync(file, 'utf8');
  for (const [, cls] of OFFERED.test(file) ? text.matchAll(CLASS) : []) {
    if (classes.has(cls!)) complaints.push(`${file}: the class ${cls} stands in ${classes.get(cls!)}, too`);
    classes.set(cls!, file);
  }
  for (const [, feature] of text.matchAll(FEATURE))
    if (!features.includes(feature)) complaints.push(`${file}: t_open has no ${feature}`);
  for (const [, picture, pkg] of text.matchAll(PICTURE)) {
    const address = `module/${pkg}/${picture}`;
    if (!existsSync(`${ART}/${address}`) && !(address in copies))
      complaints.push(`${file}: there is no picture ${address}`);
  }
}
if (complaints.length) {
  console.error(complaints.join('\n'));
  process.exitCode = 1;
}
