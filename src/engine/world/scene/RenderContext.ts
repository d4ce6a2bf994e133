import type { Matrix4 } from 'three/src/math/Matrix4.js';
import type { Vector3 } from 'three/src/math/Vector3.js';
import type { ShaderInstance } from '#engine/world/drawing/ShaderInstance';
import type { Camera } from './Camera';
import type { RenderElement } from './RenderElement';
import type { Scene3D } from './Scene3D';

/** What is being drawn right now: passed to everything that takes part. */
export interface RenderContext {
  scene: Scene3D;
  camera: Camera;
  cameraPosition: Vector3;
  /** Turned upside down when the picture becomes a texture. */
  viewProjection: Matrix4;
  /** One number for each drawing of a camera. */
  updateMark: number;
  renderElement: RenderElement | null;
  /** The program in use, for geometries that send values of their own. */
  shader: ShaderInstance | null;
}
