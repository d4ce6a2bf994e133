/*
 * Packs a JSON value into a table of distinct texts followed by a tree of tagged values. The tree
 * is walked first, into a separate writer, and fills the table on the way; only then can the table
 * be put in front of it. Keys and text values share the one table, so a repeated word costs two
 * bytes.
 */
import { type Json, Tag } from '#engine/world/files/ParseJsonByte';
import { ByteWriter } from './ByteWriter';

/** Writes a model, scene or material document in the binary form that the client reads. */
export function writeDocument(document: Json): Uint8Array {
  const texts = new Map<string, number>();
  const values = new ByteWriter();
  const text = (value: string): void => {
    if (!texts.has(value)) texts.set(value, texts.size);
    values.uint16(texts.get(value)!);
  };
  const write = (value: Json): void => {
    if (value === null) values.uint8(Tag.Null);
    else if (typeof value === 'boolean') values.uint8(value ? Tag.True : Tag.False);
    else if (typeof value === 'string') {
      values.uint8(Tag.Text);
      text(value);
    } else if (typeof value === 'number') writeNumber(values, value);
    else if (Array.isArray(value)) {
      values.uint8(Tag.List).uint16(value.length);
      value.forEach(write);
    } else {
      // Members that are undefined are dropped before counting, so the count matches what follows.
      const entries = Object.entries(value).filter(([, member]) => member !== undefined);
      values.uint8(Tag.Record).uint16(entries.length);
      for (const [key, member] of entries) {
        text(key);
        write(member);
      }
    }
  };
  write(document);

  const file = new ByteWriter().uint16(texts.size);
  for (const entry of texts.keys()) file.string(entry);
  return file.bytes(values.finish()).finish();
}

/** Reals are kept in thousandths: there is no other form for them. */
function writeNumber(out: ByteWriter, value: number): void {
  const isWhole = Number.isInteger(value);
  const stored = isWhole ? value : Math.round(value * 1000);
  // `| 0` cuts to 32 bits, so whole numbers beyond that range, reals beyond about 2147483 and NaN
  // all throw. A real such as 0.035 is stored as 35, and 0.0004 becomes 0.
  if (stored !== (stored | 0)) throw new RangeError(`${value} is out of range`);
  out.uint8(isWhole ? Tag.Integer : Tag.Thousandths).int32(stored);
}
