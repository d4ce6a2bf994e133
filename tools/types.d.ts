declare module 'opentype.js' {
  interface Font {
    unitsPerEm: number;
    charToGlyph(char: string): { advanceWidth?: number };
    charToGlyphIndex(char: string): number;
  }
  const opentype: { parse(file: ArrayBuffer | SharedArrayBuffer): Font };
  export default opentype;
}
