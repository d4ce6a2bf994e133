import { existsSync, readFileSync } from 'node:fs';
import { defineConfig } from 'vite';

/** The page's scripts, each at the address under which the start-up chain loads it. */
export const SCRIPTS = {
  index: 'src/boot/index.ts',
  platform: 'src/boot/platform.ts',
  'libs/libCode_debug': 'src/boot/libs/libCode_debug.ts',
  'libs/nxlib': 'src/boot/libs/nxlib.ts',
  'libs/interface': 'src/boot/libs/interface.ts',
  'libs/LoadingRoot': 'src/boot/libs/LoadingRoot.ts',
  'libs/browser': 'src/boot/libs/browser.ts',
  'js/message': 'src/boot/js/message.ts',
  'js/Game': 'src/boot/js/Game.ts',
  'js/Game1': 'src/boot/js/Game1.ts',
  'js/Game2': 'src/boot/js/Game2.ts',
  'js/Game3': 'src/boot/js/Game3.ts',
};

/** What an operator sets stands in config/settings.json; without it the game talks to the local sandbox. */
export function readSettings(): unknown {
  const file = ['config/settings.json', 'config/settings.example.json'].find(existsSync);
  // explanations stay out of the page
  const isKept = (key: string): boolean => !key.startsWith('//') && key !== 'required';
  return file ? JSON.parse(readFileSync(file, 'utf8'), (key, value) => (isKept(key) ? value : undefined)) : {};
}

export default defineConfig({
  publicDir: false,
  define: { __SETTINGS__: JSON.stringify(readSettings()) },
  build: {
    target: 'es2022',
    modulePreload: false,
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      input: SCRIPTS,
      output: {
        // interface components, the tutorial and battle records find classes by name
        keepNames: true,
        entryFileNames: '[name].js',
        chunkFileNames: 'chunks/[name]-[hash].js',
      },
    },
  },
  plugins: [
    {
      name: 'scripts-stand-alone',
      generateBundle(_options, bundle) {
        // a script is loaded with a version in its address: imported by another it would run twice
        const scripts = new Set(
          Object.values(bundle).flatMap((part) => (part.type === 'chunk' && part.isEntry ? [part.fileName] : [])),
        );
        for (const part of Object.values(bundle)) {
          const wrong = part.type === 'chunk' && part.imports.find((name) => scripts.has(name));
          if (wrong) this.error(`${part.fileName} imports the page script ${wrong}`);
        }
      },
    },
  ],
});
