import { Vector3 } from 'three/src/math/Vector3.js';
import { LogType, LogUtil } from '#core/device/LogUtil';
import { Paramas } from '#core/run/Paramas';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import { GList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { type Timer, timer } from '#engine/stage/Timer';
import { Camera, CameraClearFlags } from '#engine/world/scene/Camera';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Action } from '#scene/models/AnimatorCtr';
import { ObjectBase } from '#scene/models/ObjectBase';
import type { EffectSize, UI3DHost } from '#ui/hooks/host3d';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { Effect3DBase } from './Effect3DBase';

interface Entry {
  name: string;
  anchor: GObject;
  effect: Effect3DBase;
  offsetX: number;
  offsetY: number;
  scale?: number | EffectSize;
  /** The row of a list to which it belongs. */
  item?: ListRenderer;
  row?: number;
}

/** Degrees by which the camera for models is turned: it looks down on them from the front. */
const FROM_ABOVE = new Vector3(-20, 180, 0);
/** Metres from it to the model. */
const AWAY = 6;
/** Metres that fit into the anchor's height. */
const TALL = 2.25;
const MIDDLE = 0.94;
/** Extra room on every side for shadows, swords and jumps, as a share of the anchor. */
const MARGIN = 0.3;
const TURN_BY_PIXEL = 0.2;
/** Degrees by which figures are turned to the side. */
const ASIDE = 17;
/** Milliseconds in which a view that opens arranges itself. */
const SETTLED = 150;

/** 3D models and effects of one object of the interface. Effects stand over their anchors, in design units. */
export class UI3DEffect implements UI3DHost {
  private effects: Entry[] = [];
  private effectScene?: Scene3D;
  private modelScene?: Scene3D;
  private model?: ObjectBase;
  private modelAnchor?: GObject;
  private isTurnable = true;

  /** `hasSettled` tells whether its effects are seen. */
  constructor(
    private readonly owner: GObject,
    private hasSettled = Paramas.openUIEffect,
  ) {
    owner.on('enterStage', this, this.onDisplay);
    owner.on('CloseView', this, this.onClose);
    stage.on('resize', this, this.onStageResize);
  }

  // ---- models

  get model3d(): ObjectBase | undefined {
    return this.model;
  }
  /** Shows a figure in the anchor's box; a drag turns it. */
  addModel3d(
    url: string,
    anchor: GObject,
    scale = 1,
    offsetX = 0,
    offsetY = 0,
    isNeedRotate = true,
    cameraRotation = FROM_ABOVE,
  ): ObjectBase {
    this.clearModel3d();
    const scene = new Scene3D('model');
    const camera = new Camera();
    camera.clearFlag = CameraClearFlags.DepthOnly;
    camera.orthographic = true;
    camera.orthographicVerticalSize = TALL * (1 + 2 * MARGIN);
    camera.transform.localRotationEuler = cameraRotation;
    const back = camera.transform.getForward(new Vector3()).multiplyScalar(-AWAY);
    camera.transform.position = back.add(new Vector3(0, MIDDLE, 0));
    scene.addChild(camera);
    const model = new ObjectBase();
    model.transform.localScale = new Vector3(scale, scale, scale);
    model.transform.localRotationEulerY = 180 - ASIDE;
    model.play(Action.Idle);
    model.load(url);
    scene.addChild(model);
    this.modelScene = scene;
    this.model = model;
    this.isTurnable = isNeedRotate;
    timer.frameLoop(1, model, model.update);
    this.resetModelPos(anchor, offsetX, offsetY);
    return model;
  }
  /** Moves the figure to an anchor's box. */
  resetModelPos(anchor: GObject, offsetX = 0, offsetY = 0): void {
    const { model, modelScene: scene } = this;
    if (!model || !scene) return;
    const takeRoom = (): void => {
      const { width, height } = anchor;
      scene.setSize(width * (1 + 2 * MARGIN), height * (1 + 2 * MARGIN));
      scene.view.position.set(offsetX - width * MARGIN, offsetY - height * MARGIN);
    };
    this.modelAnchor?.offAllCaller(model);
    this.modelAnchor = anchor;
    takeRoom();
    anchor.on('sizeChanged', model, takeRoom);
    anchor.display.addChild(scene.view);
    if (this.isTurnable) this.letTurn(anchor, model);
  }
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
  }
  clearModel3d(): void {
    const { model } = this;
    if (!model) return;
    timer.clearAll(model);
    stage.offAllCaller(model);
    this.modelAnchor?.offAllCaller(model);
    model.dispose();
    this.modelScene?.destroy();
    this.model = undefined;
    this.modelScene = undefined;
  }

  // ---- effects

  /** The effects of views and lists come a moment after them. */
  private onDisplay(): void {
    if (!this.isOfView) return;
    this.settle(false);
    timer.once(SETTLED, this, this.appear);
  }
  private appear(): void {
    LogUtil.debug('显示3d特效');
    this.resetEffectPos();
    this.settle(true);
  }
  private get isOfView(): boolean {
    return this.owner instanceof GList || this.owner.parent instanceof BaseGUIView;
  }
  private settle(hasSettled: boolean): void {
    this.hasSettled = hasSettled;
    if (this.effectScene) this.effectScene.view.visible = hasSettled;
  }
  private get scene(): Scene3D {
    if (!this.effectScene) {
      this.effectScene = new Scene3D('effects');
      this.effectScene.view.visible = this.hasSettled;
      const camera = new Camera(0, 0.3, 1000);
      camera.clearFlag = CameraClearFlags.DepthOnly;
      camera.orthographic = true;
      camera.transform.position = new Vector3(0, 0, 500);
      this.effectScene.addChild(camera);
      const place = (this.owner instanceof GList ? null : (this.owner as GComponent).getChild?.('scene')) ?? this.owner;
      place.display.addChild(this.effectScene.view);
      this.onStageResize();
    }
    return this.effectScene;
  }
  private onStageResize(): void {
    const camera = this.effectScene?.getChildAt(0) as Camera | undefined;
    if (camera) camera.orthographicVerticalSize = stage.height + (2 * stage.top) / stage.scale;
    this.resetEffectPos();
  }
  private entryOf(name: string, place?: GObject): Entry | undefined {
    return this.effects.find(({ name: own, anchor, item, row }) => {
      if (own !== name) return false;
      // a row that shows another element by now has left the old one's effect behind
      return !place || (item ? item === place && item.itemIndex === row : anchor === place);
    });
  }

  /** Shows an effect on an anchor. The same one restarts there, or is added again with `repeat`. */
  addEffect3d(
    name: string,
    anchor: GObject,
    time = 0,
    offsetX = 0,
    offsetY = 0,
    repeat = false,
    clock?: Timer,
  ): Effect3DBase {
    const entry = (!repeat && this.entryOf(name, anchor)) || this.add({ name, anchor, offsetX, offsetY }, time, clock);
    this.start(entry);
    return entry.effect;
  }
  /** Shows an effect in a row of a list. It is removed when the row shows another element. */
  addEffect3d2(
    name: string,
    anchor: GObject,
    item: ListRenderer,
    time = 0,
    offsetX = 0,
    offsetY = 0,
    scale: number | EffectSize = 1,
  ): Effect3DBase {
    const known = this.entryOf(name, item);
    if (known) return known.effect;
    const entry = this.add({ name, anchor, offsetX, offsetY, scale, item, row: item.itemIndex }, time);
    this.start(entry);
    return entry.effect;
  }
  private add(described: Omit<Entry, 'effect'>, time: number, clock?: Timer): Entry {
    const entry = { ...described, effect: new Effect3DBase(clock) };
    entry.effect.time = time;
    entry.effect.completeHandler = () => this.remove(entry);
    entry.effect.load(URLManager.getUIEffect3dUrl(entry.name));
    this.effects.push(entry);
    this.scene.addChild(entry.effect);
    // anchors move and change their size while they are visible
    timer.frameLoop(1, this, this.resetEffectPos);
    return entry;
  }
  private start(entry: Entry): void {
    this.place(entry);
    entry.effect.stop();
    entry.effect.play();
  }

  removeEffect3d(name: string, place?: GObject): void {
    const entry = this.entryOf(name, place);
    if (entry) this.remove(entry);
  }
  private remove(entry: Entry): void {
    this.effects = this.effects.filter((each) => each !== entry);
    if (!this.effects.length) timer.clear(this, this.resetEffectPos);
    entry.effect.dispose();
  }
  /** Effects that end by themselves don't come back. */
  hideEffect3d(name?: string, place?: GObject): void {
    const entries = this.matching(name, place);
    for (const { effect } of entries) effect.stop();
    this.checkDelete(entries);
  }
  private checkDelete(hidden: Entry[]): void {
    const ending = hidden.filter(({ effect }) => effect.time);
    const places = ending.map((entry) => this.effects.indexOf(entry));
    LogUtil.debug('隐藏特效是否有需要删除的', LogType.DEFAULT, ...places);
    for (const entry of ending) this.remove(entry);
  }
  /** One that is named restarts. */
  showEffect3d(name?: string, place?: GObject): void {
    for (const { effect } of this.matching(name, place)) {
      if (name) effect.stop();
      effect.play();
    }
  }
  private matching(name?: string, place?: GObject): Entry[] {
    return name ? [this.entryOf(name, place)].filter((entry) => !!entry) : this.effects;
  }
  resetEffect3dParent(name: string, anchor: GObject, offsetX = 0, offsetY = 0): void {
    const entry = this.entryOf(name);
    if (!entry || entry.anchor === anchor) return;
    Object.assign(entry, { anchor, offsetX, offsetY });
    this.start(entry);
  }
  clearAllEffect(): void {
    for (const entry of this.effects) this.remove(entry);
  }
  /** Effects that end by themselves aren't kept for the next showing. */
  private onClose(): void {
    if (this.isOfView) {
      LogUtil.debug('关闭界面隐藏特效');
      timer.clear(this, this.appear);
      this.settle(false);
    }
    this.checkDelete(this.effects);
  }

  resetEffectPos(): void {
    for (const entry of this.effects) {
      const { item, row, anchor } = entry;
      if (item && (item.itemIndex !== row || !item.isShow)) this.remove(entry);
      else if (anchor.onStage) this.place(entry);
    }
  }
  private place({ anchor, effect, offsetX, offsetY, scale = 1 }: Entry): void {
    const middle = { x: anchor.width / 2, y: anchor.height / 2 };
    const { x, y } = anchor.localToGlobal(middle.x + offsetX, middle.y + offsetY);
    const right = anchor.localToGlobal(middle.x + offsetX + 1, middle.y + offsetY);
    effect.transform.localPosition = new Vector3(x - stage.width / 2, stage.height / 2 - y, 0);
    const { wide, high } = typeof scale === 'number' ? { wide: scale, high: scale } : scale;
    effect.transform.localScale = new Vector3(wide, high, wide).multiplyScalar(right.x - x);
  }

  dispose(): void {
    timer.clear(this, this.appear);
    this.clearModel3d();
    this.clearAllEffect();
    this.effectScene?.destroy();
    this.owner.offAllCaller(this);
    stage.off('resize', this, this.onStageResize);
  }
}
