/** Writes `dist/`, the folder that an operator puts on a web server. */
import { cpSync, existsSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { readSettings } from '../vite.config';
import { firstScript, writeDist } from './dist';
import { buildPage } from './page';
import { giveUp } from './port';
import { generateStale, inTurn } from './steps';

const OWN = 'config/settings.json';
/** Not beside the sandbox's page, which may be open meanwhile. */
const SITE = 'build/release/site';
const PICTURES = 'content/art/files/platform';
/** Becomes `dist/` when it is whole, so that a build that fails leaves the last release. */
const DRAFT = 'dist.new';

type Rows = Record<string, { fileVersion?: string; folder?: string }>;
interface Given extends Record<string, unknown> {
  platforms?: Rows;
  channels?: Rows;
}
function readOwn(): Given {
  try {
    return existsSync(OWN) ? (readSettings(OWN) as Given) : {};
  } catch (error) {
    return giveUp(`${OWN} can't be read: ${(error as Error).message}`);
  }
}
const own = readOwn();
const example = JSON.parse(readFileSync('config/settings.example.json', 'utf8')) as Given & { required: string[] };
const known = Object.keys(example).map((name) => name.replace('//', ''));
const unknown = Object.keys(own).filter((name) => !known.includes(name));
if (unknown.length) giveUp(`${OWN} sets ${unknown.join(', ')}: config/settings.example.json has no such name.`);
const HOSTS = ['backEnd', 'contentServer', 'publisherScript', 'agentDomain', 'loginHosts'];
const schemed = HOSTS.filter((name) => /(^|,)\w*:?\/\//.test(String(own[name])));
if (schemed.length) giveUp(`${OWN}: write ${schemed.join(', ')} without https://, since the page adds its own scheme.`);
const isGiven = (name: string): boolean => !!own[name] && own[name] !== example[name];
const missing = example.required.filter((name) => !isGiven(name));
for (const [id, { folder, fileVersion }] of Object.entries({ 0: {}, ...own.platforms } as Rows))
  if (!folder || !fileVersion) missing.push(`folder and fileVersion in the row "${id}" of platforms`);
if (missing.length) giveUp(`${OWN} lacks ${missing.join(', ')}. config/settings.example.json tells what each means.`);
if (!/^[\da-f]{32}$/.test(String(own.signKey))) giveUp(`${OWN}: signKey must be 32 lowercase hexadecimal characters.`);
for (const { folder } of [own.platforms, own.channels].flatMap((rows) => Object.values(rows ?? {})))
  if (folder && !existsSync(`${PICTURES}/${folder}`))
    giveUp(`${OWN} names the folder ${folder}, but there is no ${PICTURES}/${folder} with its login pictures.`);
if (own.test) console.warn('This build is for testers: anyone may sign in as any account.');

await generateStale();
await inTurn(async () => {
  await buildPage(SITE, own);
  writeDist(SITE, DRAFT);
  // where debug runs look for the pictures of the login screen, and the native shell in the folder of a server
  cpSync(`${DRAFT}/Preloading/qn/platform`, `${DRAFT}/platform`, { recursive: true });
  rmSync('dist', { recursive: true, force: true });
  renameSync(DRAFT, 'dist');
});
console.log('dist/ is ready to be put on a web server; the README says how.');
console.log(`Its first script, for a content security policy: ${firstScript('dist')}`);
