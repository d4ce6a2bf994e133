import type { RunParameters } from '#core/run/RunParameters';

/**
 * The names and values after the "?" of an address. Percent signs are kept, since the values are passed on in other
 * addresses; only "true" and "false" become booleans.
 */
export function readQuery(address: string): RunParameters {
  const values: RunParameters = {};
  const [, query = ''] = /^[^?#]*\?([^#]*)/.exec(address) ?? [];
  for (const piece of query.split('&')) {
    const [, key, value] = /^([^=]+)(?:=(.*))?$/s.exec(piece) ?? [];
    if (key) values[key] = value === 'true' ? true : value === 'false' ? false : value;
  }
  return values;
}
