/*
 * Feeds a small protocol to `Generator` and compares parts of the source text that it returns. The
 * first tests share one generator with two families, where `late` builds on a record of `early`.
 * The last makes its own, since there the constructor itself must throw.
 */
import { expect, test } from 'vitest';
import { Generator } from './Generator';

const record = (family: string, name: string, id: number, base: string | null, fields: Record<string, string>) => ({
  ns: 'msgs',
  family,
  name,
  id,
  base,
  fields: Object.entries(fields).map(([name, type]) => ({ name, type })),
});
const generator = new Generator({
  records: [
    record('early', 'SOne', 1, null, { a: 'I4', b: 'I8', text: 'S', c: 'B' }),
    record('late', 'STwo', 2, 'SOne', { list: 'Arr<msgs.SOne>', ids: 'Map<Id,Arr<I4>>' }),
  ],
  commands: [],
  services: [
    {
      ns: 'igameapp',
      family: 'late',
      name: 'RPC_Two_Proxy',
      methods: [{ name: 'async_ask', id: 3, args: [{ name: 'data', type: 'Pair<I2,S>' }], results: [] }],
    },
  ],
});

// `a` takes 4 bytes and `b` 8, hence one `take(12)` with `b` at offset 4. The text has no fixed
// size and ends the run, so `c` is read by itself.
test('neighbouring fields of fixed size share one check', () => {
  const read = generator.file('early').split('__read(data: ByteBuffer): void {\n')[1].split('  }')[0];
  expect(
    read
      .split('\n')
      .map((line) => line.trim())
      .filter(Boolean),
  ).toEqual([
    'const at = data.take(12)',
    'const view = data.view',
    'this.a = view.getInt32(at, true)',
    'this.b = readI8(view, at + 4)',
    'this.text = data.gS()',
    'this.c = data.gB()',
  ]);
});

// `Arr<msgs.SOne>` is used in `late` but stands beside `SOne` in `early`. `Map<Id,Arr<I4>>` names
// no record, so it goes to `composites`.
test('lists stand in the last family that they name, so that imports only run back', () => {
  const [composites, early, late] = ['composites', 'early', 'late'].map((family) => generator.file(family));
  expect(composites).toContain('export function readMapIdArrI4(');
  expect(early).toContain('export function readArrSOne(');
  expect(early).not.toContain("from './late'");
  expect(late).toContain("import { SOne, readArrSOne, writeArrSOne } from './early'");
  expect(late).toContain("import { readMapIdArrI4, writeMapIdArrI4 } from './composites'");
});

// The stub's buffer is called `data` already, so the argument of that name becomes `data_`. A pair
// has no writer of its own: its two halves are written in turn.
test('an argument does not hide a name of the stub', () => {
  const late = generator.file('late');
  expect(late).toContain('data_: Pair<number, string>');
  expect(late).toContain('data.sI2(data_.first)\n    data.sS(data_.second)');
});

// Each fails for another reason: an unknown code, an unknown record inside a list, and a map with
// one inner type instead of two.
test.each(['Bool', 'Arr<msgs.STow>', 'Map<I4>'])('a misspelt type is told with its field: %s', (type) => {
  const records = [record('early', 'SOne', 1, null, { text: type })];
  expect(() => new Generator({ records, commands: [], services: [] })).toThrow(
    `SOne.text has a type that doesn't exist`,
  );
});
