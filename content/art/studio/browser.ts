/** Starts the headless browser and serves it files from memory and disk. */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'esbuild';
import type { Page } from 'playwright-core';
import { openBrowser } from '../../../tools/chromium';
import type { Shot } from './stage';

export interface Studio {
  page: Page;
  files: Map<string, Uint8Array>;
  /** Takes a picture, see `stage.ts`. */
  shoot(shot: Shot): Promise<Buffer>;
  close(): Promise<void>;
}

export async function openStudio(entry: string, root: string, width = 1280, height = 1280): Promise<Studio> {
  const js = await build({
    entryPoints: [entry],
    bundle: true,
    format: 'esm',
    write: false,
    target: 'es2022',
    logLevel: 'error',
  });
  const browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width, height } });
  const files = new Map<string, Uint8Array>();
  page.on('console', (m) => {
    if (m.type() === 'error' || m.type() === 'warning') console.error('page:', m.text().slice(0, 2000));
  });
  page.on('pageerror', (e) => console.error('page error:', e.message));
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
  await page.waitForFunction('typeof shoot === "function"');
  const shoot = async (shot: Shot): Promise<Buffer> => {
    const url = await page.evaluate((s) => (window as unknown as { shoot(s: Shot): Promise<string> }).shoot(s), shot);
    return Buffer.from(url.split(',')[1], 'base64');
  };
  return { page, files, shoot, close: () => browser.close() };
}
