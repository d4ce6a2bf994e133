import { CommonUtil } from '#core/device/CommonUtil';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';

/** After so many milliseconds without progress the player is offered a restart. */
const LONG = 20_000;

/** Offers a restart when loading has stopped. It may still go on by itself. */
export const patience = {
  /** Called at each progress; `tell` makes the offer when the next one takes too long. */
  begin(tell: () => void): void {
    patience.end();
    timer.once(LONG, patience, patience.offer, [tell]);
  },
  offer(tell: () => void): void {
    tell();
    root.once('click', patience, CommonUtil.reloadJS);
  },
  end(): void {
    timer.clear(patience, patience.offer);
    root.off('click', patience, CommonUtil.reloadJS);
  },
};
