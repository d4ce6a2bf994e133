/*
 * Plays the running animation and moves the figure along +z by the elapsed time times its speed,
 * then takes the height from the path at the new z, or keeps the old one if the path gives none
 * there.
 */
import { timer } from '#engine/stage/Timer';
import { Action } from '#scene/models/AnimatorCtr';
import { heightOfPath } from '../map/heightOfPath';
import { AIBase, AIType } from './AIBase';
import type { AIObject } from './AIObject';

/** Walks forward along the ground until it is stopped. */
export class MoveForwardAI<Target extends AIObject = AIObject> extends AIBase<Target> {
  override readonly aiType = AIType.Forward;
  /** Metres a millisecond. */
  speed = 0;

  override start(): void {
    super.start();
    this.target?.play(Action.Run);
  }
  override update(): void {
    if (!this.target) return;
    const { transform } = this.target;
    transform.localPositionZ += timer.delta * this.speed;
    transform.localPositionY = heightOfPath(transform.localPositionZ) ?? transform.localPositionY;
  }
}
