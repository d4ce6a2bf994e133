import type { Mesh } from '#engine/world/drawing/Mesh';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';

/** Where the bones of a model stand at one moment, as seen from the model: 16 numbers a bone, by its index. */
export class BoneFrame {
  matrices = new Float32Array();
  /** Finished skin data by mesh. Figures with the same frame share these arrays, which never change. */
  readonly cacheSkinData = new Map<Mesh, Float32Array>();

  setCurFrameMatrixs(bones: readonly Sprite3D[]): this {
    const to = this.renew(bones.length * 16) as unknown as number[];
    for (let i = 0; i < bones.length; i++) bones[i]!.transform.worldMatrix.toArray(to, i * 16);
    return this;
  }

  /** Mixes two frames. The first may have fewer bones. */
  getCrossFrameMatrixs(pre: BoneFrame, cur: BoneFrame, weight: number): this {
    const from = pre.matrices;
    const aim = cur.matrices;
    const to = this.renew(aim.length);
    const known = Math.min(from.length, aim.length);
    for (let i = 0; i < known; i++) to[i] = from[i]! + weight * (aim[i]! - from[i]!);
    for (let i = known; i < aim.length; i++) to[i] = aim[i]!;
    return this;
  }

  copy({ matrices }: BoneFrame): void {
    this.renew(matrices.length).set(matrices);
  }

  private renew(length: number): Float32Array {
    this.cacheSkinData.clear();
    if (this.matrices.length !== length) this.matrices = new Float32Array(length);
    return this.matrices;
  }
}
