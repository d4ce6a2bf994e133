/**
 * Tells the compiler what three kinds of import look like: a font parser, message files and a
 * module imported for its effect alone. Nothing here exists at run time, so a wrong signature
 * compiles and shows itself when called. Each import ending in `.proto` gets the same exports.
 */
declare module 'opentype.js' {
  interface Font {
    unitsPerEm: number;
    charToGlyph(char: string): { advanceWidth?: number };
    charToGlyphIndex(char: string): number;
    getAdvanceWidth(text: string, size: number): number;
    getPath(
      text: string,
      x: number,
      y: number,
      size: number,
    ): { commands: { type: string; x?: number; y?: number; x1?: number; y1?: number; x2?: number; y2?: number }[] };
  }
  const opentype: { parse(file: ArrayBuffer | SharedArrayBuffer): Font };
  export default opentype;
}

/** Records compiled for the bench. */
declare module '*.proto' {
  interface Type {
    encode(record: object): { finish(): Uint8Array };
    decode(bytes: Uint8Array): object;
  }
  export const SPlayerRoleList: Type;
  export const SPlayerBagItemList: Type;
  export const SPlayerMissionList: Type;
}

/** Only for what it does to PixiJS. */
declare module 'pixi.js/unsafe-eval';
