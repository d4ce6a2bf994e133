/*
 * Binds records and services that are plain data through `MessageFactory` and checks that they act
 * like generated ones. Records are written to bytes, read back and compared; the stub of a service
 * sends its call through a session that echoes it. What is bound stays in tables that the whole
 * module shares, so the tests use ids of their own.
 */
import { expect, test } from 'vitest';
import { SHeroScore } from '#protocol/cards';
import { ByteBuffer } from './ByteBuffer';
import { type Session, useSession } from './calls';
import { Identity } from './Identity';
import { MessageFactory } from './MessageFactory';
import { type Message, record } from './records';
import { SerializeMessage, UnpackJson } from './SerializeMessage';

type Data = Record<string, unknown>;
const again = (record: Message): ByteBuffer => {
  const data = ByteBuffer.Pool.pop();
  record.__write(data);
  return ByteBuffer.Pool.pop(data.toArrayBuffer());
};

test('records that are described by data are as good as generated ones', () => {
  // `Base` has to stand before `Row`, whose base is looked up among the entries bound so far.
  // Binding replaces the names in these lists by constructors and coders in place, so a
  // description serves for one binding.
  MessageFactory.makeMessage([
    ['dbs', 'Base', 'struct', null, 900_001, [['owner', 'Identity', null, 'gId', [], 'sId', [null]]]],
    [
      'dbs',
      'Row',
      'struct',
      'Base',
      900_002,
      [
        ['scores', 'Array', null, 'gArr', ['msgs.SHeroScore.Read'], 'sArr', [null, 'msgs.SHeroScore.Write']],
        ['grid', 'Object', null, 'gMap', ['gI2', 'gMap', 'gI2', 'gI8'], 'sMap', [null, 'sI2', 'sMap', 'sI2', 'sI8']],
        ['best', 'msgs.SHeroScore', null, 'gStru', ['msgs.SHeroScore.Read'], 'sStru', [null]],
      ],
    ],
  ]);
  const row = MessageFactory.create(900_002)! as Message & Data;
  // `owner` is set by the constructor of `Base`, which runs first. The nulls given as defaults are
  // gone: binding has put the default of each type there.
  expect(row).toEqual({ owner: new Identity(), scores: [], grid: {}, best: new SHeroScore() });
  const score = record(SHeroScore, { roleId: 9, scoreList: { 2: 200 } });
  Object.assign(row, { owner: new Identity(1, 2, 3, 4), scores: [score, score], grid: { 1: { 2: -3 } }, best: score });
  const data = again(row);
  const back = MessageFactory.create(900_002)!;
  back.__read(data);
  expect(back).toEqual(row);
  // A reader that took fewer bytes than its writer made would leave some over.
  expect(data.avaliable).toBe(0);
});

test('what a description names must be known', () => {
  const bind = (type: string, reader: string, parts: string[]) => () =>
    MessageFactory.makeMessage([
      ['dbs', 'Wrong', 'struct', null, 900_003, [['field', type, null, reader, parts, 'sArr', [null, 'sI4']]]],
    ]);
  expect(bind('msgs.Later', 'gI4', [])).toThrow('no type msgs.Later');
  expect(bind('Array', 'gF', [])).toThrow('no reader gF');
  expect(bind('Array', 'gArr', ['msgs.Later.Read'])).toThrow('no arg msgs.Later.Read');
  // Binding fails before the creator is stored, so the id is still unknown after three tries.
  expect(MessageFactory.create(900_003)).toBeUndefined();
});

test('services that are described by data can be called', () => {
  const session: Session = {
    // answers every call with its own arguments
    send: (method, args, reply) => {
      expect(method).toBe(900_005);
      // Inputs and outputs have the same codes, so the bytes of the arguments can be read as
      // results.
      reply(0, ByteBuffer.Pool.pop(args.toArrayBuffer()));
    },
    showErrorMsg: () => {},
  };
  useSession(session);
  const service: Data & { RPCS: Parameters<typeof MessageFactory.addRpc>[1]['RPCS'] } = {
    RPCS: {
      async_add: [
        900_005,
        [
          ['sI4', [null]],
          ['sS', [null]],
        ],
        [
          ['gI4', []],
          ['gS', []],
        ],
      ],
    },
  };
  MessageFactory.addRpc('igameapp.RPC_Echo_Proxy', service);
  const heard: unknown[][] = [];
  const done = (...results: unknown[]) => heard.push(results);
  const add = service.async_add as (...args: unknown[]) => void;
  add(null, done, null, 7, 'a');
  // The two writers take 7 and 'a'; the third value isn't sent but handed to `done` behind the
  // results.
  add(null, done, null, 7, 'a', 'mine');
  expect(heard).toEqual([
    [7, 'a', undefined],
    [7, 'a', 'mine'],
  ]);
});

test('a plain body keeps all bytes that remain', () => {
  const body = MessageFactory.create(SerializeMessage.IDENTITY)!;
  body.__read(ByteBuffer.Pool.pop(new TextEncoder().encode('{"a":1}')));
  expect(UnpackJson(body)).toEqual({ a: 1 });
  expect(again(body).toString()).toBe('{"a":1}');
});
