/**
 * Builds the files of single figures, for whoever adds somebody or changes one look:
 *   npx tsx content/art/tools/figure.ts seraph_snow,captain
 * The others stay as they are, and so do the stamps: `npm run art` builds everybody.
 */
import { join } from 'node:path';
import { keep } from '../steps/figures';
import { portray } from '../steps/portraits';
import { sculpt, WORK } from '../steps/sculpt';

const files = join(import.meta.dirname, '../files');
const names = (process.argv[2] ?? '').split(',');
for (const figure of await sculpt(names)) keep(files, figure);
await portray(files, join(WORK, 'model'), names);
