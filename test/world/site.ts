/** Serves a page with a script of ours and some models, without a web server. */
import { readFileSync } from 'node:fs';
import { build } from 'esbuild';
import type { Page } from 'playwright-core';
import { unpack } from '../../content/art/packed';
import { convertFigure } from '../../tools/world/figure';
import { PATIENCE } from '../waits';

/** Pages of this name get exact clocks, given the headers below. */
const ADDRESS = 'http://localhost/world/';

/**
 * A page is isolated only when both are sent. The second one also keeps out files of other origins
 * that don't agree to be embedded.
 */
const ISOLATED = {
  'cross-origin-opener-policy': 'same-origin',
  'cross-origin-embedder-policy': 'require-corp',
};

export interface Site {
  /**
   * `query` brings its own question mark, such as `?webgl1`; it reaches the page's script but
   * plays no part in finding files.
   */
  open(page: Page, query?: string): Promise<void>;
}

/**
 * Bundles and converts everything once and holds it in memory, so that one site can be opened in
 * several pages. `more` is keyed by path below the address and may replace the page or its script;
 * a model's file of the same path replaces it in turn.
 */
export async function worldSite(
  script: string,
  models: readonly string[],
  more: Record<string, Uint8Array> = {},
): Promise<Site> {
  const { outputFiles } = await build({
    entryPoints: [script],
    // the cached animator replaces the plain one as soon as it is loaded
    inject: ['src/anim/anim.ts'],
    bundle: true,
    format: 'esm',
    write: false,
    keepNames: true,
  });
  // Keyed by the path after the address; the empty one is the page itself.
  const files = new Map<string, Uint8Array | string>([
    ['', '<!doctype html><style>body{margin:0}</style><body><script type="module" src="page.js"></script>'],
    ['page.js', outputFiles[0]!.contents],
  ]);
  for (const path in more) files.set(path, more[path]!);
  for (const model of models) {
    const figure = convertFigure(model, unpack(readFileSync(`content/art/files/model/${model}.fig`)));
    files.set(`model/${model}.lhdata`, figure.document('', 'body'));
    for (const path in figure.files) files.set(`model/${path}`, figure.files[path]!);
  }
  return {
    async open(page, query = '') {
      page.setDefaultTimeout(PATIENCE);
      // Has to be in place before `goto`, since the answers come from the map and not from a
      // server.
      await page.route(`${ADDRESS}**`, (route) => {
        const path = route.request().url().slice(ADDRESS.length).split('?')[0]!;
        const body = files.get(path);
        // Compares with `undefined`, so that an empty file is still served and not reported as
        // absent.
        if (body === undefined) return route.fulfill({ status: 404 });
        // Browsers refuse a module script that isn't sent as JavaScript.
        const contentType = path.endsWith('.js') ? 'text/javascript' : path ? 'application/octet-stream' : 'text/html';
        return route.fulfill({ body: Buffer.from(body), contentType, headers: ISOLATED });
      });
      await page.goto(ADDRESS + query);
    },
  };
}
