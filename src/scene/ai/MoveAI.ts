/*
 * Takes a figure in a straight line to a point, within a given time. After the delay, realStart()
 * settles the end point and a velocity; update() adds up the fight timer's deltas and moves the
 * figure until the time is over. The figure's queue is read too: the action that follows decides
 * whether a free place in the cell is sought, and whether the figure falls idle at the end.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Action } from '#scene/models/AnimatorCtr';
import { FightTimer } from '../FightTimer';
import { GridMgr } from '../map/GridMgr';
import { AIBase, AIType } from './AIBase';
import type { AIObject } from './AIObject';
import type { GridPoint } from './AIUtils';

/** What a mover knows about its place on the grid. */
interface OnGrid {
  lastGridpos?: GridPoint;
  gridPosTy?: number;
}

/** Runs to a place, in a given time of the battle. */
export class MoveAI extends AIBase<AIObject & OnGrid> {
  override readonly aiType = AIType.Move;
  delay = 0;
  time = 0;
  gridPos?: GridPoint;
  startZ = 0;
  /** Gives the place in or near the cell from which the mover acts. */
  stand?: (cell: Vector3) => Vector3;
  readonly end = new Vector3();
  private readonly way = new Vector3();
  private elapsed = 0;
  private isMoving = false;

  setPosition(x: number, z: number): void {
    this.end.set(x, 0, z);
  }

  override start(): void {
    super.start();
    if (this.delay) FightTimer.timer.once(this.delay, this, this.realStart);
    else this.realStart();
    // The delay counts once: if this action is started again, it runs without waiting.
    this.delay = 0;
  }
  private realStart(): void {
    const { target } = this;
    if (!target) return;
    this.findPlace(target);
    // The way for one unit of time: 6 metres in a time of 300 give 0.02, so a delta of 16 moves
    // the figure 0.32. The minimum of 1 avoids a division by zero; with a time of 0 the first
    // update() already lands on the end.
    this.way.copy(this.end).sub(target.transform.localPosition).divideScalar(Math.max(1, this.time));
    this.elapsed = 0;
    this.isMoving = true;
    target.play(Action.Run);
    // Without any way to go there is no direction to face, so the figure keeps its rotation.
    if (this.way.lengthSq()) target.lookAt(target.transform.position.clone().add(this.way));
  }
  /** Finds a free place beside fighters who are already in the cell. */
  private findPlace(target: AIObject & OnGrid): void {
    const [next] = target.aiList;
    // Just the last run before another kind of action needs a place of its own; otherwise the end
    // stays as it was set.
    if (!this.gridPos || !next || next.aiType === AIType.Move) return;
    if (target.lastGridpos) GridMgr.clearPos(target.lastGridpos, target.gridPosTy ?? 0);
    target.gridPosTy = GridMgr.canUse(this.gridPos);
    const place = GridMgr.getPos(this.gridPos, this.startZ, target.gridPosTy);
    this.end.copy(this.stand?.(place) ?? place);
  }

  override update(): void {
    if (!this.isMoving || !this.target) return;
    const { delta } = FightTimer.timer;
    this.elapsed += delta;
    const isThere = this.elapsed >= this.time;
    const { transform } = this.target;
    // The last step sets the end itself, so neither rounding nor a long frame carries the figure
    // past it.
    transform.localPosition = isThere ? this.end : transform.localPosition.clone().addScaledVector(this.way, delta);
    if (isThere) this.stop();
  }
  override stop(): void {
    this.isMoving = false;
    const next = this.target?.aiList[0];
    // Runs that follow each other without a delay keep the running animation, with no idle moment
    // between them.
    const runsOn = next instanceof MoveAI && next.delay <= 0;
    if (!runsOn) this.target?.play(Action.Idle);
    super.stop();
  }
  override dispose(): void {
    // Cancels a realStart() that still waits for its delay.
    FightTimer.timer.clearAll(this);
    this.isMoving = false;
    super.dispose();
  }
}
