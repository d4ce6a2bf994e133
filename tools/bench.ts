/**
 * What the game costs, beside peers that do the same: `npm run bench [name...]` takes all measures, or those whose
 * names begin so. `--json` prints a line for each figure. Nothing fails here but a measure that can't be taken.
 */
import type { Measure } from '../bench/measure';
import { buildStale } from './steps';

const SUBJECTS = ['protocol', 'tables', 'start', 'screens', 'interface', 'world', 'scene'];
const COLUMNS = [24, 14, 14, 8];

const args = process.argv.slice(2);
const asJson = args.includes('--json');
const wanted = args.filter((arg) => !arg.startsWith('--'));
const isWanted = (name: string): boolean => !wanted.length || wanted.some((each) => `${name}.`.startsWith(`${each}.`));
const subjects = SUBJECTS.filter((subject) => !wanted.length || wanted.some((each) => each.split('.')[0] === subject));

if (!subjects.length) {
  console.error(`There are measures of ${SUBJECTS.join(', ')}.`);
  process.exit(1);
}
const print = (line: string): boolean => process.stdout.write(`${line}\n`);
// only the figures may be printed
if (asJson) console.log = console.error;

const row = (...cells: string[]): string =>
  cells.map((cell, i) => (i ? cell.padStart(COLUMNS[i]!) : cell.padEnd(COLUMNS[i]!))).join('');
const rounded = (value: number): number => Number(value.toPrecision(3));

async function take({ name, unit, run }: Measure): Promise<void> {
  const { ours, peer } = await run();
  // every line has all names
  const ratio = peer === undefined ? null : rounded(ours / peer);
  if (asJson)
    return void print(
      JSON.stringify({ name, ours: rounded(ours), peer: peer === undefined ? null : rounded(peer), ratio, unit }),
    );
  const cell = (value?: number): string => (value === undefined ? '' : `${rounded(value)} ${unit}`.trim());
  print(row(name, cell(ours), cell(peer), `${ratio ?? ''}`));
}

await buildStale();
if (!asJson) print(row('', 'ours', 'peer', 'ratio'));
for (const subject of subjects) {
  // imported here, since it reads what was just built
  const { measures } = (await import(`../bench/${subject}`)) as { measures: Measure[] };
  for (const measure of measures.filter(({ name }) => isWanted(name))) {
    try {
      await take(measure);
    } catch (error) {
      console.error(`${measure.name} could not be measured:`, error);
      process.exitCode = 1;
    }
  }
}
process.exit();
