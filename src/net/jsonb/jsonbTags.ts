/** What a value of binary JSON is, by its first byte. From `LongRef` on, the low bits carry data. */
export enum Tag {
  Null = 0x00,
  End = 0x01,
  True = 0x02,
  False = 0x03,
  Obj = 0x04,
  Arr = 0x05,
  Bin = 0x06,
  Str = 0x07,
  Num = 0x08,
  Int = 0x09,
  ObjWrapper = 0x0a,
  LongRef = 0x10,
  ShortArray = 0x20,
  Int4 = 0x30,
  Int12 = 0x40,
  Int20 = 0x50,
  ShortStr = 0x60,
  Ref = 0x80,
}

/** References below the first take one byte, those below the second two. */
export const SHORT_REFS = 128;
export const MOST_REFS = 4096;
