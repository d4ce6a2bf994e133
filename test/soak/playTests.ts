import { spawn } from 'node:child_process';
import { once } from 'node:events';

/** Runs unit tests that drive the whole page, with other lots; answers whether all passed. */
export async function playTests(names: readonly string[], lots: Record<string, string>): Promise<boolean> {
  const files = names.map((name) => `src/game/${name}.test.ts`);
  const args = ['node_modules/vitest/vitest.mjs', 'run', '--testTimeout=3600000', ...files];
  const run = spawn(process.execPath, args, { env: { ...process.env, ...lots }, stdio: 'inherit' });
  const [code] = (await once(run, 'exit')) as [number];
  return !code;
}
