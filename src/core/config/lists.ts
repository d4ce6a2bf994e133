/** Groups of a cell: `1#2&3#4`. An empty cell has none. */
const groupsOf = (cell: unknown): string[] => (cell ? String(cell).split('&') : []);

export const readNumbers = (cell: unknown): number[] => groupsOf(cell).flatMap((group) => group.split('#').map(Number));

/** Each group as a record; fields that a group leaves out are absent. Read anew at each call: not for loops. */
export function readFields<Name extends string>(cell: unknown, names: readonly Name[]): Record<Name, number>[] {
  return groupsOf(cell).map((group) => {
    const record = {} as Record<Name, number>;
    for (const [i, value] of group.split('#').entries()) record[names[i]!] = Number(value);
    return record;
  });
}
