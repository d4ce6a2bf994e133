/*
 * Builds figures in worker threads and keeps their .glb files in a working folder for the steps
 * that take photographs. `glbFolder` compares a stamp with the hash of the sources and sculpts
 * everybody only if they differ. `sculpt` bundles the thread's script, then hands out one figure
 * at a time to each thread.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { Worker } from 'node:worker_threads';
import { build } from 'esbuild';
import { everybody } from '../cast/cast';
import { hashOf } from '../stamps';
import type { Sculpted } from './sculptor';

/**
 * Resolved against the directory in which the process was started, not against this folder.
 */
export const WORK = resolve('build/art');
const THREADS = 5;

/** Everybody as .glb, the form that the photographer reads. Kept between runs, as long as the sources stay the same. */
export async function glbFolder(): Promise<string> {
  const stamp = join(WORK, 'stamp');
  if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== hashOf(['cast', 'figure', 'geo'])) await sculptAll();
  return join(WORK, 'model');
}

export async function sculptAll(): Promise<Sculpted[]> {
  const done = await sculpt(Object.keys(everybody));
  // Written last: if a figure fails, the old stamp stays and the next call of `glbFolder` tries
  // again.
  writeFileSync(join(WORK, 'stamp'), hashOf(['cast', 'figure', 'geo']));
  return done;
}

/** Builds some of them, and leaves the others as they are. */
export async function sculpt(names: readonly string[]): Promise<Sculpted[]> {
  mkdirSync(join(WORK, 'model'), { recursive: true });
  // threads cannot read TypeScript by themselves
  const script = join(WORK, 'sculptor.mjs');
  // Packages are left out of the bundle, so the script imports them when it runs and must lie
  // below a folder that has them in `node_modules`.
  await build({
    entryPoints: [join(import.meta.dirname, 'sculptor.ts')],
    outfile: script,
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
    target: 'node20',
    logLevel: 'error',
  });
  const queue = Object.entries(everybody).filter(([name]) => names.includes(name));
  const done: Sculpted[] = [];
  const work = (): Promise<void> =>
    new Promise((finished, failed) => {
      const thread = new Worker(script);
      const next = (): void => {
        const job = queue.shift();
        // An idle thread would go on listening and keep the process alive, so it is ended once the
        // queue is empty.
        if (job) thread.postMessage(job);
        else void thread.terminate().then(() => finished());
      };
      thread.on('error', failed);
      thread.on('message', (made: Sculpted & { error?: string }) => {
        if (made.error) return failed(new Error(`${made.name}: ${made.error}`));
        writeFileSync(join(WORK, 'model', `${made.name}.glb`), made.glb);
        // In order of completion, not of the cast; find a figure by its `name`.
        done.push(made);
        next();
      });
      next();
    });
  // With six figures, five threads take one each and the first to answer gets the sixth.
  await Promise.all(Array.from({ length: Math.min(THREADS, queue.length) }, work));
  return done;
}
