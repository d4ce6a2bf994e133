/*
 * Runs three logins through traced stubs and checks that handlers get what they would get
 * untraced, while the trace shows the call but not its secret field. The session replies inside
 * `send`, so everything has happened by the time the checks run.
 */
import { expect, test, vi } from 'vitest';
import { RPC_Login_Proxy, SLoginGame } from '#protocol/login';
import { ByteBuffer } from './ByteBuffer';
import { type Session, useSession } from './calls';
import { record } from './records';
import { traceCalls } from './traceCalls';

test('traced calls work as before, and tell no ticket', () => {
  // One code per call, in order: a success, a refusal with a handler, and a refusal without one,
  // which goes to `showError`.
  const answers = [0, 114, 114];
  const session: Session = {
    send: (_method, _args, reply) => reply(answers.shift()!, ByteBuffer.Pool.pop(new TextEncoder().encode('old'))),
    showErrorMsg: vi.fn(),
  };
  useSession(session);
  const told: string[] = [];
  const showError = vi.fn();
  traceCalls({ RPC_Login_Proxy }, (name, text) => told.push(`${name} ${text}`), showError);

  const request = record(SLoginGame, { username: 'anna', flag: 'ticket' });
  const done = vi.fn();
  const failed = vi.fn();
  RPC_Login_Proxy.async_loginGame(null, done, failed, request, 'mine');
  RPC_Login_Proxy.async_loginGame(null, done, failed, request, 'mine');
  RPC_Login_Proxy.async_loginGame(null, done, null, request);
  expect(done.mock.calls).toEqual([['mine']]);
  expect(failed.mock.calls).toEqual([[114, 'old', 'mine']]);
  expect(showError.mock.calls).toEqual([[114, 'old']]);
  expect(told[0]).toContain('"username":"anna"');
  // Entry 0 is the first call itself. Its result, the second call and that call's refusal follow.
  expect(told.slice(1, 4).map((line) => line.split(' ')[0])).toEqual([
    'async_loginGame(cb)',
    'async_loginGame',
    'async_loginGame(err)',
  ]);
  expect(told.join()).not.toContain('ticket');
});
