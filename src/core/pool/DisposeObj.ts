import { EventDispatcher, type Listener } from '#engine/stage/EventDispatcher';
import { ObjectPool } from './ObjectPool';

/** A pooled object that raises events: `dispose` gives it back. */
export class DisposeObj extends EventDispatcher {
  isDispose = false;

  reset(): void {
    this.isDispose = false;
  }
  dispose(): void {
    this.offAll();
    if (!this.isDispose) ObjectPool.inPool(this);
    this.isDispose = true;
  }
  /** a number and its text are the same event, as on the event bus */
  override on(type: string | number, caller: unknown, listener: Listener, args?: unknown[]): this {
    return super.on(String(type), caller, listener, args);
  }
  override event(type: string | number, ...data: unknown[]): boolean {
    return super.event(String(type), ...data);
  }
}
