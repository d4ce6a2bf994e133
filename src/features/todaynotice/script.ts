const OPEN = "<font color='#fff000'>";
const CLOSE = '</font>';

/** Splits a story into pages and lines. */
export const readScript = (script: string): string[][] => script.split('&').map((page) => page.split('#'));
/** Fills in the first placeholders for player and number. */
export const fillLine = (line: string, player: string, number: number): string =>
  line.replace('<player>', () => OPEN + player + CLOSE).replace('<number>', String(number));

/** The first signs of a line, for text that appears as if typed: tags are never cut in two and always closed. */
export function typed(line: string, signs: number): { text: string; isWhole: boolean } {
  let at = 0;
  let isOpen = false;
  for (let left = signs; left > 0 && at < line.length; left--) {
    for (;;) {
      if (line.startsWith(OPEN, at)) {
        at += OPEN.length;
        isOpen = true;
      } else if (line.startsWith(CLOSE, at)) {
        at += CLOSE.length;
        isOpen = false;
      } else break;
    }
    at++;
  }
  const text = line.slice(0, at);
  const isWhole = at >= line.length || (isOpen && line.slice(at) === CLOSE);
  return { text: isOpen ? text + CLOSE : text, isWhole };
}
