/** How full a bar is, from 0 to 1, if its marks are at even distances whatever their values. */
export function shareAt(marks: readonly number[], value: number): number {
  const next = marks.findIndex((mark) => value < mark);
  if (next < 0) return 1;
  const from = marks[next - 1] ?? 0;
  return (next + (value - from) / (marks[next]! - from)) / marks.length;
}
