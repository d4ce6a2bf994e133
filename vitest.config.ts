import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { defineConfig, defineProject } from 'vitest/config';
import { filesIn } from './tools/files.ts';

// after a change of branch, types and tables may be those of the other one
execFileSync(process.execPath, ['--import', 'tsx', 'tools/generate.ts'], { stdio: 'inherit' });

// one file is read sooner than its hundreds of parts
const pixi = fileURLToPath(new URL('node_modules/pixi.js/dist/pixi.mjs', import.meta.url));

const tests = ['src', 'sandbox', 'tools', 'content'].flatMap((folder) =>
  filesIn(folder).flatMap((file) => (file.endsWith('.test.ts') ? `${folder}/${file}` : [])),
);
/** Most of their time would go into reading the same sources: they share workers, and test/headless.ts keeps them apart. */
const together = tests.filter(
  (file) =>
    // whole games take long anyway
    !file.startsWith('src/game/') &&
    // what it puts in a module's place would stay there for the next file
    !/\bvi\.(doM|m)ock\(/.test(readFileSync(file, 'utf8')),
);
const alone = tests.filter((file) => !together.includes(file));

const project = (name: string, include: string[], isolate: boolean) =>
  defineProject({
    resolve: { alias: [{ find: /^pixi\.js$/, replacement: pixi }] },
    test: {
      name,
      include,
      isolate,
      // they start sooner than processes
      pool: 'threads',
      setupFiles: ['test/headless.ts'],
      execArgv: ['--import', './test/clock.mjs'],
      // a busy machine needs minutes to load all widgets, to fight a hundred battles or to press all buttons
      hookTimeout: 600_000,
      testTimeout: 600_000,
    },
  });

export default defineConfig({
  test: {
    // what passes has nothing to say
    silent: 'passed-only',
    projects: [project('alone', alone, true), project('together', together, false)],
  },
});
