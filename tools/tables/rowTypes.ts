/** Writes a class for the rows of each table, with a name and a type for every column. */
import { clientEntry } from './dataFiles';
import type { Cell, Column, TableData } from './schema';

const HEADER = "// Written by `npm run generate` from the tables' columns. Do not edit.\n";

/** `t_hero_star` is HeroStar. */
const pascal = (table: string): string =>
  table
    .replace(/^[tcv]_/, '')
    .split('_')
    .map((word) => word[0]!.toUpperCase() + word.slice(1))
    .join('');
const camel = (name: string): string => name[0]!.toLowerCase() + name.slice(1);

/** Attributes are triples: group, code, value. */
const isTriple = (cell: Cell): boolean =>
  Array.isArray(cell) && cell.length === 3 && cell.every((part) => typeof part === 'number');

/** The type of everything that a column or entry really holds. */
function typeOfAll(cells: Cell[]): string {
  const lists = cells.filter(Array.isArray);
  const records = cells.filter((cell) => typeof cell === 'object' && cell !== null && !Array.isArray(cell));
  const types = new Set<string>();
  for (const cell of cells) if (cell !== null && typeof cell !== 'object' && cell !== undefined) types.add(typeof cell);
  if (lists.length) {
    const items = lists.flat();
    const inner = items.length && items.every(isTriple) ? '[number, number, number]' : typeOfAll(items);
    types.add(inner.includes('|') ? `(${inner})[]` : `${inner}[]`);
  }
  if (records.length) {
    const names = [...new Set(records.flatMap((record) => Object.keys(record as object)))];
    const members = names.map((name) => {
      const values = records.map((record) => (record as Record<string, Cell>)[name]);
      return `${name}${values.includes(undefined) ? '?' : ''}: ${typeOfAll(values)}`;
    });
    types.add(`{ ${members.join('; ')} }`);
  }
  return [...types].join(' | ') || 'unknown';
}

function typeOf({ type, name }: Column, { rows }: TableData): string {
  if (type === 'int' || type === 'number') return 'number';
  if (type === 'text') return 'string';
  if (type === 'bool') return 'boolean';
  const found = typeOfAll(rows.map((row) => row[name]));
  return found === 'unknown' && type === 'list' ? 'unknown[]' : found;
}

function getter(column: Column, type: string): string {
  const cell = `this[${column.n}]`;
  // fractions travel as texts
  if (column.type === 'number') return `Number(${cell})`;
  if (column.type === 'bool') return `!!${cell}`;
  return type === 'unknown' ? cell : `${cell} as ${type}`;
}

function comment({ what, values, server }: Column): string {
  const list = Object.entries(values ?? {}).map(([value, meaning]) => `${value} ${meaning}`);
  const text = [what, list.join(', '), server && 'only the server knows it'].filter(Boolean).join(': ');
  return text && `  /** ${text.replaceAll('*/', '* /')} */\n`;
}

/** The list that a text column holds, with names for its fields. */
function listGetter({ n, name, fields = [] }: Column): string {
  if (!fields.length) return '';
  const parts = fields.map((field) => {
    const [, part = '', missing = '', text] = /^(\w+)(\??)(:text)?$/.exec(field) ?? [];
    if (!part) throw new Error(`${name}: ${field} names no field`);
    return { part, missing, type: text ? 'string' : 'number' };
  });
  const isPlain = parts.length === 1;
  const type = isPlain ? parts[0]!.type : `{ ${parts.map((p) => `${p.part}${p.missing}: ${p.type}`).join('; ')} }`;
  const names = parts.map(({ part }) => part);
  const texts = parts.filter((each) => each.type === 'string').map(({ part }) => part);
  const list = [names, ...(texts.length ? [texts] : [])].map((each) => JSON.stringify(each)).join(', ');
  const plain = texts.length ? 'readTexts' : 'readNumbers';
  const read = isPlain ? `${plain}(this[${n}])` : `readFields(this[${n}], ${list})`;
  return `  get ${name}List(): ${type}[] {\n    return ${read};\n  }\n`;
}

/** The type of texts by which code finds rows: a misspelt one doesn't compile. */
function keyType({ name: table, keys = [] }: TableData, { name, type }: Column): string | undefined {
  if (type !== 'text' || !keys.some((key) => key.join() === name)) return undefined;
  const column = name[0]!.toUpperCase() + name.slice(1);
  return column.startsWith(pascal(table)) ? column : pascal(table) + column;
}

export function rowType(table: TableData): string {
  const name = pascal(table.name);
  const members = table.columns.map((column) => {
    const type = keyType(table, column) ?? typeOf(column, table);
    const text = `${comment(column)}  get ${column.name}(): ${type} {\n    return ${getter(column, type)};\n  }\n`;
    return text + listGetter(column);
  });
  const readers = ['readFields', 'readNumbers', 'readTexts'].filter((reader) =>
    members.some((member) => member.includes(reader)),
  );
  const lists = readers.length ? `import { ${readers.join(', ')} } from '#core/config/lists';\n` : '';
  const keys = table.columns.flatMap((column) => {
    const type = keyType(table, column);
    const texts = new Set(table.rows.map((row) => JSON.stringify(row[column.name])));
    return type ? `export type ${type} = ${[...texts].join(' | ')};\n\n` : [];
  });
  const id = table.columns.find(({ name }) => name === table.keys?.[0]?.join());
  const idType = id && keyType(table, id);
  return `${HEADER}${lists}import { Row } from '#core/config/Row';
import { Table } from '#core/config/Table';

${keys.join('')}/** ${table.what} */
export class ${name}Row extends Row {
${members.join('')}}

export const ${camel(name)}Table = new Table${idType ? `<${name}Row, ${idType}>` : ''}('${table.name}', ${name}Row, ${JSON.stringify(table.keys ?? [])});
`;
}

/** An entry of the client configuration, by what its members hold. */
export function entryType(entry: TableData): string {
  const name = pascal(entry.name);
  const type = typeOfAll(Object.values(clientEntry(entry.rows) as Record<string, Cell>));
  return `${HEADER}import { Entries } from '#core/config/Entries';

/** ${entry.what} */
export type ${name}Entry = ${type};

export const ${camel(name)}Entries = new Entries<${name}Entry>('${entry.name}');
`;
}
