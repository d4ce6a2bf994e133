/** Splits a story into pages and lines. */
export const readScript = (script: string): string[][] => script.split('&').map((page) => page.split('#'));
/** Fills in the first placeholders for player and number. */
export const fillLine = (line: string, player: string, number: number): string =>
  line.replace('<player>', () => `<font color='#fff000'>${player}</font>`).replace('<number>', String(number));
