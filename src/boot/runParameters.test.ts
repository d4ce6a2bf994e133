/*
 * Tests how run parameters come about: `readQuery` splits an address, `ofLink` drops names
 * reserved for the operator, and `initParamFiles` lays given values over defaults and computed
 * ones over both. The settings are one shared object that tests change, so they are reset before
 * each.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from '#core/run/globals';
import { settings } from '#core/run/settings';
import { readQuery } from './readQuery';
import { initParamFiles, ofLink } from './runParameters';

beforeEach(() => {
  Object.assign(settings, { backEnd: '', contentServer: '', loginHosts: [], test: undefined });
  page.params = {};
});

// Only the first equals sign splits a piece, so `y` keeps 'a=b', while the later `x` replaces the
// earlier.
test.each([
  ['?a=1&b=true&c=false&d', { a: '1', b: true, c: false, d: undefined }],
  ['?x=a=b&x=2&y=a=b', { x: '2', y: 'a=b' }],
  ['?title=%E6%98%9F#top?z=1', { title: '%E6%98%9F' }],
  ['#a?b=1', {}],
])('the query of %s', (address, values) => {
  expect(readQuery(`http://host/${address}`)).toEqual(values);
});

function fill(given: Record<string, unknown>): Record<string, unknown> {
  // Both values survive the defaults but yield to given ones: '1.0.6' replaces 'script', while 5
  // stays.
  const params = { fileVersion: 'script', startTime: 5 };
  initParamFiles(params, given, { protocol: 'https:', host: 'game.example', href: 'https://game.example/a/?x=1' });
  return params;
}

test('addresses follow from the settings, whatever a link says', () => {
  settings.contentServer = 'cdn.example';
  const logo = 'platform/default/login/unpack/entryBg.png';
  const given = { folder: 'default', fileVersion: '1.0.6', sendPHPUrl: 'http://evil', shoal: 'evil.js' };
  expect(fill(given)).toMatchObject({
    roleLevel: 1,
    startTime: 5,
    sendPHPUrl: 'https://game.example/kolt_center/game/api/point.php',
    preloadUrl: 'Preloading/qn/platform/default/',
    libsCode: 'libs/libCode_debug.js?v=1.0.6',
    shoal: 'js/Game.js',
    initSDKParam: { img_url: `https://game.example/a/Preloading/qn/${logo}` },
  });
  // A debug run ignores the content server and drops 'Preloading/qn/' from the folder, also within
  // the picture's address.
  expect(fill({ ...given, isDebug: true })).toMatchObject({
    cdnPath: '',
    preloadUrl: 'platform/default/',
    initSDKParam: { img_url: `https://game.example/a/${logo}` },
  });
});

test("after a restart no script comes from the browser's cache", () => {
  vi.stubGlobal('localStorage', { renewed: '77' });
  expect(fill({ fileVersion: '1.0.6' })).toMatchObject({
    scriptVersion: '?v=1.0.6.77',
    nxlib: 'libs/nxlib.js?v=1.0.6.77',
  });
  vi.unstubAllGlobals();
});

test('a link names only login servers that the operator lists', () => {
  settings.loginHosts = ['login.example:80'];
  // The host must equal a listed entry, port included; otherwise it is emptied.
  expect(fill({ host: 'evil.example:80' }).host).toBe('');
  expect(fill({ host: 'login.example:80' }).host).toBe('login.example:80');
  const checks = { forceCloseIssm: true, testIssm: '1', filterChatUrl: 'http://evil/none.txt', preRes: 'http://evil/' };
  expect(ofLink({ ...checks, isDebug: true, accid: 'a' })).toEqual({ accid: 'a' });
  // With test settings present the list no longer counts, so an unlisted host stays.
  settings.test = { token: '', parameters: {} };
  expect(fill({ host: 'mine:80' }).host).toBe('mine:80');
});

test("a link names no stranger's content", () => {
  expect(fill({ assetsUrl: 'http://evil/', serverUrl: 'http://evil/x' })).toMatchObject({
    assetsUrl: '',
    serverUrl: '',
  });
  // Letters, digits, underscores and hyphens pass; a colon, dot or slash empties the value.
  // `assetsUrl` is emptied whatever was given.
  expect(fill({ serverUrl: 's1' }).serverUrl).toBe('s1');
});
