/*
 * Checks that a folder belongs to one process at a time, first with process numbers written by
 * hand into its `process` file, then with four real Node processes that wait for the same folder.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { enterFolder, FolderTakenError } from './enterFolder.mjs';

test('players belong to one process, until it ends or leaves', () => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const owned = (id: number): void => writeFileSync(join(folder, 'process'), String(id));
  // The parent process is alive and isn't this one; both are needed for `enterFolder` to refuse.
  owned(process.ppid);
  expect(() => enterFolder(folder)).toThrow(FolderTakenError);
  // no process has such a high number
  owned(2 ** 30);
  enterFolder(folder)();
  enterFolder(folder);
  rmSync(folder, { recursive: true });
});

test('several who wait for a folder work there one after the other, also after one was killed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'build-'));
  const log = JSON.stringify(join(folder, 'log'));
  // With `-e` the first extra argument is `process.argv[1]`, so `run('killed')` dies before
  // `leave`. Its number stays in the file, and the next one gets in only because that process is
  // no longer alive.
  const work = `
    import { appendFileSync } from 'node:fs';
    import { waitForFolder } from ${JSON.stringify(new URL('./enterFolder.mjs', import.meta.url).href)};
    const leave = await waitForFolder(${JSON.stringify(folder)});
    appendFileSync(${log}, 'in ');
    await new Promise((done) => setTimeout(done, 300));
    appendFileSync(${log}, 'out ');
    if (process.argv[1]) process.kill(process.pid, 'SIGKILL');
    leave();
  `;
  const run = (...args: string[]) =>
    once(spawn(process.execPath, ['--input-type=module', '-e', work, ...args]), 'exit');
  await Promise.all([run('killed'), run('killed'), run(), run()]);
  // Two at work within the same 300 milliseconds would log `in in`.
  expect(readFileSync(join(folder, 'log'), 'utf8')).toBe('in out '.repeat(4));
  rmSync(folder, { recursive: true });
});
