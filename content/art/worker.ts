/** One of several threads that build figures. */

import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { parentPort, workerData } from 'node:worker_threads';
import { type AnyLook, buildCharacter } from './figure/character';

const out = (workerData as { out: string }).out;
// Each message gets one answer that carries the name, so the sender can match them. Success is
// told only after the file is written.
parentPort!.on('message', async ([name, look]: [string, AnyLook]) => {
  try {
    const c = await buildCharacter(name, look);
    await writeFile(join(out, 'model', `${name}.glb`), c.glb);
    parentPort!.postMessage({ name, race: c.race, clips: c.clips, triangles: c.triangles, bytes: c.glb.length });
  } catch (e) {
    // Failures go back as text, and the thread stays ready for the next figure.
    parentPort!.postMessage({ name, error: String((e as Error).stack ?? e) });
  }
});
