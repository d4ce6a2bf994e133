/**
 * Where the lines of a long list begin. Only lines that were shown have been measured; the others count with the usual
 * length.
 */
export class LineStarts {
  /** Length of a line that nobody has seen, and the distance between lines. */
  usual = 0;
  gap = 0;
  private readonly measured = new Map<number, number>();
  /** Starts of the first lines, as far as they are up to date. */
  private starts: number[] = [0];

  lengthOf(line: number): number {
    return this.measured.get(line) ?? this.usual;
  }
  /** Notes a line's real length. Returns by how much it is longer than assumed. */
  measure(line: number, length: number): number {
    const difference = length - this.lengthOf(line);
    if (!difference) return 0;
    this.measured.set(line, length);
    if (this.starts.length > line + 1) this.starts.length = line + 1;
    return difference;
  }
  forget(): void {
    this.measured.clear();
    this.starts = [0];
  }

  startOf(line: number): number {
    // most lists have rows of one height
    if (!this.measured.size) return line * (this.usual + this.gap);
    const { starts } = this;
    for (let next = starts.length; next <= line; next++) {
      starts.push(starts[next - 1]! + this.lengthOf(next - 1) + this.gap);
    }
    return starts[line]!;
  }

  /** The line at a place; the gap after a line belongs to it. */
  lineAt(place: number): number {
    if (!this.measured.size) return Math.floor(place / (this.usual + this.gap || 1));
    let low = 0;
    let high = 1;
    while (this.startOf(high) <= place) high *= 2;
    while (high - low > 1) {
      const middle = (low + high) >> 1;
      if (this.startOf(middle) <= place) low = middle;
      else high = middle;
    }
    return low;
  }
}
