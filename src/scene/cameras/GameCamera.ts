import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import type { CameraEntry } from '#core/tables/c_camera';
import { PostProcess } from '#engine/world/effects/PostProcess';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { Setting } from '#rules/player/SettingCache';
import { BloomEffect } from '#scene/effects/BloomEffect';
import { CameraMoveScript } from './CameraMoveScript';

/** Where the camera stands while the party marches. */
export const WALK_POSITION = new Vector3(10.07678, 5.865875, -0.1610489);
export const WALK_ROTATION = new Quaternion(-0.07797166, 0.7027948, 0.07797159, 0.7027947);

/** The camera of all maps, with its bloom effect. */
export class GameCamera {
  readonly sceneCamera = new Camera(0, 0.3, 5000);
  private effect?: BloomEffect;
  /** How the present map glows. */
  private look?: CameraEntry['bloom'];

  constructor() {
    const { sceneCamera: camera } = this;
    camera.clearFlag = CameraClearFlags.Sky;
    camera.clearColor = new Vector4(0, 0, 0, 0);
    camera.transform.localPosition = WALK_POSITION;
    camera.transform.localRotation = WALK_ROTATION;
    camera.addComponent(CameraMoveScript);
    // the settings arrive after the login
    Dispatcher.on(LocalEventName.SettingUpdate, this, this.followSetting);
    Dispatcher.on(LocalEventName.BloomEffectUpdate, this, this.updateBloom);
    Dispatcher.on(LocalEventName.FpsIsLow, this, this.removePostProcess);
  }
  /** The player decides about the glow, unless the device has proved too slow for it. */
  private followSetting(): void {
    if (!Paramas.bloom || !Cache.setting.getIsDone(Setting.HighQuality)) this.removePostProcess();
    else if (!this.effect) {
      this.sceneCamera.postProcess = new PostProcess();
      this.addBloom(new BloomEffect());
      if (this.look) this.updateBloom(this.look);
    }
  }

  get bloom(): BloomEffect | undefined {
    return this.effect;
  }
  addBloom(bloom: BloomEffect): void {
    this.effect = bloom;
    this.sceneCamera.postProcess?.addEffect(bloom);
  }
  removePostProcess(): void {
    this.effect?.dispose();
    this.sceneCamera.postProcess?.destroy();
    this.sceneCamera.postProcess = null;
    this.effect = undefined;
  }
  updateBloom(look: CameraEntry['bloom']): void {
    this.look = look;
    if (!this.effect) return;
    const { color, clamp, ...thousandths } = look;
    for (const [name, value] of Object.entries(thousandths)) Object.assign(this.effect, { [name]: value * 0.001 });
    this.effect.clamp = clamp;
    this.effect.color = new Vector4(...color.map((part) => part * 0.001));
  }
}
