/*
 * Cuts the first inline script out of `index.html` and runs it in fresh `node:vm` contexts, where
 * small hand-made objects stand in for the browser. One test compares its syntax for two targets,
 * the others run it and look at what it did to these objects. No browser and no built page takes
 * part.
 */
import { readFileSync } from 'node:fs';
import { runInNewContext } from 'node:vm';
import { transform } from 'esbuild';
import { expect, test } from 'vitest';

/**
 * The lazy match ends at the first closing tag, and the `s` flag lets it cross line breaks.
 * Without a match `exec` returns null, and loading the tests fails here.
 */
const [, script = ''] = /<script>(.*?)<\/script>/s.exec(readFileSync('index.html', 'utf8'))!;

test('the first script holds nothing that old browsers cannot read', async () => {
  // esbuild rewrites newer syntax for `es5` or rejects it, so equal output means that there was
  // none. Missing methods don't show here.
  const [older, newer] = await Promise.all(['es5', 'esnext'].map((target) => transform(script, { target })));
  expect(older!.code).toBe(newer!.code);
});

const refuse = (): never => {
  throw new SyntaxError();
};
test.each([
  ['a browser of today starts the game', '', 'index.js'],
  ['Chrome 109 is told that it is too old', 'delete Array.prototype.toSorted', '版本过低'],
  ['Edge 120 is told that it is too old', "navigator.userAgent = 'Chrome/120.0.0.0 Edg/120.0.2210.144'", '版本过低'],
  ['Safari 16.3 is told that it is too old', 'RegExp = refuse', '版本过低'],
])('%s', (_, lacks, answer) => {
  // An appended script leaves its `src` in `innerHTML`, so one check covers both a started game
  // and a refusal.
  const body = { innerHTML: '', appendChild: ({ src }: { src: string }) => (body.innerHTML = src) };
  const document = { body, getElementById: () => ({}), createElement: () => ({}) };
  const page = { refuse, setTimeout() {}, document, navigator: { userAgent: 'Chrome/121.0.0.0 Edg/121.0.2277.83' } };
  // `lacks` must run before the script. The context has its own built-ins, so deleting `toSorted`
  // there leaves the test's own arrays alone.
  runInNewContext(`window = this; ${lacks}; ${script}`, page);
  expect(body.innerHTML).toContain(answer);
});

test('who loads the page again gets its first scripts anew', async () => {
  const [button, did] = [{ onclick() {} }, [] as unknown[]];
  const document = {
    body: { appendChild() {} },
    getElementById: () => button,
    createElement: () => ({}),
    querySelectorAll: () => [{ href: 'chunks/page.js' }],
  };
  const page = {
    document,
    navigator: { userAgent: '' },
    location: { reload: () => did.push('reload') },
    performance: { getEntriesByType: () => [{ name: '/libs/nxlib.js' }, { name: 'assets/a.png' }] },
    fetch: (file: string, { cache }: RequestInit) => did.push(file, cache),
    setTimeout() {},
  };
  runInNewContext(`window = this; ${script}`, page);
  button.onclick();
  // A turn of the real timer lets pending promise callbacks run first, since the reload may wait
  // for the fetches.
  await new Promise((answered) => setTimeout(answered));
  expect(did).toEqual(['chunks/page.js', 'no-cache', '/libs/nxlib.js', 'no-cache', 'reload']);
});
