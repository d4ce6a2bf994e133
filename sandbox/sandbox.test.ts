/*
 * Drives a running sandbox over real sockets with the client's own network code, from login to the
 * passing of days. One sandbox, one folder of players and one client connection serve all the
 * tests, so they run in order and each sees what earlier ones left behind. A test that needs a
 * player of its own drops the line and enters with another account. Calls are reduced to their
 * result code, which most expectations compare. Raw sockets and plain requests cover what the
 * client itself would not send.
 */
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { createConnection } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { timer } from '#engine/stage/Timer';
import { Network } from '#net/Network';
import { messages, record } from '#net/records';
import { CMD_PLAYER_MONEY_OPER_LIST, RPC_Bag_Proxy, type SPlayerMoneyOperList } from '#protocol/bag';
import { SPlayerFeedbackBaseInfo } from '#protocol/game';
import { SLoginGame } from '#protocol/login';
import { RPC_Login_Proxy, SLogin, type SLoginResult } from '#protocol/loginserver';
import { NetProxy } from '#protocol/NetProxy';
import { RPC_PeakChampion_Proxy } from '#protocol/tournament';
import { CMD_PLAYER_VIDEO } from '#protocol/video';
import '#protocol/all';
import { Gate } from './game/Gate';
import { DAY, dayOf } from './game/time/calendar';
import { World } from './game/World';
import { type Sandbox, startSandbox } from './sandbox';
import { honest, pageCalls } from './testCalls';

/** The client's own session talks to the sandbox, without a page around it. */
let sandbox: Sandbox;
let players: string;
let clock: NodeJS.Timeout;
beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket);
  players = mkdtempSync(join(tmpdir(), 'players-'));
  // Port 0 lets the system pick a free one, so the tests read it from `sandbox.address`. The
  // refused `async_lockHero` serves the first test.
  sandbox = await startSandbox({ port: 0, players, conditions: { refuse: ['async_lockHero'], settled: true } });
  // No stage runs here to drive the engine's timer, so it is moved on by hand, 10 ms every 10 ms.
  clock = setInterval(() => timer.advance(10), 10);
});
// The line and the sandbox close before the folder goes, since a running sandbox still writes
// players into it.
afterAll(async () => {
  clearInterval(clock);
  Network.disconnect();
  await sandbox.close();
  rmSync(players, { recursive: true });
  vi.unstubAllGlobals();
});

const connect = (): Promise<void> =>
  new Promise((onOpen) => Network.connect('localhost', Number(new URL(sandbox.address).port), null, onOpen));
/** The code with which a call ends, 0 when it is answered. */
type Call = (done: () => void, failed: (code: number) => void) => void;
/**
 * Resolves on refusal as well, so a test can compare codes without catching anything. A call that
 * neither callback ends would leave the test hanging.
 */
const codeOf = (call: Call): Promise<number> => new Promise((end) => call(() => end(0), end));

/**
 * Logs in the way a page does, in two visits. The ticket from `flag.php` buys a player and a token
 * at the login server; then a new line is opened, on which the token opens the game. The record is
 * returned so that a test can come back with the same token.
 */
async function enter(account: string): Promise<SLoginGame> {
  const ticket = (await (await fetch(`${sandbox.address}flag.php?user_id=${account}`)).text()).split('|')[1]!;
  await connect();
  const login = record(SLogin, { username: account, flag: ticket, serverId: 1, name: account, sex: 1, career: 1 });
  const answer = await new Promise<SLoginResult>((done) =>
    RPC_Login_Proxy.async_login(null, done, (code) => expect.unreachable(`refused with ${code}`), login),
  );
  Network.disconnect();
  await connect();
  const { player_id: playerId } = JSON.parse(answer.player) as { player_id: number };
  const game = record(SLoginGame, { playerId, flag: answer.token });
  expect(await codeOf((done, failed) => NetProxy.login.async_loginGame(null, done, failed, game))).toBe(0);
  return game;
}

test('refusals come with a code; a call that nobody answers is logged by its name', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await enter('probe');
  // In turn: a call that succeeds, one with a first argument the game refuses, and one that the
  // sandbox's conditions refuse.
  const codes = [
    await codeOf((done, failed) => NetProxy.player.async_upgradeRole(null, done, failed, 1, 1)),
    await codeOf((done, failed) => NetProxy.player.async_upgradeRole(null, done, failed, 99, 1)),
    await codeOf((done, failed) => NetProxy.player.async_lockHero(null, done, failed, 1)),
  ];
  expect(codes).toEqual([0, 1010, 1]);
  expect(warn).not.toHaveBeenCalled();
  // For one call the gate finds no handler. The client then ends the call itself with 31 and logs
  // its name.
  vi.spyOn(Gate.prototype, 'handler').mockReturnValueOnce(undefined);
  expect(await codeOf((done, failed) => RPC_Bag_Proxy.async_arrangeBag(null, done, failed, 1))).toBe(31);
  expect(warn.mock.calls.join()).toContain('RPC_Bag_Proxy.async_arrangeBag');
});

test('a gift code works once, a name costs from the second change on', async () => {
  const claim = (code: string): Promise<number> =>
    codeOf((done, failed) => NetProxy.game.async_getActivationCodeReward(null, done, failed, code));
  // Case doesn't make a new code: the second claim counts as used already. `constructor` exists on
  // every plain object, so a careless lookup would take it for a gift.
  expect([await claim('longlamp'), await claim('LONGLAMP'), await claim('constructor')]).toEqual([0, 1602, 1601]);

  let diamonds = 0;
  const count = ({ opers }: SPlayerMoneyOperList): void => {
    for (const { operNum } of opers) diamonds += operNum;
  };
  Network.addMessageHandler(CMD_PLAYER_MONEY_OPER_LIST, count);
  const costs: number[] = [];
  for (const name of ['first', 'second', 'third']) {
    await codeOf((done, failed) => NetProxy.game.async_rename(null, done, failed, 0, name, 1));
    // Running totals, not single prices: 0, 0, 100 means that 100 had been counted by the time the
    // third call was answered.
    costs.push(diamonds);
  }
  Network.delMessageHandler(CMD_PLAYER_MONEY_OPER_LIST);
  expect(costs).toEqual([0, 0, 100]);
});

test('whoever asks for a cup with a thousand fights to catch up keeps nobody else waiting', async () => {
  const answered: string[] = [];
  const ask = (name: string, call: Call): Promise<unknown> => codeOf(call).then(() => answered.push(name));
  // The cup is asked for first, yet the bag's answer must overtake it, which works only if the
  // long catching up lets other calls in between.
  await Promise.all([
    ask('cup', (done, failed) => RPC_PeakChampion_Proxy.async_getPeakChampionInfo(null, done, failed)),
    ask('bag', (done, failed) => RPC_Bag_Proxy.async_arrangeBag(null, done, failed, 1)),
  ]);
  expect(answered).toEqual(['bag', 'cup']);
});

// Both doors are tried: the login server with a forged ticket, and the game with a forged token
// for 100001, the first number that players get.
test('a forged ticket opens nothing', async () => {
  Network.disconnect();
  await connect();
  const login = record(SLogin, { username: 'probe', flag: 'forged', serverId: 1, name: 'thief' });
  expect(await codeOf((done, failed) => RPC_Login_Proxy.async_login(null, done, failed, login))).toBe(114);
  const game = record(SLoginGame, { playerId: 100001, flag: 'forged' });
  expect(await codeOf((done, failed) => NetProxy.login.async_loginGame(null, done, failed, game))).toBe(114);
});

// The fourth case has an origin that matches its host and is refused all the same, because that
// host isn't a local name.
test.each([
  ['GET // HTTP/1.1', 400],
  ['GET http://[ HTTP/1.1', 400],
  ['POST /sandbox/conditions HTTP/1.1\r\nOrigin: http://elsewhere.example', 403],
  ['POST /sandbox/conditions HTTP/1.1\r\nOrigin: http://named.example', 403, 'named.example'],
  ['GET /%ff HTTP/1.1', 404],
])('%s is answered, and the sandbox goes on', async (line, status, host = 'localhost') => {
  const { port } = new URL(sandbox.address);
  // A bare socket sends the line exactly as written; `fetch` would tidy or reject such addresses
  // before they left.
  const socket = createConnection(Number(port), '127.0.0.1');
  socket.write(`${line}\r\nHost: ${host}\r\nContent-Length: 0\r\n\r\n`);
  const [answer] = await once(socket, 'data');
  socket.destroy();
  expect(String(answer)).toContain(`HTTP/1.1 ${status}`);
});

// The second value is a thousand years of 365 days in milliseconds: a proper number, but too far
// ahead.
test.each(['{"clockAhead":1e300}', '{"clockAhead":31536000000000}', '{"clockAhead":"1"}', '{"unknown":1}', '{'])(
  'the condition %s changes nothing',
  async (body) => {
    const set = (wishes: string): Promise<Response> =>
      fetch(`${sandbox.address}sandbox/conditions`, { method: 'POST', body: wishes });
    // An empty wish changes nothing and is answered with the present conditions, so it serves to
    // read them before and after.
    const before = await (await set('{}')).json();
    expect((await set(body)).status).toBe(400);
    expect(await (await set('{}')).json()).toEqual(before);
  },
);

test.each(['stage=200', 'stage=abc', 'stage=20&checkpoint=9999', 'place=shell'])(
  'the page says that %s is nothing it knows, instead of beginning without it',
  async (words) => {
    const answer = await fetch(`${sandbox.address}?account=lost&${words}`);
    // The complaint must name the last word of the address: with `stage=20&checkpoint=9999` the
    // stage is fine, and only the checkpoint is at fault.
    expect([answer.status, await answer.text()]).toEqual([400, expect.stringContaining(words.split('&').at(-1)!)]);
  },
);

test('who hangs up in the middle of a request disturbs nobody', async () => {
  const told = vi.spyOn(console, 'error');
  // Set up before the request, so that the sandbox's complaint can't be missed. It resolves at the
  // first logged error.
  const complaint = new Promise<void>((heard) => told.mockImplementation(() => heard()));
  const { port } = new URL(sandbox.address);
  const socket = createConnection(Number(port), '127.0.0.1');
  // Ninety-nine bytes are promised and one is sent, so the sandbox is still waiting for the body
  // when the line breaks. `Expect: 100-continue` makes it reply early, which shows that it has
  // begun.
  const head = 'POST /sandbox/conditions HTTP/1.1\r\nHost: localhost\r\nContent-Length: 99\r\nExpect: 100-continue';
  socket.write(`${head}\r\n\r\n{`);
  // it asks for the rest as soon as it has read the head
  await once(socket, 'data');
  socket.destroy();
  await complaint;
  told.mockRestore();
  expect((await fetch(sandbox.address)).status).toBeLessThan(500);
});

test('names and questions that no page sends are refused', async () => {
  Network.disconnect();
  await enter('asker');
  const rename = (name: string, sex = 1): Promise<number> =>
    codeOf((done, failed) => NetProxy.game.async_rename(null, done, failed, 0, name, sex));
  const ask = (content: string): Promise<number> =>
    codeOf((done, failed) =>
      NetProxy.game.async_feedback(null, done, failed, 0, content, true, new SPlayerFeedbackBaseInfo()),
    );
  // The first three fail for the name: empty, too long, with markup. The last has a good name but
  // an unknown sex, hence the other code.
  expect([await rename(''), await rename('长'.repeat(1000)), await rename('<b>'), await rename('sound', 7)]).toEqual([
    533, 533, 533, 1010,
  ]);
  expect([await ask(' '), await ask('长'.repeat(1000))]).toEqual([1010, 1020]);
});

test('whoever sends rubbish loses the line, and nobody else notices', async () => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {});
  Network.disconnect();
  await enter('witness');
  // Two texts and twelve buffers: four byte values, each at 1, 64 and a million bytes.
  const rubbish = [
    '',
    'hello',
    ...[0x00, 0x01, 0x7f, 0xff].flatMap((byte) => [1, 64, 1e6].map((size) => Buffer.alloc(size, byte))),
  ];
  for (const bytes of rubbish) {
    const line = new WebSocket(sandbox.address.replace('http', 'ws'));
    await new Promise((open) => line.once('open', open));
    line.send(bytes);
    // Waits until the sandbox closes the line; if it kept one open, the test would run out of time
    // here.
    await new Promise((closed) => line.once('close', closed));
  }
  expect(told).toHaveBeenCalled();
  told.mockRestore();
  // The witness has been connected all along; an answer on that line shows that the others'
  // rubbish didn't touch it.
  expect(await codeOf((done, failed) => NetProxy.game.async_saveConfig(null, done, failed, 'fine'))).toBe(0);
});

// Makes the calls of `pageCalls` one after the other for a single player, with arguments built
// from their types. A refusal is fine as long as the client has a text for its code; an unanswered
// call would show up as a warning, a crash as an error.
test('whatever a page may call is answered, or refused in words', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const fault = vi.spyOn(console, 'error').mockImplementation(() => {});
  // The first test leaves its spy on `console.warn` in place, so its recorded calls have to be
  // wiped before counting.
  warn.mockClear();
  Network.disconnect();
  await enter('curious');
  const services = messages.igameapp as Record<string, Record<string, (...args: unknown[]) => void>>;
  const wordless: string[] = [];
  for (const { call, args } of pageCalls) {
    // a second login is another visit
    if (call === 'RPC_Login_Proxy.async_loginGame') continue;
    const [service, method] = call.split('.') as [string, string];
    const sent = args.map(({ type }) => honest(type, 1, 1));
    const code = await codeOf((done, failed) => services[service]![method]!(null, done, failed, ...sent));
    if (code && !ErrorCodeConfig.getTip(code)) wordless.push(`${call} ${code}`);
  }
  expect(wordless).toEqual([]);
  expect(warn.mock.calls).toEqual([]);
  expect(fault.mock.calls).toEqual([]);
  fault.mockRestore();
});

test('the first call of a new day finds that it has begun', async () => {
  Network.disconnect();
  await enter('sleeper');
  const call = (): Promise<number> => codeOf((done, failed) => RPC_Bag_Proxy.async_arrangeBag(null, done, failed, 1));
  // Settles whatever today still has to begin, so that the message counted below can only come
  // from tomorrow.
  await call();
  const told = vi.fn();
  Network.addMessageHandler(CMD_PLAYER_VIDEO, told);
  // Sandbox and client share this process, so replacing `Date.now` moves both to the next day.
  const tomorrow = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + DAY);
  await call();
  tomorrow.mockRestore();
  Network.delMessageHandler(CMD_PLAYER_VIDEO);
  expect(told).toHaveBeenCalledOnce();
});

test('a page that has been open for two days comes back after a lost line', async () => {
  Network.disconnect();
  const game = await enter('watcher');
  Network.disconnect();
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 2 * DAY);
  await connect();
  // The record still holds the token from two days before, and no new ticket is fetched: the token
  // has to outlast the open page.
  expect(await codeOf((done, failed) => NetProxy.login.async_loginGame(null, done, failed, game))).toBe(0);
  clock.mockRestore();
});

test('whoever loses the line at the beginning of a day leaves after it has begun', async () => {
  Network.disconnect();
  await enter('dreamer');
  const leave = vi.spyOn(World.prototype, 'leave');
  const later = Date.now() + 2 * DAY;
  const clock = vi.spyOn(Date, 'now').mockReturnValue(later);
  Network.disconnect();
  // The sandbox notices the closed line only some time later, so the clock must stay ahead until
  // `leave` has run.
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce());
  clock.mockRestore();
  expect(leave.mock.calls[0]![0].player.day).toBe(dayOf(later));
});

test("time also passes while nobody is there: who comes back after weeks needn't wait for it", async () => {
  Network.disconnect();
  // Reads from the server's file how far its time has been lived through, which shows progress
  // without anybody logging in.
  const lived = (): number => JSON.parse(readFileSync(join(players, 'server-1.json'), 'utf8')).lived as number;
  const before = lived();
  const ahead = JSON.stringify({ clockAhead: 7 * DAY });
  await fetch(`${sandbox.address}sandbox/conditions`, { method: 'POST', body: ahead });
  // The reply came before the week was lived through: the request only moves the clock, and the
  // catching up goes on behind it.
  expect(lived()).toBeLessThan(before + 3 * DAY);
  await vi.waitFor(() => expect(lived()).toBeGreaterThan(before + 4 * DAY), { timeout: 60_000 });
});
