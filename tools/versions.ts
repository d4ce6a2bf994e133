/** Writes which version each file of the content has, so that browsers keep what did not change. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { formatStamp } from './format';
import { writeVersionMap } from './tables/dataFiles';

/** Thousands of small files, which have one version together: a list of all would take longer than it saves. */
const WORLD = ['build/assets3dBin', 'assets3dBin'] as const;

/** Folders of the content, and the path at which they are served. */
const CONTENT = [
  ['content/art/files', 'assets'],
  ['build/assets', 'assets'],
  ['build/site/js', 'js'],
  ['build/site/libs', 'libs'],
];

export async function writeVersions(): Promise<void> {
  const stamp = (data: string | Uint8Array): string => createHash('md5').update(data).digest('hex').slice(0, 8);
  const versionsOf = (folder: string, path: string): [file: string, version: string][] =>
    readdirSync(folder)
      .sort()
      .flatMap((name) => {
        const file = join(folder, name);
        const isFolder = statSync(file).isDirectory();
        return isFolder ? versionsOf(file, `${path}/${name}`) : [[`${path}/${name}`, stamp(readFileSync(file))]];
      });
  const versions = Object.fromEntries(
    CONTENT.flatMap(([folder, path]) => (existsSync(folder!) ? versionsOf(folder!, path!) : [])),
  );
  if (existsSync(WORLD[0])) versions[`${WORLD[1]}/`] = stamp(versionsOf(...WORLD).join());

  const list = writeVersionMap(versions);
  mkdirSync('build/nxupdate', { recursive: true });
  writeFileSync('build/nxupdate/filesVersion.data', list);
  const filesVersion = stamp(list);
  writeFileSync('build/nxupdate/version.json', JSON.stringify({ filesVersion, format: formatStamp() }));
}
