/*
 * Shows 3D content inside the 2D interface through two separate scenes. The one model gets a scene
 * with a perspective camera in its anchor's box, built anew for each model; effects share a scene
 * with an orthographic camera, made when the first is added. Each effect is kept with its anchor
 * and offsets, so that scrolling or a resize of the stage can place it again. Only dispose() ends
 * the listeners for these two.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Camera, CameraClearFlags } from '#engine/world/Camera';
import { Scene3D } from '#engine/world/Scene3D';
import type { UI3DHost } from '#ui/host3d';
import { URLManager } from '#ui/URLManager';
import { Action } from './AnimatorCtr';
import { Effect3DBase } from './Effect3DBase';
import { ObjectBase } from './ObjectBase';

interface Entry {
  name: string;
  anchor: GObject;
  effect: Effect3DBase;
  offsetX: number;
  offsetY: number;
}

const FIELD_OF_VIEW = 22;
/** Metres that the place of a model shows, from its foot to its top. */
const TALL = 2.25;
/**
 * The height the camera looks at; it stands a tenth of its distance higher and so looks down a
 * little.
 */
const MIDDLE = 0.94;
/**
 * A drag of 100 to the right adds 40 to the angle.
 */
const TURN_BY_PIXEL = 0.4;

/** 3D models and effects of one object of the interface. Effects stand over their anchors, in design units. */
export class UI3DEffect implements UI3DHost {
  private effects: Entry[] = [];
  private effectScene?: Scene3D;
  private modelScene?: Scene3D;
  private model?: ObjectBase;
  private stopTurning?: () => void;

  constructor(private readonly owner: GObject) {
    owner.on('scroll', this, this.refresh);
    stage.on('resize', this, this.onStageResize);
  }

  // ---- models

  /** Shows a figure in the anchor's box; a drag turns it. */
  addModel3d(url: string, anchor: GObject, scale = 1, offsetX = 0, offsetY = 0): ObjectBase {
    this.clearModel3d();
    const scene = new Scene3D('model');
    const camera = new Camera();
    // Half the height over the tangent of half the angle, which is in radians: 1.125 / tan 11° is
    // about 5.79, where the view is TALL high.
    const far = TALL / 2 / Math.tan((FIELD_OF_VIEW * Math.PI) / 360);
    camera.clearFlag = CameraClearFlags.DepthOnly;
    camera.fieldOfView = FIELD_OF_VIEW;
    camera.transform.position = new Vector3(0, MIDDLE + far * 0.1, far);
    camera.transform.lookAt(new Vector3(0, MIDDLE, 0));
    scene.addChild(camera);
    scene.setSize(anchor.width, anchor.height);
    scene.view.position.set(offsetX, offsetY);
    anchor.display.addChild(scene.view);
    const model = new ObjectBase();
    model.transform.localScale = new Vector3(scale, scale, scale);
    model.transform.localRotationEulerY = 17;
    model.play(Action.Idle);
    model.load(url);
    scene.addChild(model);
    this.modelScene = scene;
    this.model = model;
    timer.frameLoop(1, model, model.update);
    this.letTurn(anchor, model);
    return model;
  }
  /**
   * Moves are heard on the stage, between down and up, so a drag goes on outside the anchor. The
   * model is the caller of each listener, by which stopTurning can end even a drag under way.
   */
  private letTurn(anchor: GObject, model: ObjectBase): void {
    let last = 0;
    const turn = ({ stageX }: PointerEvent2D): void => {
      model.transform.localRotationEulerY += (stageX - last) * TURN_BY_PIXEL;
      last = stageX;
    };
    const start = ({ stageX }: PointerEvent2D): void => {
      last = stageX;
      stage.on('move', model, turn);
      stage.once('up', model, () => stage.off('move', model, turn));
    };
    anchor.on('down', model, start);
    this.stopTurning = () => {
      anchor.off('down', model, start);
      stage.offAllCaller(model);
    };
  }
  /**
   * Ends the frame loop and the listeners before the model they work on is disposed. Without a
   * model it does nothing.
   */
  clearModel3d(): void {
    if (this.model) timer.clearAll(this.model);
    this.stopTurning?.();
    this.model?.dispose();
    this.modelScene?.destroy();
    this.model = undefined;
    this.modelScene = undefined;
  }

  // ---- effects

  private get scene(): Scene3D {
    if (!this.effectScene) {
      this.effectScene = new Scene3D('effects');
      const camera = new Camera(0, 0.3, 1000);
      camera.clearFlag = CameraClearFlags.DepthOnly;
      camera.orthographic = true;
      camera.transform.position = new Vector3(0, 0, 500);
      // Has to stay the first child: onStageResize takes the camera by index 0.
      this.effectScene.addChild(camera);
      const place = (this.owner as GComponent).getChild?.('scene') ?? this.owner;
      place.display.addChild(this.effectScene.view);
      this.onStageResize();
    }
    return this.effectScene;
  }
  private onStageResize(): void {
    const camera = this.effectScene?.getChildAt(0) as Camera | undefined;
    // One unit of the scene is then one design unit. With a height of 1280, a top of 60 and a
    // scale of 0.5 it is 1280 + 120 / 0.5 = 1520.
    if (camera) camera.orthographicVerticalSize = stage.height + (2 * stage.top) / stage.scale;
    this.refresh();
  }
  private entryOf(name: string, anchor?: GObject): Entry | undefined {
    return this.effects.find((entry) => entry.name === name && (!anchor || entry.anchor === anchor));
  }

  addEffect3d(name: string, anchor: GObject, time = 0, offsetX = 0, offsetY = 0, repeat = false): Effect3DBase {
    // The same name on the same anchor starts its running effect over, at the offsets it began
    // with; repeat puts another beside it.
    let entry = repeat ? undefined : this.entryOf(name, anchor);
    if (!entry) {
      const effect = new Effect3DBase();
      entry = { name, anchor, effect, offsetX, offsetY };
      effect.load(URLManager.getUIEffect3dUrl(name));
      this.effects.push(entry);
      this.scene.addChild(effect);
    }
    const { effect } = entry;
    effect.time = time;
    effect.onComplete = () => {
      this.effects = this.effects.filter((each) => each.effect !== effect);
    };
    this.place(entry);
    effect.stop();
    effect.play();
    return effect;
  }
  removeEffect3d(name: string, anchor?: GObject): void {
    const entry = this.entryOf(name, anchor);
    entry?.effect.dispose();
    this.effects = this.effects.filter((each) => each !== entry);
  }
  refresh(): void {
    for (const entry of this.effects) this.place(entry);
  }
  private place({ anchor, effect, offsetX, offsetY }: Entry): void {
    // From the corner of the stage with y down to its middle with y up: on 720 by 1280, (100, 200)
    // becomes (-260, 440).
    const { x, y } = anchor.localToGlobal(anchor.width / 2 + offsetX, anchor.height / 2 + offsetY);
    effect.transform.localPosition = new Vector3(x - stage.width / 2, stage.height / 2 - y, 0);
  }

  dispose(): void {
    this.clearModel3d();
    for (const { effect } of this.effects) effect.dispose();
    this.effects = [];
    this.effectScene?.destroy();
    this.owner.off('scroll', this, this.refresh);
    stage.off('resize', this, this.onStageResize);
  }
}
