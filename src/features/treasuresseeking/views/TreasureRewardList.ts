import { Cache } from '#core/cache/Cache';
import { timer } from '#engine/stage/Timer';
import type { SItem } from '#protocol/lottery';
import { ItemData } from '#rules/items/ItemData';
import type { TreasureRewardList as Fields, TreasureRewardItem as ItemFields } from '#ui/fields/TreasuresSeeking';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** A prize around the cube. */
export class TreasureRewardItem extends BaseComponent<ItemFields> {
  override initOptUI(): void {
    this.isLit = false;
  }
  show({ id, num, remain }: SItem): void {
    this.view.baseItem.itemData = new ItemData(id, num);
    this.view.baseItem.setIconGray(remain < 1);
  }
  set isLit(isLit: boolean) {
    this.view.c_state.selectedPage = isLit ? 'highlighted' : 'normal';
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
    prizes.slice(0, SLOTS).forEach(([, item], i) => this.slots[i]!.show(item));
  }

  /** Lets a light wander slowly from prize to prize. */
  idle(from = -1): void {
    this.stop();
    this.lit = from;
    if (from < 0) this.step();
    timer.loop(IDLE, this, this.step);
  }
  stop(): void {
    timer.clearAll(this);
  }
  private step(): void {
    this.lit = (this.lit + 1) % SLOTS;
    this.slots.forEach((slot, i) => {
      slot.isLit = i === this.lit;
    });
  }

  /** Lets the light run ever faster and stop at the prize. */
  spin(slot: number, done: () => void): void {
    Cache.treasureSeek.isPlayAnim = true;
    this.stop();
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
    this.stop();
    const { slots } = this;
    this.oneByOne(slots, false, () => {
      timer.once(REST, this, turned);
      timer.once(TURN, this, () => this.oneByOne(slots.toReversed(), true, () => this.end()));
    });
  }
  /** Lets the prizes appear when a tab opens. */
  rebuild(): void {
    Cache.treasureSeek.isPlayAnim = true;
    this.stop();
    const { slots } = this;
    for (const [i, slot] of slots.entries()) slot.visible = i === SLOTS - 1;
    this.oneByOne(slots, true, () => this.end());
  }
  private end(): void {
    Cache.treasureSeek.isPlayAnim = false;
    this.idle();
  }
  private oneByOne([slot, ...others]: TreasureRewardItem[], visible: boolean, done: () => void): void {
    if (!slot) {
      done();
      return;
    }
    slot.isLit = false;
    slot.visible = visible;
    timer.once(EACH, this, () => this.oneByOne(others, visible, done));
  }
  /** Ends all animations at once, when the page is closed. What a draw has won is shown all the same. */
  settle(): void {
    const { tell } = this;
    this.stop();
    for (const slot of this.slots) slot.visible = true;
    Cache.treasureSeek.isPlayAnim = false;
    this.tell = undefined;
    // after the next screen has opened, which closes the windows of this one
    if (tell) timer.callLater(this, tell);
  }
}
