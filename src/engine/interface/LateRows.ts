/** Milliseconds of a frame for rows that aren't in sight yet. */
const SPARE = 2;

/** The rest of a plain list's rows: made as they come into sight, when code asks for them, or in the frames that follow. */
export class LateRows {
  private made = 0;

  constructor(
    private readonly count: number,
    private readonly make: (index: number) => void,
  ) {}

  get left(): number {
    return this.count - this.made;
  }
  makeTo(count: number): void {
    // a row that is being filled may ask for others
    while (this.made < Math.min(count, this.count)) this.make(this.made++);
  }
  makeMore(rows: number): void {
    this.makeTo(this.made + rows);
  }
  makeSome(): void {
    const start = performance.now();
    while (this.left && performance.now() - start < SPARE) this.makeMore(1);
  }
}
