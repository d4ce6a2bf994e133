/**
 * Builds the committed files that the client loads, `files/`, from the sources beside this file:
 *   npm run art                    what its sources changed
 *   npm run art -- icons sounds    these steps, changed or not
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { waitForFolder } from '../../sandbox/enterFolder.mjs';
import { hashOf, STAMPS } from './stamps';
import { steps } from './steps/steps';

const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !(name in steps));
if (unknown.length) throw new Error(`no step ${unknown.join(', ')}; there are ${Object.keys(steps).join(', ')}`);

// files come and go meanwhile: whoever builds the game from them waits
const leave = await waitForFolder('build');
for (const [name, step] of Object.entries(steps)) {
  const now = hashOf(step.sources, step.facts?.());
  const stamps = JSON.parse(readFileSync(STAMPS, 'utf8')) as Record<string, string>;
  if (wanted.length ? !wanted.includes(name) : stamps[name] === now) continue;
  const start = performance.now();
  await step.build(join(import.meta.dirname, 'files'));
  // written after each step: a later one that fails must not cost the earlier ones
  writeFileSync(STAMPS, `${JSON.stringify({ ...stamps, [name]: now }, null, 2)}\n`);
  console.log(`${name}: ${((performance.now() - start) / 1000).toFixed(1)} s`);
}
leave();
