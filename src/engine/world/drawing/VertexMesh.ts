/** What a vertex value means. The number is also its place in every program, so one vertex array serves them all. */
export class VertexMesh {
  static readonly MESH_POSITION0 = 0;
  static readonly MESH_COLOR0 = 1;
  static readonly MESH_NORMAL0 = 2;
  static readonly MESH_TANGENT0 = 3;
  static readonly MESH_BLENDINDICES0 = 4;
  static readonly MESH_BLENDWEIGHT0 = 5;
  static readonly MESH_TEXTURECOORDINATE0 = 6;
  static readonly MESH_TEXTURECOORDINATE1 = 7;
  /** Matrices take four places each. */
  static readonly MESH_WORLDMATRIX_ROW0 = 8;
  static readonly MESH_MVPMATRIX_ROW0 = 12;
}
