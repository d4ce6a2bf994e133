/** Writes one source file for each family of the protocol into `src/protocol`. */
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Generator } from './Generator';
import type { Protocol, ServiceEntry } from './types';

const FOLDER = 'src/protocol';

/** The login server's records come first: the game has a record id in common with them, and takes it over. */
function readProtocol(): Protocol {
  const { login, ...game } = JSON.parse(readFileSync(join(FOLDER, 'protocol.json'), 'utf8')) as Protocol & {
    login: Protocol;
  };
  refuseTwins(game);
  const within = (ns: string, services: ServiceEntry[]) => services.map((service) => ({ ...service, ns }));
  return {
    records: [...login.records, ...game.records],
    commands: [...login.commands, ...game.commands],
    services: [...within('iloginapp', login.services), ...within('igameapp', game.services)],
  };
}

/** Of two entries with one number, the line would only ever lead to the later. */
function refuseTwins({ records, commands, services }: Protocol): void {
  const methods = services.flatMap((service) => service.methods);
  const numbered = [records, commands.map(({ name, number }) => ({ name, id: number })), methods];
  for (const entries of numbered) {
    const names = new Map<number, string>();
    for (const { name, id } of entries) {
      const other = names.get(id);
      if (other) throw new Error(`${name} and ${other} have the same number in protocol.json: ${id}`);
      names.set(id, name);
    }
  }
}

export async function generateProtocol(): Promise<void> {
  const generator = new Generator(readProtocol());
  for (const name of readdirSync(FOLDER)) if (name.endsWith('.ts')) rmSync(join(FOLDER, name));
  for (const family of generator.families) writeFileSync(join(FOLDER, `${family}.ts`), generator.file(family));
  writeFileSync(join(FOLDER, 'servercalls.ts'), generator.serverFile());
  writeFileSync(join(FOLDER, 'all.ts'), generator.allFile());
  writeFileSync(join(FOLDER, 'NetProxy.ts'), generator.aliasFile());
}
