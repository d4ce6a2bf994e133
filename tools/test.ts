/**
 * Everything that must hold before a change lands: types, style and floors, unit tests, whole flows in Chromium.
 * `npm test -- flows [name]` runs only the flows, `npm test -- unit` only the unit tests. `FLOWS=2` says how many flows
 * run at a time; otherwise free cores decide. Pages of failed ones are pictured in build/flows.
 */
import { mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { cpus, tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type { Browser } from 'playwright-core';
import { startVitest } from 'vitest/node';
import { pictureOf } from '../test/Player';
import { check } from './check';
import { openBrowser } from './chromium';
import { buildStale, generateStale } from './steps';

/** What a flow in `test/` exports: it plays the game at the address and throws when something is wrong. */
export type Flow = (browser: Browser, address: string) => Promise<void>;

/** Flows at the same time: so many, or as many as the variable says. */
const LANES = Number(process.env.FLOWS) || 4;
/** Each keeps a browser, a software renderer and a sandbox busy. */
const CORES = 2;
/** A flow has shown by then what it takes. */
const MOMENT = 4000;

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

/** Cores that have nothing to do just now; the load of the last minute would still tell of the unit tests. */
async function idleCores(): Promise<number> {
  const idle = (): number => cpus().reduce((sum, { times }) => sum + times.idle, 0);
  const [before, start] = [idle(), performance.now()];
  await pause(MOMENT);
  return (idle() - before) / (performance.now() - start);
}

/** Plays one flow in a world and a browser of its own. */
async function play(file: string): Promise<boolean> {
  // needs what was just generated
  const { startSandbox } = await import('../sandbox/sandbox');
  const start = performance.now();
  const players = mkdtempSync(join(tmpdir(), 'players-'));
  const sandbox = await startSandbox({
    port: 0,
    players,
    sources: join(players, 'sources'),
    conditions: { settled: true },
  });
  const browser = await openBrowser();
  try {
    const flow = ((await import(`../test/${file}`)) as { default: Flow }).default;
    await flow(browser, sandbox.address);
    console.log(`good  ${file}  ${((performance.now() - start) / 1000).toFixed(1)} s`);
    return true;
  } catch (error) {
    console.error(`BAD   ${file}\n`, error);
    for (const path of await picture(browser, file)) console.error(`      the page then: ${path}`);
    return false;
  } finally {
    await browser.close();
    await sandbox.close();
    rmSync(players, { recursive: true, force: true });
  }
}

/** What the pages of a failed flow show. */
async function picture(browser: Browser, file: string): Promise<string[]> {
  const paths: string[] = [];
  for (const page of browser.contexts().flatMap((context) => context.pages())) {
    const path = `build/flows/${file.replace(/\W/g, '.')}.${paths.length + 1}.png`;
    const isTaken = await pictureOf(page, path).then(
      () => true,
      () => false,
    );
    if (isTaken) paths.push(path);
  }
  return paths;
}

async function flows(wanted: string): Promise<Count> {
  await buildStale();
  const count = { passed: 0, failed: 0 };
  const files = readdirSync('test', { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.flow.ts') && name.includes(wanted))
    // the long ones first, so that none is left alone in the end
    .sort((a, b) => statSync(`test/${b}`).size - statSync(`test/${a}`).size);
  const again: string[] = [];
  const running = new Set<Promise<void>>();
  const hasRoom = async (): Promise<boolean> =>
    running.size < LANES && (!!process.env.FLOWS || (await idleCores()) >= CORES);
  for (const file of files) {
    // one always runs, others where the machine is free for them
    while (running.size && !(await hasRoom())) await Promise.race([...running, pause(MOMENT)]);
    const flow = play(file).then((isGood) => {
      if (isGood) count.passed++;
      else again.push(file);
      running.delete(flow);
    });
    running.add(flow);
  }
  await Promise.all(running);
  // a crowded machine can spoil a visit: what failed has one more try, alone
  for (const file of again) count[(await play(file)) ? 'passed' : 'failed']++;
  if (again.length) console.log(`\nplayed twice: ${again.join(', ')}`);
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
