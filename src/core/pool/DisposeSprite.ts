import { Container } from 'pixi.js';
import { ObjectPool } from './ObjectPool';

/** A pooled drawing group of the 2D display list. */
export class DisposeSprite extends Container {
  isDispose = false;
  /** Its parts are drawn together. */
  isbox = true;

  reset(): void {
    this.isDispose = false;
    this.isbox = true;
  }
  dispose(): void {
    if (!this.isDispose) ObjectPool.inPool(this);
    this.isDispose = true;
  }
}
