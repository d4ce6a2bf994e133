/** The pushes of a login, read and written by our generated code and by protobuf.js' static code. */
import protobuf from 'protobufjs/minimal.js';
import { ByteBuffer } from '#net/ByteBuffer';
import { creators, type Message, record } from '#net/records';
import { SPlayerBagItemList, SPlayerItem } from '#protocol/bag';
import { SPlayerMissionList } from '#protocol/mission';
import { SPlayerRoleList } from '#protocol/player';
import { TPlayerMission, TPlayerRole } from '#protocol/playerrows';
import { heroes, items, missions } from './login';

interface Way {
  read(): unknown;
  write(): number;
}

function ours(): Way {
  const pushes: Message[] = [
    record(SPlayerRoleList, { roleList: heroes.map((hero) => record(TPlayerRole, hero)) }),
    record(SPlayerBagItemList, { items: items.map((item) => record(SPlayerItem, item)) }),
    record(SPlayerMissionList, {
      missions: missions.map((mission) => record(TPlayerMission, mission)),
    }),
  ];
  // as in the session: one buffer for everything that is sent, and one from the pool for each received frame
  const out = ByteBuffer.Pool.pop(1 << 17);
  const send = (push: Message): Uint8Array<ArrayBuffer> => {
    out.clear();
    push.__write(out);
    return out.toArrayBufferView();
  };
  const frames = pushes.map((push) => ({ id: push.__id(), bytes: send(push).slice() }));
  Object.assign(window, { size: frames.reduce((sum, { bytes }) => sum + bytes.length, 0) });
  return {
    read: () =>
      frames.map(({ id, bytes }) => {
        const data = ByteBuffer.Pool.pop(bytes);
        const push = creators.get(id)!();
        push.__read(data);
        ByteBuffer.Pool.push(data);
        return push;
      }),
    write: () => pushes.reduce((sum, push) => sum + send(push).length, 0),
  };
}

async function peer(): Promise<Way> {
  // 64-bit numbers as plain numbers, like ours: protobuf.js' own objects for them are slower
  protobuf.util.Long = null as never;
  protobuf.configure();
  const { SPlayerRoleList, SPlayerBagItemList, SPlayerMissionList } = await import('./login.proto');
  const pushes = [
    { type: SPlayerRoleList, push: { roleList: heroes } },
    { type: SPlayerBagItemList, push: { bagType: 0, items } },
    { type: SPlayerMissionList, push: { missions } },
  ];
  const frames = pushes.map(({ type, push }) => ({ type, bytes: type.encode(push).finish().slice() }));
  return {
    read: () => frames.map(({ type, bytes }) => type.decode(bytes)),
    write: () => pushes.reduce((sum, { type, push }) => sum + type.encode(push).finish().length, 0),
  };
}

const ways: Record<string, Way> = { ours: ours(), peer: await peer() };
const sizes = (push: object): number[] =>
  Object.values(push).flatMap((value) => (Array.isArray(value) ? [value.length] : []));
for (const name in ways) {
  const read = (ways[name]!.read() as object[]).flatMap(sizes);
  if (`${read}` !== `${[heroes, items, missions].map(({ length }) => length)}`) console.error(`${name} read ${read}`);
}
/** Keeps the result, so that the engine can't leave out unused work. */
let last: unknown;

const run = (name: string, rounds: number): number[] => {
  const [what, who] = name.split(' ') as ['read' | 'write', string];
  const way = ways[who]!;
  return Array.from({ length: rounds }, () => {
    const start = performance.now();
    last = way[what]();
    return performance.now() - start;
  });
};
Object.assign(window, { run, last: () => last });
