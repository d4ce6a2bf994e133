/** The build steps whose results the client needs, run only when their inputs changed. */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

interface Step {
  name: string;
  /** Files and folders whose contents decide whether the step is stale. */
  inputs: string[];
  /** What must exist afterwards. */
  outputs: string[];
  run(): Promise<void>;
}

/** Sources to the files that types, tests and pages need. */
const generate: Step[] = [
  {
    name: 'protocol',
    inputs: ['src/protocol/protocol.json', 'tools/protocol'],
    outputs: ['src/protocol'],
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
      .concat('content/art/maps', 'content/art/recipes/ships.ts', 'tools/world', 'src/engine/world'),
    outputs: ['build/assets3dBin'],
    run: async () => (await import('./world/build')).buildWorld(),
  },
  {
    name: 'copies',
    inputs: ['screen', 'icon', 'module', 'audio', 'audioBg', 'spine', 'copies.json']
      .map((name) => `content/art/files/${name}`)
      .concat(
        'tools/copies.ts',
        'tools/interface/theme/icons.ts',
        'content/art/recipes',
        'content/art/maps',
        'content/art/title/letters.ts',
      ),
    outputs: ['module', 'icon', 'audio', 'audioBg', 'spineSmall'].map((name) => `build/assets/${name}`),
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
    'config',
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

const versions: Step = {
  name: 'versions',
  inputs: [
    'content/art/files',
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
    if (statSync(path).isDirectory()) for (const name of readdirSync(path).sort()) add(join(path, name));
    else if (!path.endsWith('.test.ts')) sum.update(path).update(readFileSync(path));
  };
  paths.forEach(add);
  return sum.digest('hex');
}

async function runStale(steps: Step[]): Promise<void> {
  const done: Record<string, string> = existsSync(MEMORY) ? JSON.parse(readFileSync(MEMORY, 'utf8')) : {};
  for (const step of steps) {
    const now = hash(step.inputs);
    if (done[step.name] === now && step.outputs.every(existsSync)) continue;
    const start = performance.now();
    await step.run();
    // saved after each step, so that a later failure doesn't cost the earlier ones
    mkdirSync('build', { recursive: true });
    writeFileSync(MEMORY, JSON.stringify({ ...done, [step.name]: now }, null, 1));
    done[step.name] = now;
    console.log(`built ${step.name} in ${((performance.now() - start) / 1000).toFixed(1)} s`);
  }
}

export const generateStale = (): Promise<void> => runStale(generate);
export const buildStale = (): Promise<void> => runStale([...generate, page, versions]);
