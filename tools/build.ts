/** Writes `dist/`, the folder that an operator puts on a web server. */
import { cpSync, existsSync, readFileSync, rmSync } from 'node:fs';
import { buildPage } from './page';
import { generateStale } from './steps';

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

await generateStale();
rmSync('dist', { recursive: true, force: true });
await buildPage('dist');
cpSync('content/art/files', 'dist/assets', { recursive: true });
cpSync('build/assets', 'dist/assets', { recursive: true });
console.log('dist/ is ready to be put on a web server.');
