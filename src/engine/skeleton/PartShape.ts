import { MeshGeometry } from 'pixi.js';
import type { PartData, SkinData } from './format';
import type { Pose } from './Pose';

const MATRIX = 6;

/** Numbers for each bone that moves a corner: the bone, a place in its space, and its share. */
const PULL = 4;

/** The surface of a part, whose corners follow the bones of one figure. */
export class PartShape {
  readonly geometry: MeshGeometry;
  private readonly positions: Float32Array;
  private readonly pulls: Float32Array;
  /** Number of pulls of each corner. */
  private readonly counts: number[];

  constructor(part: PartData, bone: string, pose: Pose, sheet: { width: number; height: number }, scale: number) {
    const skin = part.skin ?? rigid(part, bone, scale);
    const [left, top, width, height] = part.frame;
    const uvs = Float32Array.from(skin.uvs, (share, i) =>
      i % 2 ? (top + share * height) / sheet.height : (left + share * width) / sheet.width,
    );
    this.counts = skin.corners.map((corner) => corner.length);
    this.pulls = Float32Array.from(
      skin.corners.flat().flatMap(([name, x, y, share]) => {
        const index = pose.indices.get(name);
        if (index === undefined) throw new Error(`no bone ${name}`);
        return [index * MATRIX, x, y, share];
      }),
    );
    this.positions = new Float32Array(skin.corners.length * 2);
    this.geometry = new MeshGeometry({ positions: this.positions, uvs, indices: Uint32Array.from(skin.triangles) });
    // lets figures share draw calls with everything around them
    this.geometry.batchMode = 'batch';
  }

  follow({ matrices: m }: Pose): void {
    const { pulls, counts, positions } = this;
    let pull = 0;
    for (let corner = 0; corner < counts.length; corner++) {
      let atX = 0;
      let atY = 0;
      for (let left = counts[corner]!; left > 0; left--, pull += PULL) {
        const bone = pulls[pull]!;
        const x = pulls[pull + 1]!;
        const y = pulls[pull + 2]!;
        const share = pulls[pull + 3]!;
        atX += share * (m[bone]! * x + m[bone + 2]! * y + m[bone + 4]!);
        atY += share * (m[bone + 1]! * x + m[bone + 3]! * y + m[bone + 5]!);
      }
      positions[corner * 2] = atX;
      positions[corner * 2 + 1] = atY;
    }
    // assigning them tells PixiJS that they have changed
    this.geometry.positions = positions;
  }
}

/** A picture that doesn't bend is two triangles on one bone. */
function rigid({ frame, x = 0, y = 0, rotation = 0 }: PartData, bone: string, scale: number): SkinData {
  const halfWidth = frame[2] / scale / 2;
  const halfHeight = frame[3] / scale / 2;
  const angle = (rotation * Math.PI) / 180;
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  const corner = (right: number, down: number): SkinData['corners'][number] => {
    const byX = right * halfWidth;
    const byY = down * halfHeight;
    return [[bone, x + cos * byX - sin * byY, y + sin * byX + cos * byY, 1]];
  };
  return {
    uvs: [0, 0, 1, 0, 1, 1, 0, 1],
    triangles: [0, 1, 2, 0, 2, 3],
    corners: [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)],
  };
}
