/*
 * Sets up the scene's camera at the marching pose and, if the bloom setting is on, gives it a post
 * process with a glow. From then on events drive it: BloomEffectUpdate brings new values for the
 * glow, and FpsIsLow takes the glow away. The private effect field tells whether there still is
 * one, and updates do nothing without it.
 */
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import type { CameraEntry } from '#core/tables/c_camera';
import { PostProcess } from '#engine/world/effects/PostProcess';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { BloomEffect } from '#scene/effects/BloomEffect';
import { CameraMoveScript } from './CameraMoveScript';

/** Where the camera stands while the party marches. */
export const WALK_POSITION = new Vector3(10.07678, 5.865875, -0.1610489);
export const WALK_ROTATION = new Quaternion(-0.07797166, 0.7027948, 0.07797159, 0.7027947);

/** The camera of all maps, with its bloom effect. */
export class GameCamera {
  readonly sceneCamera = new Camera(0, 0.3, 5000);
  private effect?: BloomEffect;

  constructor() {
    const { sceneCamera: camera } = this;
    camera.clearFlag = CameraClearFlags.Sky;
    camera.clearColor = new Vector4(0, 0, 0, 0);
    camera.transform.localPosition = WALK_POSITION;
    camera.transform.localRotation = WALK_ROTATION;
    camera.addComponent(CameraMoveScript);
    if (Paramas.bloom) {
      // The post process has to exist before addBloom(), which adds the effect to whatever post
      // process the camera has at that moment.
      camera.postProcess = new PostProcess();
      this.addBloom(new BloomEffect());
    }
    Dispatcher.on(LocalEventName.BloomEffectUpdate, this, this.updateBloom);
    Dispatcher.on(LocalEventName.FpsIsLow, this, this.removePostProcess);
  }

  get bloom(): BloomEffect | undefined {
    return this.effect;
  }
  addBloom(bloom: BloomEffect): void {
    this.effect = bloom;
    this.sceneCamera.postProcess?.addEffect(bloom);
  }
  /** Does without the glow until the page is loaded again. */
  removePostProcess(): void {
    // Clearing both references at the end makes later updates return early and a second call do
    // nothing.
    this.effect?.dispose();
    this.sceneCamera.postProcess?.destroy();
    this.sceneCamera.postProcess = null;
    this.effect = undefined;
  }
  updateBloom(look: CameraEntry['bloom']): void {
    if (!this.effect) return;
    LogUtil.debug(`更新辉光参数 ${JSON.stringify(look)}`);
    // Colour and clamp are taken out first, because the rest is scaled alike: a threshold of 900
    // becomes 0.9, while a clamp of 3 stays 3.
    const { color, clamp, ...thousandths } = look;
    // Values are assigned by name, so the names in the table must match the properties of
    // BloomEffect; the compiler doesn't check this.
    for (const [name, value] of Object.entries(thousandths)) Object.assign(this.effect, { [name]: value * 0.001 });
    this.effect.clamp = clamp;
    this.effect.color = new Vector4(...color.map((part) => part * 0.001));
  }
}
