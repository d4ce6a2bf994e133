/** A stamp of what scripts and servers must agree on: the protocol, and the columns of the tables. */
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';

const TABLES = 'src/core/tables';

export function formatStamp(): string {
  const stamp = createHash('md5');
  const protocol = readFileSync('src/protocol/protocol.json', 'utf8');
  stamp.update(JSON.stringify(JSON.parse(protocol, (key, value) => (key === 'doc' ? undefined : value))));
  for (const name of readdirSync(TABLES).sort()) {
    // explanations may change at any time
    if (name.startsWith('t_')) stamp.update(readFileSync(`${TABLES}/${name}`, 'utf8').replace(/^ *\/\*\*.*$/gm, ''));
  }
  return stamp.digest('hex').slice(0, 8);
}
