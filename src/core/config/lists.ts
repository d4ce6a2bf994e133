/** Groups of a cell: `1#2&3#4`. An empty cell has none. */
const groupsOf = (cell: unknown): string[] => (cell ? String(cell).split('&') : []);
/** Attributes join their numbers with another sign: `0_1_500`. */
const WITHIN = /[#_]/;

/** A list of groups whose fields have no names, as constants hold them. */
export const readGroups = (cell: unknown): number[][] => groupsOf(cell).map((group) => group.split(WITHIN).map(Number));
export const readNumbers = (cell: unknown): number[] => readGroups(cell).flat();
export const readTexts = (cell: unknown): string[] => groupsOf(cell).flatMap((group) => group.split('#'));

/**
 * Each group as a record; fields that a group leaves out are absent. All are numbers but those named as `texts`. Read
 * anew at each call: not for loops.
 */
export function readFields<Group extends object>(
  cell: unknown,
  names: readonly (keyof Group & string)[],
  texts: readonly (keyof Group & string)[] = [],
): Group[] {
  return groupsOf(cell).map((group) => {
    const record: Record<string, unknown> = {};
    for (const [i, value] of group.split(texts.length ? '#' : WITHIN).entries()) {
      const name = names[i]!;
      record[name] = texts.includes(name) ? value : Number(value);
    }
    return record as Group;
  });
}
