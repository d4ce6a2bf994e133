import { readdirSync } from 'node:fs';

/** What is in a folder, in order. macOS leaves hidden files of its own in folders that were looked at. */
export const namesIn = (folder: string): string[] =>
  readdirSync(folder)
    .filter((name) => !name.startsWith('.'))
    .sort();

/** The paths of all files and folders in a folder, with slashes on Windows, too. */
export const filesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((path) => path.replaceAll('\\', '/'));
