import { Byte } from '#engine/world/Byte';

/** Tags of the values in a binary document. */
export enum Tag {
  Null = 0,
  Integer = 1,
  Thousandths = 2,
  Text = 4,
  False = 8,
  True = 16,
  Record = 100,
  List = 105,
  /** Written by other exporters, read like `List`. */
  OtherList = 110,
  ExternalList = 120,
}

export type Json = null | boolean | number | string | Json[] | { [key: string]: Json };

/** Reads model, scene and material documents from their binary form: a table of texts, then the values. */
export class ParseJsonByte {
  static parse(data: ArrayBuffer): Json {
    const reader = new Byte(data);
    const texts = ParseJsonByte.readStrList(reader);
    return ParseJsonByte.readObject(reader, texts);
  }

  static readStrList(reader: Byte): string[] {
    return Array.from({ length: reader.readUint16() }, () => reader.readString());
  }

  static readObject(reader: Byte, texts: readonly string[]): Json {
    const text = (): string => {
      const found = texts[reader.readUint16()];
      if (found === undefined) throw new RangeError('the document names a text that it lacks');
      return found;
    };
    switch (reader.readUint8() as Tag) {
      case Tag.Record: {
        const entries: [string, Json][] = [];
        for (let count = reader.readUint16(); count > 0; count--) {
          entries.push([text(), ParseJsonByte.readObject(reader, texts)]);
        }
        return Object.fromEntries(entries); // unlike an assignment, this also takes "__proto__" as a plain key
      }
      case Tag.List:
      case Tag.OtherList:
        return Array.from({ length: reader.readUint16() }, () => ParseJsonByte.readObject(reader, texts));
      case Tag.ExternalList:
        return Object.assign([], { start: reader.readUint32(), arrLen: reader.readUint16() });
      case Tag.Integer:
        return reader.readInt32();
      case Tag.Thousandths:
        return reader.readInt32() / 1000;
      case Tag.Text:
        return text();
      case Tag.True:
        return true;
      case Tag.False:
        return false;
      default:
        return null;
    }
  }
}
