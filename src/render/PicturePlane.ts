import { Matrix3 } from 'three/src/math/Matrix3.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import { Transform3D } from '#engine/world/Transform3D';

/** A flat picture in space, seen from in front of the spot in which lines run together. */
export class PicturePlane {
  /** From a spot of the screen to the spot of the picture that is seen there. */
  readonly toPicture = new Matrix3();
  private readonly transform = new Transform3D();

  /** @param near distance at which the picture has its own size */
  place(position: Vector3, rotation: Vector3, scale: Vector3, offset: { x: number; y: number }, near: number): void {
    this.transform.localPosition = position;
    this.transform.localRotationEuler = rotation;
    this.transform.localScale = scale;
    const e = this.transform.worldMatrix.elements;
    const row = (axis: number, centre: number): [number, number, number] => [
      near * e[axis]! + centre * e[2]!,
      near * e[axis + 4]! + centre * e[6]!,
      near * e[axis + 12]! + centre * (e[14]! + near),
    ];
    this.toPicture.set(...row(0, offset.x), ...row(1, offset.y), e[2]!, e[6]!, e[14]! + near).invert();
  }

  find(x: number, y: number): { x: number; y: number } {
    const e = this.toPicture.elements;
    const along = (row: number): number => e[row]! * x + e[row + 3]! * y + e[row + 6]!;
    return { x: along(0) / along(2), y: along(1) / along(2) };
  }
}
