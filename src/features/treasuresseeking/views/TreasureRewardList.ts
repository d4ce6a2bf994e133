import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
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

/** The light wanders, all prizes change, the light stops at one, or they appear when a page opens. */
export type GridAnimation = 'Common' | 'Refresh' | 'StartTrea' | 'Rebuild';

/** Eight prizes around the cube. While they are animated, nothing can be drawn. */
export class TreasureRewardList extends BaseComponent<Fields> {
  private curIndex = -1;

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

  /** `index` is the slot at which the light stops; without one it doesn't start. */
  doAnim(name: GridAnimation, index = -1): void {
    if (name === 'Common') this.idle();
    else if (name === 'Refresh') this.refresh();
    else if (name === 'Rebuild') this.rebuild();
    else if (this.slots[index]) this.spin(index);
  }
  /** Ends all animations at once. */
  stopAnim(): void {
    timer.clearAll(this);
    for (const slot of this.slots) slot.visible = true;
    if (Cache.treasureSeek.isPlayAnim) Cache.treasureSeek.isPlayAnim = false;
  }
  private lock(): void {
    this.stopAnim();
    Cache.treasureSeek.isPlayAnim = true;
  }

  private idle(): void {
    this.curIndex = -1;
    this.step();
    timer.loop(IDLE, this, this.step);
  }
  private step(): void {
    this.curIndex = (this.curIndex + 1) % SLOTS;
    this.slots.forEach((slot, i) => {
      slot.setItemState(i === this.curIndex ? LIT : DARK);
    });
  }

  /** The light runs ever faster and stops at the prize. */
  private spin(slot: number): void {
    this.lock();
    const run = (turn: number): void => {
      this.step();
      if (turn < STEPS.length || this.curIndex !== slot) {
        timer.once(STEPS[turn] ?? EACH, this, () => run(turn + 1));
        return;
      }
      timer.once(REST, this, () => {
        Cache.treasureSeek.isPlayAnim = false;
        timer.loop(IDLE, this, this.step);
        Dispatcher.event(LocalEventName.TreasureAnimFinish);
      });
    };
    run(0);
  }
  /** The prizes disappear one after another, the cube turns, and new ones appear. */
  private refresh(): void {
    this.lock();
    const { slots } = this;
    const [first, ...others] = slots;
    this.turn(first!, false);
    this.oneByOne(others, false, () => {
      timer.once(REST, this, () => Dispatcher.event(LocalEventName.PlayMoFangAnim));
      timer.once(TURN, this, () => this.oneByOne(slots.toReversed(), true, () => this.end()));
    });
  }
  private rebuild(): void {
    this.lock();
    const { slots } = this;
    for (const [i, slot] of slots.entries()) slot.visible = i === SLOTS - 1;
    this.idle();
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
}
