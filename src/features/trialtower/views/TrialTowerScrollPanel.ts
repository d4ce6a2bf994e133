import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { copyTowerTable } from '#core/tables/t_copy_tower';
import { Tween } from '#engine/stage/Tween';
import type { TrialTowerScrollPanel as Fields } from '#ui/fields/TrialTower';
import { BaseComponent } from '#ui/parts/BaseComponent';
import type { TrialTowerItem } from './TrialTowerItem';

interface Slot {
  y: number;
  scale: number;
}
const STEP_TIME = 200;

/** Nine floors, the lowest at the bottom of the screen. They scroll by one floor at a time. */
export class TrialTowerScrollPanel extends BaseComponent<Fields> {
  private rows: TrialTowerItem[] = [];
  private slots: Slot[] = [];
  /** How many floors the player has scrolled up from their own. */
  private scrollStep = 0;
  private isMoving = false;

  override initOptUI(): void {
    const { item1, item2, item3, item4, item5, item6, item7, item8, item9 } = this.view;
    this.rows = [item1, item2, item3, item4, item5, item6, item7, item8, item9];
    this.slots = this.rows.map(({ y, scaleX }) => ({ y, scale: scaleX }));
  }
  updateAll(): void {
    this.scrollStep = 0;
    this.isMoving = false;
    this.updateFloorInfo();
  }
  /** The next floor to fight. */
  getEnterItem(): TrialTowerItem | undefined {
    return this.rows.find((row) => row.getData()?.floor === Cache.trailTower.passLayer + 1);
  }
  /** The lowest visible floor: the one below the last passed floor; 0 is the ground. */
  private get lowest(): number {
    return Math.max(0, Cache.trailTower.passLayer - 1) + this.scrollStep;
  }
  private updateFloorInfo(): void {
    if (!Cache.trailTower.baseInfo) return;
    this.rows.forEach((row, i) => {
      Tween.clearAll(row);
      const { y, scale } = this.slots[i]!;
      row.y = y;
      row.setScale(scale, scale);
      row.setData(copyTowerTable.get(this.lowest + i));
    });
  }
  /** Scrolls by one floor, if there is one. */
  scrollItems(isToLower: boolean): void {
    const isLast = isToLower ? this.lowest <= 0 : this.lowest >= copyTowerTable.all().length - 1;
    if (this.isMoving || isLast) return;
    this.isMoving = true;
    const [first, second] = this.slots as [Slot, Slot];
    const below = { ...first, y: 2 * first.y - second.y };
    if (isToLower) {
      // nobody misses the farthest floor, so it comes in as the nearest one
      const row = this.rows.pop()!;
      this.rows.unshift(row);
      this.addChild(row);
      row.y = below.y;
      row.setScale(below.scale, below.scale);
      row.setData(copyTowerTable.get(this.lowest - 1));
    }
    this.rows.forEach((row, i) => {
      const { y, scale } = isToLower ? this.slots[i]! : (this.slots[i - 1] ?? below);
      const done = i ? undefined : (): void => this.stepped(isToLower ? -1 : 1);
      Tween.to(row, { y, scaleX: scale, scaleY: scale }, STEP_TIME, 'linear', done);
    });
    const { height } = this.view.item1;
    Dispatcher.raise(LocalEventName.TrailTowerScroll, isToLower ? height : -height);
  }
  private stepped(by: number): void {
    this.isMoving = false;
    this.scrollStep += by;
    this.updateFloorInfo();
  }
}
