// Entry of every npm command: plain JavaScript, so that it can speak before anything is installed.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { waitForFolder } from '../sandbox/enterFolder.mjs';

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
// another command may be installing them
const leave = isInstalled() ? undefined : await waitForFolder('build');
if (!isInstalled()) {
  console.log('Installing packages ...');
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm';
  const install = spawnSync(npm, ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (install.error || install.status !== 0) {
    console.error(install.error ? 'npm was not found; it comes with Node.' : 'The packages could not be installed.');
    process.exit(1);
  }
}
leave?.();

const child = spawn(process.execPath, ['--import', 'tsx', command, ...rest], {
  stdio: 'inherit',
  // pictures are packed on threads of which Node starts four, whatever the machine has
  env: { UV_THREADPOOL_SIZE: String(availableParallelism()), ...process.env },
});
// the terminal sends Ctrl-C to both; the child ends what it started and we end with it
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal));
// if npm is killed, no signal arrives here, but the parent changes
const parent = process.ppid;
setInterval(() => process.ppid === parent || child.kill(), 500).unref();
child.on('exit', (code, signal) => process.exit(code ?? (signal ? 130 : 1)));
