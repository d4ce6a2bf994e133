import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { filesIn, namesIn } from './files';

// as Windows does
vi.mock('node:fs', async (original) => {
  const fs = await original<typeof import('node:fs')>();
  const readdirSync = (folder: string, options?: object): string[] =>
    (fs.readdirSync(folder, options) as string[]).map((name) => name.replaceAll('/', '\\'));
  return { ...fs, readdirSync };
});

test('a folder has the same files on Windows and after a look into it on a Mac', () => {
  const folder = mkdtempSync(join(tmpdir(), 'files-'));
  mkdirSync(join(folder, 'mail'));
  for (const name of ['mail/mail.ts', '.DS_Store']) writeFileSync(join(folder, name), '');
  expect(namesIn(folder)).toEqual(['mail']);
  expect(filesIn(folder)).toContain('mail/mail.ts');
  rmSync(folder, { recursive: true });
});
