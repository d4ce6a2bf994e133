/** Writes a class for the rows of each table, with a name and a type for every column. */
import type { Cell, Column, RowData, Schema } from './schema';

const pascal = (table: string): string =>
  table
    .replace(/^t_/, '')
    .split('_')
    .map((word) => word[0]!.toUpperCase() + word.slice(1))
    .join('');

/** The type of what a column really holds, for lists within lists. */
function typeOfCell(value: Cell): string {
  if (!Array.isArray(value)) return value === null ? 'null' : typeof value;
  const inner = [...new Set(value.map(typeOfCell))];
  if (!inner.length) return '';
  return `${inner.length > 1 ? `(${inner.join(' | ')})` : inner[0]}[]`;
}

function typeOf({ type, name }: Column, rows: RowData[]): string {
  if (type === 'int' || type === 'number') return 'number';
  if (type === 'text') return 'string';
  if (type === 'bool') return 'boolean';
  const found = [...new Set(rows.map((row) => typeOfCell(row[name] ?? [])).filter(Boolean))];
  return found.length === 1 ? found[0]! : 'unknown[]';
}

function getter(column: Column, type: string): string {
  const cell = `this[${column.n}]`;
  if (column.type === 'number') return `Number(${cell})`;
  if (column.type === 'bool') return `!!${cell}`;
  return `${cell} as ${type}`;
}

export function rowType(table: string, schema: Schema, rows: RowData[]): string {
  const name = pascal(table);
  const members = schema.columns.map((column) => {
    const type = typeOf(column, rows);
    const comment = column.what ? `  /** ${column.what.replace(/\*\//g, '* /')} */\n` : '';
    return `${comment}  get ${column.name}(): ${type} {\n    return ${getter(column, type)};\n  }\n`;
  });
  const table_ = name[0]!.toLowerCase() + name.slice(1);
  return `// Written by \`npm run generate\` from the tables' columns. Do not edit.
import { Row } from '#core/config/Row';
import { Table } from '#core/config/Table';

/** ${schema.what} */
export class ${name}Row extends Row {
${members.join('')}}

export const ${table_}Table = new Table('${table}', ${name}Row);
`;
}
