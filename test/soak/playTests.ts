import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { DAY, dayOf } from '../../sandbox/game/time/calendar';
import type { Trial } from './trial';

/** Pages stay open over a full hour, and over midnight. */
const HOUR = 'T23:30';

/** Runs unit tests that drive the whole page, with other lots; answers whether all passed. */
export async function playTests(names: readonly string[], lots: Record<string, string>): Promise<boolean> {
  const files = names.map((name) => `src/game/${name}.test.ts`);
  const args = ['node_modules/vitest/vitest.mjs', 'run', '--testTimeout=3600000', ...files];
  const run = spawn(process.execPath, args, { env: { ...process.env, ...lots }, stdio: 'inherit' });
  const [code] = (await once(run, 'exit')) as [number];
  return !code;
}

/** Runs them on each of the next days, and with so many presses on each screen. */
export async function playDays(
  lose: Parameters<Trial>[0],
  names: readonly string[],
  presses: number,
  days: number,
  seed = 1,
): Promise<number> {
  for (let day = 1; day <= days; day++) {
    const date = new Date(dayOf(Date.now()) + day * DAY + DAY / 2).toISOString().slice(0, 10);
    const lots = { DAY: date + HOUR, SEED: `${seed}`, PRESSES: `${presses}` };
    if (!(await playTests(names, lots))) lose(`${lots.DAY}, as told above`);
  }
  return days;
}
