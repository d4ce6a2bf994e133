import type { GComponent } from './GComponent';

/** Lays visible children out in a row or column, again whenever one changes its size or visibility. */
export class Flow {
  private busy = false;

  constructor(
    private readonly column: boolean,
    private readonly gap: number,
    /** Where the children stand in spare room: 0 start, 0.5 middle, 1 end. */
    private readonly align: number,
    /** Whether the component takes the size of its children instead. */
    private readonly fits: boolean,
    private readonly before = 0,
    private readonly after = 0,
    /** So many of the first children are backgrounds, which fill the component. */
    private readonly grounds = 0,
  ) {}

  run(owner: GComponent): void {
    if (this.busy) return;
    this.busy = true;
    const shown = owner.children.slice(this.grounds).filter((child) => child.display.visible);
    const lengthOf = (object: { width: number; height: number }): number =>
      this.column ? object.height : object.width;
    const padding = this.before + this.after;
    const total = shown.reduce((sum, child) => sum + lengthOf(child) + this.gap, padding - this.gap);
    let at = this.before + (this.fits ? 0 : (lengthOf(owner) - total) * this.align);
    for (const child of shown) {
      if (this.column) child.y = at;
      else child.x = at;
      at += lengthOf(child) + this.gap;
    }
    if (this.fits && this.column) owner.height = total;
    else if (this.fits) owner.width = total;
    this.busy = false;
  }
}
