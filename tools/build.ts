/** Writes `dist/`, the folder that an operator puts on a web server. */
import { existsSync, readFileSync } from 'node:fs';
import { writeDist } from './dist';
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
writeDist('build/site', 'dist');
console.log('dist/ is ready to be put on a web server; the README says how.');
