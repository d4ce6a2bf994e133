import { EventDispatcher } from '#engine/stage/EventDispatcher';
import type { Component } from './Component';
import type { Scene3D } from './Scene3D';
import { Transform3D } from './Transform3D';

type ComponentClass<T extends Component> = abstract new (...args: never[]) => T;

/** Clones by what they were made from. */
export type CloneMap = Map<Sprite3D, Sprite3D>;

/** A node of a 3D scene. */
export class Sprite3D extends EventDispatcher {
  private static lastId = 0;

  readonly id = ++Sprite3D.lastId;
  readonly transform = new Transform3D();
  /** The address of the file it was loaded from. */
  url = '';
  /** Cameras show the layers that they were given. */
  layer = 0;
  /** The number of a bone among the bones of its model. */
  index = -1;
  /** Never moves: may be merged with its neighbours. */
  isStatic = false;
  destroyed = false;
  scene: Scene3D | null = null;
  parent: Sprite3D | null = null;
  /** Shown: part of a scene, with nothing switched off from here to the top. */
  activeInHierarchy = false;

  protected readonly _children: Sprite3D[] = [];
  private readonly components: Component[] = [];
  private isActive = true;

  constructor(public name = '') {
    super();
  }

  /** A copy of the object with all that belongs to it. */
  static instantiate<T extends Sprite3D>(original: T, parent?: Sprite3D | null, worldPositionStays = true): T {
    const copy = original.clone() as T;
    const { worldMatrix } = copy.transform;
    parent?.addChild(copy);
    if (worldPositionStays) copy.transform.worldMatrix = worldMatrix.clone();
    return copy;
  }

  get active(): boolean {
    return this.isActive;
  }
  set active(value: boolean) {
    if (value === this.isActive) return;
    this.isActive = value;
    this._refreshActive();
  }

  get numChildren(): number {
    return this._children.length;
  }
  getChildAt(index: number): Sprite3D | undefined {
    return this._children[index];
  }
  getChildByName(name: string): Sprite3D | undefined {
    return this._children.find((child) => child.name === name);
  }

  addChild<T extends Sprite3D>(child: T): T {
    return this.addChildAt(child, this._children.length);
  }

  addChildAt<T extends Sprite3D>(child: T, index: number): T {
    if (child.parent === this) {
      this._children.splice(this._children.indexOf(child), 1);
      this._children.splice(index, 0, child);
      return child;
    }
    child.removeSelf();
    this._children.splice(index, 0, child);
    child.parent = this;
    child.transform._setParent(this.transform);
    child._refreshActive();
    return child;
  }

  removeChild<T extends Sprite3D>(child: T): T {
    const index = this._children.indexOf(child);
    if (index < 0) return child;
    this._children.splice(index, 1);
    child.parent = null;
    child._refreshActive();
    child.transform._setParent(null);
    return child;
  }
  removeSelf(): this {
    this.parent?.removeChild(this);
    return this;
  }

  addComponent<T extends Component>(type: new () => T): T {
    const component = new type();
    this.components.push(component);
    component._added(this);
    return component;
  }
  getComponent<T extends Component>(type: ComponentClass<T>): T | undefined {
    return this.components.find((component) => component instanceof type) as T | undefined;
  }
  _removeComponent(component: Component): void {
    const index = this.components.indexOf(component);
    if (index >= 0) this.components.splice(index, 1);
  }

  clone(): Sprite3D {
    const clones: CloneMap = new Map();
    const copy = this.copyTree(clones);
    for (const [from, to] of clones) from._cloneTo(to, clones);
    return copy;
  }

  destroy(): void {
    if (this.destroyed) return;
    this.removeSelf();
    this.destroyed = true;
    for (const component of [...this.components]) component.destroy();
    for (const child of [...this._children]) child.destroy();
    this._disposed();
    this.offAll();
  }

  /** Copies references within the tree; all clones exist by now. */
  protected _cloneTo(copy: Sprite3D, _clones: CloneMap): void {
    for (const component of this.components) {
      component._cloneTo(copy.addComponent(component.constructor as new () => Component));
    }
  }

  /** Reads the properties that model and scene files give to every node. */
  _parse(props: NodeProps): void {
    this.name = props.name ?? '';
    this.isActive = props.active ?? true;
    this.layer = props.layer ?? 0;
    this.isStatic = props.isStatic ?? false;
    const { transform } = this;
    if (props.position) transform.localPosition = transform.localPosition.fromArray(props.position);
    if (props.rotation) transform.localRotation = transform.localRotation.fromArray(props.rotation);
    if (props.scale) transform.localScale = transform.localScale.fromArray(props.scale);
  }

  /** The whole file was read: nodes may look for others. */
  _onTreeBuilt(_root: Sprite3D): void {}
  /** The first node of that name below this one, or this one itself. */
  _findByName(name: string): Sprite3D | undefined {
    if (this.name === name) return this;
    for (const child of this._children) {
      const found = child._findByName(name);
      if (found) return found;
    }
    return undefined;
  }

  protected _disposed(): void {}
  protected _onActive(): void {}
  protected _onInActive(): void {}

  /** Updates whether this object and everything below is shown, and notifies those for whom it has changed. */
  _refreshActive(): void {
    const scene = this.parent ? this.parent.scene : null;
    const active = this.isActive && !!this.parent?.activeInHierarchy;
    this._spreadActive(scene, active);
  }

  protected _spreadActive(scene: Scene3D | null, active: boolean): void {
    if (scene === this.scene && active === this.activeInHierarchy) return;
    // moving to another scene means leaving the first and entering the second
    if (this.activeInHierarchy && (!active || scene !== this.scene)) {
      this.activeInHierarchy = false;
      this._onInActive();
      for (const component of [...this.components]) component._setActive(false);
    }
    this.scene = scene;
    if (active && !this.activeInHierarchy) {
      this.activeInHierarchy = true;
      this._onActive();
      // a component may hide or destroy the object
      for (const component of [...this.components]) component._setActive(this.activeInHierarchy);
    }
    for (const child of [...this._children]) child._refreshActive();
  }

  private copyTree(clones: CloneMap): Sprite3D {
    const copy = new (this.constructor as new () => Sprite3D)();
    clones.set(this, copy);
    copy.name = this.name;
    copy.url = this.url;
    copy.layer = this.layer;
    copy.isStatic = this.isStatic;
    copy.isActive = this.isActive;
    const { localPosition, localRotation, localScale } = this.transform;
    Object.assign(copy.transform, { localPosition, localRotation, localScale });
    for (const child of this._children) copy.addChild(child.copyTree(clones));
    return copy;
  }
}

export interface NodeProps {
  name?: string;
  active?: boolean;
  layer?: number;
  isStatic?: boolean;
  position?: number[];
  rotation?: number[];
  scale?: number[];
}
