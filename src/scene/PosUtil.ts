import type { Vector3 } from 'three/src/math/Vector3.js';
import type { Camera } from '#engine/world/scene/Camera';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';

/** Converts places in the 3D scene to places on the stage. */
export class PosUtil {
  static camera?: Camera;
  /** Carries the camera along with the party. */
  static followed?: Sprite3D;

  static get followedZ(): number {
    return PosUtil.followed?.transform.localPositionZ ?? 0;
  }
  static worldToScreen(point: Vector3, out: Vector3): Vector3 {
    return PosUtil.camera?.worldToStagePoint(point, out) ?? out;
  }
}
