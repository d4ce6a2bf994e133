/*
 * Writes and removes files below a folder given by the caller. Saving creates missing folders and
 * replaces a file of the same name, but leaves its neighbours, so steps clear their own folders
 * before they save.
 */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { pack } from '../packed';

export function save(folder: string, name: string, data: Uint8Array | string): void {
  const file = join(folder, name);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
}

export const savePacked = (folder: string, name: string, data: Uint8Array): void => save(folder, name, pack(data));

/** Files of things that no longer exist must not stay behind. */
export const clear = (folder: string, ...names: string[]): void => {
  // With `force`, a name that doesn't exist yet is no error, as on a first build.
  for (const name of names) rmSync(join(folder, name), { recursive: true, force: true });
};
