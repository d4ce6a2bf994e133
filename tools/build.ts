/** Writes `dist/`, the folder that an operator puts on a web server. */
import { existsSync, readFileSync } from 'node:fs';
import { firstScript, writeDist } from './dist';
import { buildStale, inTurn } from './steps';

type Rows = Record<string, { fileVersion?: string; folder?: string }>;
interface Given extends Record<string, unknown> {
  required: string[];
  platforms?: Rows;
  channels?: Rows;
}
function read(file: string): Given {
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Given;
  } catch (error) {
    console.error(`${file} can't be read: ${(error as Error).message}`);
    process.exit(1);
  }
}
const example = read('config/settings.example.json');
const own: Partial<Given> = existsSync('config/settings.json') ? read('config/settings.json') : {};
const isGiven = (name: string): boolean => !!own[name] && own[name] !== example[name];
const { fileVersion, folder } = own.platforms?.['0'] ?? {};
const missing = example.required.filter((name) => !isGiven(name));
if (!fileVersion || !folder) missing.push('platforms with a row "0" that has folder and fileVersion');
if (missing.length) {
  console.error(
    `config/settings.json lacks ${missing.join(', ')}. config/settings.example.json tells what each means.`,
  );
  process.exit(1);
}
const PICTURES = 'content/art/files/platform';
for (const { folder } of [own.platforms, own.channels].flatMap((rows) => Object.values(rows ?? {}))) {
  if (folder === undefined || existsSync(`${PICTURES}/${folder}`)) continue;
  console.error(
    `config/settings.json names the folder ${folder}, but ${PICTURES}/ has no login pictures of that name.`,
  );
  process.exit(1);
}
if (own.test) console.warn('This build is for testers: anyone may sign in as any account.');

await buildStale('config/settings.json');
await inTurn(() => writeDist('build/site', 'dist'));
console.log('dist/ is ready to be put on a web server; the README says how.');
console.log(`Its first script, for a content security policy: ${firstScript('dist')}`);
