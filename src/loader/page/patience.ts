import { startAnew } from '#core/run/startAnew';
import { root } from '#engine/interface/GRoot';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';

/** After so many milliseconds without progress the player is offered a restart; sooner where only an answer is missing. */
const LONG = 20_000;
const ANSWER = 10_000;
/** The offer stands in the rest of the screen. */
const ABOVE = 0.85;

/** Offers a restart when loading has stopped. It may still go on by itself. */
export const patience = {
  /** The publisher may ask for a password, above the game: there only a tap on the offer itself counts. */
  isTyping: false,

  /** Called at each progress; `tell` makes the offer when the next one takes too long. */
  begin(tell: () => void, isAnswer = false): void {
    patience.end();
    timer.once(isAnswer && !patience.isTyping ? ANSWER : LONG, patience, patience.offer, [tell]);
  },
  offer(tell: () => void): void {
    tell();
    root.on('click', patience, patience.restart);
  },
  restart({ stageY }: PointerEvent2D): void {
    if (!patience.isTyping || stageY > root.height * ABOVE) void startAnew();
  },
  end(): void {
    timer.clear(patience, patience.offer);
    root.off('click', patience, patience.restart);
  },
};
