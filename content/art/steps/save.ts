import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { gzipSync } from 'node:zlib';

export function save(folder: string, name: string, data: Uint8Array | string): void {
  const file = join(folder, name);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
}

/** Binary files are kept gzipped; the client unpacks what begins like a gzip file. */
export const savePacked = (folder: string, name: string, data: Uint8Array): void =>
  save(folder, name, gzipSync(data, { level: 9 }));

/** Files of things that no longer exist must not stay behind. */
export const clear = (folder: string, ...names: string[]): void => {
  for (const name of names) rmSync(join(folder, name), { recursive: true, force: true });
};
