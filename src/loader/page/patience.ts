import { CommonUtil } from '#core/device/CommonUtil';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';

/** Milliseconds without any progress after which nobody should have to wait on. */
const LONG = 20_000;

/** Where the start stands still, the player may begin anew with a press; it may still go on by itself. */
export const patience = {
  /** Something has happened, and the next thing is awaited. */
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
