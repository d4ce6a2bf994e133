/** A stamp of what scripts and content must agree on: the protocol, the columns of the tables, the parts of the panels. */
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';

const TABLES = 'src/core/tables';
const PANELS = 'src/ui/fields';

export function formatStamp(): string {
  const stamp = createHash('md5');
  const protocol = readFileSync('src/protocol/protocol.json', 'utf8');
  stamp.update(JSON.stringify(JSON.parse(protocol, (key, value) => (key === 'doc' ? undefined : value))));
  for (const name of readdirSync(TABLES).sort()) {
    // explanations may change at any time
    if (name.startsWith('t_')) stamp.update(readFileSync(`${TABLES}/${name}`, 'utf8').replace(/^ *\/\*\*.*$/gm, ''));
  }
  for (const name of readdirSync(PANELS).sort()) stamp.update(readFileSync(`${PANELS}/${name}`));
  return stamp.digest('hex').slice(0, 8);
}
