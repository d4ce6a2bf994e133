/**
 * What the game must survive: `npm run soak [name...]` tries everything, or only the named. `--json` prints a line for
 * each, `--seed=7` draws other lots, `--days=30` plays longer. It is bounded in count and time, and speaks to this
 * machine only.
 */
import type { Trial } from '../test/soak/trial';
import { buildStale } from './steps';

const NAMES = [
  'frames',
  'cuts',
  'refusals',
  'views',
  'again',
  'maps',
  'context',
  'files',
  'faults',
  'crash',
  'opening',
  'days',
  'deeds',
  'twins',
  'year',
  'life',
  'week',
  'taps',
  'round',
  'late',
  'roam',
];
/** Similar losses are reported only so many times. */
const TOLD = 10;

const args = process.argv.slice(2);
const asJson = args.includes('--json');
const numberOf = (name: string): number | undefined =>
  Number(args.find((arg) => arg.startsWith(`--${name}=`))?.split('=')[1]) || undefined;
const terms = { seed: numberOf('seed'), days: numberOf('days') };
const wanted = args.filter((arg) => !arg.startsWith('--'));
const unknown = wanted.filter((name) => !NAMES.includes(name));
if (unknown.length) {
  console.error(`There is no ${unknown.join(', ')}, but ${NAMES.join(', ')}.`);
  process.exit(1);
}
const print = (line: string): boolean => process.stdout.write(`${line}\n`);
if (asJson) console.log = console.error;

await buildStale();
for (const name of NAMES.filter((each) => !wanted.length || wanted.includes(each))) {
  const start = performance.now();
  // imported here, since it uses what was just built
  const trial = ((await import(`../test/soak/${name}`)) as Record<string, Trial>)[name]!;
  let lost = 0;
  const lose = (why: unknown): void => {
    if (++lost <= TOLD) console.error(`${name}:`, why);
  };
  const tried = await trial(lose, terms);
  if (asJson) print(JSON.stringify({ name, tried, survived: tried - lost, lost }));
  else {
    const seconds = ((performance.now() - start) / 1000).toFixed(0);
    print(`${name.padEnd(10)} tried ${tried}, survived ${tried - lost}, lost ${lost}  (${seconds} s)`);
  }
  if (lost) process.exitCode = 1;
}
process.exit();
