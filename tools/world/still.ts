import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';

/** What every corner of a ground knows: its place, its normal, its colour and kind of surface. */
export const STILL = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_NORMAL0, 3, 'byte', true],
  [VertexMesh.MESH_COLOR0, 4, 'ubyte', true],
]);
