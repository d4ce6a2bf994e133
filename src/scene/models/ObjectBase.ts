import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Animator2 } from '#anim/Animator2';
import type { AnimatorBone } from '#anim/AnimatorBone';
import { Animator } from '#engine/world/animation/Animator';
import { RenderableSprite3D } from '#engine/world/scene/RenderableSprite3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { FightTimer } from '../FightTimer';
import { type Action, AnimatorCtr } from './AnimatorCtr';
import { Pool3D } from './Pool3D';

const UP = new Vector3(0, 1, 0);
const HALF_TURN = new Quaternion(0, 1, 0, 0);

/** A figure in a 3D scene. Its model comes from the pool and goes back there. */
export class ObjectBase extends Sprite3D {
  readonly animatorCtr = new AnimatorCtr();
  model?: Sprite3D;
  isDispose = false;
  private wanted?: Action;
  private layerOfChildren?: number;
  private swinging?: AnimatorBone;
  /** Called once when the model has loaded or failed, but never before the caller has returned. */
  onLoaded?: () => void;

  constructor(name = 'ObjectBase') {
    super(name);
  }

  load(url: string): void {
    this.url = url;
    const isWanted = (): boolean => !this.isDispose && this.url === url;
    const come = (model: Sprite3D): void => this.attach(model);
    Pool3D.get(url, isWanted, come, () => this.missed());
  }
  /** Called when the model can't be loaded, so that nobody waits for ever. */
  protected missed(): void {
    FightTimer.timer.callLater(this, this.tellLoaded);
  }
  protected attach(model: Sprite3D): void {
    Pool3D.remove(this.model);
    this.model = model;
    model.active = true;
    model.transform.localPosition = new Vector3();
    model.transform.localRotation = new Quaternion();
    this.animatorCtr.animator = model.getComponent(Animator);
    this.springs = this.swinging;
    this.childrenLayer = this.layerOfChildren;
    this.addChild(model);
    if (this.wanted !== undefined) this.animatorCtr.play(this.wanted, 0);
    FightTimer.timer.callLater(this, this.tellLoaded);
  }
  private tellLoaded(): void {
    if (!this.isDispose) this.onLoaded?.();
  }

  /** Swinging hair and capes. A reused model may still have those of another figure. */
  get springs(): AnimatorBone | undefined {
    return this.swinging;
  }
  set springs(springs: AnimatorBone | undefined) {
    this.swinging = springs;
    const { animator } = this.animatorCtr;
    if (animator instanceof Animator2) animator.setDynamic(springs);
  }

  /** The layer by which a camera picks the figure out. */
  set childrenLayer(layer: number | undefined) {
    this.layerOfChildren = layer;
    if (layer === undefined || !this.model) return;
    const set = (sprite: Sprite3D): void => {
      sprite.layer = layer;
      for (let i = 0; i < sprite.numChildren; i++) set(sprite.getChildAt(i)!);
    };
    set(this.model);
  }

  /** Metres from the middle of the figure's largest part to its end. */
  get reach(): number {
    const parts = Array.from({ length: this.model?.numChildren ?? 0 }, (_, i) => this.model!.getChildAt(i));
    return Math.max(0, ...parts.map((part) => (part instanceof RenderableSprite3D ? part._render.bounds.radius : 0)));
  }

  play(action: Action, crossTime = 0.1): void {
    this.wanted = action;
    this.animatorCtr.play(action, crossTime);
  }
  update(): void {
    if (this.model) this.animatorCtr.update();
  }
  lookAt(target: Vector3): void {
    this.transform.lookAt(target, UP);
    this.transform.localRotation = this.transform.localRotation.clone().multiply(HALF_TURN);
  }

  dispose(): void {
    if (this.isDispose) return;
    this.isDispose = true;
    this.animatorCtr.speed = 1;
    this.animatorCtr.offAll();
    Pool3D.remove(this.model);
    this.model = undefined;
    this.removeSelf();
    this.destroy();
  }
}
