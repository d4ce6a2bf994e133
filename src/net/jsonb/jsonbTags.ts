/** What a value of binary JSON is, by its first byte. From `LongRef` on, the low bits carry data. */
export enum EJSONBType {
  Base_Null = 0x00,
  Base_End = 0x01,
  Base_True = 0x02,
  Base_False = 0x03,
  Base_Obj = 0x04,
  Base_Arr = 0x05,
  Base_Bin = 0x06,
  Base_Str = 0x07,
  Base_Num = 0x08,
  Base_Int = 0x09,
  Base_ObjWrapper = 0x0a,
  LongRef = 0x10,
  ShortArray = 0x20,
  Int_4 = 0x30,
  Int_12 = 0x40,
  Int_20 = 0x50,
  ShortStr_0 = 0x60,
  Ref_0 = 0x80,
}

/** References below the first take one byte, those below the second two. */
export const SHORT_REFS = 128;
export const MOST_REFS = 4096;
