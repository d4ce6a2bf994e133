/** Starts the headless browser and serves it files from memory and disk. */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'esbuild';
import { openBrowser } from '../../../tools/chromium';
import type { SceneShot } from './scene';
import type { Shot } from './stage';

/** The studio's pages: figures one by one, or whole scenes. */
interface Stages {
  stage: Shot;
  scene: SceneShot;
}

export interface Studio<S> {
  /**
   * Keys are decoded URL paths with their leading slash. An entry here wins over a file on disk
   * with the same path, and must be in place before a shot asks for it.
   */
  files: Map<string, Uint8Array>;
  shoot(shot: S): Promise<Buffer>;
  /** Where the joints of a figure are on its last picture. */
  joints(): Promise<Record<string, [x: number, y: number]>>;
  close(): Promise<void>;
}

/** `root` is the folder from which the page's files come. */
export async function openStudio<K extends keyof Stages>(stage: K, root: string): Promise<Studio<Stages[K]>> {
  // The bundle stays in memory and is handed out by the route below.
  const js = await build({
    entryPoints: [join(import.meta.dirname, `${stage}.ts`)],
    bundle: true,
    format: 'esm',
    write: false,
    target: 'es2022',
    logLevel: 'error',
  });
  const browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width: 1280, height: 1280 } });
  const files = new Map<string, Uint8Array>();
  page.on('console', (m) => {
    if (m.type() === 'error' || m.type() === 'warning') console.error('page:', m.text().slice(0, 2000));
  });
  page.on('pageerror', (e) => console.error('page error:', e.message));
  // The host needs no server: requests to it are answered here, from the page and its bundle, then
  // memory, then disk. The route must stand before the page is opened.
  await page.route('http://art.local/**', async (r) => {
    const path = decodeURIComponent(new URL(r.request().url()).pathname);
    if (path === '/')
      return r.fulfill({
        contentType: 'text/html',
        body: '<!doctype html><body><script type="module" src="/stage.js"></script>',
      });
    if (path === '/stage.js') return r.fulfill({ contentType: 'text/javascript', body: js.outputFiles[0]!.text });
    const own = files.get(path);
    if (own) return r.fulfill({ body: Buffer.from(own) });
    try {
      return await r.fulfill({ body: await readFile(join(root, path)) });
    } catch {
      return r.fulfill({ status: 404, body: '' });
    }
  });
  await page.goto('http://art.local/');
  // The page's script has to run before shoot exists, so no shot may be sent earlier.
  await page.waitForFunction('typeof shoot === "function"');
  const shoot = async (shot: Stages[K]): Promise<Buffer> => {
    const url = await page.evaluate(
      (s) => (window as unknown as { shoot(s: unknown): Promise<string> }).shoot(s),
      shot,
    );
    // The page returns a data URL; only what follows the comma is the base64 picture.
    return Buffer.from(url.split(',')[1], 'base64');
  };
  const joints = (): Promise<Record<string, [number, number]>> => page.evaluate('joints');
  return { files, shoot, joints, close: () => browser.close() };
}
