import { ByteBuffer, type Coder } from './ByteBuffer';
import { call, usePing } from './calls';
import { Identity, Identity12 } from './Identity';
import { Point, Point3 } from './Point';
import { creators, type Message, messages } from './records';
import './SerializeMessage';

/**
 * A field as data: its name, type, default, reader with the readers of its parts, writer with those of its parts
 * behind an empty place for the value. Binding puts constructors and coders where the names were.
 */
type Member = [
  name: string,
  type: unknown,
  empty: unknown,
  reader: unknown,
  readers: unknown[],
  writer: unknown,
  writers: unknown[],
];
type Bound = [string, (new () => unknown) | null, unknown, Coder, Coder[], Coder, [null, ...Coder[]]];

interface RecordType {
  ID: number;
  SUPER?: RecordType | null;
  MEMBERS: Member[];
  Create?(): Message;
  Read?: Coder;
  Write?: Coder;
  new (): object;
}

type Part = [coder: unknown, parts: unknown[]];
type BoundPart = [Coder, Coder[]];
type Method = [id: number, inputs: Part[], outputs: Part[]];
/** Its methods as data; binding gives it one stub for each. */
type ServiceType = { RPCS: Record<string, Method> } & Record<string, unknown>;

type Description =
  | [space: string, name: string, kind: 'struct', base: string | null, id: number, members: Member[]]
  | [space: string, name: string, kind: 'service', methods: [name: string, ...Method][]];

const CODES = 'B I1 I2 I4 I8 U1 U2 U4 U8 V4 S D Pt Pt3 Id Id12 DT IM Stru Pair Arr Map'.split(' ');
const coders: Record<string, Coder> = {};
for (const name of CODES.flatMap((code) => [`g${code}`, `s${code}`])) {
  coders[name] = ByteBuffer.prototype[name as 'gB'] as Coder;
}

const types: Record<string, [type: (new () => unknown) | null, empty: unknown]> = {
  number: [null, 0],
  boolean: [null, false],
  string: [null, ''],
  Identity: [Identity, null],
  Identity12: [Identity12, null],
  Point: [Point, null],
  Point3: [Point3, null],
  IMessage: [null, null],
  'Array<any>': [Array, null],
  Array: [Array, null],
  Object: [Object, null],
  AnyMessage: [null, null],
  Pair: [null, { first: null, second: null }],
};

function know(name: string, type: new () => object): void {
  types[name] = [type, null];
  coders[`${name}.Read`] = function () {
    const record = new type() as Message;
    record.__read(this);
    return record;
  };
  coders[`${name}.Write`] = function (value: Message) {
    value.__write(this);
  };
}

/** Generated records are told by name only when somebody asks for names. */
function knowGenerated(): void {
  for (const [space, entries] of Object.entries(messages)) {
    for (const [name, type] of Object.entries(entries) as [string, RecordType][]) {
      if (type.ID !== undefined && !types[`${space}.${name}`]) know(`${space}.${name}`, type);
    }
  }
}

function find<T>(table: Record<string, T>, what: string, name: unknown): T {
  const found = Object.hasOwn(table, name as string) && table[name as string];
  if (!found) throw new Error(`no ${what} ${name}`);
  return found;
}
const findParts = (names: unknown[]): Coder[] => names.map((name) => find(coders, 'arg', name));

/** Records by their id, and those that are described by data instead of generated code. */
export class MessageFactory {
  static readonly creators = creators;

  /** What a field of each type starts as. */
  static get type_map(): typeof types {
    knowGenerated();
    return types;
  }
  /** The readers and writers of the value codes and of every record. */
  static get serialize_map(): typeof coders {
    knowGenerated();
    return coders;
  }

  /** A new record with all its defaults; nothing for an id that nobody has. */
  static create(id: number): Message | undefined {
    return creators.get(id)?.();
  }
  static add(id: number, creator: () => Message): void {
    creators.set(id, creator);
  }

  /** Binds a described record; whatever it names must be known by then. */
  static addEx(fullname: string, type: RecordType): void {
    knowGenerated();
    const { ID, SUPER, MEMBERS } = type;
    for (const member of MEMBERS) {
      [member[1], member[2]] = find(types, 'type', member[1]);
      member[3] = find(coders, 'reader', member[3]);
      member[4] = findParts(member[4]);
      member[5] = find(coders, 'writer', member[5]);
      member[6] = [null, ...findParts(member[6].slice(1))];
    }
    const base = SUPER?.prototype as Message | undefined;
    Object.assign(type.prototype, {
      __id: () => ID,
      __read(data: ByteBuffer) {
        base?.__read.call(this, data);
        MessageFactory.__read(this, data, MEMBERS);
      },
      __write(data: ByteBuffer) {
        base?.__write.call(this, data);
        MessageFactory.__write(this, data, MEMBERS);
        return ID;
      },
    });
    know(fullname, type);
    type.Create = () => new type() as Message;
    type.Read = coders[`${fullname}.Read`];
    type.Write = coders[`${fullname}.Write`];
    creators.set(ID, type.Create);
  }

  /** Binds a described service and gives it a stub for each method: handlers, arguments, the caller's own parameter. */
  static addRpc(_fullname: string, service: ServiceType): void {
    knowGenerated();
    for (const [name, [id, inputs, outputs]] of Object.entries(service.RPCS)) {
      const writers = inputs.map(
        ([code, parts]): BoundPart => [find(coders, 'writer', code), findParts(parts.slice(1))],
      );
      const readers = outputs.map(([code, parts]): BoundPart => [find(coders, 'reader', code), findParts(parts)]);
      if (name === 'async_ping') usePing(id);
      service[name] = (self: unknown, done: null, failed: null, ...values: unknown[]) => {
        const data = ByteBuffer.Pool.pop();
        writers.forEach(([write, parts], i) => write.call(data, values[i], ...parts));
        const results = (body: ByteBuffer) => readers.map(([read, parts]) => read.apply(body, parts));
        call(id, data, results, self, done, failed, values.length > writers.length ? values.at(-1) : undefined);
      };
    }
  }

  static __ctor(record: object, members: Member[]): void {
    for (const [name, type, empty] of members as Bound[]) Reflect.set(record, name, type ? new type() : empty);
  }
  static __read(record: object, data: ByteBuffer, members: Member[]): void {
    for (const [name, , , read, parts] of members as Bound[]) Reflect.set(record, name, read.apply(data, parts));
  }
  static __write(record: object, data: ByteBuffer, members: Member[]): void {
    for (const [name, , , , , write, [, ...parts]] of members as Bound[]) {
      write.call(data, Reflect.get(record, name), ...parts);
    }
  }

  /** Makes and binds records and services that are all data, in their order. */
  static makeMessage(descriptions: Description[]): void {
    for (const description of descriptions) {
      const [space, name, kind] = description;
      const entries = (messages[space] ??= {});
      if (kind === 'struct') {
        const [, , , base, id, members] = description;
        const parent = base ? (entries[base] as RecordType) : null;
        const type = class extends (parent ?? Object) {
          static ID = id;
          static SUPER = parent;
          static MEMBERS = members;
          constructor() {
            super();
            MessageFactory.__ctor(this, members);
          }
        };
        MessageFactory.addEx(`${space}.${name}`, type);
        entries[name] = type;
      } else if (kind === 'service') {
        const service: ServiceType = {
          RPCS: Object.fromEntries(description[3].map(([name, ...rest]) => [name, rest])),
        };
        MessageFactory.addRpc(`${space}.${name}`, service);
        entries[name] = service;
      }
    }
  }
}
