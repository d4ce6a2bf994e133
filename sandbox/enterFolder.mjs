// Plain JavaScript, since packages are installed in turn, too.
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';

/** Milliseconds between two looks. */
const MOMENT = 100;

const isAlive = (id) => {
  try {
    process.kill(id, 0);
    return true;
  } catch {
    return false;
  }
};
const fileOf = (folder) => join(folder, 'process');
const ownerOf = (folder) => {
  try {
    return Number(readFileSync(fileOf(folder), 'utf8'));
  } catch {
    // nobody, or they have just left
    return 0;
  }
};

export class FolderTakenError extends Error {}

export function enterFolder(folder) {
  const owner = ownerOf(folder);
  if (owner && owner !== process.pid && isAlive(owner)) {
    throw new FolderTakenError(`Process ${owner} is at work in ${folder}.`);
  }
  mkdirSync(folder, { recursive: true });
  writeFileSync(fileOf(folder), String(process.pid));
  return () => rmSync(fileOf(folder), { force: true });
}

export async function waitForFolder(folder) {
  for (let hasTold = false; ; await pause(MOMENT)) {
    try {
      const leave = enterFolder(folder);
      // of several who come at the same moment the last one has it
      await pause(MOMENT);
      if (ownerOf(folder) === process.pid) return leave;
    } catch (error) {
      if (!(error instanceof FolderTakenError)) throw error;
      if (!hasTold) console.log(`${error.message} Waiting for it; if it builds nothing, delete ${fileOf(folder)}.`);
      hasTold = true;
    }
  }
}
