import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { DataFiles } from '#core/config/DataFiles';
import { Filter } from '#core/values/Filter';

const FOLDER = 'build/sandbox/data';

/** Words that may not stand in names. */
const WORDS = 'content/txt/filterChat.txt';

/** The rules read the same tables as the client, and what only the server knows. */
export async function loadTables(): Promise<void> {
  Filter.ins.onfilterChatLoaded(readFileSync(WORDS, 'utf8'));
  if (!existsSync(FOLDER)) return;
  for (const name of readdirSync(FOLDER).filter((file) => file.endsWith('.data')))
    await DataFiles.put(name.slice(0, -'.data'.length), new Uint8Array(readFileSync(`${FOLDER}/${name}`)));
}
