import type { Sprite3D } from './Sprite3D';

/** A piece of behaviour that belongs to one 3D object. */
export abstract class Component {
  owner!: Sprite3D;
  destroyed = false;
  private isAwake = false;
  private isRunning = false;

  _added(owner: Sprite3D): void {
    this.owner = owner;
    this._onAdded();
    this._setActive(owner.activeInHierarchy);
  }

  /** Called when the object comes into a shown scene or leaves it. */
  _setActive(active: boolean): void {
    const run = active && !this.destroyed;
    if (run === this.isRunning) return;
    if (run && !this.isAwake) {
      this.isAwake = true;
      this._onAwake();
      this._setActive(this.owner.activeInHierarchy); // it may have hidden its object again
      return;
    }
    this.isRunning = run;
    if (run) this._onEnable();
    else this._onDisable();
  }

  destroy(): void {
    if (this.destroyed) return;
    this._setActive(false);
    this.destroyed = true;
    this.owner._removeComponent(this);
    this._destroy();
  }

  /** Gives a clone's component the settings of this one. */
  _cloneTo(_clone: Component): void {}
  /** Reads what a model or scene file says about the component. */
  _parse(_data: unknown): void {}

  protected _onAdded(): void {}
  protected _onAwake(): void {}
  protected _onEnable(): void {}
  protected _onDisable(): void {}
  protected _destroy(): void {}
}
