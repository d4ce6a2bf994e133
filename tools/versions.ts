/** Writes which version each file of the content has, so that browsers keep what did not change. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { namesIn } from './files';
import { formatStamp } from './format';
import { writeVersionMap } from './tables/dataFiles';

/** Thousands of small files, which have one version together: a list of all would take longer than it saves. */
const WORLD = 'assets3dBin';
/** Only the native shell loads these, and it knows no versions. */
const UNVERSIONED = 'assets/audioOgg';

/** Folders from which the sandbox serves the content, and the path at which it does. */
const BUILT = [
  ['content/art/files', 'assets'],
  ['build/assets', 'assets'],
  ['build/site/js', 'js'],
  ['build/site/libs', 'libs'],
  ['content/txt', 'txt'],
  ['build/assets3dBin', WORLD],
] as const;

/** Without a folder that holds everything, the versions are those of the sandbox. */
export function writeVersions(whole?: string): void {
  const paths = new Set(BUILT.map(([, path]) => path));
  const content = whole ? [...paths].map((path) => [`${whole}/${path}`, path] as const) : BUILT;
  const target = `${whole ?? 'build'}/nxupdate`;
  const stamp = (data: string | Uint8Array): string => createHash('md5').update(data).digest('hex').slice(0, 8);
  const versionsOf = (folder: string, path: string): [file: string, version: string][] =>
    namesIn(folder).flatMap((name) => {
      const file = join(folder, name);
      const isFolder = statSync(file).isDirectory();
      if (`${path}/${name}` === UNVERSIONED) return [];
      return isFolder ? versionsOf(file, `${path}/${name}`) : [[`${path}/${name}`, stamp(readFileSync(file))]];
    });
  const versions = Object.fromEntries(
    content.flatMap(([folder, path]) => {
      const files = existsSync(folder) ? versionsOf(folder, path) : [];
      return path === WORLD && files.length ? [[`${path}/`, stamp(files.join())]] : files;
    }),
  );

  const list = writeVersionMap(versions);
  mkdirSync(target, { recursive: true });
  writeFileSync(`${target}/filesVersion.data`, list);
  const filesVersion = stamp(list);
  writeFileSync(`${target}/version.json`, JSON.stringify({ filesVersion, format: formatStamp() }));
}
