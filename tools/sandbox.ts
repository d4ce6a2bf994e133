/**
 * The sandbox as one script: its six hundred sources would take each process three seconds more to load, when somebody
 * starts the game and at each visit of a test.
 */
import { pathToFileURL } from 'node:url';

const SCRIPT = 'build/sandbox/sandbox.js';

export async function buildSandbox(): Promise<void> {
  const { build } = await import('esbuild');
  await build({
    entryPoints: ['sandbox/sandbox.ts'],
    outfile: SCRIPT,
    bundle: true,
    format: 'esm',
    platform: 'node',
    target: 'node20',
    packages: 'external',
    // errors name the sources
    sourcemap: true,
    sourcesContent: false,
    logLevel: 'warning',
  });
}
/** As `buildStale` has left it. */
export const builtSandbox = (): Promise<typeof import('../sandbox/sandbox')> => import(pathToFileURL(SCRIPT).href);
