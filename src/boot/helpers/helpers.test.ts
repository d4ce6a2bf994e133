/*
 * Tests the browser and cookie helpers without a browser: plain objects stand in for `navigator`,
 * `document`, `location` and `window`, which the helpers look up only when called. A plain
 * `cookie` property keeps just the last text assigned, so a test sees the exact string written.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Brower } from './Brower';
import { Cookie } from './Cookie';

afterEach(() => vi.unstubAllGlobals());

// The first text also matches the mark of Chrome; UCBrowser wins because its row comes earlier.
test.each([
  ['Mozilla/5.0 Chrome/120 Safari/537 UCBrowser/15', 'UCBrowser'],
  ['Mozilla/5.0 Chrome/49 Safari/537 SE 2.X MetaSr 1.0', 'Sogou'],
  ['Mozilla/5.0 (Windows; Trident/7.0; rv:11.0)', 'IE'],
  ['Mozilla/5.0 Chrome/120 Safari/537 OPR/106', 'Opera'],
  ['Mozilla/5.0 Chrome/120 Safari/537', 'Chrome'],
  ['Mozilla/5.0 Version/17 Safari/605', 'Safari'],
  ['curl', 'Other'],
])('%s', (userAgent, kind) => {
  vi.stubGlobal('navigator', { userAgent });
  expect(Brower.getBrowserType()).toBe(kind);
  // 'Other' has no row in the table and therefore no getter.
  if (kind !== 'Other') expect(Reflect.get(Brower, kind === 'IE' ? 'isIe' : `is${kind}`)).toBe(true);
});

test('a cookie is read as it was written', () => {
  const document = { cookie: '' };
  vi.stubGlobal('document', document);
  Brower.setCookie('id', '星; 1', 'Fri, 01 Jan 2027 00:00:00 GMT', true);
  // `escape` writes 星 as %u661F, which `decodeURIComponent` rejects, so reading it back takes
  // `unescape`.
  expect(document.cookie).toBe('id=%u661F%3B%201;expires=Fri, 01 Jan 2027 00:00:00 GMT;secure');
  document.cookie = `myid=7; ${document.cookie.split(';')[0]}`;
  expect(Brower.getCookie('id')).toBe('星; 1');
});

test('names are matched whole', () => {
  vi.stubGlobal('document', { cookie: 'myid=1; id=%E6%98%9F' });
  vi.stubGlobal('location', { search: '?user_id=7&id=8' });
  expect([Cookie.get('id'), Cookie.get('i'), Brower.getParams('id'), Brower.getParams('d')]).toEqual([
    '星',
    undefined,
    '8',
    undefined,
  ]);
});

test('a cookie of another kind is passed over, and one without a value is refused', () => {
  // The first piece splits into three parts and is skipped; decoding its lone percent sign would
  // throw.
  vi.stubGlobal('document', { cookie: 'id=a=%; id=7' });
  expect(Cookie.get('id')).toBe('7');
  expect(() => (Cookie.set as (...given: unknown[]) => void)('id')).toThrow('设置cookie时参数错误！');
});

test('who leaves is asked as the page wants it', () => {
  vi.stubGlobal('window', {});
  const jsClose = vi.fn();
  Brower.objID = { jsClose };
  expect(Brower.onLeave()).toBeUndefined();
  expect(jsClose).toHaveBeenCalledOnce();
  Brower.confirmClose('stay?');
  expect((window.onbeforeunload as () => unknown)()).toBe('stay?');
  Brower.confirmClose();
  expect(window.onbeforeunload).toBeNull();
});
