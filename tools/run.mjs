// Entry of every npm command: plain JavaScript, so that it can speak before anything is installed.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { waitForFolder } from '../sandbox/enterFolder.mjs';

const isWindows = process.platform === 'win32';
const [command, ...rest] = process.argv.slice(2);
process.chdir(join(dirname(fileURLToPath(import.meta.url)), '..'));

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`This project needs Node 20.19 or newer; this is Node ${process.versions.node}.`);
  process.exit(1);
}

/** npm writes down what it has installed. Optional packages are those of other systems. */
function isInstalled() {
  const installed = 'node_modules/.package-lock.json';
  if (!existsSync(installed)) return false;
  const [wanted, there] = ['package-lock.json', installed].map(
    (file) => JSON.parse(readFileSync(file, 'utf8')).packages,
  );
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => !path || optional || there[path]?.version === version,
  );
}
/** Runs a program to its end, and returns its exit code. Whoever ends us ends it as well. */
async function run(program, args, options) {
  const child = spawn(program, args, { stdio: 'inherit', ...options });
  // the terminal sends Ctrl-C to both; the child ends what it started and we end with it
  // Windows knows no signals: there `kill` would end the child before it has tidied up
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => isWindows || child.kill(signal));
  // if npm is killed, no signal arrives here, but the parent changes
  const parent = process.ppid;
  setInterval(() => process.ppid === parent || child.kill(), 500).unref();
  const [code, signal] = await once(child, 'exit');
  return code ?? (signal ? 130 : 1);
}

// another command may be installing them
const leave = isInstalled() ? undefined : await waitForFolder('build');
if (!isInstalled()) {
  console.log('Installing packages ...');
  const install = 'npm ci --no-audit --no-fund --loglevel=error';
  const [npm, ...args] = install.split(' ');
  // on Windows npm is a script, which only a shell can run
  const installing = isWindows ? run(install, [], { shell: true }) : run(npm, args);
  const code = await installing.catch(() => undefined);
  if (code !== 0) {
    console.error(code ? 'The packages could not be installed.' : 'npm was not found; it comes with Node.');
    process.exit(1);
  }
}
leave?.();

// pictures are packed on threads of which Node starts four, whatever the machine has
const env = { UV_THREADPOOL_SIZE: String(availableParallelism()), ...process.env };
process.exit(await run(process.execPath, ['--import', 'tsx', command, ...rest], { env }));
