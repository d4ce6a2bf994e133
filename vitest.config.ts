import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['{src,sandbox,tools,content}/**/*.test.ts'],
    setupFiles: ['test/headless.ts'],
  },
});
