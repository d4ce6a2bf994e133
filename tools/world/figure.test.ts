import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { readMesh } from '#engine/world/files/readMesh';
import { unpack } from '../../content/art/packed';
import { convertFigure } from './figure';

const MODELS = 'content/art/files/model';

test('every corner of a figure follows a bone', () => {
  for (const file of readdirSync(MODELS).filter((name) => /^hero_\d*5\.fig$/.test(name))) {
    const name = file.replace('.fig', '');
    const { files } = convertFigure(name, unpack(readFileSync(`${MODELS}/${file}`)));
    const { _vertexBuffer: buffer } = readMesh(new Uint8Array(files[`${name}/body.lm`]!).buffer);
    const weights = buffer.vertexDeclaration.read(buffer.data as Uint8Array, VertexMesh.MESH_BLENDWEIGHT0)!;
    for (let i = 0; i < weights.length; i += 4)
      expect(weights[i]! + weights[i + 1]! + weights[i + 2]! + weights[i + 3]!, name).toBeCloseTo(1, 1);
  }
});

test('shadows and mirrors take a sixth of the triangles, between the same corners', () => {
  const fig = unpack(readFileSync(`${MODELS}/hero_5.fig`));
  const mesh = readMesh(new Uint8Array(convertFigure('hero_5', fig).files['hero_5/body.lm']!).buffer);
  const body = mesh.getSubMesh(0)!;
  expect(mesh.subMeshCount).toBe(1);
  expect(body._rough!.part.indexStart).toBe(body.part.indexCount);
  expect(body._rough!.part.indexCount).toBeGreaterThan(300);
  expect(body._rough!.part.indexCount).toBeLessThan(body.part.indexCount / 6);
  expect(Math.max(...(mesh._indexBuffer.data as Uint16Array))).toBeLessThan(mesh.vertexCount);
});
