/** Puts a built page and all content into one folder, ready for any web server. */
import { createHash } from 'node:crypto';
import { cpSync, readFileSync, rmSync } from 'node:fs';
import { WELCOMING } from '../src/loader/page/welcoming';
import { namesIn } from './files';
import { writeVersions } from './versions';

export function writeDist(site: string, folder: string): void {
  rmSync(folder, { recursive: true, force: true });
  for (const [from, to] of [
    [site, ''],
    ['content/art/files', 'assets'],
    ['build/assets', 'assets'],
    ['build/assets3dBin', 'assets3dBin'],
    ['content/txt', 'txt'],
    ['content/art/files/platform', 'Preloading/qn/platform'],
    ['content/art/files/unpack', 'Preloading/unpack'],
  ] as const) {
    cpSync(from, `${folder}/${to}`, { recursive: true });
  }
  // the login screen belongs to each platform, not to a server's content
  for (const platform of namesIn(`${folder}/Preloading/qn/platform`)) {
    const own = `${folder}/Preloading/qn/platform/${platform}`;
    for (const file of namesIn('build/assets/fui/ui').filter((name) => name.startsWith('Login'))) {
      cpSync(`build/assets/fui/ui/${file}`, `${own}/login/${file}`);
    }
    for (const file of WELCOMING.flatMap(({ hero }) => [`spine/${hero}.json`, `icon/hero/picture/${hero}.png`])) {
      cpSync(`content/art/files/${file}`, `${own}/${file}`);
    }
  }
  writeVersions(folder);
}

/** By this name a content security policy lets the one script run that stands in the page itself. */
export function firstScript(folder: string): string {
  const [, script = ''] = /<script>(.*?)<\/script>/s.exec(readFileSync(`${folder}/index.html`, 'utf8')) ?? [];
  return `'sha256-${createHash('sha256').update(script).digest('base64')}'`;
}
