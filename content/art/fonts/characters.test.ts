import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { FIRST, REST } from './characters';

test.each(['interface', 'tables'])('the fonts have every Chinese character of content/%s', (folder) => {
  const path = join(import.meta.dirname, '../..', folder);
  const missing = new Set<string>();
  for (const name of readdirSync(path)) {
    if (!/\.(ui|json)$/.test(name)) continue;
    for (const sign of readFileSync(join(path, name), 'utf8').match(/\p{Script=Han}/gu) ?? []) {
      if (!FIRST.has(sign) && !REST.has(sign)) missing.add(sign);
    }
  }
  expect([...missing].join(''), 'add them to rare.txt').toBe('');
});
