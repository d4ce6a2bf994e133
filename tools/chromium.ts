/** Finds Chromium, installs it where there is none, and starts it with software WebGL. */
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';
import { waitForFolder } from '../sandbox/enterFolder.mjs';
import { giveUp } from './port';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
/** macOS and Windows keep browsers off the path. The last one is the driver's own. */
const ELSEWHERE = [{ channel: 'chrome' }, { channel: 'msedge' }, {}];
/** What the driver says of browsers that aren't there. */
const MISSING = /is not found at|doesn't exist at/;
/** Milliseconds in which it must have started, also on a crowded machine. */
const timeout = 300_000;
/**
 * Two pages of its own would load below the address bar of each window, though nobody sees it: they take as long as a tenth
 * of a visit. The others are those that the driver names. Of two lists the browser only reads the last.
 */
const NEEDLESS = `
  WebUIOmniboxPopup WebUIOmniboxAimPopup
  AimEnabled AvoidCorsURLLoaderRestartOnRedirect AvoidUnnecessaryBeforeUnloadCheckSync DestroyProfileOnBrowserClose
  HttpsFirstBalancedModeAutoEnable HttpsUpgrades LensOverlay MediaRouter NetworkTimeServiceQuerying OptimizationHints
  PaintHolding PreconnectToSearch SuppressFullscreenFromUnfocusedView TcpPortRandomizationWin ThirdPartyStoragePartitioning
  msEdgeUpdateLaunchServicesPreferredVersion msForceBrowserSignIn`;
const ARGS = [
  `--disable-features=${NEEDLESS.trim().split(/\s+/).join()}`,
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
];
/** For pages that are seldom drawn: without a graphics card, its stand-in takes longer to paint what isn't WebGL. */
export const UNSEEN = ['--disable-gpu-rasterization', '--disable-gpu-compositing', '--disable-audio-output'];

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

/** Starts the first browser that is there. */
async function start(more: readonly string[]): Promise<Browser | undefined> {
  const args = [...ARGS, ...more];
  const executablePath = process.env.CHROMIUM || onPath();
  if (executablePath) return chromium.launch({ executablePath, args, timeout });
  for (const place of ELSEWHERE) {
    try {
      return await chromium.launch({ ...place, args, timeout });
    } catch (error) {
      if (!MISSING.test((error as Error).message)) throw error;
    }
  }
  return undefined;
}

function install(): void {
  console.log('Installing Chromium ...');
  if (existsSync('/etc/debian_version') && process.getuid?.() === 0) {
    // brings the libraries that it needs
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
    if (onPath()) return;
  }
  const driver = 'node_modules/playwright-core/cli.js';
  spawnSync(process.execPath, [driver, 'install', '--only-shell', 'chromium'], { stdio: 'inherit' });
}

export async function openBrowser(more: readonly string[] = []): Promise<Browser> {
  let browser = await start(more);
  if (browser) return browser;
  // the first flows begin together
  const leave = await waitForFolder('build');
  try {
    browser = await start(more);
    if (!browser) {
      install();
      browser = await start(more);
    }
  } finally {
    leave();
  }
  return browser ?? giveUp('Chromium was not found: install it, or name its program in the variable CHROMIUM.');
}
