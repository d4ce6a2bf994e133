const OPEN = "<font color='#fff000'>";
const CLOSE = '</font>';

/** Pages of a story, each with its lines; the first mark of player and number in a line gets its meaning. */
export const readScript = (script: string): string[][] => script.split('&').map((page) => page.split('#'));
export const fillLine = (line: string, player: string, number: number): string =>
  line.replace('<player>', () => OPEN + player + CLOSE).replace('<number>', String(number));

/** What stands there after so many typed signs: marks come whole and are always closed. */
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
