const WIDTH = 116;

/** Lines in braces: `head` ends with the opening one. */
export const block = (head: string, body: string[]): string[] => [
  ...head.split('\n'),
  ...body.map((line) => line && `  ${line}`),
  '}',
];

/** A list in brackets: on one line if it fits, else on as many as it takes. */
export function fold(open: string, items: string[], close: string): string {
  const line = open + items.join(', ') + close;
  if (line.length <= WIDTH) return line;
  const lines = [' '];
  for (const item of items) {
    if (lines.at(-1)!.length + item.length > WIDTH - 2) lines.push(' ');
    lines[lines.length - 1] += ` ${item},`;
  }
  return [open.trimEnd(), ...lines, close.trimStart()].join('\n');
}
