import type { RunParameters } from '#core/run/globals';

/** The names and values after the "?" of an address, as they stand there; "true" and "false" become switches. */
export function readQuery(address: string): RunParameters {
  const values: RunParameters = {};
  const start = address.indexOf('?');
  if (start < 0) return values;
  for (const piece of address.slice(start + 1).split('&')) {
    const [key, value] = piece.split('=');
    if (key) values[key] = value === 'true' ? true : value === 'false' ? false : value;
  }
  return values;
}
