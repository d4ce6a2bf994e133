/** Writes `dist/`, the folder that an operator puts on a web server. */
import { cpSync, existsSync, readFileSync } from 'node:fs';
import { readSettings } from '../vite.config';
import { firstScript, writeDist } from './dist';
import { buildPage } from './page';
import { giveUp } from './port';
import { generateStale, inTurn } from './steps';

const OWN = 'config/settings.json';
/** Not beside the sandbox's page, which may be open meanwhile. */
const SITE = 'build/release/site';
const PICTURES = 'content/art/files/platform';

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
    return giveUp(`${file} can't be read: ${(error as Error).message}`);
  }
}
const example = read('config/settings.example.json');
const own: Partial<Given> = existsSync(OWN) ? read(OWN) : {};
const isGiven = (name: string): boolean => !!own[name] && own[name] !== example[name];
const missing = example.required.filter((name) => !isGiven(name));
for (const [id, { folder, fileVersion }] of Object.entries({ 0: {}, ...own.platforms } as Rows))
  if (!folder || !fileVersion) missing.push(`folder and fileVersion in the row "${id}" of platforms`);
if (missing.length) giveUp(`${OWN} lacks ${missing.join(', ')}. config/settings.example.json tells what each means.`);
for (const { folder } of [own.platforms, own.channels].flatMap((rows) => Object.values(rows ?? {})))
  if (folder && !existsSync(`${PICTURES}/${folder}`))
    giveUp(`${OWN} names the folder ${folder}, but there is no ${PICTURES}/${folder} with its login pictures.`);
if (own.test) console.warn('This build is for testers: anyone may sign in as any account.');

await generateStale();
await inTurn(async () => {
  await buildPage(SITE, readSettings(OWN));
  writeDist(SITE, 'dist');
  // where debug runs look for the login screen
  if (own.test) cpSync('dist/Preloading/qn/platform', 'dist/platform', { recursive: true });
});
console.log('dist/ is ready to be put on a web server; the README says how.');
console.log(`Its first script, for a content security policy: ${firstScript('dist')}`);
