/** Writes which version each file of the content has, so that browsers keep what did not change. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { formatStamp } from './format';
import { writeVersionMap } from './tables/dataFiles';

/** Folders of the content, and the path at which they are served. */
const CONTENT = [
  ['content/art/files', 'assets'],
  ['build/assets', 'assets'],
  ['build/site/js', 'js'],
  ['build/site/libs', 'libs'],
];

export async function writeVersions(): Promise<void> {
  const versions: Record<string, string> = {};
  const add = (folder: string, path: string): void => {
    for (const name of readdirSync(folder).sort()) {
      const file = join(folder, name);
      if (statSync(file).isDirectory()) add(file, `${path}/${name}`);
      else versions[`${path}/${name}`] = createHash('md5').update(readFileSync(file)).digest('hex').slice(0, 8);
    }
  };
  for (const [folder, path] of CONTENT) if (existsSync(folder!)) add(folder!, path!);

  const list = writeVersionMap(versions);
  mkdirSync('build/nxupdate', { recursive: true });
  writeFileSync('build/nxupdate/filesVersion.data', list);
  const filesVersion = createHash('md5').update(list).digest('hex').slice(0, 8);
  writeFileSync('build/nxupdate/version.json', JSON.stringify({ filesVersion, format: formatStamp() }));
}
