/*
 * Checks records from three sides: writing and reading them back, failing on damaged data, and
 * carrying them as arguments and results of calls. The round trips go through `again`, which hands
 * what was written to a fresh reader. The call tests use no network: a mocked session catches what
 * a stub sends, and the test plays the server by calling the captured `reply` itself. That session
 * is shared by the call tests, so its mocks are cleared after each one.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { RPC_Bag_Proxy, SPlayerBagItemList, SPlayerItem } from '#protocol/bag';
import { SHeroScore, SMiniPlayer, SPublicPlayer, SPublicPlayerEx } from '#protocol/cards';
import { readArrS, readMapI4I4 } from '#protocol/composites';
import { readArrTPlayerMission } from '#protocol/playerrows';
import { ByteBuffer } from './ByteBuffer';
import { useSession } from './calls';
import { Identity } from './Identity';
import { bind, creators, type Message, messages, record } from './records';

const { Pool } = ByteBuffer;
const from = (...bytes: number[]) => Pool.pop(Uint8Array.from(bytes));

/**
 * Reopens the written bytes in a second buffer, so that reading starts at the front and ends where
 * the writing ended.
 */
function again(write: (data: ByteBuffer) => void): ByteBuffer {
  const data = Pool.pop();
  write(data);
  return Pool.pop(data.toArrayBuffer());
}

describe('records', () => {
  test('know their id, their name and their base, and are made by id', () => {
    const player = creators.get(SPublicPlayerEx.ID)!();
    expect(player).toBeInstanceOf(SMiniPlayer);
    expect(player.__id()).toBe(SPublicPlayerEx.ID);
    expect(messages.msgs.SPublicPlayerEx).toBe(player.constructor);
    expect(player.constructor.name).toBe('SPublicPlayerEx');
  });

  test('travel whole, the fields of the base first', () => {
    const player = record(SPublicPlayer, {
      entityId: new Identity(2, 5, 77, 901),
      name: '青梧',
      level: 80,
      combat: 5e9,
      dressShows: { 1: 10, 3: 30 },
      equipMedals: [5, 6],
      uuid: 'u-1',
      entityShows: { 7: -1 },
      guildName: '望海',
      guildPos: 2,
    });
    const data = again((data) => player.__write(data));
    // Reading only the base must stop exactly where the derived record's own fields begin, which
    // is why `uuid` comes next.
    expect(SMiniPlayer.read(data)).toMatchObject({ name: '青梧', equipMedals: [5, 6] });
    expect(data.gS()).toBe('u-1');
    data.pos = 0;
    expect(SPublicPlayer.read(data)).toEqual(player);
    // Nothing may be left over: a field written but not read would pass unnoticed otherwise if it
    // held its default.
    expect(data.avaliable).toBe(0);
  });

  test('of any type follow their id; 0 is none', () => {
    const score = record(SHeroScore, { roleId: 9, scoreList: { 2: 200 } });
    const data = again((data) => {
      data.sIM(score);
      data.sIM(null);
      // An id without a creator. No body follows, because the lookup has to fail before one is
      // needed.
      data.sI4(99_999);
    });
    expect(data.gIM()).toEqual(score);
    expect(data.gIM()).toBeNull();
    expect(() => data.gIM()).toThrow('No record 99999');
  });
});

describe('bad input', () => {
  test('every cut of a record fails', () => {
    const bag = record(SPlayerBagItemList, { items: [new SPlayerItem(), new SPlayerItem()] });
    const data = again((data) => bag.__write(data));
    // The sizes run from 0 to one byte short of the whole, so the empty buffer is tried as well.
    for (let size = 0; size < data.length; size++) {
      expect(() => SPlayerBagItemList.read(Pool.pop(data.buffer.slice(0, size)))).toThrow('Out of range');
    }
  });

  test.each([
    ['numbers', readMapI4I4],
    ['texts', readArrS],
    ['records', readArrTPlayerMission],
  ])('a count of %s that the data cannot hold fails before anything is read', (_, read) => {
    // The zeros leave plenty to read, so a reader that checked the count too late would reach `gS`
    // and be caught by the spy.
    const data = from(0xff, 0xff, 0xff, 0xff, 0x7f, ...Array(500).fill(0));
    const text = vi.spyOn(data, 'gS');
    expect(() => read(data)).toThrow('Out of range');
    expect(text).not.toHaveBeenCalled();
  });

  test('records nested without end fail as any other error', () => {
    class Nested implements Message {
      static readonly ID = 99_998;
      inner: Message | null = null;
      __id() {
        return Nested.ID;
      }
      __read(data: ByteBuffer) {
        this.inner = data.gIM();
      }
      __write(data: ByteBuffer) {
        data.sIM(this.inner);
        return Nested.ID;
      }
    }
    // `gIM` makes records by id, so without this it would stop at the first one with "No record
    // 99998".
    bind('test', { Nested });
    const data = again((data) => {
      // Each id opens a record whose `__read` asks for the next, so the calls nest deeper with
      // every id. A `RangeError` is also what the engine throws when the stack overflows.
      for (let i = 0; i < 250_000; i++) data.sI4(Nested.ID);
    });
    expect(() => data.gIM()).toThrow(RangeError);
  });
});

describe('calls', () => {
  const send = vi.fn();
  const showErrorMsg = vi.fn();
  useSession({ send, showErrorMsg });
  afterEach(() => vi.clearAllMocks());

  test('write their arguments in order and hand back the parameter', () => {
    const done = vi.fn();
    RPC_Bag_Proxy.async_destroy(null, done, null, 3, 2 ** 35, 'mine');
    const [method, args, reply] = send.mock.calls[0];
    // The position still stands behind the last argument written, so it is set back before
    // reading.
    args.pos = 0;
    // 2 ** 35 does not fit 32 bits, which shows the argument's full width. Nothing is left after
    // it, so 'mine' was not sent.
    expect([method, args.gI4(), args.gI8(), args.avaliable]).toEqual([423, 3, 2 ** 35, 0]);
    reply(0, null);
    expect(done).toHaveBeenCalledExactlyOnceWith('mine');
  });

  test('tell a failure to their handler, or else to the player', () => {
    const failed = vi.fn();
    const text = () => again((data) => data.sView(Buffer.from('背包已满')));
    RPC_Bag_Proxy.async_arrangeBag(null, null, failed, 1);
    RPC_Bag_Proxy.async_arrangeBag(null, null, null, 1);
    // Both calls get the same refusal, each with its own buffer, since reading the text moves the
    // position.
    for (const [, , reply] of send.mock.calls) reply(31, text());
    expect(failed).toHaveBeenCalledExactlyOnceWith(31, '背包已满', undefined);
    expect(showErrorMsg).toHaveBeenCalledExactlyOnceWith(31, '背包已满');
  });
});
