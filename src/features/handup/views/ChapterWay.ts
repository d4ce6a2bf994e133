import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import type { GGraph } from '#engine/interface/GGraph';
import { FuiUtil } from '#ui/packages/FuiUtil';
import type { GButton } from '#ui/parts/GButton';

interface Place {
  x: number;
  y: number;
}
/** Half the size of a checkpoint's button. */
const HALF = 26;
const MILESTONE = 5;

/** Every fifth checkpoint is drawn larger. */
export const isMilestone = (checkpoint: number): boolean => checkpoint % MILESTONE === 0;

/** The checkpoints of a chapter on its map, and the path between them. */
export class ChapterWay {
  private readonly stops: GButton[] = [];

  constructor(
    private readonly map: GComponent,
    private readonly lines: GGraph,
    private readonly width: number,
    /** How large the checkpoints between the milestones are. */
    private readonly scale = 1,
  ) {
    lines.touchable = false;
  }

  clear(): void {
    for (const stop of this.stops.splice(0)) stop.dispose();
    this.lines.graphics.clear();
  }
  /** Draws the places from one index to another; the first `done` ones are passed. */
  draw(way: readonly Place[], done: number, from = 0, to = way.length - 1): void {
    this.clear();
    const { graphics } = this.lines;
    for (let i = Math.max(from, 0); i <= Math.min(to, way.length - 1); i++) {
      const { x, y } = way[i]!;
      const last = way[i - 1];
      if (last && i > from) {
        graphics.moveTo(last.x + HALF, last.y + HALF).lineTo(x + HALF, y + HALF);
        graphics.stroke({ width: this.width, cap: 'round', color: '#ffffff' });
      }
      this.add(i, { x: x + HALF, y: y + HALF }, i < done);
    }
  }
  private add(index: number, middle: Place, isDone: boolean): void {
    const stop = this.makeStop(index + 1);
    if (!stop) return;
    stop.setPivot(0.5, 0.5, true);
    stop.setXY(middle.x, middle.y);
    stop.selected = isDone;
    this.map.addChildAt(stop, this.map.getChildIndex(this.lines) + 1 + this.stops.length);
    this.stops.push(stop);
  }
  /** The button of a checkpoint, counted from 1. */
  protected makeStop(checkpoint: number): GButton | null {
    const stop = FuiUtil.createObject(PackNameEnum.Common, 'MapBtn') as GButton | null;
    if (!stop) return null;
    stop.touchable = false;
    stop.scale = isMilestone(checkpoint) ? 1 : this.scale;
    return stop;
  }
}
