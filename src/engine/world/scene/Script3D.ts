/*
 * Connects the hooks a game script overrides with the life of its component. While enabled, the
 * script is in its scene's `_scripts`, from which the scene calls `_update` and later
 * `onLateUpdate` in each step.
 */
import { Component } from './Component';

/** Behaviour written for the game: override what is needed. */
export class Script3D extends Component {
  private hasStarted = false;

  onAwake(): void {}
  onEnable(): void {}
  /** Before the first update. */
  onStart(): void {}
  onUpdate(): void {}
  onLateUpdate(): void {}
  onDisable(): void {}
  onDestroy(): void {}

  _update(): void {
    if (!this.hasStarted) {
      // Never reset, so `onStart` runs once per script, even if it is disabled and enabled again.
      this.hasStarted = true;
      this.onStart();
    }
    this.onUpdate();
  }

  protected override _onAwake(): void {
    this.onAwake();
  }
  protected override _onEnable(): void {
    this.owner.scene!._scripts.add(this);
    this.owner.scene!._wake();
    this.onEnable();
  }
  protected override _onDisable(): void {
    this.owner.scene?._scripts.delete(this);
    this.onDisable();
  }
  protected override _destroy(): void {
    this.onDestroy();
  }
}
