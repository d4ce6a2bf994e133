import type { AnimationData, BoneChannel, BoneData, Key } from './format';
import { valueAt } from './keys';

/** A bone's space in the figure's: a, b, c, d, x, y, as in every 2D matrix. */
const MATRIX = 6;
const RADIANS = Math.PI / 180;

type Channels = Partial<Record<BoneChannel, Key[]>>;

/** Where all bones of one figure stand at a moment. */
export class Pose {
  readonly indices: ReadonlyMap<string, number>;
  /** Six numbers for each bone. */
  readonly matrices: Float32Array;
  private readonly parents: number[];

  constructor(private readonly bones: readonly BoneData[]) {
    this.indices = new Map(bones.map(({ name }, index) => [name, index]));
    this.matrices = new Float32Array(bones.length * MATRIX);
    this.parents = bones.map(({ name, parent }, index) => {
      if (parent === undefined) return -1;
      const at = this.indices.get(parent) ?? index;
      if (at >= index) throw new Error(`bone ${name}: its parent ${parent} must come before it`);
      return at;
    });
  }

  take(animation: AnimationData | undefined, time: number): void {
    this.bones.forEach((bone, index) => {
      this.place(index, bone, animation?.bones?.[bone.name], time);
    });
  }

  /** How high a bone stands above the ground; 0 if there is none. */
  heightOf(bone: string): number {
    const index = this.indices.get(bone);
    return index === undefined ? 0 : -this.matrices[index * MATRIX + 5]!;
  }

  private place(index: number, bone: BoneData, moves: Channels | undefined, time: number): void {
    const moved = (channel: BoneChannel, rest: number): number => {
      const keys = moves?.[channel];
      return keys ? valueAt(keys, time) : rest;
    };
    const x = (bone.x ?? 0) + moved('x', 0);
    const y = (bone.y ?? 0) + moved('y', 0);
    const angle = ((bone.rotation ?? 0) + moved('rotation', 0)) * RADIANS;
    const scaleX = (bone.scaleX ?? 1) * moved('scaleX', 1);
    const scaleY = (bone.scaleY ?? 1) * moved('scaleY', 1);
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    this.write(
      index * MATRIX,
      this.parents[index]! * MATRIX,
      cos * scaleX,
      sin * scaleX,
      -sin * scaleY,
      cos * scaleY,
      x,
      y,
    );
  }

  /** Hangs a bone's own matrix on that of its parent. */
  private write(to: number, parent: number, a: number, b: number, c: number, d: number, x: number, y: number): void {
    const m = this.matrices;
    if (parent < 0) {
      m[to] = a;
      m[to + 1] = b;
      m[to + 2] = c;
      m[to + 3] = d;
      m[to + 4] = x;
      m[to + 5] = y;
      return;
    }
    const pa = m[parent]!;
    const pb = m[parent + 1]!;
    const pc = m[parent + 2]!;
    const pd = m[parent + 3]!;
    m[to] = pa * a + pc * b;
    m[to + 1] = pb * a + pd * b;
    m[to + 2] = pa * c + pc * d;
    m[to + 3] = pb * c + pd * d;
    m[to + 4] = pa * x + pc * y + m[parent + 4]!;
    m[to + 5] = pb * x + pd * y + m[parent + 5]!;
  }
}
