import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { ClassUtils } from '#engine/world/ClassUtils';
import { Mesh } from '#engine/world/drawing/Mesh';
import { RenderState } from '#engine/world/drawing/RenderState';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { AIUtils } from '#scene/ai/AIUtils';
import { G } from '#scene/G';

type Line = readonly [from: Vector3, to: Vector3];

const COLUMNS = 3;
const ROWS = 30;
/** Width of a line and its height above the ground, in metres. */
const WIDTH = 0.04;
const HEIGHT = 0.03;
const PLACE = new VertexDeclaration([[VertexMesh.MESH_POSITION0, 3]]);

/** The cells of the battle, in red lines on the ground. */
export const DrawMapGrid = {
  sprite: undefined as MeshSprite3D | undefined,

  toggle(): void {
    const { objBox } = G.sceneManager.gameScene;
    if (DrawMapGrid.sprite?.parent) DrawMapGrid.sprite.removeSelf();
    else if (objBox) {
      DrawMapGrid.drawGrid(0);
      objBox.addChild(DrawMapGrid.sprite!);
    }
  },
  drawGrid(startZ: number): void {
    const { gw, gh } = AIUtils;
    const near = startZ - gh / 2;
    const side = (COLUMNS * gw) / 2;
    const across = Array.from({ length: ROWS }, (_, k): Line => {
      const z = near + k * gh;
      return [new Vector3(-side, 0, z), new Vector3(side, 0, z)];
    });
    const along = Array.from({ length: COLUMNS + 1 }, (_, k): Line => {
      const x = k * gw - side;
      return [new Vector3(x, 0, near), new Vector3(x, 0, near + ROWS * gh)];
    });
    DrawMapGrid.addLines([...across, ...along]);
  },
  /** Draws these lines in place of the old ones. */
  addLines(lines: readonly Line[]): void {
    const corners = lines.flatMap(([from, to]) => {
      const way = to.clone().sub(from).normalize();
      const [x, z] = [(way.z * WIDTH) / 2, (-way.x * WIDTH) / 2];
      return [from, to].flatMap((end) => [end.x - x, HEIGHT, end.z - z, end.x + x, HEIGHT, end.z + z]);
    });
    const triangles = lines.flatMap((_, i) => [0, 1, 2, 2, 1, 3].map((corner) => i * 4 + corner));
    const mesh = new Mesh(PLACE, new Uint8Array(Float32Array.from(corners).buffer), Uint16Array.from(triangles));
    // the lines disappear together with the map
    if (!DrawMapGrid.sprite || DrawMapGrid.sprite.destroyed)
      DrawMapGrid.sprite = paint(new MeshSprite3D(null, 'DrawMapGrid'));
    DrawMapGrid.sprite._render.sharedMesh = mesh;
  },
};

function paint(sprite: MeshSprite3D): MeshSprite3D {
  // by name, because an import would put the materials into a script of their own that players load
  const red: UnlitMaterial = new (ClassUtils.getRegClass('NxUnlitNoFogMaterial')!)();
  red.albedoColor = new Vector4(1, 0, 0, 1);
  red.cull = RenderState.CULL_NONE;
  sprite._render.sharedMaterial = red;
  return sprite;
}
