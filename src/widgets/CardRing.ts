import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';

const TURN_TIME = 500;
/** The place of each card when one of them is pressed: that one comes to the last place, in front of the others. */
const MOVES = [
  [2, 0, 1],
  [1, 2, 0],
  [0, 1, 2],
];

/** Three cards that turn, so that the chosen one stands in front. */
export class CardRing {
  private readonly places: { x: number; y: number; scaleX: number; scaleY: number }[];

  constructor(private readonly cards: readonly GObject[]) {
    this.places = cards.map(({ x, y, scaleX, scaleY }) => ({ x, y, scaleX, scaleY }));
  }
  /** Puts the cards back where they were laid out. */
  reset(): void {
    timer.clearAll(this);
    for (const [i, card] of this.cards.entries()) {
      Tween.clearAll(card);
      Object.assign(card, this.places[i]);
    }
  }
  /** Calls `turned` when the card has arrived. */
  bringForward(chosen: number, turned?: () => void): void {
    const front = this.cards[chosen]!;
    front.parent?.setChildIndex(front, front.parent.numChildren - 1);
    for (const [i, card] of this.cards.entries())
      Tween.to(card, { ...this.places[MOVES[chosen]![i]!]! }, TURN_TIME, 'quadOut');
    timer.clearAll(this);
    if (turned) timer.once(TURN_TIME, this, turned);
  }
}
