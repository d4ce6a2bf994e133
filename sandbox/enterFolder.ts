import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const isAlive = (id: number): boolean => {
  try {
    process.kill(id, 0);
    return true;
  } catch {
    return false;
  }
};

/** Another sandbox keeps its players there. Each would overwrite what the other has written. */
export class FolderTakenError extends Error {}

/** Takes a folder of players for this process. Answers how to leave it. */
export function enterFolder(folder: string): () => void {
  const file = join(folder, 'process');
  const owner = existsSync(file) ? Number(readFileSync(file, 'utf8')) : 0;
  if (owner && owner !== process.pid && isAlive(owner)) {
    throw new FolderTakenError(`Process ${owner} plays with the players in ${folder}.`);
  }
  mkdirSync(folder, { recursive: true });
  writeFileSync(file, String(process.pid));
  return () => rmSync(file, { force: true });
}
