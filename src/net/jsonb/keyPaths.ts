/** So many objects on average must share a key before they count as records and not as maps. */
const RECORDS = 2.5;
const NAME = /^[A-Za-z_]\w*$/;

const isTree = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !(value instanceof ArrayBuffer);

/** The shape of a document: a path for each key of its records, `{}` for maps and `[]` for lists on the way. */
export function keyPaths(root: object): string[] {
  const start = Array.isArray(root) ? '[]' : '{}';
  const paths = [start];

  const explore = (path: string, trees: Record<string, unknown>[]): void => {
    const objects = trees.filter((tree) => !Array.isArray(tree));
    const uses = objects.flatMap((object) => Object.keys(object));
    const keys = [...new Set(uses)];
    const next = (segment: string, values: unknown[]): void => {
      const below = values.filter((value) => value !== null && value !== undefined);
      paths.push(`${path}.${segment}`);
      // one plain value among them: all count as plain
      explore(`${path}.${segment}`, below.every(isTree) ? below : []);
    };
    const records = objects.length === trees.length && keys.every((key) => NAME.test(key));
    if (records && uses.length / keys.length >= RECORDS) {
      for (const key of keys)
        next(
          key,
          // not every record has it, but each inherits a `constructor`
          trees.map((tree) => (Object.hasOwn(tree, key) ? tree[key] : null)),
        );
    } else if (trees.length) {
      next(
        objects.length < trees.length ? '[]' : '{}',
        trees.flatMap((tree) => Object.values(tree)),
      );
    } else {
      while (paths.length > 1 && /[\]}]$/.test(paths.at(-1)!)) paths.pop();
    }
  };
  explore(start, Object.values(root).filter(isTree));
  return paths;
}
