/*
 * Renders the scene a second time, from a camera mirrored at a floor, into a texture that the
 * floor's material shows. It needs both mainCamera and mirrorPlane from outside; until both are
 * set the mirrored camera isn't moved.
 */
import { WrapMode } from '#engine/world/drawing/BaseTexture';
import { RenderTexture } from '#engine/world/drawing/RenderTexture';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import type { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import { mirrorCamera } from '#engine/world/scene/mirrorCamera';
import { Script3D } from '#engine/world/scene/Script3D';
import { NxReflectionMaterial } from '#render/materials/NxReflectionMaterial';

const SIZE = 1024;
const FAR = 200;

/** Draws the reflection for a polished floor. */
export class ReflectionCamera extends Script3D {
  readonly mirrorCamera = new Camera();
  mainCamera?: Camera;
  private readonly picture = new RenderTexture(SIZE, SIZE);
  private plane?: MeshSprite3D;

  override onAwake(): void {
    const { mirrorCamera: camera } = this;
    this.picture.wrapMode = WrapMode.Repeat; // the floor reads it from right to left
    camera.clearFlag = CameraClearFlags.Sky;
    camera.farPlane = FAR;
    camera.renderTarget = this.picture;
    // Below zero, so that the picture is drawn ahead of cameras with order 0 that show the floor.
    camera.renderingOrder = -1;
    camera.isPlain = true;
    // Layer 0 alone is reflected, which is why mirrorPlane takes a floor off that layer.
    camera.removeAllLayers();
    camera.addLayer(0);
  }
  set mirrorPlane(plane: MeshSprite3D) {
    this.plane = plane;
    if (plane.layer === 0) plane.layer = 1; // no picture can show itself
    const material = plane._render.sharedMaterial;
    // The material is shared, so other meshes that use it get the picture too.
    if (material instanceof NxReflectionMaterial) material._RefTexture = this.picture;
  }
  override onLateUpdate(): void {
    // Done in the late update, after the main camera has been moved by this frame's updates.
    if (this.mainCamera && this.plane) mirrorCamera(this.mirrorCamera, this.mainCamera, this.plane.transform);
  }
  override onDestroy(): void {
    this.mirrorCamera.destroy();
    this.picture.destroy();
  }
}
