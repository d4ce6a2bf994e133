/** One slot of a pool: values that any number of holders share. */
export interface Entry {
  index: number;
  elements: readonly Component[];
  holders: Set<string>;
  /** Its last holder left; what was just handed out has none yet. */
  isFree: boolean;
  isChanged: boolean;
}
/** Another pool's entry, a plain number, or a place that nothing reads. */
export type Component = Entry | number | null;

const numberOf = (component: Component): number | null =>
  typeof component === 'object' && component ? component.index : component;

/** A stretch of a uniform array in slots. Equal values lie there once; freed ones stay until their slot is needed. */
export class EntryPool {
  private readonly slots: Entry[] = [];
  private isChanged = false;

  constructor(
    readonly array: Float32Array,
    private readonly width: number,
  ) {}

  take(given: ArrayLike<Component>): Entry {
    const values = Array.from(given).slice(0, this.width);
    const equal = this.slots.find(({ elements }) => values.every((value, i) => value === elements[i]));
    if (equal) {
      equal.isFree = false;
      return equal;
    }
    let entry = this.slots.find(({ isFree }) => isFree);
    if (!entry) {
      if ((this.slots.length + 1) * this.width > this.array.length) throw new Error('getInfoIndex出错了');
      entry = { index: this.slots.length, elements: values, holders: new Set(), isFree: false, isChanged: true };
      this.slots.push(entry);
    }
    entry.elements = values;
    entry.isFree = false;
    entry.isChanged = this.isChanged = true;
    return entry;
  }

  /** Copies what is new into the array. */
  write(): void {
    if (!this.isChanged) return;
    this.isChanged = false;
    for (const entry of this.slots) {
      if (!entry.isChanged) continue;
      entry.isChanged = false;
      entry.elements.forEach((component, i) => {
        const value = numberOf(component);
        if (value !== null) this.array[entry.index * this.width + i] = value;
      });
    }
  }
}

const partsOf = ({ elements }: Entry): Entry[] =>
  elements.filter((part): part is Entry => typeof part === 'object' && part !== null);

export function hold(entry: Entry, holder: string): void {
  entry.holders.add(holder);
  entry.isFree = false;
  for (const part of partsOf(entry)) hold(part, `#${entry.index}`);
}
export function letGo(entry: Entry, holder: string): void {
  entry.holders.delete(holder);
  entry.isFree = !entry.holders.size;
  if (entry.isFree) for (const part of partsOf(entry)) letGo(part, `#${entry.index}`);
}
