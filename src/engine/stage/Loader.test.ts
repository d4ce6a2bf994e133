/*
 * Runs the loader against a replaced global fetch and checks in which order it asks, how often it
 * asks again and what it gives in the end. Each test makes its own Loader, so no kept file, queue
 * or count passes from one to the next. Some tests hold every answer back through `slowServer` and
 * release it by address; others use a fetch that answers by itself. The last two run on fake
 * timers, so pauses of many seconds pass at once.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Loader } from './Loader';
import { UnreadableError } from './UnreadableError';

afterEach(() => vi.unstubAllGlobals());

/** Answers requests one by one when told to. */
function slowServer(): { asked: string[]; answer(url: string, body: string | null): Promise<void> } {
  const asked: string[] = [];
  const waiting = new Map<string, (answer: Response) => void>();
  vi.stubGlobal('fetch', (url: string) => {
    asked.push(url);
    // The promise stays open until `answer` is called, so the request keeps its place among the
    // running ones.
    return new Promise<Response>((settle) => waiting.set(url, settle));
  });
  return {
    asked,
    async answer(url, body) {
      // a busy machine asks again late
      await vi.waitFor(() => expect(waiting.has(url)).toBe(true));
      // A null body becomes a 404, which the loader counts as missing rather than unreachable.
      waiting.get(url)!(new Response(body, { status: body === null ? 404 : 200 }));
      waiting.delete(url);
      // Gives the loader time to read the body, settle and start its next request before the test
      // looks at `asked`.
      await new Promise((done) => setTimeout(done, 5));
    },
  };
}

test('a few at a time, the urgent ones first, each file once', async () => {
  const { asked, answer } = slowServer();
  const loader = new Loader();
  loader.formatURL = (url) => `${url}?v=1`;
  const names = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i'];
  const loading = names.map((name) => loader.load(name, 'text', 2));
  // Joins the request that already waits and only raises its priority from 2 to 0.
  void loader.load('i', 'text', 0);
  expect(asked).toEqual(['a', 'b', 'c', 'd', 'e'].map((name) => `${name}?v=1`));
  await answer('b?v=1', 'B');
  // The place that b leaves goes to i, past f, g and h, which were asked for earlier.
  expect(asked.slice(5)).toEqual(['i?v=1']);
  expect([await loading[1], loader.getRes('b')]).toEqual(['B', 'B']);
  expect(await loader.load('b', 'text')).toBe('B');
  expect(asked).toHaveLength(6);
});

test('a file that fails is tried again, then given up; a group tells how far it is', async () => {
  const { asked, answer } = slowServer();
  const loader = new Loader();
  loader.retryDelay = 0;
  const shares: number[] = [];
  const items = ['good', 'bad'].map((url) => ({ url, kind: 'json' as const }));
  const group = loader.loadAll(items, 1, (share) => shares.push(share));
  await answer('good', '{"a":1}');
  await answer('bad', null);
  await answer('bad', null);
  // The share counts files that are settled, not those that arrived: bad ends as null and still
  // brings it from 0.5 to 1.
  expect([await group, shares, asked]).toEqual([false, [0.5, 1], ['good', 'bad', 'bad']]);
  expect(loader.getRes('good')).toEqual({ a: 1 });
  // the file may exist later
  void loader.load('bad', 'json');
  // A failure isn't kept, so a new load sends a fourth request.
  expect(asked).toHaveLength(4);
});

test('files of a host that refuses keep no place from others', async () => {
  const refuse = (url: string) =>
    url === 'list' ? Promise.resolve(new Response('1')) : Promise.reject(new TypeError());
  vi.stubGlobal('fetch', refuse);
  const loader = new Loader();
  Object.assign(loader, { retryNum: 1000, retryDelay: 10 });
  // These take every place at once; list only gets one because a refused picture gives its place
  // up while it waits for its next try.
  const pictures = Array.from({ length: loader.maxLoader }, (_, each) => loader.load(`picture${each}`, 'image'));
  expect(await loader.load('list', 'text', 0)).toBe('1');
  // later tests hear nothing of them
  loader.retryNum = 0;
  await Promise.all(pictures);
}, 30_000);

test('what is no JSON is asked for past the cache of the browser, and not for ever', async () => {
  const asked = vi.fn(async (_url: string, _how: RequestInit) => new Response('<!doctype html>'));
  vi.stubGlobal('fetch', asked);
  const loader = new Loader();
  Object.assign(loader, { retryNum: 1000, retryDelay: 0 });
  expect(await loader.load('theme.json', 'json')).toBeNull();
  // Damaged files get two further tries at most, even with `retryNum` at 1000: three requests, the
  // later two past the cache.
  expect(asked.mock.calls.map(([, { cache }]) => cache)).toEqual(['default', 'reload', 'reload']);
  expect(loader.isLost('theme.json')).toBe(true);
});

test('a picture that this device cannot draw is fetched once', async () => {
  const { asked, answer } = slowServer();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const loader = new Loader();
  loader.pictureReaders.set('pvr', () => {
    throw new UnreadableError('too new');
  });
  const picture = loader.load('a.pvr?v=1', 'image');
  await answer('a.pvr?v=1', 'x');
  expect([await picture, asked.length, warn.mock.calls]).toEqual([null, 1, [['a.pvr?v=1: too new']]]);
});

test('a file that stops on its way is asked for again, one that only takes long is not', async () => {
  vi.useFakeTimers();
  // Seconds before each piece. The first body is given up 30 seconds after its second piece,
  // during the pause of 60; the second takes 60 seconds in all but is never silent for more than
  // 20.
  const bodies = [
    [20, 20, 60],
    [20, 20, 20],
  ];
  const asked = vi.fn(async (_url: string, { signal }: RequestInit) => {
    const seconds = bodies.shift()!;
    const pull = async (body: ReadableStreamDefaultController): Promise<void> => {
      const pause = seconds.shift();
      if (pause === undefined) return body.close();
      await new Promise((come) => setTimeout(come, pause * 1000));
      // This response isn't tied to the signal, so the stub has to break the body off itself.
      if (signal!.aborted) body.error(signal!.reason);
      else body.enqueue(new TextEncoder().encode('a'));
    };
    return new Response(new ReadableStream({ pull }));
  });
  vi.stubGlobal('fetch', asked);
  const file = new Loader().load('slow', 'text');
  await vi.runAllTimersAsync();
  vi.useRealTimers();
  expect([await file, asked.mock.calls.length]).toEqual(['aaa', 2]);
});

test('a silent host is left soon for another that has the file', async () => {
  vi.useFakeTimers();
  const begun = Date.now();
  const asked: [url: string, seconds: number][] = [];
  vi.stubGlobal('fetch', (url: string, { signal }: { signal: AbortSignal }) => {
    asked.push([url, Math.floor((Date.now() - begun) / 1000)]);
    if (url === 'another') return Promise.resolve(new Response('file'));
    return new Promise((_, fail) => signal.addEventListener('abort', () => fail(signal.reason)));
  });
  const loader = Object.assign(new Loader(), { copyOf: () => 'another' });
  // With a second place the first try is left after 10 seconds instead of 30; the retry delay of
  // half a second vanishes in the rounding down, hence 10.
  const file = loader.load('silent', 'text');
  await vi.runAllTimersAsync();
  vi.useRealTimers();
  expect([await file, asked]).toEqual([
    'file',
    [
      ['silent', 0],
      ['another', 10],
    ],
  ]);
});
