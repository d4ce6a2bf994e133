type Dictionary<T> = Record<string, T>;

/** The value of one sort key, or nothing when the record has no such field. */
function fieldOf(record: unknown, key: string): { value: unknown } | undefined {
  if (!key) return { value: record };
  return record !== null && typeof record === 'object' && key in record
    ? { value: (record as Dictionary<unknown>)[key] }
    : undefined;
}

export class ArrayUtil {
  static dicToArray<T>(dictionary: Dictionary<T>): T[] {
    return Object.values(dictionary);
  }
  static isEmpty(data: object | null | undefined): boolean {
    return !data || Object.keys(data).length === 0;
  }
  static dicLen(dictionary: object): number {
    return Object.keys(dictionary).length;
  }
  static clearDic(dictionary: Dictionary<unknown>): void {
    for (const key of Object.keys(dictionary)) delete dictionary[key];
  }
  static concat<A extends object, B extends object>(a: A, b: B): A & B {
    return { ...a, ...b };
  }
  static getNumberList(first: number, last: number): number[] {
    return Array.from({ length: Math.max(0, last - first + 1) }, (_, i) => first + i);
  }
  static clone<T>(list: readonly T[] | null | undefined): T[] {
    return list ? [...list] : [];
  }
  static cloneAttributes<T>(attributes: readonly (readonly T[])[]): T[][] {
    return attributes.map((entry) => entry.slice(0, 3));
  }
  /** Sorts in place by several fields: "star,level". A field that both records lack is skipped. */
  static sortOn<T>(list: T[], keys = '', descending = false): T[] {
    const names = keys.split(',').map((key) => key.trim());
    const turn = descending ? -1 : 1;
    return list.sort((a, b) => {
      for (const name of names) {
        const left = fieldOf(a, name);
        const right = fieldOf(b, name);
        // a number and its text count as equal
        // biome-ignore lint/suspicious/noDoubleEquals: see above
        if (!left || !right || left.value == right.value) continue;
        return (left.value as number) > (right.value as number) ? turn : -turn;
      }
      return 0;
    });
  }
  static insert<T>(value: T, index: number, list: T[] | null | undefined): void {
    list?.splice(index, 0, value);
  }
}
