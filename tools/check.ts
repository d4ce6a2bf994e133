/** Types, style, floors and names; ends with an error if one of them complains. */
import { spawnSync } from 'node:child_process';
import { generateTypes } from './steps';

/**
 * Runs all four even if an early one fails, one after another, so that their output doesn't mix.
 * The types are generated first, as the compiler checks against what is on disk.
 */
export async function check(): Promise<boolean> {
  await generateTypes();
  const complaints = [
    ['types', ['node_modules/typescript/bin/tsc', '-p', '.']],
    ['style', ['node_modules/@biomejs/biome/bin/biome', 'check', '--diagnostic-level=error', '.']],
    ['floors', ['--import', 'tsx', 'tools/check/floors.ts']],
    ['names', ['--import', 'tsx', 'tools/check/names.ts']],
  ].filter(([name, args]) => {
    // A check that is killed or can't start has the status null and counts as failed, too.
    const good = spawnSync(process.execPath, args as string[], { stdio: 'inherit' }).status === 0;
    console.log(`${good ? 'good' : 'BAD '}  ${name}`);
    return !good;
  });
  return complaints.length === 0;
}

// Only when started as a program; an import just gets the function.
if (process.argv[1]?.endsWith('check.ts')) process.exitCode = (await check()) ? 0 : 1;
