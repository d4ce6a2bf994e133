import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // what passes has nothing to say
    silent: 'passed-only',
    include: ['{src,sandbox,tools,content}/**/*.test.ts'],
    setupFiles: ['test/headless.ts'],
    execArgv: ['--import', './test/clock.mjs'],
    // a busy machine needs more than the usual seconds to load all widgets or to fight a hundred battles
    hookTimeout: 120_000,
    testTimeout: 120_000,
  },
});
