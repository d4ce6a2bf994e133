import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

// after a change of branch, types and tables may be those of the other one
execFileSync(process.execPath, ['--import', 'tsx', 'tools/generate.ts'], { stdio: 'inherit' });

// each test file loads it anew: one file is read sooner than its hundreds of parts
const pixi = fileURLToPath(new URL('node_modules/pixi.js/dist/pixi.mjs', import.meta.url));

export default defineConfig({
  resolve: { alias: [{ find: /^pixi\.js$/, replacement: pixi }] },
  test: {
    // they start sooner than processes
    pool: 'threads',
    // what passes has nothing to say
    silent: 'passed-only',
    include: ['{src,sandbox,tools,content}/**/*.test.ts'],
    setupFiles: ['test/headless.ts'],
    execArgv: ['--import', './test/clock.mjs'],
    // a busy machine needs minutes to load all widgets, to fight a hundred battles or to press all buttons
    hookTimeout: 600_000,
    testTimeout: 600_000,
  },
});
