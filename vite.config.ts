import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { defineConfig, normalizePath } from 'vite';
import { formatStamp } from './tools/format.ts';

/** The page's scripts, each at the address under which the start-up chain loads it. */
export const SCRIPTS = {
  index: 'src/boot/index.ts',
  platform: 'src/boot/platform.ts',
  native: 'src/boot/native.ts',
  nativeDebug: 'src/boot/nativeDebug.ts',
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

/** The example's settings are those of the local sandbox. Only `npm run build` takes the operator's. */
export function readSettings(file = 'config/settings.example.json'): object {
  // explanations stay out of the page
  const isKept = (key: string): boolean => !key.startsWith('//') && key !== 'required';
  return JSON.parse(readFileSync(file, 'utf8'), (key, value) => (isKept(key) ? value : undefined));
}

/** The bundler's name of a file: it has slashes on Windows, too. */
const idOf = (script: string): string => normalizePath(resolve(script));

type Imports = (id: string) => { importedIds: string[] } | null;

/** Everything that these scripts run at once. */
function runBy(scripts: string[], importsOf: Imports): Set<string> {
  const parts = new Set(scripts.map(idOf));
  for (const part of parts) for (const id of importsOf(part)?.importedIds ?? []) parts.add(id);
  return parts;
}
/** What scripts run at their start and earlier ones don't is one file, since each costs phones a wait. */
const STAGES = {
  page: ['index', 'platform'],
  loader: ['libs/libCode_debug', 'libs/interface', 'libs/LoadingRoot'],
  world: ['libs/nxlib'],
  messages: ['js/message'],
  game: ['js/Game'],
} satisfies Record<string, (keyof typeof SCRIPTS)[]>;
let stages: Map<string, string> | undefined;
function stageOf(id: string, modules: { getModuleInfo: Imports }): string | null {
  if (!stages) {
    stages = new Map();
    for (const [stage, names] of Object.entries(STAGES)) {
      const scripts = names.map((name) => SCRIPTS[name]);
      for (const part of runBy(scripts, (part) => modules.getModuleInfo(part)))
        if (!stages.has(part)) stages.set(part, stage);
    }
    for (const script of Object.values(SCRIPTS)) stages.delete(idOf(script));
  }
  return stages.get(id) ?? null;
}

export default defineConfig(({ command }) => ({
  publicDir: false,
  define: {
    __SETTINGS__: JSON.stringify(readSettings()),
    // sources fit whatever was generated last
    ...(command === 'build' ? { __FORMAT__: JSON.stringify(formatStamp()) } : {}),
  },
  build: {
    target: 'es2022',
    modulePreload: false,
    chunkSizeWarningLimit: 2000,
    // for reports of players; the page doesn't name them
    sourcemap: 'hidden',
    // the libraries' own licences ask for it; the page of credits leads there
    license: { fileName: 'licences.txt' },
    rolldownOptions: {
      input: SCRIPTS,
      preserveEntrySignatures: 'allow-extension',
      output: {
        // interface components, the tutorial and battle records find classes by name
        keepNames: true,
        // browsers compile a script's functions while it loads, not when a screen opens for the first time
        postBanner: '//# allFunctionsCalledOnLoad',
        entryFileNames: '[name].js',
        chunkFileNames: 'chunks/[name]-[hash].js',
        // else whatever two late parts share would be a file of its own
        codeSplitting: { groups: [{ name: stageOf, debugName: 'stages', includeDependenciesRecursively: false }] },
      },
    },
  },
  plugins: [
    {
      name: 'without-unused-parts',
      // what PixiJS would bring for presses and screen readers; the game has its own ways
      load: (id: string) => (/environment-\w+\/\w+All\.mjs$/.test(id) ? '' : null),
    },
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
}));
