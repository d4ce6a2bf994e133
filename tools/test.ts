/**
 * Everything that must hold before a change lands: types, style and floors, unit tests, whole flows in Chromium.
 * `npm test -- flows [name]` runs only the flows, `npm test -- unit` only the unit tests.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { startVitest } from 'vitest/node';
import { check } from './check';
import { openBrowser } from './chromium';
import { buildStale, generateStale } from './steps';

/** What a flow in `test/` exports: it plays the game at the address and throws when something is wrong. */
export type Flow = (browser: Browser, address: string) => Promise<void>;

interface Count {
  passed: number;
  failed: number;
}

async function unitTests(): Promise<Count> {
  const vitest = await startVitest('test', [], { watch: false });
  const modules = vitest.state.getTestModules();
  const tests = modules.flatMap((module) => [...module.children.allTests()]);
  const results = tests.map((test) => test.result().state);
  const failed = results.filter((state) => state === 'failed').length;
  // a file that can't even be loaded has no tests that could fail
  const broken = modules.filter((module) => module.state() === 'failed').length;
  const errors = vitest.state.getUnhandledErrors().length;
  await vitest.close();
  return { passed: results.filter((state) => state === 'passed').length, failed: failed || broken || errors };
}

async function flows(wanted: string): Promise<Count> {
  await buildStale();
  // needs what was just generated
  const { startSandbox } = await import('../sandbox/sandbox');
  const count = { passed: 0, failed: 0 };
  const files = readdirSync('test', { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.flow.ts') && name.includes(wanted))
    .sort();
  for (const file of files) {
    const start = performance.now();
    // every flow meets a world and a browser of its own
    const players = mkdtempSync(join(tmpdir(), 'players-'));
    const sandbox = await startSandbox({ port: 0, players });
    const browser = await openBrowser();
    try {
      const flow = ((await import(`../test/${file}`)) as { default: Flow }).default;
      await flow(browser, sandbox.address);
      count.passed++;
      console.log(`good  ${file}  ${((performance.now() - start) / 1000).toFixed(1)} s`);
    } catch (error) {
      count.failed++;
      console.error(`BAD   ${file}\n`, error);
    } finally {
      await browser.close();
      await sandbox.close();
      rmSync(players, { recursive: true, force: true });
    }
  }
  return count;
}

const [only, name = ''] = process.argv.slice(2);
if (only) await generateStale();
const sound = only || (await check());
const unit = only === 'flows' ? { passed: 0, failed: 0 } : await unitTests();
const whole = only === 'unit' ? { passed: 0, failed: 0 } : await flows(name);
const failed = unit.failed + whole.failed + (sound ? 0 : 1);
console.log(`\n${unit.passed + whole.passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);
