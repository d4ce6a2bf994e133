/*
 * Runs `Network` against a local server that takes the place of `WebSocket`. Two clocks are moved
 * by hand: the fake timers drive the date and `performance.now`, while `timer.advance` gives
 * `Network` its turns for frames and for the check each second. Answers and pushes are queued
 * until such a turn or the close, but pongs are heard on arrival. The session is static, so the
 * hooks connect before each test and clean up after it; the line opens with `server.open()`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { CMD_NOTIFY_NEW_MAIL, RPC_Mail_Proxy, SMiniMail, SNotifyNewMail } from '#protocol/mail';
import { LocalServer } from '../../test/LocalServer';
import { whenAnswered } from './calls';
import { Counter } from './frames';
import { ErrCode_Timeout, Network } from './Network';
import { record } from './records';
import { pongFrame } from './serverFrames';

let server: LocalServer;
const owner = { onOpen: vi.fn(), onClose: vi.fn(), onPong: vi.fn(), onLatePong: vi.fn() };
const connect = (host: string, port: number): void =>
  Network.connect(host, port, null, owner.onOpen, owner.onClose, undefined, owner.onPong, owner.onLatePong);
const frame = (): void => timer.advance(16);

beforeEach(() => {
  vi.useFakeTimers();
  // `connect` takes its socket class from the global name, so this has to come first.
  vi.stubGlobal('WebSocket', LocalServer.Socket);
  server = new LocalServer();
  connect('localhost', 8001);
});
afterEach(() => {
  // A session left over would make the next `connect` throw. Handlers outlive `disconnect` and are
  // cleared apart, or adding one for the same push would throw.
  Network.disconnect();
  Network.clearMessageHandler();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.clearAllMocks();
});

const mail = record(SMiniMail, { id: 7, title: '欢迎' });

test('a server answers calls and pushes, both sides by name', () => {
  server.on('RPC_Mail_Proxy.async_getMailList', () => [[mail]]);
  server.open();
  expect(server.heard).toEqual(['ping']);
  expect(owner.onPong).toHaveBeenCalledWith(Date.now());

  const heard: unknown[] = [];
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, (push) => heard.push(push));
  RPC_Mail_Proxy.async_getMailList(null, (mails) => heard.push(mails), null);
  const push = record(SNotifyNewMail, { list: [mail] });
  server.push(CMD_NOTIFY_NEW_MAIL, push);
  expect(heard).toEqual([]);
  frame();
  expect(heard).toEqual([[mail], push]);
});

test.each([
  ['runs on', 0],
  ['is set ahead', 3_600_000],
  ['is set back', -3_600_000],
])('while the clock %s, calls without an answer fail in time; a cut line is forgotten with them', (_, jump) => {
  server.answersPings = false;
  server.open();
  const failed = vi.fn();
  RPC_Mail_Proxy.async_getMailList(null, null, failed);
  // Deadlines are reckoned by `performance.now`, so a jump of the date moves none of them.
  vi.setSystemTime(Date.now() + jump);
  const pass = (milliseconds: number): void => {
    vi.advanceTimersByTime(milliseconds);
    timer.advance(1000);
  };
  // A ping counts as lost once 5000 milliseconds are full: not yet at 4999, but one later, which
  // `onPong` hears as a call without a time.
  pass(4999);
  expect(owner.onPong).not.toHaveBeenCalled();
  pass(1);
  expect(owner.onPong.mock.calls).toEqual([[]]);
  expect(failed).not.toHaveBeenCalled();
  pass(Network.callTimeout);
  expect(failed).toHaveBeenCalledWith(ErrCode_Timeout, '', undefined);

  RPC_Mail_Proxy.async_getMailList(null, null, failed);
  server.cut();
  expect(owner.onClose).toHaveBeenCalledOnce();
  expect(Network.connecting).toBe(false);
  // An empty host and port 0 fall back to those of the last connection, which `disconnect` keeps.
  connect('', 0);
  expect(server.socket!.url).toBe('ws://localhost:8001');
  // The second call was dropped with the line. Had it been kept, it would run out here and
  // `failed` would be heard twice.
  pass(Network.callTimeout);
  expect(failed).toHaveBeenCalledOnce();
});

test('a page that has slept for long finds the answers that have come meanwhile', () => {
  server.on('RPC_Mail_Proxy.async_getMailList', () => [[mail]]);
  server.open();
  const [done, failed] = [vi.fn(), vi.fn()];
  RPC_Mail_Proxy.async_getMailList(null, done, failed);
  // The call is overdue, 1_200_000 milliseconds against 600_000, but its answer is queued.
  // `connect` registers the frame handler before the check for late calls, so the answer is
  // handled first.
  vi.advanceTimersByTime(2 * Network.callTimeout);
  timer.advance(1000);
  expect([done.mock.calls.length, failed.mock.calls]).toEqual([1, []]);
});

test('the answer to a lost ping still tells the time', () => {
  server.answersPings = false;
  server.open();
  vi.advanceTimersByTime(6000);
  timer.advance(1000);
  // The lost ping has kept its place in the list as undefined, which marks this pong as late.
  server.sendRaw(pongFrame(new Counter(), 1_000_000));
  expect([owner.onPong.mock.calls, owner.onLatePong.mock.calls]).toEqual([[[]], [[1_000_000]]]);
});

test('a push just before the close comes before the news of it: it may be the reason of a close', () => {
  server.open();
  const told: string[] = [];
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, () => told.push('push'));
  owner.onClose.mockImplementationOnce(() => told.push('close'));
  server.push(CMD_NOTIFY_NEW_MAIL, new SNotifyNewMail());
  // No frame has passed, so the push is still queued; `end` empties the queue before it tells the
  // owner.
  server.cut();
  expect(told).toEqual(['push', 'close']);
});

test('whoever ends the session with its last answer hears nothing of the close', () => {
  server.open();
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, () => Network.disconnect());
  server.push(CMD_NOTIFY_NEW_MAIL, new SNotifyNewMail());
  // The push is handled within `end`, which then finds its socket gone and stops before telling
  // anybody.
  server.cut();
  expect(owner.onClose).not.toHaveBeenCalled();
});

test('handling stops for the frame when its budget is spent', () => {
  server.open();
  let handled = 0;
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, () => {
    handled++;
    vi.advanceTimersByTime(6);
  });
  // Each push now costs 6 milliseconds of the budget of 10. After the first, 6 are spent and
  // handling goes on; after the second it is 12, so the third waits for the next frame.
  vi.spyOn(performance, 'now').mockImplementation(() => Date.now());
  const budget = Network.doPerFrame;
  Network.doPerFrame = 10;
  for (let i = 0; i < 3; i++) server.push(CMD_NOTIFY_NEW_MAIL, new SNotifyNewMail());
  frame();
  expect(handled).toBe(2);
  frame();
  expect(handled).toBe(3);
  Network.doPerFrame = budget;
  vi.restoreAllMocks();
});

test('after a failure the pushes behind it wait for the next frame', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  server.open();
  const handler = vi.fn().mockImplementationOnce(() => {
    throw new Error('first');
  });
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, handler);
  for (let i = 0; i < 3; i++) server.push(CMD_NOTIFY_NEW_MAIL, new SNotifyNewMail());
  frame();
  // The push that failed has already left the queue and isn't tried again: one call now, two more
  // in the next frame.
  expect(handler).toHaveBeenCalledOnce();
  frame();
  expect(handler).toHaveBeenCalledTimes(3);
  vi.restoreAllMocks();
});

test('the report of an answer that is too short names its call', () => {
  const report = vi.spyOn(console, 'error').mockReturnValue();
  server.open();
  RPC_Mail_Proxy.async_getMailList(null, null, null);
  server.sendRaw(Uint8Array.from([0x20, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0]));
  frame();
  expect(report.mock.calls.join()).toContain("answer to 438 can't be read");
  vi.restoreAllMocks();
});

test('pushes can be handed over later, in the order of their times', () => {
  server.open();
  const heard: unknown[] = [];
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, (push) => heard.push(push));
  // Equal times keep the order of their calls, since a new entry goes before the first that is
  // strictly later: `third` lands between `second` and `last`, and `first` at the front.
  for (const [wait, name] of [
    [900, 'second'],
    [5000, 'last'],
    [900, 'third'],
    [100, 'first'],
  ] as const)
    Network.scheduleMessage(Date.now() + wait, CMD_NOTIFY_NEW_MAIL, name);
  vi.advanceTimersByTime(1000);
  timer.advance(1000);
  expect(heard).toEqual(['first', 'second', 'third']);
  Network.finishScheduleMessage();
  expect(heard.pop()).toBe('last');
});

test('frames that make no sense change nothing for those behind them', () => {
  server.open();
  const handler = vi.fn();
  Network.addMessageHandler(CMD_NOTIFY_NEW_MAIL, handler);
  const cases = [[], [0x30], [0x30, 0], [0x70, 0], [0x20, 0, 1, 0, 0, 0, 0, 0, 0, 0, 9], [0x31, 0, 0xff, 0xff]];
  for (const bytes of cases) server.sendRaw(Uint8Array.from(bytes));
  // a list that claims to have four billion entries
  const command = [0, 8, 16, 24].map((shift) => (CMD_NOTIFY_NEW_MAIL >> shift) & 255);
  // The command's bytes go lowest first, as 2, 1, 0, 0 for 0x0102. As it has a handler, the body
  // is read in the frame, and has to fail there before the handler is called.
  server.sendRaw(Uint8Array.from([0x30, 0, ...command, 0xb0, 1, 0, 0, 0xff, 0xff, 0xff, 0xff, 0xff]));
  frame();
  expect(handler).not.toHaveBeenCalled();
  server.push(CMD_NOTIFY_NEW_MAIL, new SNotifyNewMail());
  frame();
  expect(handler).toHaveBeenCalledOnce();
});

test('whoever waits for an answer is let go when the line is cut, or is still missing', () => {
  server.open();
  const free = vi.fn();
  const freeWithin = vi.fn();
  whenAnswered(() => whenAnswered(() => RPC_Mail_Proxy.async_getMailList(null, null, null), freeWithin), free);
  expect(free).not.toHaveBeenCalled();
  server.cut();
  expect(freeWithin).toHaveBeenCalledOnce();
  expect(free).toHaveBeenCalledOnce();
  // Without a connection `send` calls `lost` at once, so the wait ends before it has begun.
  whenAnswered(() => RPC_Mail_Proxy.async_getMailList(null, null, null), free);
  expect(free).toHaveBeenCalledTimes(2);
});

test('secure pages have a port of their own', () => {
  Network.disconnect();
  vi.stubGlobal('location', { protocol: 'https:' });
  connect('game.test', 8001);
  // The port is the given one plus 9000: 8001 becomes 17001.
  expect(server.socket!.url).toBe('wss://game.test:17001');
});
