/** One of several threads that build figures. */
import { parentPort } from 'node:worker_threads';
import { NodeIO } from '@gltf-transform/core';
import { ALL_EXTENSIONS } from '@gltf-transform/extensions';
import { MeshoptDecoder, MeshoptSimplifier } from 'meshoptimizer';
import { convertFigure } from '../convert/figure';
import { type AnyLook, buildCharacter } from '../figure/character';

await Promise.all([MeshoptDecoder.ready, MeshoptSimplifier.ready]);
const io = new NodeIO().registerExtensions(ALL_EXTENSIONS).registerDependencies({ 'meshopt.decoder': MeshoptDecoder });

export interface Sculpted {
  name: string;
  race: string;
  /** For the photographer; the client gets the other two. */
  glb: Uint8Array;
  fig: Uint8Array;
  full: Uint8Array;
}

parentPort!.on('message', async ([name, look]: [string, AnyLook]) => {
  try {
    const { glb, race, clips } = await buildCharacter(name, look);
    parentPort!.postMessage({ name, race, glb, ...convertFigure(await io.readBinary(glb), clips) } satisfies Sculpted);
  } catch (error) {
    parentPort!.postMessage({ name, error: String((error as Error).stack ?? error) });
  }
});
