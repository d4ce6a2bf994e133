/** What the compiler says, each line with the one of the text that it speaks of. */
export function withSource(log: string | null, source: string): string {
  const lines = source.split('\n');
  return (log ?? '').replace(
    /^.*?\b0:(\d+).*$/gm,
    (told, line: string) => `${told}\n  ${lines[Number(line) - 1] ?? ''}`,
  );
}
