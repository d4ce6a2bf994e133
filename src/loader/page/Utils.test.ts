/*
 * Raises errors through Utils and watches its two ways out: PhpPoint.send, whose texts land in
 * `sent`, and the mocked showReloadView. The limits live in static counters, so the number and
 * order of errors matter.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Framework } from '#core/device/Framework';
import { page } from '#core/run/globals';
import { PhpPoint } from '#core/run/PhpPoint';
import { contain } from '#engine/stage/contain';
import { showReloadView } from './recover';
import { Utils } from './Utils';

vi.mock('./recover', () => ({ showReloadView: vi.fn(), UPDATED: 'updated' }));
let sent: string[];

beforeEach(() => {
  page.params = { gameVersion: 'v7', pageVersion: 'v7' };
  // Without this reset, onError would fall silent after five errors across tests.
  Object.assign(Utils, { erralert: 0, isPlaying: false });
  vi.mocked(showReloadView).mockClear();
  sent = [];
  vi.spyOn(PhpPoint, 'send').mockImplementation((_type, info) => void sent.push(info!));
});

const fail = (text: string, stack = 'at https://host/chunks/other.js'): void =>
  Utils.onError(text, Object.assign(new Error(), { stack }));

// Foreign messages return before `erralert` goes up, so the first five of the nine own errors are
// sent despite those in between.
test("the operator gets the page's first errors, but none of what is foreign", () => {
  for (let i = 0; i < 9; i++) {
    Utils.onError('Script error.');
    fail(`error ${i}`);
  }
  expect(sent).toHaveLength(5);
  expect(sent[0]).toBe('fileVersion:v7,error 0\nat https://host/chunks/other.js');
});

test('what breaks the game offers to start it anew; before the first screen that is any error of our scripts', () => {
  const inGame = 'at https://host/chunks/game-9lVEuH9N.js:1:2';
  fail('foreign', 'at https://other/extension.js');
  expect(showReloadView).not.toHaveBeenCalled();
  fail('a');
  expect(showReloadView).toHaveBeenCalledOnce();
  Utils.isPlaying = true;
  // Once playing, a stack in chunks/other.js is no longer enough; the text has to match VITAL.
  fail('b');
  const contained = Object.assign(new Error(), { stack: inGame });
  vi.useFakeTimers();
  // `contain` catches the error and marks it, so the same object given to onError asks for no
  // restart although its stack names the game chunk.
  contain(() => {
    throw contained;
  });
  Utils.onError('d', contained);
  expect(showReloadView).toHaveBeenCalledOnce();
  fail('e', inGame);
  expect(showReloadView).toHaveBeenCalledTimes(2);
  vi.clearAllTimers();
  vi.useRealTimers();
});

test.each([
  ['broken page blames an update since its start', false, 'v8', [[], ['updated']]],
  ['broken page blames nothing else', false, 'v7', [[]]],
  ['broken screen starts the page anew after an update', true, 'v8', [['updated']]],
  ['broken screen is no reason otherwise', true, 'v7', []],
])('a %s', async (_, isPlaying, filesVersion, asked) => {
  vi.stubGlobal('fetch', async () => Response.json({ filesVersion }));
  Utils.isPlaying = isPlaying;
  fail('a');
  // lookForUpdate goes on after onError has returned; one turn of the timer lets it finish before
  // the calls are compared.
  await new Promise((done) => setTimeout(done));
  expect(vi.mocked(showReloadView).mock.calls).toEqual(asked);
  vi.unstubAllGlobals();
});

// `a` and `b` use up MOST_REPORTS; the third call shifts `c`, finds the count at 3 and empties the
// list, `d` with it. `sendErrorNum` is not reset between tests.
test('of the errors that the game collects, two are sent and the rest is dropped', () => {
  Framework.reports.push('a', 'b', 'c', 'd');
  for (let i = 0; i < 3; i++) Utils.sendPhpError();
  expect(sent).toEqual(['fileVersion:v7,a', 'fileVersion:v7,b']);
  expect(Framework.reports).toEqual([]);
});

test('developers see at once what the game has collected', () => {
  page.params = { isDebug: true };
  const [shown, written] = [vi.fn(), vi.spyOn(console, 'error').mockReturnValue()];
  vi.stubGlobal('alert', shown);
  Framework.reports.push('a');
  Utils.sendPhpError();
  expect([shown.mock.calls, written.mock.calls, sent]).toEqual([[['出错了:\na']], [['a']], []]);
  vi.unstubAllGlobals();
});
