/*
 * A million frames, most of them spoiled, go through a local socket into the client's network
 * code, and after each thousand a good one must still arrive. The sound frames are built once, and
 * each send takes an altered copy of one. The timer is advanced by hand, so the order of arrival
 * and handling is fixed. At the end, memory and reported errors are held against limits.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { Framework } from '#core/device/Framework';
import { timer } from '#engine/stage/Timer';
import { Counter, FrameType } from '#net/frames';
import { Network } from '#net/Network';
import { command, creators, type Message, record } from '#net/records';
import { pongFrame, pushFrame, replyFrame } from '#net/serverFrames';
import '#protocol/servercalls';
import { SPlayerBagItemList, SPlayerItem } from '#protocol/bag';
import { SPlayerMissionList } from '#protocol/mission';
import { SPlayerRoleList } from '#protocol/player';
import { TPlayerMission, TPlayerRole } from '#protocol/playerrows';
import { heroes, items, missions } from '../../bench/protocol/login';
import { LocalServer } from '../LocalServer';
import type { Trial } from './trial';

const FRAMES = 1_000_000;
/** Frames between two checks that the session still works. */
const STEP = 1000;
/** Milliseconds that one step may take, and bytes that all of them may leave in memory. */
const LONGEST = 5000;
const MOST_LEFT = 64 << 20;
const FRAME = 16;
const COMMAND = command<Message>(1);
const SEED = 20_221_222;

/**
 * Takes at most five rows and copies them into new records, so the shared rows stay as they are.
 */
const fill = <T extends object>(type: new () => T, rows: object[]): T[] =>
  rows.slice(0, 5).map((row) => Object.assign(new type(), row));

/** Every kind of record: empty ones, some with values, a reply and a pong. */
function samples(): Uint8Array[] {
  const counter = new Counter();
  const full = [
    record(SPlayerRoleList, { roleList: fill(TPlayerRole, heroes) }),
    record(SPlayerBagItemList, { items: fill(SPlayerItem, items) }),
    record(SPlayerMissionList, { missions: fill(TPlayerMission, missions) }),
  ];
  const empty = [...creators.values()].map((create) => create());
  // Adds 150 filled records, 50 of each kind, so that random picks don't meet almost only empty
  // ones.
  const pushes = [...empty, ...Array.from({ length: 50 }, () => full).flat()];
  return [
    ...pushes.map((record) => pushFrame(counter, COMMAND, record)),
    replyFrame(counter, 1, (out) => out.sI4(1)),
    pongFrame(counter, Date.now()),
  ];
}

/** Sends damaged, cut, lengthened and random frames to a session, which must keep working. */
export const frames: Trial = async (lose) => {
  let seed = SEED;
  // The product stays below 2^53, so it is exact, and the seed never becomes 0, which would repeat
  // forever.
  const roll = (limit: number): number => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % limit;
  };
  const damage = (frame: Uint8Array): Uint8Array => {
    const longer = roll(4) ? 0 : roll(64);
    // A frame of 100 bytes keeps its length or grows to at most 163, the new bytes being zero; one
    // in four is cut to 0 to 100 bytes.
    const bytes = new Uint8Array(roll(4) ? frame.length + longer : roll(frame.length + 1));
    bytes.set(frame.subarray(0, bytes.length));
    // Up to seven bytes change, or none. An empty frame is skipped, as roll(0) gives NaN.
    for (let changes = roll(8); changes > 0 && bytes.length; changes--) {
      // after a byte of 255 a longer count follows
      bytes[roll(bytes.length)] = roll(3) ? roll(256) : 255;
    }
    if (!roll(8)) bytes[0] = FrameType.Push | 1;
    return bytes;
  };

  setFlagsFromString('--expose-gc');
  // The flag is set while the process runs, so gc is fetched from a new context, which is created
  // with it.
  const collect = runInNewContext('gc') as () => void;
  const platform = globalThis.WebSocket;
  globalThis.WebSocket = LocalServer.Socket as unknown as typeof WebSocket;
  const server = new LocalServer();
  Network.connect('localhost', 1, null);
  server.open();
  let delivered = 0;
  Network.addMessageHandler(COMMAND, () => delivered++);

  const kinds = samples();
  const good = new SPlayerRoleList();
  collect();
  // Measured after the samples are built, so they don't count as left behind.
  const { heapUsed, arrayBuffers } = process.memoryUsage();
  try {
    for (let tried = 0; tried < FRAMES; tried += STEP) {
      const start = performance.now();
      for (let i = 0; i < STEP; i++) {
        try {
          server.sendRaw(damage(kinds[roll(kinds.length)]!), roll(16) > 0);
        } catch (error) {
          lose(error);
        }
      }
      // one that fails leaves those behind it to the next frame
      for (let i = 0; i < STEP; i++) timer.advance(FRAME);
      // Read only now, because a damaged frame can still be a valid push of this command and raise
      // the count.
      const before = delivered;
      server.push(COMMAND, good);
      timer.advance(FRAME);
      if (delivered !== before + 1) lose(`after ${tried} frames a good one is lost`);
      if (performance.now() - start > LONGEST) lose(`${STEP} frames took ${performance.now() - start} ms`);
    }
    collect();
    const now = process.memoryUsage();
    // Contents of array buffers lie outside heapUsed, so both are added.
    const left = now.heapUsed + now.arrayBuffers - heapUsed - arrayBuffers;
    if (left > MOST_LEFT) lose(`${left >> 20} MB are left behind`);
    if (Framework.reports.length > 100) lose(`${Framework.reports.length} errors were told`);
  } finally {
    Network.disconnect();
    Network.delMessageHandler(COMMAND);
    globalThis.WebSocket = platform;
  }
  return FRAMES;
};
