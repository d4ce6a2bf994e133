import { readFileSync } from 'node:fs';
import { Identity, Identity12 } from '#net/Identity';
import { messages } from '#net/records';

interface Field {
  name: string;
  type: string;
}
const { services, records } = JSON.parse(readFileSync('src/protocol/protocol.json', 'utf8')) as {
  services: { name: string; methods: { name: string; args: Field[] }[] }[];
  records: { ns: string; name: string; fields: Field[] }[];
};

/** All that a page can ask of the servers. */
export const pageCalls = services.flatMap((service) =>
  service.methods.map(({ name, args }) => ({ call: `${service.name}.${name}`, args })),
);

/** Splits a container type into its name and the types that it holds. */
export function parts(type: string): [outer: string, inner: string, value: string] {
  const [, outer = type, inner = ''] = /^(\w+)<(.*)>$/.exec(type) ?? [];
  return [outer, inner, inner.slice(inner.indexOf(',') + 1)];
}

const NUMBERS = ['I2', 'I4', 'U8'];

/** What an honest page might say about another player and something that it owns. */
export function honest(type: string, id: number, uid: number): unknown {
  const [outer, inner, value] = parts(type);
  if (outer === 'Arr') return [honest(inner, id, uid)];
  if (outer === 'Map') return { 1: honest(value, id, uid) };
  if (outer === 'Pair') return { first: 1, second: 1 };
  if (outer === 'S') return '晨星';
  if (outer === 'B') return true;
  if (outer === 'Id') return new Identity(1, 1, 1, id);
  if (outer === 'Id12') return new Identity12(1, 1, 1, id, 1);
  if (outer === 'I8') return uid;
  if (NUMBERS.includes(outer)) return 1;
  const { ns = '', name = '', fields = [] } = records.find((each) => `${each.ns}.${each.name}` === type) ?? {};
  const Type = messages[ns]?.[name] as (new () => object) | undefined;
  return Object.assign(
    Type ? new Type() : {},
    ...fields.map((field) => ({ [field.name]: honest(field.type, id, uid) })),
  );
}
