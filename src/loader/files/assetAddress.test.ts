/*
 * Checks how addresses are built and where content comes from when the content server and the page
 * disagree. Each case fills page.params first and then calls setServerUrl, which derives assetsUrl
 * from them. The last table runs a real Loader against a stubbed fetch, with functions of
 * assetAddress hooked in, and looks at both the text that arrives and the assetsUrl left behind.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findEnvironment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { Loader } from '#engine/stage/Loader';
import {
  assetAddress,
  copyOf,
  doubtContentServer,
  fitContent,
  scriptAddress,
  setServerUrl,
  signInPanels,
  versions,
} from './assetAddress';

const release = { fileVersion: '1.0', startTime: 5, cdnPath: 'https://cdn/kolt/', phpFlag: 'https://office' };

afterEach(() => {
  vi.unstubAllGlobals();
  // Must follow the unstubbing, or a nativeShell of the last case would still count as the
  // environment of the next.
  findEnvironment();
});

test.each([
  ['assets/a/b.png', {}, 'https://cdn/kolt/s1/assets/a/b.png?v=b7'],
  ['assets/a/new.png', {}, 'https://cdn/kolt/s1/assets/a/new.png?v=1.0'],
  ['assets3d/a/b.lm', {}, 'https://cdn/kolt/s1/assets3d/a/b.lm?v=w3'],
  ['Preloading/qn/platform/a/login/Login.bin', {}, 'Preloading/qn/platform/a/login/Login.bin?v=1.0.77'],
  ['Preloading/qn/platform/a/spine/b.json', {}, 'Preloading/qn/platform/a/spine/b.json?v=1.0.77'],
  ['assets/a/b.png?v=2', {}, 'assets/a/b.png?v=2'],
  ['https://office/point.php', {}, 'https://office/point.php'],
  ['https://else/x.png', {}, 'https://else/x.png?v=1.0'],
  ['assets/a/b.png', { isDebug: true }, 'assets/a/b.png?v=5'],
  ['assets/a/b.png', { place: 'nativeShell' }, 'https://cdn/kolt/s1/assets/a/b.png'],
  ['https://else/x.png', { place: 'nativeShell' }, 'https://else/x.png'],
])('%s with %o', (url, more: { isDebug?: boolean; place?: string }, address) => {
  if (more.place) vi.stubGlobal(more.place, {});
  findEnvironment();
  page.params = { ...release, folder: 'a', scriptVersion: more.place ? '' : '?v=1.0.77', ...more };
  // The first folder lists one file, so new.png falls back to fileVersion 1.0. The empty name
  // under assets3d/ stands for the whole top folder: assets3d/a/b.lm has no entry under
  // assets3d/a/ and takes w3 from there.
  versions.map = { 'assets/a/': { 'b.png': 'b7' }, 'assets3d/': { '': 'w3' } };
  setServerUrl('s1');
  expect(assetAddress(url)).toBe(address);
  expect(scriptAddress('js/Game.js')).toBe(more.place ? 'js/Game.js' : 'js/Game.js?v=1.0.77');
});

test.each([
  ['the same release', '', 'old', 'https://cdn/kolt/'],
  ['the next release, before the page has it', '', 'new', ''],
  ["a server's own content", 's1', 'new', 'https://cdn/kolt/s1/'],
])('%s on the content server', (_, folder, filesVersion, from) => {
  page.params = { ...release, pageVersion: 'old', preloadUrl: 'https://cdn/kolt/Preloading/qn/platform/' };
  expect(signInPanels(), 'the sign-in screen comes with the scripts').not.toContain('cdn');
  setServerUrl(folder);
  // With no server folder, release new differs from pageVersion old, so fitContent answers old and
  // empties assetsUrl; under s1 it hands the content back untouched.
  expect(fitContent({ filesVersion }).filesVersion).toBe(from ? filesVersion : 'old');
  expect(page.params.assetsUrl).toBe(from);
});

const [silent, whole, lacking] = [undefined, 'old', 'old, but for one file'];
test.each([
  ['the content server is there', whole, whole, '', 'of https://cdn/kolt/', 'https://cdn/kolt/'],
  ['the content server refuses', silent, whole, '', 'of the page', ''],
  ['the content server lacks the file', lacking, whole, '', 'of the page', 'https://cdn/kolt/'],
  ['the content server has another release', 'new', whole, '', 'of the page', ''],
  ['both lack it', lacking, lacking, '', null, 'https://cdn/kolt/'],
  ["the player's own line is lost", silent, silent, '', null, 'https://cdn/kolt/'],
  ['the page was updated, too', silent, 'new', '', null, 'https://cdn/kolt/'],
  ["a server's own content is missing", lacking, whole, 's7', null, 'https://cdn/kolt/s7/'],
])('%s while somebody plays', async (_, server, own, folder, text, from) => {
  page.params = { ...release, pageVersion: 'old' };
  setServerUrl(folder);
  vi.stubGlobal('fetch', async (url: string) => {
    const [host = 'the page'] = /^https:.*kolt\//.exec(url) ?? [];
    const has = host === 'the page' ? own : server;
    if (!has) throw new TypeError('Failed to fetch');
    // The first three letters are the release, so a server that merely lacks the file still
    // reports old and is taken back into use.
    if (url.includes('version.json')) return Response.json({ filesVersion: has.slice(0, 3) });
    // A text of the next release starts with n, byte 110, which the isMeant set below turns down;
    // the others start with o.
    return new Response(`${has === 'new' ? 'new ' : ''}of ${host}`, { status: has === lacking ? 404 : 200 });
  });
  const loader = Object.assign(new Loader(), { formatURL: assetAddress, copyOf, unanswered: doubtContentServer });
  // the game doesn't try more often
  Object.assign(loader, { retryDelay: 1, retryNum: 2, isMeant: (_: string, file: Uint8Array) => file[0] !== 110 });
  expect(await loader.load('assets/a/b.txt', 'text')).toBe(text);
  // doubtContentServer empties assetsUrl at once and puts it back only after its version requests,
  // which may outlast the load.
  await new Promise((answered) => setTimeout(answered, 5));
  expect(page.params.assetsUrl).toBe(from);
});
