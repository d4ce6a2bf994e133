/*
 * Checks that a changed file changes `version.json`, with one sample path for each of several
 * folders. The cases share one temporary folder, so files of earlier cases remain while two stamps
 * are compared.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it } from 'vitest';
import { writeVersions } from './versions';

const folder = mkdtempSync(join(tmpdir(), 'versions-'));
afterAll(() => rmSync(folder, { recursive: true }));

function stampAfter(file: string, text: string): string {
  // Joining `..` to the path leaves the folder that holds the file.
  mkdirSync(join(folder, file, '..'), { recursive: true });
  writeFileSync(join(folder, file), text);
  writeVersions(folder);
  return readFileSync(join(folder, 'nxupdate/version.json'), 'utf8');
}

it.each(['assets/module/a.png', 'assets3dBin/map/a.bin', 'js/Game.js', 'libs/nxlib.js', 'txt/filterChat.txt'])(
  'browsers load a changed %s again',
  (file) => {
    expect(stampAfter(file, 'new')).not.toBe(stampAfter(file, 'old'));
  },
);
