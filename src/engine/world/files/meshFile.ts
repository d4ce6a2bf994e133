import type { VertexFormat } from '#engine/world/drawing/VertexDeclaration';

/** What the tool that writes mesh files and the client that reads them agree on. */
export const MESH_VERSION = 'MESH:02';
/** By the number that files give them. */
export const VERTEX_FORMATS: readonly VertexFormat[] = ['float', 'byte', 'ubyte', 'short', 'ushort'];
