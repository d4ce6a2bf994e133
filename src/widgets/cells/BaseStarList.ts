/*
 * Turns a star value into a row of equal entries. Subclasses supply the two pictures and, through
 * `fillCount`, the number of entries.
 */
import type { StarListSmall as SmallFields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** A row whose stars, and how many of them, a subclass chooses. */
export class BaseStarList extends BaseComponent<SmallFields> {
  protected readonly iconUrl: string = '';
  protected readonly bgUrl: string = '';
  protected fillCount(star: number): number {
    return star;
  }
  set lineGap(gap: number) {
    this.view.list_star.lineGap = gap;
  }
  set columnGap(gap: number) {
    this.view.list_star.columnGap = gap;
  }
  set star(star: number) {
    // Zero or less empties the row without asking `fillCount`.
    const count = star > 0 ? this.fillCount(star) : 0;
    this.view.list_star.data = Array.from({ length: count }, () => ({ icon: this.iconUrl, bg: this.bgUrl }));
  }
}
