/*
 * Kills a server process again and again in the middle of its writes, and checks at the next start
 * what survived. The players' directory and the counters sent and told outlive each process, which
 * makes the rounds comparable. In a round the kept number is read first, then the player logs in
 * and writes rising numbers until the kill. Network is shared by all rounds, so it is disconnected
 * before the next login.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { WebSocket } from 'ws';
import { timer } from '#engine/stage/Timer';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SLoginGame } from '#protocol/login';
import { RPC_Login_Proxy, SLogin, type SLoginResult } from '#protocol/loginserver';
import { NetProxy } from '#protocol/NetProxy';
import { Sandbox } from '../Sandbox';
import type { Trial } from './trial';

const KILLS = 100;
const ACCOUNT = 'writer';
/** Milliseconds of play before the process is killed. */
const LONGEST = 300;

async function start(players: string): Promise<{ child: ChildProcess; address: string }> {
  // The script's path is relative, so this has to run from the directory that contains test/soak.
  const child = spawn(process.execPath, ['--import', 'tsx', 'test/soak/sandboxAlone.ts', players], {
    stdio: ['pipe', 'pipe', 'inherit'],
  });
  // The first output of the child is taken as its address, so it must print nothing before that.
  const [address] = await once(child.stdout!, 'data');
  return { child, address: String(address).trim() };
}

const connect = (address: string): Promise<void> =>
  new Promise((onOpen) => Network.connect('localhost', Number(new URL(address).port), null, onOpen));

/** Logs in like the page, but without a browser. */
async function enter(address: string, role = 0): Promise<void> {
  const ticket = (await (await fetch(`${address}flag.php?user_id=${ACCOUNT}`)).text()).split('|')[1]!;
  await connect(address);
  const login = record(SLogin, {
    username: ACCOUNT,
    flag: ticket,
    serverId: 1,
    playerId: role,
    name: ACCOUNT,
    sex: 1,
    career: 1,
  });
  const answer = await new Promise<SLoginResult>((done, failed) =>
    RPC_Login_Proxy.async_login(null, done, failed, login),
  );
  // The game login uses a new connection; the token and player id from the first answer carry over
  // to it.
  Network.disconnect();
  await connect(address);
  const { player_id: playerId } = JSON.parse(answer.player) as { player_id: number };
  const game = record(SLoginGame, { playerId, flag: answer.token });
  await new Promise<void>((done, failed) => NetProxy.login.async_loginGame(null, done, failed, game));
}

/** Kills the sandbox while it saves. Everything that a player was told must still be there afterwards. */
export const crash: Trial = async (lose) => {
  Object.assign(globalThis, { WebSocket });
  const players = mkdtempSync(join(tmpdir(), 'players-'));
  const clock = setInterval(() => timer.advance(5), 5);
  let sent = 0;
  let told = 0;
  try {
    // The first round finds an empty directory, so one more start is needed to check the result of
    // kill number 100.
    for (let kills = 0; kills <= KILLS; kills++) {
      const { child, address } = await start(players);
      const [role] = await new Sandbox(address).roles(ACCOUNT);
      const kept = Number((role?.families.player as { config: string } | undefined)?.config ?? 0);
      // With told 54 and sent 57, anything from 54 to 57 is right: 53 would be a confirmed write
      // lost, 58 one never sent.
      if (kept < told || kept > sent) lose(`told ${told}, sent ${sent}, kept ${kept}`);
      await enter(address, role?.id);
      const write = (): void => {
        const text = String(++sent);
        // Each answer reports the text of its own write, since sent has usually moved on by then.
        NetProxy.game.async_saveConfig(null, () => (told = Number(text)), null, text);
      };
      const writing = setInterval(write, 1);
      await pause(Math.random() * LONGEST);
      // SIGKILL can't be caught, so the process gets no chance to finish its writing.
      child.kill('SIGKILL');
      clearInterval(writing);
      await once(child, 'exit');
      // answers that were already on their way count as received
      await pause(20);
      Network.disconnect();
    }
  } finally {
    clearInterval(clock);
    rmSync(players, { recursive: true, force: true });
  }
  return KILLS;
};
