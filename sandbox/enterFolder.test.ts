import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { enterFolder, FolderTakenError } from './enterFolder';

test('players belong to one process, until it ends or leaves', () => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const owned = (id: number): void => writeFileSync(join(folder, 'process'), String(id));
  owned(process.ppid);
  expect(() => enterFolder(folder)).toThrow(FolderTakenError);
  // no process has such a high number
  owned(2 ** 30);
  enterFolder(folder)();
  enterFolder(folder);
  rmSync(folder, { recursive: true });
});
