/** Finds Chromium, installs it where that is a matter of one command, and starts it with software WebGL. */
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';
import { waitForFolder } from '../sandbox/enterFolder.mjs';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

/** The first of these programs that is installed. */
export function onPath(names = NAMES): string | undefined {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      try {
        accessSync(join(folder, name), constants.X_OK);
        return join(folder, name);
      } catch {}
    }
  }
  return undefined;
}

async function findChromium(): Promise<string> {
  const known = process.env.CHROMIUM || onPath();
  if (known) return known;
  if (existsSync('/etc/debian_version') && process.getuid?.() === 0) {
    // the first flows begin together
    const leave = await waitForFolder('build');
    if (!onPath()) {
      console.log('Installing Chromium ...');
      spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
      spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], {
        stdio: ['ignore', 'ignore', 'inherit'],
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      });
    }
    leave();
    const installed = onPath();
    if (installed) return installed;
  }
  console.error('Chromium was not found: install it, or name its program in the variable CHROMIUM.');
  process.exit(1);
}

export async function openBrowser(): Promise<Browser> {
  return chromium.launch({
    executablePath: await findChromium(),
    args: [
      '--use-gl=angle',
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--ignore-gpu-blocklist',
      '--autoplay-policy=no-user-gesture-required',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--disable-quic',
      '--no-first-run',
    ],
  });
}
