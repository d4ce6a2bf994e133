/** Fills `{0}`, `{1}` and so on in one pass: what was filled in is not searched again. A single list stands for its elements. */
export function fillPlaceholders(text: string, values: unknown[]): string {
  const list = values.length === 1 && Array.isArray(values[0]) ? (values[0] as unknown[]) : values;
  if (!list.length) return text;
  return text.replace(/\{(\d+)\}/g, (mark, index: string) =>
    Number(index) < list.length ? String(list[Number(index)]) : mark,
  );
}
