import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // what passes has nothing to say
    silent: 'passed-only',
    include: ['{src,sandbox,tools,content}/**/*.test.ts'],
    setupFiles: ['test/headless.ts'],
  },
});
