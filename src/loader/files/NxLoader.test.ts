import { beforeEach, expect, test, vi } from 'vitest';
import { findEnvironment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { PhpPoint } from '#core/run/PhpPoint';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import { type GroupItem, NxLoader } from './NxLoader';

let done: unknown[];
let shares: number[];
const item = (url: string, type: GroupItem['type'] = 'text'): GroupItem => ({ url, type });
/**
 * A timeout runs after the promise callbacks that are already queued, so chained answers have been
 * handled by then.
 */
const settled = (): Promise<void> => new Promise((done) => setTimeout(done));

beforeEach(() => {
  done = [];
  shares = [];
  page.params = { scriptVersion: '?v=7' };
  page.loadSingleScript = (address, next) => {
    done.push(address);
    next?.();
  };
  // Answers with the address itself, so that a caller's data shows which file came last.
  vi.spyOn(loader, 'load').mockImplementation(async (url) => url as never);
  loaderEvents.offAll();
  loaderEvents.on(LoaderEvent.Progress, null, (loaded: number, total: number) => shares.push(loaded / total));
});

test('a group loads from its end, with what its start added; the last data goes to its caller', async () => {
  const steps = new NxLoader();
  steps.add({
    list: [item('a'), item('js/b.js', 'module')],
    addFn: ({ list }) => list.push(item('sdk.js', 'script')),
    caller: (data) => done.push(data),
  });
  steps.add({ list: [], caller: (data) => done.push(data) });
  steps.next();
  // Has no effect: 'a' is still on its way, and `next` returns while something loads.
  steps.next();
  await settled();
  // The scripts are recorded by their address, 'a' as the data handed to the caller. The empty
  // group has no data, hence `undefined`.
  expect(done).toEqual(['sdk.js', 'js/b.js?v=7', 'a', undefined]);
  // Equal to its sorted copy, so the progress never falls.
  expect(shares).toEqual([...shares].sort((a, b) => a - b));
  expect(shares.at(-1)).toBe(1);
});

test('one file at a time is on its way', async () => {
  const asked: string[] = [];
  const arrive: (() => void)[] = [];
  vi.spyOn(loader, 'load').mockImplementation((url) => {
    // A file arrives only when the test calls its entry in `arrive`.
    asked.push(url);
    return new Promise((come) => arrive.push(() => come(null)));
  });
  const steps = new NxLoader();
  steps.add({ list: [item('b'), item('a')] });
  steps.next();
  expect(asked).toEqual(['a']);
  arrive[0]!();
  await settled();
  expect(asked).toEqual(['a', 'b']);
});

test('after a group that stops, nothing goes on before it is told to', async () => {
  const steps = new NxLoader();
  steps.add({ list: [item('a')], caller: () => done.push('first'), stop: true });
  steps.add({ list: [], caller: () => done.push('second') });
  steps.next();
  await settled();
  expect(done).toEqual(['first']);
  steps.restart();
  // A second call does no harm: the group has left the queue with the first, so it can't run
  // twice.
  steps.restart();
  timer.flush();
  expect(done).toEqual(['first', 'second']);
});

test('a file beside the groups counts as it arrives, and nobody waits for it', async () => {
  const arriving: { tell?: (share: number) => void; done?: () => void } = {};
  vi.spyOn(loader, 'load').mockImplementation((_url, _kind, _priority, tell) => {
    arriving.tell = tell;
    return new Promise((done) => (arriving.done = () => done(null)));
  });
  const steps = new NxLoader();
  const bring = steps.accompany('sheet.png', 'bitmap');
  steps.add({ list: [], addFn: bring, caller: () => done.push('group') });
  steps.next();
  expect(done).toEqual(['group']);
  // 0.2 after 0.5 is ignored, since a counter only rises.
  for (const share of [0.5, 0.2, 0.7]) arriving.tell?.(share);
  arriving.done?.();
  await settled();
  // The total is 2: the file and the group. The empty group brings 1 / 2 = 0.5, then the file adds
  // its share: 1.5 / 2 = 0.75, 1.7 / 2 = 0.85 and 2 / 2 = 1.
  expect(shares).toEqual([0, 0.5, 0.75, 0.85, 1]);
});

test("a container's package is asked for again five times, then the player is told", () => {
  const tips: string[] = [];
  loaderEvents.on(LoaderEvent.Tips, null, (text: string) => tips.push(text));
  const report = vi.spyOn(PhpPoint, 'logError').mockReturnValue();
  let lost = 5;
  // Fails as long as `lost` is above zero, and answers within the call, so this test needs no
  // waiting.
  const ask = vi.fn((_name: string, arrived: () => void, failed: () => void) => (lost-- > 0 ? failed() : arrived()));
  vi.stubGlobal('miniGame', { loadSubPackage: ask });
  findEnvironment();
  const steps = new NxLoader();
  steps.add({ list: [item('second', 'wxscript'), item('first', 'wxscript')], caller: () => done.push('all') });
  steps.next();
  // 'first' takes five failures and a sixth call that succeeds, 'second' one call: seven in all,
  // with nothing reported.
  expect([ask.mock.calls.length, report.mock.calls.length, ...done]).toEqual([7, 0, 'all']);

  // One more failure is enough, because the loader counts failures across packages and doesn't
  // start again at zero: this is the sixth.
  lost = 1;
  steps.add({ list: [item('third', 'wxscript')], caller: () => done.push('never') });
  steps.next();
  expect(done).toEqual(['all']);
  expect(report).toHaveBeenCalledExactlyOnceWith('多次加载分包失败：third');
  expect(tips.at(-1)).toBe('加载失败,请重启游戏!!!');
  vi.unstubAllGlobals();
  findEnvironment();
});
