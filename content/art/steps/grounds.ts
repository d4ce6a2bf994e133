import { NodeIO } from '@gltf-transform/core';
import { ALL_EXTENSIONS } from '@gltf-transform/extensions';
import { MeshoptDecoder, MeshoptSimplifier } from 'meshoptimizer';
import { Matrix4 } from 'three';
import { ByteWriter } from '../convert/ByteWriter';
import { simplify, surfaceOf, writeMesh } from '../convert/surface';
import { writeStill } from '../figure/glb';
import { GROUNDS, ground } from '../maps/grounds';
import type { Step } from './Step';
import { clear, savePacked } from './save';

/** How far a simplified ground may leave its shape, as a share of its size; a number of triangles would cost columns. */
const ERROR = 0.0015;

/** Battle grounds: a tile that repeats. The distance behind them is painted by the client's build. */
export const grounds: Step = {
  sources: ['maps', 'geo', 'convert', 'packed.ts', 'figure/figure.ts', 'figure/glb.ts', 'steps/grounds.ts'],
  async build(files) {
    await Promise.all([MeshoptDecoder.ready, MeshoptSimplifier.ready]);
    const io = new NodeIO()
      .registerExtensions(ALL_EXTENSIONS)
      .registerDependencies({ 'meshopt.decoder': MeshoptDecoder });
    clear(files, 'map');
    for (const kind of GROUNDS) {
      const doc = await io.readBinary(await writeStill(kind, ground(kind)));
      const node = doc
        .getRoot()
        .listNodes()
        .find((n) => n.getMesh())!;
      const surface = surfaceOf(node.getMesh()!.listPrimitives()[0], new Matrix4().fromArray(node.getWorldMatrix()));
      const out = new ByteWriter();
      writeMesh(out, simplify(surface, 0, ERROR));
      savePacked(files, `map/${kind}.still`, out.finish());
    }
  },
};
