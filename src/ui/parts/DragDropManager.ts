import { Drag } from '#engine/interface/Drag';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { GComponent } from './GComponent';

/** Raised on the object that something was dropped on: the source, what travelled, and where it was let go. */
export const DROP = 'drop';

const SIZE = 100;

/**
 * Carries a picture of something from one cell to another. Sources decide what travels, targets what a drop means:
 *
 *     cell.on('dragStart', this, () => DragDropManager.inst.startDrag(cell, picture, hero));
 *     other.on(DROP, this, (source, hero) => ...);
 */
export class DragDropManager {
  private static shared?: DragDropManager;
  /** Follows the finger; raises "dragEnd" when a drag is over, wherever it ended. */
  readonly dragAgent = new GComponent();
  private source?: GObject;
  private travelling: unknown;

  static get inst(): DragDropManager {
    DragDropManager.shared ??= new DragDropManager();
    return DragDropManager.shared;
  }
  private constructor() {
    const { dragAgent } = this;
    // so that presses reach what lies below it
    dragAgent.touchable = false;
    dragAgent.setSize(SIZE, SIZE);
    dragAgent.setPivot(0.5, 0.5, true);
    dragAgent.sortingOrder = 1_000_000;
    dragAgent.on('dragEnd', this, this.onDragEnd);
  }

  get dragging(): boolean {
    return this.dragAgent.parent !== null;
  }

  /** The picture is returned to its source when the drag is over. */
  startDrag(source: GObject, carried: GObject, data: unknown): void {
    if (this.dragging) return;
    this.source = source;
    this.travelling = data;
    this.dragAgent.addChild(carried);
    root.addChild(this.dragAgent);
    const { x, y } = root.globalToLocal(stage.finger.stageX, stage.finger.stageY);
    this.dragAgent.setXY(x, y);
    // replaces the source's own drag
    Drag.start(this.dragAgent, stage.finger);
  }
  /** Ends a drag without a drop. */
  cancel(): void {
    if (!this.dragging) return;
    Drag.stop();
    this.putAway();
  }

  private onDragEnd(release: PointerEvent2D): void {
    if (!this.dragging) return;
    const { source, travelling } = this;
    this.putAway();
    let target: GObject | null = root.hit(release.stageX, release.stageY);
    while (target && !target.hasListener(DROP)) target = target.parent;
    target?.event(DROP, source, travelling, release);
  }
  private putAway(): void {
    this.dragAgent.removeChildren();
    this.dragAgent.removeFromParent();
    this.source = undefined;
    this.travelling = undefined;
  }
}
