import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { DataFiles } from '#core/config/DataFiles';

const FOLDER = 'build/sandbox/data';

/** The rules read the same tables as the client, and what only the server knows. */
export async function loadTables(): Promise<void> {
  if (!existsSync(FOLDER)) return;
  for (const name of readdirSync(FOLDER).filter((file) => file.endsWith('.data')))
    await DataFiles.put(name.slice(0, -'.data'.length), new Uint8Array(readFileSync(`${FOLDER}/${name}`)));
}
