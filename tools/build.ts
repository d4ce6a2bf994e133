/** Writes `dist/`, the folder that an operator puts on a web server. */
import { cpSync, existsSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { WELCOMING } from '../src/loader/page/welcoming';
import { buildStale } from './steps';

const example = JSON.parse(readFileSync('config/settings.example.json', 'utf8')) as Record<string, unknown>;
const own = existsSync('config/settings.json')
  ? (JSON.parse(readFileSync('config/settings.json', 'utf8')) as Record<string, unknown>)
  : {};
const missing = (example.required as string[]).filter((name) => own[name] === undefined || own[name] === '');
if (missing.length) {
  console.error(
    `config/settings.json lacks ${missing.join(', ')}. config/settings.example.json tells what each means.`,
  );
  process.exit(1);
}
if (own.test) console.warn('This build is for testers: anyone may sign in as any account.');

await buildStale();
rmSync('dist', { recursive: true, force: true });
for (const [from, to] of [
  ['build/site', 'dist'],
  ['content/art/files', 'dist/assets'],
  ['build/assets', 'dist/assets'],
  // every kind of device asks for a set of its own
  ['build/assets3dBin', 'dist/assets3dBin'],
  ['build/assets3dBin', 'dist/assets3dLow'],
  ['build/assets3dBin', 'dist/assets3dIos'],
  ['build/assets3dBin', 'dist/assets3dIosLow'],
  ['build/nxupdate', 'dist/nxupdate'],
  ['content/txt', 'dist/txt'],
  ['content/art/files/platform', 'dist/Preloading/qn/platform'],
] as const) {
  cpSync(from, to, { recursive: true });
}
// the login screen belongs to each platform, not to a server's content
for (const folder of readdirSync('dist/Preloading/qn/platform')) {
  for (const file of readdirSync('build/assets/fui/ui').filter((name) => name.startsWith('Login'))) {
    cpSync(`build/assets/fui/ui/${file}`, `dist/Preloading/qn/platform/${folder}/login/${file}`);
  }
  for (const file of WELCOMING.flatMap(({ hero }) => [`spine/${hero}.json`, `icon/hero/picture/${hero}.png`])) {
    cpSync(`content/art/files/${file}`, `dist/Preloading/qn/platform/${folder}/${file}`);
  }
}
console.log('dist/ is ready to be put on a web server.');
