/*
 * Converts packed figures from the art folder and reads the resulting `body.lm` back with the
 * client's own reader, so writer and reader are tested together. The first test checks the bone
 * weights of the vertices. The second compares the reduced triangles with the full ones, by number
 * and by the outline they cover.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { readMesh } from '#engine/world/files/readMesh';
import { unpack } from '../../content/art/packed';
import { convertFigure } from './figure';
import { coverageOf } from './outline';

const MODELS = 'content/art/files/model';

test('every corner of a figure follows a bone', () => {
  // Takes a sample: heroes whose number ends in 5, such as `hero_5.fig` or `hero_15.fig`.
  for (const file of readdirSync(MODELS).filter((name) => /^hero_\d*5\.fig$/.test(name))) {
    const name = file.replace('.fig', '');
    const { files } = convertFigure(name, unpack(readFileSync(`${MODELS}/${file}`)));
    const { _vertexBuffer: buffer } = readMesh(new Uint8Array(files[`${name}/body.lm`]!).buffer);
    const weights = buffer.vertexDeclaration.read(buffer.data as Uint8Array, VertexMesh.MESH_BLENDWEIGHT0)!;
    for (let i = 0; i < weights.length; i += 4)
      expect(weights[i]! + weights[i + 1]! + weights[i + 2]! + weights[i + 3]!, name).toBeCloseTo(1, 1);
  }
});

test.each(['hero_5', 'seraph', 'seraph_snow', 'ashblade'])(
  'shadow and mirror image of %s show the whole figure in far fewer triangles',
  (name) => {
    const fig = unpack(readFileSync(`${MODELS}/${name}.fig`));
    const mesh = readMesh(new Uint8Array(convertFigure(name, fig).files[`${name}/body.lm`]!).buffer);
    const { part, _rough: rough } = mesh.getSubMesh(0)!;
    const { _vertexBuffer: buffer } = mesh;
    const indices = mesh._indexBuffer.data as Uint16Array;
    const places = Float32Array.from(
      buffer.vertexDeclaration.read(buffer.data as Uint8Array, VertexMesh.MESH_POSITION0)!,
    );
    // The rough triangles lie in the same index buffer straight behind the full ones. The two
    // `subarray` calls below split the buffer at this point.
    expect([mesh.subMeshCount, rough!.part.indexStart]).toEqual([1, part.indexCount]);
    expect(rough!.part.indexCount).toBeLessThan(part.indexCount * 0.6);
    const coverage = coverageOf(places, indices.subarray(0, part.indexCount));
    expect(coverage(indices.subarray(part.indexCount))).toBeGreaterThan(0.85);
  },
);
