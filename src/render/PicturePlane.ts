import { Matrix4 } from 'three/src/math/Matrix4.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { Transform3D } from '#engine/world/scene/Transform3D';

const near = new Vector4();
const far = new Vector4();

/** A flat picture in space, seen from in front of its vanishing point. Lengths are the stage's. */
export class PicturePlane {
  /** Distance at which the picture has its own size. Parts nearer than half of it are invisible. */
  znear = 500;
  /** Only scales depths: nothing is too far to be seen. */
  zfar = 2000;
  offsetX = 0;
  offsetY = 0;
  /** From the flat picture to the screen, and back. */
  readonly _PVM = new Matrix4();
  readonly _PVM_invert = new Matrix4();
  private readonly worldTrans = new Transform3D();
  private width = 0;
  private height = 0;

  setValue(position: Vector3, rotation: Vector3, scale: Vector3, offset: { x: number; y: number }): void {
    this.worldTrans.localPosition = position;
    this.worldTrans.localRotationEuler = rotation;
    this.worldTrans.localScale = scale;
    this.offsetX = offset.x;
    this.offsetY = offset.y;
  }

  onResize(width: number, height: number): void {
    this.width = width;
    this.height = height;
    this.createPerspectiveOffCenter(width, height, this.znear, this.zfar, this.offsetX, this.offsetY, this._PVM);
    // without a movement the picture stands where it has its own size
    this._PVM.multiply(new Matrix4().makeTranslation(0, 0, this.znear)).multiply(this.worldTrans.worldMatrix);
    this._PVM_invert.copy(this._PVM).invert();
  }

  createPerspectiveOffCenter(
    screenW: number,
    screenH: number,
    znear: number,
    zfar: number,
    offx: number,
    offy: number,
    out: Matrix4,
  ): void {
    out.set(
      ...[(2 * znear) / (screenW * zfar), 0, ((2 * offx) / screenW - 1) / zfar, 0],
      ...[0, (-2 * znear) / (screenH * zfar), (1 - (2 * offy) / screenH) / zfar, 0],
      ...[0, 0, 1 / zfar, -znear / zfar],
      ...[0, 0, 1 / zfar, 0],
    );
  }

  /** The point of the flat picture that is seen at a point of the screen. */
  find(x: number, y: number): { x: number; y: number } | null {
    const right = (x / this.width - 0.5) * 2;
    const up = (0.5 - y / this.height) * 2;
    for (const [point, depth] of [
      [near, 0],
      [far, 0.5],
    ] as const) {
      point.set(right, up, depth, 1).applyMatrix4(this._PVM_invert);
      point.divideScalar(point.w);
    }
    const along = near.z / (near.z - far.z);
    const found = { x: near.x + (far.x - near.x) * along, y: near.y + (far.y - near.y) * along };
    // points behind the eye would be mirrored
    const { z, w } = far.set(found.x, found.y, 0, 1).applyMatrix4(this._PVM);
    return w > 0 && z >= -w ? found : null;
  }
}
