/** The build steps whose results the client needs, run only when their inputs changed. */
import { fork } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { waitForFolder } from '../sandbox/enterFolder.mjs';
import { namesIn } from './files';

interface Step {
  name: string;
  /** Files and folders whose contents decide whether the step is stale. */
  inputs: string[];
  /** What must exist afterwards. */
  outputs: string[];
  /** Takes seconds and needs no other step: it runs beside them, in a process of its own. */
  isLong?: true;
  run(): Promise<void>;
}

/** Sources to the files that types, tests and pages need. */
const generate: Step[] = [
  {
    name: 'protocol',
    inputs: ['src/protocol/protocol.json', 'tools/protocol'],
    outputs: ['src/protocol/all.ts'],
    run: async () => (await import('./protocol/generate')).generateProtocol(),
  },
  {
    name: 'tables',
    inputs: ['content/tables', 'tools/tables', 'src/core/config'],
    outputs: ['src/core/tables', 'build/assets/data', 'build/sandbox/data'],
    run: async () => (await import('./tables/build')).buildTables(),
  },
  {
    name: 'interface',
    inputs: ['content/interface', 'tools/interface'],
    outputs: ['build/assets/fui'],
    isLong: true,
    run: async () => (await import('./interface/build')).buildInterface(),
  },
  {
    name: 'fields',
    inputs: ['content/interface', 'tools/interface', 'src/widgets', 'src/battle', 'src/features'],
    outputs: ['src/ui/fields'],
    run: async () => (await import('./interface/fields')).writeFields(),
  },
  {
    name: 'world',
    inputs: ['model', 'map', 'effect']
      .map((kind) => `content/art/files/${kind}`)
      .concat(
        ['fx', 'geo', 'maps', 'props', 'figure/figure.ts', 'recipes/ships.ts'].map((name) => `content/art/${name}`),
        'tools/world',
        'src/engine/world',
      ),
    outputs: ['build/assets3dBin'],
    isLong: true,
    run: async () => (await import('./world/build')).buildWorld(),
  },
  {
    name: 'copies',
    inputs: ['screen', 'icon', 'module', 'audio', 'audioOgg', 'audioBg', 'spine', 'copies.json']
      .map((name) => `content/art/files/${name}`)
      .concat(
        'tools/copies.ts',
        'tools/interface/theme/icons.ts',
        'content/art/recipes',
        'content/art/maps',
        'content/art/title/letters.ts',
      ),
    outputs: ['module', 'icon', 'style', 'audio', 'audioOgg', 'audioBg', 'spineSmall'].map(
      (name) => `build/assets/${name}`,
    ),
    isLong: true,
    run: async () => (await import('./copies')).writeCopies(),
  },
  {
    name: 'families',
    inputs: ['src/features', 'sandbox/game/rules', 'tools/families.ts'],
    outputs: ['src/game/families.ts', 'sandbox/game/rules.ts'],
    run: async () => (await import('./families')).listFamilies(),
  },
];

const CREDITS = 'content/art/files/credits.txt';
const page: Step = {
  name: 'page',
  inputs: [
    'src',
    'config/settings.example.json',
    'vite.config.ts',
    'package-lock.json',
    'index.html',
    'tools/page.ts',
    'tools/format.ts',
    CREDITS,
  ],
  outputs: ['build/site/index.html'],
  run: async () => (await import('./page')).buildPage('build/site'),
};

const sandbox: Step = {
  name: 'sandbox',
  inputs: ['sandbox', 'src', 'package-lock.json', 'tools/sandbox.ts'],
  outputs: ['build/sandbox/sandbox.js'],
  run: async () => (await import('./sandbox')).buildSandbox(),
};

const versions: Step = {
  name: 'versions',
  inputs: [
    'content/art/files',
    'content/txt',
    'build/assets',
    'build/assets3dBin',
    'build/site',
    'tools/versions.ts',
    'tools/format.ts',
  ],
  outputs: ['build/nxupdate/filesVersion.data'],
  run: async () => (await import('./versions')).writeVersions(),
};

const MEMORY = 'build/steps.json';

function hash(paths: string[]): string {
  const sum = createHash('sha256');
  const add = (path: string): void => {
    if (!existsSync(path)) return;
    if (statSync(path).isDirectory()) for (const name of namesIn(path)) add(join(path, name));
    else if (!path.endsWith('.test.ts')) sum.update(path).update(readFileSync(path));
  };
  paths.forEach(add);
  return sum.digest('hex');
}

const FILE = fileURLToPath(import.meta.url);

async function runBeside(name: string): Promise<void> {
  const [code] = await once(fork(FILE, [name]), 'exit');
  if (code !== 0) throw new Error(`${name} could not be built`);
}

/** Commands build one after the other: a later one finds everything there. */
export async function inTurn(work: () => unknown): Promise<void> {
  const leave = await waitForFolder('build');
  try {
    await work();
  } finally {
    leave();
  }
}

async function runStale(steps: Step[]): Promise<void> {
  const done: Record<string, string> = existsSync(MEMORY) ? JSON.parse(readFileSync(MEMORY, 'utf8')) : {};
  const remember = (name: string, inputs?: string): void => {
    done[name] = inputs ?? '';
    // whoever is ended meanwhile leaves the old file or the new one, never a part
    writeFileSync(`${MEMORY}.new`, JSON.stringify(done, null, 1));
    renameSync(`${MEMORY}.new`, MEMORY);
  };
  const runOne = async ({ name, inputs, outputs, isLong, run }: Step): Promise<void> => {
    const now = hash(inputs);
    if (done[name] === now && outputs.every(existsSync)) return;
    const start = performance.now();
    // a step that is ended halfway has spoiled what an earlier one wrote, though its inputs may come back
    remember(name);
    await (isLong ? runBeside(name) : run());
    // saved after each step, so that a later failure doesn't cost the earlier ones
    remember(name, now);
    console.log(`built ${name} in ${((performance.now() - start) / 1000).toFixed(1)} s`);
  };
  const beside = steps.filter(({ isLong }) => isLong).map(runOne);
  const inOrder = async (): Promise<void> => {
    for (const step of steps) if (!step.isLong) await runOne(step);
  };
  await Promise.all([...beside, inOrder()]);
}

/** Only what types need: the long steps build pictures and models. */
export const generateTypes = (): Promise<void> => inTurn(() => runStale(generate.filter(({ isLong }) => !isLong)));
export const generateStale = (): Promise<void> => inTurn(() => runStale(generate));
export const buildStale = (): Promise<void> =>
  inTurn(async () => {
    await runStale([...generate, sandbox, page]);
    await runStale([versions]);
  });

if (process.argv[1] === FILE) {
  // ends with the process that started it
  process.on('disconnect', () => process.exit());
  await generate.find(({ name }) => name === process.argv[2])!.run();
  process.disconnect();
}
