/*
 * Registers components described in a test as a package, with defaults for what they leave out.
 * Importing the library gives the factory its classes.
 */
import './library';
import { PackageShelf } from './PackageShelf';
import type { ChildDescription, ComponentDescription } from './packageFormat';

type Component = Partial<ComponentDescription> & { kids?: ChildDescription[] };

/** Adds a package of components described in place, for tests. */
export function testPackage(name: string, components: Record<string, Component>): void {
  // Adding a known package again would give the earlier one, and `found` could still answer with
  // its items.
  PackageShelf.byName.delete(name);
  PackageShelf.found.clear();
  PackageShelf.add({
    id: name.toLowerCase().padEnd(8, '0'),
    name,
    res: 1,
    atlases: [],
    items: Object.fromEntries(
      Object.entries(components).map(([key, item]) => [
        key,
        { t: 'comp', k: 'comp', w: 100, h: 50, kids: [], ...item },
      ]),
    ),
  });
}
