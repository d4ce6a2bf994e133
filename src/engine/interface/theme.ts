import type { TextStyle } from '../stage/textLayout';

/** What the build's theme tells the library. */
export const theme = {
  /** By surface: dark inks and the bright ones that are shown for them. */
  surfaceInks: {} as Record<string, Record<string, string>>,
  /** Text style that a font's package address stands for. */
  fontStyle: undefined as ((url: string) => Partial<TextStyle> | undefined) | undefined,
};
