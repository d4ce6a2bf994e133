/** One of several threads that build figures. */
import { parentPort } from 'node:worker_threads';
import { NodeIO } from '@gltf-transform/core';
import { ALL_EXTENSIONS } from '@gltf-transform/extensions';
import { MeshoptDecoder, MeshoptSimplifier } from 'meshoptimizer';
import { convertFigure } from '../convert/figure';
import { type AnyLook, buildCharacter } from '../figure/character';
import { pack } from '../packed';

// A job may be posted while this still waits; the port holds it until the listener below is
// attached.
await Promise.all([MeshoptDecoder.ready, MeshoptSimplifier.ready]);
const io = new NodeIO().registerExtensions(ALL_EXTENSIONS).registerDependencies({ 'meshopt.decoder': MeshoptDecoder });

/**
 * The answer to one job, copied from the thread to `sculpt`.
 */
export interface Sculpted {
  name: string;
  race: string;
  /** For the photographer. */
  glb: Uint8Array;
  /** For the client, packed. */
  fig: Uint8Array;
  /**
   * Packed for everybody, though `keep` writes it only for heroes.
   */
  full: Uint8Array;
}

parentPort!.on('message', async ([name, look]: [string, AnyLook]) => {
  try {
    const { glb, race, clips, moods } = await buildCharacter(name, look);
    const { fig, full } = convertFigure(await io.readBinary(glb), clips, moods);
    // packing takes longest, so each thread does its own
    parentPort!.postMessage({ name, race, glb, fig: pack(fig), full: pack(full) } satisfies Sculpted);
  } catch (error) {
    // Sent as an answer instead of thrown, so that `sculpt` can name the figure that failed.
    // Errors may not survive the copying between threads whole, hence the text of the stack.
    parentPort!.postMessage({ name, error: String((error as Error).stack ?? error) });
  }
});
