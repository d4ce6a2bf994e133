import { Cache } from '#core/cache/Cache';
import { timer } from '#engine/stage/Timer';
import type { SItem } from '#protocol/lottery';
import { ItemData } from '#rules/items/ItemData';
import type { TreasureRewardList as Fields, TreasureRewardItem as ItemFields } from '#ui/fields/TreasuresSeeking';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** Pages of a prize: under the light, or not. */
const [LIT, DARK] = [0, 1];

/** A prize around the cube. */
export class TreasureRewardItem extends BaseComponent<ItemFields> {
  override initOptUI(): void {
    this.setItemState(DARK);
  }
  setItemData(item: ItemData): void {
    this.view.baseItem.itemData = item;
  }
  setItemGray(isGray: boolean): void {
    this.view.baseItem.setIconGray(isGray);
  }
  setItemState(state: number): void {
    if (state === LIT || state === DARK) this.view.c_state.selectedIndex = state;
  }
}

const SLOTS = 8;
const IDLE = 600;
const EACH = 20;
const REST = 500;
/** Milliseconds from the disappearance of the last prize until the cube has turned. */
const TURN = 2500;
/** Milliseconds of each step of the running light, which gets faster. */
const STEPS = Array.from({ length: 60 }, (_, i) => 20 + 180 * 2 ** ((-10 * i) / 59));

/** Eight prizes around the cube. While they are animated, nothing can be drawn. */
export class TreasureRewardList extends BaseComponent<Fields> {
  private lit = -1;
  /** Shows what was won, once the light has stopped. */
  private tell?: () => void;

  private get slots(): TreasureRewardItem[] {
    return Array.from({ length: SLOTS }, (_, i) => this.getChild<TreasureRewardItem>(`reward${i}`)!);
  }
  setRewardData(items: Record<number, SItem>): void {
    const prizes = Object.entries(items).sort(([a], [b]) => Number(a) - Number(b));
    for (const [i, [, { id, num, remain }]] of prizes.slice(0, SLOTS).entries()) {
      this.slots[i]!.setItemData(new ItemData(id, num));
      this.slots[i]!.setItemGray(remain < 1);
    }
  }

  /** Lets a light wander slowly from prize to prize. */
  idle(from = -1): void {
    this.stopAnim();
    this.lit = from;
    if (from < 0) this.step();
    timer.loop(IDLE, this, this.step);
  }
  stopAnim(): void {
    timer.clearAll(this);
  }
  private step(): void {
    this.lit = (this.lit + 1) % SLOTS;
    this.slots.forEach((slot, i) => {
      slot.setItemState(i === this.lit ? LIT : DARK);
    });
  }

  /** Lets the light run ever faster and stop at the prize. One that has no place here is told at once. */
  spin(slot: number, done: () => void): void {
    if (!this.slots[slot]) {
      done();
      return;
    }
    Cache.treasureSeek.isPlayAnim = true;
    this.stopAnim();
    this.tell = done;
    const run = (turn: number): void => {
      this.step();
      if (turn < STEPS.length || this.lit !== slot) {
        timer.once(STEPS[turn] ?? EACH, this, () => run(turn + 1));
        return;
      }
      timer.once(REST, this, () => {
        Cache.treasureSeek.isPlayAnim = false;
        this.idle(slot);
        this.tell = undefined;
        done();
      });
    };
    run(0);
  }
  /** The prizes disappear one after another, the cube turns, and new ones appear. */
  refresh(turned: () => void): void {
    Cache.treasureSeek.isPlayAnim = true;
    this.stopAnim();
    const { slots } = this;
    const [first, ...others] = slots;
    this.turn(first!, false);
    this.oneByOne(others, false, () => {
      timer.once(REST, this, turned);
      timer.once(TURN, this, () => this.oneByOne(slots.toReversed(), true, () => this.end()));
    });
  }
  /** Lets the prizes appear when a tab opens. */
  rebuild(): void {
    Cache.treasureSeek.isPlayAnim = true;
    this.stopAnim();
    const { slots } = this;
    for (const [i, slot] of slots.entries()) slot.visible = i === SLOTS - 1;
    this.oneByOne(slots, true, () => this.end());
  }
  private end(): void {
    Cache.treasureSeek.isPlayAnim = false;
    this.idle();
  }
  private oneByOne([slot, ...others]: TreasureRewardItem[], visible: boolean, done: () => void): void {
    timer.once(EACH, this, () => {
      this.turn(slot!, visible);
      if (others.length) this.oneByOne(others, visible, done);
      else done();
    });
  }
  private turn(slot: TreasureRewardItem, visible: boolean): void {
    slot.setItemState(DARK);
    slot.visible = visible;
  }
  /** Ends all animations at once, when the page is closed. What a draw has won is shown all the same. */
  settle(): void {
    const { tell } = this;
    this.stopAnim();
    for (const slot of this.slots) slot.visible = true;
    Cache.treasureSeek.isPlayAnim = false;
    this.tell = undefined;
    // after the next screen has opened, which closes the windows of this one
    if (tell) timer.callLater(this, tell);
  }
}
