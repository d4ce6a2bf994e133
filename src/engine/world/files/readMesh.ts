/*
 * Decodes the bytes of a mesh into a Mesh, in one pass from front to back. The reader holds the
 * position, so the order of the reads is the file format itself: moving, adding or leaving out one
 * shifts everything after it. Lengths and counts stand before what they measure. An unknown
 * version or too many bones throws, and no mesh is returned.
 */
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Sphere } from 'three/src/math/Sphere.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Byte } from '#engine/world/Byte';
import { Mesh } from '#engine/world/drawing/Mesh';
import { SubMesh } from '#engine/world/drawing/SubMesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { MAX_BONES } from '#engine/world/scene/SkinnedMeshRenderer';
import { MESH_VERSION, VERTEX_FORMATS } from './meshFile';

/** Reads a mesh file: vertex layout, vertices, triangles, parts, bones and bounds. */
export function readMesh(data: ArrayBuffer): Mesh {
  const reader = new Byte(data);
  const version = reader.readString();
  if (version !== MESH_VERSION) throw new Error(`unknown mesh version ${version}`);

  const declaration = new VertexDeclaration();
  for (let count = reader.readUint8(); count > 0; count--) {
    const usage = reader.readUint8();
    const numbers = reader.readUint8();
    const format = VERTEX_FORMATS[reader.readUint8()]!;
    declaration.addVertexElement(usage, numbers, format, reader.readUint8() === 1);
  }
  const vertices = reader.readBytes(reader.readUint32());
  // The count is of indices at two bytes each: 300 indices take 600 bytes.
  const indices = new Uint16Array(reader.readBytes(reader.readUint32() * 2).buffer);
  const parts = Array.from({ length: reader.readUint8() }, () => ({
    indexStart: reader.readUint32(),
    indexCount: reader.readUint32(),
  }));
  const rough = reader.readUint32();
  const centre = new Vector3(reader.readFloat32(), reader.readFloat32(), reader.readFloat32());
  const mesh = new Mesh(declaration, vertices, indices, parts, new Sphere(centre, reader.readFloat32()));

  // The rough form is the tail of the same indices: with 900 of them and a rough of 300 it starts
  // at 600; 0 means there is none.
  if (rough) mesh._rough = new SubMesh(mesh, { indexStart: indices.length - rough, indexCount: rough });

  const bones = reader.readUint8();
  if (bones > MAX_BONES) throw new Error(`a mesh with ${bones} bones can't be drawn, ${MAX_BONES} are the most`);
  for (let i = 0; i < bones; i++) {
    mesh.boneNames.push(reader.readString());
    // 16 floats of 4 bytes, column by column as fromArray takes them.
    const numbers = new Float32Array(reader.readBytes(64).buffer);
    mesh.inverseBindPoses.push(new Matrix4().fromArray(numbers));
  }
  return mesh;
}
