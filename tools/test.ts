/**
 * Everything that must hold before a change lands: types, style and floors, unit tests, whole flows in Chromium.
 * `npm test -- flows [name...]` runs only the flows, `npm test -- unit` only the unit tests. `FLOWS=2` says how many
 * flows run at a time; otherwise free cores decide. Pages of failed ones are pictured in build/flows.
 * `DAY=2026-12-31T23:58` lets all tests begin at that moment. `BROWSER=firefox xvfb-run npm test -- flows fight` plays a
 * flow in Firefox.
 */
import { type ChildProcess, fork } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { cpus } from 'node:os';
import { dirname } from 'node:path';
import { createInterface } from 'node:readline';
import { setTimeout as pause } from 'node:timers/promises';
import { startVitest } from 'vitest/node';
import { check } from './check';
import { openBrowser } from './chromium';
import { filesIn } from './files';
import { buildStale, generateStale } from './steps';

/** Flows at the same time: at most so many, or as many as the variable says. */
const LANES = Number(process.env.FLOWS) || 8;
/** On a crowded machine so many still run at once: one after the other would take hours. */
const FEWEST = Math.min(2, LANES);
/** Each keeps a browser, a software renderer and a sandbox busy, but not all the time. */
const CORES = 1.5;
/** Milliseconds between two looks at the machine. */
const MOMENT = 1000;
/** A flow that takes longer hangs; the longest one takes a minute on a free machine. */
const LONGEST = 15 * 60_000;
/** Where no times are known yet, as in a fresh clone, these begin first: they take longest. */
const LONG = /memory|handover|cups|doors|rebuilding|signin|guild|offers|growth|heroes|expedition/;
/** The seconds that each flow took the last time. */
const TIMES = 'build/flows/times.json';

interface Result {
  passed: number;
  /** Their names. */
  failed: string[];
}

async function unitTests(): Promise<Result> {
  const vitest = await startVitest('test', [], { watch: false });
  const modules = vitest.state.getTestModules();
  const passed = modules.flatMap((module) => [...module.children.allTests('passed')]).length;
  const failed = modules.flatMap((module) => {
    const names = [...module.children.allTests('failed')].map(({ fullName }) => fullName);
    // a file with an error on import has no tests that could fail
    if (!names.length && module.state() === 'failed') names.push('could not be loaded');
    return names.map((name) => `${module.relativeModuleId}: ${name}`);
  });
  if (!failed.length && vitest.state.getUnhandledErrors().length) failed.push('an error outside of all tests');
  await vitest.close();
  return { passed, failed };
}

/** A process that plays one flow after the other: so nobody waits for another one's sandbox. */
interface Lane {
  child: ChildProcess;
  file: string;
  ends(isGood: boolean): void;
}
/** Those that have nothing to play. */
const free = new Set<Lane>();

function openLane(): Lane {
  const execArgv = ['--import', './test/clock.mjs', '--import', 'tsx'];
  const child = fork('tools/flow.ts', { execArgv, silent: true });
  const lane: Lane = { child, file: '', ends() {} };
  // others speak meanwhile, and the unit tests redraw the last lines of a terminal
  for (const input of [child.stdout!, child.stderr!])
    createInterface({ input }).on('line', (line) => console.log(`${lane.file}: ${line}`));
  child.on('message', () => {
    free.add(lane);
    lane.ends(true);
  });
  // after a failure, or when it was told to
  child.on('close', () => {
    free.delete(lane);
    lane.ends(false);
  });
  return lane;
}

async function play(file: string, times: Record<string, number>): Promise<boolean> {
  const start = performance.now();
  const [lane = openLane()] = free;
  free.delete(lane);
  lane.file = file;
  // asked to end first, so that it closes its browser
  const patience = setTimeout(() => lane.child.disconnect(), LONGEST);
  const isGood = await new Promise<boolean>((ends) => {
    lane.ends = ends;
    lane.child.send(file);
  });
  clearTimeout(patience);
  times[file] = (performance.now() - start) / 1000;
  console.log(`${isGood ? 'good' : 'BAD '}  ${file}  ${times[file].toFixed(1)} s`);
  return isGood;
}

/** Milliseconds in which cores were idle. The average load would tell a minute late that the unit tests have ended. */
const idleTime = (): number => cpus().reduce((sum, { times }) => sum + times.idle, 0);

/** While unit tests run, flows only take the cores that they leave. */
async function flows(wanted: readonly string[], units?: Promise<unknown>): Promise<Result> {
  let fewest = units ? 0 : FEWEST;
  void units?.then(() => {
    fewest = FEWEST;
  });
  const result: Result = { passed: 0, failed: [] };
  const times: Record<string, number> = existsSync(TIMES) ? JSON.parse(readFileSync(TIMES, 'utf8')) : {};
  /** New ones may be long, too. */
  const lengthOf = (file: string): number => times[file] ?? LONGEST * (LONG.test(file) ? 2 : 1);
  const all = filesIn('test').filter((name) => name.endsWith('.flow.ts'));
  for (const name of wanted) if (!all.some((file) => file.includes(name))) throw new Error(`There is no flow ${name}.`);
  const files = all
    .filter((file) => !wanted.length || wanted.some((name) => file.includes(name)))
    // the longest first, so that none is left alone at the end
    .sort((a, b) => lengthOf(b) - lengthOf(a));
  const again: string[] = [];
  const running = new Set<Promise<void>>();
  let idle = units ? 0 : cpus().length;
  let last = idleTime();
  setInterval(() => {
    const now = idleTime();
    idle = (idle + (now - last) / MOMENT) / 2;
    last = now;
  }, MOMENT).unref();
  const hasRoom = (): boolean => running.size < LANES && (!!process.env.FLOWS || idle >= CORES);
  for (const file of files) {
    while (running.size >= fewest && !hasRoom()) await Promise.race([...running, pause(MOMENT)]);
    // counted as busy at once, since it takes a moment to start
    idle -= CORES;
    const flow = play(file, times).then((isGood) => {
      if (isGood) result.passed++;
      else again.push(file);
      running.delete(flow);
    });
    running.add(flow);
  }
  await Promise.all(running);
  // on a crowded machine a flow may fail by chance: it gets one more try, alone
  for (const file of again) {
    if (await play(file, times)) result.passed++;
    else result.failed.push(file);
  }
  mkdirSync(dirname(TIMES), { recursive: true });
  writeFileSync(TIMES, JSON.stringify(times));
  if (again.length) console.log(`\nplayed twice: ${again.join(', ')}`);
  return result;
}

const [only, ...names] = process.argv.slice(2);
await generateStale();
const sound = only || (await check());
if (only !== 'unit') {
  await buildStale();
  // without one, each flow would look for it in vain
  if (!process.env.BROWSER) await (await openBrowser()).close();
}
const nothing: Result = { passed: 0, failed: [] };
const units = only === 'flows' ? undefined : unitTests();
const results = await Promise.all([units ?? nothing, only === 'unit' ? nothing : flows(names, units)]);
const passed = results.reduce((sum, each) => sum + each.passed, 0);
const failed = [...(sound ? [] : ['types, style or floors']), ...results.flatMap((each) => each.failed)];
console.log();
for (const name of failed) console.log(`BAD   ${name}`);
console.log(`${passed} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
