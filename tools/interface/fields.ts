/** Writes the fields that views find on their components, so that code which names a missing control doesn't compile. */
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import type { ChildDescription, ComponentDescription, ItemDescription } from '#engine/interface/packageFormat';
import { filesIn } from '../files';
import { readPanels } from './Panels';

const FIELDS = 'src/ui/fields';

/** The client's own versions stand in for the library's where it has them. */
const CLASSES: Record<string, string> = {
  text: '#engine/interface/GTextField',
  rich: '#ui/parts/GRichTextField',
  input: '#engine/interface/GTextInput',
  image: '#engine/interface/GImage',
  images: '#engine/interface/GImageRow',
  loader: '#ui/parts/GLoader',
  graph: '#engine/interface/GGraph',
  group: '#engine/interface/GGroup',
  list: '#ui/parts/GList',
  button: '#ui/parts/GButton',
  progress: '#engine/interface/GProgressBar',
  slider: '#engine/interface/GSlider',
  combo: '#engine/interface/GComboBox',
  clip: '#engine/interface/GMovieClip',
  comp: '#ui/parts/GComponent',
  Controller: '#engine/interface/Controller',
  Transition: '#engine/interface/Transition',
};

/**
 * Classes that run single components, by the component's name: a view can call what its parts offer. Two of one name
 * would need to be told apart by their packages, so neither counts.
 */
const PARTS = new Map<string, string | undefined>();
for (const folder of ['widgets', 'battle', 'features']) {
  for (const name of filesIn(`src/${folder}`)) {
    if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
    for (const [, cls] of readFileSync(`src/${folder}/${name}`, 'utf8').matchAll(/^export class (\w+)/gm))
      PARTS.set(cls!, PARTS.has(cls!) ? undefined : `#${folder}/${name.slice(0, -3)}`);
  }
}

/** Names that are never bound: automatic ones, and those that mean something else on every component. */
const UNBOUND = /^(n\d+|title|icon|button|name|show|count|left|scrollPane)$/;
const IDENTIFIER = /^[A-Za-z_]\w*$/;

function fieldsOf(pkg: string, items: Record<string, ItemDescription>): string {
  const used = new Set<string>();
  const packages = new Set<string>();
  const classOf = (kind: string): string => {
    const path = CLASSES[kind] ?? CLASSES.comp!;
    used.add(path);
    return path.slice(path.lastIndexOf('/') + 1);
  };
  const component = (url: string): string | undefined => {
    const [other, name] = url.slice('ui://'.length).split('/') as [string, string];
    if (!IDENTIFIER.test(name)) return undefined;
    if (other === pkg) return items[name]?.t === 'comp' ? name : undefined;
    packages.add(other);
    return `${other}.${name}`;
  };
  const child = (each: ChildDescription): string[] => {
    const members = each.k === 'group' ? (each.kids ?? []).flatMap(child) : [];
    if (!each.n || UNBOUND.test(each.n)) return members;
    const inner = each.u && each.k !== 'list' ? component(each.u) : undefined;
    const own = each.kids && each.k !== 'group' ? `{ ${fields(each).join('; ')} }` : inner;
    const cls = inner?.slice(inner.indexOf('.') + 1);
    const path = cls && PARTS.get(cls);
    const key = IDENTIFIER.test(each.n) ? each.n : `'${each.n}'`;
    if (path) return [`${key}: import('${path}').${cls} & ${inner}`, ...members];
    return [`${key}: ${classOf(each.k)}${own ? ` & ${own}` : ''}`, ...members];
  };
  const fields = ({ kids = [], c = [], tr = {} }: Partial<ComponentDescription>): string[] => [
    ...kids.flatMap(child),
    ...c.filter(([name]) => !UNBOUND.test(name)).map(([name]) => `${name}: ${classOf('Controller')}`),
    ...Object.keys(tr).map((name) => `${name}: ${classOf('Transition')}`),
  ];
  const interfaces = Object.entries(items).flatMap(([name, item]) => {
    if (item.t !== 'comp' || !IDENTIFIER.test(name)) return [];
    const lines = [...new Map(fields(item).map((line) => [line.slice(0, line.indexOf(':')), line])).values()];
    return [`export interface ${name} {\n${lines.map((line) => `  ${line};\n`).join('')}}\n`];
  });
  const imports = [
    ...[...used].sort().map((path) => `import type { ${path.slice(path.lastIndexOf('/') + 1)} } from '${path}';`),
    ...[...packages].sort().map((other) => `import type * as ${other} from './${other}';`),
  ];
  return `// Written by \`npm run generate\` from the panels. Do not edit.\n${imports.join('\n')}\n\n${interfaces.join('\n')}`;
}

export function writeFields(): void {
  mkdirSync(FIELDS, { recursive: true });
  const { packages } = readPanels();
  const names = packages.map(({ name }) => `${name}.ts`);
  for (const name of readdirSync(FIELDS)) if (!names.includes(name)) rmSync(`${FIELDS}/${name}`);
  for (const { name, items } of packages) {
    const path = `${FIELDS}/${name}.ts`;
    const text = fieldsOf(name, items);
    if (!existsSync(path) || readFileSync(path, 'utf8') !== text) writeFileSync(path, text);
  }
}
