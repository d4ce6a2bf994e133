/** One slot of a pool: values that several holders share. */
export interface Entry {
  index: number;
  elements: readonly Component[];
  /** The users of the values, each named once. */
  useNum: Set<string>;
  /** Whether its last user has left. A new entry has none yet, but isn't empty. */
  isEmpty: boolean;
  change: boolean;
}
/** An entry of another pool, a plain number, or a place that isn't read. */
export type Component = Entry | number | null;

const numberOf = (component: Component): number | null =>
  typeof component === 'object' && component ? component.index : component;

/**
 * A part of a uniform array, divided into slots. Equal values share a slot; freed ones stay until their slot is needed.
 */
export class EntryPool {
  private readonly slots: Entry[] = [];
  private change = false;

  constructor(
    readonly array: Float32Array,
    private readonly width: number,
  ) {}

  getInfoIndex(given: ArrayLike<Component>): Entry {
    const values = Array.from(given).slice(0, this.width);
    const equal = this.slots.find(({ elements }) => values.every((value, i) => value === elements[i]));
    if (equal) {
      equal.isEmpty = false;
      return equal;
    }
    let entry = this.slots.find(({ isEmpty }) => isEmpty);
    if (!entry) {
      if ((this.slots.length + 1) * this.width > this.array.length) throw new Error('getInfoIndex出错了');
      entry = { index: this.slots.length, elements: values, useNum: new Set(), isEmpty: false, change: true };
      this.slots.push(entry);
    }
    entry.elements = values;
    entry.isEmpty = false;
    entry.change = this.change = true;
    return entry;
  }

  /** Frees entries that were handed out and then not used. */
  dropUnheld(): void {
    for (const entry of this.slots) entry.isEmpty = !entry.useNum.size;
  }

  /** Copies new values into the array. */
  writeMap(): void {
    if (!this.change) return;
    this.change = false;
    for (const entry of this.slots) {
      if (!entry.change) continue;
      entry.change = false;
      entry.elements.forEach((component, i) => {
        const value = numberOf(component);
        if (value !== null) this.array[entry.index * this.width + i] = value;
      });
    }
  }
}

const partsOf = ({ elements }: Entry): Entry[] =>
  elements.filter((part): part is Entry => typeof part === 'object' && part !== null);

/** Keeps an entry and those that it refers to. */
export function addReference(entry: Entry, holder: string): void {
  entry.useNum.add(holder);
  entry.isEmpty = false;
  for (const part of partsOf(entry)) addReference(part, `#${entry.index}`);
}
export function removeReference(entry: Entry, holder: string): void {
  entry.useNum.delete(holder);
  entry.isEmpty = !entry.useNum.size;
  if (entry.isEmpty) for (const part of partsOf(entry)) removeReference(part, `#${entry.index}`);
}
